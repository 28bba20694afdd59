// The local service as one HTTP server: the API under /api, switches for trying things out under
// /_dev, and the browser app at every other address, so that all of it has one origin.

import { mkdir } from 'node:fs/promises'
import { createServer } from 'node:http'
import type { AddressInfo } from 'node:net'
import { answerApi } from './api.ts'
import { answerPage } from './pages.ts'

export interface ServiceSettings {
  port: number // 0 takes any free one
  host?: string
  dataFolder: string
  appFolder?: string // the built browser app; without it there are no pages
}

export interface RunningService {
  address: string
  stop: () => Promise<void>
}

/** Rejects with the system's error when the port is taken or the data folder can't be made. */
export async function startService(settings: ServiceSettings): Promise<RunningService> {
  const { port, host = '127.0.0.1', dataFolder, appFolder } = settings
  await mkdir(dataFolder, { recursive: true })

  const server = createServer((request, response) => {
    const path = (request.url ?? '/').split('?', 1)[0]!
    if (/^\/(api|_dev)(\/|$)/.test(path)) answerApi(request, response)
    else answerPage(appFolder, request, response)
  })
  await new Promise<void>((resolve, reject) => {
    server.once('error', reject)
    server.listen(port, host, resolve)
  })

  return {
    address: `http://${host}:${(server.address() as AddressInfo).port}`,
    stop: () =>
      new Promise((resolve) => {
        server.close(() => resolve())
        server.closeAllConnections()
      }),
  }
}
