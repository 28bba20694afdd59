import { describe, expect, it } from 'vitest'
import { ApiRequestError, NetworkError } from '../errors.ts'
import { FakeClock } from '../testing/fake-clock.ts'
import type { ServerProblem } from './client.ts'
import { createApiClient } from './endpoints.ts'

interface Sent {
  address: string
  init: RequestInit
}

/** A client whose service answers with what the test says, and tells what it was asked. */
function clientWith(answer: (sent: Sent) => Response | Promise<Response>, token = 'secret') {
  const sent: Sent[] = []
  const problems: ServerProblem[] = []
  const clock = new FakeClock()
  const client = createApiClient({
    baseUrl: 'https://service.example//',
    getToken: () => token,
    headers: { 'x-app': 'android/1' },
    clock,
    onServerProblem(problem) {
      problems.push(problem)
      return 'ABCD2345'
    },
    http: {
      async fetch(address, init) {
        sent.push({ address, init })
        return answer({ address, init })
      },
      async uploadFile(address, fileUri, headers) {
        sent.push({ address, init: { headers, body: fileUri } })
        return { status: 204, body: '' }
      },
    },
  })
  return { client, sent, problems, clock }
}

const json = (body: unknown, status = 200) => new Response(JSON.stringify(body), { status })
const failureOf = (work: Promise<unknown>) =>
  work.then(
    () => null,
    (error: unknown) => error,
  )

describe('a request', () => {
  it('carries the token in a header and never in the address', async () => {
    const page = { changes: [], revision: 0, hasMore: false, access: 1 }
    const { client, sent } = clientWith(() => json(page))
    expect(await client.pull('a/b c', 0)).toEqual(page)
    expect(sent[0]?.address).toBe('https://service.example/brigades/a%2Fb%20c/sync/pull?since=0')
    expect(sent[0]?.init.headers).toEqual({
      Accept: 'application/json',
      'x-app': 'android/1',
      Authorization: 'Bearer secret',
    })
  })

  it('takes an empty answer where none is expected', async () => {
    const { client } = clientWith(() => new Response(null, { status: 204 }))
    expect(await client.logout()).toBeUndefined()
  })

  it('uploads a local file by its address, with the place of a voice note in the query', async () => {
    const { client, sent } = clientWith(() => json({}))
    const payload = { kind: 'uri', uri: 'file:///a.jpg', contentType: 'image/jpeg' } as const
    await client.uploadPhoto('b', 'p', payload)
    const note = { id: 'n', projectId: 'p', roomId: '', durationMs: 5, recordedAt: 't' }
    await failureOf(client.uploadVoiceNote('b', note, payload))

    expect(
      sent.map(({ address }) => address.replace('https://service.example/brigades', '')),
    ).toEqual(['/b/photos/p/content', '/b/voice-notes/n?projectId=p&durationMs=5&recordedAt=t'])
    expect(sent[0]?.init.headers).toMatchObject({ 'Content-Type': 'image/jpeg' })
  })
})

describe('a failed request', () => {
  it("gives the service's own words and reports nothing", async () => {
    const body = { error: 'too_soon', message: 'Код уже отправлен.', retryAfter: 30, phone: '+7' }
    const { client, problems } = clientWith(() => json(body, 429))
    const error = await failureOf(client.requestOtp('+7'))
    expect(error).toBeInstanceOf(ApiRequestError)
    expect(error).toMatchObject({
      status: 429,
      code: 'too_soon',
      message: 'Код уже отправлен.',
      retryAfter: 30,
      delivery: { kind: 'other' },
    })
    expect(problems).toEqual([])
  })

  it('reports a broken service, but not a plain refusal', async () => {
    const { client, problems } = clientWith(({ address }) =>
      address.endsWith('/me') ? new Response('<html>', { status: 500 }) : json('', 400),
    )
    expect(await failureOf(client.me())).toMatchObject({
      code: 'http_500',
      message: 'Сервер временно недоступен. Попробуем позже.',
      errorId: 'ABCD2345',
    })
    expect(await failureOf(client.logout())).toMatchObject({
      code: 'http_400',
      message: 'Ошибка сервера (ответ 400).',
      errorId: undefined,
    })
    expect(problems).toEqual([{ method: 'GET', path: '/me', status: 500, code: 'http_500' }])
  })

  it('tells where an answer breaks its schema', async () => {
    const me = { user: { id: 'u', phone: '+7' }, brigades: [{ id: 7 }] }
    const { client, problems } = clientWith(() => json(me))
    expect(await failureOf(client.me())).toMatchObject({
      status: 200,
      code: 'bad_response',
      message: 'Сервер ответил непонятно. Обновите приложение.',
    })
    expect(problems[0]?.issues).toHaveLength(5)
    expect(problems[0]?.issues?.slice(0, 2)).toEqual(['user.name: object', 'brigades.#.id: string'])
  })

  it('is a lost connection when nothing, or only half of an answer, came', async () => {
    const half = new ReadableStream({
      start: (stream) => stream.enqueue(new TextEncoder().encode('{"user":')),
      pull: (stream) => stream.error(new Error('reset')),
    })
    const answers = [() => Promise.reject(new TypeError('failed')), () => new Response(half)]
    for (const answer of answers) {
      const error = await failureOf(clientWith(answer).client.me())
      expect(error).toBeInstanceOf(NetworkError)
      expect(error).toMatchObject({ message: 'Нет связи с сервером.' })
    }
  })

  it('is given up after its time-out, also when only the headers came', async () => {
    const stalled = new ReadableStream({ pull: () => new Promise(() => {}) })
    for (const answer of [() => new Promise<Response>(() => {}), () => new Response(stalled)]) {
      const { client, clock, sent } = clientWith(answer)
      const failure = failureOf(client.me())
      await clock.pass(19_999)
      expect(sent[0]?.init.signal?.aborted).toBe(false)
      await clock.pass(1)
      expect(await failure).toMatchObject({ message: 'Сервер долго не отвечает.' })
      expect(sent[0]?.init.signal?.aborted).toBe(true)
    }
  })

  it('waits longer for the AI that reads dictation', async () => {
    const { client, clock } = clientWith(() => new Promise(() => {}))
    let isOver = false
    const body = { projectId: 'p', text: 'т', room: { walls: 0, lengths: [], elements: [] } }
    const failure = failureOf(client.parseDictationAi('b', body as never)).then((error) => {
      isOver = true
      return error
    })
    await clock.pass(59_999)
    expect(isOver).toBe(false)
    await clock.pass(1)
    expect(await failure).toBeInstanceOf(NetworkError)
  })
})
