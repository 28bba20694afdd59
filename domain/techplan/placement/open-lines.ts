// Line outlets that no appliance of the room has claimed: an air conditioner goes to the window, the
// rest to the first wall with a place. Millimetres.

import { DEDICATED_LINE_LABELS } from '../../room/fittings.ts'
import { lineZ } from './line-outlets.ts'
import type { PlacementRoom } from './placement-room.ts'
import type { Place } from './points.ts'
import { quietWalls } from './wall-choice.ts'

const FROM_WINDOW = 350
const FROM_WALL_END = 400
const REACH = 1500

export function placeAircon({ placer, needs }: PlacementRoom): void {
  const [window] = placer.windows
  const wall = (window && placer.wall(window.wallId)) ?? quietWalls(placer)[0]
  if (!wall) return

  const at = (u: number, dir: 1 | -1): Place => ({
    wallId: wall.id,
    u,
    z: lineZ('aircon', wall.height),
    dir,
  })
  needs.putLine(
    'aircon',
    window
      ? [at(window.u1 + FROM_WINDOW, 1), at(window.u0 - FROM_WINDOW, -1)]
      : [at(wall.length - FROM_WALL_END, 1)],
  )
}

/** In a kitchen from the sink on, elsewhere from the middle of each wall. */
export function placeOpenLines({ id, room, placer, needs, power, worktop }: PlacementRoom): void {
  const anchor = worktop && {
    wallId: worktop.wall.id,
    u: worktop.sinkU ?? (worktop.ca + worktop.cb) / 2,
  }
  const walls = placer.walls.toSorted(
    (a, b) => Number(b.id === anchor?.wallId) - Number(a.id === anchor?.wallId),
  )
  for (const line of needs.lines) {
    const places = walls.map(({ id: wallId, length, height }) => ({
      wallId,
      u: wallId === anchor?.wallId ? anchor.u : length / 2,
      z: lineZ(line, height),
      maxShift: REACH,
    }))
    const ofCabinet = power?.lines.find((own) => own.line === line && own.roomId === id)
    if (needs.putLine(line, places, ofCabinet?.reason) || !placer.allows('line')) continue

    const label = DEDICATED_LINE_LABELS[line].toLowerCase()
    placer.warnings.push(`${room.name}: ${label} — не нашли места для вывода`)
  }
}
