// The electrical plan of a furnished flat of ten rooms: its points, circuits, panel and cable.

import { electricalPlan } from '../domain/design/electrical/plan.ts'
import { resolvePresets } from '../domain/estimate/own-presets.ts'
import { flat } from './flat.ts'
import type { Case } from './measure.ts'

const presets = resolvePresets(null)

/** New records, as an edit leaves them: what was worked out for the last ones serves them no more. */
function edited({ onPlan }: { onPlan: boolean }) {
  return flat.map((projectRoom) => {
    const { placement, ...room } = projectRoom.room
    return { ...projectRoom, room: onPlan && placement ? { ...room, placement } : room }
  })
}

/** The flat as a tape measures it: each wall up to 6 mm off, so that no room is quite square. */
function handMeasured() {
  return edited({ onPlan: true }).map(({ room, ...projectRoom }, i) => {
    const walls = room.walls.map(({ length = 0, ...wall }, j) => ({
      ...wall,
      length: length + ((7 * i + 5 * j) % 13) - 6,
    }))
    return { ...projectRoom, room: { ...room, walls } }
  })
}

export const cases: Case[] = [
  {
    name: 'plan the electricity of a flat of ten rooms and route its cables',
    run: () => electricalPlan(edited({ onPlan: true }), null, presets, null),
    goal: { ms: 60 },
  },
  {
    name: 'the same when no wall is quite as long as the one across',
    run: () => electricalPlan(handMeasured(), null, presets, null),
    goal: { ms: 60 },
  },
  {
    name: 'the same for rooms without a place on the flat’s plan, where nothing is routed',
    run: () => electricalPlan(edited({ onPlan: false }), null, presets, null),
    goal: { ms: 3 },
  },
]
