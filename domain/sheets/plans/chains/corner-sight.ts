// Whether a corner of an outline can be seen from one side of the plan, with no wall in the way.

import type { SheetPoint } from '../../base/boxes.ts'

/** A closed outline on the sheet. */
export type Ring = readonly SheetPoint[]

const CLOSE = 1e-6

/** `out` points from the corner towards who looks. The two edges that meet at the corner don't count. */
export function isSeenFrom(
  out: SheetPoint,
  ring: Ring,
  corner: number,
  rings: readonly Ring[],
): boolean {
  const at = ring[corner]!
  const before = (corner + ring.length - 1) % ring.length
  return rings.every((other) =>
    other.every((start, i) => {
      const isOwn = other === ring && (i === corner || i === before)
      return isOwn || !isInTheWay(at, out, start, other[(i + 1) % other.length]!)
    }),
  )
}

function isInTheWay(
  [x, y]: SheetPoint,
  [outX, outY]: SheetPoint,
  a: SheetPoint,
  b: SheetPoint,
): boolean {
  const [ax, ay] = [a[0] - x, a[1] - y]
  const [edgeX, edgeY] = [b[0] - a[0], b[1] - a[1]]
  const turn = outX * edgeY - outY * edgeX
  const ahead = (dx: number, dy: number): boolean => outX * dx + outY * dy > CLOSE
  const aside = outX * ay - outY * ax
  if (Math.abs(turn) < 1e-9) {
    return Math.abs(aside) < CLOSE && (ahead(ax, ay) || ahead(ax + edgeX, ay + edgeY))
  }

  const share = -aside / turn
  const isOnEdge = share >= -CLOSE && share <= 1 + CLOSE
  return isOnEdge && ahead(ax + edgeX * share, ay + edgeY * share)
}
