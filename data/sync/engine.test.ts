import type { WorkReportData } from '@crew/domain/records/reports'
import type { ServerChange } from '@crew/domain/records/sync'
import { afterEach, beforeEach, describe, expect, it, vi } from 'vitest'
import { LocalDb } from '../db/local-db.ts'
import { SqliteStore } from '../db/sqlite-store.ts'
import { ApiRequestError, NetworkError, TimeoutError } from '../errors.ts'
import { deleteProject } from '../mutations/projects.ts'
import {
  reportDraftKey,
  reportDrafts,
  saveReportPhotoFile,
  writeReportDraft,
} from '../mutations/reports.ts'
import { updateRoom } from '../mutations/rooms.ts'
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
import { saveVoiceNote, voiceNotes } from '../voice-notes.ts'
import {
  BAD_RESPONSE_TEXT,
  SERVER_FAILURE_TEXT,
  SyncEngine,
  type SyncOptions,
  UNEXPECTED_SYNC_TEXT,
} from './engine.ts'
import { Pace } from './pace.ts'

let device: NodeDevice
let clock: FakeClock
let service: FakeService
let db: LocalDb
let files: StorageBundle['files']
let voiceFiles: StorageBundle['voiceFiles']
let engine: SyncEngine

beforeEach(async () => {
  ;({ device, clock, db, files, voiceFiles } = await openStorage())
  service = new FakeService()
  engine = createEngine()
})
afterEach(() => engine.stop())

