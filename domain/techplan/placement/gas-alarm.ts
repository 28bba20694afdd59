// The place of the socket that feeds a kitchen's gas alarm: high on a wall near the gas appliances, but
// not so near that steam or a little gas from lighting them sets it off. Millimetres.

import type { CabinetSocket } from '../../design/cabinet/power-sockets.ts'
import type { Room } from '../../records/room.ts'
import { type Vec2, wallPoint } from '../../room/geometry.ts'
import { apart, nearestSpot } from './nearest-spot.ts'
import type { RoomPlacer } from './placer.ts'
import type { PointSpec, Spot } from './points.ts'
import { middle, quietWalls } from './wall-choice.ts'

const BELOW_CEILING = 300
const FROM_GAS = 1000
const FROM_SINK = 600
/** Draughts keep gas away from there. */
const FROM_WINDOW = 500

/** Null in a kitchen without a place that is far enough from all of them. */
export function gasAlarmSpot(
  placer: RoomPlacer,
  spec: PointSpec,
  { avoid }: Pick<CabinetSocket, 'avoid'>,
  room: Room,
): Spot | null {
  const pointsOf = (places: readonly { wallId: string; offset?: number }[]): Vec2[] =>
    places.flatMap(({ wallId, offset = 0 }) => {
      const wall = placer.wall(wallId)
      return wall ? [wallPoint(wall, offset)] : []
    })
  const hobs = placer.obstacles.filter(({ kind }) => kind === 'hob')
  const stoves = [...(room.elements ?? []), ...placer.proposals.map(({ element }) => element)]
  const sinks = placer.fixtures.filter(({ fixture }) => fixture === 'kitchen_sink')
  const gasPoints = pointsOf([
    ...hobs.map(({ wallId, u0, u1 }) => ({ wallId, offset: (u0 + u1) / 2 })),
    ...stoves.filter(({ dedicatedLine }) => dedicatedLine === 'stove'),
    ...avoid,
  ])
  const sinkPoints = pointsOf(sinks.map(({ wallId, u }) => ({ wallId, offset: u })))
  const target = gasPoints[0] ?? quietMiddle(placer)
  if (!target) return null

  return nearestSpot(
    placer,
    spec,
    target,
    ({ height }) => height - BELOW_CEILING,
    (point, _, { wallId, u }) =>
      gasPoints.every((gas) => apart(gas, point) >= FROM_GAS) &&
      sinkPoints.every((sink) => apart(sink, point) >= FROM_SINK) &&
      !placer.windows.some(
        (window) =>
          window.wallId === wallId && u > window.u0 - FROM_WINDOW && u < window.u1 + FROM_WINDOW,
      ),
  )
}

function quietMiddle(placer: RoomPlacer): Vec2 | null {
  const [wall] = quietWalls(placer)
  return wall ? wallPoint(wall, middle(placer, wall, wall.height - BELOW_CEILING)) : null
}
