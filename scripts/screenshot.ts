// `npm run screenshot`: takes the README's picture. Three phones side by side show one living room:
// its plan, a wall to work on, and the day's report.

import { writeFile } from 'node:fs/promises'
import { join } from 'node:path'
import { type Browser, chromium } from '@playwright/test'
import { type Room, sampleLivingRoom } from '../domain/rooms.ts'
import { signIn } from '../e2e/sign-in.ts'
import { project, room } from '../service/testing/changes.ts'
import { gatherTeam, startTestService, type TestService } from '../service/testing/test-service.ts'
import { buildBrowserApp } from './browser-build.ts'
import { ensureChromium } from './chromium.ts'

const PICTURE = join(import.meta.dirname, '..', 'screenshot.webp')
const PHONE = { width: 412, height: 915 }
const GAP = 24

const LIVING_ROOM: Partial<Room> = {
  ...sampleLivingRoom,
  elements: [
    ...(sampleLivingRoom.elements ?? []).map((element) =>
      element.type === 'radiator' ? { ...element, radiatorWork: 'replace' as const } : element,
    ),
    { id: 'socket-left', type: 'socket', wallId: 'l1', offset: 600, elevation: 300, gang: 2 },
    { id: 'socket-right', type: 'socket', wallId: 'l1', offset: 3200, elevation: 300, gang: 3 },
    { id: 'tv', type: 'lowvoltage', wallId: 'l1', offset: 3700, elevation: 300, lowVoltage: 'tv' },
    { id: 'switch', type: 'switch', wallId: 'l5', offset: 1400, elevation: 900, gang: 2 },
    { id: 'socket-sofa', type: 'socket', wallId: 'l6', offset: 700, elevation: 300, gang: 2 },
  ],
  ceiling: [
    { id: 'lamp', kind: 'chandelier', wallId: 'l1', offset: 2000, distance: 1000 },
    { id: 'spot-1', kind: 'spot', wallId: 'l1', offset: 700, distance: 2500 },
    { id: 'spot-2', kind: 'spot', wallId: 'l1', offset: 1800, distance: 2500 },
  ],
}

const executablePath = ensureChromium()
const appFolder = await buildBrowserApp()
const service = await startTestService({ appFolder })
const browser = await chromium.launch({ executablePath })
try {
  const screens = await takeScreens(browser, service)
  await placeSideBySide(browser, screens)
  console.log(PICTURE)
} finally {
  await browser.close()
  await service.close()
}

async function takeScreens(browser: Browser, service: TestService): Promise<Buffer[]> {
  const { foreman, master, push } = await gatherTeam(service)
  const flat = project({ name: 'Садовая 12, кв. 5' })
  await push(foreman, flat, room(flat.id, {}, LIVING_ROOM))

  const page = await browser.newPage({ baseURL: service.url, viewport: PHONE, locale: 'ru-RU' })
  const press = (name: string | RegExp) => page.getByRole('button', { name }).click()
  const screens: Buffer[] = []

  await signIn(page, master.user.phone)
  await press(/^Садовая/)
  await press(/^Гостиная/)
  await page.getByRole('tab', { name: 'План' }).click()
  screens.push(await page.screenshot())

  await press(/^Стена 1/)
  await page.getByRole('img', { name: 'Развёртка стены' }).waitFor()
  screens.push(await page.screenshot())

  await press('Назад')
  await press('Назад')
  await press('Отчёт за день')
  await page.getByRole('checkbox', { name: /^Штукатурка стен/ }).click()
  for (const name of ['Стена 1', 'Стена 2']) await page.getByRole('checkbox', { name }).click()
  const amount = page.getByRole('textbox', { name: /^Сколько сделано/ })
  await amount.evaluate((box) => box.scrollIntoView({ block: 'end' })) // below the plan with its walls
  screens.push(await page.screenshot())
  return screens
}

async function placeSideBySide(browser: Browser, screens: Buffer[]): Promise<void> {
  const page = await browser.newPage({
    viewport: { width: screens.length * (PHONE.width + GAP) - GAP, height: PHONE.height },
  })
  const images = screens.map((png) => `<img src="data:image/png;base64,${png.toString('base64')}">`)
  await page.setContent(`<style>
    body { display: flex; gap: ${GAP}px; margin: 0 }
    img { border-radius: 12px; outline: 1px solid #bbb; outline-offset: -1px }
  </style>${images.join('')}`)
  // Playwright itself writes PNG, which is four times as large.
  const devTools = await page.context().newCDPSession(page)
  const color = { r: 0, g: 0, b: 0, a: 0 }
  await devTools.send('Emulation.setDefaultBackgroundColorOverride', { color })
  const { data } = await devTools.send('Page.captureScreenshot', { format: 'webp', quality: 80 })
  await writeFile(PICTURE, data, 'base64')
}
