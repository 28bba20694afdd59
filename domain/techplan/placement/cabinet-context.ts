// What the rooms of a flat tell each other about electrical points: the needs of the water cabinet, the
// lines that other rooms have, the doors that they share, where the panels hang. Worked out once for all
// rooms; a cache of it would outlive an edit.

import { type CabinetPower, cabinetPower } from '../../design/cabinet/power.ts'
import { cabinetLineAdds } from '../../design/cabinet/power-lines.ts'
import { type Doorway, flatDoorways } from '../../design/doorways.ts'
import { placedLines, roomLinesWithPlaced } from '../../design/placed-points.ts'
import { type DesignRoom, markedPlace } from '../../design/project-rooms.ts'
import { roomNormPoints } from '../../design/room-norms.ts'
import { defaultPanelPlace } from '../../design/wiring/panel-place.ts'
import type { SegmentPresets } from '../../estimate/segments.ts'
import type { ProjectSpec } from '../../records/finishes.ts'
import type { DedicatedLine } from '../../records/room.ts'
import type { ProjectTechPlan, TechPlanPlace } from '../../records/tech-plan.ts'

export interface FlatOptions {
  spec: ProjectSpec | null
  presets: SegmentPresets
  techPlan: ProjectTechPlan | null
}

export interface CabinetContext {
  rooms: readonly DesignRoom[]
  /** Null in a flat without plumbing. */
  power: CabinetPower | null
  /** The lines of each room by its norm, and those placed beyond it, by project-room id. */
  lines: ReadonlyMap<string, readonly DedicatedLine[]>
  /** By measured room. */
  doorways: ReadonlyMap<string, readonly Doorway[]>
  /** Where the electrical panels hang, marked or by rule. */
  panels: readonly TechPlanPlace[]
}

export function cabinetCtx(
  rooms: readonly DesignRoom[],
  { spec, presets, techPlan }: FlatOptions,
): CabinetContext {
  const linesOf = (projectRoom: DesignRoom): DedicatedLine[] =>
    roomLinesWithPlaced(
      roomNormPoints(projectRoom, spec, presets).lines,
      placedLines(projectRoom.room),
    )
  return {
    rooms,
    power: cabinetPower(rooms, spec, techPlan),
    doorways: flatDoorways(rooms),
    panels: [
      markedPlace(rooms, techPlan?.panel) ?? defaultPanelPlace(rooms),
      markedPlace(rooms, techPlan?.lowVoltagePanel),
    ].filter((place) => place !== null),
    lines: new Map(rooms.map((room) => [room.id, linesOf(room)])),
  }
}

/** The lines of the cabinet that this room has to get beyond those of its norm, placed or not. */
export function cabinetLinesFor(
  roomId: string,
  normLines: readonly DedicatedLine[],
  { power, lines }: CabinetContext,
): DedicatedLine[] {
  return cabinetLineAdds(power, new Map(lines).set(roomId, normLines)).get(roomId) ?? []
}
