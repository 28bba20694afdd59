/*
 * Shows the project screen over a database filled as if by the service, and checks its texts, its
 * buttons and where they lead. `open` starts the app with one project `p` and sets the route, but
 * leaves rendering to the test, so that rooms, reports or photos can be added first. The first
 * group covers rooms, locks and deletion; the second covers the user's reports, built by `report`
 * and read back in screen order by `reports`.
 */
import { deleteProject } from '@crew/data/mutations/projects'
import { newRoom } from '@crew/data/mutations/room-shape'
import { createRoom } from '@crew/data/mutations/rooms'
import type { MyBrigade } from '@crew/domain/records/account'
import type { ReportReview } from '@crew/domain/records/reports'
import type { ServerChange } from '@crew/domain/records/sync'
import { fireEvent, screen, waitFor, within } from '@testing-library/react'
import { describe, expect, it } from 'vitest'
import { BRIGADE, database, show, startApp } from '../testing/app'
import { press } from '../testing/hands'
import { work } from '../testing/reports'
import { lastHref, openRoute, visits } from '../testing/router'
import { ProjectScreen } from './project-screen'

/**
 * `getByRole` throws when the button is missing, so false means a button that is there and
 * enabled.
 */
const isDisabled = (name: string) =>
  screen.getByRole('button', { name }).getAttribute('aria-disabled') === 'true'

/**
 * The project arrives as a change from the service with revision 1, not as a local edit. `options`
 * is spread after the default brigade and can replace it, which is how tests change the role;
 * `data` adds to the name or overrides it.
 */
async function open(data = {}, options: Parameters<typeof startApp>[0] = {}): Promise<void> {
  await startApp({ brigades: [BRIGADE], ...options })
  const stored = { id: 'p', updatedAt: '2026-03-01T08:00:00.000Z', deleted: false, revision: 1 }
  const project = { name: 'Садовая 12', ...data }
  database().applyServerChanges([{ entity: 'project', ...stored, data: project }])
  openRoute({ projectId: 'p' })
}

/** A report of this day of March, as the service has it. */
function report(day: number, status: ReportReview['status'], memberId = 'u1'): ServerChange {
  // The day also makes the id, the date and the revision: 2 gives `r2` and 2026-03-02. It has to
  // be a single digit, because the date puts one zero before it. The first item belongs to line
  // `l1` of an estimate, the second to none.
  const each = { estimateId: 'e', catalogItemId: null, roomId: null, unit: 'м²', quantity: 12.5 }
  return {
    entity: 'report',
    id: `r${day}`,
    updatedAt: '2026-03-09T08:00:00.000Z',
    deleted: false,
    revision: day,
    data: {
      projectId: 'p',
      memberId,
      date: `2026-03-0${day}`,
      day: 'half',
      items: [
        { ...each, id: 'a', lineId: 'l1', name: 'Штукатурка' },
        { ...each, id: 'b', lineId: null, name: 'Уборка' },
      ],
    },
    review: { status, comment: 'Нет фото', reviewedAt: null, reviewedBy: null },
  }
}

/**
 * Gives the labels in the order on the screen, or an empty list. The digit in the pattern leaves
 * out the button «Отчёт за день», and the anchor leaves out «Исправить, отчёт за…».
 */
const reports = () =>
  screen
    .queryAllByRole('button', { name: /^Отчёт за \d/ })
    .map((card) => card.getAttribute('aria-label'))

