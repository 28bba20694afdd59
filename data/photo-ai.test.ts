/*
 * Exercises the kept answer, the decision queue and the project watcher together, on a test
 * storage, a hand-moved clock and a mocked service. Before each test the service lists one
 * finished analysis with two undecided elements, for one uploaded photo. Time moves only through
 * `clock.pass`, which also lets pending answers settle, so call counts can be exact. Watchers and
 * net states live in the module, not in the storage, so each watching test releases what it holds.
 */
import type { PhotoAnalysisResponse, PhotoAnalysisView } from '@crew/domain/records/photo-ai'
import { beforeEach, describe, expect, it, vi } from 'vitest'
import type { LocalDb } from './db/local-db.ts'
import { ApiRequestError, NetworkError } from './errors.ts'
import {
  needsPolling,
  type PhotoAiService,
  patchCache,
  readCache,
  readDecisions,
  roomSuggestions,
  withDecisions,
  writeCache,
} from './photo-ai.ts'
import { getNetState, recordDecision, watchProject } from './photo-ai-watcher.ts'
import type { FakeClock } from './testing/fake-clock.ts'
import { openStorage } from './testing/open-storage.ts'
import { idOf, PROJECT_ID, putPhoto } from './testing/records.ts'

let clock: FakeClock
let db: LocalDb
let service: { [Name in keyof PhotoAiService]: ReturnType<typeof vi.fn<PhotoAiService[Name]>> }
let analyses: PhotoAnalysisView[]

const PHOTO = idOf(2)
const ROOM = idOf(5)

function analysis(
  photoId = PHOTO,
  status: PhotoAnalysisView['status'] = 'done',
): PhotoAnalysisView {
  const element = { type: 'socket', confidence: 0.9, left: 0, width: 0.1, note: '' } as const
  return {
    photoId,
    roomId: ROOM,
    wallId: 'w',
    status,
    model: null,
    createdAt: '',
    updatedAt: '',
    error: null,
    result: {
      elements: [0, 1].map((index) => ({ ...element, index, decision: null, elementId: null })),
      works: [],
      summary: '',
    },
  }
}

beforeEach(async () => {
  ;({ clock, db } = await openStorage())
  // `list` reads this variable when it is called, so a test that assigns it anew changes the next
  // answer.
  analyses = [analysis()]
  const answer = async (): Promise<PhotoAnalysisResponse> => ({ enabled: true, analysis: null })
  service = {
    list: vi.fn(async () => ({ enabled: true, analyses })),
    retry: vi.fn(answer),
    decide: vi.fn(answer),
  }
  putPhoto(db, 2, { roomId: ROOM, wallId: 'w' })
  db.patchPhoto(PHOTO, { uploaded: true })
})

const watch = (isOnline = () => true) => watchProject('b:p', db, service, PROJECT_ID, isOnline)
const apiError = (status: number) => new ApiRequestError('', { status, code: 'x' })

describe('the kept answer', () => {
  it('keeps the time of its content and writes nothing for the same one', async () => {
    writeCache(db, PROJECT_ID, { enabled: true, analyses })
    const known = readCache(db, PROJECT_ID)
    const version = db.getVersion()
    // The later time would show in `fetchedAt` if the equal answer were written again.
    await clock.pass(1000)
    writeCache(db, PROJECT_ID, structuredClone({ enabled: true, analyses }))
    expect([db.getVersion(), readCache(db, PROJECT_ID)]).toEqual([version, known])
    // Unchanged text is not parsed twice, so even the object is the same one.
    expect(readCache(db, PROJECT_ID)).toBe(known)
  })

  it('takes one new analysis, but only into an answer that is there', () => {
    patchCache(db, PROJECT_ID, { enabled: true, analysis: analysis() })
    expect(readCache(db, PROJECT_ID)).toBeNull()
    writeCache(db, PROJECT_ID, { enabled: true, analyses })
    patchCache(db, PROJECT_ID, { enabled: true, analysis: analysis(PHOTO, 'pending') })
    patchCache(db, PROJECT_ID, { enabled: true, analysis: analysis(idOf(3)) })
    const statuses = readCache(db, PROJECT_ID)?.analyses.map(({ status }) => status)
    expect(statuses).toEqual(['pending', 'done'])
  })

  it('counts as none when it is damaged', () => {
    // Valid JSON, but the schema also needs `fetchedAt`, so the check refuses it.
    db.setMeta(`photoAi:${PROJECT_ID}`, '{"enabled":true}')
    expect(readCache(db, PROJECT_ID)).toBeNull()
  })
})

