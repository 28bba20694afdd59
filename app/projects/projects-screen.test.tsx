/*
 * Runs the projects list against a started app whose service answers are set test by test, and
 * reads the result as a user would, by role and text. Each test calls startApp before it mounts
 * the screen, and records that should show at once are written to the database in between. An
 * answer that throws plays a lost network, while a returned Failure plays a refusal by the
 * service.
 */
import { dataLayer } from '@crew/data/app'
import { createProject } from '@crew/data/mutations/projects'
import { createRoom } from '@crew/data/mutations/rooms'
import { screen, waitFor } from '@testing-library/react'
import { describe, expect, it } from 'vitest'
import { BRIGADE, database, type Failure, show, startApp } from '../testing/app'
import { press } from '../testing/hands'
import { PROJECT } from '../testing/rooms'
import { ProjectsScreen } from './projects-screen'

describe('the projects list', () => {
  it('tells of rooms and open questions, samples last', async () => {
    await startApp({ brigades: [BRIGADE] })
    const db = database()
    const id = createProject(db, { ...PROJECT, clientName: 'Айгуль' })
    createRoom(db, id, 'Кухня', 'kitchen')
    db.put('project', 'sample', { name: 'Пример', sample: true })
    db.put('project', 'old', { name: 'Дача', archived: true })
    show(<ProjectsScreen />)

    // The sample's row is caught by its «Нет комнат», as its name is not in the pattern. The
    // sample is stored before the archived project and still has to come out last.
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
          // A TypeError is what fetch rejects with when a request gets no response at all, unlike
          // an answer with an error status.
          throw new TypeError('Network request failed')
        },
      },
    })
    show(<ProjectsScreen />)
    await screen.findByText('Пока нет объектов')
    press('Показать пример')
    expect((await screen.findByRole('alert')).textContent).toContain('Нужен интернет')
  })

  it('fetches a sample that the brigade has already', async () => {
    // Having the sample already is no failure for the user: the expected outcome is a new pull and
    // no alert.
    const exists: Failure = { status: 409, error: 'sample_exists', message: 'Пример уже есть.' }
    const { requests } = await startApp({
      brigades: [BRIGADE],
      answers: { '/sample': () => exists },
    })
    show(<ProjectsScreen />)
    await screen.findByText('Пока нет объектов')
    // The first load has left the same pull in this list, so without emptying it the wait below
    // would pass before the button did anything. It is emptied in place to keep the array that was
    // handed out.
    requests.length = 0
    press('Показать пример')
    await waitFor(() => expect(requests).toContain('GET /brigades/b1/sync/pull'))
    expect(screen.queryByRole('alert')).toBeNull()
  })

  it('shows a master without projects who will assign them', async () => {
    await startApp({ brigades: [{ ...BRIGADE, role: 'master', allProjects: false }] })
    show(<ProjectsScreen />)
    expect(await screen.findByText(/на которые вас назначит бригадир/)).toBeTruthy()
    expect(screen.queryByRole('button', { name: 'Показать пример' })).toBeNull()
  })
  // Walks through three pulls: the first promises more, the second fails, the third ends with
  // hasMore false. The list is empty throughout, yet only the last step may say that there are no
  // projects.
  it('calls the list empty only after the service has', async () => {
    let pages = 0
    await startApp({
      brigades: [BRIGADE],
      answers: {
        '/sync/pull': () => {
          // Pull 1 returns revision 1 of 3 with more to come, pull 2 throws, and pull 3 returns
          // revision 3 with 3 < 3 being false.
          pages++
          if (pages === 2) throw new TypeError('Network request failed')
          return { changes: [], revision: pages, latest: 3, hasMore: pages < 3, access: 1 }
        },
      },
    })
    show(<ProjectsScreen />)
    expect(screen.getByText('Загружаем объекты…')).toBeTruthy()
    expect(await screen.findByText('Объекты ещё не загружены')).toBeTruthy()

    // Asks for the third pull directly; the promise is left alone because the text awaited next
    // shows that it has finished.
    void dataLayer().sync.engineOf(BRIGADE.id)?.syncNow()
    expect(await screen.findByText('Пока нет объектов')).toBeTruthy()
  })
})