describe('the project screen', () => {
  it('opens rooms, and tells what is still missing in them', async () => {
    await open({ address: 'Бишкек' })
    show(<ProjectScreen />)
    expect(screen.getByText('Загружаем комнаты…')).toBeTruthy()
    expect(await screen.findByText('Комнат пока нет')).toBeTruthy()
    // A project without rooms has no open questions either, but must not be praised as fully
    // measured.
    expect(screen.queryByText('Все замеры на месте')).toBeNull()

    const kitchen = createRoom(database(), 'p', 'Кухня 2', 'kitchen')
    const row = await screen.findByRole('button', { name: /Кухня 2/ })
    // `textContent` runs the title and the line below it together: «Кухня 2» and then the kind
    // «Кухня». `\s` also matches a no-break space, and the number of questions is left open.
    expect(row.textContent).toMatch(/^Кухня 2Кухня · 4\sстены · \d+\sвопрос/)
    fireEvent.click(row)
    expect(lastHref).toEqual({ pathname: '/rooms/[roomId]', params: { roomId: kitchen } })

    // The summary leads straight to the questions tab of the room, unlike a press on the room
    // itself.
    press(/^Осталось вопросов: \d/)
    const questions = { roomId: kitchen, tab: 'questions' }
    expect(lastHref).toEqual({ pathname: '/rooms/[roomId]', params: questions })
  })

  it('says once why a project is back that was deleted', async () => {
    await open()
    const db = database()
    deleteProject(db, 'p')
    const room = { id: 'k', updatedAt: '2026-03-01T09:00:00.000Z', deleted: false, revision: 2 }
    const measured = { projectId: 'p', sortOrder: 0, room: newRoom('k', 'Кухня', 'kitchen') }
    // A room that comes from the service after the local deletion brings the project back.
    db.applyServerChanges([{ entity: 'room', ...room, data: measured }])
    const reason = /^Этот объект удаляли, но в нём успели поработать/
    const { unmount } = show(<ProjectScreen />)
    expect(await screen.findByText(reason)).toBeTruthy()
    unmount()
    // The second showing stands for a later visit: the reason has been seen and is not repeated.
    show(<ProjectScreen />)
    expect(screen.queryByText(reason)).toBeNull()
  })

  it('asks to check points that were placed by norms', async () => {
    await open()
    const db = database()
    const id = createRoom(db, 'p', 'Кухня', 'kitchen')
    const record = db.getLive('room', id)!
    const { room } = record.data
    // Two unconfirmed sockets on the first wall, with `norm_auto` as their source, make the 2
    // points that the screen asks about.
    const point = { type: 'socket', wallId: room.walls[0]!.id, confirmed: false } as const
    const elements = ['a', 'b'].map((key) => ({
      ...point,
      id: key,
      source: { kind: 'norm_auto' as const },
    }))
    // `put` is given the record whole, so the rest of its data and of the room is spread in beside
    // the new elements.
    db.put('room', id, { ...record.data, room: { ...room, elements } })
    show(<ProjectScreen />)
    expect(screen.getByText('Проверьте 2 точки')).toBeTruthy()
    // `getByText` above normalises white space, but `textContent` is raw, so the pattern has to
    // allow for no-break spaces.
    expect(screen.getByRole('button', { name: /^Кухня/ }).textContent).toMatch(
      /проверьте\s2\sточки/,
    )
  })

  it.each([
    ['foreman', false],
    ['master', true],
  ] as const)(
    'of an archived project lets a %s only look, save for editing it',
    async (role, locked) => {
      // Adding a room and reporting are closed to both roles; only the button for editing the
      // project depends on the role, since a foreman may still need to get to the form.
      await open({ archived: true }, { brigades: [{ ...BRIGADE, role }] })
      show(<ProjectScreen />)
      expect(isDisabled('Добавить комнату')).toBe(true)
      expect(isDisabled('Отчёт за день')).toBe(true)
      expect(isDisabled('Изменить объект')).toBe(locked)
    },
  )

  it('lets only the foreman delete the sample, after asking', async () => {
    const sample = { name: 'Пример', sample: true }
    await open(sample, { brigades: [{ ...BRIGADE, role: 'master' }] as MyBrigade[] })
    const { unmount } = show(<ProjectScreen />)
    expect(screen.getByText(/^Это пример/)).toBeTruthy()
    expect(screen.queryByRole('button', { name: 'Удалить пример' })).toBeNull()

    // The first screen has to go before the app is started again with the default brigade, or two
    // screens would be searched at once.
    unmount()
    await open(sample)
    show(<ProjectScreen />)
    // Opens the question anew for each answer and looks for the button inside the dialog only, so
    // that one of the same name on the screen cannot be pressed by mistake.
    const answer = (name: string) => {
      press('Удалить пример')
      fireEvent.click(within(screen.getByRole('alertdialog')).getByRole('button', { name }))
    }
    answer('Отмена')
    expect(database().getLive('project', 'p')).toBeTruthy()
    answer('Удалить')
    await waitFor(() => expect(visits).toEqual(['dismissTo /projects']))
    expect(database().getLive('project', 'p')).toBeUndefined()
  })
})

describe("the user's reports", () => {
  it('show three, those to be fixed first, and all when asked', async () => {
    await open()
    // Five reports, one of them by another member, leave four for the user. The returned one of
    // day 2 leads although it is older; days 4 and 3 follow, newest first, and day 1 stays hidden
    // until all are asked for.
    database().applyServerChanges([
      report(1, 'confirmed'),
      report(2, 'returned'),
      report(3, 'submitted'),
      report(4, 'submitted'),
      report(5, 'submitted', 'someone else'),
    ])
    show(<ProjectScreen />)
    expect(reports()).toEqual(['Отчёт за 2 марта', 'Отчёт за 4 марта', 'Отчёт за 3 марта'])
    // Date, length of day and photos, then the state, then the first work with the number of
    // further ones, joined without spaces between the elements. `toBe` compares raw text, so the
    // no-break space is written out.
    expect(screen.getByRole('button', { name: 'Отчёт за 4 марта' }).textContent).toBe(
      '4 марта · полдня · без\u00a0фотоНа проверкеШтукатурка: 12,5 м², ещё 1',
    )
    press('Все (4)')
    expect(reports()).toHaveLength(4)
    press('Свернуть')
    expect(reports()).toHaveLength(3)

    // Fixing passes the id of the returned report to the form; the plain button below opens the
    // same form without one.
    press(/^Исправить, отчёт за/)
    expect(lastHref).toEqual({
      pathname: '/projects/[projectId]/report',
      params: { projectId: 'p', reportId: 'r2' },
    })
    press('Отчёт за день')
    expect(lastHref).toEqual({
      pathname: '/projects/[projectId]/report',
      params: { projectId: 'p' },
    })
  })

  it('tell their works apart, count their photos and give the reason of a return', async () => {
    // Two works from different estimates, so a name alone no longer tells which estimate is meant.
    // `l1` is the line that the first item of the report points to.
    const works = [work('l1'), work('l2', { estimateTitle: 'Доп. работы' })]
    await open({}, { answers: { '/works': () => ({ works, updatedAt: '' }) } })
    database().applyServerChanges([report(2, 'returned')])
    // The photo counts for the report through `reportId`, which is the id that `report(2)` makes.
    database().put('photo', 'f', {
      projectId: 'p',
      reportId: 'r2',
      takenAt: '2026-03-02T08:00:00.000Z',
      contentType: 'image/jpeg',
    })
    show(<ProjectScreen />)
    const card = screen.getByRole('button', { name: 'Отчёт за 2 марта' })
    // «ещё 11 фото» is two texts run together: «ещё 1» for the second work and «1 фото» for the
    // photo.
    expect(card.textContent).toBe(
      '2 марта · полдняВернул бригадир: Нет фотоШтукатурка: 12,5 м², ещё 11 фото',
    )
    // The works come from the service after the first drawing, so the card begins with the bare
    // name and gains the title of the estimate later.
    await waitFor(() => expect(card.textContent).toContain('Штукатурка — Смета: 12,5 м²'))
  })
})
