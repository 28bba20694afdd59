// `npm start`: the app and its local service at one address, until Ctrl-C.
// PORT and HOST choose the address, CREW_DATA the folder that keeps the data between runs.

import { createServer } from 'node:net'
import { join } from 'node:path'
import { type RunningService, startService } from '../service/server.ts'
import { buildBrowserApp } from './browser-build.ts'

const port = Number(process.env.PORT ?? 8080)
const host = process.env.HOST ?? '127.0.0.1'
const dataDir = process.env.CREW_DATA ?? join(import.meta.dirname, '..', 'local-data')

let service: RunningService | undefined

async function stop(): Promise<void> {
  await service?.close()
  process.exit(0)
}
process.once('SIGINT', stop)
process.once('SIGTERM', stop)

try {
  await refuseTakenPort()
  const appFolder = await buildBrowserApp()
  service = await startService({ port, host, dataDir, appFolder, print: console.log })
  console.log(`The app is at ${service.url} (Ctrl-C stops it). Its data: ${dataDir}`)
} catch (error) {
  console.error(inOneLine(error as NodeJS.ErrnoException))
  process.exitCode = 1
}

/** Asks before the long build. */
function refuseTakenPort(): Promise<void> {
  const probe = createServer()
  return new Promise((resolve, reject) => {
    probe.once('error', reject)
    probe.listen(port, host, () => probe.close(() => resolve()))
  })
}

function inOneLine(error: NodeJS.ErrnoException): string {
  if (error.code === 'EADDRINUSE')
    return `Port ${port} is taken. Choose another one: PORT=${port + 1} npm start`
  return error.message
}
