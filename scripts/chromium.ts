// Finds the Chromium that journeys and screenshots run in: the one that CREW_CHROMIUM names, one on
// PATH, or Playwright's own. Where there is none, root gets Debian's package; others are told.

import { spawnSync } from 'node:child_process'
import { accessSync, constants } from 'node:fs'
import { delimiter, join } from 'node:path'
import { chromium } from '@playwright/test'

const NAMES = ['chromium', 'chromium-browser', 'google-chrome-stable', 'google-chrome']

/** The path of a Chromium. Rejects with one line that says what to install. */
export function ensureChromium(): string {
  const asked = process.env.CREW_CHROMIUM
  if (asked) {
    if (isProgram(asked)) return asked
    throw new Error(`CREW_CHROMIUM names ${asked}, which is no program.`)
  }

  const found = findChromium() ?? (installDebianPackage() ? findChromium() : undefined)
  if (found) return found
  throw new Error(
    'Journeys need Chromium: install it (Debian: apt install chromium; elsewhere: npx playwright install chromium) or name one in CREW_CHROMIUM.',
  )
}

function findChromium(): string | undefined {
  const folders = (process.env.PATH ?? '').split(delimiter)
  const onPath = NAMES.flatMap((name) => folders.map((folder) => join(folder, name)))
  return [...onPath, chromium.executablePath()].find(isProgram)
}

function isProgram(path: string): boolean {
  try {
    accessSync(path, constants.X_OK)
    return true
  } catch {
    return false
  }
}

function installDebianPackage(): boolean {
  if (process.getuid?.() !== 0 || spawnSync('apt-get', ['--version']).status !== 0) return false

  console.log('Installing Chromium…')
  const apt = (...words: string[]) =>
    spawnSync('apt-get', ['-qq', ...words], {
      env: { ...process.env, DEBIAN_FRONTEND: 'noninteractive' },
      stdio: ['ignore', 'ignore', 'inherit'],
    }).status === 0
  return apt('update') && apt('install', '--yes', '--no-install-recommends', 'chromium')
}
