// The sockets that a water cabinet needs: of the leak protection's controller, and of the gas alarm.
// Each has an id that stays the same, by which a socket placed for it is known again.

import type { WallElement } from '../../records/room.ts'
import { type DesignRoom, findProjectRoom } from '../project-rooms.ts'
import { normPointId } from '../stable-ids.ts'

/** A place on a wall, in millimetres from its start. */
export interface WallSpot {
  wallId: string
  offset: number
}

export interface CabinetSocket {
  kind: 'leak_controller' | 'gas_alarm'
  /** The project's id of the room. */
  roomId: string
  id: string
  /** What it belongs beside. */
  anchor: WallSpot | null
  /** What it must keep away from. */
  avoid: readonly WallSpot[]
  /** For the crew, in Russian. */
  reason: string
}

/** A usual socket so near to the cabinet serves its controller. */
const CONTROLLER_SOCKET_REACH_MM = 1500

interface SocketNeeds {
  controllerSocket: CabinetSocket | null
  gasAlarmSocket: CabinetSocket | null
}

export function controllerSocketId(roomId: string): string {
  return normPointId(`${roomId}|cabinet|leak-controller-socket`)
}

export function gasAlarmSocketId(roomId: string): string {
  return normPointId(`${roomId}|cabinet|gas-alarm-socket`)
}

/** Those that the cabinet needs, on the walls or not yet. */
export function cabinetSockets(power: SocketNeeds | null): CabinetSocket[] {
  return [power?.controllerSocket, power?.gasAlarmSocket].filter((socket) => socket != null)
}

/** Whether the socket, or one that serves as well, is on the walls. */
export function cabinetSocketPlaced(
  { id, kind, roomId, anchor }: CabinetSocket,
  rooms: readonly DesignRoom[],
): boolean {
  if (rooms.some(({ room }) => room.elements?.some((element) => element.id === id))) return true
  if (kind !== 'leak_controller' || !anchor) return false

  const serves = ({ type, dedicatedLine, wallId, offset = 0 }: WallElement) =>
    type === 'socket' &&
    !dedicatedLine &&
    wallId === anchor.wallId &&
    Math.abs(offset - anchor.offset) <= CONTROLLER_SOCKET_REACH_MM
  return findProjectRoom(rooms, roomId)?.room.elements?.some(serves) ?? false
}

/** Also true when no controller needs a socket. */
export function controllerSocketPlaced(
  power: SocketNeeds | null,
  rooms: readonly DesignRoom[],
): boolean {
  return !power?.controllerSocket || cabinetSocketPlaced(power.controllerSocket, rooms)
}
