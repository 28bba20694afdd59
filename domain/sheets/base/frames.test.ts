/*
 * Draws both title blocks on new A3 sheets and reads back what each sheet recorded: occupied
 * places and texts. Cases about texts override fields of one sample set of details, then pick out
 * the wrapped pieces of the field in question. Their boxes and letter heights are compared with
 * the block's ruled lines, in sheet millimetres.
 */
import { describe, expect, it } from 'vitest'
import { drawFrame, drawFrame3, type FullFrameInfo } from './frames.ts'
import { Sheet, type SheetText } from './sheet.ts'

const info: FullFrameInfo = {
  object: 'г. Казань, ул. Садовая, д. 12, кв. 5',
  brigade: 'Бригада Ивана',
  date: '12.05.2026',
  title: 'Развёртки стен. Кухня',
  scale: '1:25',
  sheetNo: 3,
  sheets: 14,
  designation: 'ТП-2026-05',
  projectName: 'Садовая 12',
  segment: 'Стандарт',
}

/** 95 letters. */
const LONG_ADDRESS =
  'Республика Татарстан, город Набережные Челны, проспект Вахитова, дом 36, корпус 2, квартира 118'

const textsOf = (draw: typeof drawFrame | typeof drawFrame3, changes: Partial<FullFrameInfo>) => {
  const sheet = new Sheet(420, 297)
  draw(sheet, { ...info, ...changes })
  return sheet.texts
}

/** The lines of a wrapped text. */
const linesOf = (texts: readonly SheetText[], whole: string) =>
  texts.filter(({ text }) => text.length > 5 && whole.includes(text))

describe('drawFrame', () => {
  it('takes the place of its title block alone', () => {
    const sheet = new Sheet(420, 297)
    expect(drawFrame(sheet, info)).toEqual({ stampX: 230, stampY: 277 })
    // The whole list is compared, so a single text that took a place of its own would fail here.
    // The corner is 415 − 185 = 230 and 292 − 15 = 277.
    expect(sheet.occupied).toEqual([{ x0: 230, y0: 277, x1: 415, y1: 292 }])
  })

  // Address, expected number of lines, least letter height. Letters shrink from 1.8 towards 1.2
  // before the text breaks in two.
  it.each([
    ['Казань, Садовая 12', 1, 1.8],
    ['Республика Татарстан, Набережные Челны, проспект Вахитова, 36', 1, 1.2],
    [LONG_ADDRESS, 2, 1.2],
  ])('keeps the address %s in its cell', (object, lineCount, leastH) => {
    const lines = linesOf(textsOf(drawFrame, { object }), object)
    expect(lines).toHaveLength(lineCount)
    // Joined again, the pieces must give the whole address: nothing dropped, shortened or
    // reordered.
    expect(lines.map(({ text }) => text).join(' ')).toBe(object)
    for (const { box, h } of lines) {
      expect(h).toBeGreaterThan(leastH - 1e-6)
      expect(box.x1).toBeLessThanOrEqual(302 - 1.2)
      expect(box.y0).toBeGreaterThan(277)
      expect(box.y1).toBeLessThan(282.2)
    }
  })

  it('sets a long title smaller before it takes a third line', () => {
    const title = 'Развёртки стен. Кухня-гостиная с выходом на застеклённую лоджию (лист 1 из 2)'
    const lines = linesOf(textsOf(drawFrame, { title }), title)
    expect(lines.map(({ h }) => h)).toEqual([2.75, 2.75])
    // Two baselines lie 1.55 × 2.75 = 4.2625 apart around the cell's middle at 284.5, so the first
    // is half of that higher, plus half a letter height down.
    expect(lines[0]!.box.y0 + 2.75).toBeCloseTo(284.5 - 2.13125 + 1.375)

    const longest = `${title} и ещё одно помещение за нею, а за ним кладовая для инструмента`
    // Letters stop shrinking at 2, and only then is a third line accepted.
    expect(linesOf(textsOf(drawFrame, { title: longest }), longest).map(({ h }) => h)).toEqual([
      2, 2, 2,
    ])
  })
})

describe('drawFrame3', () => {
  it('takes the place of its title block alone', () => {
    const sheet = new Sheet(420, 297)
    expect(drawFrame3(sheet, info)).toEqual({ stampX: 230, stampY: 237 })
    expect(sheet.occupied).toEqual([{ x0: 230, y0: 237, x1: 415, y1: 292 }])
  })

  it('signs for the brigade alone, and fits every text between its lines', () => {
    const texts = textsOf(drawFrame3, { object: LONG_ADDRESS })
    // Below 262 the revision headings are left out. Empty names and dates write no text, so the
    // last two rows give only their roles.
    const signatures = texts.filter(({ box }) => box.x1 < 295 && box.y0 > 262)
    expect(signatures.map(({ text }) => text)).toEqual([
      'Разраб.',
      'Бригада Ивана',
      '12.05.2026',
      'Проверил',
      'Электрик',
    ])
    // The repair class stands in the same cell, centred on 273.2, so the address has to end above
    // 271.
    for (const { box } of linesOf(texts, LONG_ADDRESS)) {
      expect(box.x0).toBeGreaterThan(295)
      expect(box.x1).toBeLessThan(365)
      expect(box.y0).toBeGreaterThan(262)
      expect(box.y1).toBeLessThan(271)
    }
  })
})
