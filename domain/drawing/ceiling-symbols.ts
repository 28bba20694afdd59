// Symbols of ceiling lights on a room's plan.
// Their size follows the drawing's text size; a track alone is as long as it is in the room.

import type { CeilingLight } from '../records/room.ts'
import {
  ceilingLightPoint,
  ceilingLightUnchecked,
  trackEndPoint,
  trackHeads,
} from '../room/ceiling.ts'
import { add, distance, rad, scale, sub, type Vec2 } from '../room/geometry.ts'
import type { SolvedRoom } from '../room/solver.ts'
import {
  circle,
  diagonals,
  line,
  MAX_REPEATS,
  polygon,
  type Shape,
  type ShapeFields,
  shapeMarks,
  square,
  TRACK_END_REF_PREFIX,
} from './shapes.ts'

/** Shapes of one ceiling light; none when its anchor wall is missing. */
export function ceilingLightSymbol(
  light: CeilingLight,
  solved: SolvedRoom,
  textSize: number,
  symbolScale = 1,
): Shape[] {
  const center = ceilingLightPoint(solved, light)
  if (!center) return []

  const marks = shapeMarks(light.id, ceilingLightUnchecked(light))
  const lamp = { role: 'ceiling-light', ...marks } as const
  const dot = { role: 'ceiling-dot', ...marks } as const
  const size = Math.max(55, 0.35 * textSize) * symbolScale

  switch (light.kind) {
    case 'spot': {
      const r = 0.75 * size
      const reach = (r * 1.55) / 1.1
      return [
        circle(center, r, lamp),
        line({ x: center.x - reach, y: center.y }, { x: center.x + reach, y: center.y }, lamp),
        line({ x: center.x, y: center.y - reach }, { x: center.x, y: center.y + reach }, lamp),
      ]
    }
    case 'chandelier': {
      const r = 1.05 * size
      return [circle(center, r, lamp), ...diagonals(center, r, lamp), ...rays(center, r, lamp)]
    }
    case 'pendant': {
      const r = 0.9 * size
      return [circle(center, r, lamp), ...diagonals(center, r, lamp), circle(center, 0.28 * r, dot)]
    }
    case 'panel':
      return [square(center, size, lamp), square(center, 0.55 * size, lamp)]
    case 'track': {
      const end = trackEndPoint(solved, light)
      if (!end) return []

      const width = (0.75 * size) / 1.1
      return [
        ...trackBody(center, end, trackHeads(light), width, lamp),
        circle(center, 0.42 * width, dot),
        circle(end, 0.3 * size, { ...lamp, refId: TRACK_END_REF_PREFIX + light.id }),
      ]
    }
  }
}

/** Eight short strokes around a chandelier, between the strokes of its X. */
function rays(center: Vec2, r: number, fields: ShapeFields): Shape[] {
  return Array.from({ length: 8 }, (_, k) => {
    const angle = rad(22.5 + 45 * k)
    const direction = { x: Math.cos(angle), y: Math.sin(angle) }
    return line(
      add(center, scale(direction, (r * 1.05) / 0.95)),
      add(center, scale(direction, (r * 1.325) / 0.95)),
      fields,
    )
  })
}

function trackBody(
  start: Vec2,
  end: Vec2,
  heads: number,
  width: number,
  fields: ShapeFields,
): Shape[] {
  const run = distance(start, end)
  const along = run > 1e-6 ? scale(sub(end, start), 1 / run) : { x: 1, y: 0 }
  const half = scale({ x: -along.y, y: along.x }, 0.55 * width)
  const drawn = Math.min(heads, MAX_REPEATS)
  return [
    polygon([add(start, half), add(end, half), sub(end, half), sub(start, half)], fields),
    ...Array.from({ length: drawn }, (_, i) =>
      circle(add(start, scale(along, (run * (i + 0.5)) / drawn)), 0.38 * width, fields),
    ),
  ]
}
