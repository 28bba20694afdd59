// What plan and elevation must show alike: a riser's role, the approximate mark,
// a computed wall length, a door's hinge side and hatching. Lengths are millimetres.

import type { WallElement } from '../records/room.ts'
import { ELEMENT_KINDS } from '../room/element-kinds.ts'
import type { ResolvedElement } from '../room/elements.ts'
import type { Vec2 } from '../room/geometry.ts'
import { needsCheck } from '../room/kinds.ts'
import type { SolvedWall } from '../room/solver.ts'
import { type LineShape, line, MAX_REPEATS, type ShapeMarks, type ShapeRole } from './shapes.ts'

const RISER_ROLES = {
  water: 'riser',
  sewer: 'riser-sewer',
  gas: 'riser-gas',
  shared: 'riser-shared',
} as const satisfies Record<NonNullable<WallElement['medium']>, ShapeRole>

export type RiserRole = (typeof RISER_ROLES)[keyof typeof RISER_ROLES]

export function riserRole(element: WallElement): RiserRole {
  return element.medium ? RISER_ROLES[element.medium] : 'riser'
}

type ElementView = 'plan' | 'elevation'

/** Whether the view shows something of the element that nobody measured or confirmed. */
export function elementApprox(resolved: ResolvedElement, view: ElementView): boolean {
  const { element, assumed } = resolved
  if (element.confirmed === false || needsCheck(element)) return true

  return assumed.some((field) => {
    if (field === 'offset' || field === 'width') return true
    if (view === 'plan') return field === 'depth' && ELEMENT_KINDS[element.type].deepOnPlan
    return field === 'height' || field === 'elevation'
  })
}

/** Whether a wall's length was computed instead of measured. */
export function lengthApprox(wall: SolvedWall): boolean {
  return wall.lengthDerived || wall.measuredLength === undefined
}

/** A door hinges at the side with less wall beside it, in the middle at the start. */
export function doorHingeAtStart(resolved: ResolvedElement): boolean {
  const after = resolved.wall.length - (resolved.offset + resolved.width)
  return resolved.offset <= after
}

/**
 * Lines at 45 degrees over the rectangle [uMin, uMax] × [vMin, vMax] of a local frame,
 * `step` apart along u. The step widens when there would be more than `MAX_REPEATS` lines.
 *
 *   v
 *   │╱ ╱ ╱ ╱│
 *   │ ╱ ╱ ╱ │
 *   └──────── u
 */
export function hatchLines(
  uMin: number,
  uMax: number,
  vMin: number,
  vMax: number,
  step: number,
  map: (u: number, v: number) => Vec2,
  extra: ShapeMarks = {},
): LineShape[] {
  if (!(step > 0 && uMax > uMin && vMax > vMin)) return []

  const lines: LineShape[] = []
  const first = uMin - vMax
  const last = uMax - vMin
  const stride = Math.max(step, (last - first) / MAX_REPEATS)
  // Counted, since beside a huge coordinate adding a step may change nothing.
  let count = 0
  for (let c = first + stride / 2; c < last && count < MAX_REPEATS; c += stride, count++) {
    const vLow = Math.max(vMin, uMin - c)
    const vHigh = Math.min(vMax, uMax - c)
    if (vHigh - vLow <= 1e-6) continue

    lines.push(line(map(vLow + c, vLow), map(vHigh + c, vHigh), { role: 'hatch', ...extra }))
  }
  return lines
}
