import { describe, expect, it } from 'vitest'
import type { SheetPoint } from './boxes.ts'
import { type DimChainOptions, dimChain } from './dimensions.ts'
import { levelMark, levelText } from './level-marks.ts'
import { type Segment, segmentsCross } from './segments.ts'
import { Sheet } from './sheet.ts'

const right: SheetPoint = [1, 0]
const up: SheetPoint = [0, -1]
const down: SheetPoint = [0, 1]

const chainOf = (changes: Partial<DimChainOptions>): DimChainOptions => ({
  origin: [100, 100],
  dir: right,
  side: down,
  ticks: [{ t: 0 }, { t: 10 }, { t: 40 }],
  offset: 8,
  scale: 50,
  h: 2,
  ...changes,
})

const draw = (changes: Partial<DimChainOptions>, prepare?: (sheet: Sheet) => void) => {
  const sheet = new Sheet(420, 297)
  prepare?.(sheet)
  const box = dimChain(sheet, chainOf(changes))
  return { sheet, box, labels: sheet.texts.map(({ text }) => text) }
}

/** The middle of a label along a chain to the right, and its baseline. */
const placeOf = (sheet: Sheet, label: string) => {
  const { box, h } = sheet.texts.find(({ text }) => text === label)!
  return [(box.x0 + box.x1) / 2 - 100, box.y0 + h]
}

