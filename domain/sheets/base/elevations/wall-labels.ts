// Names the points of one wall. Labels are placed one after another, and on crowded walls in several
// orders; afterwards those whose leaders cross change places.

import { boxesOverlap, type SheetBox } from '../boxes.ts'
import { INK, LW } from '../inks.ts'
import { type Segment, segmentHitsBox, segmentsCross } from '../segments.ts'
import type { Sheet } from '../sheet.ts'
import type { LabelRequest, LeaderLabel } from './label-texts.ts'
import { LEADER_H, leaderOf, type PlacedLabel, placeLabel, textBoxOf } from './leaders.ts'

/** So many orders are tried while some label stands badly. */
const MOST_TRIES = 10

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
  const placeInOrder = (order: readonly LabelRequest[], bound = Infinity): Placement => {
    sheet.restore(before)
    return placeAll(sheet, order, [...points], field, bound)
  }

  // Each time that a label finds no good place, it chooses earlier in the next try.
  const urgency = new Map(requests.map((request) => [request, 0]))
  let best = placeInOrder(outermostFirst)
  let last = best
  for (let tries = 1; tries < MOST_TRIES && !best.labels.every(({ isGood }) => isGood); tries++) {
    for (const { request, isGood } of last.labels) {
      if (!isGood) urgency.set(request, urgency.get(request)! + 1)
    }
    const order = outermostFirst.toSorted((a, b) => urgency.get(b)! - urgency.get(a)!)
    last = placeInOrder(order, best.cost)
    if (last.cost < best.cost) best = last
  }
  if (best !== last) placeInOrder(best.labels.map(({ request }) => request))
  for (const label of untangled(best.labels.map(({ label }) => label))) drawLeader(sheet, label)
}

interface Placement {
  labels: readonly PlacedLabel[]
  cost: number
}

/** Gives up once the labels cost as much as `bound`. */
function placeAll(
  sheet: Sheet,
  requests: readonly LabelRequest[],
  obstacles: SheetBox[],
  field: SheetBox,
  bound: number,
): Placement {
  const leaders: Segment[] = []
  const labels: PlacedLabel[] = []
  let cost = 0
  for (const request of requests) {
    const placed = placeLabel(sheet, request, field, obstacles, leaders)
    labels.push(placed)
    cost += placed.cost
    if (cost >= bound) break
  }
  return { labels, cost }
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
  const [start, end] = leaderOf(label)
  const hair = { w: LW.hair }
  sheet.text(x, y - 0.5, text, { h: LEADER_H, anchor: 'middle', free: true })
  sheet.line(x - w / 2, y, x + w / 2, y, hair)
  sheet.line(...start, ...end, hair)
  sheet.circle(...end, 0.22, { w: 0, fill: INK.black })
}
