// Whatever a crew puts into its water cabinet, the front view, the connection scheme, the table beside them,
// the specification and the estimate count the same fittings.

import { describe, expect, it } from 'vitest'
import { CABINET_MATERIALS as M } from '../../design/cabinet/materials.ts'
import { techLinesForProject } from '../../drafts/project-lines.ts'
import type { MaterialDef } from '../../estimate/default-materials.ts'
import { SEGMENT_PRESETS } from '../../estimate/segment-presets.ts'
import { sum } from '../../room/lists.ts'
import type { PositionKey } from '../base/cabinet/cabinet-positions.ts'
import { drawCabinetSheet } from '../base/cabinet/cabinet-sheet.ts'
import { cabinetFlat, randomCabinet } from '../base/cabinet/test-cabinet-flats.ts'
import { materialTotals } from './spec/materials.ts'
import { specRows } from './spec/rows.ts'
import { TEST_FRAME } from './test-sheets.ts'

/** How the specification calls each fitting, and what it is bought as. */
const FITTINGS: readonly [key: PositionKey, name: RegExp, materials: readonly MaterialDef[]][] = [
  ['leak_valve', /^Кран шаровой с электроприводом/, [M.leakValve]],
  ['coarse_filter', /^Фильтр грубой/, [M.coarseFilter]],
  ['water_meter', /^Счётчик воды/, [M.waterMeter, M.waterMeterPulse]],
  ['pressure_reducer', /^Редуктор/, [M.pressureReducer, M.pressureReducerMembrane]],
  ['fine_filter', /^Фильтр тонкой/, [M.fineFilter]],
  ['cartridge_filter', /^Магистральный/, [M.cartridgeFilter, M.cartridgeFilterSteel]],
  ['pressure_gauge', /^Манометр/, [M.pressureGauge]],
  ['hammer_arrestor', /^Гаситель/, [M.hammerArrestor]],
]

/** What guards against leaks stands beside the cabinet, too: the front view doesn't show all of it. */
const LEAK_PARTS: readonly [
  keys: readonly PositionKey[],
  name: RegExp,
  materials: readonly MaterialDef[],
][] = [
  [['leak_controller'], /^Контроллер защиты/, [M.leakController, M.leakControllerWifi]],
  [['cabinet_sensor', 'wall_sensor'], /^Датчик протечки/, [M.leakSensor]],
  [['leak_ups'], /^ИБП контроллера/, [M.leakUps]],
]

/**
 * One seed fixes the cabinet, and the flat, the lines of the estimate, the rows of the
 * specification and the drawn sheet all come from it, so a difference between counts lies in how a
 * document counts and not in its input.
 */
function documentsOf(seed: number) {
  const waterCabinet = randomCabinet(seed)
  const { segment } = waterCabinet
  const { plan, rooms } = cabinetFlat(waterCabinet)
  const doc = { version: 1, waterCabinet } as const
  const { lines } = techLinesForProject(rooms, { segment, rooms: {} }, SEGMENT_PRESETS, doc)
  const totals = materialTotals(lines)
  const rows = specRows({ plan, rooms })
  return {
    ...drawCabinetSheet({ plan, rooms }, TEST_FRAME),
    // Quantities of every row whose name matches add up, so a fitting listed in several rows
    // counts in full. Rows without a position number add nothing.
    specified: (name: RegExp) =>
      sum(rows.map((row) => ('pos' in row && name.test(row.name) ? row.qty : 0))),
    // A fitting may be bought as one of several materials, so all its variants are added and one
    // that is absent from the totals counts as zero. Rounding gives a whole number to compare with
    // the counts of pieces.
    bought: (materials: readonly MaterialDef[]) =>
      Math.round(sum(materials.map(({ key }) => totals.get(key) ?? 0))),
  }
}

/**
 * One entry for each fitting with its count in five places. A fitting that the cabinet lacks has
 * to give zero in all of them, so absent fittings are checked too.
 */
function countsOf(seed: number) {
  const { sheet, layout, positions, specified, bought } = documentsOf(seed)
  // These two headings bound the scheme on the sheet. Both must be there word for word: without
  // one, reading its box throws and the test stops.
  const [schemeX, tableY] = ['СХЕМА ПОДКЛЮЧЕНИЙ', 'Наименование'].map(
    (title) => sheet.texts.find(({ text }) => text === title)!.box,
  )
  // A position number also stands in the table, so the same text counts only where it starts to
  // the right of the scheme heading's left edge and ends more than 2 above the table's heading.
  const onScheme = (pos: number) =>
    sheet.texts.filter(
      ({ text, box }) => text === String(pos) && box.x0 > schemeX!.x0 && box.y1 < tableY!.y0 - 2,
    ).length
  return FITTINGS.map(([key, name, materials]) => {
    const position = positions.find((position) => position.key === key)
    // The layout holds a part for each piece, while the table has one position with a quantity,
    // hence the length here and the quantity there.
    const parts = layout.parts.filter(({ spec }) => spec === key)
    // The scheme shows hammer arrestors on manifolds only.
    const unseen = parts.filter((part) => part.kind === 'hammer_arrestor' && !part.dims.onManifold)
    // Arrestors away from manifolds are added to the scheme's count: with one on a manifold and
    // one elsewhere, the scheme has one number, and 1 + 1 agrees with a table that says 2.
    // Quantities become numbers because the set in the tests would take "2" and 2 for different
    // values.
    return {
      key,
      table: Number(position?.qty ?? 0),
      front: parts.length,
      scheme: (position ? onScheme(position.pos) : 0) + unseen.length,
      specification: specified(name),
      estimate: bought(materials),
    }
  })
}

function leakCountsOf(seed: number) {
  const { positions, specified, bought } = documentsOf(seed)
  // Sensors in the cabinet and on walls are separate positions but share a name and a material, so
  // their quantities are added before comparing: 1 in the cabinet and 3 on walls must be 4 in the
  // other documents.
  return LEAK_PARTS.map(([keys, name, materials]) => ({
    keys,
    table: sum(positions.map(({ key, qty }) => (keys.includes(key) ? Number(qty) : 0))),
    specification: specified(name),
    estimate: bought(materials),
  }))
}

describe('the documents of a water cabinet', () => {
  it('count the same fittings', () => {
    // Seeds 0 to 39. The key is dropped first, since as a value it would always differ from the
    // counts; equal counts then leave a set of one, while 2, 2, 1, 2, 2 leave two values and keep
    // the entry.
    const differing = Array.from({ length: 40 }, (_, seed) =>
      countsOf(seed).filter(({ key: _, ...counts }) => new Set(Object.values(counts)).size > 1),
    )
    // Comparing with an empty list makes a failure print the fitting with its counts.
    expect(differing.flat()).toEqual([])
  })

  it('count the same sensors, with what closes the water at a leak', () => {
    const differing = Array.from({ length: 40 }, (_, seed) =>
      leakCountsOf(seed).filter(
        ({ keys: _, ...counts }) => new Set(Object.values(counts)).size > 1,
      ),
    )
    expect(differing.flat()).toEqual([])
  })
})
