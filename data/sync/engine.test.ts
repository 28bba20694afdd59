import type { WorkReportData } from '@crew/domain/records/reports'
import { afterEach, beforeEach, describe, expect, it, vi } from 'vitest'
import { LocalDb } from '../db/local-db.ts'
import { SqliteStore } from '../db/sqlite-store.ts'
import { ApiRequestError, NetworkError } from '../errors.ts'
import { deleteProject } from '../mutations/projects.ts'
import type { StorageBundle } from '../storage/bundles.ts'
import type { FakeClock } from '../testing/fake-clock.ts'
import { FakeService, type Request } from '../testing/fake-service.ts'
import type { NodeDevice } from '../testing/node-device.ts'
import { openStorage } from '../testing/open-storage.ts'
import {
  idOf,
  PROJECT_ID,
  projectChange,
  putPhoto,
  putProject,
  putRoom,
} from '../testing/records.ts'
import {
  BAD_RESPONSE_TEXT,
  SERVER_FAILURE_TEXT,
  SyncEngine,
  type SyncOptions,
  UNEXPECTED_SYNC_TEXT,
} from './engine.ts'

let device: NodeDevice
let clock: FakeClock
let service: FakeService
let db: LocalDb
let files: StorageBundle['files']
let engine: SyncEngine

beforeEach(async () => {
  ;({ device, clock, db, files } = await openStorage())
  service = new FakeService()
  engine = createEngine()
})
afterEach(() => engine.stop())

function createEngine(options: SyncOptions = {}): SyncEngine {
  return new SyncEngine({ db, service, files }, { clock, ...options })
}

const apiError = (status: number, code = `http_${status}`, errorId?: string) =>
  new ApiRequestError('Так нельзя.', { status, code, errorId })

/** Fails the next request of this kind; by default the service never sees it. */
function failNext(request: Request, error: Error, when: 'before' | 'after' = 'before'): void {
  service.trouble = (current, moment) => {
    if (current !== request || moment !== when) return
    service.trouble = () => {}
    throw error
  }
}

const work = { lineId: null, estimateId: null, catalogItemId: null, roomId: null }
const REPORT: WorkReportData = {
  projectId: PROJECT_ID,
  memberId: 'm',
  date: '2027-01-01',
  day: 'full',
  items: [{ id: '1', name: 'Штукатурка', unit: 'м²', quantity: 1, ...work }],
}

const serverNames = () =>
  [...service.records.values()].map((record) =>
    record.entity === 'project' ? record.data.name : record.entity,
  )

describe('when the engine runs', () => {
  beforeEach(async () => {
    engine.start()
    await clock.pass(0)
    service.log.length = 0
  })

  it('waits a moment after an edit, but not for ever while edits keep coming', async () => {
    putProject(db)
    await clock.pass(1499)
    expect(service.log).toEqual([])
    await clock.pass(1)
    expect(service.log).toEqual(['push 1', 'pull 0'])

    service.log.length = 0
    for (let second = 0; second < 10; second++) {
      putProject(db)
      await clock.pass(999)
    }
    expect(service.log).toEqual([])
    await clock.pass(10)
    expect(service.log[0]).toBe('push 1')
  })

  it('runs again at once when something was edited meanwhile', async () => {
    service.trouble = (request, when) => {
      if (request === 'pull' && when === 'before' && service.records.size === 1) putRoom(db, 2)
    }
    putProject(db)
    await clock.pass(1500)
    expect(service.log.filter((line) => line.startsWith('push'))).toEqual(['push 1', 'push 1'])
    expect(engine.getStatus()).toMatchObject({ phase: 'idle', pendingChanges: 0 })
  })

  it('waits longer after each failure, and a minute after a success', async () => {
    const starts: number[] = []
    service.trouble = (_, when) => {
      if (when === 'after') return
      starts.push(clock.now())
      if (starts.length < 6) throw new NetworkError()
    }
    await clock.pass(60_000)
    await clock.pass(300_000)
    expect(starts.slice(0, 8).map((start, i) => start - (starts[i - 1] ?? start))).toEqual([
      0, 3000, 10_000, 30_000, 60_000, 60_000, 60_000, 60_000,
    ])
  })

  it('sends nothing while the session is refused, until the user signs in again', async () => {
    failNext('pull', apiError(401))
    await engine.syncNow()
    expect(engine.getStatus()).toMatchObject({ phase: 'error', authRequired: true })
    service.log.length = 0
    const retry = vi.spyOn(db, 'retryWrites')
    putProject(db)
    await engine.syncNow()
    await clock.pass(600_000)
    expect(service.log).toEqual([])
    expect(retry).toHaveBeenCalled()

    await engine.resumeAfterLogin()
    expect(serverNames()).toEqual(['Лесная 5'])
  })

  it('asks nobody while the phone is offline, and stops when told', async () => {
    engine.stop()
    let isOnline = false
    engine = createEngine({ isOnline: () => isOnline })
    engine.start()
    await clock.pass(2999)
    expect([service.log, engine.getStatus().phase]).toEqual([[], 'offline'])
    isOnline = true
    let during = ''
    service.trouble = () => {
      during = engine.getStatus().phase
    }
    await clock.pass(1)
    expect([during, engine.getStatus().phase]).toEqual(['syncing', 'idle'])
    service.trouble = () => {}

    engine.stop()
    service.log.length = 0
    putProject(db)
    await clock.pass(600_000)
    expect(service.log).toEqual([])
  })
})

