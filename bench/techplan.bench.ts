// The technical plan of a finished flat of ten rooms.

import type { ProjectTechPlan } from '../domain/records/tech-plan.ts'
import { techPlanPlanRoutes } from '../domain/techplan/plan-routes.ts'
import { flat } from './flat.ts'
import type { Case } from './measure.ts'

const doc: ProjectTechPlan = {
  version: 1,
  panel: { roomId: flat[0]!.id, wallId: 'w3', offset: 1300 },
  waterInlet: { roomId: flat[6]!.id, wallId: 'w2', offset: 300 },
}

export const cases: Case[] = [
  {
    name: 'route power, low voltage and water to every point of a flat',
    // A new list each time, as after an edit.
    run: () => techPlanPlanRoutes([...flat], doc),
    goal: { ms: 8 },
  },
]
