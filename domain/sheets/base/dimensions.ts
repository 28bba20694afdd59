// Dimension chains in the manner of building drawings: a line beside what is measured, an extension
// line and a slash at every measured point, and the length of each segment in real millimetres.
//
//    │  1 050  │ 300 │
//   ─╱─────────╱─────╱─    dimension line, `offset` from the origin along `side`
//    │         │     │
//    ●─────────●─────●     measured points, `t` from the origin along `dir`
//
// Labels go where there is room: over their segment, under it, beside the chain, or on a leader.

import {
  bandBoxes,
  boundsOf,
  boxesOverlap,
  contains,
  inflate,
  type SheetBox,
  type SheetPoint,
  unionOf,
} from './boxes.ts'
import { INK, LW } from './inks.ts'
import { segmentHitsBox } from './segments.ts'
import type { Sheet } from './sheet.ts'
import { mmText, textWidth } from './text.ts'

export interface DimTick {
  /** Position along the chain. */
  t: number
  /** Where the measured point lies across the chain; 0 by default. */
  from?: number
}

export interface DimChainOptions {
  origin: SheetPoint
  /** Unit vector along which the chain measures. */
  dir: SheetPoint
  /** Unit vector across the chain, towards its dimension line. */
  side: SheetPoint
  ticks: readonly DimTick[]
  /** Distance of the dimension line from the origin. */
  offset: number
  /** Real millimetres in one of the sheet. */
  scale: number
  /** Letter height. */
  h?: number
  color?: string
  /** Texts in the order of the segments by rising `t`; without one a segment shows its length. */
  labels?: readonly (string | null | undefined)[]
  /** Lets a label slide along its segment to a free place. */
  slide?: boolean
  /** Where labels belong; anywhere by default. */
  field?: SheetBox
  /** What a label that finds no free place covers as unwillingly as a text. */
  precious?: readonly SheetBox[]
}

/** Ticks closer than this are one. */
export const SAME_TICK = 0.05
/** How far the dimension line and the extension lines run past each other. */
const OVERSHOOT = 1.5
const SLASH = Math.SQRT1_2
/** Labels of chains that miss the level or the upright by less are square: rooms are crooked by as much. */
const NEARLY_SQUARE_DEG = 2
/** Chains that lean by 5 degrees at most are read from below, to whichever side they lean. */
const UPRIGHT = Math.sin(Math.PI / 36)

/** A chain that reads from left to right or from bottom to top. */
interface Chain extends Omit<DimChainOptions, 'labels'> {
  ticks: readonly Required<DimTick>[]
  /** Unit vector from the dimension line to the labels over it. */
  normal: SheetPoint
  h: number
  color: string
}

interface Segment {
  label: string
  /** Width of the label. */
  width: number
  from: number
  to: number
  isFirst: boolean
  /** Whether the label has room between the ticks. */
  fits: boolean
}

/** A place of a label: `t` of its middle, and its baseline's distance from the dimension line. */
interface Place {
  t: number
  n: number
  onLeader?: boolean
}

/** Draws the chain and takes its place; null when fewer than two different ticks are left. */
export function dimChain(sheet: Sheet, options: DimChainOptions): SheetBox | null {
  const { chain, isTurned } = readable(options)
  const { ticks, offset, color, h } = chain
  const first = ticks[0]
  const last = ticks.at(-1)
  if (!first || !last || ticks.length < 2) return null

  const lineStart = pointOf(chain, first.t - OVERSHOOT, offset)
  const lineEnd = pointOf(chain, last.t + OVERSHOOT, offset)
  sheet.line(...lineStart, ...lineEnd, { color })
  const extensions = ticks.map((tick) => drawTick(sheet, chain, tick))

  // The caller's labels follow the caller's direction.
  const labelOf = (i: number) => options.labels?.[isTurned ? ticks.length - 2 - i : i]
  const segments = ticks.slice(1).map((tick, i): Segment => {
    const from = ticks[i]!.t
    const length = tick.t - from
    const label = labelOf(i) ?? mmText(length * chain.scale)
    const width = textWidth(label, h)
    return { label, width, from, to: tick.t, isFirst: i === 0, fits: width + 0.8 <= length }
  })
  const fitting = segments.filter(({ fits }) => fits)
  const others = segments.filter(({ fits }) => !fits)
  const texts = [...fitting, ...others].map((segment) =>
    drawLabel(sheet, chain, segment, findPlace(sheet, chain, segment, extensions)),
  )

  const line = [lineStart, lineEnd] as const
  for (const box of bandBoxes(line, line)) sheet.occupy(inflate(box, 0.6))
  for (const { keepOut } of extensions) sheet.occupy(keepOut)
  return unionOf([inflate(boundsOf(line), 0.6), ...texts])
}

