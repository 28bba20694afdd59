import { afterEach, beforeEach, expect, it, vi } from 'vitest'
import { ErrorReports } from './error-reports.ts'
import { FakeClock, settle } from './testing/fake-clock.ts'
import { createNodeDevice, type NodeDevice } from './testing/node-device.ts'
import { idOf } from './testing/records.ts'

let device: NodeDevice
let clock: FakeClock
/** Statuses of the next answers; none left means no network. */
let answers: number[]
let sent: { authorization?: string; report: Record<string, unknown> }[]

beforeEach(() => {
  clock = new FakeClock()
  answers = []
  sent = []
  device = createNodeDevice({
    http: {
      async fetch(address, init) {
        expect(address).toBe('https://service.example/client-errors')
        const { Authorization: authorization } = init.headers as Record<string, string>
        sent.push({ ...(authorization && { authorization }), report: JSON.parse(`${init.body}`) })
        const status = answers.shift()
        if (!status) throw new TypeError('no network')
        return new Response(null, { status })
      },
    },
  })
})
afterEach(() => device.dispose())

function start(token: string | null = 'secret'): ErrorReports {
  return new ErrorReports({
    device,
    address: 'https://service.example',
    headers: {},
    appVersion: '1.0.0',
    platform: 'android 15',
    getToken: () => token,
    clock,
  })
}

it('keeps a report until a later start of the app has sent it', async () => {
  const reports = start()
  reports.screen = '/projects'
  reports.brigadeId = idOf(1)
  const errorId = reports.report({ kind: 'crash', error: new TypeError('x is undefined') })
  await settle()
  expect(device.reportFile.read()).toContain(errorId)
  expect(device.reportFile.read()).not.toContain('secret')

  answers = [202]
  start().flush()
  await settle()
  expect(sent.at(-1)?.report).toMatchObject({
    errorId,
    source: 'mobile',
    url: '/projects',
    appVersion: '1.0.0',
    platform: 'android 15',
    brigadeId: idOf(1),
  })
  expect(device.reportFile.read()).toBeNull()
  start().flush()
  await settle()
  expect(sent).toHaveLength(2)
})

it.each([
  ['is sent again without a session that has ended', [401, 202], ['Bearer secret', undefined], 0],
  ['waits while the service fails', [500], ['Bearer secret'], 1],
  ['waits while the service takes no more', [429], ['Bearer secret'], 1],
  ['is dropped when the service will never take it', [404], ['Bearer secret'], 0],
])('a report %s', async (_, statuses, authorizations, waiting) => {
  answers = statuses
  start().report({ kind: 'other', message: 'm' })
  await settle()
  expect(sent.map(({ authorization }) => authorization)).toEqual(authorizations)
  expect(JSON.parse(device.reportFile.read() ?? '[]')).toHaveLength(waiting)
})

it('takes a damaged file of reports for an empty one', async () => {
  device.reportFile.write('[{"errorId":')
  answers = [202]
  expect(start().report({ kind: 'other', message: 'm' })).toMatch(/^\w{8}$/)
  await settle()
  expect(device.reportFile.read()).toBeNull()
})

it('names a problem of the service without the ids in its path', () => {
  const reports = start()
  const report = vi.spyOn(reports, 'report')
  const path = `/brigades/${idOf(1)}/photos/${idOf(2)}/content`
  reports.reportServerProblem({ method: 'PUT', path, status: 502, code: 'http_502' })
  expect(report).toHaveBeenCalledWith({
    kind: 'api',
    message: 'http_502: PUT /brigades/:id/photos/:id/content → 502',
    context: { method: 'PUT', path: '/brigades/:id/photos/:id/content', status: 502 },
  })
})
