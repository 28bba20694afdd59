// The sockets and lines that a flat's water cabinet needs in a room, near the cabinet or the heater that
// they feed but clear of the wet niche. They stand beyond the sockets of the norm. Millimetres.

import type { CabinetSocket, WallSpot } from '../../design/cabinet/power-sockets.ts'
import { wallPoint } from '../../room/geometry.ts'
import { FALLBACK_WALL_HEIGHT } from '../../room/kinds.ts'
import { gasAlarmSpot } from './gas-alarm.ts'
import { hasOutlet, lineZ } from './line-outlets.ts'
import { nearestSpot } from './nearest-spot.ts'
import type { PlacementRoom } from './placement-room.ts'
import type { RoomPlacer } from './placer.ts'
import { lineSocket, type PointSpec, type Spot } from './points.ts'

const CONTROLLER_Z = 1200
/** Out of reach of what leaks from the cabinet. */
const CLEAR_OF_CABINET = 450
const BESIDE = 400

export function placeCabinetSockets(
  { placer, room }: PlacementRoom,
  sockets: readonly CabinetSocket[],
): void {
  if (!placer.allows('socket')) return

  for (const socket of sockets) {
    const spec: PointSpec = { category: 'socket', type: 'socket', id: socket.id }
    if (socket.kind === 'gas_alarm') {
      const spot = gasAlarmSpot(placer, spec, socket, room)
      if (spot) placer.add(spec, spot, socket.reason)
      else {
        placer.warnings.push(`${room.name}: розетке сигнализатора загазованности не нашли места`)
      }
    } else if (socket.anchor) {
      const spot = nearAnchor(placer, spec, socket.anchor, CONTROLLER_Z, CLEAR_OF_CABINET)
      if (spot) placer.add(spec, spot, socket.reason)
      else {
        placer.warnings.push(`${room.name}: розетке контроллера протечек не нашли места у шкафа`)
      }
    }
  }
}

/** Lines that belong to no spot on a wall are left to the other rules. */
export function placeCabinetLines({ id, placer, needs, power }: PlacementRoom): void {
  for (const { line, roomId, at, anchor, reason } of power?.lines ?? []) {
    if (roomId !== id || !anchor || !needs.lines.includes(line)) continue

    const { wallId, offset } = anchor
    const z = lineZ(line, placer.wall(wallId)?.height ?? FALLBACK_WALL_HEIGHT)
    const beside = [BESIDE, -BESIDE].map((shift) => ({
      wallId,
      u: offset + shift,
      z,
      maxShift: 400,
    }))
    const isController = at === 'controller'
    if (!isController && needs.putLine(line, beside, reason)) continue

    const spec = lineSocket(line)
    const spot = nearAnchor(placer, spec, anchor, z, isController ? CLEAR_OF_CABINET : 0)
    if (spot) needs.putLine(line, [{ ...spot, maxShift: 0 }], reason)
  }
}

/** The line of a storage heater on the room's walls, where the cabinet has not given it one. */
export function placeHeaterLine({ placer, needs, room, power }: PlacementRoom): void {
  const heater = placer.fixtures.find(({ fixture }) => fixture === 'boiler')
  if (!heater || (power && power.heaterFixtureLine !== 'boiler')) return

  const isProposed = placer.proposals.some(({ element }) => element.dedicatedLine === 'boiler')
  if (!isProposed && !hasOutlet(room, 'boiler')) needs.openLine('boiler')
  const { wallId, u } = heater
  const z = lineZ('boiler', placer.wall(wallId)?.height ?? FALLBACK_WALL_HEIGHT)
  const beside = [BESIDE, -BESIDE].map((shift) => ({ wallId, u: u + shift, z, maxShift: 200 }))
  needs.putLine('boiler', beside)
}

/** The free place on any wall nearest to the anchor, but no nearer than `least`. */
function nearAnchor(
  placer: RoomPlacer,
  spec: PointSpec,
  { wallId, offset }: WallSpot,
  z: number,
  least: number,
): Spot | null {
  const wall = placer.wall(wallId)
  if (!wall) return null
  return nearestSpot(
    placer,
    spec,
    wallPoint(wall, offset),
    () => z,
    (_, away) => away >= least,
  )
}
