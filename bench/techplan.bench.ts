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
    // New records each time: nothing worked out before serves them.
    run: () =>
      techPlanPlanRoutes(
        flat.map((projectRoom) => ({ ...projectRoom, room: { ...projectRoom.room } })),
        doc,
      ),
    goal: { ms: 8 },
  },
]
