// The fittings of one water on a level pipe, in the direction of the water. Handles and dials point up,
// the sump of the coarse filter hangs down, and a filter hangs on a loop above the pipe. Millimetres.

import type { Water } from '../../../records/water-cabinet.ts'
import type { WaterCabinet } from '../../cabinet-contents/cabinet.ts'
import { CABINET_DIMENSIONS } from '../dimensions.ts'
import { type ChainEntry, columnSequence } from '../fitting-chain.ts'
import type { LoosePart, Side } from '../layout.ts'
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
export interface RowSlot {
  part: LoosePart
  side: Side
  len: number
  /** Reach above the pipe's axis and below it. */
  up: number
  down: number
  /** What is drawn, where it is wider than the place. */
  boxW?: number
  loop?: FilterLoop
}

interface FilterLoop {
  /** From the pipe up to the middle of the filter's head. */
  rise: number
  headW: number
  headH: number
  /** The air valve on the head. */
  vent: number
}

/** From the start of a filter's place to the rising pipe, and from there to the head. */
export const LOOP_EDGE = 13
export const LOOP_ARM = 25
/** Free between the pipe and the bowl above it. */
const BOWL_GAP = 30
const CARTRIDGE_VENT = 24

export function rowSlots(
  cabinet: Pick<WaterCabinet, 'items'>,
  water: Water,
  d: number,
  arrestorOnRow: boolean,
  bypassSwitch: boolean,
  chain: readonly ChainEntry[] = columnSequence(cabinet, water),
  firstGauge = 0,
): RowSlot[] {
  const slots = chainFittings(cabinet, water, chain, firstGauge).map((one) =>
    typeof one === 'string' ? loopSlot(cabinet, water, one, d) : fittingSlot(one),
  )
  if (bypassSwitch) slots.push(fittingSlot(switchValve()))
  if (arrestorOnRow && hasArrestor(cabinet, water)) slots.push(arrestorSlot(water))
  return slots
}

function fittingSlot({ part, before, after, toward, away }: Fitting): RowSlot {
  const len = Math.ceil(before + after)
  switch (part.kind) {
    case 'coarse_filter':
      return { part, side: -1, len, up: away, down: Math.ceil(toward) }
    case 'pressure_gauge': // its dial hangs over the neighbours' pipe ends
      return { part, side: 1, len: part.dims.len, up: toward, down: away, boxW: len }
    default:
      return { part, side: 1, len, up: toward, down: away }
  }
}

function loopSlot(
  cabinet: Pick<WaterCabinet, 'items'>,
  water: Water,
  key: FilterKey,
  d: number,
): RowSlot {
  const { headW, headH, bowlH, drain } = filterSize(cabinet, key)
  const rise = d / 2 + BOWL_GAP + drain + bowlH + headH / 2
  const vent = key === 'cartridge_filter' ? CARTRIDGE_VENT : 0
  return {
    part: filterPart(cabinet, water, key, { loop: 1 }),
    side: 1,
    len: headW + 2 * (LOOP_EDGE + LOOP_ARM),
    up: rise + headH / 2 + vent,
    down: d / 2,
    loop: { rise, headW, headH, vent },
  }
}

function arrestorSlot(water: Water): RowSlot {
  const { len, d, h, b } = CABINET_DIMENSIONS.hammer_arrestor
  return { part: arrestorPart(water), side: 1, len: Math.max(len, d), up: h, down: b }
}
