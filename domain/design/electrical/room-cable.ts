// The cable of one room by the norm formulas, and the chases that it needs in the walls.
// Metres. Cable runs under the ceiling and drops down the wall to each post, so heights decide most.

import { sum } from '../../room/lists.ts'
import type { RoomRoute } from '../groups/group-room.ts'
import type { RoomGeom } from '../room-norms.ts'

/** Where the points of a room hang. */
export interface RoomPosts {
  /** From the ceiling down to each socket post. */
  socketDrops: readonly number[]
  switchDrops: readonly number[]
  /** Of low-voltage points, which only need chases. */
  lowVoltageDrops: readonly number[]
  /** Gangs. */
  sockets: number
  lights: number
  /** Dedicated lines. */
  lines: number
}

/** The part of the perimeter along which the sockets' cable runs. */
const PERIMETER_SHARE = 0.8
/** Left for connecting, at each post and for a whole run. */
const POST_SPARE_M = 0.3
const RUN_SPARE_M = 0.5
/** From a line's socket to its appliance. */
const APPLIANCE_M = 1.5
const LINE_SOCKET_HEIGHT_M = 0.6

/** The end of a drop that lies in the post's own box and is not chased. */
const SOCKET_BOX_M = 0.05
const SWITCH_BOX_M = 0.1
const CHASE_PER_GANG_M = 0.07

/** How far a point hangs below the ceiling; one typed above it hangs at it. */
export function dropTo(heightM: number, { heightM: ceilingM }: RoomGeom): number {
  return Math.max(0, ceilingM - heightM)
}

export function roomRoute(posts: RoomPosts, geom: RoomGeom, fromPanelM: number): RoomRoute {
  const line = fromPanelM + dropTo(LINE_SOCKET_HEIGHT_M, geom) + APPLIANCE_M + RUN_SPARE_M
  return {
    sockets: socketRun(posts, geom, fromPanelM),
    lights: lightRun(posts, geom, fromPanelM),
    lines: Array.from({ length: posts.lines }, () => line),
  }
}

/** One chain: down to each post and up again, but for the last one. */
function socketRun({ socketDrops }: RoomPosts, geom: RoomGeom, fromPanelM: number): number {
  const posts = socketDrops.length
  if (posts === 0) return 0

  const drops = sum(socketDrops)
  return (
    fromPanelM +
    PERIMETER_SHARE * geom.perimeterM +
    2 * drops -
    drops / posts +
    POST_SPARE_M * posts +
    RUN_SPARE_M
  )
}

/** Rooms share the way from the panel; switches without a light take no cable. */
function lightRun({ lights, switchDrops }: RoomPosts, geom: RoomGeom, fromPanelM: number): number {
  if (lights === 0) return 0

  const toEachLight = 0.5 * Math.sqrt(geom.areaM2)
  return (
    0.5 * fromPanelM + lights * toEachLight + sum(switchDrops.map((drop) => drop + POST_SPARE_M))
  )
}

export function roomChases(posts: RoomPosts, geom: RoomGeom): number {
  const below = (drops: readonly number[], box: number) =>
    sum(drops.map((drop) => Math.max(0, drop - box)))
  return (
    below(posts.socketDrops, SOCKET_BOX_M) +
    CHASE_PER_GANG_M * posts.sockets +
    below(posts.switchDrops, SWITCH_BOX_M) +
    posts.lines * dropTo(LINE_SOCKET_HEIGHT_M, geom) +
    below(posts.lowVoltageDrops, SOCKET_BOX_M)
  )
}
