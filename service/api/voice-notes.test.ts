import { randomUUID } from 'node:crypto'
import type { PullResponse } from '@crew/domain/records/sync'
import type { VoiceNoteResponse, VoiceNotesResponse } from '@crew/domain/records/voice'
import { afterAll, beforeAll, describe, expect, it } from 'vitest'
import { project } from '../testing/changes.ts'
import { startTeam, type Team } from '../testing/test-service.ts'

let team: Team
let nowMs = Date.UTC(2027, 0, 1, 12)
const flat = project()
const projectId = flat.id

beforeAll(async () => {
  team = await startTeam({ readingMs: 2000, now: () => nowMs })
  await team.push(team.foreman, flat)
})
afterAll(() => team.service.close())

describe('a voice note', () => {
  const recordedAt = '2027-01-01T12:00:00.000Z'
  const audio = new Blob(['sound'], { type: 'audio/x-m4a' })
  const send = (id: string, roomId?: string) => {
    const query = new URLSearchParams({ projectId, durationMs: '1500', recordedAt })
    if (roomId) query.set('roomId', roomId)
    return team.foreman.call<VoiceNoteResponse>(
      'PUT',
      `${team.home}/voice-notes/${id}?${query}`,
      audio,
    )
  }
  const notes = async () =>
    (
      await team.foreman.call<VoiceNotesResponse>(
        'GET',
        `${team.home}/projects/${projectId}/voice-notes`,
      )
    ).body.notes

  it('is kept once and transcribed in turn', async () => {
    const ids = [randomUUID(), randomUUID(), randomUUID()]
    const roomId = randomUUID()
    for (const id of ids.slice(0, 2)) await send(id, roomId)
    await send(ids[2]!)
    const repeated = await send(ids[0]!, roomId)
    expect(repeated.body.note).toMatchObject({
      contentType: 'audio/mp4',
      sizeBytes: 5,
      durationMs: 1500,
      status: 'pending',
      transcript: null,
    })

    nowMs += 2000
    expect((await notes()).map(({ id, transcript }) => [id, transcript])).toEqual([
      [ids[0], 'потолок 2,70, стена 1 4 метра, стена 2 3 метра'],
      [ids[1], 'сторона 3 четыре метра'],
      [ids[2], 'штукатурка стен 12 квадратов, полдня'],
    ])

    const path = `${team.home}/voice-notes/${ids[0]}`
    const again = await team.foreman.call<VoiceNoteResponse>('POST', `${path}/retry`)
    expect(again.body.note.status).toBe('pending')
    const sound = await fetch(`${team.service.url}/api${path}/audio`, {
      headers: { authorization: `Bearer ${team.foreman.token}` },
    })
    expect([sound.headers.get('content-type'), await sound.text()]).toEqual(['audio/mp4', 'sound'])
  })

  it('can be missed by its phone when the service loses it', async () => {
    const revision = async () =>
      (await team.foreman.call<PullResponse>('GET', `${team.home}/sync/pull`)).body.revision
    const before = await revision()
    await send(randomUUID())
    expect(await revision()).toBeGreaterThan(before)
  })

  it('is refused with an impossible length, without its project, or under no real id', async () => {
    const put = (query: object, id: string = randomUUID()) => {
      const fields = { projectId, durationMs: '1500', recordedAt, ...query }
      const path = `${team.home}/voice-notes/${id}?${new URLSearchParams(fields)}`
      return team.foreman.call('PUT', path, audio)
    }
    expect((await put({ durationMs: '190001' })).status).toBe(400)
    expect((await put({}, '..%2F..%2Fphotos')).status).toBe(400)
    expect((await put({ projectId: randomUUID() })).body).toMatchObject({
      error: 'project_not_found',
    })
  })
})
