// The flat's plan as routes need it, worked out once for a list of rooms: records are never changed in
// place, so the same list has the same plan.

import { type ApartmentLayout, apartmentLayout } from '../room/layout.ts'
import type { DesignRoom } from './project-rooms.ts'
import { analysisOf } from './room-analysis.ts'

const layouts = new WeakMap<readonly DesignRoom[], ApartmentLayout | null>()

/** The plan of the rooms, in which they go by the ids of their measured rooms; null when none has a place. */
export function flatLayout(rooms: readonly DesignRoom[]): ApartmentLayout | null {
  const known = layouts.get(rooms)
  if (known !== undefined) return known

  const layout = layoutOf(rooms)
  layouts.set(rooms, layout)
  return layout
}

function layoutOf(rooms: readonly DesignRoom[]): ApartmentLayout | null {
  if (!rooms.some(({ room }) => room.placement)) return null

  const solved = new Map(rooms.map(({ room }) => [room.id, analysisOf(room).solved]))
  const layout = apartmentLayout(
    rooms.map(({ room }) => room),
    { solved },
  )
  return layout.placed.length > 0 ? layout : null
}
