// `npm run screenshot`: takes the README's picture of the app.

import { mkdtemp, rm } from 'node:fs/promises'
import { tmpdir } from 'node:os'
import { join } from 'node:path'
import { chromium } from '@playwright/test'
import { startService } from '../service/server.ts'
import { buildBrowserApp } from './browser-build.ts'
import { ensureChromium } from './chromium.ts'

const PICTURE = join(import.meta.dirname, '..', 'screenshot.png')

const executablePath = ensureChromium()
const appFolder = await buildBrowserApp()
const dataDir = await mkdtemp(join(tmpdir(), 'screenshot-'))
const service = await startService({ port: 0, dataDir, appFolder })
const browser = await chromium.launch({ executablePath })
try {
  const page = await browser.newPage({
    baseURL: service.url,
    viewport: { width: 412, height: 915 },
    locale: 'ru-RU',
  })
  await page.goto('/')
  await page.getByRole('heading').first().waitFor()
  await page.screenshot({ path: PICTURE })
  console.log(PICTURE)
} finally {
  await browser.close()
  await service.close()
  await rm(dataDir, { recursive: true })
}