function createEngine(options: SyncOptions = {}): SyncEngine {
  return new SyncEngine({ db, service, files, voiceFiles, userId: 'm' }, { clock, ...options })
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
    expect(service.log).toContain('push 1')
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

  it('does not flash with edits that find no network', async () => {
    putProject(db)
    await engine.syncNow()
    service.trouble = () => {
      throw new NetworkError()
    }
    await engine.syncNow()
    const phases = new Set<string>()
    engine.subscribe(() => phases.add(engine.getStatus().phase))
    putProject(db, PROJECT_ID, 'Лесная 6')
    await engine.syncNow()
    expect([...phases]).toEqual(['offline'])

    service.trouble = () => {}
    await engine.syncNow()
    expect([...phases]).toEqual(['offline', 'syncing', 'idle'])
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

  it('gives refused work another chance: on request, on the next day, in a new version', async () => {
    const isWaiting = () => db.outboxEntries().length > 0
    const refuseOnce = async () => {
      putProject(db)
      service.refused.set(PROJECT_ID, 'not_supported')
      await engine.syncNow()
      service.refused.clear()
      await engine.syncNow()
      expect(isWaiting()).toBe(true)
    }
    engine = createEngine({ appVersion: '1' })
    await refuseOnce()
    await engine.sendNow()
    expect(isWaiting()).toBe(false)

    await refuseOnce()
    await clock.pass(24 * 3_600_000)
    await engine.syncNow()
    expect(isWaiting()).toBe(false)

    await refuseOnce()
    engine = createEngine({ appVersion: '2' })
    await engine.syncNow()
    expect(isWaiting()).toBe(false)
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

  describe('the deletion of a project', () => {
    beforeEach(async () => {
      putProject(db)
      putRoom(db, 2)
      await engine.syncNow()
      putRoom(db, 3)
      await files.save(idOf(4), await device.pick('jpeg'))
      putPhoto(db, 4, { roomId: idOf(3) })
    })
    const rooms = () => db.rooms(PROJECT_ID).map(({ id }) => id)
    const serverRooms = () =>
      [2, 3].filter((n) => service.records.get(idOf(n))?.deleted === false).map(idOf)

    it('takes all that is in it along', async () => {
      deleteProject(db, PROJECT_ID)
      await engine.syncNow()
      expect([serverNames().length, serverRooms(), db.outboxEntries()]).toEqual([4, [], []])
      expect(await files.displayUri(idOf(4))).toBeNull()
    })

    it('leaves it whole when only the foreman may delete it, and says so', async () => {
      deleteProject(db, PROJECT_ID)
      service.refused.set(PROJECT_ID, 'foreman_only')
      await engine.syncNow()
      const error = 'Удалять объекты может только бригадир.'
      expect(engine.getStatus().rejected).toMatchObject([{ id: PROJECT_ID, error }])
      expect([db.projects().length, rooms()]).toEqual([1, [idOf(2), idOf(3)]])

      service.refused.clear()
      await engine.sendNow()
      expect([serverRooms(), engine.getStatus().rejected]).toEqual([[idOf(2), idOf(3)], []])
      expect([...service.photos.keys()]).toEqual([idOf(4)])
    })

    it('leaves it whole when somebody has changed it since', async () => {
      deleteProject(db, PROJECT_ID)
      service.store(projectChange(PROJECT_ID, { updatedAt: '2027-06-01T00:00:00Z' }))
      await engine.syncNow()
      await engine.syncNow()
      expect([db.projects().length, rooms()]).toEqual([1, [idOf(2), idOf(3)]])
      expect(serverRooms()).toEqual([idOf(2), idOf(3)])
    })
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

describe('a line too slow for much at once', () => {
  /** Takes so many records in the usual time. */
  function slowTo(records: number): void {
    const { push, pull } = service
    service.push = async (changes) => {
      if (changes.length > records) throw new TimeoutError()
      await clock.pass(6000)
      return push(changes)
    }
    service.pull = async (since, page = {}) => {
      const answer = await pull(since, page)
      if (answer.changes.length > records) throw new TimeoutError()
      await clock.pass(6000)
      return answer
    }
  }

  it('still carries a whole day of work, in smaller parts', async () => {
    putProject(db)
    for (let n = 2; n <= 61; n++) putRoom(db, n)
    slowTo(10)
    for (let run = 0; run < 12 && db.outboxEntries().length > 0; run++) await engine.syncNow()
    expect([db.outboxEntries().length, service.records.size]).toEqual([0, 61])
  })

  it('brings a new phone everything', async () => {
    for (let n = 1; n <= 60; n++) service.store(projectChange(idOf(n)))
    slowTo(3)
    for (let run = 0; run < 12 && db.projects().length < 60; run++) await engine.syncNow()
    expect(db.projects()).toHaveLength(60)
  })

  it('gives a single record more time, and asks for more once answers are quick', async () => {
    const pace = new Pace(100, 20_000, clock)
    const fail = () => Promise.reject(new TimeoutError())
    for (let i = 0; i < 9; i++) await pace.ask(pace.size, fail).catch(() => {})
    expect([pace.size, pace.timeoutMs]).toEqual([1, 160_000])
    await pace.ask(1, async () => {})
    await pace.ask(1, async () => {})
    expect([pace.size, pace.timeoutMs]).toEqual([4, 20_000])
  })
})

describe('a service put back to an earlier state', () => {
  it('gets what it has lost, with the bytes of photos, and takes nothing from the phone', async () => {
    putProject(db)
    putProject(db, idOf(2), 'Первое имя')
    await engine.syncNow()
    const backup = service.backUp()
    putProject(db, idOf(2), 'Второе имя')
    putProject(db, idOf(3))
    await files.save(idOf(4), await device.pick('jpeg'))
    putPhoto(db, 4)
    db.put('report', idOf(5), REPORT)
    db.put('report', idOf(6), { ...REPORT, memberId: 'another' })
    await engine.syncNow()
    expect(serverNames()).toHaveLength(6)

    service.restore(backup)
    service.access = 9 // rights were others then, too
    failNext('pull', new NetworkError(), 'after') // the app notices it only at the second try
    for (let run = 0; run < 3; run++) await engine.syncNow()
    expect(serverNames().sort()).toEqual(['photo', 'report', 'Второе имя', 'Лесная 5', 'Лесная 5'])
    expect([...service.photos.keys()]).toEqual([idOf(4)])
    expect(db.live('report')).toHaveLength(2) // the other one is its author's to send
  })
})

describe('records of a newer app', () => {
  const NEW_VALUE = { ...projectChange(idOf(2)), entity: 'contract' } as unknown as ServerChange

  it('stop nothing, keep edits here until the update, and come then', async () => {
    engine = createEngine({ appVersion: '1' })
    putProject(db, idOf(2), 'Старое')
    await engine.syncNow()
    service.store(NEW_VALUE)
    service.store(projectChange(idOf(3)))
    await engine.syncNow()
    const ids = db.projects().map(({ id }) => id)
    expect(ids.sort()).toEqual([idOf(2), idOf(3)])

    putProject(db, idOf(2), 'Правка')
    await engine.syncNow()
    expect(engine.getStatus().rejected).toMatchObject([{ id: idOf(2) }])
    expect(service.records.get(idOf(2))).toMatchObject({ entity: 'contract' })

    service.store(projectChange(idOf(2), { updatedAt: '2027-06-01T00:00:00Z' })) // now it is readable
    db.applyServerChanges([], { revision: 9 })
    engine = createEngine({ appVersion: '2' })
    await engine.syncNow()
    expect(db.get(idOf(2))).toMatchObject({ data: { name: 'С сервера' } })
    expect([db.unreadableIds().size, db.outboxEntries().length]).toEqual([0, 0])
  })

  it('keep what this version does not know of them when they are edited here', async () => {
    const wall = { id: 'a', length: 3000, tilt: 2 }
    const room = { id: idOf(2), name: 'Кухня', walls: [wall, { id: 'b', tilt: 3 }], style: 'loft' }
    const data = { projectId: PROJECT_ID, sortOrder: 1, room, colour: 'red' }
    const rest = { updatedAt: '2026-12-01T00:00:00Z', deleted: false, revision: 0 }
    service.store({ entity: 'room', id: idOf(2), data, ...rest } as ServerChange)
    await engine.syncNow()

    updateRoom(db, idOf(2), (old) => ({ ...old, walls: [{ id: 'a', length: 4000 }] }))
    await engine.syncNow()
    const walls = [{ id: 'a', length: 4000, tilt: 2 }]
    expect(service.records.get(idOf(2))?.data).toMatchObject({
      colour: 'red',
      room: { style: 'loft', walls },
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
    expect(service.log).toEqual(['pull 2', 'push 1', 'pull 2', 'pull 0'])
    expect(db.live('project').map(({ data }) => data.name)).toEqual(['С сервера'])
  })

  it('gives way after an update to a later version that only a newer app can read', async () => {
    engine = createEngine({ appVersion: '1' })
    await withStaleEdit()
    const readable = service.records.get(PROJECT_ID)!
    service.records.set(PROJECT_ID, { ...readable, data: { name: { ru: 'С сервера' } } } as never)
    await engine.syncNow()
    expect(db.getLive('project', PROJECT_ID)?.data.name).toBe('Лесная 5')

    service.records.set(PROJECT_ID, readable)
    engine = createEngine({ appVersion: '2' })
    await engine.syncNow()
    expect(db.getLive('project', PROJECT_ID)?.data.name).toBe('С сервера')
  })

  it('says that the foreman was first when it corrects a confirmed report', async () => {
    db.put('report', idOf(5), REPORT)
    await engine.syncNow()
    const confirmed = service.records.get(idOf(5))!
    const review = { status: 'confirmed', comment: null, reviewedAt: null, reviewedBy: null }
    const updatedAt = '2027-06-01T00:00:00Z'
    const { revision } = service.store({ ...confirmed, review, updatedAt } as ServerChange)
    db.applyServerChanges([], { revision }) // so that the correction is made without knowing
    db.put('report', idOf(5), { ...REPORT, note: 'Забыл потолок' })
    await engine.syncNow()
    expect(db.get(idOf(5))).toMatchObject({ correctionLate: true, data: { items: REPORT.items } })

    db.noteLateCorrectionSeen(idOf(5))
    expect(db.get(idOf(5))).not.toHaveProperty('correctionLate')
  })

  it('costs no reading of everything when the connection ended before a room was joined', async () => {
    putRoom(db, 2)
    await engine.syncNow()
    updateRoom(db, idOf(2), (room) => ({ ...room, name: 'Моя' }))
    service.trouble = (request, when) => {
      if (request !== 'push' || when === 'after') return
      const room = service.records.get(idOf(2))!
      service.store({ ...room, updatedAt: '2027-06-01T00:00:00Z' }) // by another phone, just before
      failNext('pull', new NetworkError())
    }
    await engine.syncNow()
    expect(db.staleIds().size).toBe(1)
    service.log.length = 0
    await engine.syncNow()
    expect(service.log).not.toContain('pull 0')
    expect(service.records.get(idOf(2))?.data).toMatchObject({ room: { name: 'Моя' } })
    expect(db.outboxEntries()).toEqual([])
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

  it('forgets with a project what was written and said for it', async () => {
    await engine.syncNow()
    const recording = { ...(await device.pick('sound')), durationMs: 2000 }
    const note = await saveVoiceNote(db, voiceFiles, { projectId: idOf(1), recording })
    const photo = await saveReportPhotoFile(files, await device.pick('jpeg'), clock)
    const draft = { reportId: idOf(9), state: { photos: [photo] } }
    writeReportDraft(db, reportDraftKey(idOf(1)), draft)
    writeReportDraft(db, reportDraftKey(idOf(2)), draft)

    service.access = 2
    service.records.delete(idOf(1))
    await engine.syncNow()
    expect(reportDrafts(db).map(({ projectId }) => projectId)).toEqual([idOf(2)])
    expect(voiceNotes(db)).toEqual([])
    expect(await voiceFiles.displayUri(note.id)).toBeNull()
    expect(await files.displayUri(photo.id)).toBeNull()
  })

  it('sweeps nothing when a page promises more than it brings', async () => {
    await engine.syncNow()
    service.access = 2
    const pull = service.pull
    service.pull = async (since, page) => ({
      ...(await pull(since, page)),
      revision: since,
      hasMore: true,
    })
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
    deleteProject(db, idOf(1))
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
    expect([...service.photos.keys()]).toEqual([idOf(3), idOf(2)]) // what failed steps back
    expect(engine.getStatus()).toMatchObject({ phase: 'idle', pendingUploads: 0 })
    expect(await files.displayUri(idOf(2))).not.toBeNull()
  })

  it('do not hold each other or the voice notes up', async () => {
    const run = vi.fn(async () => {})
    const note = { tries: 0, run, onFailure: () => {}, label: '' }
    engine = createEngine({ extras: [{ pending: () => 2, uploads: () => [note] }] })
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

  it('hide no fault of ours behind a refusal that came before it', async () => {
    const fault = new TypeError('x')
    const run = () => Promise.reject(fault)
    const note = { tries: 9, run, onFailure: () => {}, label: '' }
    const onUnexpectedError = vi.fn(() => null)
    const extras = [{ pending: () => 0, uploads: () => [note] }]
    engine = createEngine({ extras, onUnexpectedError })
    failNext('photo', apiError(413))
    await engine.syncNow()
    expect(onUnexpectedError).toHaveBeenCalledWith(fault)
  })

  it('wait for their record, and leave the queue when their file is gone', async () => {
    service.refused.set(idOf(2), 'unknown_room')
    await files.remove(idOf(3))
    await engine.syncNow()
    expect(service.photos.size).toBe(0)
    expect(db.pendingUploads().map(({ id }) => id)).toEqual([idOf(2)])
  })
})

it('lets small photos and recordings pass one that is too large for the line', async () => {
  putProject(db)
  for (const n of [2, 3]) {
    await files.save(idOf(n), await device.pick('jpeg'))
    putPhoto(db, n)
  }
  const run = vi.fn(async () => {})
  const note = { tries: 0, run, onFailure: () => {}, label: '' }
  engine = createEngine({ extras: [{ pending: () => 0, uploads: () => [note] }] })
  service.trouble = (request, _, ids) => {
    if (request === 'photo' && ids.includes(idOf(2))) throw new TimeoutError()
  }
  await engine.syncNow()
  expect([service.photos.size, run.mock.calls.length]).toEqual([0, 0])
  await engine.syncNow()
  expect([...service.photos.keys(), run.mock.calls.length]).toEqual([idOf(3), 1])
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