describe('pushing', () => {
  it('sends what others refer to first, in batches', async () => {
    const sent: string[] = []
    service.trouble = (request, when, ids) => {
      if (request === 'push' && when === 'before') sent.push(...ids)
    }
    putPhoto(db, 2)
    db.put('report', idOf(250), REPORT)
    for (let n = 3; n < 250; n++) putRoom(db, n)
    putProject(db)
    putProject(db, idOf(999))
    await engine.syncNow()
    expect(service.log.slice(0, 4)).toEqual(['push 100', 'push 100', 'push 51', 'pull 0'])
    expect(sent.slice(0, 3)).toEqual([PROJECT_ID, idOf(999), idOf(3)])
    expect(sent.slice(-2)).toEqual([idOf(250), idOf(2)])
  })

  it('changes nothing by sending twice after a lost answer', async () => {
    putProject(db)
    failNext('push', new NetworkError(), 'after')
    await engine.syncNow()
    expect(engine.getStatus()).toMatchObject({ phase: 'offline', pendingChanges: 1 })
    await engine.syncNow()
    expect(serverNames()).toEqual(['Лесная 5'])
    expect(db.outboxEntries()).toEqual([])
  })

  it('refuses only the bad change of a batch', async () => {
    putProject(db)
    putRoom(db, 2)
    putRoom(db, 3)
    for (const status of [400, 413, 422]) {
      putRoom(db, 2)
      service.trouble = (request, when, ids) => {
        if (request === 'push' && when === 'before' && ids.includes(idOf(2))) throw apiError(status)
      }
      await engine.syncNow()
      expect(db.outboxEntries()).toMatchObject([{ id: idOf(2), error: 'Так нельзя.' }])
      expect(service.records.has(idOf(3))).toBe(true)
    }
  })

  it('keeps what is refused with its reason, and an unfinished record on the phone', async () => {
    putProject(db)
    putProject(db, idOf(2))
    putProject(db, idOf(3), '   ')
    service.refused.set(PROJECT_ID, 'foreman_only').set(idOf(2), 'something_new')
    await engine.syncNow()
    const { phase, rejected } = engine.getStatus()
    expect([phase, rejected.map(({ error }) => error)]).toEqual([
      'idle',
      [
        'Удалять объекты может только бригадир.',
        'something_new',
        'Запись заполнена не до конца — проверьте её.',
      ],
    ])
  })

  it('forgets in silence a record that the user may no longer see', async () => {
    await files.save(idOf(2), await device.pick('jpeg'))
    putPhoto(db, 2)
    service.refused.set(idOf(2), 'no_access')
    await engine.syncNow()
    expect([db.get(idOf(2)), db.pendingUploads()]).toEqual([undefined, []])
    expect(engine.getStatus().rejected).toEqual([])
    expect(await files.displayUri(idOf(2))).toBeNull()
  })

  it('keeps everything when the service fails', async () => {
    putProject(db)
    failNext('push', apiError(500, 'internal', 'ABCD2345'))
    await engine.syncNow()
    expect(engine.getStatus()).toMatchObject({
      phase: 'error',
      error: SERVER_FAILURE_TEXT,
      errorId: 'ABCD2345',
      pendingChanges: 1,
    })
  })
})

