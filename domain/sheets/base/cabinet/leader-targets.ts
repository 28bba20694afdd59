// Where the leader of a position may touch what it names in a front view.

import type { CabinetLayout, CabinetPart } from '../../../design/cabinet/layout.ts'
import { boxAround, boxesOverlap, type SheetBox, type SheetPoint } from '../boxes.ts'
import type { Sheet } from '../sheet.ts'
import type { PositionKey } from './cabinet-positions.ts'
import type { FrontResult } from './front-pen.ts'

export interface LeaderTarget {
  box: SheetBox
  /** Points that serve equally well. */
  anchors: readonly SheetPoint[]
  /** The part whose handle or dial side the number prefers; none for a sign or an outline. */
  part: CabinetPart | undefined
}

/** What shows the position, the best one first; empty when the view doesn't show it. */
export function leaderTargets(
  sheet: Sheet,
  { parts }: CabinetLayout,
  { boxes, lines }: Pick<FrontResult, 'boxes' | 'lines'>,
  key: PositionKey,
): LeaderTarget[] {
  const shown = parts.filter(({ spec }) => spec === key)
  const named = boxes.get(key)
  if (named && shown.length === 0) {
    return [{ box: named, anchors: signAnchors(sheet, named, key), part: undefined }]
  }
  return shown.flatMap((part) => {
    const box = boxes.get(part.id)
    if (!box) return []
    const anchors = part.kind === 'manifold' ? manifoldAnchors(box, lines) : partAnchors(box, part)
    return [{ box, anchors, part }]
  })
}

/** The middle of a part, clear of what is written there. */
function partAnchors(
  { x0, y0, x1, y1 }: SheetBox,
  { kind, axis, side }: CabinetPart,
): readonly SheetPoint[] {
  const [width, height] = [x1 - x0, y1 - y0]
  if (kind !== 'leak_valve') return [[x0 + width / 2, y0 + height / 2]]
  // Its motor bears a letter.
  if (axis === 'h') return [0.14, 0.86].map((share) => [x0 + share * width, y0 + 0.3 * height])
  return [[side < 0 ? x0 + 0.3 * width : x1 - 0.3 * width, y1 - 0.1 * height]]
}

/** On the manifold's body, clear of the pipes in front of it. */
function manifoldAnchors(
  { x0, y0, x1 }: SheetBox,
  lines: readonly SheetBox[],
): readonly SheetPoint[] {
  const points = [0.5, 0.35, 0.65, 0.2, 0.8, 0.05, 0.95].map(
    (share): SheetPoint => [x0 + share * (x1 - x0), y0 + 1],
  )
  const seen = points.filter(
    ([x, y]) => !lines.some((line) => boxesOverlap(line, boxAround(x, y, 0.2)) && line.y1 > y + 2),
  )
  return seen.length > 0 ? seen : points
}

/** From the edge of an outline or a sign to the point inside it. */
const INSET = 1.5

function signAnchors(sheet: Sheet, box: SheetBox, key: PositionKey): readonly SheetPoint[] {
  const { x0, y0, x1, y1 } = box
  const [middleX, middleY] = [(x0 + x1) / 2, (y0 + y1) / 2]
  if (key === 'node_frame') return [[middleX, middleY]]
  if (key === 'labels') {
    // On its edge: there are letters inside.
    return [
      [middleX, y1],
      [x1, middleY],
      [x0, middleY],
      [middleX, y0],
    ]
  }

  const along = [x1 - INSET, x0 + INSET, middleX]
  const points = [y0 + INSET, y1 - INSET].flatMap((y) => along.map((x): SheetPoint => [x, y]))
  const free = points.filter(([x, y]) => sheet.isFree(boxAround(x, y, 0.4), 0.2))
  return free.length > 0 ? free : points
}
