// The small plan beside a room's elevations: which wall is which. Walls are a hatched band with their
// openings; an arrow in the room points at each wall, its number stands in a bubble outside.
// The walls of this sheet are black, the others light.

import { doorHingeAtStart } from '../../../drawing/element-marks.ts'
import type { ResolvedElement } from '../../../room/elements.ts'
import { cross } from '../../../room/geometry.ts'
import { OPENING_TYPES } from '../../../room/kinds.ts'
import type { SolvedRoom } from '../../../room/solver.ts'
import { boundsOf, type SheetPoint } from '../boxes.ts'
import { INK, LW, PAPER } from '../inks.ts'
import { RISER_INK } from '../risers.ts'
import type { Sheet } from '../sheet.ts'
import { drawBubbles } from './key-plan-bubbles.ts'
import {
  ARROW_GAP,
  BAND_MM,
  KEY_MARGIN,
  type KeyPlanBox,
  type KeyPlanFrame,
  keyPlanFrame,
} from './key-plan-frame.ts'

/** Draws the plan; `bottom` is the sheet's y under it. */
export function drawElevationKey(
  sheet: Sheet,
  solved: SolvedRoom,
  elements: readonly ResolvedElement[],
  box: KeyPlanBox,
): { scale: number; bottom: number } {
  // The band comes first because openings are painted over its hatch in paper colour, and the
  // faces follow so that no gap covers them. Walls and arrows claim their space on the sheet
  // before the bubbles are drawn.
  const frame = keyPlanFrame(solved, box)
  const openings = elements.filter(({ element }) => OPENING_TYPES.includes(element.type))
  drawBand(sheet, frame)
  for (const opening of openings) drawOpening(sheet, frame, opening)
  drawFaces(sheet, frame, openings)
  // Gets every element, but only vents, boxes and risers leave a mark.
  for (const element of elements) drawProtrusion(sheet, frame, element)
  occupyWalls(sheet, frame)
  drawArrows(sheet, frame)
  const bottom = box.y + frame.h
  drawBubbles(sheet, frame, { x0: box.x, y0: box.y - 2, x1: box.x + box.width, y1: bottom + 2 })

  // With right angles both values agree: the outer corner lies 150 plan mm below the inner one, as
  // the frame's height assumes. At a sharp corner the outer faces meet farther out, and then the
  // lowest corner decides.
  const lowest = Math.max(...frame.outer.map(([, y]) => y))
  return { scale: frame.scale, bottom: Math.max(lowest + KEY_MARGIN, bottom) }
}

function drawBand(sheet: Sheet, { walls, outer, at }: KeyPlanFrame): void {
  // Each wall's start is enough, since the ring closes from the last point to the first.
  const inner = walls.map((wall) => at(wall, 0, 0))
  const ring = (points: readonly SheetPoint[]) =>
    `M${points.map(([x, y]) => `${x.toFixed(2)},${y.toFixed(2)}`).join('L')}Z`
  const fill = sheet.hatchPattern('key-hatch', 0.7, INK.gray, LW.hair)
  // Two closed rings in one path: under the even-odd rule the area inside the inner ring stays
  // unfilled, so only the band is hatched.
  const data = `${ring(outer)} ${ring(inner.toReversed())}`
  sheet.raw(`<path d="${data}" fill="${fill}" fill-rule="evenodd" stroke="none"/>`)
}

/** The panes of a window stand here in the band. */
const PANES_MM = [-52.5, -97.5]

function drawOpening(sheet: Sheet, frame: KeyPlanFrame, opening: ResolvedElement): void {
  const { element, wall, offset, width } = opening
  const end = offset + width
  const point = (u: number, n: number) => frame.at(wall, u, n)
  // Around the gap in order, from the inner face to the outer one; `n` is negative within the
  // wall.
  const gap = [point(offset, 0), point(end, 0), point(end, -BAND_MM), point(offset, -BAND_MM)]
  sheet.polyline(gap, { w: 0, fill: PAPER, close: true })
  for (const u of [offset, end]) {
    sheet.line(...point(u, 0), ...point(u, -BAND_MM), { w: LW.main })
  }
  if (element.type === 'window') {
    // The two panes lie 22.5 mm either side of the band's middle at −75.
    for (const n of PANES_MM) sheet.line(...point(offset, n), ...point(end, n))
  }
  if (element.type === 'door') drawDoorSwing(sheet, frame, opening)
}

