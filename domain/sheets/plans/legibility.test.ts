// Over many flats, no text of a plan sheet lies on another, under a line or outside the frame, and no two
// figures read as one.

import { describe, expect, it } from 'vitest'
import { SAMPLE_FLATS } from '../../../scripts/sample-flats.ts'
import { randomFlat } from '../../design/wiring/test-flats.ts'
import { resolvePresets } from '../../estimate/own-presets.ts'
import type { CeilingLight, Room } from '../../records/room.ts'
import { buildTechPlan, type TechPlan } from '../../techplan/tech-plan.ts'
import type { SheetFrame } from '../base/frames.ts'
import { joinedFigures, legibilityFaults, struckTexts } from '../base/test-legibility.ts'
import type { SheetRoom } from './flat-blocks.ts'
import { lightingPlanSheet } from './lighting/lighting-sheet.ts'
import { lowVoltagePlanSheet } from './low-voltage.ts'
import type { PlanSheetResult } from './plan-sheet.ts'
import { plumbingPlanSheet } from './plumbing/plumbing-sheet.ts'
import { socketPlanSheet } from './sockets.ts'

const frame = { object: 'Квартира', brigade: 'Бригада', date: '12.05.2026', sheetNo: 2, sheets: 9 }
const presets = resolvePresets(null)

type Draw = (rooms: readonly SheetRoom[], plan: TechPlan, frame: SheetFrame) => PlanSheetResult
const SHEETS: readonly (readonly [string, Draw])[] = [
  ['sockets', (rooms, _, frame) => socketPlanSheet(rooms, frame)],
  ['lights', lightingPlanSheet],
  ['low voltage', lowVoltagePlanSheet],
  ['water outlets', plumbingPlanSheet],
]

describe.each(SHEETS)('the sheet of %s can be read', (_, draw) => {
  it.each(SAMPLE_FLATS)('of flat $name', ({ rooms, doc }) => {
    const plan = buildTechPlan(rooms, null, presets, doc)
    expect(faultsOf(draw(rooms, plan, frame))).toEqual([])
  })

  it('of many others', () => {
    const faults = Array.from({ length: 40 }, (_, seed) => {
      const rooms = randomFlat(seed).rooms.map(({ id, room }) => ({
        id,
        room: withRows(room, seed),
      }))
      const plan = buildTechPlan(rooms, null, presets, null)
      return faultsOf(draw(rooms, plan, frame)).map((fault) => `${seed}: ${fault}`)
    })
    expect(faults.flat()).toEqual([])
  })
})

function faultsOf({ sheet }: PlanSheetResult): string[] {
  return [...legibilityFaults(sheet), ...struckTexts(sheet), ...joinedFigures(sheet)]
}

/** The room with its lights in rows, as a crew hangs them. */
function withRows(room: Room, seed: number): Room {
  const [width = 0, depth = 0] = room.walls.map(({ length }) => length)
  const columns = 1 + (seed % 3)
  const rows = depth > 2500 ? 2 : 1
  const ceiling = Array.from({ length: columns * rows }, (_, i): CeilingLight => {
    const offset = Math.round((width * ((i % columns) + 0.5)) / columns)
    const distance = Math.round((0.6 * depth * (Math.floor(i / columns) + 0.5)) / rows)
    return { id: `${room.id}-spot${i}`, kind: 'spot', wallId: 'w0', offset, distance }
  })
  return { ...room, ceiling }
}
