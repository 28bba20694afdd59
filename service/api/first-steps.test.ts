/*
 * Checks the onboarding steps of a brigade and the life of its sample project through the HTTP
 * interface. Each test gets a team and service of its own, because both tests change what the
 * brigade has stored. Steps are ticked partly by pushed records and partly by a development call
 * that plays the web. The sample is made, refused a second time, pulled, deleted and made again.
 */
import type { Change } from '@crew/domain/records/sync'
import { afterEach, beforeEach, describe, expect, it } from 'vitest'
import { project, room } from '../testing/changes.ts'
import { startTeam, type Team } from '../testing/test-service.ts'

/**
 * The clock stands still at midnight, so whatever the service stamps bears this one time.
 */
const now = () => Date.UTC(2027, 0, 20)
const flat = project()
const kitchen = room(flat.id)

let team: Team
beforeEach(async () => {
  team = await startTeam({ now })
})
afterEach(() => team.service.close())

describe('the first steps of a brigade', () => {
  const steps = () => team.foreman.call('GET', `${team.home}/onboarding`)

  it('are counted from its records and from the web', async () => {
    expect((await steps()).body).toMatchObject({ dismissed: false, projectId: null })
    await team.push(team.foreman, flat, kitchen)
    await team.service.dev('POST', '/onboarding', { brigadeId: team.brigadeId, done: ['catalog'] })
    // The pushed flat and kitchen tick the first two steps, and the development call ticks the
    // catalog. The rest stay open.
    expect((await steps()).body).toEqual({
      steps: [
        { id: 'project', done: true },
        { id: 'measure', done: true },
        { id: 'photos', done: false },
        { id: 'catalog', done: true },
        { id: 'draft', done: false },
        { id: 'send', done: false },
        { id: 'team', done: false },
      ],
      dismissed: false,
      projectId: flat.id,
    })
    const path = `${team.home}/onboarding/dismiss`
    expect((await team.foreman.call('POST', path)).body).toMatchObject({ dismissed: true })
    // Asking again shows that the dismissal was stored and not merely echoed in the reply.
    expect((await steps()).body).toMatchObject({ dismissed: true })
  })

  it('may begin in one sample project', async () => {
    const make = () => team.foreman.call<{ projectId: string }>('POST', `${team.home}/sample`)
    const { projectId } = (await make()).body
    expect(await make()).toMatchObject({ status: 409, body: { error: 'sample_exists' } })

    const { changes } = (
      await team.foreman.call<{ changes: Change[] }>('GET', `${team.home}/sync/pull`)
    ).body
    expect(changes[0]).toMatchObject({
      id: projectId,
      data: { name: 'Пример: Садовая 12, кв. 5', clientName: 'Динара Примерова (пример)' },
    })
    // The project was added before its four rooms, and the pull keeps that order.
    expect(changes.slice(1).map(({ entity }) => entity)).toEqual(['room', 'room', 'room', 'room'])
    // The sample is the only project now, and it does not count as one of the brigade's own.
    expect((await steps()).body).toMatchObject({ projectId: null })

    // One second after the fixed clock makes the deletion newer than the sample it deletes. With
    // no live sample left, another may be made.
    await team.push(team.foreman, {
      ...changes[0]!,
      deleted: true,
      updatedAt: '2027-01-20T00:00:01.000Z',
    })
    expect((await make()).status).toBe(200)
  })
})
