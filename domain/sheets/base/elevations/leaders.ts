// Places a text that names a point of a wall: on a short shelf, joined to the point by a leader.
//
//     раковина, К1 Ø50
//     ────────────────
//            │
//            ●
//
// A label takes the cheapest of a grid of places around its point, and one of its shorter texts only
// where the full one stands badly.

import { boxesOverlap, inflate, type SheetBox, type SheetPoint } from '../boxes.ts'
import { type Segment, segmentHitsBox, segmentsCross } from '../segments.ts'
import type { Sheet } from '../sheet.ts'
import { textWidth } from '../text.ts'
import type { LabelRequest, LeaderLabel } from './label-texts.ts'

export const LEADER_H = 1.9

/** What a label's text takes over and under its shelf. */
const ABOVE_SHELF = 2.4
const BELOW_SHELF = 0.4

/** What a place costs. A good one costs nothing but the last three. */
const COST = {
  outsideWall: 1000,
  taken: 200,
  /** More for each text under the label. */
  onText: 100,
  /** A leader through a point or another label, or across another leader. */
  crossing: 60,
  throughText: 25,
  throughOther: 6,
  leaderMm: 0.3,
  /** For each place tried before: the first of equal places wins. */
  turn: 0.0001,
}

const HIGHEST_STEP = 60
const FARTHEST_STEP = 50

/** Distances of shelves over (negative) and under the point, the nearest first. */
const VERTICAL_STEPS = [...range(4, HIGHEST_STEP, 2).map((step) => -step), ...range(5, 21, 2)].sort(
  (a, b) => Math.abs(a) - Math.abs(b),
)

/** 0, then 2 to the right, 2 to the left and so on. */
const HORIZONTAL_STEPS = [0, ...range(2, FARTHEST_STEP, 2).flatMap((step) => [step, -step])]

function range(from: number, to: number, step: number): number[] {
  return Array.from({ length: (to - from) / step + 1 }, (_, i) => from + i * step)
}

type Aim = Pick<LeaderLabel, 'at' | 'w' | 'target' | 'anchors'>

/** What a label's leader goes to. */
export function endBoxOf({ at, target, anchors = [] }: Aim): SheetBox {
  return anchors.length < 2 ? target : nearestBox(at, anchors)
}

/** The line from a label's shelf to its point. */
export function leaderOf(aim: Aim): Segment {
  const { at, w } = aim
  const [x, y] = at
  const end = endBoxOf(aim)
  const middle = (end.x0 + end.x1) / 2
  const isAbove = y < end.y0
  const towards = middle >= x ? x + w / 2 : x - w / 2
  const startX = isAbove ? Math.min(Math.max(middle, x - w / 2), x + w / 2) : towards
  const endX = Math.min(Math.max(startX, end.x0), end.x1)
  const besideY = y > end.y1 ? end.y1 : (end.y0 + end.y1) / 2
  return [
    [startX, y],
    [endX, isAbove ? end.y0 : besideY],
  ]
}

/** The first of equally near boxes. */
function nearestBox([x, y]: SheetPoint, boxes: readonly SheetBox[]): SheetBox {
  let nearest = boxes[0]!
  let least = Infinity
  for (const box of boxes) {
    const dx = Math.max(box.x0 - x, 0, x - box.x1)
    const dy = Math.max(box.y0 - y, 0, y - box.y1)
    const distance = Math.hypot(dx, dy)
    if (distance < least) [nearest, least] = [box, distance]
  }
  return nearest
}

/** The place of the text; `below` is how far it reaches under the shelf. */
export function textBoxOf({ at: [x, y], w }: Aim, below = BELOW_SHELF): SheetBox {
  return { x0: x - w / 2, y0: y - ABOVE_SHELF, x1: x + w / 2, y1: y + below }
}

interface Place {
  at: SheetPoint
  total: number
  /** The part of the cost that a good place doesn't have. */
  hard: number
}

/**
 * Places one label within `field`, the wall. `obstacles` are the wall's points and the labels placed
 * before, `leaders` the lines of the latter: the new label joins both, and takes its place on the sheet.
 */
export function placeLeader(
  sheet: Sheet,
  request: LabelRequest,
  field: SheetBox,
  obstacles: SheetBox[],
  leaders: Segment[],
): LeaderLabel {
  return placeLabel(sheet, request, field, obstacles, leaders).label
}

