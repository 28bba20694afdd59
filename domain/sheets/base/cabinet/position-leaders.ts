// Leaders from the parts of a front view to their numbers in the table of positions. Each number stands
// on a short shelf beside its part, and takes the best free place of a grid.
//
//         7
//        ───
//       ╱
//      ●

import type { CabinetLayout } from '../../../design/cabinet/layout.ts'
import { leastBy } from '../../../room/lists.ts'
import { boundsOf, boxesOverlap, inflate, type SheetBox, type SheetPoint } from '../boxes.ts'
import { INK, LW, PAPER } from '../inks.ts'
import { type Segment, segmentHitsBox, segmentsCross } from '../segments.ts'
import type { Sheet } from '../sheet.ts'
import { textWidth } from '../text.ts'
import type { CabinetPosition } from './cabinet-positions.ts'
import type { FrontResult } from './front-pen.ts'
import { type LeaderTarget, leaderTargets } from './leader-targets.ts'

const NUMBER_H = 2.5
const SIDEWAYS = [3, 5, 7, 9, 12, 15, 19, 24, 30]
const UPRIGHT = [-3, 3, -5, 5, -7, 7, -10, 10, -13, 13, -17, 17]

/** What a place costs besides its distance. */
const COST = {
  upright: 0.7,
  otherSide: 6,
  otherTarget: 8,
  throughPart: 8,
  throughLine: 2.5,
  onLine: 20,
}
/** Leaders keep this far from texts. */
const TEXT_GAP = 0.3
/** A place that costs more is worth another search. */
const FAR = 15

interface Place {
  leader: Segment
  shelf: SheetBox
  side: -1 | 1
  score: number
}

/** How often numbers without a place may choose theirs first. */
const RETRIES = 2

/** Draws the leaders inside `area`; returns the numbers that found no place. */
export function placePositions(
  sheet: Sheet,
  layout: CabinetLayout,
  front: Pick<FrontResult, 'boxes' | 'lines'>,
  positions: readonly CabinetPosition[],
  area: SheetBox,
): number[] {
  const before = sheet.mark()
  const place = (order: readonly CabinetPosition[]) => {
    sheet.restore(before)
    return { order, missing: placeInOrder(sheet, layout, front, order, area) }
  }
  const first = place(positions.filter(({ shown }) => shown === 'front'))
  let best = first
  let last = first
  for (let i = 0; i < RETRIES && last.missing.length > 0; i++) {
    const { order, missing } = last
    const isMissing = ({ pos }: CabinetPosition) => missing.includes(pos)
    last = place([...order.filter(isMissing), ...order.filter((one) => !isMissing(one))])
    if (last.missing.length < best.missing.length) best = last
  }
  if (last !== best) place(best.order)
  return best.missing.toSorted((a, b) => a - b)
}

function placeInOrder(
  sheet: Sheet,
  layout: CabinetLayout,
  front: Pick<FrontResult, 'boxes' | 'lines'>,
  positions: readonly CabinetPosition[],
  area: SheetBox,
): number[] {
  const missing: number[] = []
  const leaders: Segment[] = []
  for (const { key, pos } of positions) {
    const number = String(pos)
    const surroundings = { ...front, sheet, area, leaders, texts: textsIn(sheet, area) }
    const targets = leaderTargets(sheet, layout, front, key)
    const place = findPlace(surroundings, targets, textWidth(number, NUMBER_H) + 1.2)
    if (place) {
      drawLeader(sheet, front.lines, place, number)
      leaders.push(place.leader)
    } else {
      missing.push(pos)
    }
  }
  return missing
}

interface Surroundings extends Pick<FrontResult, 'boxes' | 'lines'> {
  sheet: Sheet
  area: SheetBox
  leaders: readonly Segment[]
  texts: readonly SheetBox[]
}

/** What leaders keep off; letters on the parts themselves leave no room for a gap. */
function textsIn({ texts }: Sheet, area: SheetBox): SheetBox[] {
  return texts
    .filter(({ box }) => boxesOverlap(box, area))
    .map(({ box, free }) => inflate(box, free ? 0 : TEXT_GAP))
}

/** A leader's point, and where the distance to a number on its left or right counts from. */
interface Start {
  anchor: SheetPoint
  left: number
  right: number
}

/** The best place for a number so wide. A later target serves where the first has only far ones. */
function findPlace(
  surroundings: Surroundings,
  targets: readonly LeaderTarget[],
  width: number,
): Place | null {
  const found: Place[] = []
  for (const target of targets) {
    const place = placeAround(surroundings, target, width)
    if (place) found.push(place)
    if (place && place.score < FAR) break
  }
  return leastBy(found, ({ score }) => score, COST.otherTarget)
}

