/*
 * Drives the projects list, signing out, and the project and room forms through a started app,
 * then checks the screen, the database and the recorded navigation. Every test awaits startApp
 * first, since the database and the service answers belong to that app. Tests of a form then call
 * openRoute, which supplies the parameters the form reads, before they mount it. What the form did
 * is read back from the database, and where it led from visits or lastHref.
 */
import { createProject } from '@crew/data/mutations/projects'
import { createRoom, updateRoom } from '@crew/data/mutations/rooms'
import { ProjectData } from '@crew/domain'
import { fireEvent, screen, waitFor, within } from '@testing-library/react'
import { is } from 'valibot'
import { describe, expect, it } from 'vitest'
import { BRIGADE, database, type Failure, show, startApp } from '../testing/app'
import { lastHref, openRoute, visits } from '../testing/router'
import { ProjectFormScreen } from './project-form'
import { ProjectsScreen } from './projects-screen'
import { RoomFormScreen } from './room-form'

/**
 * getByRole throws when no button or more than one matches, so a press also proves that the button
 * is there and unique.
 */
const press = (name: string | RegExp) => fireEvent.click(screen.getByRole('button', { name }))
/**
 * Sets the whole value in one change event, replacing what stood there; no single keys are played.
 */
const typeInto = (label: string, value: string) =>
  fireEvent.change(screen.getByLabelText(label), { target: { value } })
/**
 * Searches inside the open dialog only, because a button of the same name may stand behind it, as
 * «Выйти» does on the list.
 */
const answer = (name: string) =>
  fireEvent.click(within(screen.getByRole('alertdialog')).getByRole('button', { name }))

/**
 * The optional fields are blank strings, the shape that createProject takes here; tests spread it
 * to change one of them.
 */
const project = { name: 'Садовая 12', address: '', clientName: '', clientPhone: '' }

describe('the projects list', () => {
  it('tells of rooms and open questions, samples last', async () => {
    await startApp({ brigades: [BRIGADE] })
    const db = database()
    const id = createProject(db, { ...project, clientName: 'Айгуль' })
    createRoom(db, id, 'Кухня', 'kitchen')
    db.put('project', 'sample', { name: 'Пример', sample: true })
    db.put('project', 'old', { name: 'Дача', archived: true })
    show(<ProjectsScreen />)

    // Rows are compared in screen order and with their whole text, so a wrong order, a missing
    // badge and a wrong count all fail here.
    const rows = screen.getAllByRole('button', { name: /Садовая|Дача|Нет комнат/ })
    expect(rows.map((row) => row.textContent)).toEqual([
      'ДачаНет комнатВ архиве',
      'Садовая 12Айгуль1 комната · 5 вопросов5',
      'ПримерПримерНет комнат',
    ])
  })

  it('offers the sample to a foreman and says when there is no network', async () => {
    await startApp({
      brigades: [BRIGADE],
      answers: {
        '/sample': () => {
          throw new TypeError('Network request failed')
        },
      },
    })
    show(<ProjectsScreen />)
    press('Показать пример')
    expect((await screen.findByRole('alert')).textContent).toContain('Нужен интернет')
  })

  it('fetches a sample that the brigade has already', async () => {
    const exists: Failure = { status: 409, error: 'sample_exists', message: 'Пример уже есть.' }
    const { requests } = await startApp({
      brigades: [BRIGADE],
      answers: { '/sample': () => exists },
    })
    show(<ProjectsScreen />)
    // Lets the pull that follows the start happen first. Were the list emptied before it, that
    // pull could be mistaken for the one the button causes.
    await waitFor(() => expect(requests).toContain('GET /brigades/b1/sync/pull'))
    requests.length = 0
    press('Показать пример')
    await waitFor(() => expect(requests).toContain('GET /brigades/b1/sync/pull'))
    expect(screen.queryByRole('alert')).toBeNull()
  })

  it('shows a master without projects who will assign them', async () => {
    // Both overrides matter: a master who has all projects would get the general text instead.
    await startApp({ brigades: [{ ...BRIGADE, role: 'master', allProjects: false }] })
    show(<ProjectsScreen />)
    expect(screen.getByText(/на которые вас назначит бригадир/)).toBeTruthy()
    expect(screen.queryByRole('button', { name: 'Показать пример' })).toBeNull()
  })
})

describe('signing out', () => {
  it('counts changes that the service refused among those that would be lost', async () => {
    // Echoes the id of every pushed change with a rejection, so that the app can match each result
    // to its own record.
    const refuse = (body: unknown) => ({
      results: (body as { changes: { id: string }[] }).changes.map(({ id }) => ({
        id,
        status: 'rejected',
        error: 'invalid_data',
      })),
    })
    await startApp({ brigades: [BRIGADE], answers: { '/sync/push': refuse } })
    createProject(database(), project)
    show(<ProjectsScreen />)
    // Waits until the refusal has reached the screen. Pressed earlier, the dialog could count the
    // project as merely not sent yet, and the test would prove nothing about refused changes.
    await screen.findByRole('button', { name: /Сервер не принял: 1/ })

    press('Выйти')
    expect(screen.getByRole('alertdialog').textContent).toContain(
      'На телефоне есть неотправленные изменения: 1. После выхода они пропадут.',
    )
    // Backing out must leave the user where they were, hence no navigation at all.
    answer('Отмена')
    expect(visits).toEqual([])
  })

  it('says when the phone could not forget the user, and tries again', async () => {
    const { device } = await startApp({ brigades: [BRIGADE] })
    openRoute()
    show(<ProjectsScreen />)
    // Broken only after the app has started, so that starting is unaffected and the failure falls
    // on signing out.
    device.secureStore.isBroken = true
    press('Выйти')
    answer('Выйти')
    await screen.findByRole('alertdialog', { name: 'Выйти не получилось' })
    // As long as the stored user could not be removed, the app must not move on to the login
    // screen.
    expect(visits).toEqual([])

    device.secureStore.isBroken = false
    answer('Попробовать снова')
    // The login replaces the list, so going back does not return to it.
    await waitFor(() => expect(visits).toEqual(['replace /login']))
  })
})

