// The points of a hall or corridor: at the entrance, and for the network. Millimetres.

import { leastBy } from '../../room/lists.ts'
import { besideDoor, handlePoint } from './door-switch.ts'
import { lowVoltageAt } from './low-voltage-points.ts'
import type { PlacerDoor } from './obstacles.ts'
import type { PlacementRoom } from './placement-room.ts'
import { LOW_Z } from './points.ts'

const INTERCOM_Z = 1500
const CAMERA_OVER_DOOR = 250
const BELOW_CEILING = 200
/** Behind the hinges; on the handle's side beyond the switch. */
const SOCKET_FROM_HINGES = 450
const SOCKET_FROM_SWITCH = 300

export function placeHall(context: PlacementRoom): void {
  const { placer, entrance, mainDoor } = context
  if (entrance) placeIntercom(context, entrance)
  if (mainDoor) placeDoorSocket(context, mainDoor)

  const longest = leastBy(placer.walls, ({ length }) => -length)
  if (!longest) return
  lowVoltageAt(context, 'wifi', {
    wallId: longest.id,
    u: longest.length / 2,
    z: longest.height - BELOW_CEILING,
  })
}

/** With the camera over the door. */
function placeIntercom(context: PlacementRoom, entrance: PlacerDoor): void {
  const { wallId, u0, u1, z1: top } = entrance
  lowVoltageAt(context, 'intercom', { ...handlePoint(entrance), z: INTERCOM_Z })

  const wall = context.placer.wall(wallId)
  if (!wall) return
  const z = Math.max(top + CAMERA_OVER_DOOR, wall.height - BELOW_CEILING)
  lowVoltageAt(context, 'camera', { wallId, u: (u0 + u1) / 2, z })
}

function placeDoorSocket({ needs }: PlacementRoom, door: PlacerDoor): void {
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
