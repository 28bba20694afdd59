// The cables of a flat as they run over its plan: what the electrical plan counts and sheets draw.
// `roomId` is always the project's id of a room. Plan points and heights are whole millimetres.

import type { Vec2 } from '../../room/geometry.ts'

/** The node id of the power panel; other nodes carry the ids of their elements, lights or boxes. */
export const PANEL_NODE = 'panel'

/** How far below the ceiling a junction box hangs. */
export const BOX_BELOW_CEILING_MM = 200

/** Cable left at each end of every routed piece for its connection. */
export const WIRE_END_M = 0.5

export interface Wiring {
  /** In the order in which they are connected. */
  boxes: JunctionBox[]
  runs: WiringRun[]
  /** Nobody marked the panel: it stands at its usual place. */
  panelAssumed: boolean
  /** Routed metres by group key, wire ends included; rooms that are not routed add nothing. */
  cableByGroupM: Record<string, number>
}

/**
 * trunk: from where a cable starts to where it enters the room it is meant for.
 * room: inside that room, or all of a cable that stays in one room.
 * drop: down a wall from the ceiling, and back up where the cable goes on.
 */
export type WiringRole = 'trunk' | 'room' | 'drop'

export interface WiringRun {
  /** Null for low voltage. */
  groupKey: string | null
  kind: 'power' | 'lowvoltage'
  /** Null for low voltage. */
  sectionMm2: number | null
  role: WiringRole
  /** The room of the point to which the cable leads. */
  roomId: string
  /** Low-voltage runs say "panel" too, wherever their own panel stands. */
  from: string
  /** An element, a ceiling light, a box, or the "sw:" of a switch that a room still lacks. */
  to: string
  /** A drop has one point. */
  path: Vec2[]
  lengthM: number
}

/** A box over a room's entry switch, from which the room's lights and switches are fed. */
export interface JunctionBox {
  id: string
  roomId: string
  wallId: string
  offset: number
  /** Above the floor. */
  elevation: number
  at: Vec2
  groupKey: string
  kind: 'light'
  /** The group's switches and lights in the room. */
  pointIds: string[]
  /** Only feeds the boxes of other rooms, from the wall of a corridor or hall. */
  branch?: true
}
