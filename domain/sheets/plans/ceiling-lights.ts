// Where the ceiling lights and junction boxes of a room stand on the plan of its block.

import type { JunctionBox } from '../../design/wiring/wiring.ts'
import type { CeilingLight } from '../../records/room.ts'
import { ceilingLights, TRACK_DEFAULT_LENGTH, trackHeads } from '../../room/ceiling.ts'
import { add, clamp, rad, scale, type Vec2, wallPoint } from '../../room/geometry.ts'
import type { BlockRoom } from './block.ts'

export interface SheetLight {
  light: CeilingLight
  /** Project-room id. */
  roomId: string
  /** The light, or where a track begins and is fed. */
  at: Vec2
  /** A track's far end; null for all other lights. */
  end: Vec2 | null
  /** A track's heads from its start; empty for all other lights. */
  heads: readonly Vec2[]
}

/** Without lights of a wall that the room lacks. */
export function sheetLights({ id: roomId, room, placed }: BlockRoom): SheetLight[] {
  return ceilingLights(room).flatMap((light): SheetLight[] => {
    const wall = placed.walls.find(({ wallId }) => wallId === light.wallId)
    if (!wall) return []

    const at = wallPoint(wall, light.offset, light.distance)
    if (light.kind !== 'track') return [{ light, roomId, at, end: null, heads: [] }]

    const angle = rad(light.angleDeg ?? 0)
    const dir = add(scale(wall.dir, Math.cos(angle)), scale(wall.normal, Math.sin(angle)))
    const alongTrack = (share: number): Vec2 =>
      add(at, scale(dir, share * (light.length ?? TRACK_DEFAULT_LENGTH)))
    const count = trackHeads(light)
    const heads = Array.from({ length: count }, (_, i) => alongTrack((i + 0.5) / count))
    return [{ light, roomId, at, end: alongTrack(1), heads }]
  })
}

/** How far junction boxes stand off their wall on the sheet: over a switch, and in a corridor. */
export const BOX_DEPTH = 5.2
export const BRANCH_BOX_DEPTH = 1.7

/** Where the box is drawn at 1:`sheetScale`; null when the room lacks its wall. */
export function boxPoint(
  { placed }: BlockRoom,
  box: Pick<JunctionBox, 'wallId' | 'offset' | 'branch'>,
  sheetScale: number,
): Vec2 | null {
  const wall = placed.walls.find(({ wallId }) => wallId === box.wallId)
  if (!wall) return null

  const depth = box.branch ? BRANCH_BOX_DEPTH : BOX_DEPTH
  return wallPoint(wall, clamp(box.offset, 0, wall.length), depth * sheetScale)
}
