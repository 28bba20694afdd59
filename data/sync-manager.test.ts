import type { MyBrigade } from '@crew/domain/records/account'
import { afterEach, beforeEach, expect, it, vi } from 'vitest'
import type { ApiClient } from './api/endpoints.ts'
import { ApiRequestError } from './errors.ts'
import { meRefresher } from './me-refresher.ts'
import type { Session, SessionState } from './session.ts'
import { BrigadeStores } from './storage/bundles.ts'
import { SyncManager } from './sync-manager.ts'
import { FakeClock, settle } from './testing/fake-clock.ts'
import { FakeService } from './testing/fake-service.ts'
import { createNodeDevice, FakeEvents, type NodeDevice } from './testing/node-device.ts'
import { putPhoto, putProject } from './testing/records.ts'

let device: NodeDevice
let stores: BrigadeStores
let clock: FakeClock
let manager: SyncManager
const services = new Map<string, FakeService>()
const refreshMe = vi.fn(async () => null)
const report = vi.fn(() => 'ABCD2345')

const events = new FakeEvents()
let state: SessionState

/** The session as the sync sees it. */
function signIn(token: string | null, ...ids: string[]): void {
  const brigades = ids.map((id) => ({ id }) as MyBrigade)
  const me = { user: { id: 'u', phone: '', name: null }, brigades }
  state = { removedFrom: null, status: 'signedIn', token, me, brigade: null, storageError: null }
  events.tell()
}

function serviceOf(id: string): FakeService {
  const service = services.get(id) ?? new FakeService()
  services.set(id, service)
  return service
}

beforeEach(() => {
  vi.clearAllMocks()
  services.clear()
  device = createNodeDevice()
  clock = new FakeClock()
  stores = new BrigadeStores(device, { clock })
  const api: Partial<ApiClient> = {
    push: (id, changes) => serviceOf(id).push(changes),
    pull: (id, since) => serviceOf(id).pull(since),
    uploadPhoto: (id, photoId, payload) => serviceOf(id).uploadPhoto(photoId, payload),
  }
  const session = { api, subscribe: events.subscribe, getState: () => state, refreshMe }
  const { network, foreground } = device
  const reports = {
    flush: vi.fn(),
    report(this: unknown, ...input: Parameters<typeof report>) {
      expect(this).toBe(reports)
      return report(...input)
    },
  }
  manager = new SyncManager({
    session: session as unknown as Session,
    stores,
    network,
    foreground,
    reports,
    clock,
  })
  signIn(null)
  manager.start()
})
afterEach(() => {
  manager.stop()
  device.dispose()
})

it('syncs all brigades of the user, and stops for those that are gone', async () => {
  signIn('t', 'a', 'b')
  await vi.waitFor(() => expect(manager.statusOf('b')?.lastSyncAt).toBeTruthy())
  const engine = manager.engineOf('a')
  signIn('t', 'a', 'b', 'c')
  await vi.waitFor(() => expect(manager.engineOf('c')).not.toBeNull())
  expect(manager.engineOf('a')).toBe(engine)

  signIn('t', 'a')
  expect([manager.engineOf('b'), manager.statusOf('b')]).toEqual([null, null])
  for (const id of ['a', 'b']) putProject(stores.of(id).db)
  await clock.pass(2000)
  await vi.waitFor(() => expect(serviceOf('a').records.size).toBe(1))
  expect(serviceOf('b').records.size).toBe(0)
  signIn(null)
  expect(manager.engineOf('a')).toBeNull()
})

it('counts what waits in all brigades', async () => {
  device.network.set(false)
  signIn('t', 'a', 'b')
  await vi.waitFor(() => expect(manager.statusOf('b')?.phase).toBe('offline'))
  putProject(stores.of('a').db)
  putPhoto(stores.of('b').db, 2)
  expect(manager.unsentEverywhere()).toBe(3)

  device.network.set(true)
  await vi.waitFor(() => expect(manager.unsentEverywhere()).toBe(0))
})

it('goes on after a new sign-in of the same user', async () => {
  serviceOf('a').trouble = () => {
    throw new ApiRequestError('Нужно войти.', { status: 401, code: 'unauthorized' })
  }
  signIn('old', 'a')
  await vi.waitFor(() => expect(manager.statusOf('a')?.authRequired).toBe(true))
  serviceOf('a').trouble = () => {}
  signIn('new', 'a')
  await vi.waitFor(() => expect(manager.statusOf('a')?.lastSyncAt).toBeTruthy())
})

it('runs no sync for data that cannot be opened, and says why', async () => {
  const { open } = device.sql
  device.sql.open = async () => {
    throw new Error('файл занят')
  }
  signIn('t', 'a')
  await vi.waitFor(() => expect(manager.statusOf('a')).not.toBeNull())
  expect(manager.statusOf('a')?.persistError).toMatch('файл занят')
  expect([manager.engineOf('a'), services.size]).toEqual([null, 0])
  expect(manager.unsentEverywhere()).toBe(1) // something may be in them: signing out has to ask

  device.sql.open = open
  await stores.reopen('a')
  events.tell()
  await vi.waitFor(() => expect(manager.statusOf('a')?.lastSyncAt).toBeTruthy())
})

it('asks for the user record at once when a brigade is gone, and reports its own faults', async () => {
  serviceOf('a').trouble = () => {
    throw new ApiRequestError('Нет бригады.', { status: 404, code: 'brigade_not_found' })
  }
  const fault = new TypeError('x')
  serviceOf('b').trouble = () => {
    throw fault
  }
  signIn('t', 'a', 'b')
  await vi.waitFor(() => expect(report).toHaveBeenCalled())
  expect(refreshMe).toHaveBeenCalledOnce()
  expect(report).toHaveBeenCalledWith({ kind: 'sync', error: fault, context: { via: 'sync' } })
  expect(manager.statusOf('b')?.errorId).toBe('ABCD2345')
})

it('reports a failed write once, for as long as it stays', async () => {
  signIn('t', 'a')
  await vi.waitFor(() => expect(manager.engineOf('a')).not.toBeNull())
  const database = await device.sql.open('tevlan-a.db')
  await database.exec('DROP TABLE outbox')
  const { db } = stores.of('a')
  for (const name of ['1', '2', '3']) {
    putProject(db, undefined, name)
    await db.flush()
  }
  expect(report).toHaveBeenCalledOnce()
  expect(report).toHaveBeenCalledWith(expect.objectContaining({ message: db.persistError }))
})

it('refreshes the user record once at a time and once a minute', async () => {
  const refresh = vi.fn(async () => {
    await settle()
    throw new Error('offline')
  })
  const trigger = meRefresher(refresh, { clock })
  await Promise.all([trigger(), trigger(), trigger(true)])
  await trigger()
  expect(refresh).toHaveBeenCalledTimes(1)
  await trigger(true)
  await clock.pass(60_000)
  await trigger()
  expect(refresh).toHaveBeenCalledTimes(3)

  clock.set(clock.now() - 24 * 3_600_000) // the user has put a wrong date right
  await trigger()
  expect(refresh).toHaveBeenCalledTimes(4)
})
