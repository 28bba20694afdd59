// Numbered marks of a room's corners on its plan.
//
//   │   ③
//   ├──┐        an angle that is on shows its two arms
//   └──┴─────

import { add, length, scale, type Vec2 } from '../room/geometry.ts'
import type { SolvedRoom, SolvedWall } from '../room/solver.ts'
import { CORNER_REF_PREFIX, circle, type Shape } from './shapes.ts'

/** A corner of the room, from 0, that is marked on the plan. */
export interface CornerMark {
  corner: number
  on: boolean
}

/** Shapes of one mark; none for a corner that the room lacks. */
export function cornerMark(
  solved: SolvedRoom,
  { corner, on }: CornerMark,
  textSize: number,
): Shape[] {
  const after = solved.walls[corner]
  const before = solved.walls.at(corner - 1)
  if (corner < 0 || !after || !before) return []

  const fields = {
    role: on ? 'corner' : 'corner-off',
    refId: CORNER_REF_PREFIX + after.wallId,
  } as const
  const point = after.start
  const arm = 0.8 * textSize
  const r = 0.85 * textSize
  const center = add(point, scale(cornerBisector(before, after), arm + 1.2 * r))
  const alongAfter = add(point, scale(after.dir, arm))
  const alongBefore = scale(before.dir, -arm)

  const shapes: Shape[] = []
  if (on) {
    shapes.push({
      kind: 'polyline',
      points: [alongAfter, add(alongAfter, alongBefore), add(point, alongBefore)],
      ...fields,
    })
  }
  shapes.push(circle(center, r, fields), {
    kind: 'text',
    ...center,
    text: String(corner + 1),
    size: 0.95 * textSize,
    anchor: 'middle',
    bold: true,
    ...fields,
  })
  return shapes
}

/** Into the room between two walls, √2 long, so that at a right angle it is both normals' sum. */
function cornerBisector(before: SolvedWall, after: SolvedWall): Vec2 {
  const sum = add(before.normal, after.normal)
  const size = length(sum)
  return size > 1e-6 ? scale(sum, Math.SQRT2 / size) : after.normal
}
