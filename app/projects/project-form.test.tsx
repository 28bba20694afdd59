import { ProjectData } from '@crew/domain/records/sync'
import { screen, waitFor } from '@testing-library/react'
import { is } from 'valibot'
import { describe, expect, it } from 'vitest'
import { BRIGADE, database, show, startApp } from '../testing/app'
import { answer, press, typeInto } from '../testing/hands'
import { lastHref, openRoute, visits } from '../testing/router'
import { ProjectFormScreen } from './project-form'

describe('the project form', () => {
  it('wants a name, then opens the new project in its own place', async () => {
    await startApp({ brigades: [BRIGADE] })
    openRoute()
    show(<ProjectFormScreen />)
    typeInto('Название', '  ')
    press('Создать объект')
    expect(screen.getByRole('alert').textContent).toContain('Нужно название')

    typeInto('Название', ' Садовая 12 ')
    press('Создать объект')
    const [created] = database().projects()
    expect(created?.data).toEqual({ name: 'Садовая 12' })
    expect(lastHref).toEqual({
      pathname: '/projects/[projectId]',
      params: { projectId: created?.id },
    })
  })

  it('asks before Back drops what was typed', async () => {
    await startApp({ brigades: [BRIGADE] })
    openRoute({}, { canGoBack: true })
    show(<ProjectFormScreen />)
    typeInto('Адрес', 'Садовая 12')
    press('Назад')
    answer('Остаться')
    expect(screen.getByLabelText<HTMLInputElement>('Адрес').value).toBe('Садовая 12')
    press('Назад')
    answer('Выйти')
    await waitFor(() => expect(visits).toEqual(['back']))
  })

  it('takes no longer texts than the service does', async () => {
    await startApp({ brigades: [BRIGADE] })
    openRoute()
    show(<ProjectFormScreen />)
    for (const label of ['Название', 'Адрес', 'Имя клиента', 'Телефон клиента']) {
      const { maxLength } = screen.getByLabelText<HTMLInputElement>(label)
      typeInto(label, '1'.repeat(maxLength))
    }
    press('Создать объект')
    expect(is(ProjectData, database().projects()[0]?.data)).toBe(true)
  })

  it('lets a foreman delete an archived project that nobody can change', async () => {
    await startApp({ brigades: [BRIGADE] })
    database().put('project', 'p', { name: 'Дача', archived: true })
    openRoute({ projectId: 'p' })
    show(<ProjectFormScreen />)
    expect(screen.getByLabelText<HTMLInputElement>('Название').readOnly).toBe(true)
    expect(screen.getByRole('button', { name: 'Сохранить' }).getAttribute('aria-disabled')).toBe(
      'true',
    )

    press('Удалить объект')
    answer('Удалить')
    await waitFor(() => expect(visits).toEqual(['dismissTo /projects']))
    expect(database().projects()).toEqual([])
  })
})
