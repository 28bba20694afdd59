// A tiled band on a wall that is finished otherwise: an apron behind a worktop, or tiles up to the
// chest. Its area leaves out what doors and windows cut out of the band.
//
//   ┌───────────────┐
//   │   ┌─────┐     │
//   │▓▓▓│     │▓▓▓▓▓│ topMm
//   │▓▓▓└─────┘▓▓▓▓▓│ bottomMm
//   │               │
//   └───────────────┘

import { roundQuantity } from '../../estimate/money.ts'
import { formatNumberRu } from '../../language/words.ts'
import type { TileZone } from '../../records/finishes.ts'
import type { Room } from '../../records/room.ts'
import type { RoomAnalysis } from '../../room/analysis.ts'
import { acceptedElement, OPENING_TYPES, wallHeight } from '../../room/kinds.ts'

export interface MeasuredZone extends TileZone {
  /** «фартук», «плитка до 1,5 м» */
  label: string
  areaM2: number
  approximate: boolean
}

export function measuredZone(
  analysis: RoomAnalysis,
  room: Room,
  wallId: string,
  zone: TileZone,
): MeasuredZone | null {
  const measured = zoneArea(analysis, room, wallId, zone)
  if (!measured) return null
  return {
    ...zone,
    label: zoneLabel(zone),
    areaM2: roundQuantity(measured.area),
    approximate: measured.approximate,
  }
}

function zoneLabel({ bottomMm, topMm }: TileZone): string {
  return bottomMm > 0 ? 'фартук' : `плитка до ${formatNumberRu(topMm / 1000)} м`
}

/** Square metres of the band; null while the room has no outline. */
export function zoneArea(
  { solved, elements }: RoomAnalysis,
  room: Room,
  wallId: string,
  zone: TileZone,
): { area: number; approximate: boolean } | null {
  if (solved.status === 'invalid' || solved.status === 'underdetermined') return null
  const wall = solved.walls.find((candidate) => candidate.wallId === wallId)
  if (!wall) return null

  const height = wallHeight(room, room.walls[wall.index]!)
  const top = Math.min(zone.topMm, height ?? zone.topMm)
  let area = wall.length * Math.max(0, top - zone.bottomMm)
  let approximate = solved.status !== 'ok' || wall.lengthDerived

  for (const box of elements) {
    if (box.wall.wallId !== wallId || !acceptedElement(box.element)) continue
    if (!OPENING_TYPES.includes(box.element.type)) continue

    const overlap =
      common(box.offset, box.offset + box.width, 0, wall.length) *
      common(box.elevation, box.elevation + box.height, zone.bottomMm, top)
    if (overlap === 0) continue
    area -= overlap
    approximate ||= box.assumed.length > 0
  }
  return { area: Math.max(0, area) / 1_000_000, approximate }
}

/** How long the common part of two stretches is. */
function common(from: number, to: number, otherFrom: number, otherTo: number): number {
  return Math.max(0, Math.min(to, otherTo) - Math.max(from, otherFrom))
}
