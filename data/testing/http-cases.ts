// What every HTTP port must do. They need the echo server (echo-server.ts).

import type { Folder, Http, PickedFile } from '../ports.ts'
import { expectFailure, expectSame, type PortCase } from './cases.ts'

interface HttpSetting {
  http: Http
  server: string
  /** Where an uploaded file lies first, and a picked file to put there. */
  folder: Folder
  pick: (bytes: Uint8Array) => Promise<PickedFile>
}

export const httpCases: PortCase<HttpSetting>[] = [
  {
    name: 'sends method, headers and body, and gives any status as an answer',
    async run({ http, server }) {
      const answer = await http.fetch(`${server}/echo`, {
        method: 'POST',
        headers: { 'Content-Type': 'application/json', Authorization: 'Bearer t' },
        body: '{"name":"Стена"}',
      })
      const { method, headers, body } = await answer.json()
      expectSame([method, headers.authorization, body], ['POST', 'Bearer t', '{"name":"Стена"}'])
      expectSame((await http.fetch(`${server}/status/503`, {})).status, 503)
    },
  },
  {
    name: 'ends a request that is given up',
    async run({ http, server }) {
      const abort = new AbortController()
      const request = http.fetch(`${server}/never`, { signal: abort.signal })
      setTimeout(() => abort.abort(), 20)
      await expectFailure(request)
    },
  },
  {
    name: 'never takes a part of an answer for the whole',
    async run({ http, server }) {
      await expectFailure(http.fetch(`${server}/cut`, {}).then((answer) => answer.text()))
    },
  },
  {
    name: 'uploads a local file by PUT where files have addresses',
    async run({ http, server, folder, pick }) {
      await folder.copyIn('a.jpg', await pick(new Uint8Array([65, 66])))
      const payload = await folder.payload('a.jpg', 'image/jpeg')
      if (payload?.kind !== 'uri') return

      const headers = { 'Content-Type': 'image/jpeg' }
      const sent = await http.uploadFile!(`${server}/echo`, payload.uri, headers)
      const echo = JSON.parse(sent.body)
      expectSame(
        [echo.method, echo.headers['content-type'], echo.body],
        ['PUT', 'image/jpeg', 'AB'],
      )
      const refused = await http.uploadFile!(`${server}/status/413`, payload.uri, headers)
      expectSame(refused.status, 413)
    },
  },
]
