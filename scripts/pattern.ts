// `npm run pattern`: turns the drawing of tools behind every screen into the pictures that the app
// shows, one for plain screens and one for phones with finer pixels.

import { join } from 'node:path'
import { chromium } from '@playwright/test'
import { ensureChromium } from './chromium.ts'

const ASSETS = join(import.meta.dirname, '..', 'app', 'assets')
const SIZE = { width: 480, height: 960 }

const browser = await chromium.launch({ executablePath: ensureChromium() })
for (const [scale, suffix] of [
  [1, ''],
  [2, '@2x'],
] as const) {
  const page = await browser.newPage({ viewport: SIZE, deviceScaleFactor: scale })
  await page.goto(`file://${join(ASSETS, 'pattern-tools.svg')}`)
  await page.screenshot({ path: join(ASSETS, `pattern-tools-phone${suffix}.png`) })
}
await browser.close()
