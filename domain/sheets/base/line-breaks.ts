// Where a line stops for letters, as on a drawing by hand: dimension lines, leaders and axes leave a gap
// at every text on their way, also at those that are written after them.
//
//   ──── 1 250 ────

import { boundsOf, inflate, type SheetBox, type SheetPoint } from './boxes.ts'
import { gridIndex } from './grid-index.ts'
import { type Segment, shareInBox } from './segments.ts'

/** The place of a text's letters, whichever way it runs. */
export interface Letters {
  /** From their baseline to their tops, as if the text were level. */
  box: SheetBox
  /** The point about which the text is turned. */
  pivot: SheetPoint
  /** Degrees. */
  rotate: number
}

/** From letters to the ends of the line on both sides. */
const GAP = 0.25
/** A line that reaches no further into the letters' place touches none of them. */
const GRAZE = 0.1
/** A shorter piece between two gaps would look like a speck. */
const LEAST_PIECE = 0.4

/** Gives the pieces of a line between the letters that it meets; null where it meets none. */
export function lineBreaker(texts: readonly Letters[]): (line: Segment) => Segment[] | null {
  const near = gridIndex(texts, placeOf)
  return (line) => {
    const gaps: [from: number, to: number][] = []
    near(boundsOf(line), ({ box, pivot, rotate }) => {
      const level = line.map((point) => turned(point, pivot, -rotate)) as [SheetPoint, SheetPoint]
      const gap =
        shareInBox(...level, inflate(box, -GRAZE)) && shareInBox(...level, inflate(box, GAP))
      if (gap) gaps.push(gap)
      return false
    })
    return gaps.length === 0 ? null : piecesBetween(line, gaps)
  }
}

/** The upright box around the letters. */
function placeOf({ box, pivot, rotate }: Letters): SheetBox {
  const { x0, y0, x1, y1 } = box
  const corners: SheetPoint[] = [
    [x0, y0],
    [x1, y0],
    [x1, y1],
    [x0, y1],
  ]
  return boundsOf(corners.map((corner) => turned(corner, pivot, rotate)))
}

function turned([x, y]: SheetPoint, [pivotX, pivotY]: SheetPoint, degrees: number): SheetPoint {
  if (degrees === 0) return [x, y]

  const angle = (degrees * Math.PI) / 180
  const [cos, sin] = [Math.cos(angle), Math.sin(angle)]
  const [dx, dy] = [x - pivotX, y - pivotY]
  return [pivotX + dx * cos - dy * sin, pivotY + dx * sin + dy * cos]
}

/** The gaps are shares of the line's length. */
function piecesBetween(
  [[x0, y0], [x1, y1]]: Segment,
  gaps: readonly (readonly [from: number, to: number])[],
): Segment[] {
  const length = Math.hypot(x1 - x0, y1 - y0)
  const at = (share: number): SheetPoint => [x0 + (x1 - x0) * share, y0 + (y1 - y0) * share]
  const pieces: Segment[] = []
  let end = 0
  for (const [from, to] of [...gaps.toSorted((a, b) => a[0] - b[0]), [1, 1] as const]) {
    if ((from - end) * length >= LEAST_PIECE) pieces.push([at(end), at(from)])
    end = Math.max(end, to)
  }
  return pieces
}
