/*
 * Drives the project form as a user would, by typing, pressing and answering questions, and then
 * checks the database and the recorded navigation. Each test starts the app and opens a route
 * before showing the screen: without `projectId` the form creates a project, with it the form
 * edits one that the test has put into the database. Covered are validation, leaving, changes that
 * arrive during typing, double presses and deletion.
 */
import { screen, waitFor } from '@testing-library/react'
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
    // Spaces alone count as no name, because the form trims before it checks.
    typeInto('Название', '  ')
    press('Создать объект')
    expect(screen.getByRole('alert').textContent).toContain('Нужно название')

    typeInto('Название', ' Садовая 12 ')
    press('Создать объект')
    const [created] = database().projects()
    // The name is stored without its outer spaces, and the three untouched fields do not become
    // empty strings.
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
    // Staying keeps the typed text and the question: the next press of Back asks again.
    answer('Остаться')
    expect(screen.getByLabelText<HTMLInputElement>('Адрес').value).toBe('Садовая 12')
    press('Назад')
    answer('Выйти')
    await waitFor(() => expect(visits).toEqual(['back']))
  })

  it('writes only what was changed in it, on top of what came meanwhile', async () => {
    await startApp({ brigades: [BRIGADE] })
    const db = database()
    const project = { name: 'Садовая', clientName: 'Айгуль' }
    db.put('project', 'p', project)
    openRoute({ projectId: 'p' }, { canGoBack: true })
    show(<ProjectFormScreen />)
    typeInto('Название', 'Садовая 12')
    // Plays a change from elsewhere that lands while the name is being typed. Waiting for the
    // phone to appear proves that untouched fields follow the store before the form is saved.
    db.put('project', 'p', { ...project, clientPhone: '+996 555 000 001' })
    await waitFor(() => expect(screen.getByDisplayValue('+996 555 000 001')).toBeTruthy())
    press('Сохранить')
    expect(db.projects()[0]?.data).toEqual({
      name: 'Садовая 12',
      clientName: 'Айгуль',
      clientPhone: '+996 555 000 001',
    })
  })

  it.each([
    ['Название', 200],
    ['Адрес', 500],
    ['Имя клиента', 200],
    ['Телефон клиента', 32],
  ])('leaves «%s» whole and unsaved when it has more than %d characters', async (label, max) => {
    await startApp({ brigades: [BRIGADE] })
    openRoute()
    show(<ProjectFormScreen />)
    // The other fields need a valid name, or saving would stop at the missing name. In the row for
    // the name itself the next line replaces this text.
    typeInto('Название', 'Садовая 12')
    typeInto(label, '1'.repeat(max + 1))
    press('Создать объект')
    expect(screen.getByRole('alert').textContent).toBe(`Слишком длинно: не больше ${max} знаков`)
    const box = screen.getByLabelText<HTMLInputElement>(label)
    // The text is one character over and must not be cut silently; the focus goes to its field
    // instead, and nothing is written.
    expect(box.value).toHaveLength(max + 1)
    expect(document.activeElement).toBe(box)
    expect(database().projects()).toEqual([])

    // The limit applies to the trimmed text: for the name 202 characters are typed, 200 remain,
    // and it is saved.
    typeInto(label, ` ${'1'.repeat(max)} `)
    press('Создать объект')
    expect(database().projects()).toHaveLength(1)
  })

  it('makes one project of a double press', async () => {
    await startApp({ brigades: [BRIGADE] })
    openRoute()
    show(<ProjectFormScreen />)
    typeInto('Название', 'Садовая 12')
    press('Создать объект')
    // The first press has already settled the form, so the second stops before it creates
    // anything.
    press('Создать объект')
    expect(database().projects()).toHaveLength(1)
  })

  it('finds a text that an older version saved too long, and that the service refused', async () => {
    const { requests } = await startApp({ brigades: [BRIGADE] })
    // Eight characters 30 times, less the last space, make 239, which is over the limit of 200.
    database().put('project', 'p', { name: 'Садовая '.repeat(30).trim() })
    openRoute({ projectId: 'p' })
    show(<ProjectFormScreen />)
    await screen.findByRole('button', { name: /Сервер не принял: 1/ })
    press(/Сервер не принял: 1/)
    expect(screen.getByText('Запись заполнена не до конца — проверьте её.')).toBeTruthy()
    expect(screen.getByText('Слишком длинно: не больше 200 знаков')).toBeTruthy()
    // The record is held back on the device: no push was requested for it.
    expect(requests).not.toContain('POST /brigades/b1/sync/push')
  })

  it('lets a foreman delete an archived project that nobody can change', async () => {
    await startApp({ brigades: [BRIGADE] })
    database().put('project', 'p', { name: 'Дача', archived: true })
    openRoute({ projectId: 'p' })
    show(<ProjectFormScreen />)
    // Reading only and a disabled save button do not take the deletion away.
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