describe('dimChain', () => {
  it('merges close ticks and writes real millimetres between them', () => {
    const { sheet, labels } = draw({
      ticks: [{ t: 21 }, { t: 0.03, from: -2 }, { t: 0, from: 3 }],
    })
    expect(labels).toEqual(['1 050'])
    // The dimension line, then an extension line and a slash for each tick, then nothing but the label.
    expect(sheet.parts).toHaveLength(6)
    expect(sheet.parts[0]).toContain('x1="98.5" y1="108" x2="122.5" y2="108"')
    expect(sheet.parts[1]).toContain('x1="100" y1="98.8" x2="100" y2="109.5"')
    expect(sheet.parts[2]).toContain('x1="99.29" y1="108.71" x2="100.71" y2="107.29"')
  })

  it('draws nothing between ticks that are all one', () => {
    const { sheet, box } = draw({ ticks: [{ t: 5 }, { t: 5.04 }] })
    expect(box).toBeNull()
    expect(sheet.mark()).toEqual({ parts: 0, texts: 0, occupied: 0 })
  })

  it('reads the same whichever way it was measured, its labels by the order of its ticks', () => {
    const ticks = [{ t: 0 }, { t: 10 }, { t: 40 }]
    const upward = draw({ dir: up, side: right, ticks, labels: ['низ', null] })
    const downward = draw({
      dir: down,
      side: right,
      ticks: ticks.map(({ t }) => ({ t: -t })),
      labels: [null, 'низ'],
    })
    expect(downward.sheet.parts).toEqual(upward.sheet.parts)
    expect(upward.labels).toEqual(['низ', '1 500'])
    expect(upward.sheet.parts.at(-1)).toContain('rotate(-90 ')
  })

  it('puts a label that is wider than its segment beside it, clear of the extension lines', () => {
    const ticks = [{ t: 0 }, { t: 2 }, { t: 3.6 }, { t: 30 }]
    const { sheet } = draw({ ticks, labels: ['1 050', '80'] })
    const [first, second] = sheet.texts.slice(1).map(({ box }) => box)
    expect(first!.x1).toBeLessThan(100 - 1)
    expect(second!.x0).toBeGreaterThan(103.6 + 1)
  })

  it('keeps figures on one line so far apart that they don’t read as one number', () => {
    // Something stands over the place beside the short stretch, as an outlet does.
    const ticks = [{ t: 0 }, { t: 12.5 }, { t: 13.75 }, { t: 50 }]
    const outlet = { x0: 113, y0: 105.7, x1: 115, y1: 107 }
    const { sheet } = draw({ ticks, scale: 40 }, (sheet) => sheet.occupy(outlet))
    expect(sheet.texts.map(({ text }) => text)).toEqual(['500', '1 450', '50'])
    const [long, , short] = sheet.texts.map(({ box }) => box)
    expect(short!.x0 - long!.x1).toBeGreaterThan(1.4)
  })

  it('puts no label beside a stretch that it doesn’t name', () => {
    const ticks = [{ t: 0 }, { t: 20 }, { t: 20.8 }, { t: 22 }, { t: 22.6 }, { t: 45 }]
    const { sheet } = draw({ ticks, labels: [null, 'а', 'бб', 'в'] })
    const [t, baseline] = placeOf(sheet, 'бб')
    expect(baseline).toBeGreaterThan(108)
    expect(t).toBeGreaterThan(20.8)
    expect(t).toBeLessThan(25)
  })

  it('never puts a figure that fits its own stretch over its neighbour', () => {
    const besideLine = { x0: 95, y0: 104, x1: 120, y1: 112 }
    const { sheet } = draw({ ticks: [{ t: 0 }, { t: 20 }, { t: 60 }] }, (sheet) =>
      sheet.occupy(besideLine),
    )
    const [t, baseline] = placeOf(sheet, '1 000')
    expect(t).toBeLessThan(20)
    expect(baseline).toBeLessThan(104)
  })

  it('gives the place beside the line to the longest of stretches that are too short', () => {
    const { sheet } = draw({ ticks: [0, 2, 4, 7, 12].map((t) => ({ t })) })
    const [t, baseline] = placeOf(sheet, '150')
    expect(t).toBeCloseTo(5.5)
    expect(baseline).toBeLessThan(112)
  })

  it('slides a figure away from one of another chain on its line', () => {
    const { sheet } = draw({ ticks: [{ t: 0 }, { t: 40 }], slide: true }, (sheet) =>
      sheet.text(116.5, 107.2, '750', { h: 2, anchor: 'end' }),
    )
    const [other, own] = sheet.texts.map(({ box }) => box)
    expect(own!.x0 - other!.x1).toBeGreaterThan(1.4)
  })

  it('leads to no label across the leader of another', () => {
    const ticks = [0, 9.2, 12.7, 13.8, 14.3, 28.3].map((t) => ({ t }))
    const { sheet } = draw({ ticks, slide: true }, (sheet) =>
      sheet.occupy({ x0: 95, y0: 95, x1: 135, y1: 107 }),
    )
    const leaders = sheet.parts.flatMap((part): Segment[] => {
      if (!part.includes('stroke-width="0.13"')) return []
      const [x1, y1, x2, y2] = [...part.matchAll(/ [xy]\d="([\d.]+)"/g)].map(([, at]) => Number(at))
      return [
        [
          [x1!, y1!],
          [x2!, y2!],
        ],
      ]
    })
    expect(leaders.length).toBeGreaterThan(1)
    for (const one of leaders)
      for (const other of leaders) expect(segmentsCross(one, other)).toBe(false)
  })

  it('tries another order before it leads to one figure through another', () => {
    // A row of outlets on a wall, between it and the two lines of the flat's size.
    const wall = { x0: 50, y0: 98, x1: 250, y1: 130 }
    const ticks = [0, 8, 14.67, 16.67, 18.67, 22.67, 34.67, 44].map((t) => ({ t, from: 2 }))
    const chain = { ticks, side: up, offset: 6.5, scale: 75, h: 2.5, precious: [wall] }
    const { sheet } = draw(chain, (sheet) => {
      sheet.occupy(wall)
      for (const y of [85, 78]) sheet.occupy({ x0: 50, y0: y - 0.6, x1: 250, y1: y + 0.6 })
    })
    // No line was broken for a figure.
    expect(sheet.elements()).toEqual(sheet.parts)
  })

  it('leads to no label through a text', () => {
    const { sheet } = draw({ ticks: [{ t: 0 }, { t: 40 }] }, (sheet) => {
      sheet.occupy({ x0: 50, y0: 105, x1: 200, y1: 112 })
      sheet.occupy({ x0: 50, y0: 112, x1: 200, y1: 150 })
      sheet.text(120, 102, 'шк', { anchor: 'middle' })
    })
    const [t] = placeOf(sheet, '2 000')
    expect(Math.abs(t! - 20)).toBeGreaterThan(2)
  })

  it.each([
    ['upright but for the noise of a wall’s direction', [1e-12, -1], 1.5],
    ['slanted', [Math.SQRT1_2, -Math.SQRT1_2], 0.9],
  ] as const)('takes the place of a label that is %s', (_, dir, steepness) => {
    const { sheet } = draw({ dir, side: right, ticks: [{ t: 0 }, { t: 40 }] })
    const { x0, y0, x1, y1 } = sheet.occupied[0]!
    expect((y1 - y0) / (x1 - x0)).toBeGreaterThan(steepness)
  })

  it.each([
    [[0.01, 1], '(-90 '],
    [[-0.01, 1], '(-90 '],
    [[0.05, 1], '(-92.8'],
    [[0.5, 0.9], '(60'],
  ] as const)('reads a chain along %j from below or from the left', (dir, rotation) => {
    const { sheet } = draw({ dir, side: right, ticks: [{ t: 0 }, { t: 40 }] })
    expect(sheet.parts.at(-1)).toContain(`rotate${rotation}`)
  })

  it('slides a label off what stands over the middle of its segment', () => {
    const blockMiddle = (sheet: Sheet) => sheet.occupy({ x0: 119.9, y0: 104, x1: 120, y1: 107 })
    const ticks = [{ t: 0 }, { t: 40 }]
    expect(placeOf(draw({ ticks, slide: true }, blockMiddle).sheet, '2 000')).toEqual([
      expect.closeTo(23.5),
      expect.closeTo(107.2),
    ])
    expect(placeOf(draw({ ticks }, blockMiddle).sheet, '2 000')).toEqual([
      expect.closeTo(20),
      expect.closeTo(110.9),
    ])
  })

  it('leads to a label that found no place beside the line', () => {
    const { sheet, box } = draw({ ticks: [{ t: 0 }, { t: 40 }] }, (sheet) =>
      sheet.occupy({ x0: 50, y0: 105, x1: 200, y1: 112 }),
    )
    const [t, baseline] = placeOf(sheet, '2 000')
    expect(t).toBeCloseTo(20)
    expect(baseline).toBeCloseTo(107.2 - 3.2)
    expect(sheet.parts.at(-2)).toContain('x1="120" y1="108" x2="120" y2="104.5"')
    expect(box!.y0).toBeCloseTo(102)
  })

  it('covers a line rather than a text when there is no room anywhere', () => {
    const { sheet } = draw({ ticks: [{ t: 0 }, { t: 40 }] }, (sheet) => {
      sheet.occupy({ x0: 0, y0: 0, x1: 420, y1: 297 })
      sheet.text(120, 107, 'стояк', { anchor: 'middle' })
    })
    expect(placeOf(sheet, '2 000')).toEqual([expect.closeTo(20), expect.closeTo(110.9)])
  })

  it('stands over its segment when all places are alike', () => {
    const { sheet } = draw({ ticks: [{ t: 0 }, { t: 40 }] }, (sheet) =>
      sheet.occupy({ x0: 0, y0: 0, x1: 420, y1: 297 }),
    )
    expect(placeOf(sheet, '2 000')).toEqual([expect.closeTo(20), expect.closeTo(107.2)])
    expect(sheet.parts).toHaveLength(6)
  })
})

describe('level marks', () => {
  it.each([
    [0, '±0,000'],
    [0.4, '±0,000'],
    [0.6, '+0,001'],
    [2700, '+2,700'],
    [-150, '−0,150'],
  ])('write %d mm as %s', (level, text) => {
    expect(levelText(level)).toBe(text)
  })

  it('take the place of their shelf, text and note', () => {
    const sheet = new Sheet(420, 297)
    const box = levelMark(sheet, 100, 50, 2700)
    expect(sheet.texts[0]!.box.x0).toBe(100.4)
    expect(sheet.texts[0]!.box.y0 + 2).toBeCloseTo(46.2)
    expect([box.x0, box.y0, box.y1]).toEqual([98.9, expect.closeTo(44.2), 50])

    const noted = levelMark(sheet, 200, 50, 0, { parens: true, toLeft: true, note: 'низ шкафа' })
    expect(sheet.texts.slice(1).map(({ text }) => text)).toEqual(['(±0,000)', 'низ шкафа'])
    expect([noted.x1, noted.y0]).toEqual([201.1, expect.closeTo(41)])
  })
})
