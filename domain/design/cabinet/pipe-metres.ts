// How many metres of water pipe lead from the cabinet to other rooms, along the walls and through the
// doors of the flat's plan. They are estimates for texts and prices, so they come in half metres.

import type { WallElement } from '../../records/room.ts'
import type { TechPlanPlace } from '../../records/tech-plan.ts'
import { outletsElevation } from '../../room/plumbing.ts'
import { DEFAULT_INLET_ELEVATION, PIPE_ROUTE, routeFrom } from '../../routes/routes.ts'
import { flatLayout } from '../flat-layout.ts'
import { type DesignRoom, findProjectRoom } from '../project-rooms.ts'

interface PipeTarget {
  entry: DesignRoom
  /** What the pipe feeds there; without it the pipe ends a little inside the room. */
  element?: WallElement | undefined
}

/** Inside a room to which no pipe could be traced further. */
const INSIDE_ROOM_MM = 1000

/** One for each target, in their order; null where the flat's plan does not tell. */
export function pipeMetres(
  rooms: readonly DesignRoom[],
  place: TechPlanPlace,
  targets: readonly PipeTarget[],
): (number | null)[] {
  const unknown = targets.map(() => null)
  const layout = flatLayout(rooms)
  const from = findProjectRoom(rooms, place.roomId)
  if (!layout || !from) return unknown

  const ends = targets.flatMap(({ entry, element }, i) =>
    element?.offset === undefined
      ? []
      : {
          id: String(i),
          roomId: entry.room.id,
          wallId: element.wallId,
          offset: element.offset,
          elevation:
            element.type === 'plumbing' ? outletsElevation(element) : DEFAULT_INLET_ELEVATION,
        },
  )
  const source = { ...place, id: 'cabinet', roomId: from.room.id }
  const route = routeFrom(layout, source, ends, PIPE_ROUTE)
  if (!route) return unknown

  return targets.map(({ entry }, i) => {
    const run = route.points.find((point) => point?.id === String(i))
    if (run) return halfMetres(run.length)

    const entryLength = route.roomEntry.get(entry.room.id)
    if (entryLength === undefined) return null
    return halfMetres(entryLength + route.sourceVertical + INSIDE_ROOM_MM)
  })
}

function halfMetres(mm: number): number {
  return Math.max(1, Math.round(Math.round(mm) / 500)) / 2
}
