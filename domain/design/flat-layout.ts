// The flat's plan on which cables and pipes are routed and drawn, with rooms square that are so but for
// the tape measure. Worked out once for a list of rooms. Records are never changed in place, but lists
// may be: the same rooms in the same order have the same plan.

import type { Room } from '../records/room.ts'
import { analysisOf } from '../room/analysis.ts'
import { type ApartmentLayout, apartmentLayout } from '../room/layout.ts'
import { squaredLayout } from '../routes/squared-layout.ts'
import type { DesignRoom } from './project-rooms.ts'

interface KnownLayout {
  rooms: readonly Room[]
  layout: ApartmentLayout | null
}

const layouts = new WeakMap<readonly DesignRoom[], KnownLayout>()

/** The plan of the rooms, in which they go by the ids of their measured rooms; null when none has a place. */
export function flatLayout(projectRooms: readonly DesignRoom[]): ApartmentLayout | null {
  const rooms = projectRooms.map(({ room }) => room)
  const known = layouts.get(projectRooms)
  const isSame =
    known?.rooms.length === rooms.length && rooms.every((room, i) => room === known.rooms[i])
  if (known && isSame) return known.layout

  const layout = layoutOf(rooms)
  layouts.set(projectRooms, { rooms, layout })
  return layout
}

function layoutOf(rooms: readonly Room[]): ApartmentLayout | null {
  if (!rooms.some(({ placement }) => placement)) return null

  const solved = new Map(rooms.map((room) => [room.id, analysisOf(room).solved]))
  const layout = apartmentLayout(rooms, { solved })
  return layout.placed.length > 0 ? squaredLayout(layout) : null
}
