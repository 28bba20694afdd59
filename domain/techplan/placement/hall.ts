// The points of a hall or corridor: at the entrance, and for the network. Millimetres.

import type { Doorway } from '../../design/doorways.ts'
import { wallPoint } from '../../room/geometry.ts'
import { leastBy } from '../../room/lists.ts'
import { besideDoor, handlePoint } from './door-switch.ts'
import { lacksLowVoltage, lowVoltageAt } from './low-voltage-points.ts'
import { nearestSpot } from './nearest-spot.ts'
import type { PlacementRoom } from './placement-room.ts'
import type { RoomPlacer } from './placer.ts'
import { LOW_Z, lowVoltagePoint, type Spot } from './points.ts'

/**
 * Used only to probe for room; the light point itself is proposed through lowVoltageAt.
 */
const INTERCOM = lowVoltagePoint('intercom')
const INTERCOM_Z = 1500
const CAMERA_OVER_DOOR = 250
const BELOW_CEILING = 200
/** Behind the hinges; on the handle's side beyond the switch. */
const SOCKET_FROM_HINGES = 450
/**
 * Added to the 200 mm of handlePoint, so the socket lies 500 mm from the door's edge.
 */
const SOCKET_FROM_SWITCH = 300

/**
 * Entrance and main door may each be missing, and the steps that need them are then skipped. The
 * intercom goes first, so it gets its choice of place beside the door before the socket does.
 */
export function placeHall(context: PlacementRoom): void {
  const { placer, entrance, mainDoor } = context
  if (entrance) placeIntercom(context, entrance)
  if (mainDoor) placeDoorSocket(context, mainDoor)

  // The negated length turns the least into the longest wall.
  const longest = leastBy(placer.walls, ({ length }) => -length)
  if (!longest) return
  lowVoltageAt(context, 'wifi', {
    wallId: longest.id,
    u: longest.length / 2,
    z: longest.height - BELOW_CEILING,
  })
}

/** With the camera over the door. */
function placeIntercom(context: PlacementRoom, entrance: Doorway): void {
  const { placer, room } = context
  const { wallId, u0, u1, z1: top } = entrance
  lowVoltageAt(context, 'intercom', intercomSpot(placer, entrance))
  // Asked after the attempt, so the warning appears only if the intercom is still lacking and
  // low-voltage points may be proposed at all.
  if (placer.allows('lowvoltage') && lacksLowVoltage(context, 'intercom')) {
    placer.warnings.push(`${room.name}: домофону не нашли места у входной двери`)
  }

  const wall = placer.wall(wallId)
  if (!wall) return
  // The higher of two heights: over a 2100 door in a 2700 wall, max(2350, 2500) gives 2500.
  const z = Math.max(top + CAMERA_OVER_DOOR, wall.height - BELOW_CEILING)
  lowVoltageAt(context, 'camera', { wallId, u: (u0 + u1) / 2, z })
}

/** Beside the handle; around the corner where the door leaves no room on its own wall. */
function intercomSpot(placer: RoomPlacer, entrance: Doorway): Spot {
  // The later z replaces the switch height that handlePoint brings along.
  const spot = { ...handlePoint(entrance), z: INTERCOM_Z }
  const wall = placer.wall(spot.wallId)
  if (!wall || placer.find(INTERCOM, spot) !== null) return spot

  const atHandle = wallPoint(wall, spot.u)
  return nearestSpot(placer, INTERCOM, atHandle, () => INTERCOM_Z) ?? spot
}

/**
 * For a door at 1000–1900 with away = 1, the first choice is 550, searching towards the wall's
 * start, and the second is 2400, searching away from the door.
 */
function placeDoorSocket({ needs }: PlacementRoom, door: Doorway): void {
  const { wallId, away } = door
  const behind = away === 1 ? -1 : 1
  needs.putSocket(
    1,
    [
      { ...besideDoor(door, behind, SOCKET_FROM_HINGES, LOW_Z), dir: behind },
      { wallId, u: handlePoint(door).u + SOCKET_FROM_SWITCH * away, z: LOW_Z, dir: away },
    ],
    'Розетка у входа: сушилка для обуви, пылесос — 300 мм',
  )
}
