// Bars across the ends of lanes, so that cables visibly begin and end together where they are joined:
// at the panel, at points, and at junction boxes.
//
//     panel ▬▬▬▬▬
//           ┬┬┬┬     the bar joins the lanes, and a stub joins the bar to the panel

import { groupBy } from '../../../room/lists.ts'
import type { SheetPoint } from '../../base/boxes.ts'
import { LW } from '../../base/inks.ts'
import type { Sheet, StrokeOptions } from '../../base/sheet.ts'
import { BOX_SYMBOL } from '../ceiling-symbols.ts'
import type { WiringBox } from './box-places.ts'
import { type Cable, leavesPanel } from './cables.ts'
import type { LaneLayout } from './lanes.ts'
import { groupInk, WIRE } from './net-groups.ts'
import { between, dot, meets, moved, towards } from './vectors.ts'

export interface PanelStart {
  at: SheetPoint
  /** Unit direction in which the cables leave. */
  dir: SheetPoint
}

interface LaneEnd {
  at: SheetPoint
  /** Unit direction back along the lane. */
  dir: SheetPoint
  number: number | null
}

/** The lane ends of all cables that end at one point. */
interface Joint {
  point: SheetPoint
  ends: LaneEnd[]
}

const STUB = 0.6

/** Returns where the panel's cables begin; null when none do. */
export function drawCombs(
  sheet: Sheet,
  cables: readonly Cable[],
  { lanes }: LaneLayout,
  boxes: readonly WiringBox[],
): PanelStart | null {
  const joints = jointsOf(cables, lanes)
  const root = cables.find(leavesPanel)?.pts[0]
  let panel: PanelStart | null = null
  for (const { point, ends } of joints) {
    if (boxes.some(({ at }) => meets(at, point))) continue

    if (root && meets(root, point)) {
      const { dir } = ends[0]!
      panel = { at: root, dir }
      drawComb(sheet, ends, { w: LW.main })
      sheet.line(...root, ...moved(root, dir, -STUB), { w: LW.main })
      continue
    }
    for (const [number, own] of groupBy(ends, (end) => end.number)) {
      drawComb(sheet, own, { w: WIRE, color: groupInk(number) })
    }
  }
  for (const { at } of boxes) {
    const ends = joints.find(({ point }) => meets(point, at))?.ends ?? []
    drawBoxCombs(sheet, at, ends)
  }
  return panel
}

function jointsOf(cables: readonly Cable[], lanes: LaneLayout['lanes']): Joint[] {
  const joints: Joint[] = []
  const file = (point: SheetPoint, end: LaneEnd): void => {
    const known = joints.find((joint) => meets(joint.point, point))
    if (known) known.ends.push(end)
    else joints.push({ point, ends: [end] })
  }
  for (const { id, number, parent, pts } of cables) {
    const lane = lanes.get(id)!
    if (lane.length < 2) continue
    // A child begins on its parent's lane.
    if (!parent) file(pts[0]!, { at: lane[0]!, dir: towards(lane[0]!, lane[1]!), number })
    const end = lane.at(-1)!
    file(pts.at(-1)!, { at: end, dir: towards(end, lane.at(-2)!), number })
  }
  return joints
}

/** Joins ends that face the same way and are level with each other. */
function drawComb(sheet: Sheet, ends: readonly LaneEnd[], style: StrokeOptions): void {
  const { at, dir } = ends[0]!
  const isLevel = ends.every(
    (end) => dot(end.dir, dir) > 0.999 && Math.abs(dot(between(at, end.at), dir)) < 0.05,
  )
  if (isLevel) drawBar(sheet, at, dir, acrossOf(at, ends), style)
}

/** Joins lanes that arrive beside the middle of a junction box to it. */
function drawBoxCombs(sheet: Sheet, at: SheetPoint, ends: readonly LaneEnd[]): void {
  const sides = groupBy(ends, ({ dir }) => dir.map((part) => Math.round(part * 10)).join())
  for (const side of sides.values()) {
    const [{ dir, number }] = side
    const across = [0, ...acrossOf(at, side)]
    const isInBox =
      side.length === 1 && Math.max(...across) - Math.min(...across) <= 0.8 * BOX_SYMBOL
    if (!isInBox) drawBar(sheet, at, dir, across, { w: WIRE, color: groupInk(number) })
  }
}

/** How far the ends lie across the direction of the first one. */
function acrossOf(from: SheetPoint, ends: readonly LaneEnd[]): number[] {
  const across = leftOf(ends[0]!.dir)
  return ends.map(({ at }) => dot(between(from, at), across))
}

function leftOf([x, y]: SheetPoint): SheetPoint {
  return [-y, x]
}

function drawBar(
  sheet: Sheet,
  at: SheetPoint,
  dir: SheetPoint,
  across: readonly number[],
  style: StrokeOptions,
): void {
  const [from, to] = [Math.min(...across), Math.max(...across)]
  if (to - from < 0.05) return
  const along = leftOf(dir)
  sheet.line(...moved(at, along, from), ...moved(at, along, to), style)
}
