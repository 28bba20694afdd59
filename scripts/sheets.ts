// `npm run sheets`: draws the A3 sheets of sample flats into drawn-sheets/, as SVG and as PNG with the
// drawing typeface. Each whole set is one PDF, too, beside its priced estimate.
// `npm run sheets -- plumbing` draws only the sheets whose names have the word, such as
// three-rooms-05-plumbing-scheme; the name of a flat draws its whole set.

import { mkdir, readFile, writeFile } from 'node:fs/promises'
import { join } from 'node:path'
import { chromium, type Page } from '@playwright/test'
import { A3 } from '../domain/sheets/base/frames.ts'
import { SHEET_FONT_FAMILY } from '../domain/sheets/base/inks.ts'
import { ensureChromium } from './chromium.ts'
import { sampleSet, sampleSetNames } from './sample-sets.ts'
import { sampleSheets } from './sample-sheets.ts'

const ROOT = join(import.meta.dirname, '..')
const FOLDER = join(ROOT, 'drawn-sheets')
const TYPEFACE = join(ROOT, 'app', 'assets', 'fonts', 'tevlan-chertezh-oblique.ttf')

const PIXELS_PER_MM = 96 / 25.4
/** Fine enough to read the smallest letters. */
const PIXEL_RATIO = 2

const words = process.argv.slice(2)
const isAsked = (name: string) => words.length === 0 || words.some((word) => name.includes(word))

await mkdir(FOLDER, { recursive: true })
const browser = await chromium.launch({ executablePath: ensureChromium() })
try {
  const page = await browser.newPage({ deviceScaleFactor: PIXEL_RATIO })
  await loadTypeface(page)
  let drawn = 0
  for (const flat of sampleSetNames()) {
    const { sheets, estimate } = sampleSet(flat)
    for (const { name, svg } of sheets.filter((sheet) => isAsked(sheet.name))) {
      await drawSheet(page, name, svg)
      drawn++
    }
    if (!isAsked(flat)) continue
    await writeFile(join(FOLDER, `${flat}-estimate.txt`), estimate)
    await printSet(
      page,
      sheets.map(({ svg }) => svg),
      join(FOLDER, `${flat}.pdf`),
    )
  }
  for (const { name, draw } of sampleSheets().filter((sheet) => isAsked(sheet.name))) {
    await drawSheet(page, name, draw())
    drawn++
  }
  if (drawn === 0) throw new Error(`No sheet's name has ${words.join(' or ')}.`)
} finally {
  await browser.close()
}

async function loadTypeface(page: Page): Promise<void> {
  const font = (await readFile(TYPEFACE)).toString('base64')
  await page.setContent(`<style>
    @font-face { font-family: '${SHEET_FONT_FAMILY}'; src: url(data:font/ttf;base64,${font}) }
    body { margin: 0 }
    svg { display: block; break-after: page }
  </style><main></main>`)
  await page.evaluate((family) => document.fonts.load(`10px '${family}'`), SHEET_FONT_FAMILY)
}

async function drawSheet(page: Page, name: string, svg: string): Promise<void> {
  await writeFile(join(FOLDER, `${name}.svg`), svg)
  await show(page, svg)
  await page.setViewportSize({
    width: Math.ceil(A3.width * PIXELS_PER_MM),
    height: Math.ceil(A3.height * PIXELS_PER_MM),
  })
  await page.screenshot({ path: join(FOLDER, `${name}.png`), fullPage: true })
  console.log(join(FOLDER, `${name}.png`))
}

/** All sheets as the pages of one document. */
async function printSet(page: Page, sheets: readonly string[], path: string): Promise<void> {
  await show(page, sheets.join(''))
  const [width, height] = [`${A3.width}mm`, `${A3.height}mm`]
  await page.pdf({ path, width, height, printBackground: true })
  console.log(path)
}

async function show(page: Page, markup: string): Promise<void> {
  await page.locator('main').evaluate((main, svg) => {
    main.innerHTML = svg
  }, markup)
}
