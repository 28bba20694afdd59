// The fittings of one water on a vertical pipe, from the top down. Handles, dials and filters point to
// the pipe's own side: left of a cold pipe, right of a hot one. Millimetres.

import type { Water } from '../../../records/water-cabinet.ts'
import { sum } from '../../../room/lists.ts'
import type { WaterCabinet } from '../../cabinet-contents/cabinet.ts'
import { CABINET_DIMENSIONS } from '../dimensions.ts'
import { type ChainEntry, columnSequence } from '../fitting-chain.ts'
import type { CabinetPart, LayoutBox, LoosePart, Side } from '../layout.ts'
import { hasArrestor } from '../layout-needs.ts'
import {
  arrestorPart,
  chainFittings,
  type FilterKey,
  type Fitting,
  filterPart,
  filterSize,
  switchValve,
} from './fittings.ts'

/** One fitting's place on the pipe; places follow each other with a gap between them. */
export interface ColumnSlot {
  part: LoosePart
  side: Side
  h: number
  /** From the top of the place to the fitting's point on the pipe. */
  at: number
  /** Around that point. */
  box: LayoutBox
  /**
   * Filters only: water leaves the pipe and comes back through the filter's head. Signed distances
   * from the pipe to the head's middle and to the outer end of the detour.
   */
  detour?: { headX: number; outerX: number; headW: number }
}

export interface ColumnExtent {
  len: number
  /** Reach from the pipe to its own side and to the other. */
  out: number
  inn: number
}

/** Where the fittings of each water point. */
export const COLUMN_SIDES: Record<Water, Side> = { cold: -1, hot: 1 }

/** Free between the niche's top and the first fitting. */
export const TOP_GAP = 80
const GAP = CABINET_DIMENSIONS.gap
/** Half of the widest pipe; the least reach of a column. */
const PIPE_REACH = 13
/** From the pipe to a filter's head, and past the head to the detour. */
const HEAD_GAP = 34
const DETOUR_GAP = 40
/** Free above a filter's head, and below its bowl to take it off. */
const FILTER_ABOVE = 30
const FILTER_BELOW = 15

export function columnSlots(
  cabinet: Pick<WaterCabinet, 'items'>,
  water: Water,
  side: Side,
  arrestorOnColumn: boolean,
  bypassSwitch: boolean,
  chain: readonly ChainEntry[] = columnSequence(cabinet, water),
): ColumnSlot[] {
  const slots = chainFittings(cabinet, water, chain).map((one) =>
    typeof one === 'string' ? filterSlot(cabinet, water, one, side) : fittingSlot(one, side),
  )
  if (bypassSwitch) slots.push(fittingSlot(switchValve(), side))
  if (arrestorOnColumn && hasArrestor(cabinet, water)) slots.push(arrestorSlot(water, side))
  return slots
}

export function columnExtent(slots: readonly ColumnSlot[]): ColumnExtent {
  const reaches = slots.map(({ side, box }) =>
    side < 0 ? { out: -box.x0, inn: box.x1 } : { out: box.x1, inn: -box.x0 },
  )
  return {
    len: sum(slots.map(({ h }) => h)) + GAP * Math.max(0, slots.length - 1),
    out: Math.max(PIPE_REACH, ...reaches.map(({ out }) => out)),
    inn: Math.max(PIPE_REACH, ...reaches.map(({ inn }) => inn)),
  }
}

/** A fitting that hangs on its pipe; `top` is the upper end of its place. */
export interface HungFitting {
  slot: ColumnSlot
  part: CabinetPart
  top: number
}

/** The fittings on a pipe at `x`, the first one's place ending at the height `top`. */
export function hangSlots(slots: readonly ColumnSlot[], x: number, top: number): HungFitting[] {
  let next = top
  return slots.map((slot) => {
    const { part, side, h, at, box, detour } = slot
    const y = next - at
    const hung = {
      slot,
      top: next,
      part: { ...part, x: x + (detour?.headX ?? 0), y, axis: 'v', side, box: moved(box, x, y) },
    } as const
    next -= h + GAP
    return hung
  })
}

function moved({ x0, y0, x1, y1 }: LayoutBox, x: number, y: number): LayoutBox {
  return { x0: x0 + x, y0: y0 + y, x1: x1 + x, y1: y1 + y }
}

function fittingSlot({ part, before, after, toward, away }: Fitting, side: Side): ColumnSlot {
  const box = boxBeside(side, { out: toward, inn: away, up: before, down: after })
  return { part, side, h: before + after, at: before, box }
}

function filterSlot(
  cabinet: Pick<WaterCabinet, 'items'>,
  water: Water,
  key: FilterKey,
  side: Side,
): ColumnSlot {
  const { headW, headH, bowlH, drain } = filterSize(cabinet, key)
  const outer = HEAD_GAP + headW + DETOUR_GAP
  const hung = { headX: side * (HEAD_GAP + headW / 2), outerX: side * outer }
  const at = FILTER_ABOVE + headH / 2
  const down = headH / 2 + bowlH + drain
  return {
    part: filterPart(cabinet, water, key, hung),
    side,
    h: at + down + FILTER_BELOW,
    at,
    box: boxBeside(side, { out: outer + PIPE_REACH, inn: PIPE_REACH, up: at, down }),
    detour: { ...hung, headW },
  }
}

function arrestorSlot(water: Water, side: Side): ColumnSlot {
  const { len, b, stub, d, h } = CABINET_DIMENSIONS.hammer_arrestor
  const down = len / 2
  const up = h - down
  const box = boxBeside(side, { out: b + stub + d, inn: b, up, down })
  return { part: arrestorPart(water), side, h, at: up, box }
}

function boxBeside(
  side: Side,
  { out, inn, up, down }: Record<'out' | 'inn' | 'up' | 'down', number>,
): LayoutBox {
  return side < 0
    ? { x0: -out, y0: -down, x1: inn, y1: up }
    : { x0: -inn, y0: -down, x1: out, y1: up }
}
