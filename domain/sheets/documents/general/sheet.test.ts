/*
 * Draws the general data sheet and its legend, then reads the result back from the sheet's texts,
 * occupied boxes and raw drawing parts. Layout cases go through laidOut, which joins made-up
 * register entries with a plan of the bench flat and gives back the sheet and its `fits` flag. The
 * legend cases build rows on one shared sheet and measure each row by the parts it adds. The
 * splitting cases need no drawing and work on plain rows with given heights.
 */
import { describe, expect, it } from 'vitest'
import { flat } from '../../../../bench/flat.ts'
import { resolvePresets } from '../../../estimate/own-presets.ts'
import type { Segment } from '../../../records/segments.ts'
import { buildTechPlan, type TechPlan } from '../../../techplan/tech-plan.ts'
import { A3, FRAME, STAMP3 } from '../../base/frames.ts'
import { Sheet } from '../../base/sheet.ts'
import { legibilityFaults } from '../../base/test-legibility.ts'
import { TEST_FRAME, textsOf } from '../test-sheets.ts'
import { legendRows } from './legend.ts'
import { measureLegend, splitLegend } from './legend-table.ts'
import { type GeneralSheetInput, generalSheetLayout } from './sheet.ts'

const FULL_FRAME = {
  ...TEST_FRAME,
  projectName: 'Квартира на Садовой',
  segment: 'Комфорт',
  designation: 'Технический план — ЭОМ, СС, ВК',
}

/**
 * Plans differ by segment only; the flat and the presets stay the same.
 */
function planOf(segment: Segment): TechPlan {
  return buildTechPlan(flat, { segment, rooms: {} }, resolvePresets(null), null)
}

/**
 * `fields` is spread last, so a case can replace any input, even the generated register. The first
 * entry has no scale, so n sheets give n - 1 scales of 1:25.
 */
function laidOut(sheets: number, plan: TechPlan, fields: Partial<GeneralSheetInput> = {}) {
  return generalSheetLayout(
    {
      sheets: Array.from({ length: sheets }, (_, i) => ({
        key: `k${i}`,
        title: `Развёртки стен. Большая детская (лист ${i + 1} из ${sheets})`,
        scale: i === 0 ? '—' : '1:25',
      })),
      plan,
      areas: new Map(flat.map(({ id }) => [id, 12])),
      ceilingKinds: ['spot', 'chandelier', 'pendant', 'panel', 'track'],
      riserMedia: ['gas', 'water'],
      installation: true,
      ...fields,
    },
    FULL_FRAME,
  )
}

/** Legend and tables, besides the frame's own boxes. */
const STAMP_TOP = FRAME.y1 - STAMP3.height

describe('generalSheetLayout', () => {
  const many = Array.from({ length: 8 }, (_, i) => `Кабеля ${i} м на м² квартиры — проверьте`)

  it.each<[string, number, Segment, readonly string[]]>([
    ['a small set', 8, 'economy', []],
    ['the set of a large flat', 30, 'comfort', many.slice(0, 4)],
    ['40 sheets with many warnings', 40, 'elite', many],
  ])('fits the general data of %s', (_, sheets, segment, warnings) => {
    // The given warnings replace the plan's own, so their number is known in each case.
    const { sheet, fits } = laidOut(sheets, { ...planOf(segment), warnings })
    expect(fits).toBe(true)
    expect(legibilityFaults(sheet)).toEqual([])
    // Leaves out the first occupied box. Another box lies over the stamp when its right edge
    // passes 230 and its lower edge goes below the stamp's top.
    const overStamp = sheet.occupied.slice(1).filter(({ x1, y1 }) => x1 > 230 && y1 > STAMP_TOP)
    expect(overStamp).toEqual([])
    // Counting the scales shows that no register row was lost: 8 sheets must give 7.
    expect(textsOf(sheet).filter((text) => text === 'М 1:25')).toHaveLength(sheets - 1)
  })

  it('finds room for the sheets of sixty rooms', () => {
    const sheets = Array.from({ length: 74 }, (_, i) => {
      return { key: `k${i}`, title: 'Развёртки стен. Спальня', scale: '1:40' }
    })
    // The 0 has no effect, because `sheets` in the last argument replaces the generated list.
    const { sheet, fits } = laidOut(0, { ...planOf('elite'), warnings: many }, { sheets })
    expect(fits).toBe(true)
    expect(legibilityFaults(sheet)).toEqual([])
    expect(textsOf(sheet)).toContain('74')
  })

  it('leaves nothing out where nothing fits, and says so', () => {
    const warnings = Array.from({ length: 60 }, (_, i) => `Проверьте трассу ${i}`)
    const { sheet, fits } = laidOut(60, { ...planOf('elite'), warnings })
    expect(fits).toBe(false)
    // The last warning and a row of the last block must still be drawn, although they run over the
    // sheet.
    expect(textsOf(sheet)).toEqual(expect.arrayContaining(['Проверьте трассу 59.', 'Помещений']))
  })
})

