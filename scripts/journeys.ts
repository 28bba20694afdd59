// `npm run journeys`: the journeys of e2e/ through the built app. Arguments go on to Playwright,
// such as the name of one journey's file.
// What a failed run leaves to look at has a folder of its own, so that runs side by side don't wipe it.

import { spawnSync } from 'node:child_process'
import { mkdtemp, rm } from 'node:fs/promises'
import { tmpdir } from 'node:os'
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
  const results = await mkdtemp(join(tmpdir(), 'journeys-'))
  const { status } = spawnSync(
    'playwright',
    ['test', '--output', results, ...process.argv.slice(2)],
    {
      cwd: join(import.meta.dirname, '..', 'e2e'),
      env,
      stdio: 'inherit',
      shell: process.platform === 'win32',
    },
  )
  if (status === 0) await rm(results, { recursive: true, force: true })
  process.exitCode = status ?? 1
} catch (error) {
  console.error((error as Error).message)
  process.exitCode = 1
}
