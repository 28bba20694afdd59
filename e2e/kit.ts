// What every journey starts with: its own service with no data, and a phone with the app open at its
// address. A journey fails when the console of any of its phones has a line that it didn't expect.

import { startTestService, type TestService } from '@crew/service/testing/test-service'
import { type BrowserContext, test as base, expect, type Page } from '@playwright/test'

interface Kit {
  service: TestService
  /** Lines so far. A journey that provokes many empties the list: `consoleLines.length = 0`. */
  consoleLines: string[]
  /** What consoles may say; a journey that makes the service refuse something adds that. */
  expectedLines: RegExp[]
  /** The app on one more phone, with nothing stored yet. */
  anotherPhone: () => Promise<Page>
}

const EXPECTED_LINES = [
  /ERR_INTERNET_DISCONNECTED .*\/api\//, // the journey took the phone off the network
  /404 .*\/purchases$/, // a project without rooms has no list of them
]

export const test = base.extend<Kit>({
  service: async ({ browserName: _ }, use) => {
    const service = await startTestService({ appFolder: process.env.CREW_APP })
    await use(service)
    await service.close()
  },

  baseURL: async ({ service }, use) => use(service.url),

  expectedLines: async ({ browserName: _ }, use) => use([...EXPECTED_LINES]),

  consoleLines: [
    async ({ context, expectedLines }, use) => {
      const lines: string[] = []
      listen(context, lines)
      await use(lines)
      const unexpected = lines.filter((line) => !expectedLines.some((known) => known.test(line)))
      expect(unexpected, 'lines in the console').toEqual([])
    },
    { auto: true },
  ],

  anotherPhone: async ({ browser, consoleLines }, use) => {
    const contexts: BrowserContext[] = []
    await use(async () => {
      const context = await browser.newContext()
      contexts.push(context)
      listen(context, consoleLines)
      return context.newPage()
    })
    for (const context of contexts) await context.close()
  },
})

function listen(context: BrowserContext, lines: string[]): void {
  context.on('console', (line) =>
    lines.push(`${line.type()}: ${line.text()} ${line.location().url}`),
  )
  context.on('weberror', (failure) => lines.push(`uncaught: ${failure.error()}`))
}

export { expect }
