import { randomUUID } from 'node:crypto'
import type { VoiceNoteResponse, VoiceNotesResponse } from '@crew/domain'
import type { DictationParseResponse } from '@crew/domain/dictation/ai'
import { afterAll, beforeAll, describe, expect, it } from 'vitest'
import { project } from '../testing/changes.ts'
import { type Person, startTeam, type TestService } from '../testing/test-service.ts'

let service: TestService
let foreman: Person
let home: string
let nowMs = Date.UTC(2027, 0, 1, 12)
const flat = project()
const projectId = flat.id

beforeAll(async () => {
  const team = await startTeam({ readingMs: 2000, now: () => nowMs })
  ;({ service, foreman, home } = team)
  await team.push(foreman, flat)
})
afterAll(() => service.close())

describe('a dictated room', () => {
  const room = { walls: 4, elements: [] }
  const read = async (text: string) => {
    const body = { projectId, text, room }
    return (await foreman.call<DictationParseResponse>('POST', `${home}/dictation/parse`, body))
      .body
  }

  it('has more in it than the rules find', async () => {
    expect(await read('стена 1 4 метра, сторона 2 три метра')).toEqual({
      commands: [
        { kind: 'wallLength', wall: 1, mm: 4000, text: 'стена 1 4 метра' },
        { kind: 'wallLength', wall: 2, mm: 3000, text: 'сторона 2 три метра' },
      ],
      unknown: [],
      rejected: [],
      model: 'local service',
    })
  })

  it('is read otherwise than by the rules', async () => {
    expect((await read('Стена 1 2 45, потолок 2,70')).commands).toMatchObject([
      { kind: 'ceiling', mm: 2700 },
      { kind: 'wallLength', wall: 1, mm: 450 },
    ])
  })

  it('gets no number that nobody said', async () => {
    expect(await read('сторона 3 примерно')).toMatchObject({
      commands: [],
      rejected: [{ text: 'сторона 3 примерно', message: 'ИИ предложил число, которого не было' }],
    })
  })

  it('is refused without its project or without AI', async () => {
    const post = (id: string) =>
      foreman.call('POST', `${home}/dictation/parse`, { projectId: id, text: 'потолок', room })
    expect(await post(randomUUID())).toMatchObject({
      status: 404,
      body: { error: 'project_not_found' },
    })

    await service.dev('POST', '/ai', { dictation: 'disabled' })
    expect(await post(projectId)).toEqual({
      status: 503,
      body: { error: 'ai_disabled', message: 'ИИ сейчас выключен.' },
    })
    await service.dev('POST', '/ai', { dictation: 'done' })
  })
})

describe('a dictated report', () => {
  it('names works by their first word', async () => {
    const works = [
      { name: 'Штукатурка стен', unit: 'м²', room: 1 },
      { name: 'Установка розеток', unit: 'шт', room: 1 },
      { name: 'Стяжка пола', unit: 'м²', room: 1 },
    ]
    const body = {
      projectId,
      text: 'штукатурка 12,5 квадратов. Установка 6',
      works,
      rooms: [{ name: 'Кухня', walls: 4 }],
    }
    const item = { walls: [], whole: false }
    expect((await foreman.call('POST', `${home}/dictation/report`, body)).body).toEqual({
      items: [
        { ...item, work: 1, quantity: 12.5, text: 'штукатурка 12,5' },
        { ...item, work: 2, quantity: 6, text: 'Установка 6' },
      ],
      day: null,
      unknown: [],
      rejected: [],
      model: 'local service',
    })
  })
})

describe('a voice note', () => {
  const recordedAt = '2027-01-01T12:00:00.000Z'
  const audio = new Blob(['sound'], { type: 'audio/x-m4a' })
  const send = (id: string, roomId?: string) => {
    const query = new URLSearchParams({ projectId, durationMs: '1500', recordedAt })
    if (roomId) query.set('roomId', roomId)
    return foreman.call<VoiceNoteResponse>('PUT', `${home}/voice-notes/${id}?${query}`, audio)
  }
  const notes = async () =>
    (await foreman.call<VoiceNotesResponse>('GET', `${home}/projects/${projectId}/voice-notes`))
      .body.notes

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

    const path = `${home}/voice-notes/${ids[0]}`
    const again = await foreman.call<VoiceNoteResponse>('POST', `${path}/retry`)
    expect(again.body.note.status).toBe('pending')
    const sound = await fetch(`${service.url}/api${path}/audio`, {
      headers: { authorization: `Bearer ${foreman.token}` },
    })
    expect([sound.headers.get('content-type'), await sound.text()]).toEqual(['audio/mp4', 'sound'])
  })

  it('is refused with an impossible length or without its project', async () => {
    const put = (query: object) => {
      const fields = { projectId, durationMs: '1500', recordedAt, ...query }
      const path = `${home}/voice-notes/${randomUUID()}?${new URLSearchParams(fields)}`
      return foreman.call('PUT', path, audio)
    }
    expect((await put({ durationMs: '190001' })).status).toBe(400)
    expect((await put({ projectId: randomUUID() })).body).toMatchObject({
      error: 'project_not_found',
    })
  })
})