describe('a decision', () => {
  const decision = { photoId: PHOTO, index: 1, decision: 'accepted', elementId: 'e' } as const

  it('counts at once, the later one of two', () => {
    writeCache(db, PROJECT_ID, { enabled: true, analyses })
    recordDecision(db, { photoId: PHOTO, index: 1, decision: 'dismissed' })
    recordDecision(db, decision)
    const decisions = readDecisions(db)
    expect(decisions).toEqual([decision])
    const suggestions = roomSuggestions(readCache(db, PROJECT_ID), decisions, ROOM)
    expect(suggestions.map(({ status }) => status)).toEqual(['open', 'accepted'])
    expect(withDecisions(analysis(), decisions).result?.elements[1]).toMatchObject({
      decision: 'accepted',
      elementId: 'e',
    })
  })

  // The last column counts the decisions left in the queue. A refusal for good lets the refresh go
  // on to `list`; other failures end it before that, so a waiting decision means no `list` call.
  it.each([
    ['dropped when it is refused for good', apiError(409), 0],
    ['kept when the session is refused', apiError(401), 1],
    ['kept when the service is busy', apiError(429), 1],
    ['kept without a network', new NetworkError(), 1],
  ])('is %s', async (_, error, waiting) => {
    recordDecision(db, decision)
    service.decide.mockRejectedValueOnce(error)
    const release = watch()
    await clock.pass(0)
    release()
    expect(readDecisions(db)).toHaveLength(waiting)
    expect(service.list).toHaveBeenCalledTimes(waiting ? 0 : 1)
  })

  it('that changes while it is being sent is sent again', async () => {
    recordDecision(db, decision)
    service.decide.mockImplementationOnce(async () => {
      // Comes while the accepted one is in flight and replaces it in the queue. The drop after
      // sending then finds no exact match and leaves this one, and the kick makes the poller run
      // once more.
      recordDecision(db, { ...decision, decision: 'dismissed' })
      return { enabled: true, analysis: null }
    })
    const release = watch()
    await clock.pass(0)
    release()
    expect(service.decide.mock.calls.map(([, , body]) => body.decision)).toEqual([
      'accepted',
      'dismissed',
    ])
    expect(readDecisions(db)).toEqual([])
  })
})

describe('watching a project', () => {
  it('asks often while something is pending, seldom otherwise', async () => {
    // The uploaded photo now lacks an analysis, so `needsPolling` holds and the runs come at 0 and
    // 4000 ms.
    analyses = []
    const release = watch()
    await clock.pass(4000)
    expect([service.list.mock.calls.length, needsPolling(db, PROJECT_ID)]).toEqual([2, true])
    analyses = [analysis()]
    await clock.pass(4000)
    expect(needsPolling(db, PROJECT_ID)).toBe(false)
    // The third run, at 8000 ms, found nothing pending, so the next is due at 38,000 and 37,999 is
    // still too early.
    await clock.pass(29_999)
    expect(service.list).toHaveBeenCalledTimes(3)

    putPhoto(db, 3, { roomId: ROOM })
    db.patchPhoto(idOf(3), { uploaded: true })
    // The new upload replaces the planned slow run with one after 300 ms, so the count grows by
    // one and not by two.
    await clock.pass(300)
    expect(service.list).toHaveBeenCalledTimes(4)
    release()
  })

  it('is shared by the screens and ends with the last of them', async () => {
    const [first, second] = [watch(), watch()]
    await clock.pass(0)
    expect(service.list).toHaveBeenCalledTimes(1)
    first()
    // A second release by the same screen must not use up the hold of the other.
    first()
    await clock.pass(30_000)
    expect(service.list).toHaveBeenCalledTimes(2)
    second()
    await clock.pass(300_000)
    expect(service.list).toHaveBeenCalledTimes(2)
  })

  it('tells of a lost network and tries again', async () => {
    let isOnline = false
    const release = watch(() => isOnline)
    // The state is set before the refresh first waits, so it shows as soon as `watch` returns.
    expect(getNetState('b:p')).toBe('offline')
    isOnline = true
    // Fails only the retry at 15 s; the one at 30 s gets the usual answer.
    service.list.mockRejectedValueOnce(apiError(500))
    await clock.pass(15_000)
    expect(getNetState('b:p')).toBe('error')
    await clock.pass(15_000)
    expect(getNetState('b:p')).toBe('ok')
    release()
  })
})
