// What routes run between, and what they are in plan. Millimetres.

import type { Vec2 } from '../room/geometry.ts'

/** A point to be joined: a socket, a light, the panel. */
export interface RoutePoint {
  id: string
  roomId: string
  /** The wall it stands on; for a ceiling point the one it is measured from. */
  wallId: string
  offset: number
  /** Into the room. */
  distance?: number
  /** Above the floor. */
  elevation?: number
  ceiling?: boolean
}

/** The run in plan. */
export interface PlanRoute {
  planLength: number
  /** From the source to where the run enters the target's room. */
  entryLength: number
  path: Vec2[]
  /** Rooms passed, in order. */
  roomIds: string[]
}

/** Runs in plan from one source. */
export interface PlanRoutes {
  source: Vec2
  /** One for each target; null where none leads there. */
  points: (PlanRoute | null)[]
  /** By room id: how far the runs go before they first reach the room. */
  roomEntry: Map<string, number>
}