function placeAround(
  surroundings: Surroundings,
  target: LeaderTarget,
  width: number,
): Place | null {
  const { anchors, box, part } = target
  const bestOf = (starts: readonly Start[]) =>
    leastBy(
      starts.flatMap((start) => placeFrom(surroundings, target, start, width) ?? []),
      ({ score }) => score,
    )
  const isLarge = part === undefined || part.kind === 'backup_heater'
  const beside = isLarge
    ? null
    : bestOf(anchors.map((anchor) => ({ anchor, left: box.x0, right: box.x1 })))
  if (beside && beside.score < FAR) return beside

  // Over or under the part there may be more room than beside it.
  const near = bestOf(anchors.map((anchor) => ({ anchor, left: anchor[0], right: anchor[0] })))
  return near && (!beside || near.score < beside.score) ? near : beside
}

function placeFrom(
  { sheet, area, boxes, lines, leaders, texts }: Surroundings,
  { box, part }: LeaderTarget,
  { anchor, left, right }: Start,
  width: number,
): Place | null {
  const preferred = part?.side ?? 1
  const isHeater = part?.kind === 'backup_heater'
  const isFree = (shelf: SheetBox) =>
    sheet.isFree(shelf, 0.5) || (isHeater && isFreeInside(sheet, box, shelf))
  const others = [...boxes].flatMap(([id, other]) =>
    other === box || id === 'access' ? [] : other,
  )

  let best: Place | null = null
  for (const side of preferred > 0 ? ([1, -1] as const) : ([-1, 1] as const)) {
    for (const dx of SIDEWAYS) {
      for (const dy of UPRIGHT) {
        const way = dx + COST.upright * Math.abs(dy) + (side === preferred ? 0 : COST.otherSide)
        if (best && way >= best.score) continue

        const x = side > 0 ? right + dx : left - dx
        const y = anchor[1] + dy
        const [x0, x1] = side > 0 ? [x, x + width] : [x - width, x]
        const shelf = { x0, x1, y0: y - 3.1, y1: y + 0.3 }
        if (!isWithin(area, shelf) || !isFree(shelf)) continue

        const leader: Segment = [anchor, [x, y]]
        const hits = (other: SheetBox) => segmentHitsBox(...leader, other)
        if (leaders.some((other) => segmentsCross(leader, other)) || texts.some(hits)) continue

        const score =
          way +
          COST.throughPart * others.filter(hits).length +
          COST.throughLine * lines.filter(hits).length +
          COST.onLine * lines.filter((line) => boxesOverlap(line, shelf)).length
        if (score < (best?.score ?? Infinity)) best = { leader, shelf, side, score }
      }
    }
  }
  return best
}

function isWithin(outer: SheetBox, inner: SheetBox): boolean {
  return (
    inner.x0 >= outer.x0 && inner.x1 <= outer.x1 && inner.y0 >= outer.y0 && inner.y1 <= outer.y1
  )
}

/** A heater is so large that its number may stand on it, clear of what is drawn there. */
function isFreeInside(sheet: Sheet, heater: SheetBox, shelf: SheetBox): boolean {
  const roomy = inflate(heater, 0.01)
  return (
    isWithin(inflate(heater, -0.99), shelf) &&
    !sheet.occupied.some((taken) => !isWithin(roomy, taken) && boxesOverlap(taken, shelf, 0.5))
  )
}

/** A number that has to stand on a line interrupts it. */
function drawLeader(
  sheet: Sheet,
  lines: readonly SheetBox[],
  { leader, shelf, side }: Place,
  number: string,
): void {
  const [anchor, elbow] = leader
  if (lines.some((line) => boxesOverlap(line, shelf))) {
    const { x0, x1, y0, y1 } = shelf
    sheet.rect(x0, y0, x1 - x0, y1 - y0, { fill: PAPER, w: 0 })
  }
  sheet.circle(...anchor, 0.35, { fill: INK.black, w: 0 })
  sheet.line(...anchor, ...elbow, { w: LW.thin })
  sheet.line(...elbow, side > 0 ? shelf.x1 : shelf.x0, elbow[1], { w: LW.thin })
  const style = { h: NUMBER_H, anchor: 'middle' } as const
  sheet.text((shelf.x0 + shelf.x1) / 2, elbow[1] - 0.6, number, style)
  sheet.occupy(shelf)
  sheet.occupy(inflate(boundsOf(leader), 0.2))
}
