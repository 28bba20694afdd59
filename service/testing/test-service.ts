// A service of a test's own: an empty folder, a free port, no waiting. People sign in through the
// real exchange, with the code that the service would have sent.

import { mkdtemp, rm } from 'node:fs/promises'
import { tmpdir } from 'node:os'
import { join } from 'node:path'
import type {
  CreateBrigadeResponse,
  MyBrigade,
  OtpVerifyResponse,
  PublicUser,
} from '@crew/domain/records/account'
import type { Change, PushResponse, PushResult } from '@crew/domain/records/sync'
import { type ServiceSettings, startService } from '../server.ts'

export interface Answer<Body> {
  status: number
  /** Parsed JSON; undefined for an empty answer. */
  body: Body
}

/** Paths are without "/api". A `Blob` goes as a file of its type, anything else as JSON. */
export type Call = <Body = unknown>(
  method: string,
  path: string,
  body?: unknown,
) => Promise<Answer<Body>>

export interface Person {
  token: string
  user: PublicUser
  call: Call
}

export interface TestService {
  url: string
  /** Without signing in. */
  call: Call
  /** A switch: `dev('POST', '/ai', { photo: 'failed' })`. Throws when the switch refuses. */
  dev: Call
  signIn: (phone: string) => Promise<Person>
  close: () => Promise<void>
}

export async function startTestService(
  settings: Partial<ServiceSettings> = {},
): Promise<TestService> {
  const folder = await mkdtemp(join(tmpdir(), 'service-'))
  const usual = { port: 0, dataDir: folder, readingMs: 0, dictationMs: 0 }
  const service = await startService({ ...usual, ...settings })
  const call = caller(`${service.url}/api`)
  const turn = caller(`${service.url}/_dev`)
  const dev: Call = async (method, path, body) => {
    const answer = await turn<never>(method, path, body)
    if (answer.status >= 400) throw new Error(`${path}: ${JSON.stringify(answer.body)}`)
    return answer
  }

  return {
    url: service.url,
    call,
    dev,
    signIn: async (phone) => {
      await call('POST', '/auth/otp/request', { phone })
      const sent = await dev<{ code: string }>('GET', `/code?phone=${encodeURIComponent(phone)}`)
      const { code } = sent.body
      const { body } = await call<OtpVerifyResponse>('POST', '/auth/otp/verify', { phone, code })
      const { token = '', user } = body
      return { token, user, call: caller(`${service.url}/api`, token) }
    },
    close: async () => {
      await service.close()
      await rm(folder, { recursive: true, force: true })
    },
  }
}

export async function createBrigade(foreman: Person, name = 'Мастера'): Promise<MyBrigade> {
  const answer = await foreman.call<CreateBrigadeResponse>('POST', '/brigades', { name })
  return answer.body.brigade
}

/** A foreman, a master who sees all projects, and their brigade. */
export interface Team {
  service: TestService
  foreman: Person
  master: Person
  brigadeId: string
  /** Path of the brigade. */
  home: string
  push: (who: Person, ...changes: Change[]) => Promise<PushResult[]>
}

/** A team with a service of its own. */
export async function startTeam(
  settings: Partial<ServiceSettings> = {},
  rights: object = {},
): Promise<Team> {
  return gatherTeam(await startTestService(settings), rights)
}

export async function gatherTeam(service: TestService, rights: object = {}): Promise<Team> {
  const foreman = await service.signIn('+996555000001')
  const master = await service.signIn('+996555000011')
  const { id: brigadeId } = await createBrigade(foreman)
  const home = `/brigades/${brigadeId}`
  const { phone } = master.user
  await service.dev('POST', '/members', { brigadeId, phone, allProjects: true, ...rights })

  const push = async (who: Person, ...changes: Change[]) =>
    (await who.call<PushResponse>('POST', `${home}/sync/push`, { changes })).body.results
  return { service, foreman, master, brigadeId, home, push }
}

function caller(base: string, token?: string): Call {
  return async (method, path, body) => {
    const isFile = body instanceof Blob
    const response = await fetch(base + path, {
      method,
      headers: {
        ...(token && { authorization: `Bearer ${token}` }),
        ...(!isFile && method !== 'GET' && { 'content-type': 'application/json' }),
      },
      ...(body !== undefined && { body: isFile ? body : JSON.stringify(body) }),
    })
    const text = await response.text()
    return { status: response.status, body: text === '' ? undefined : JSON.parse(text) }
  }
}