describe('the project form', () => {
  it('wants a name, then opens the new project in its own place', async () => {
    await startApp({ brigades: [BRIGADE] })
    openRoute()
    show(<ProjectFormScreen />)
    // Two spaces are not empty, so this passes only if the form trims before it checks.
    typeInto('Название', '  ')
    press('Создать объект')
    expect(screen.getByRole('alert').textContent).toContain('Нужно название')

    typeInto('Название', ' Садовая 12 ')
    press('Создать объект')
    const [created] = database().projects()
    // The spaces around the name are gone and the blank fields carry no value. toEqual treats a
    // key set to undefined like a missing one, so either form would pass.
    expect(created?.data).toEqual({ name: 'Садовая 12' })
    expect(lastHref).toEqual({
      pathname: '/projects/[projectId]',
      params: { projectId: created?.id },
    })
  })

  // Ties the limits of the inputs to the shared schema: each field is filled to its own maxLength,
  // and the stored project must still satisfy ProjectData. Raising a limit in the form alone would
  // break this.
  it('takes no longer texts than the service does', async () => {
    await startApp({ brigades: [BRIGADE] })
    openRoute()
    show(<ProjectFormScreen />)
    for (const label of ['Название', 'Адрес', 'Имя клиента', 'Телефон клиента']) {
      const { maxLength } = screen.getByLabelText<HTMLInputElement>(label)
      // A change event is not held back by maxLength, so the text is made exactly as long as the
      // field allows.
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
    // The archived project is read only and cannot be saved, yet deleting has to stay open to the
    // foreman. The button is checked by aria-disabled, the state that assistive technology is
    // told.
    expect(screen.getByLabelText<HTMLInputElement>('Название').readOnly).toBe(true)
    expect(screen.getByRole('button', { name: 'Сохранить' }).getAttribute('aria-disabled')).toBe(
      'true',
    )

    press('Удалить объект')
    answer('Удалить')
    // Dismissing to the list also removes the deleted project's own screen from the stack, where a
    // mere step back could land on it.
    await waitFor(() => expect(visits).toEqual(['dismissTo /projects']))
    expect(database().projects()).toEqual([])
  })
})

describe('the room form', () => {
  it('names the room after its kind until the user writes a name', async () => {
    await startApp({ brigades: [BRIGADE] })
    const projectId = createProject(database(), project)
    openRoute({ projectId })
    show(<RoomFormScreen />)
    // A function rather than a value, so that each call reads the field as it is at that moment.
    const name = () => screen.getByLabelText<HTMLInputElement>('Название').value
    const pick = (kind: string) => fireEvent.click(screen.getByRole('radio', { name: kind }))

    // Two picks in a row show that the name keeps following the kind, and is not just filled in
    // while it is empty.
    pick('Спальня')
    pick('Кухня')
    expect(name()).toBe('Кухня')
    typeInto('Название', 'Спальня 2')
    // The kind changes back to a bedroom while the typed name stays; the stored room below must
    // carry both.
    pick('Спальня')
    expect(name()).toBe('Спальня 2')

    press('Добавить комнату')
    const [room] = database().rooms(projectId)
    expect(room?.data.room).toMatchObject({ name: 'Спальня 2', kind: 'bedroom' })
    // The new room takes the form's place, so that going back from it does not reopen the form.
    expect(visits).toEqual(['replace /rooms/[roomId]'])
  })

  // The id in the route points to no record. The form must not offer its button, or a room would
  // be created under a project that does not exist.
  it('adds nothing to a project that is gone', async () => {
    await startApp({ brigades: [BRIGADE] })
    openRoute({ projectId: 'deleted' })
    show(<RoomFormScreen />)
    expect(screen.getByText('Объект не найден')).toBeTruthy()
    expect(screen.queryByRole('button', { name: 'Добавить комнату' })).toBeNull()
  })

  it('keeps a kind that it does not offer, and writes nothing without a change', async () => {
    await startApp({ brigades: [BRIGADE] })
    const db = database()
    const projectId = createProject(db, project)
    // The kind under test is one that the form has no choice for; saving must not swap it for one
    // that it does offer.
    const roomId = createRoom(db, projectId, 'Туалет', 'toilet')
    updateRoom(db, roomId, (room) => ({ ...room, ceilingHeight: 2700 }))
    // Read after all the setup writes, so any later difference can only come from the save.
    const version = db.getVersion()
    openRoute({ projectId, roomId }, { canGoBack: true })
    show(<RoomFormScreen />)
    press('Сохранить')
    expect(visits).toEqual(['back'])
    // An equal version shows that the save wrote nothing, which also covers the kind and the
    // ceiling height set above.
    expect(db.getVersion()).toBe(version)
  })
})
