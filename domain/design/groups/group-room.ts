// What circuit groups are made from: the electrical points of each room and the cable they take.

import type { DedicatedLine } from '../../records/room.ts'

/** Sockets of different zones never share a group. */
export type SocketZone = 'kitchen' | 'wet' | 'rest'

/** The electrical points of one room. */
export interface GroupRoom {
  /** Project-room id. */
  roomId: string
  name: string
  zone: SocketZone
  /** Gangs. */
  sockets: number
  /** The placed plain sockets; empty when `sockets` is only a count. */
  socketElements: readonly { id: string; gang: number }[]
  /** Points of light, placed or not. */
  lights: number
  /** Ids of the placed wall lights. */
  lightElements: readonly string[]
  ceilingElements?: readonly { id: string; watts: number }[]
  switchElements: readonly string[]
  /** One entry for each line; a kind may repeat. */
  lines: readonly DedicatedLine[]
  lineElements: readonly { id: string; line: DedicatedLine }[]
  route: RoomRoute
  fromPanelM: number
}

/** Cable metres of a room by the norm formulas. */
export interface RoomRoute {
  /** Of all its sockets. */
  sockets: number
  /** Of all its lights. */
  lights: number
  /** Of each of its dedicated lines. */
  lines: readonly number[]
}

/** What groups need of the LED plan. */
export interface LedDrivers {
  drivers: readonly { roomId: string; watts: number }[]
}