/** The chain with its ticks in order, turned round when its labels would stand on their heads. */
function readable(options: DimChainOptions): { chain: Chain; isTurned: boolean } {
  const { h = 2.5, color = INK.black } = options
  const [dx, dy] = options.dir
  const isTurned = Math.abs(dx) > UPRIGHT ? dx < 0 : dy > 0
  const sign = isTurned ? -1 : 1
  // 0 + turns a negative zero into a plain one.
  const dir: SheetPoint = [0 + sign * dx, 0 + sign * dy]
  const ticks = options.ticks.map(({ t, from = 0 }) => ({ t: sign * t, from }))
  const normal: SheetPoint = [dir[1], -dir[0]]
  return { chain: { ...options, dir, normal, ticks: merged(ticks), h, color }, isTurned }
}

function merged(ticks: readonly Required<DimTick>[]): Required<DimTick>[] {
  const kept: Required<DimTick>[] = []
  for (const { t, from } of ticks.toSorted((a, b) => a.t - b.t)) {
    const last = kept.at(-1)
    if (last && t - last.t < SAME_TICK - 1e-9) last.from = Math.min(last.from, from)
    else kept.push({ t, from })
  }
  return kept
}

function pointOf({ origin, dir, side }: Chain, t: number, across: number): SheetPoint {
  return [origin[0] + dir[0] * t + side[0] * across, origin[1] + dir[1] * t + side[1] * across]
}

type Leader = readonly [from: SheetPoint, to: SheetPoint]

interface Extension {
  /** The part of the extension line around the dimension line, which labels beside it keep off. */
  keepOut: SheetBox
  /** All of it, which labels on leaders keep off. */
  whole: SheetBox
}

/** Draws an extension line with its slash. */
function drawTick(sheet: Sheet, chain: Chain, { t, from }: Required<DimTick>): Extension {
  const { offset, color, dir, normal } = chain
  const past = offset < from ? -1 : 1
  const start = from + 0.8 * Math.sign(offset - from)
  const beginning = pointOf(chain, t, start)
  const end = pointOf(chain, t, offset + OVERSHOOT * past)
  sheet.line(...beginning, ...end, { color })

  const [x, y] = pointOf(chain, t, offset)
  const dx = (dir[0] + normal[0]) * SLASH
  const dy = (dir[1] + normal[1]) * SLASH
  sheet.line(x - dx, y - dy, x + dx, y + dy, { color, w: LW.main })
  const keepOut = inflate(boundsOf([pointOf(chain, t, offset - 2.6 * past), end]), 0.1)
  return { keepOut, whole: unionOf([keepOut, boundsOf([beginning, end])]) }
}

/** Distance of a baseline over the dimension line; under it the letters' tops keep a little more. */
const OVER = 0.8
const UNDER = 0.9
/** Lines of labels on leaders are this much further apart than their letters are high. */
const LEADER_GAP = 1.2

/** Where a label may stand, the best places first. */
function* places({ h, slide }: Chain, segment: Segment): Generator<Place> {
  const { from, to, width, fits, isFirst } = segment
  const middle = (from + to) / 2
  const room = (to - from - width - 0.8) / 2
  const under = -(h + UNDER)

  yield { t: middle, n: OVER }
  if (slide && fits) {
    for (let d = 0.5; d <= room + 1e-9; d += 0.5) {
      yield { t: middle + d, n: OVER }
      yield { t: middle - d, n: OVER }
    }
  }
  yield { t: middle, n: under }
  for (const share of fits ? [0.5, -0.5, 0.95, -0.95] : []) {
    yield { t: middle + share * room, n: OVER }
    yield { t: middle + share * room, n: under }
  }

  const before = { t: from - width / 2 - 1.2, n: OVER }
  const after = { t: to + width / 2 + 1.2, n: OVER }
  yield* isFirst ? [before, after] : [after, before]

  const aside = width / 2 + 1.5
  for (const [t, lines] of [
    [middle, 1],
    [middle + aside, 1],
    [middle - aside, 1],
    ...[1.5, 2, 2.5, 3, 3.5, 4].map((lines) => [middle, lines] as const),
    ...[1.5, 2, 3, 4, 5, 6, 7, 8].flatMap((lines) => [
      [middle + aside, lines] as const,
      [middle - aside, lines] as const,
    ]),
  ] as const) {
    const further = lines * (h + LEADER_GAP)
    yield { t, n: OVER + further, onLeader: true }
    yield { t, n: under - further, onLeader: true }
  }
}

