// The numbers of the walls around a key plan, each in a bubble outside its wall.

import { distanceToSegment, pointInPolygon, wallPoint } from '../../../room/geometry.ts'
import type { SolvedWall } from '../../../room/solver.ts'
import { boxAround, boxesOverlap, type SheetBox, type SheetPoint } from '../boxes.ts'
import { LW, PAPER } from '../inks.ts'
import type { Sheet } from '../sheet.ts'
import { ARROW_GAP, BAND_MM, type KeyPlanFrame } from './key-plan-frame.ts'

const RADIUS = 2.4
/** Distance of a bubble's middle from its wall where nothing is in the way. */
const USUAL_DISTANCE = 4.2

/** Distances from the wall and shares of its length, the best places first. */
const DISTANCES = [USUAL_DISTANCE, 6.5, 9]
const SHIFTS = [0, 0.15, -0.15, 0.3, -0.3, 0.42, -0.42]

interface Bubble {
  centre: SheetPoint
  /** The point of the wall that it names. */
  face: SheetPoint
}

/** `room` is the part of the sheet that the bubbles may use. */
export function drawBubbles(sheet: Sheet, frame: KeyPlanFrame, room: SheetBox): void {
  const placed: SheetBox[] = []
  frame.walls.forEach((wall, i) => {
    const isFree = (centre: SheetPoint) => isFreePlace(sheet, frame, room, placed, centre)
    const later = frame.walls.slice(i + 1).map((other) => bubbleAt(frame, other).centre)
    const beside = isThin(frame, wall) ? null : cheapestBubble(frame, wall, later, isFree)
    const bubble =
      beside ??
      bubbleAtArrow(sheet, frame, wall) ??
      nearestBubble(frame, wall, isFree) ??
      bubbleAt(frame, wall)
    drawBubble(sheet, frame, wall, bubble)
    const box = boxAround(...bubble.centre, RADIUS)
    placed.push(box)
    sheet.occupy(box)
  })
}

/** Sheet millimetres along the wall from its middle, and away from its outer face. */
function bubbleAt(
  { at, scale }: KeyPlanFrame,
  wall: SolvedWall,
  shift = 0,
  distance = USUAL_DISTANCE,
): Bubble {
  const u = wall.length / 2 + shift * scale
  return { centre: at(wall, u, -BAND_MM - distance * scale), face: at(wall, u, -BAND_MM) }
}

function isFreePlace(
  sheet: Sheet,
  { outer }: KeyPlanFrame,
  room: SheetBox,
  placed: readonly SheetBox[],
  centre: SheetPoint,
): boolean {
  const box = boxAround(...centre, RADIUS)
  const isInRoom = box.x0 >= room.x0 && box.x1 <= room.x1 && box.y0 >= room.y0 && box.y1 <= room.y1
  return (
    isInRoom &&
    !pointInPolygon(vec(centre), outer.map(vec)) &&
    !placed.some((other) => boxesOverlap(other, box, 1.6)) &&
    sheet.isFree(box, 0.4)
  )
}

function vec([x, y]: SheetPoint): { x: number; y: number } {
  return { x, y }
}

/** The best place beside the wall; it leaves room for the `later` bubbles. */
function cheapestBubble(
  frame: KeyPlanFrame,
  wall: SolvedWall,
  later: readonly SheetPoint[],
  isFree: (centre: SheetPoint) => boolean,
): Bubble | null {
  const length = wall.length / frame.scale
  let best: Bubble | null = null
  let least = Infinity
  for (const distance of DISTANCES) {
    for (const shift of SHIFTS) {
      const bubble = bubbleAt(frame, wall, shift * length, distance)
      if (!isFree(bubble.centre)) continue

      let cost = (distance - USUAL_DISTANCE) * 1.2 + Math.abs(shift) * length * 0.25
      for (const other of later) {
        const gap = distanceOf(bubble.centre, other)
        if (gap < 6.8) cost += 6 + (6.8 - gap)
      }
      if (cost < least) [best, least] = [bubble, cost]
    }
  }
  return best
}

/**
 * Whether another wall is nearer to the middle of this one's outer face than the wall itself, as on a
 * thin pier: a bubble there would name the wrong side.
 */
function isThin({ walls }: KeyPlanFrame, wall: SolvedWall): boolean {
  const face = wallPoint(wall, wall.length / 2, -BAND_MM)
  return walls.some(
    (other) => other !== wall && distanceToSegment(face, other.start, other.end) < BAND_MM,
  )
}

/** In the room, at the tail of the wall's arrow; null where something stands. */
function bubbleAtArrow(sheet: Sheet, frame: KeyPlanFrame, wall: SolvedWall): Bubble | null {
  const into = (ARROW_GAP + frame.arrow + 0.5 + RADIUS) * frame.scale
  const centre = frame.at(wall, wall.length / 2, into)
  return sheet.isFree(boxAround(...centre, RADIUS), 0.4) ? { centre, face: centre } : null
}

/** The nearest free place in any direction. */
function nearestBubble(
  frame: KeyPlanFrame,
  wall: SolvedWall,
  isFree: (centre: SheetPoint) => boolean,
): Bubble | null {
  const { face } = bubbleAt(frame, wall)
  for (let distance = USUAL_DISTANCE; distance < 100; distance += 1.5) {
    for (let turn = 0; turn < 24; turn++) {
      const angle = (turn * Math.PI) / 12
      const centre: SheetPoint = [
        face[0] + distance * Math.cos(angle),
        face[1] + distance * Math.sin(angle),
      ]
      if (isFree(centre)) return { centre, face }
    }
  }
  return null
}

function distanceOf([x, y]: SheetPoint, [otherX, otherY]: SheetPoint): number {
  return Math.hypot(x - otherX, y - otherY)
}

function drawBubble(
  sheet: Sheet,
  { inkOf }: KeyPlanFrame,
  wall: SolvedWall,
  { centre, face }: Bubble,
): void {
  const color = inkOf(wall)
  const [x, y] = centre
  const gap = distanceOf(centre, face)
  if (gap > 2.8) {
    const toFace = (part: number) => [x + (face[0] - x) * part, y + (face[1] - y) * part] as const
    sheet.line(...toFace(RADIUS / gap), ...face, { w: LW.hair, color })
  }
  sheet.circle(x, y, RADIUS, { color, fill: PAPER })
  const number = String(wall.index + 1)
  sheet.text(x, y + 1.1, number, { h: 2.2, color, anchor: 'middle', free: true })
}
