// What every journey starts with: its own service with no data, and a fresh browser at its address.
// A journey fails when the browser's console has a line at its end.

import { mkdtemp, rm } from 'node:fs/promises'
import { tmpdir } from 'node:os'
import { join } from 'node:path'
import { type RunningService, startService } from '@crew/service/server'
import { test as base, expect } from '@playwright/test'

interface Kit {
  service: RunningService
  /** Lines so far. A journey that provokes some empties the list: `consoleLines.length = 0`. */
  consoleLines: string[]
}

export const test = base.extend<Kit>({
  service: async ({ browserName: _ }, use) => {
    const dataDir = await mkdtemp(join(tmpdir(), 'journey-'))
    const service = await startService({ port: 0, dataDir, appFolder: process.env.CREW_APP })
    await use(service)
    await service.close()
    await rm(dataDir, { recursive: true })
  },

  baseURL: async ({ service }, use) => use(service.url),

  consoleLines: [
    async ({ context }, use) => {
      const lines: string[] = []
      context.on('console', (line) => lines.push(`${line.type()}: ${line.text()}`))
      context.on('weberror', (failure) => lines.push(`uncaught: ${failure.error()}`))
      await use(lines)
      expect(lines, 'lines in the console').toEqual([])
    },
    { auto: true },
  ],
})

export { expect }
