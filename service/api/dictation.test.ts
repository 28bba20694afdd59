/*
 * Sends Russian dictations to a running test service and compares the commands or report items
 * that come back. The room tests cover the places where the service departs from the phone's
 * rules: a wider vocabulary, a contradicting reading and an invented number. One team and one
 * project are set up before all tests and shared by them. The AI switch belongs to that shared
 * service too, so a test that turns it must turn it back.
 */
import { randomUUID } from 'node:crypto'
import type { DictationParseResponse } from '@crew/domain/dictation/ai'
import { afterAll, beforeAll, describe, expect, it } from 'vitest'
import { project } from '../testing/changes.ts'
import { type Person, startTeam, type TestService } from '../testing/test-service.ts'

let service: TestService
let foreman: Person
let home: string
const flat = project()
const projectId = flat.id

beforeAll(async () => {
  const team = await startTeam()
  ;({ service, foreman, home } = team)
  // The service has to know the project before any dictation names it, or the answers below would
  // be 404.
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
    // "сторона" is read as a wall, yet each text keeps the word that was said. Three metres come
    // back as 3000 mm.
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
    // The rules take "2 45" for 2.45 m. The fixed second opinion for wall 1 replaces that command
    // with 450 mm and is appended after the rest, which is why the ceiling comes first although it
    // was said last.
    expect((await read('Стена 1 2 45, потолок 2,70')).commands).toMatchObject([
      { kind: 'ceiling', mm: 2700 },
      { kind: 'wallLength', wall: 1, mm: 450 },
    ])
  })

  it('may hold remarks longer than a piece of the answer', async () => {
    // 23 characters repeated 20 times make 460, well over the 300 at which a piece is cut. The
    // piece must still be the beginning of the remark.
    const remark = 'обои хозяин снимет сам '.repeat(20)
    const { commands, unknown } = await read(`${remark}, потолок 2,70`)
    expect(commands).toMatchObject([{ kind: 'ceiling', mm: 2700 }])
    expect(unknown.map((piece) => [remark.startsWith(piece), piece.length])).toEqual([[true, 300]])
  })

  it('gets no number that nobody said', async () => {
    // The second opinion for this phrase offers 3500 mm. No such number was said, so the command
    // moves to the rejected ones with a reason.
    expect(await read('сторона 3 примерно')).toMatchObject({
      commands: [],
      rejected: [{ text: 'сторона 3 примерно', message: 'ИИ предложил число, которого не было' }],
    })
  })

  it('is refused without its project or without AI', async () => {
    const post = (id: string) =>
      foreman.call('POST', `${home}/dictation/parse`, { projectId: id, text: 'потолок', room })
    // The AI is still switched on here, so the 404 comes from the unknown project alone.
    expect(await post(randomUUID())).toMatchObject({
      status: 404,
      body: { error: 'project_not_found' },
    })

    await service.dev('POST', '/ai', { dictation: 'disabled' })
    expect(await post(projectId)).toEqual({
      status: 503,
      body: { error: 'ai_disabled', message: 'ИИ сейчас выключен.' },
    })
    // The report test below uses the same service and would get the 503 if the switch stayed off.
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
    // The decimal comma must become 12.5, and "Установка" alone must be enough to find "Установка
    // розеток".
    const body = {
      projectId,
      text: 'штукатурка 12,5 квадратов. Установка 6',
      works,
      rooms: [{ name: 'Кухня', walls: 4 }],
    }
    const item = { walls: [], whole: false }
    // Works are numbered from one in the answer: 1 is the plaster, the first of the list, and 2
    // the sockets.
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