describe('a change that the service calls stale', () => {
  /** Another device has a later version, which this phone has pulled past without keeping it. */
  async function withStaleEdit(): Promise<void> {
    service.store(projectChange(PROJECT_ID, { updatedAt: '2027-06-01T00:00:00Z' }))
    service.store(projectChange(idOf(2)))
    db.applyServerChanges([], { revision: 2 })
    db.setMeta('dataFormat', 'ceiling-1')
    putProject(db)
  }

  it('gives way to the later version', async () => {
    await withStaleEdit()
    await engine.syncNow()
    expect(service.log).toEqual(['push 1', 'pull 2', 'pull 0'])
    expect(db.live('project').map(({ data }) => data.name)).toEqual(['С сервера'])
  })

  it('is still replaced when the connection, or the app, ended before', async () => {
    await withStaleEdit()
    service.trouble = (request, when) => {
      if (request === 'pull' && when === 'before') throw new NetworkError()
    }
    await engine.syncNow()
    expect(db.projects()[0]?.data.name).toBe('Лесная 5')
    await db.flush()

    service.trouble = () => {}
    db = new LocalDb(new SqliteStore(device.sql, 'tevlan-b.db'), clock)
    await db.init()
    engine = createEngine()
    await engine.syncNow()
    expect(db.projects()[0]?.data.name).toBe('С сервера')
    expect(db.staleIds().size).toBe(0)
  })
})

describe('pulling', () => {
  beforeEach(async () => {
    service.pageSize = 2
    for (let n = 1; n <= 5; n++) service.store(projectChange(idOf(n)))
  })

  it('goes on from the last stored page', async () => {
    let pulls = 0
    service.trouble = (request, when) => {
      if (request === 'pull' && when === 'before' && ++pulls === 3) throw new NetworkError()
    }
    await engine.syncNow()
    expect(db.lastRevision()).toBe(4)
    await engine.syncNow()
    expect(service.log).toEqual(['pull 0', 'pull 2', 'pull 4', 'pull 4'])
    expect(db.live('project')).toHaveLength(5)
  })

  it('reads everything again when the user may see other records', async () => {
    await engine.syncNow()
    await files.save(idOf(7), await device.pick('jpeg'))
    putPhoto(db, 7)
    await engine.syncNow()
    service.records.delete(idOf(7))
    service.records.delete(idOf(1))
    putProject(db, idOf(8))
    failNext('push', apiError(500))
    await engine.syncNow() // the new project stays unsent

    service.access = 2
    service.refused.set(idOf(8), 'unknown_project')
    // The pull is cut off once: nothing may be forgotten before all pages came.
    let pulls = 0
    service.trouble = (request, when) => {
      if (request === 'pull' && when === 'before' && ++pulls === 3) throw new NetworkError()
    }
    await engine.syncNow()
    expect(db.get(idOf(1))).toBeDefined()

    await engine.syncNow()
    expect([db.get(idOf(1)), db.get(idOf(7))]).toEqual([undefined, undefined])
    expect(db.live('project').map(({ id }) => id)).toEqual([2, 3, 4, 5, 8].map(idOf))
    expect(await files.displayUri(idOf(7))).toBeNull()
    expect(db.getMeta('access')).toBe('2')
  })

  it('sweeps nothing when a page promises more than it brings', async () => {
    await engine.syncNow()
    service.access = 2
    const pull = service.pull
    service.pull = async (since) => ({ ...(await pull(since)), revision: since, hasMore: true })
    await engine.syncNow()
    expect(db.live('project')).toHaveLength(5)
    expect(db.getMeta('access')).toBe('1')
  })

  it('notices access that changed while the pages came', async () => {
    await engine.syncNow()
    for (let n = 11; n <= 15; n++) service.store(projectChange(idOf(n)))
    let pulls = 0
    service.trouble = (request, when) => {
      if (request === 'pull' && when === 'before' && ++pulls === 2) service.access = 2
    }
    await engine.syncNow()
    service.log.length = 0
    await engine.syncNow()
    expect(service.log).toContain('pull 0')
  })

  it('brings the reports of a deleted project back with it', async () => {
    db.put('report', idOf(9), REPORT)
    await engine.syncNow()
    await deleteProject(db, files, idOf(1))
    expect(db.get(idOf(9))).toBeUndefined()

    service.store(projectChange(idOf(1), { updatedAt: '2027-06-01T00:00:00Z' })) // renamed meanwhile
    await engine.syncNow()
    await engine.syncNow()
    expect(db.reports(idOf(1))).toHaveLength(1)
  })

  it('reads everything again for a new format of the records, and forgets nothing', async () => {
    db.applyServerChanges([projectChange(idOf(9))], { revision: 5 })
    await engine.syncNow()
    expect(service.log[0]).toBe('pull 0')
    expect(db.live('project')).toHaveLength(6)
    expect(db.getMeta('dataFormat')).toBe('ceiling-1')
  })

  it('ends when the data are wiped, and leaves nothing in the next database', async () => {
    let wiping: Promise<void> | null = null
    service.trouble = (request, when) => {
      if (request === 'pull' && when === 'before') wiping ??= db.clear()
    }
    await engine.syncNow()
    await wiping
    const next = new LocalDb(new SqliteStore(device.sql, 'tevlan-b.db'), clock)
    await next.init()
    expect([next.lastRevision(), next.live('project')]).toEqual([0, []])
    expect(service.log).toEqual(['pull 0'])
  })
})