export interface PlacedLabel {
  request: LabelRequest
  label: LeaderLabel
  /** Stands well, with its fullest text. */
  isGood: boolean
  /** What is bad about it. */
  cost: number
}

/** A text that says less costs as much as a leader this much longer. */
const SHORTER_TEXT_MM = 40

/** `placeLeader`, with what the place costs. A label that is `kept` stays where it is. */
export function placeLabel(
  sheet: Sheet,
  request: LabelRequest,
  field: SheetBox,
  obstacles: SheetBox[],
  leaders: Segment[],
  kept?: LeaderLabel,
): PlacedLabel {
  const surroundings = surroundingsOf(sheet, request, field, obstacles, leaders)
  const placed = kept ? costOfPlace(surroundings, kept) : bestLabel(surroundings)
  const box = textBoxOf(placed.label)
  sheet.occupy(box)
  obstacles.push(box)
  leaders.push(leaderOf(placed.label))
  return placed
}

function bestLabel(surroundings: Surroundings): PlacedLabel {
  let chosen: PlacedLabel | null = null
  let leastScore = Infinity
  for (const [k, text] of surroundings.request.texts.entries()) {
    const w = textWidth(text, LEADER_H) + 0.6
    const place = cheapestPlace(surroundings, w)
    const score = place.hard * 1000 + place.total + k
    if (score < leastScore) {
      leastScore = score
      chosen = placedLabel(surroundings.request, text, w, place)
    }
    if (place.hard === 0) break
  }
  if (!chosen) throw new Error('A label needs a text')
  return chosen
}

function costOfPlace(surroundings: Surroundings, { text, w, at }: LeaderLabel): PlacedLabel {
  const { request } = surroundings
  const [x, y] = at
  const standing = standingCost(rowAt(surroundings, y), x - w / 2, x + w / 2)
  const aim = { at, w, target: request.target, anchors: request.anchors }
  const place = cheaperPlace(surroundings, aim, standing, 0, Infinity)!
  return placedLabel(request, text, w, place)
}

function placedLabel(
  request: LabelRequest,
  text: string,
  w: number,
  { at, total, hard }: Place,
): PlacedLabel {
  const { texts, target, anchors } = request
  const shortened = texts.indexOf(text)
  return {
    request,
    label: { text, w, at, target, ...(anchors && { anchors }) },
    isGood: hard === 0 && shortened === 0,
    cost: hard * 1000 + total + shortened * SHORTER_TEXT_MM * COST.leaderMm,
  }
}

/** All that a label and its leader may meet, gathered once for all of its places. */
interface Surroundings {
  request: LabelRequest
  /** Where a text may stand. */
  field: SheetBox
  /** Boxes that texts keep off. */
  taken: readonly SheetBox[]
  /** Points and labels, which no leader should cross. */
  points: readonly SheetBox[]
  /** Texts and other things besides the label's own point, which it may cross at a price. */
  texts: readonly SheetBox[]
  others: readonly SheetBox[]
  leaders: readonly Segment[]
}

function surroundingsOf(
  sheet: Sheet,
  request: LabelRequest,
  field: SheetBox,
  obstacles: readonly SheetBox[],
  leaders: readonly Segment[],
): Surroundings {
  const { target, anchors = [] } = request
  const own = inflate(target, 0.6)
  const widest = Math.max(...request.texts.map((text) => textWidth(text, LEADER_H)))
  const reach = {
    x0: target.x0 - FARTHEST_STEP - widest,
    y0: target.y0 - HIGHEST_STEP - 2 * ABOVE_SHELF,
    x1: target.x1 + FARTHEST_STEP + widest,
    y1: target.y1 + HIGHEST_STEP,
  }
  const taken = sheet.occupied.filter((box) => boxesOverlap(box, reach))
  const inTheWay = taken.filter((box) => !boxesOverlap(box, own))
  const textBoxes = new Set(sheet.texts.map(({ box }) => box))
  return {
    request,
    field: inflate(field, -0.8),
    taken,
    points: obstacles
      .filter((box) => box !== target && !anchors.includes(box))
      .map((box) => inflate(box, 0.3)),
    texts: inTheWay.filter((box) => textBoxes.has(box)),
    others: inTheWay.filter((box) => !textBoxes.has(box)),
    leaders,
  }
}

