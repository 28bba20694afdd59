// The fittings that sit on a pipe, with their sizes by variant and their reach from the pipe.
// Filters and hammer arrestors hang beside the pipe, on a column otherwise than on a row.

import type { Water } from '../../../records/water-cabinet.ts'
import { fittedItem, type WaterCabinet } from '../../cabinet-contents/cabinet.ts'
import { CABINET_DIMENSIONS as SIZES } from '../dimensions.ts'
import type { ChainEntry, ChainKey } from '../fitting-chain.ts'
import type { LoosePart } from '../layout.ts'

export type FilterKey = 'fine_filter' | 'cartridge_filter'

/** The reach is measured from the fitting's point on the pipe's axis. */
export interface Fitting {
  part: LoosePart
  /** Against the water and with it. */
  before: number
  after: number
  /** Across the pipe: to where its handle, dial or sump points, and the other way. */
  toward: number
  away: number
}

/** What a fitting is called: its gauge number counts along the whole water. */
interface FittingName {
  id: string
  spec: string
  water: Water
  variant: string | null
}

/** The fittings of a chain; filters are only named, for each layout hangs them in its own way. */
export function chainFittings(
  cabinet: Pick<WaterCabinet, 'items'>,
  water: Water,
  chain: readonly ChainEntry[],
  firstGauge = 0,
): (Fitting | FilterKey)[] {
  let gauges = firstGauge
  return chain.map(({ key }) => {
    if (isFilter(key)) return key
    if (key === 'pressure_gauge') gauges += 1
    return fitting(cabinet, water, key, gauges)
  })
}

function fitting(
  cabinet: Pick<WaterCabinet, 'items'>,
  water: Water,
  key: Exclude<ChainEntry['key'], FilterKey>,
  gaugeNumber: number,
): Fitting {
  const variant = fittedItem(cabinet, key)?.variant ?? null
  const id = key === 'pressure_gauge' ? `${water}:${key}:${gaugeNumber}` : `${water}:${key}`
  const name: FittingName = { id, spec: key, water, variant }
  switch (key) {
    case 'ball_valve': {
      const dims = variant === 'full_bore' ? SIZES.ball_valve.full_bore : SIZES.ball_valve.standard
      return onPipe({ ...name, kind: key, dims }, dims.len, dims.b + dims.lever, dims.b)
    }
    case 'leak_valve': {
      const dims = SIZES.leak_valve
      const length = Math.max(dims.len, dims.ah)
      return onPipe({ ...name, kind: key, dims }, length, dims.b + dims.stem + dims.aw, dims.b)
    }
    case 'coarse_filter': {
      const dims = SIZES.coarse_filter
      // The sump slants forward at 45° and reaches as far along the pipe as across it.
      const sump = dims.sump * Math.SQRT1_2 + dims.sumpW / 2
      return {
        part: { ...name, kind: key, dims },
        before: dims.len / 2,
        after: Math.max(dims.len / 2, sump),
        toward: Math.max(dims.b, sump),
        away: dims.b,
      }
    }
    case 'water_meter': {
      const pulse = variant === 'pulse' ? 1 : 0
      const dims = { ...SIZES.water_meter, pulse } as const
      const radius = dims.dial / 2
      const length = dims.len + 2 * dims.coupling
      return onPipe({ ...name, kind: key, dims }, length, radius + pulse * PULSE_OUTPUT, radius)
    }
    case 'check_valve': {
      const dims = SIZES.check_valve
      return onPipe({ ...name, kind: key, dims }, dims.len, dims.b, dims.b)
    }
    case 'pressure_reducer': {
      const { piston, membrane } = SIZES.pressure_reducer
      const dims = variant === 'piston' ? piston : membrane
      const length = Math.max(dims.len, dims.bonnetD)
      return onPipe({ ...name, kind: key, dims }, length, dims.b + dims.bonnet, dims.b)
    }
    case 'pressure_gauge': {
      const dims = SIZES.pressure_gauge
      const length = Math.max(dims.len, dims.dial)
      return onPipe({ ...name, kind: key, dims }, length, dims.b + dims.stem + dims.dial, dims.b)
    }
  }
}

/** The socket for the signal cable on a meter's dial. */
const PULSE_OUTPUT = 14

/** The valve that shuts off the building's hot water while the backup heater works. */
export function switchValve(): Fitting {
  const id = 'bypass:valve:switch'
  const dims = SIZES.ball_valve.standard
  return onPipe(
    { id, kind: 'bypass_valve', spec: 'bypass_valve', water: 'hot', variant: 'standard', dims },
    dims.len,
    dims.b + dims.lever,
    dims.b,
  )
}

export function filterSize(cabinet: Pick<WaterCabinet, 'items'>, key: FilterKey) {
  if (key === 'fine_filter') return SIZES.fine_filter
  const { bb10, bb20_steel } = SIZES.cartridge_filter
  return fittedItem(cabinet, key)?.variant === 'bb20_steel' ? bb20_steel : bb10
}

/** `hung` tells the drawing how the filter is joined to its pipe. */
export function filterPart(
  cabinet: Pick<WaterCabinet, 'items'>,
  water: Water,
  key: FilterKey,
  hung: { headX: number; outerX: number } | { loop: 1 },
): LoosePart {
  const variant = fittedItem(cabinet, key)?.variant ?? null
  const dims = { ...filterSize(cabinet, key), ...hung }
  return { id: `${water}:${key}`, kind: key, spec: key, water, variant, dims }
}

export function arrestorPart(water: Water, onManifold?: 1): LoosePart {
  const kind = 'hammer_arrestor'
  const dims = { ...SIZES.hammer_arrestor, ...(onManifold && { onManifold }) }
  return { id: `${water}:${kind}`, kind, spec: kind, water, variant: null, dims }
}

function isFilter(key: ChainKey | 'pressure_gauge'): key is FilterKey {
  return key === 'fine_filter' || key === 'cartridge_filter'
}

function onPipe(part: LoosePart, length: number, toward: number, away: number): Fitting {
  return { part, before: length / 2, after: length / 2, toward, away }
}