function drawDoorSwing(sheet: Sheet, { at }: KeyPlanFrame, door: ResolvedElement): void {
  const { wall, offset, width } = door
  const atStart = doorHingeAtStart(door)
  // With offset 500 and width 800 the hinge is at 500 and the other jamb at 1300, or the reverse.
  const [hinge, other] = atStart ? [offset, offset + width] : [offset + width, offset]
  const hingePoint = at(wall, hinge, 0)
  // The leaf stands open at a right angle, as far into the room as the door is wide.
  const leafEnd = at(wall, hinge, width)
  const closed = at(wall, other, 0)
  sheet.line(...hingePoint, ...leafEnd)

  // Measured between placed points, so the scale is already in it: a door of 800 mm at 1:50 gets a
  // radius of 16.
  const r = Math.hypot(closed[0] - hingePoint[0], closed[1] - hingePoint[1]).toFixed(2)
  // Sheet y grows downwards. For a wall along +x with the room towards +y and the hinge at the
  // start, the arc runs from 90° back to 0°, which is sweep 0. Moving the hinge to the other end
  // or mirroring the normal reverses it.
  const sweep = cross(wall.dir, wall.normal) > 0 === atStart ? 0 : 1
  const [from, to] = [leafEnd, closed].map(([x, y]) => `${x.toFixed(2)},${y.toFixed(2)}`)
  sheet.path(`M${from} A${r},${r} 0 0 ${sweep} ${to}`, { w: LW.hair })
}

/** Inner faces between the openings, outer faces whole. */
function drawFaces(sheet: Sheet, frame: KeyPlanFrame, openings: readonly ResolvedElement[]): void {
  const { walls, outer, at } = frame
  const main = { w: LW.main }
  walls.forEach((wall, i) => {
    const own = openings.filter((opening) => opening.wall.wallId === wall.wallId)
    let reached = 0
    // `reached` is where the face is done so far, which needs the openings sorted by offset. In a
    // wall of 4000 with openings 500–1300 and 2000–3500, lines run 0–500, 1300–2000 and 3500–4000.
    for (const { offset, width } of own.toSorted((a, b) => a.offset - b.offset)) {
      if (offset > reached) sheet.line(...at(wall, reached, 0), ...at(wall, offset, 0), main)
      // The maximum keeps a short opening inside a longer one from moving the mark back.
      reached = Math.max(reached, offset + width)
    }
    if (reached < wall.length) {
      sheet.line(...at(wall, reached, 0), ...at(wall, wall.length, 0), main)
    }
    // The modulo joins the last wall's outer face to the first corner.
    sheet.line(...outer[i]!, ...outer[(i + 1) % outer.length]!, main)
  })
}

/** Boxes and vents hatched, risers as circles. */
function drawProtrusion(
  sheet: Sheet,
  { scale, at }: KeyPlanFrame,
  resolved: ResolvedElement,
): void {
  const { element, wall, offset, width, depth } = resolved
  if (element.type === 'vent' || element.type === 'box') {
    const end = offset + width
    const corners = [at(wall, offset, 0), at(wall, end, 0), at(wall, end, depth)]
    const fill = sheet.hatchPattern('key-box-hatch', 0.6, INK.black, LW.hair)
    sheet.polyline([...corners, at(wall, offset, depth)], { fill, close: true })
  }
  if (element.type === 'riser') {
    // The extra 15 leaves a gap to the wall: at depth 110 the centre is 70 mm from the face and
    // the radius 55.
    const centre = at(wall, offset + width / 2, depth / 2 + 15)
    const ink = element.medium && RISER_INK[element.medium]
    // The radius is at least 0.7 on the sheet; depth 110 at 1:200 would give only 0.275. A riser
    // without a medium is filled with paper colour.
    sheet.circle(...centre, Math.max(0.7, depth / 2 / scale), {
      color: ink?.stroke,
      fill: ink?.fill ?? PAPER,
    })
  }
}

function occupyWalls(sheet: Sheet, { walls, outer, at }: KeyPlanFrame): void {
  walls.forEach((wall, i) => {
    const inner = [at(wall, 0, 0), at(wall, wall.length, 0)]
    // One box per wall rather than one for the whole plan, which would claim the inside of the
    // room too.
    sheet.occupy(boundsOf([...inner, outer[i]!, outer[(i + 1) % outer.length]!]))
  })
}

const ARROW_HEAD = { length: 1.4, half: 0.7 }

/** Inside the room, one arrow at the middle of each wall. */
function drawArrows(sheet: Sheet, { scale, walls, at, inkOf, arrow }: KeyPlanFrame): void {
  for (const wall of walls) {
    const color = inkOf(wall)
    // Takes sheet millimetres and multiplies by the scale, because `at` divides by it again: a gap
    // of 1.6 at 1:50 is 80 mm in plan.
    const point = (aside: number, into: number) =>
      at(wall, wall.length / 2 + aside * scale, into * scale)
    const tip = point(0, ARROW_GAP)
    const tail = point(0, ARROW_GAP + arrow)
    const { length, half } = ARROW_HEAD
    // The head ends 3 mm from the wall. The arrow is at least 2.8 long, so its tail always shows
    // behind the head.
    const base = ARROW_GAP + length
    sheet.line(...tail, ...tip, { color })
    const head = [tip, point(half, base), point(-half, base)]
    sheet.polyline(head, { w: LW.hair, color, fill: color, close: true })
    sheet.occupy(boundsOf([tail, ...head]))
  }
}
