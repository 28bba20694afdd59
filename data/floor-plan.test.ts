import type { BtiPhotoView, BtiResponse } from '@crew/domain/records/floor-plan'
import { afterEach, beforeEach, describe, expect, it, vi } from 'vitest'
import type { LocalDb } from './db/local-db.ts'
import { ApiRequestError, NetworkError } from './errors.ts'
import {
  type BtiItem,
  btiItemState,
  btiNeedsPolling,
  btiTotalArea,
  projectBtiItems,
  readBti,
  writeBti,
} from './floor-plan.ts'
import { FloorPlanPoller } from './floor-plan-poller.ts'
import type { FakeClock } from './testing/fake-clock.ts'
import { openStorage } from './testing/open-storage.ts'
import { idOf, PROJECT_ID, putPhoto, putProject } from './testing/records.ts'

let clock: FakeClock
let db: LocalDb

beforeEach(async () => {
  ;({ clock, db } = await openStorage())
})

function viewOf(n: number, change: Partial<BtiPhotoView> = {}): BtiPhotoView {
  return {
    photoId: idOf(n),
    takenAt: `2027-01-0${n}T00:00:00Z`,
    uploaded: true,
    status: 'pending',
    model: null,
    error: null,
    result: null,
    clientShown: false,
    updatedAt: '',
    ...change,
  }
}
const reading = (totalAreaM2: number | null) => ({ rooms: [], totalAreaM2, summary: 'Квартира' })
const putSheet = (n: number) => putPhoto(db, n, { kind: 'bti', takenAt: `2027-01-0${n}T00:00:00Z` })

describe('the sheets of a project', () => {
  it('are those of this phone and of others, by time, without what was deleted here', () => {
    for (const n of [2, 4, 5]) putSheet(n)
    db.remove(idOf(5))
    writeBti(db, PROJECT_ID, { enabled: true, photos: [3, 4, 5].map((n) => viewOf(n)) })
    const items = projectBtiItems(db, PROJECT_ID)
    expect(items.map(({ photoId, record, view }) => [photoId, !!record, !!view])).toEqual([
      [idOf(2), true, false],
      [idOf(3), false, true],
      [idOf(4), true, true],
    ])
  })

  it('are kept only when they have changed or can be read', () => {
    const answer = { enabled: true, photos: [viewOf(2)] }
    expect(writeBti(db, PROJECT_ID, answer)).toBe(true)
    expect(writeBti(db, PROJECT_ID, structuredClone(answer))).toBe(false)
    db.setMeta(`bti:${PROJECT_ID}`, '{"enabled":true,"photos":[{}],"fetchedAt":""}')
    expect(readBti(db, PROJECT_ID)).toBeNull()
  })

  it('name the area that the first finished sheet states', () => {
    const photos = [
      viewOf(2, { status: 'done', result: reading(null) }),
      viewOf(3, { status: 'done', result: reading(58.4) }),
    ]
    writeBti(db, PROJECT_ID, { enabled: true, photos })
    expect(btiTotalArea(projectBtiItems(db, PROJECT_ID))).toBe(58.4)
    expect(btiTotalArea([])).toBeNull()
  })
})

describe('a sheet', () => {
  const item = (uploaded: boolean, view: Partial<BtiPhotoView> | null): BtiItem => ({
    photoId: idOf(2),
    takenAt: '',
    record: { uploaded } as never,
    view: view && viewOf(2, { uploaded: false, ...view }),
  })
  const online = { enabled: true, offline: false }

  it.each([
    ['not uploaded', item(false, null), online, { kind: 'waiting' }],
    ['uploaded', item(true, null), online, { kind: 'reading' }],
    ['uploaded, offline', item(true, null), { ...online, offline: true }, { kind: 'offline' }],
    [
      'uploaded, switched off',
      item(true, null),
      { enabled: false, offline: true },
      { kind: 'disabled' },
    ],
    ['pending here', item(false, {}), online, { kind: 'waiting' }],
    ['pending there', item(false, { uploaded: true }), online, { kind: 'reading' }],
    [
      'failed',
      item(true, { status: 'failed', error: 'Темно' }),
      online,
      { kind: 'failed', error: 'Темно' },
    ],
    ['done', item(true, { status: 'done' }), online, { kind: 'done', rooms: 0, summary: '' }],
  ])('%s', (_, sheet, context, state) => {
    expect(btiItemState(sheet, context)).toEqual(state)
  })
})

describe('asking for readings', () => {
  let times: number[]
  const list = vi.fn<() => Promise<BtiResponse>>()
  let poller: FloorPlanPoller

  beforeEach(() => {
    times = []
    list.mockReset()
    list.mockImplementation(async () => ({ enabled: true, photos: [viewOf(2)] }))
    poller = new FloorPlanPoller({
      db,
      projectId: PROJECT_ID,
      isOnline: () => true,
      service: {
        list: () => {
          times.push(clock.now())
          return list()
        },
        retry: async () => ({ enabled: true, photos: [viewOf(2, { error: 'снова' })] }),
      },
    })
  })
  afterEach(() => poller.stop())

  const waits = () => times.map((time, i) => time - (times[i - 1] ?? time))

  it('rests when there is nothing to read, and starts with a new sheet', async () => {
    list.mockImplementation(async () => ({ enabled: true, photos: [] }))
    poller.start()
    await clock.pass(600_000)
    expect([times.length, poller.getNet()]).toEqual([1, 'ok'])
    putSheet(2)
    await clock.pass(300)
    expect(times).toHaveLength(2)
    expect(btiNeedsPolling(projectBtiItems(db, PROJECT_ID), null)).toBe(true)
  })

  it('waits until the service has heard of the project', async () => {
    putProject(db)
    poller.start()
    await clock.pass(600_000)
    expect([times.length, poller.getNet()]).toEqual([0, 'none'])
    const sentUpdatedAt = db.get(PROJECT_ID)!.updatedAt
    db.applyPushOutcomes([{ id: PROJECT_ID, status: 'applied', revision: 1, sentUpdatedAt }])
    await clock.pass(300)
    expect([times.length, poller.getNet()]).toEqual([1, 'ok'])
  })

  it('slows down while nothing changes, until the crew asks again', async () => {
    poller.start()
    await clock.pass(12 * 5000 + 18 * 15_000 + 30_000)
    expect(waits().slice(11, 15)).toEqual([5000, 5000, 15_000, 15_000])
    expect(waits().at(-1)).toBe(30_000)
    const asked = times.length
    await poller.retry(idOf(2))
    await clock.pass(5000)
    expect(times).toHaveLength(asked + 2)
  })

  it('waits longer after each failure, until the network is back', async () => {
    putSheet(2)
    list.mockRejectedValue(new NetworkError())
    poller.start()
    await clock.pass(165_000)
    expect(waits()).toEqual([0, 15_000, 30_000, 60_000, 60_000])
    expect(poller.getNet()).toBe('offline')

    list.mockRejectedValue(new ApiRequestError('', { status: 404, code: 'x' }))
    poller.resume()
    await clock.pass(15_000)
    expect([waits().slice(-2), poller.getNet()]).toEqual([[0, 15_000], 'none'])
  })
})
