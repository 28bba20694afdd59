// Names the points of one wall. Labels are placed one after another, the outermost first. On a crowded
// wall they are placed from left to right instead, which leaves them like stairs, and those that still
// stand badly are placed anew together with one or two others; at last labels whose leaders cross change
// places.

import { boxesOverlap, type SheetBox, type SheetPoint } from '../boxes.ts'
import { INK, LW } from '../inks.ts'
import { type Segment, segmentHitsBox, segmentsCross } from '../segments.ts'
import type { Sheet } from '../sheet.ts'
import type { LabelRequest, LeaderLabel } from './label-texts.ts'
import { endBoxOf, LEADER_H, leaderOf, type PlacedLabel, placeLabel, textBoxOf } from './leaders.ts'

/** `points` are the places of all points of the wall, `field` is the wall itself. */
export function drawLeaders(
  sheet: Sheet,
  requests: readonly LabelRequest[],
  points: readonly SheetBox[],
  field: SheetBox,
): void {
  const middle = field.x0 + field.x1
  const fromMiddle = ({ target }: LabelRequest) => Math.abs(target.x0 + target.x1 - middle)
  const outermostFirst = requests.toSorted((a, b) => fromMiddle(b) - fromMiddle(a))
  const before = sheet.mark()
  const placeAll: PlaceAll = (turns, bound) => {
    sheet.restore(before)
    return placeInTurn(sheet, turns, [...points], field, bound)
  }

  const placeAnew = (order: readonly LabelRequest[]) =>
    placeAll(
      order.map((request) => ({ request })),
      Infinity,
    )

  let best = placeAnew(outermostFirst)
  if (!best.labels.every(({ isGood }) => isGood)) {
    const middleOf = ({ target }: LabelRequest) => target.x0 + target.x1
    const leftToRight = requests.toSorted((a, b) => middleOf(a) - middleOf(b))
    const settled = repaired(placeAnew(leftToRight), placeAll)
    if (settled.cost < best.cost) best = settled
  }

  sheet.restore(before)
  for (const label of untangled(best.labels.map(({ label }) => label))) {
    sheet.occupy(textBoxOf(label))
    drawLeader(sheet, label)
  }
}

/** A label to place; one that is `kept` stays where it is. */
interface Turn {
  request: LabelRequest
  kept?: LeaderLabel
}

interface Placement {
  labels: readonly PlacedLabel[]
  cost: number
}

/** Places labels on the empty wall; gives up once they cost as much as `bound`. */
type PlaceAll = (turns: readonly Turn[], bound: number) => Placement

function placeInTurn(
  sheet: Sheet,
  turns: readonly Turn[],
  obstacles: SheetBox[],
  field: SheetBox,
  bound: number,
): Placement {
  const leaders: Segment[] = []
  const labels: PlacedLabel[] = []
  let cost = 0
  for (const { request, kept } of turns) {
    const placed = placeLabel(sheet, request, field, obstacles, leaders, kept)
    labels.push(placed)
    cost += placed.cost
    if (cost >= bound) break
  }
  return { labels, cost }
}

/** A placement has to cost this much less to be worth a change. */
const LEAST_GAIN = 0.5

/** So many times a few labels are placed anew. */
const MOST_TRIES = 60

/** Places a few labels anew, after all others, as long as that leaves less trouble. */
function repaired(placement: Placement, placeAll: PlaceAll): Placement {
  let best = placement
  let choices = groups(best.labels)
  for (let tries = 0; tries < MOST_TRIES; tries++) {
    const anew = choices.next().value
    if (!anew) break

    const turns = best.labels
      .filter((label) => !anew.includes(label))
      .map(({ request, label }): Turn => ({ request, kept: label }))
    for (const { request } of anew) turns.push({ request })
    const placed = placeAll(turns, best.cost - LEAST_GAIN)
    if (placed.cost >= best.cost - LEAST_GAIN) continue

    best = placed
    choices = groups(best.labels)
  }
  return best
}

/** Each bad label before any other one, then in all orders with two of its nearest neighbours. */
function* groups(labels: readonly PlacedLabel[]): Generator<PlacedLabel[], undefined> {
  const bad = labels.filter(({ isGood }) => !isGood).sort((a, b) => b.cost - a.cost)
  for (const first of bad) {
    for (const second of labels) if (second !== first) yield [first, second]
  }
  for (const first of bad) {
    const others = labels.filter((label) => label !== first)
    const [a, b, c] = others.sort((one, other) => gapOf(first, one) - gapOf(first, other))
    if (a && b) yield* ordersOf(first, a, b)
    if (a && b && c) yield* [...ordersOf(first, a, c), ...ordersOf(first, b, c)]
  }
}

function gapOf({ request: { target: a } }: PlacedLabel, { request }: PlacedLabel): number {
  return Math.hypot(request.target.x0 - a.x0, request.target.y0 - a.y0)
}

function ordersOf<Item>(a: Item, b: Item, c: Item): Item[][] {
  return [
    [a, b, c],
    [a, c, b],
    [b, a, c],
    [c, a, b],
    [b, c, a],
    [c, b, a],
  ]
}

/** How badly labels stand to each other; 0 when no two are in each other's way. */
export function leaderConflicts(labels: readonly LeaderLabel[]): number {
  const placed = labels.map((label) => ({ leader: leaderOf(label), box: textBoxOf(label, -0.1) }))
  let conflicts = 0
  placed.forEach((a, i) => {
    for (const b of placed.slice(i + 1)) {
      if (segmentsCross(a.leader, b.leader)) conflicts += 1
      if (boxesOverlap(a.box, b.box, 0.2)) conflicts += 3
      if (segmentHitsBox(...a.leader, b.box)) conflicts += 2
      if (segmentHitsBox(...b.leader, a.box)) conflicts += 2
    }
  })
  return conflicts
}

/** Labels whose leaders cross change places where that leaves fewer conflicts. */
export function untangled(labels: readonly LeaderLabel[]): LeaderLabel[] {
  let best = [...labels]
  for (let i = 0; i < labels.length; i++) {
    for (let j = i + 1; j < labels.length; j++) {
      const [a, b] = [best[i]!, best[j]!]
      if (!segmentsCross(leaderOf(a), leaderOf(b))) continue

      const exchanged = best.with(i, { ...a, at: b.at }).with(j, { ...b, at: a.at })
      if (leaderConflicts(exchanged) < leaderConflicts(best)) best = exchanged
    }
  }
  return best
}

export function drawLeader(sheet: Sheet, label: LeaderLabel): void {
  const { text, w, at } = label
  const [x, y] = at
  const [start, boxEnd] = leaderOf(label)
  const end = ontoRound(boxEnd, endBoxOf(label))
  const hair = { w: LW.hair }
  sheet.text(x, y - 0.5, text, { h: LEADER_H, anchor: 'middle', free: true })
  sheet.line(x - w / 2, y, x + w / 2, y, hair)
  sheet.line(...start, ...end, { ...hair, broken: true })
  sheet.circle(...end, 0.22, { w: 0, fill: INK.black })
}

/** Moves a point of a box's edge up or down to what is round in it: circles don't fill their corners. */
function ontoRound([x, y]: SheetPoint, { x0, y0, x1, y1 }: SheetBox): SheetPoint {
  const r = Math.min(x1 - x0, y1 - y0) / 2
  const beside = Math.min(r, Math.max(0, x0 + r - x, x - x1 + r))
  const depth = r - Math.sqrt(r * r - beside * beside)
  return [x, y + (y <= y0 ? depth : y >= y1 ? -depth : 0)]
}
