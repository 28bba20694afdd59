// Dimension chains in the manner of building drawings: a line beside what is measured, an extension
// line and a slash at every measured point, and the length of each segment in real millimetres.
//
//    │  1 050  │ 300 │
//   ─╱─────────╱─────╱─    dimension line, `offset` from the origin along `side`
//    │         │     │
//    ●─────────●─────●     measured points, `t` from the origin along `dir`
//
// Labels go where there is room: over their segment, under it, beside the chain, or on a leader.

import { bandBoxes, boundsOf, inflate, type SheetBox, type SheetPoint, unionOf } from './boxes.ts'
import {
  baseOf,
  type ChainLine,
  type Extension,
  findPlace,
  type LabelPlace,
  labelBox,
  leaderOf,
  pointOf,
  type Stretch,
} from './dimension-labels.ts'
import { INK, LW } from './inks.ts'
import type { Segment } from './segments.ts'
import type { Sheet } from './sheet.ts'
import { mmText, textWidth } from './text.ts'

export interface DimTick {
  /** Position along the chain. */
  t: number
  /** Where the measured point lies across the chain; 0 by default. */
  from?: number
}

export interface DimChainOptions extends Omit<ChainLine, 'normal' | 'h'> {
  ticks: readonly DimTick[]
  /** Real millimetres in one of the sheet. */
  scale: number
  /** Letter height; 2.5 by default. */
  h?: number
  color?: string
  /** Texts in the order of the segments by rising `t`; without one a segment shows its length. */
  labels?: readonly (string | null | undefined)[]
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

interface Chain extends ChainLine {
  ticks: readonly Required<DimTick>[]
  scale: number
  color: string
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
  sheet.line(...lineStart, ...lineEnd, { color, broken: true })
  const extensions = ticks.map((tick) => drawTick(sheet, chain, tick))

  // The caller's labels follow the caller's direction.
  const labelOf = (i: number) => options.labels?.[isTurned ? ticks.length - 2 - i : i]
  const stretches = ticks.slice(1).map(({ t: to }, i): Stretch => {
    const from = ticks[i]!.t
    const label = labelOf(i) ?? mmText((to - from) * chain.scale)
    const width = textWidth(label, h)
    const before = ticks[i - 1]?.t ?? -Infinity
    const after = ticks[i + 2]?.t ?? Infinity
    return { label, width, from, to, before, after, fits: width + 0.8 <= to - from }
  })
  const texts = drawLabels(sheet, chain, stretches, extensions)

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

/** Draws an extension line with its slash. */
function drawTick(sheet: Sheet, chain: Chain, { t, from }: Required<DimTick>): Extension {
  const { offset, color, dir, normal } = chain
  const past = offset < from ? -1 : 1
  const start = from + 0.8 * Math.sign(offset - from)
  const beginning = pointOf(chain, t, start)
  const end = pointOf(chain, t, offset + OVERSHOOT * past)
  sheet.line(...beginning, ...end, { color, broken: true })

  const [x, y] = pointOf(chain, t, offset)
  const dx = (dir[0] + normal[0]) * SLASH
  const dy = (dir[1] + normal[1]) * SLASH
  sheet.line(x - dx, y - dy, x + dx, y + dy, { color, w: LW.main })
  const keepOut = inflate(boundsOf([pointOf(chain, t, offset - 2.6 * past), end]), 0.1)
  return { keepOut, whole: unionOf([keepOut, boundsOf([beginning, end])]) }
}

/**
 * Labels that fit their stretches come first, then those of the longest ones: a shorter one's figure would
 * take the place beside them. Where that ends in a crowd, their order along the chain may be better.
 */
function drawLabels(
  sheet: Sheet,
  chain: Chain,
  stretches: readonly Stretch[],
  extensions: readonly Extension[],
): SheetBox[] {
  const fitting = stretches.filter(({ fits }) => fits)
  const others = stretches.filter(({ fits }) => !fits)
  const draw = (order: readonly Stretch[]) => {
    const leaders: Segment[] = []
    const labels = order.map((stretch) => {
      const place = findPlace(sheet, chain, stretch, { extensions, leaders })
      if (place.onLeader) leaders.push(leaderOf(chain, stretch, place))
      return { box: drawLabel(sheet, chain, stretch, place), crowded: place.crowded }
    })
    const crowded = labels.filter((label) => label.crowded).length
    return { order, crowded, boxes: labels.map(({ box }) => box) }
  }

  const longestFirst = others.toSorted((a, b) => b.to - b.from - (a.to - a.from))
  const mark = sheet.mark()
  const first = draw([...fitting, ...longestFirst])
  if (first.crowded === 0 || others.length < 2) return first.boxes

  sheet.restore(mark)
  const second = draw([...fitting, ...others])
  if (second.crowded < first.crowded) return second.boxes

  sheet.restore(mark)
  return draw(first.order).boxes
}

function drawLabel(sheet: Sheet, chain: Chain, stretch: Stretch, place: LabelPlace): SheetBox {
  const { dir, h, color } = chain
  if (place.onLeader) {
    const [start, end] = leaderOf(chain, stretch, place)
    sheet.line(...start, ...end, { color, w: LW.hair, broken: true })
  }
  const angle = Math.round((Math.atan2(dir[1], dir[0]) * 180e3) / Math.PI) / 1e3
  const rotate = [0, -90].find((square) => Math.abs(angle - square) < NEARLY_SQUARE_DEG) ?? angle
  const free = rotate !== 0 && rotate !== -90
  const options = { h, color, rotate, anchor: 'middle', free } as const
  const box = sheet.text(...baseOf(chain, place), stretch.label, options)
  if (!free) return box

  // The sheet knows the place of level and upright texts only.
  const slanted = labelBox(chain, place, stretch.width)
  sheet.occupy(slanted)
  return slanted
}
