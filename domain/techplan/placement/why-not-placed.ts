// Whether a room's walls are measured well enough to place points on them. Millimetres.

import { isTransitRoom } from '../../estimate/room-kind.ts'
import { formatNumberRu } from '../../language/words.ts'
import type { Room } from '../../records/room.ts'
import { analysisOf } from '../../room/analysis.ts'

/** A wall from this length on, and this many times longer than all others, may have a zero too many. */
const LONE_WALL = { least: 15_000, leastInCorridor: 30_000, times: 5 }

/** Hundreds of lights would follow, and their wiring takes many seconds to find. */
const LARGEST_ROOM_M2 = 1000

/** For the crew, in Russian; null when nothing stands against it. */
export function whyNotPlaced(room: Room): string | null {
  const { status, walls, area } = analysisOf(room).solved
  const isMeasured =
    status !== 'invalid' &&
    status !== 'underdetermined' &&
    walls.every(({ length }) => length > 0 && Number.isFinite(length))
  if (!isMeasured) return 'нет замеров стен — точки не расставить, сначала замерьте комнату'

  const measured = walls.flatMap(({ measuredLength }) => measuredLength ?? [])
  const [longest = 0, next = longest] = measured.sort((a, b) => b - a)
  const doubted = isTransitRoom({ room }) ? LONE_WALL.leastInCorridor : LONE_WALL.least
  if (longest >= doubted && longest >= LONE_WALL.times * next) {
    const metres = formatNumberRu(longest / 1000)
    return `стена ${metres} м намного длиннее других — точки не расставить, сначала проверьте её длину или замерьте стену напротив`
  }

  const areaM2 = Math.round(area / 1e6)
  return areaM2 > LARGEST_ROOM_M2
    ? `площадь ${areaM2} м² — точки не расставить, сначала проверьте длины стен`
    : null
}
