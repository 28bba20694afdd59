// The fittings of one water in the order in which it passes them, from the riser to the flat.
// Layouts place them in this order, and schemes draw them in it.

import type { CabinetItemKey, Water } from '../../records/water-cabinet.ts'
import type { WaterCabinet } from '../cabinet-contents/cabinet.ts'

/** Where a pressure gauge may sit; each spot has its place among the fittings. */
export type GaugeSpot =
  | 'start'
  | 'after_meter'
  | 'before_reducer'
  | 'after_reducer'
  | 'after_fine'
  | 'before_cartridge'
  | 'after_cartridge'
  | 'end'

export type ChainKey =
  | 'ball_valve'
  | 'leak_valve'
  | 'coarse_filter'
  | 'water_meter'
  | 'check_valve'
  | 'pressure_reducer'
  | 'fine_filter'
  | 'cartridge_filter'

export type ChainEntry = { key: ChainKey } | { key: 'pressure_gauge'; spot: GaugeSpot }

export type ColumnToken = ChainKey | `g:${GaugeSpot}`

const FULL_CHAIN: readonly ChainEntry[] = [
  { key: 'ball_valve' },
  { key: 'leak_valve' },
  gauge('start'),
  { key: 'coarse_filter' },
  { key: 'water_meter' },
  gauge('after_meter'),
  { key: 'check_valve' },
  gauge('before_reducer'),
  { key: 'pressure_reducer' },
  gauge('after_reducer'),
  { key: 'fine_filter' },
  gauge('after_fine'),
  gauge('before_cartridge'),
  { key: 'cartridge_filter' },
  gauge('after_cartridge'),
  gauge('end'),
]

/** The names of the full chain's places, in their order. */
export const COLUMN_TOKENS: readonly ColumnToken[] = FULL_CHAIN.map(columnToken)

/** The part of the chain that may hang on the pipe coming down from the riser. */
export const DROP_TOKENS: readonly ColumnToken[] = COLUMN_TOKENS.slice(
  0,
  COLUMN_TOKENS.indexOf('check_valve') + 1,
)

/** The best spots for so many gauges beside these items, the most useful first. */
export function gaugeSpots(keys: ReadonlySet<CabinetItemKey>, count: number): GaugeSpot[] {
  const reducer = keys.has('pressure_reducer')
  const cartridge = keys.has('cartridge_filter')
  const spots: (GaugeSpot | false)[] = [
    reducer && 'after_reducer',
    cartridge && 'after_cartridge',
    cartridge && 'before_cartridge',
    reducer && 'before_reducer',
    !cartridge && keys.has('fine_filter') && 'after_fine',
    'end',
    'start',
    'after_meter',
  ]
  return spots.filter((spot) => spot !== false).slice(0, Math.max(0, count))
}

/** What stands on this water, from the riser on, with gauges where they tell most. */
export function columnSequence(cabinet: Pick<WaterCabinet, 'items'>, water: Water): ChainEntry[] {
  const items = cabinet.items.filter(({ waters }) => waters.includes(water))
  const keys = new Set(items.map(({ key }) => key))
  const gauges = items.find(({ key }) => key === 'pressure_gauge')?.perUnit ?? 0
  const spots = gaugeSpots(keys, gauges)
  return FULL_CHAIN.filter((entry) =>
    'spot' in entry ? spots.includes(entry.spot) : keys.has(entry.key),
  )
}

/** The entry's place in the full chain: "water_meter", or "g:end" for a gauge. */
export function columnToken(entry: ChainEntry): ColumnToken {
  return 'spot' in entry ? `g:${entry.spot}` : entry.key
}

function gauge(spot: GaugeSpot): ChainEntry {
  return { key: 'pressure_gauge', spot }
}
