// `npm run sheets`: draws the A3 sheets of the sample flats into drawn-sheets/, each as SVG and as PNG
// with the drawing typeface. `npm run sheets -- plumbing` draws those whose names have the word.
// The sheets themselves are listed in sample-sheets.ts.

import { mkdir, readFile, writeFile } from 'node:fs/promises'
import { join } from 'node:path'
import { chromium, type Page } from '@playwright/test'
import { A3 } from '../domain/sheets/base/frames.ts'
import { SHEET_FONT_FAMILY } from '../domain/sheets/base/inks.ts'
import { ensureChromium } from './chromium.ts'
import { sampleSheets } from './sample-sheets.ts'

const ROOT = join(import.meta.dirname, '..')
const FOLDER = join(ROOT, 'drawn-sheets')
const TYPEFACE = join(ROOT, 'app', 'assets', 'fonts', 'tevlan-chertezh-oblique.ttf')

const PIXELS_PER_MM = 96 / 25.4
/** Fine enough to read the smallest letters. */
const PIXEL_RATIO = 2

const words = process.argv.slice(2)
const asked = sampleSheets().filter(
  ({ name }) => words.length === 0 || words.some((word) => name.includes(word)),
)
if (asked.length === 0) throw new Error(`No sheet's name has ${words.join(' or ')}.`)

await mkdir(FOLDER, { recursive: true })
const browser = await chromium.launch({ executablePath: ensureChromium() })
try {
  const page = await browser.newPage({ deviceScaleFactor: PIXEL_RATIO })
  await loadTypeface(page)
  for (const { name, draw } of asked) {
    const svg = draw()
    await writeFile(join(FOLDER, `${name}.svg`), svg)
    await takePicture(page, svg, join(FOLDER, `${name}.png`))
    console.log(join(FOLDER, `${name}.png`))
  }
} finally {
  await browser.close()
}

async function loadTypeface(page: Page): Promise<void> {
  const font = (await readFile(TYPEFACE)).toString('base64')
  await page.setContent(`<style>
    @font-face { font-family: '${SHEET_FONT_FAMILY}'; src: url(data:font/ttf;base64,${font}) }
    body { margin: 0 }
    svg { display: block }
  </style><main></main>`)
  await page.evaluate((family) => document.fonts.load(`10px '${family}'`), SHEET_FONT_FAMILY)
}

async function takePicture(page: Page, svg: string, path: string): Promise<void> {
  await page.setViewportSize({
    width: Math.ceil(A3.width * PIXELS_PER_MM),
    height: Math.ceil(A3.height * PIXELS_PER_MM),
  })
  await page.locator('main').evaluate((main, markup) => {
    main.innerHTML = markup
  }, svg)
  await page.screenshot({ path, fullPage: true })
}
