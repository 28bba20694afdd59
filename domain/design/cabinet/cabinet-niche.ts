// The stretch of wall that a cabinet over a toilet's installation takes. Millimetres along the wall from
// its start; points of electricity and water keep clear of it.

import { analysisOf } from '../../room/analysis.ts'
import { clamp } from '../../room/geometry.ts'
import type { PlumbingScheme } from '../plumbing/scheme.ts'
import { type DesignRoom, findProjectRoom } from '../project-rooms.ts'
import { cabinetLayout } from './cabinet-layout.ts'
import { overInstallationBox } from './installation-box.ts'

export interface CabinetNiche {
  /** The project's id of the room. */
  roomId: string
  wallId: string
  /** The middle of the toilet and of the cabinet above it. */
  axis: number
  u0: number
  u1: number
  /** Above the floor. */
  bottomMm: number
  /** Into the room. */
  depthMm: number
}

/** Null for a cabinet on the floor, and while its place is not known. */
export function cabinetNiche(
  rooms: readonly DesignRoom[],
  scheme: PlumbingScheme,
): CabinetNiche | null {
  const { mount, place, cabinet, space, rowsVariant } = scheme.inlet
  if (mount !== 'over_installation' || !place) return null

  const entry = findProjectRoom(rooms, place.roomId)
  const wall =
    entry && analysisOf(entry.room).solved.walls.find((one) => one.wallId === place.wallId)
  if (!wall) return null

  const layout = cabinetLayout(cabinet, scheme, { mount, space, rowsVariant })
  const { wallToWall, widthMm, depthMm } = overInstallationBox(layout, space)
  const edge = (side: 1 | -1) => clamp(place.offset + (side * widthMm) / 2, 0, wall.length)
  return {
    roomId: entry.id,
    wallId: place.wallId,
    axis: place.offset,
    u0: wallToWall ? 0 : edge(-1),
    u1: wallToWall ? wall.length : edge(1),
    bottomMm: space?.bottomMm ?? place.elevation ?? 0,
    depthMm,
  }
}
