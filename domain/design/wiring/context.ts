// What stands where in a flat that is being wired: its rooms and points on the plan, the panels, and
// the doors between them. Made once for a call, then only read. Millimetres.

import type { ProjectTechPlan, TechPlanPlace } from '../../records/tech-plan.ts'
import { type Vec2, wallPoint } from '../../room/geometry.ts'
import type { ApartmentLayout } from '../../room/layout.ts'
import type { OrthoNetwork } from '../../routes/lane-network.ts'
import type { PathsFrom } from '../../routes/lane-paths.ts'
import { DEFAULT_PANEL_ELEVATION } from '../../routes/routes.ts'
import type { Doorway } from '../doorways.ts'
import type { CircuitGroup } from '../groups/circuit-group.ts'
import { type DesignRoom, markedPlace } from '../project-rooms.ts'
import { flatWaysIn } from '../ways-in.ts'
import { defaultPanelPlace } from './panel-place.ts'
import {
  ceilingAt,
  hungOn,
  pointsOf,
  type WiringPoint,
  type WiringRoom,
  wallOf,
  wiringRooms,
} from './points.ts'
import type { LaidCables } from './run-builder.ts'
import { roomsTowardPanel } from './toward-panel.ts'
import { PANEL_NODE } from './wiring.ts'

export interface WiringContext {
  layout: ApartmentLayout
  /** By the project's ids of the rooms, in project order. */
  rooms: ReadonlyMap<string, WiringRoom>
  /** The same rooms by the ids of the measured ones. */
  placedRooms: ReadonlyMap<string, WiringRoom>
  /** By id: what stands on walls and ceilings, room after room. */
  points: ReadonlyMap<string, WiringPoint>
  panel: PanelNode
  /** Nobody marked the panel: it stands at its usual place. */
  panelAssumed: boolean
  /** Null when it stands in no room of the plan. */
  lowVoltagePanel: PanelNode | null
  /** The door by which people come into each room, by the measured one's id. */
  waysIn: ReadonlyMap<string, Doorway>
  /** The next room on the way to the panel's, by the ids of the measured ones. */
  towardPanel: ReadonlyMap<string, string>
}

/** The same while cables are being laid. */
export interface Routing extends WiringContext {
  network: OrthoNetwork
  /** Trunks from the power panel, for which every group asks. */
  fromPanel: PathsFrom
  laid: LaidCables
}

export interface PanelNode {
  id: string
  roomId: string
  wallId: string
  offset: number
  at: Vec2
  /** How far its cables climb to the ceiling. */
  rise: number
}

/** One room's share of a group. */
export interface RoomPart {
  pr: string
  ids: string[]
}

/** No stored id begins with this character. */
const LOW_VOLTAGE_NODE = '\0lv-panel'

/** Null when the power panel stands in no room of the plan. */
export function wiringContext(
  projectRooms: readonly DesignRoom[],
  doc: ProjectTechPlan | null,
  layout: ApartmentLayout,
): WiringContext | null {
  const list = wiringRooms(projectRooms, layout)
  const rooms = new Map(list.map((room) => [room.pr, room]))
  const placedRooms = new Map(list.map((room) => [room.roomId, room]))
  const panelAt = (id: string, place: TechPlanPlace): PanelNode | null => {
    const room = rooms.get(place.roomId)
    return room ? panelNode(id, room, place) : null
  }

  const marked = markedPlace(projectRooms, doc?.panel)
  const place = marked ?? defaultPanelPlace(projectRooms)
  const panel = place && panelAt(PANEL_NODE, place)
  if (!panel) return null

  return {
    layout,
    rooms,
    placedRooms,
    points: new Map(list.flatMap(pointsOf).map((point) => [point.id, point])),
    panel,
    panelAssumed: marked === null,
    lowVoltagePanel: panelAt(
      LOW_VOLTAGE_NODE,
      markedPlace(projectRooms, doc?.lowVoltagePanel) ?? place,
    ),
    waysIn: flatWaysIn(projectRooms),
    towardPanel: roomsTowardPanel(layout.doors, panel.roomId),
  }
}

/** Null when its wall is not on the plan. */
function panelNode(id: string, room: WiringRoom, place: TechPlanPlace): PanelNode | null {
  const { wallId, elevation = DEFAULT_PANEL_ELEVATION } = place
  const wall = wallOf(room, wallId)
  if (!wall) return null

  const offset = hungOn(wall, place.offset)
  const at = wallPoint(wall, offset)
  const rise = Math.max(0, ceilingAt(room.room, wallId) - elevation)
  return { id, roomId: room.roomId, wallId, offset, at, rise }
}

/**
 * The rooms that can be wired for a group: every item there is a point that stands somewhere. Where
 * some are only known by number, the norm formulas count the whole room.
 */
export function roomParts({ rooms, points }: WiringContext, group: CircuitGroup): RoomPart[] {
  return group.roomIds.flatMap((pr): RoomPart[] => {
    const items = group.items.filter(({ roomId }) => roomId === pr)
    const ids = items.flatMap(({ elementId }) =>
      elementId !== null && points.get(elementId)?.pr === pr ? [elementId] : [],
    )
    return rooms.has(pr) && ids.length > 0 && ids.length === items.length ? [{ pr, ids }] : []
  })
}
