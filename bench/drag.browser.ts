// `npm run bench -- drag`: how a drag runs in a real browser slowed six times. A finger drags a socket
// along a full wall and a lamp across the plan; beside them it only swipes over bare wall, which is
// what the browser and the machine take without us. Each line has a trace for the browser's tools.

import { join } from 'node:path'
import { type Browser, chromium, type Locator, type Page } from '@playwright/test'
import { pointOn } from '../e2e/finger.ts'
import { signIn } from '../e2e/sign-in.ts'
import { buildBrowserApp } from '../scripts/browser-build.ts'
import { ensureChromium } from '../scripts/chromium.ts'
import { project, room } from '../service/testing/changes.ts'
import { gatherTeam, startTestService, type TestService } from '../service/testing/test-service.ts'
import { fullRoom } from './rooms.ts'

const SLOWED = 6
const FRAME_MS = 1000 / 60
const MOVES = 240

export async function run(): Promise<void> {
  const service = await startTestService({ appFolder: await buildBrowserApp() })
  const browser = await chromium.launch({ executablePath: ensureChromium() })
  try {
    const page = await openPlan(browser, service)
    const plan = page.getByRole('button', { name: `План: ${fullRoom.name}` })
    // The colour of a lamp, and below that of a socket.
    await report(
      browser,
      page,
      'a lamp on the plan',
      plan.locator('circle[fill="#fef9c3"]').first(),
    )

    await page.getByRole('button', { name: /^Стена 1/ }).click()
    const wall = page.getByRole('img', { name: 'Развёртка стены' })
    await report(
      browser,
      page,
      'a socket on a wall',
      wall.locator('circle[stroke="#7c3aed"]').nth(2),
    )
    await report(browser, page, 'nothing', wall.locator('rect').first())
  } finally {
    await browser.close()
    await service.close()
  }
}

async function openPlan(browser: Browser, service: TestService): Promise<Page> {
  const { foreman, master, push } = await gatherTeam(service)
  const flat = project({ name: 'Садовая 12' })
  await push(foreman, flat, room(flat.id, {}, fullRoom))

  const page = await browser.newPage({
    baseURL: service.url,
    viewport: { width: 412, height: 915 },
    hasTouch: true,
    isMobile: true,
  })
  await signIn(page, master.user.phone)
  await page.getByRole('button', { name: /^Садовая/ }).click()
  await page.getByRole('button', { name: /^Кухня/ }).click()
  await page.getByRole('tab', { name: 'План' }).click()
  return page
}

async function report(browser: Browser, page: Page, name: string, thing: Locator): Promise<void> {
  const trace = join(import.meta.dirname, '..', 'dist', `drag ${name}.json`)
  const start = await pointOn(thing)
  const devtools = await page.context().newCDPSession(page)
  const touch = (type: 'touchStart' | 'touchMove' | 'touchEnd', x: number, y: number) =>
    devtools.send('Input.dispatchTouchEvent', {
      type,
      touchPoints: type === 'touchEnd' ? [] : [{ x: start.x + x, y: start.y + y }],
    })

  await devtools.send('Emulation.setCPUThrottlingRate', { rate: SLOWED })
  await touch('touchStart', 0, 0)
  await page.waitForTimeout(200)
  await browser.startTracing(page, { path: trace })
  const frames = page.evaluate(countFrames, MOVES * FRAME_MS)
  const began = performance.now()
  for (let i = 1; i <= MOVES; i++) {
    const turn = (2 * Math.PI * i) / MOVES
    void touch('touchMove', 60 * Math.sin(2 * turn), 25 * Math.sin(3 * turn))
    await page.waitForTimeout(Math.max(0, began + i * FRAME_MS - performance.now()))
  }
  const { count, late } = await frames
  await browser.stopTracing()
  await touch('touchEnd', 0, 0)
  await devtools.send('Emulation.setCPUThrottlingRate', { rate: 1 })
  const rate = ((1000 * count) / (MOVES * FRAME_MS)).toFixed(0)
  console.log(`drag ${name}: ${rate} frames a second, ${late} of ${count} late (${trace})`)
}

/** Runs in the browser. */
function countFrames(forMs: number): Promise<{ count: number; late: number }> {
  return new Promise((resolve) => {
    const start = performance.now()
    let last = start
    let count = 0
    let late = 0
    requestAnimationFrame(function next(now) {
      count++
      if (now - last > 20) late++
      last = now
      if (now - start < forMs) requestAnimationFrame(next)
      else resolve({ count, late })
    })
  })
}
