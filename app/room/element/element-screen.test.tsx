/*
 * Drives the whole element screen as a user would, against a real test database, and then looks at
 * the stored room and at where the router was sent. Each test starts the app with a kitchen, sets
 * the route's parameters and only then shows the screen, which takes from them the room, the wall,
 * the element or the photo's hint. The tests cover adding, confirming, editing and removing an
 * element, leaving with unsaved answers, and the states in which nothing can be changed.
 */
import { updateRoom } from '@crew/data/mutations/rooms'
import { readDecisions } from '@crew/data/photo-ai'
import type { WallElement } from '@crew/domain/records/room'
import { fireEvent, screen, waitFor, within } from '@testing-library/react'
import { describe, expect, it } from 'vitest'
import { BRIGADE, database, show, startApp } from '../../testing/app'
import { answer, button, pick, press, typeInto } from '../../testing/hands'
import { createKitchen } from '../../testing/rooms'
import { lastHref, openRoute, visits } from '../../testing/router'
import { patchElement } from '../point-edits'
import { ElementScreen } from './element-screen'

/** A kitchen whose first wall is 3800 mm long. */
async function openKitchen(elements: Omit<WallElement, 'wallId'>[] = []) {
  // The app is started before the kitchen is created in it. The given elements all go on the first
  // wall; with none given the `elements` key is left out, which lets tests expect `undefined` when
  // nothing was saved.
  await startApp({ brigades: [BRIGADE] })
  const db = database()
  const { projectId, roomId, room } = createKitchen()
  const [first, second] = room().walls.map(({ id }) => id) as [string, string]
  const lengths = [3800, 3000, 3800, 3000]
  updateRoom(db, roomId, (old) => ({
    ...old,
    walls: old.walls.map((wall, i) => ({ ...wall, length: lengths[i] })),
    ...(elements.length > 0 && {
      elements: elements.map((element) => ({ ...element, wallId: first })),
    }),
  }))
  return { db, projectId, roomId, room, first, second }
}