describe('legendRows', () => {
  const sheet = new Sheet(A3.width, A3.height)
  const plan = planOf('elite')
  // Turns headings and symbols alike into strings, so the lengths checked below count headings
  // too.
  const labels = (...args: Parameters<typeof legendRows>) =>
    legendRows(...args).map((row) => ('section' in row ? row.section : row.label))

  it('explains what the flat has, and nothing else', () => {
    const bare = { ...plan, wiring: null, lowVoltage: null, plumbing: null }
    const panel = { ...plan.panel, voltageRelay: false, spd: false }
    expect(labels(sheet, { ...bare, panel }, [], ['water'])).toHaveLength(10 + 4 + 3 + 3)
    expect(labels(sheet, { ...bare, panel }, ['panel', 'spot'])).toEqual(
      expect.arrayContaining(['Освещение и групповая сеть (ГОСТ 21.614)']),
    )
    // Gas is passed first on purpose: the label must still name water first.
    const full = labels(sheet, plan, [], ['gas', 'water'], true)
    expect(full).toContain('Стояки на планах: В — вода, Г — газ (газовая служба)')
    const order = [
      'Кран шаровой',
      'Манометр',
      'Гаситель гидроудара',
      'Коллектор (гребёнка) с выходами',
    ]
    // The filter keeps the legend's own order, so this checks presence, sequence and that each
    // label occurs once.
    expect(full.filter((label) => order.includes(label))).toEqual(order)
  })

  it('draws every symbol inside its own row, where rows are lowest', () => {
    const rows = legendRows(
      sheet,
      plan,
      ['chandelier', 'pendant', 'panel', 'track'],
      ['water'],
      true,
    )
    // These figures equal the tightest legend density in sheet.ts and must follow it if it
    // changes, or the lowest rows go unchecked.
    const outside = measureLegend(rows, { row: 4, h: 1.6, pad: 1.2 }).flatMap(({ row, height }) => {
      if ('section' in row) return []
      // Notes how many parts the sheet has, so that the slice below holds only what this row
      // draws.
      const before = sheet.mark()
      row.draw(100, 100)
      const reach = Math.max(...sheet.parts.slice(before.parts).flatMap(levels)) - 100
      // A symbol is centred on its row, so it needs twice its reach: 2.2 takes 4.4, which fits a
      // row of 4.8 but not one of 4, even with the 0.3 allowed.
      return 2 * reach > height + 0.3 ? [`${row.label}: ${2 * reach} of ${height}`] : []
    })
    expect(outside).toEqual([])
  })
})

/** How low and high an element of a drawing around y = 100 reaches; the greater distance, below 100. */
function levels(part: string): number[] {
  // The space before the name keeps `y` from matching inside `cy`. A missing attribute reads as 0.
  const numberOf = (name: string) => Number(new RegExp(` ${name}="([\\d.]+)"`).exec(part)?.[1] ?? 0)
  const points = [...part.matchAll(/[\d.]+,([\d.]+)/g)].map(([, y]) => Number(y))
  // Pairs in path data may be relative steps such as 0.8,0; they are far below 50, while real
  // positions lie near 100.
  const ys = [
    ...points.filter((y) => y > 50),
    ...(part.startsWith('<line') ? [numberOf('y1'), numberOf('y2')] : []),
    ...(part.startsWith('<rect') ? [numberOf('y'), numberOf('y') + numberOf('height')] : []),
    ...(part.startsWith('<circle')
      ? [numberOf('cy') - numberOf('r'), numberOf('cy') + numberOf('r')]
      : []),
  ]
  // Mirrors heights above the middle to below it, so 97 becomes 103. The leading 100 gives a part
  // without coordinates a reach of 0.
  return [100, ...ys.map((y) => 100 + Math.abs(y - 100))]
}

describe('splitLegend', () => {
  const section = (name: string) => ({ section: name })
  // Draws nothing, because measuring and splitting use only the heights.
  const symbol = (label: string, h: number) => ({ label, h, draw: () => {} })
  const namesOf = (...rows: Parameters<typeof measureLegend>[0]) =>
    splitLegend(measureLegend(rows, { row: 5, h: 2, pad: 1 })).map((table) =>
      table.map(({ row }) => ('section' in row ? row.section : row.label)),
    )

  it('keeps a heading with its first symbol', () => {
    // Each section fills one column; the second heading must not stay behind at the foot of the
    // left one.
    const [left, right] = namesOf(section('А'), symbol('1', 20), section('Б'), symbol('2', 20))
    expect([left, right]).toEqual([
      ['А', '1'],
      ['Б', '2'],
    ])
  })

  it('says the heading again where a section goes on', () => {
    const symbols = ['1', '2', '3', '4'].map((name) => symbol(name, 10))
    // Index 1 is the right-hand table. The repeated heading loses its bracketed standard and gains
    // the word for continuation.
    expect(namesOf(section('Щит (ГОСТ 2.755)'), ...symbols)[1]).toEqual([
      'Щит — продолжение',
      '3',
      '4',
    ])
  })
})
