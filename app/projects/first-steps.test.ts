/*
 * Tests the checklist on two levels. The first tests give `onboardingCard` plain values, spread
 * over `nothing` so that each names only what it changes. The last two start the app with a
 * brigade and go through its database, to see that the card follows the records and that a
 * dismissal outlives a missing network.
 */
import { newRoom } from '@crew/data/mutations/room-shape'
import type { OnboardingResponse } from '@crew/domain/records/onboarding'
import { describe, expect, it } from 'vitest'
import { BRIGADE, database, startApp } from '../testing/app'
import {
  dismissOnboarding,
  onboardingCard,
  onboardingCardFromDb,
  readOnboarding,
  refreshOnboarding,
} from './first-steps'

const own = { id: 'p1', data: { name: 'Садовая' } }
const older = { id: 'p2', data: { name: 'Лесная' } }
const sample = { id: 's', data: { name: 'Пример', sample: true as const } }

/**
 * Right angles throughout: lengths of 3000, 4000, 3000 and 4000 close into a rectangle, which the
 * analysis can solve, so the room counts as measured.
 */
function room(projectId: string, lengths: number[]) {
  const walls = lengths.map((length, i) => ({ id: `w${i}`, length, angleToNext: 90 }))
  return { projectId, room: { ...newRoom('r', 'Кухня'), walls } }
}

/**
 * Lists all four steps of the service, done or not; `more` replaces the other fields.
 */
function answer(done: string[], more: Partial<OnboardingResponse> = {}): OnboardingResponse {
  const ids = ['catalog', 'draft', 'send', 'team'] as const
  const steps = ids.map((id) => ({ id, done: done.includes(id) }))
  return { steps, dismissed: false, projectId: null, ...more }
}

const nothing = {
  isForeman: true,
  projects: [],
  rooms: [],
  photos: [],
  server: null,
  dismissedOnPhone: false,
}

describe('the first steps', () => {
  it('count real projects and measured rooms, never the sample', () => {
    const rooms = [room('s', [3000, 4000, 3000, 4000])]
    // The room is measured but belongs to the sample. The total is 6 of seven steps, because the
    // optional `team` isn't counted.
    expect(onboardingCard({ ...nothing, projects: [sample], rooms })).toMatchObject({
      visible: true,
      done: 0,
      total: 6,
      projectId: undefined,
    })

    const measured = [room('p1', [3000, 4000, 3000, 4000])]
    const card = onboardingCard({ ...nothing, projects: [own, sample], rooms: measured })
    expect(card.steps.filter(({ done }) => done).map(({ id }) => id)).toEqual([
      'project',
      'measure',
    ])
  })

  it('open the project that the service names, while it is there', () => {
    const projects = [own, older]
    const opened = (projectId: string) =>
      onboardingCard({ ...nothing, projects, server: answer([], { projectId }) }).projectId
    // A name that fits no project falls back to the first in the list, here `p1`.
    expect([opened('p2'), opened('deleted')]).toEqual(['p2', 'p1'])
  })

  it('go away when the required ones are done, when hidden, and for masters', () => {
    const all = {
      ...nothing,
      projects: [own],
      rooms: [room('p1', [3000, 4000, 3000, 4000])],
      photos: [{ projectId: 'p1', roomId: 'r', wallId: 'w' }],
      server: answer(['catalog', 'draft', 'send']),
    }
    // `team` is still undone, and the card goes away all the same.
    expect(onboardingCard(all)).toMatchObject({ done: 6, visible: false })
    expect(onboardingCard({ ...nothing, dismissedOnPhone: true }).visible).toBe(false)
    expect(onboardingCard({ ...nothing, server: answer([], { dismissed: true }) }).visible).toBe(
      false,
    )
    expect(onboardingCard({ ...nothing, isForeman: false }).visible).toBe(false)
  })

  it('follow the records, of which only wall photos of real projects count', async () => {
    await startApp({ brigades: [BRIGADE] })
    const db = database()
    // Builds the card anew from the database on each call, so a remembered card that missed a
    // change would show here.
    const isDone = (id: string) =>
      onboardingCardFromDb(db, { isForeman: true })?.steps.find((step) => step.id === id)?.done
    const photo = { takenAt: '2027-01-01T10:00:00Z', contentType: 'image/jpeg' as const }
    const onWall = { ...photo, roomId: 'r', wallId: 'w' }
    db.put('project', 's', { name: 'Пример', sample: true })
    db.put('project', 'p1', { name: 'Садовая' })
    db.put('photo', 'sampled', { ...onWall, projectId: 's' })
    db.put('photo', 'reported', { ...onWall, projectId: 'p1', reportId: 'day' })
    db.put('photo', 'of the floor', { ...photo, projectId: 'p1', roomId: 'r' })
    // None of the three photos counts: one is of the sample, one belongs to a report, one has no
    // wall.
    expect([isDone('photos'), isDone('measure')]).toEqual([false, false])

    db.put('photo', 'wall', { ...onWall, projectId: 'p1' })
    db.put('room', 'r', { ...room('p1', [3000, 4000, 3000, 4000]), sortOrder: 0 })
    expect([isDone('photos'), isDone('measure')]).toEqual([true, true])
    // A step isn't done for good: without its only wall photo it is open again.
    db.remove('wall')
    expect(isDone('photos')).toBe(false)
  })

  it('stay hidden without a network, and tell the service later', async () => {
    await startApp({ brigades: [BRIGADE] })
    const db = database()
    let online = false
    let dismissed = false
    const client = {
      async get() {
        if (!online) throw new TypeError('no connection')
        return answer(['catalog'], { dismissed })
      },
      async dismiss() {
        if (!online) throw new TypeError('no connection')
        dismissed = true
        return answer(['catalog'], { dismissed })
      },
    }

    // The phone notes the dismissal before it calls the service, so the failed call doesn't bring
    // the card back.
    await dismissOnboarding(db, client)
    expect(onboardingCardFromDb(db, { isForeman: true })?.visible).toBe(false)
    await refreshOnboarding(db, client)
    // Neither failed call has stored an answer.
    expect(readOnboarding(db)).toBeNull()

    online = true
    // The service answers that nothing was dismissed, while the phone knows better: the refresh
    // sends the dismissal and stores the second answer.
    await refreshOnboarding(db, client)
    expect(dismissed).toBe(true)
    expect(readOnboarding(db)?.dismissed).toBe(true)
  })
})
