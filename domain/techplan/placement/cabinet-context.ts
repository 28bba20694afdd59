// What the rooms of a flat tell each other about electrical points: the needs of the water cabinet, and
// the norm of each room. Worked out once for all rooms; a cache of it would outlive an edit.

import { type CabinetPower, cabinetPower } from '../../design/cabinet/power.ts'
import { cabinetLineAdds } from '../../design/cabinet/power-lines.ts'
import { placedLines, roomLinesWithPlaced } from '../../design/placed-points.ts'
import type { DesignRoom } from '../../design/project-rooms.ts'
import { type RoomNormPoints, roomNormPoints } from '../../design/room-norms.ts'
import type { SegmentPresets } from '../../estimate/segments.ts'
import type { ProjectSpec } from '../../records/finishes.ts'
import type { DedicatedLine } from '../../records/room.ts'
import type { ProjectTechPlan } from '../../records/tech-plan.ts'
import { flatDoorways } from './doorways.ts'
import type { PlacerDoor } from './obstacles.ts'

export interface FlatOptions {
  spec: ProjectSpec | null
  presets: SegmentPresets
  techPlan: ProjectTechPlan | null
}

export interface CabinetContext {
  rooms: readonly DesignRoom[]
  /** Null in a flat without plumbing. */
  power: CabinetPower | null
  /** By project-room id. */
  norms: ReadonlyMap<string, RoomNormPoints>
  /** The norm's lines and those that are placed beyond it, by project-room id. */
  withPlaced: ReadonlyMap<string, readonly DedicatedLine[]>
  /** By measured room. */
  doorways: ReadonlyMap<string, readonly PlacerDoor[]>
}

export function cabinetCtx(
  rooms: readonly DesignRoom[],
  { spec, presets, techPlan }: FlatOptions,
): CabinetContext {
  const norms = new Map(rooms.map((room) => [room.id, roomNormPoints(room, spec, presets)]))
  return {
    rooms,
    power: cabinetPower(rooms, spec, techPlan),
    doorways: flatDoorways(rooms),
    norms,
    withPlaced: new Map(
      rooms.map(({ id, room }) => [
        id,
        roomLinesWithPlaced(norms.get(id)!.lines, placedLines(room)),
      ]),
    ),
  }
}

/** The lines of the cabinet that this room has to get beyond its norm. */
export function cabinetLinesFor(roomId: string, context: CabinetContext): DedicatedLine[] {
  const { power, norms, withPlaced } = context
  const lines = new Map(withPlaced).set(roomId, norms.get(roomId)?.lines ?? [])
  return cabinetLineAdds(power, lines).get(roomId) ?? []
}
