// `npm run bench -- app`: how long a crew waits for the app in a real browser, at full speed and with
// the processor slowed down to a phone's. The phone holds 100 projects with 300 rooms, 5,000 photos and
// 1,000 reports.
// A time runs from the touch to the first frame with what was asked for.

import { mkdtemp, rm } from 'node:fs/promises'
import { tmpdir } from 'node:os'
import { join } from 'node:path'
import { chromium, type Page } from '@playwright/test'
import type { WallElement } from '../domain/records/room.ts'
import { signIn } from '../e2e/sign-in.ts'
import { buildBrowserApp } from '../scripts/browser-build.ts'
import { ensureChromium } from '../scripts/chromium.ts'
import { photo, project, report, room } from '../service/testing/changes.ts'
import { gatherTeam, startTestService, type TestService } from '../service/testing/test-service.ts'
import { median } from './measure.ts'
import { kitchen } from './rooms.ts'

const SLOWED = [1, 6]
const RUNS = 3

type Note = (what: string, ms: number) => void

export async function run(): Promise<void> {
  const service = await startTestService({ appFolder: await buildBrowserApp() })
  const folders = await mkdtemp(join(tmpdir(), 'phones-'))
  try {
    const people = Object.entries(await fillBrigade(service))
    for (const [who, number] of people) {
      await onPhone(service, join(folders, who), 1, async (page) => {
        await signIn(page, number)
        await page.getByRole('button', { name: /^Дом 100/ }).waitFor()
        await page.getByText('Сохранено').waitFor()
        if (who === 'foreman') console.log(`Loaded: ${await page.evaluate(loadedFiles)}`)
      })
    }
    for (const rate of SLOWED) {
      const speed = rate === 1 ? 'at full speed' : `${rate} times slower`
      await repeat(`An empty phone, ${speed}`, (_, note) =>
        openForTheFirstTime(service, rate, note),
      )
      for (const [who] of people) {
        await repeat(`A ${who}'s phone, ${speed}`, (i, note) =>
          onPhone(service, join(folders, who), rate, (page) => work(page, i, note)),
        )
      }
    }
  } finally {
    await service.close()
    await rm(folders, { recursive: true, force: true })
  }
}

async function repeat(
  title: string,
  day: (run: number, note: Note) => Promise<void>,
): Promise<void> {
  const times = new Map<string, number[]>()
  for (let i = 0; i < RUNS; i++) {
    await day(i, (what, ms) => times.set(what, [...(times.get(what) ?? []), ms]))
  }
  console.log(`${title}:`)
  for (const [what, ms] of times) {
    const [usual, best] = [median(ms), Math.min(...ms)].map((one) => one.toFixed(0))
    console.log(`${usual!.padStart(7)} ms, at best ${best!.padStart(4)}  ${what}`)
  }
}

/** Gives the phone numbers of a foreman, and of a master who sees everything. */
async function fillBrigade(service: TestService): Promise<Record<'foreman' | 'master', string>> {
  const { foreman, master, push } = await gatherTeam(service)
  const many = <Item>(count: number, make: (i: number) => Item) =>
    Array.from({ length: count }, (_, i) => make(i))
  const homes = many(100, (i) => project({ name: `Дом ${i + 1}` }, { minute: i }))
  const homeOf = (i: number) => homes[i % homes.length]!.id
  const rooms = many(300, (i) =>
    room(homeOf(i), {}, { ...kitchen, name: `Кухня ${1 + Math.floor(i / homes.length)}` }),
  )
  const last = homes.at(-1)!.id
  const empty = room(last, {}, { ...kitchen, name: 'Пустая', elements: [] })
  const full = room(last, {}, { ...kitchen, name: 'Полная', elements: many(60, elementAt) })
  await push(foreman, ...homes, ...rooms, empty, full)
  for (let part = 0; part < 10; part++) {
    const takenAt = (i: number) => new Date(Date.UTC(2026, 11, 1, part, 0, i)).toISOString()
    await push(
      foreman,
      ...many(500, (i) => photo(homeOf(i), { roomId: rooms[i % 300]!.id, takenAt: takenAt(i) })),
    )
  }
  for (const half of [0, 1]) {
    await push(master, ...many(500, (i) => report(homeOf(i + half), master.user.id)))
  }
  return { foreman: foreman.user.phone, master: master.user.phone }
}

const TYPES = ['socket', 'switch', 'window', 'radiator', 'plumbing'] as const

function elementAt(i: number): WallElement {
  return { id: `e${i}`, type: TYPES[i % 5]!, wallId: `w${i % 4}`, offset: 200 + 45 * i }
}

/** Private windows keep their files elsewhere, ten times slower, so each phone has a folder. */
async function onPhone(
  service: TestService,
  folder: string,
  rate: number,
  use: (page: Page) => Promise<void>,
): Promise<void> {
  const phone = await chromium.launchPersistentContext(folder, {
    executablePath: ensureChromium(),
    baseURL: service.url,
    viewport: { width: 412, height: 915 },
    hasTouch: true,
    isMobile: true,
    locale: 'ru-RU',
  })
  try {
    const page = phone.pages()[0]!
    const devtools = await phone.newCDPSession(page)
    await calm(page) // the browser itself has just started
    await devtools.send('Emulation.setCPUThrottlingRate', { rate })
    await use(page)
  } finally {
    await phone.close()
  }
}

