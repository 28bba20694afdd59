// The plan sheets of a finished flat of ten rooms.

import { resolvePresets } from '../domain/estimate/own-presets.ts'
import type { ProjectTechPlan } from '../domain/records/tech-plan.ts'
import {
  groupsLightPlanSheet,
  groupsPowerPlanSheet,
} from '../domain/sheets/plans/groups/group-sheet.ts'
import { lightingPlanSheet } from '../domain/sheets/plans/lighting/lighting-sheet.ts'
import { lowVoltagePlanSheet } from '../domain/sheets/plans/low-voltage.ts'
import { plumbingPlanSheet } from '../domain/sheets/plans/plumbing/plumbing-sheet.ts'
import { socketPlanSheet } from '../domain/sheets/plans/sockets.ts'
import { buildTechPlan } from '../domain/techplan/tech-plan.ts'
import { flat } from './flat.ts'
import type { Case } from './measure.ts'

/**
 * Draws six plan sheets of the same flat, each as a case of its own. The records, the technical
 * plan and the frame are prepared once on loading, so the timings cover the drawing alone. The
 * panel stands in the hall and the water inlet in the toilet, both found by their index in `flat`.
 */
const doc: ProjectTechPlan = {
  version: 1,
  panel: { roomId: flat[0]!.id, wallId: 'w3', offset: 1300 },
  waterInlet: { roomId: flat[6]!.id, wallId: 'w2', offset: 300 },
}
/**
 * Needs `doc` first, since the places of the panel and the inlet go into the plan that five of the
 * sheets share.
 */
const plan = buildTechPlan(flat, null, resolvePresets(null), doc)
const frame = { object: 'Квартира', brigade: 'Бригада', date: '12.05.2026', sheetNo: 2, sheets: 9 }

export const cases: Case[] = [
  {
    name: 'draw the sockets of a flat',
    // The only sheet drawn from the rooms without `plan`.
    run: () => socketPlanSheet(flat, frame),
    goal: { ms: 30 },
  },
  {
    name: 'draw the lights of a flat',
    run: () => lightingPlanSheet(flat, plan, frame),
    goal: { ms: 30 },
  },
  {
    name: 'draw the light groups of a flat, with their cables',
    // The two sheets with cables may take five times as long as the others.
    run: () => groupsLightPlanSheet(flat, plan, frame),
    goal: { ms: 150 },
  },
  {
    name: 'draw the power groups of a flat, with their cables',
    run: () => groupsPowerPlanSheet(flat, plan, frame),
    goal: { ms: 150 },
  },
  {
    name: 'draw the low voltage of a flat',
    run: () => lowVoltagePlanSheet(flat, plan, frame),
    goal: { ms: 30 },
  },
  {
    name: 'draw the water outlets of a flat',
    run: () => plumbingPlanSheet(flat, plan, frame),
    goal: { ms: 30 },
  },
]
