// `npm run journeys`: the journeys of e2e/ through the built app. Arguments go on to Playwright,
// such as the name of one journey's file.

import { spawnSync } from 'node:child_process'
import { join } from 'node:path'
import { buildBrowserApp } from './browser-build.ts'
import { ensureChromium } from './chromium.ts'

try {
  const env = {
    ...process.env,
    CREW_CHROMIUM: ensureChromium(),
    CREW_APP: await buildBrowserApp(),
    NODE_OPTIONS: '--disable-warning=ExperimentalWarning', // stripping types for the browser
  }
  process.exitCode =
    spawnSync('playwright', ['test', ...process.argv.slice(2)], {
      cwd: join(import.meta.dirname, '..', 'e2e'),
      env,
      stdio: 'inherit',
      shell: process.platform === 'win32',
    }).status ?? 1
} catch (error) {
  console.error((error as Error).message)
  process.exitCode = 1
}