describe('photos', () => {
  beforeEach(async () => {
    putProject(db)
    for (const n of [2, 3]) {
      await files.save(idOf(n), await device.pick('jpeg'))
      putPhoto(db, n)
    }
  })

  it('count as uploaded once the service has the bytes', async () => {
    failNext('photo', new NetworkError())
    await engine.syncNow()
    expect(engine.getStatus()).toMatchObject({ phase: 'offline', pendingUploads: 2 })
    await engine.syncNow()
    expect([...service.photos.keys()]).toEqual([idOf(2), idOf(3)])
    expect(engine.getStatus()).toMatchObject({ phase: 'idle', pendingUploads: 0 })
    expect(await files.displayUri(idOf(2))).not.toBeNull()
  })

  it('do not hold each other or the voice notes up', async () => {
    const run = vi.fn(async () => {})
    engine = createEngine({ extras: [{ pending: () => 2, run }] })
    failNext('photo', apiError(413))
    await engine.syncNow()
    expect(db.get(idOf(2))).toMatchObject({ uploadError: 'Так нельзя.' })
    expect(db.get(idOf(3))).toMatchObject({ uploaded: true })
    expect(run).toHaveBeenCalledOnce()
    expect(engine.getStatus()).toMatchObject({
      phase: 'error',
      error: 'Фото не загрузилось: Так нельзя.',
      pendingUploads: 3,
    })
  })

  it('wait for their record, and leave the queue when their file is gone', async () => {
    service.refused.set(idOf(2), 'unknown_room')
    await files.remove(idOf(3))
    await engine.syncNow()
    expect(service.photos.size).toBe(0)
    expect(db.pendingUploads().map(({ id }) => id)).toEqual([idOf(2)])
  })
})

describe('a failure', () => {
  it.each([
    ['an unreadable answer', apiError(200, 'bad_response'), BAD_RESPONSE_TEXT],
    ['a fault of ours', new TypeError('x'), UNEXPECTED_SYNC_TEXT],
    ['a lost brigade', apiError(404, 'brigade_not_found'), 'Вы больше не в этой бригаде.'],
    ['a plain refusal', apiError(403), 'Так нельзя.'],
  ])('%s has its text', async (_, error, text) => {
    const onBrigadeGone = vi.fn()
    const onUnexpectedError = vi.fn(() => 'ABCD2345')
    engine = createEngine({ onBrigadeGone, onUnexpectedError })
    failNext('pull', error)
    await engine.syncNow()
    expect(engine.getStatus()).toMatchObject({ phase: 'error', error: text })
    expect(onBrigadeGone.mock.calls.length).toBe(text.includes('бригаде') ? 1 : 0)
    expect(engine.getStatus().errorId).toBe(error instanceof TypeError ? 'ABCD2345' : null)
  })
})