async function openForTheFirstTime(service: TestService, rate: number, note: Note): Promise<void> {
  const newPhone = await mkdtemp(join(tmpdir(), 'phone-'))
  for (const what of ['the first opening', 'the second opening']) {
    await onPhone(service, newPhone, rate, async (page) => note(what, await open(page, 'Вход')))
  }
  await rm(newPhone, { recursive: true, force: true })
}

/** Somebody looks into a project, measures a room, opens a wall and comes back. */
async function work(page: Page, run: number, note: Note): Promise<void> {
  const go = async (where: string, button: RegExp, title: string) => {
    await calm(page)
    const ms = page.evaluate(timeToTitle, title)
    await page.getByRole('button', { name: button }).last().tap()
    note(where, await ms)
  }

  await page.goto('/', { waitUntil: 'commit' })
  const [first, all] = await page.evaluate(timesToProjects, 100)
  note('opening, to the first projects', first)
  note('from these to all 100', all - first)
  await go('from the projects to one of them', /^Дом 100/, 'Дом 100')
  await go('to a room', /^Кухня 3/, 'Кухня 3')

  const height = page.getByRole('textbox', { name: 'Высота потолка' })
  await height.focus()
  for (const key of [...`26${10 + run}`, 'Enter']) {
    await calm(page)
    const ms = page.evaluate(timeToFrameAfterKey)
    await height.press(key)
    note(key === 'Enter' ? 'storing a typed length' : 'a key of a length', await ms)
  }

  await page.getByRole('tab', { name: 'План' }).tap()
  await go('to a wall', /^Стена 1/, 'Стена 1')
  await go('back to the room', /^Назад/, 'Кухня 3')
  await go('back to the project', /^Назад/, 'Дом 100')
  const elements = async (shown: string) => {
    await calm(page)
    const ms = page.evaluate(timeToText, shown)
    await page.getByRole('tab', { name: 'Элементы' }).tap()
    return ms
  }
  await go('to a room without elements', /^Пустая/, 'Пустая')
  note('to its elements', await elements('Элементов пока нет'))
  await go('back from it', /^Назад/, 'Дом 100')
  await go('to a room with 60 elements', /^Полная/, 'Полная')
  note('to these elements', await elements('Стена 1'))
  await go('back from that', /^Назад/, 'Дом 100')
  await go('back to the projects', /^Назад/, 'Объекты')
}

async function open(page: Page, title: string): Promise<number> {
  await page.goto('/', { waitUntil: 'commit' })
  return page.evaluate(timeToTitle, title)
}

/** Until the page has nothing left to do for a while, and a new screen takes taps. */
async function calm(page: Page): Promise<void> {
  // Chromium sometimes forgets to call back while there is nothing to draw: hence the time limit.
  const idle = () =>
    new Promise<void>((resolve) => requestIdleCallback(() => resolve(), { timeout: 3000 }))
  await page.evaluate(idle)
  await page.waitForTimeout(350)
  await page.evaluate(idle)
}

// --- These run in the browser ---

/** From the next touch, or else from the start of the page, to the first frame with that title. */
function timeToTitle(title: string): Promise<number> {
  let from = 0
  const touched = ({ timeStamp }: Event) => {
    from = timeStamp
  }
  addEventListener('pointerdown', touched, { capture: true, once: true })
  return new Promise((resolve) => {
    requestAnimationFrame(function look() {
      const titles = [...document.querySelectorAll('h1')].filter((one) => one.checkVisibility())
      const isThere = titles.some(({ textContent }) => textContent === title)
      if (isThere) setTimeout(() => resolve(performance.now() - from))
      else requestAnimationFrame(look)
    })
  })
}

/** From the next touch to the first frame with that text. */
function timeToText(text: string): Promise<number> {
  return new Promise((resolve) => {
    const look = (from: number) => {
      const found = document.evaluate(`//*[text()="${text}"]`, document, null, 9).singleNodeValue
      if (found) setTimeout(() => resolve(performance.now() - from))
      else requestAnimationFrame(() => look(from))
    }
    const touched = ({ timeStamp }: Event) => requestAnimationFrame(() => look(timeStamp))
    addEventListener('pointerdown', touched, { capture: true, once: true })
  })
}

/** From the start of the page to the frames with the first projects and with that many. */
function timesToProjects(count: number): Promise<[number, number]> {
  return new Promise((resolve) => {
    let first = 0
    requestAnimationFrame(function look() {
      const buttons = [...document.querySelectorAll('[role="button"]')]
      const shown = buttons.filter(({ textContent }) => textContent.startsWith('Дом ')).length
      if (shown > 0) first ||= performance.now()
      if (shown < count) requestAnimationFrame(look)
      else setTimeout(() => resolve([first, performance.now()]))
    })
  })
}

function timeToFrameAfterKey(): Promise<number> {
  return new Promise((resolve) => {
    const pressed = ({ timeStamp }: Event) =>
      requestAnimationFrame(() => setTimeout(() => resolve(performance.now() - timeStamp)))
    addEventListener('keydown', pressed, { capture: true, once: true })
  })
}

/** Such as «js 2.4 MB, ttf 0.4 MB». */
function loadedFiles(): string {
  const sizes = new Map<string, number>()
  for (const entry of performance.getEntriesByType('resource')) {
    const { name, decodedBodySize } = entry as PerformanceResourceTiming
    const kind = /\.(\w+)$/.exec(name)?.[1]
    if (kind) sizes.set(kind, (sizes.get(kind) ?? 0) + decodedBodySize)
  }
  return [...sizes].map(([kind, size]) => `${kind} ${(size / 1e6).toFixed(1)} MB`).join(', ')
}
