// What must always hold for the phone's data, whatever happens to phones, lines and the service:
// some plain cases, a few random days of a crew, and a few killed processes.
// `npm run prove` lives through thousands of them.

import { afterEach, beforeEach, describe, expect, it } from 'vitest'
import { addPhoto } from './mutations/photos.ts'
import { createProject, updateProject } from './mutations/projects.ts'
import { describeStatus } from './sync/status.ts'
import { liveThroughDay } from './testing/fleet/day.ts'
import { Fleet } from './testing/fleet/fleet.ts'
import type { Phone } from './testing/fleet/phone.ts'
import { Random } from './testing/fleet/random.ts'
import { killWriters } from './testing/kills/kill.ts'

const MINUTE = 60_000

describe('a crew whose clocks differ', () => {
  let fleet: Fleet
  let [foreman, slow, fast]: Phone[] = []

  beforeEach(async () => {
    fleet = new Fleet(1)
    await fleet.gather()
    ;[foreman, slow, fast] = fleet.phones
  })
  afterEach(() => fleet.close())

  const desk = (phone: Phone | undefined) => phone!.desks()[0]!
  const names = () =>
    fleet.phones.map((phone) =>
      desk(phone)
        .db.projects()
        .map(({ data }) => data.name)
        .join(),
    )
  const status = (phone: Phone | undefined) =>
    phone!.app!.layer.sync.statusOf(desk(phone).brigadeId)!

  it('keeps the edit that was made last', async () => {
    const id = createProject(desk(foreman).db, { name: 'Дом' })
    await fleet.time.pass(2 * MINUTE)
    for (const phone of [fast, slow, foreman, slow]) {
      const name = `Дом, ${phone!.owner.name}`
      updateProject(desk(phone).db, id, { name })
      await fleet.time.pass(2 * MINUTE)
      expect(names()).toEqual([name, name, name, name])
    }
  })

  it('sees a refused change with its reason, and gets the others through', async () => {
    await fleet.service.dev('POST', '/push', { status: 'rejected', code: 'foreman_only', times: 1 })
    createProject(desk(slow).db, { name: 'Дом' })
    createProject(desk(slow).db, { name: 'Дача' })
    await fleet.time.pass(2 * MINUTE)
    expect(names()[0]).toBe('Дача')
    expect(describeStatus(status(slow))).toMatchObject({
      text: 'Сервер не принял: 1',
      detail: 'Удалять объекты может только бригадир.',
    })
  })

  it('has a photo uploaded only when the service has its bytes', async () => {
    const { db, files } = desk(slow)
    const projectId = createProject(db, { name: 'Дом' })
    await fleet.time.pass(2 * MINUTE)
    slow!.setOnline(false)
    const photo = { uri: '', file: new Blob(['jpeg']), projectId }
    const id = await fleet.during(addPhoto(db, files, photo))
    const isUploaded = () => !!db.getLive('photo', id)?.uploaded
    await fleet.time.pass(2 * MINUTE)
    expect([isUploaded(), status(slow).pendingUploads]).toEqual([false, 1])

    slow!.setOnline(true)
    await fleet.time.pass(2 * MINUTE)
    expect([isUploaded(), status(slow).pendingUploads]).toEqual([true, 0])
    const sent = fleet.service.context.store.file('photo', id)
    expect(new TextDecoder().decode(sent?.bytes)).toBe('jpeg')
  })

  it('is told of a full disk, and finds everything once there is space', async () => {
    foreman!.disk.isFull = true
    createProject(desk(foreman).db, { name: 'Дом' })
    await fleet.time.pass(1000)
    expect(describeStatus(status(foreman)).text).toMatch('Не удалось сохранить на телефоне')

    foreman!.disk.isFull = false
    await fleet.time.pass(2 * MINUTE)
    expect(describeStatus(status(foreman)).text).toBe('Сохранено')
    foreman!.kill()
    foreman!.setOnline(false)
    foreman!.start()
    await fleet.time.pass(1000)
    expect(names()[0]).toBe('Дом')
  })

  it('leaves nothing on the phone of a master who is no longer in it', async () => {
    const { db, files, brigadeId } = desk(slow)
    const projectId = createProject(db, { name: 'Дом' })
    await fleet.during(addPhoto(db, files, { uri: '', file: new Blob(['jpeg']), projectId }))
    const { phoneNumber: phone } = slow!.owner
    await fleet.service.dev('DELETE', '/members', { brigadeId, phone })
    await fleet.time.pass(2 * MINUTE)
    expect([slow!.disk.databases.size, slow!.disk.files.size]).toEqual([0, 0])
  })
})

it.each([1, 2, 3, 4, 5, 6, 7, 8])('keeps all promises on day %i', async (day) => {
  const { failures } = await liveThroughDay(day)
  expect(failures, `npm run prove -- --day ${day} tells how it went`).toEqual([])
})

it.concurrent.each([1, 2])('loses nothing when it is killed (series %i)', async (seed) => {
  expect(await killWriters(2, new Random(seed))).toEqual([])
})
