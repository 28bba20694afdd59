// Reaches the device that the built app gave its data layer, so that a journey can try this very
// code and not a copy of it.

import { readFile } from 'node:fs/promises'
import { stripTypeScriptTypes } from 'node:module'
import { basename, join } from 'node:path'
import type { Device } from '@crew/data/ports'
import type { Page } from '@playwright/test'

const CASES = join(import.meta.dirname, '..', 'data', 'testing')

declare global {
  /** In the page, after `openDevice`. */
  var device: Device
}

/** Opens the app in the page, where scripts then find `device`. */
export async function openDevice(page: Page): Promise<void> {
  await page.addInitScript(catchDevice)
  await page.goto('/')
  await page.waitForFunction(() => 'device' in globalThis)
}

/** Runs a suite of cases in the page on what `setting` names there; gives what failed. */
export async function runCasesIn(page: Page, suite: string, setting: string): Promise<string[]> {
  await page.route('**/cases/*', async (route) => {
    const source = await readFile(join(CASES, basename(route.request().url())), 'utf8')
    await route.fulfill({ contentType: 'text/javascript', body: stripTypeScriptTypes(source) })
  })
  return page.evaluate(`(async () => {
    const { runCases } = await import('/cases/cases.ts')
    const [cases] = Object.values(await import('/cases/${suite}-cases.ts'))
    return runCases(cases, ${setting})
  })()`)
}

/**
 * Runs where the app is going to run, and leaves its `device` there. The bundle defines each module
 * by `__d(factory, …)`; this looks at what the modules export.
 */
export function catchDevice(): void {
  type Define = (factory: (...parts: unknown[]) => void, ...rest: unknown[]) => void
  let define: Define
  Object.defineProperty(globalThis, '__d', {
    get: () => define,
    set(original: Define) {
      define = (factory, ...rest) =>
        original(
          (...parts) => {
            factory(...parts)
            const { exports } = parts[4] as { exports: { device?: Device } | undefined }
            if (exports?.device) globalThis.device = exports.device
          },
          ...rest,
        )
    },
  })
}