function cheapestPlace(surroundings: Surroundings, w: number): Place {
  const { target, anchors } = surroundings.request
  const middle = (target.x0 + target.x1) / 2
  let best: Place = { at: [middle, target.y0], total: Infinity, hard: Infinity }
  let turn = 0
  for (const dy of VERTICAL_STEPS) {
    // No leader is shorter than its step, and the steps only grow.
    const shortest = COST.leaderMm * Math.abs(dy)
    if (shortest >= best.total) break

    const y = (dy < 0 ? target.y0 : target.y1) + dy
    const row = rowAt(surroundings, y)
    const between = crossable(surroundings, Math.min(y, target.y0), Math.max(y, target.y1))
    for (const dx of HORIZONTAL_STEPS) {
      turn++
      const x = middle + dx
      const standing = standingCost(row, x - w / 2, x + w / 2)
      if (standing + shortest >= best.total) continue

      const aim = { at: [x, y] as const, w, target, anchors }
      best = cheaperPlace(between, aim, standing, COST.turn * turn, best.total) ?? best
    }
  }
  return best
}

/** What leaders from a shelf to the point can meet: nothing above or below both. */
function crossable(surroundings: Surroundings, top: number, bottom: number): Surroundings {
  const within = (boxes: readonly SheetBox[]) =>
    boxes.filter((box) => box.y0 <= bottom && top <= box.y1)
  const { points, texts, others } = surroundings
  return {
    ...surroundings,
    points: within(points),
    texts: within(texts),
    others: within(others),
  }
}

/** What texts on one height meet: everything there is known by where it begins and ends. */
interface Row {
  /** The part of the wall where a text may stand; empty above and below the wall. */
  field: Span
  taken: readonly Span[]
  texts: readonly Span[]
}

type Span = readonly [from: number, to: number]

function rowAt({ field, taken, texts }: Surroundings, y: number): Row {
  const top = y - ABOVE_SHELF
  const bottom = y + BELOW_SHELF
  const isInField = top > field.y0 && bottom < field.y1
  const spans = (boxes: readonly SheetBox[], pad: number): Span[] =>
    boxes
      .filter((box) => box.y0 < bottom + pad && top < box.y1 + pad)
      .map(({ x0, x1 }) => [x0 - pad, x1 + pad])
  return {
    field: isInField ? [field.x0, field.x1] : [0, 0],
    taken: spans(taken, 0.4),
    texts: spans(texts, 0),
  }
}

/** What it costs that a text stands there, without its leader. */
function standingCost({ field, taken, texts }: Row, x0: number, x1: number): number {
  const cost = x0 > field[0] && x1 < field[1] ? 0 : COST.outsideWall
  const isOver = ([from, to]: Span) => from < x1 && x0 < to
  return taken.some(isOver) ? cost + COST.taken + COST.onText * texts.filter(isOver).length : cost
}

/** The place with its cost, or null as soon as that reaches `bound`. */
function cheaperPlace(
  { points, texts, others, leaders }: Surroundings,
  aim: Aim,
  standing: number,
  turn: number,
  bound: number,
): Place | null {
  const leader = leaderOf(aim)
  const [start, end] = leader
  const length = COST.leaderMm * Math.hypot(end[0] - start[0], end[1] - start[1])
  const least = length + turn
  let hard = standing
  if (hard + least >= bound) return null

  for (const point of points) if (segmentHitsBox(start, end, point)) hard += COST.crossing
  if (hard + least >= bound) return null

  const keepOut = inflate(textBoxOf(aim), 0.3)
  for (const other of leaders) {
    if (segmentHitsBox(other[0], other[1], keepOut)) hard += COST.crossing
    if (segmentsCross(other, leader)) hard += COST.crossing
  }
  if (hard + least >= bound) return null

  for (const text of texts) if (segmentHitsBox(start, end, text)) hard += COST.throughText
  if (segmentHitsBox(start, end, lettersOf(aim))) hard += COST.crossing
  if (hard + least >= bound) return null

  let total = hard
  for (const other of others) if (segmentHitsBox(start, end, other)) total += COST.throughOther
  total += length + turn
  return total < bound ? { at: aim.at, total, hard } : null
}

/** The letters themselves, which their own leader must not cross. */
function lettersOf({ at: [x, y], w }: Aim): SheetBox {
  return { x0: x - w / 2 + 0.2, y0: y - ABOVE_SHELF + 0.3, x1: x + w / 2 - 0.2, y1: y - 0.4 }
}
