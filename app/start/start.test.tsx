import { ApiRequestError } from '@crew/data/errors'
import { fireEvent, screen, waitFor } from '@testing-library/react'
import { describe, expect, it, vi } from 'vitest'
import { BRIGADE, show, startApp } from '../testing/app'
import { openRoute, visits } from '../testing/router'
import { Text } from '../ui/text'
import { AppCrash, ScreenBoundary } from './crash-view'
import { installErrorReporting } from './error-hooks'
import { AppLayout, Index } from './gates'

describe('the gates', () => {
  it.each([
    ['a stranger', undefined, '/login', ['redirect /login']],
    ['a user without brigades', [], '/onboarding', ['redirect /onboarding']],
    ['a member of a brigade', [BRIGADE], '/projects', []],
  ])('send %s on', async (_, brigades, fromStart, fromInside) => {
    await startApp(brigades ? { brigades } : {})
    openRoute()
    const start = show(<Index />)
    expect(visits).toEqual([`redirect ${fromStart}`])
    start.unmount()

    openRoute()
    show(<AppLayout />)
    expect(visits).toEqual(fromInside)
  })

  it('tell why the data are closed instead of showing an empty brigade', async () => {
    let taken = true
    await startApp({
      brigades: [BRIGADE],
      beforeOpening: () => {
        if (taken) throw new Error('открыто в другой вкладке')
      },
    })
    show(<AppLayout />)
    expect(screen.getByText(/открыто в другой вкладке/)).toBeTruthy()

    taken = false
    fireEvent.click(screen.getByRole('button', { name: 'Попробовать снова' }))
    await waitFor(() => expect(screen.queryByText(/в другой вкладке/)).toBeNull())
  })
})

let broken = true

function Fragile() {
  if (broken) throw new Error('no walls')
  return <Text>План</Text>
}

describe('a screen that fails', () => {
  it('gives way to a report with its code, and opens again', async () => {
    vi.spyOn(console, 'error').mockImplementation(() => {})
    const sent: unknown[] = []
    await startApp({
      brigades: [BRIGADE],
      answers: { '/client-errors': (report) => sent.push(report) && {} },
    })
    openRoute()
    show(
      <ScreenBoundary>
        <Fragile />
      </ScreenBoundary>,
    )
    const code = screen.getByText(/^[0-9A-Z]{8}$/).textContent
    await waitFor(() => expect(sent).toHaveLength(1))
    expect(sent[0]).toMatchObject({ kind: 'crash', errorId: code, context: { boundary: 'screen' } })

    fireEvent.click(screen.getByRole('button', { name: 'К списку бригад' }))
    expect(visits).toEqual(['replace /brigades'])

    broken = false
    fireEvent.click(screen.getByRole('button', { name: 'Попробовать снова' }))
    expect(screen.getByText('План')).toBeTruthy()
    vi.restoreAllMocks()
  })

  it('has no brigades to go to when the whole app failed', async () => {
    await startApp()
    const retry = vi.fn()
    show(<AppCrash error={new Error('no providers')} retry={retry} />)
    expect(screen.getAllByRole('button')).toHaveLength(1)
    fireEvent.click(screen.getByRole('button', { name: 'Попробовать снова' }))
    expect(retry).toHaveBeenCalledOnce()
  })
})

it('reports errors that nobody caught, once, and none that say nothing', async () => {
  const sent: unknown[] = []
  await startApp({
    brigades: [BRIGADE],
    answers: { '/client-errors': (report) => sent.push(report) && {} },
  })
  installErrorReporting()
  installErrorReporting()

  const reject = (reason: unknown) =>
    window.dispatchEvent(Object.assign(new Event('unhandledrejection'), { reason }))
  reject(new ApiRequestError('Не найдено.', { status: 404, code: 'not_found' }))
  reject(new TypeError('Failed to fetch'))
  reject('just a text')

  await waitFor(() => expect(sent).toHaveLength(1))
  expect(sent[0]).toMatchObject({
    kind: 'unhandled',
    message: 'just a text',
    context: { via: 'unhandledrejection' },
  })
})