/** The first free place, or the one where the label does least harm. */
function findPlace(
  sheet: Sheet,
  chain: Chain,
  segment: Segment,
  extensions: readonly Extension[],
): Place {
  const { from, to, width, fits } = segment
  const { field, precious = [] } = chain
  const middle = (from + to) / 2
  const slack = Math.max(0, (to - from - width) / 2) + 1e-6

  const covering: Place[] = [{ t: middle, n: OVER }]
  for (const place of places(chain, segment)) {
    const isInside = place.n === OVER && Math.abs(place.t - middle) <= slack
    if (isInside && !fits) continue

    const box = labelBox(chain, place, width)
    const isOnExtension = extensions.some(({ keepOut, whole }) =>
      boxesOverlap(place.onLeader ? whole : keepOut, box, 0.2),
    )
    if (!isInside && isOnExtension) continue
    const isInField = isInside || !field || contains(field, box)
    const isFree = isInField && sheet.isFree(box, 0.4)
    if (isFree && !(place.onLeader && isCrossed(leaderOf(chain, segment, place), precious))) {
      return place
    }
    covering.push(place)
  }
  // Over a segment that is too short the label would cover the ticks.
  const offered = fits || covering.length === 1 ? covering : covering.slice(1)
  return leastHarmful(sheet, chain, segment, offered)
}

function isCrossed(leader: Leader, boxes: readonly SheetBox[]): boolean {
  return boxes.some((box) => segmentHitsBox(...leader, box))
}

/** What is bad about a place, besides each thing that the label covers there. */
const COST = { text: 12, precious: 8, outsideField: 4, crossed: 4 }

function leastHarmful(
  sheet: Sheet,
  chain: Chain,
  segment: Segment,
  offered: readonly Place[],
): Place {
  const { field, precious = [] } = chain
  const boxes = offered.map((place) => labelBox(chain, place, segment.width))
  const reach = unionOf(boxes)
  const isNear = (box: SheetBox) => boxesOverlap(box, reach)
  const taken = sheet.occupied.filter(isNear)
  const texts = sheet.texts.map(({ box }) => box).filter(isNear)
  const symbols = precious.filter(isNear)

  let best = offered[0]!
  let least = Infinity
  for (const [i, place] of offered.entries()) {
    const box = boxes[i]!
    let harm = field && !contains(field, box) ? COST.outsideField : 0
    for (const text of texts) if (boxesOverlap(text, box)) harm += COST.text
    for (const symbol of symbols) if (boxesOverlap(symbol, box)) harm += COST.precious
    for (const other of taken) {
      if (harm >= least) break
      if (boxesOverlap(other, box)) harm += 1
    }
    if (harm >= least) continue

    const isLeaderBad = place.onLeader && isCrossed(leaderOf(chain, segment, place), symbols)
    if (isLeaderBad) harm += COST.crossed
    if (harm < least) [best, least] = [place, harm]
  }
  return best
}

/** The middle of the label's baseline. */
function baseOf(chain: Chain, { t, n }: Place): SheetPoint {
  const [x, y] = pointOf(chain, t, chain.offset)
  return [x + chain.normal[0] * n, y + chain.normal[1] * n]
}

function labelBox(chain: Chain, place: Place, width: number): SheetBox {
  const { dir, normal, h } = chain
  const [x, y] = baseOf(chain, { ...place, n: place.n + h / 2 })
  const halfX = (Math.abs(dir[0]) * width + Math.abs(normal[0]) * h) / 2
  const halfY = (Math.abs(dir[1]) * width + Math.abs(normal[1]) * h) / 2
  return { x0: x - halfX, y0: y - halfY, x1: x + halfX, y1: y + halfY }
}

/** From the middle of the segment to its label. */
function leaderOf(chain: Chain, { from, to }: Segment, { t, n }: Place): Leader {
  const labelEdge = n > 0 ? n - 0.5 : n + chain.h + 0.3
  return [pointOf(chain, (from + to) / 2, chain.offset), baseOf(chain, { t, n: labelEdge })]
}

function drawLabel(sheet: Sheet, chain: Chain, segment: Segment, place: Place): SheetBox {
  const { dir, h, color } = chain
  if (place.onLeader) {
    const [start, end] = leaderOf(chain, segment, place)
    sheet.line(...start, ...end, { color, w: LW.hair })
  }
  const angle = Math.round((Math.atan2(dir[1], dir[0]) * 180e3) / Math.PI) / 1e3
  const rotate = [0, -90].find((square) => Math.abs(angle - square) < NEARLY_SQUARE_DEG) ?? angle
  const free = rotate !== 0 && rotate !== -90
  const options = { h, color, rotate, anchor: 'middle', free } as const
  const box = sheet.text(...baseOf(chain, place), segment.label, options)
  if (!free) return box

  // The sheet knows the place of level and upright texts only.
  const slanted = labelBox(chain, place, segment.width)
  sheet.occupy(slanted)
  return slanted
}