describe('the element form', () => {
  it('adds an element with what was measured so far', async () => {
    const { roomId, room, second } = await openKitchen()
    // With a page to return to, a finished save goes back; the test of the confirmed point shows
    // what happens without one.
    openRoute({ roomId, wallId: second }, { canGoBack: true })
    show(<ElementScreen />)
    press('Добавить')
    expect(screen.getByRole('alert').textContent).toBe('Выберите, что это: окно, дверь…')

    pick('Окно')
    expect(screen.queryByRole('alert')).toBeNull()
    // A small number with a comma is read as metres: 1,4 is stored as 1400 mm.
    typeInto('Ширина', '1,4')
    fireEvent.keyDown(screen.getByLabelText('Ширина'), { key: 'Enter' })
    expect(document.activeElement).toBe(screen.getByLabelText('Высота'))
    // The height is still empty, and that doesn't stop the save: sizes may be added later.
    press('Добавить')
    expect(room().elements).toMatchObject([{ type: 'window', wallId: second, width: 1400 }])
    expect(visits).toEqual(['back'])
  })

  it('keeps the size that it showed when another answer changes how sizes are read', async () => {
    const { roomId, room } = await openKitchen()
    openRoute({ roomId })
    show(<ElementScreen />)
    pick('Стояк')
    pick('Общий короб')
    // For a shared box the bare 40 is taken as centimetres, so the draft holds 400 mm. Changing
    // the medium must keep that size and not read the same 40 anew, hence the text turns into «400
    // мм».
    typeInto('Диаметр', '40')
    pick('Канализация')
    expect(screen.getByLabelText<HTMLInputElement>('Диаметр').value).toBe('400 мм')
    press('Добавить')
    expect(room().elements).toMatchObject([{ type: 'riser', medium: 'sewer', depth: 400 }])
  })

  it('hands a light over to the plan', async () => {
    const { roomId } = await openKitchen()
    openRoute({ roomId })
    show(<ElementScreen />)
    pick('Свет на потолке')
    pick('Люстра')
    // Nothing is stored at this point: the chosen lamp travels to the plan in the `place`
    // parameter.
    press('Поставить на плане')
    expect(lastHref).toEqual({
      pathname: '/rooms/[roomId]',
      params: { roomId, tab: 'plan', place: 'chandelier' },
    })
  })

  it('confirms a point that was placed by norms', async () => {
    const point = { id: 's', type: 'socket', offset: 500, source: { kind: 'norm_auto' } } as const
    const { roomId, room } = await openKitchen([point])
    // `focus` names the field where the cursor should start, checked below by the active element.
    openRoute({ roomId, elementId: 's', focus: 'elevation' })
    show(<ElementScreen />)
    expect(screen.getByText('Поставлено по нормам — проверьте')).toBeTruthy()
    // An element that exists already can't become a ceiling light, so that choice is absent.
    expect(screen.queryByRole('radio', { name: 'Свет на потолке' })).toBeNull()
    expect(document.activeElement).toBe(screen.getByLabelText('Высота центра от пола'))

    press('Подтвердить')
    expect(room().elements).toMatchObject([{ ...point, confirmed: true }])
    // There is no page to go back to here, so the screen is replaced by its room.
    expect(visits).toEqual(['replace /rooms/[roomId]'])
  })

  it('accepts a hint from a photo only with its measurements', async () => {
    const { db, roomId, room, first } = await openKitchen()
    // Route parameters are strings. `left` is a share of the wall's length: 0.25 of 3800 mm is 950
    // mm, the 0,95 м expected below.
    const hint = {
      type: 'door',
      photoId: 'photo',
      suggestion: '1',
      confidence: '0.9',
      left: '0.25',
    }
    openRoute({ roomId, wallId: first, ...hint })
    show(<ElementScreen />)
    expect(screen.getByText(/^По фото — примерно 0,95 м от левого угла/)).toBeTruthy()
    // The estimate was worked out along the first wall and means nothing on another, so it must
    // disappear.
    pick('Стена 2')
    expect(screen.queryByText(/^По фото — примерно/)).toBeNull()

    typeInto('От левого угла', '900')
    press('Добавить')
    // The offset has been typed, so only the remaining two are asked for.
    expect(screen.getByRole('alert').textContent).toBe('Впишите замеры: ширина, высота.')
    expect(room().elements).toBeUndefined()

    typeInto('Ширина', '800')
    // One answer is enough to clear the alert, though the height is still missing; the next save
    // checks again.
    expect(screen.queryByRole('alert')).toBeNull()
    typeInto('Высота', '2000')
    press('Добавить')
    const [door] = room().elements ?? []
    expect(door).toMatchObject({ type: 'door', offset: 900, width: 800, photoIds: ['photo'] })
    // Accepting also records the decision on the photo's suggestion, under its number from the
    // route and with the id of the new element.
    expect(readDecisions(db)).toEqual([
      { photoId: 'photo', index: 1, decision: 'accepted', elementId: door?.id },
    ])
  })

  it('asks before Back drops what was filled in, and only then', async () => {
    const { roomId } = await openKitchen()
    openRoute({ roomId }, { canGoBack: true })
    show(<ElementScreen />)
    // The kind of a new element is chosen in a moment, so Back leaves without a question. A typed
    // size, below, does bring one up.
    pick('Розетка')
    press('Назад')
    expect(visits).toEqual(['back'])

    typeInto('От угла до центра', '0,9')
    press('Назад')
    answer('Остаться')
    // Staying must leave the field as it was typed.
    expect(screen.getByLabelText<HTMLInputElement>('От угла до центра').value).toBe('0,9')
    press('Назад')
    answer('Выйти')
    // The way out is completed only some time after the answer, so the second visit has to be
    // waited for.
    await waitFor(() => expect(visits).toEqual(['back', 'back']))
  })

  it('writes only what was changed in it, on top of what came meanwhile', async () => {
    const socket = { id: 's', type: 'socket', offset: 500, elevation: 300 } as const
    const { db, roomId, room } = await openKitchen([socket])
    openRoute({ roomId, elementId: 's' }, { canGoBack: true })
    show(<ElementScreen />)
    pick('Двойная')
    // Stands in for an edit that arrives while the form is open. The offset and the line are not
    // touched in the form, so they must be taken from the newer element.
    updateRoom(db, roomId, (latest) =>
      patchElement(latest, 's', (now) => ({ ...now, offset: 1200, dedicatedLine: 'oven' })),
    )
    // The open form has to show the new offset before the save is pressed.
    await waitFor(() =>
      expect(screen.getByLabelText('От угла до центра')).toHaveProperty('value', '1200'),
    )
    press('Сохранить')
    // The number of places comes from the form, the offset and the line from the later edit, and
    // the elevation from the original socket.
    expect(room().elements).toMatchObject([
      { offset: 1200, elevation: 300, dedicatedLine: 'oven', gang: 2 },
    ])
  })

  // The texts are typed one after another, as keystrokes would build them up, and each row ends in
  // one that can't be read as a number.
  it.each([
    ['Розетка', 'От угла до центра', ['0', '0,', '0,,', '0,,5']],
    ['LED-лента', 'Мощность, Вт/м', ['5', '5,', '5,,']],
  ])('with a red box leads there instead of saving: %s', async (kind, label, texts) => {
    const { roomId, room } = await openKitchen()
    openRoute({ roomId }, { canGoBack: true })
    show(<ElementScreen />)
    pick(kind)
    for (const text of texts) typeInto(label, text)
    press('Добавить')
    expect(room().elements).toBeUndefined()
    // The save is stopped and the cursor is put in the field at fault.
    expect(document.activeElement).toBe(screen.getByLabelText(label))

    // Text that can't be read is still something typed, so Back asks before dropping it.
    press('Назад')
    answer('Остаться')
    expect(visits).toEqual([])
    // Readable in both fields, so the same save now goes through.
    typeInto(label, '0,5')
    press('Добавить')
    expect(room().elements).toHaveLength(1)
  })

  it('removes an element after a yes, without saying that it is missing', async () => {
    const { roomId, room } = await openKitchen([{ id: 'd', type: 'door' }])
    openRoute({ roomId, elementId: 'd' }, { canGoBack: true })
    show(<ElementScreen />)
    press('Удалить элемент')
    // The button is looked up inside the dialog, so that the click lands on the confirmation.
    const question = screen.getByRole('alertdialog', { name: 'Удалить: дверь?' })
    fireEvent.click(within(question).getByRole('button', { name: 'Удалить' }))
    // Once the element is gone the screen must keep its title while it closes, and not switch to
    // the text about a missing element.
    await screen.findByRole('heading', { name: 'Дверь' })
    expect(room().elements).toBeUndefined()
    expect(visits).toEqual(['back'])
  })

  it('can only be looked at in an archived project', async () => {
    const { db, projectId, roomId } = await openKitchen([
      { id: 't', type: 'plumbing', fixture: 'toilet' },
    ])
    // The project is archived before the screen is shown. The controls stay visible but are marked
    // as disabled, from the buttons to the questions of the form.
    db.put('project', projectId, { name: 'Дом', archived: true })
    openRoute({ roomId, elementId: 't' })
    show(<ElementScreen />)
    const locked = [
      button('Сохранить'),
      button('Удалить элемент'),
      screen.getByRole('switch', { name: 'На инсталляции' }),
      screen.getByRole('radio', { name: 'Окно' }),
    ]
    expect(locked.map((control) => control.getAttribute('aria-disabled'))).toEqual(
      locked.map(() => 'true'),
    )
  })

  it.each([
    [{ roomId: 'gone' }, 'Комната не найдена'],
    [{ elementId: 'gone' }, 'Элемент не найден'],
  ])('says what is missing: %o', async (params, text) => {
    const { roomId } = await openKitchen()
    // The row is laid over the real room's id: the first replaces it, the second keeps it, so that
    // only the element is missing.
    openRoute({ roomId, ...params })
    show(<ElementScreen />)
    expect(screen.getByText(text)).toBeTruthy()
  })
})
