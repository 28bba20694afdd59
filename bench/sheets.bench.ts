// Drawing the A3 sheets of a flat of ten rooms.

import { SEGMENT_PRESETS } from '../domain/estimate/segment-presets.ts'
import { planRoomElevations } from '../domain/sheets/base/elevations/room-pages.ts'
import { roomElevationSheet } from '../domain/sheets/base/elevations/room-sheets.ts'
import { sheetBuilders, techPlanSheets } from '../domain/sheets/documents/sheet-set.ts'
import { buildTechPlan } from '../domain/techplan/tech-plan.ts'
import { flat } from './flat.ts'
import type { Case } from './measure.ts'

/**
 * Draws the A3 sheets of the flat at three scopes: the wall elevations, the general data and the
 * complete set. The plan and the set are built once on loading, so their cost stays out of the
 * timings.
 */
const brigade = { name: 'Бригада Ивана Петрова' }
const project = { name: 'Квартира 5', address: 'г. Казань, ул. Садовая, д. 12, кв. 5' }
const date = '12.05.2026'
const info = { object: project.address, brigade: brigade.name, date, sheetNo: 1, sheets: 30 }

const plan = buildTechPlan(flat, { segment: 'elite', rooms: {} }, SEGMENT_PRESETS, null)
const set = { project, brigade, date, plan, rooms: flat }
/**
 * Takes the first builder, so the case of the general data depends on the order in which
 * `sheetBuilders` returns them.
 */
const [general] = sheetBuilders(set)
/**
 * Rendering one sheet by hand needs a register of them all, here with the same scale for each.
 */
const register = { sheets: sheetBuilders(set).map((sheet) => ({ ...sheet, scale: '1:50' })) }

export const cases: Case[] = [
  {
    name: 'all wall elevations of a 10-room flat',
    run: () =>
      flat.flatMap(({ room }) => {
        const plan = planRoomElevations(room)
        // A room without an elevation plan adds no sheets.
        return plan?.pages.map((_, i) => roomElevationSheet(plan, i, info).svg) ?? []
      }),
    goal: { ms: 100 },
  },
  {
    name: 'the general data of a 10-room flat',
    run: () => general?.render(set, info, register),
    goal: { ms: 10 },
  },
  {
    name: 'the whole set of sheets of a 10-room flat',
    run: () => techPlanSheets(set),
    goal: { ms: 1000 },
  },
]
