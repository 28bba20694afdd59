import { fireEvent, render, screen, waitFor } from '@testing-library/react'
import { describe, expect, it, vi } from 'vitest'
import { BRIGADE, database, show, startApp } from '../testing/app'
import { button } from '../testing/hands'
import { openRoute, visits } from '../testing/router'
import { Button } from './button'
import { ConfirmProvider, useConfirm } from './confirm'
import { Screen } from './screen'

describe('the frame of a screen', () => {
  it('locks the body and footer of an archived project, never its header', async () => {
    await startApp({ brigades: [BRIGADE] })
    openRoute()
    const act = vi.fn()
    show(
      <Screen
        title="Дача"
        back="/projects"
        lock="archived"
        right={<Button title="В шапке" onPress={act} />}
        footer={<Button title="Внизу" onPress={act} />}
      >
        <Button title="В теле" onPress={act} />
        <Button title="Поделиться" allowReadOnly onPress={act} />
        <Button title="Занято" allowReadOnly disabled onPress={act} />
      </Screen>,
    )
    expect(screen.getByRole('status', { name: 'В архиве — только просмотр' })).toBeTruthy()

    for (const name of ['В теле', 'Внизу', 'Занято']) fireEvent.click(button(name))
    expect(act).not.toHaveBeenCalled()
    for (const name of ['В шапке', 'Поделиться']) fireEvent.click(button(name))
    expect(act).toHaveBeenCalledTimes(2)
  })

  it('leads back to its target when no screen lies below', async () => {
    await startApp({ brigades: [BRIGADE] })
    for (const canGoBack of [false, true]) {
      openRoute({}, { canGoBack })
      const view = show(<Screen title="Дача" back="/projects" />)
      fireEvent.click(button('Назад'))
      expect(visits).toEqual([canGoBack ? 'back' : 'replace /projects'])
      view.unmount()
    }
  })

  it('tells of the sync in one line, and all of it to screen readers', async () => {
    const { device } = await startApp({ brigades: [BRIGADE] })
    database().put('project', '00000000-0000-7000-8000-000000000001', { name: 'Дача' })
    device.network.set(false)
    openRoute()
    show(<Screen title="Дача" />)
    const line = 'Нет сети — всё сохранено на телефоне · Ждёт отправки: 1'
    const bar = await screen.findByRole('button', { name: `Синхронизация: ${line}` })
    expect(bar.textContent).toBe('Нет сети — всё сохранено на телефоне1')
  })

  it('names the records that the service refused, with its reasons', async () => {
    const answers = {
      '/sync/push': (body: unknown) => ({
        results: (body as { changes: { id: string }[] }).changes.map(({ id }) => ({
          id,
          status: 'rejected',
          error: 'unknown_reason',
        })),
      }),
    }
    await startApp({ brigades: [BRIGADE], answers })
    database().put('project', '00000000-0000-7000-8000-000000000001', { name: 'Дача' })
    openRoute()
    show(<Screen title="Дача" />)

    fireEvent.click(await screen.findByRole('button', { name: /Сервер не принял: 1/ }))
    const sheet = screen.getByRole('dialog', { name: 'Синхронизация' })
    expect(sheet.textContent).toMatch(/Объект «Дача»\p{L}+/u)
    expect(sheet.textContent).toContain('Изменений ждут отправки0')
  })
})

function Asker({ told }: { told: (yes: boolean) => void }) {
  const confirm = useConfirm()
  return <Button title="Спросить" onPress={() => void confirm({ title: 'Точно?' }).then(told)} />
}

describe('confirm', () => {
  it('settles true for yes alone', async () => {
    const told = vi.fn()
    render(
      <ConfirmProvider>
        <Asker told={told} />
      </ConfirmProvider>,
    )
    for (const [press, expected] of [
      ['Да', true],
      ['Отмена', false],
    ] as const) {
      fireEvent.click(button('Спросить'))
      fireEvent.click(button(press))
      await waitFor(() => expect(told).toHaveBeenLastCalledWith(expected))
      told.mockClear()
    }
  })

  it('takes no yes from the second half of the double tap that asked', async () => {
    const told = vi.fn()
    render(
      <ConfirmProvider>
        <Asker told={told} />
      </ConfirmProvider>,
    )
    const tap = (name: string) =>
      fireEvent(button(name), new PointerEvent('click', { bubbles: true, pointerType: 'touch' }))
    await waitFor(() => {
      tap('Спросить')
      tap('Да')
    })
    await Promise.resolve()
    expect(told).not.toHaveBeenCalled()

    await waitFor(() => {
      tap('Да')
      expect(told).toHaveBeenCalledWith(true)
    })
  })

  it('answers no to a question that another one replaces, and without a provider', async () => {
    const told = vi.fn()
    render(
      <ConfirmProvider>
        <Asker told={told} />
      </ConfirmProvider>,
    )
    const ask = button('Спросить')
    fireEvent.click(ask)
    fireEvent.click(ask)
    await waitFor(() => expect(told.mock.calls).toEqual([[false]]))

    const alone = vi.fn()
    render(<Asker told={alone} />)
    fireEvent.click(screen.getAllByRole('button', { name: 'Спросить', hidden: true }).at(-1)!)
    await waitFor(() => expect(alone).toHaveBeenCalledWith(false))
  })
})
