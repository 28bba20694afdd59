// The cabinet at a flat's water inlet: what stands in it by quality class and by the crew's changes.

import type { Segment } from '../../records/segments.ts'
import type {
  CabinetGroup,
  CabinetItemKey,
  HotSource,
  NodePipe,
  Water,
  WaterCabinetDoc,
} from '../../records/water-cabinet.ts'
import { type CabinetEntry, cabinetEntries } from './entries.ts'
import { resolveHotSource } from './hot-source.ts'
import { cabinetWarnings, type HeaterFixture } from './warnings.ts'

export interface WaterCabinetInput extends HeaterFixture {
  segment: Segment
  /** The crew's changes. */
  doc?: WaterCabinetDoc | undefined
  /** Whether the building brings hot water too, where the crew has said it. */
  inletHot?: boolean | undefined
  hasHotOutlets: boolean
  /** Leak sensors on the flat's walls. */
  wallSensors: number
}

/** A fitted item. */
export interface CabinetItem {
  key: CabinetItemKey
  group: CabinetGroup
  name: string
  /** The name with the chosen variant, where there is a choice. */
  label: string
  variant: string | null
  variantLabel: string | null
  /** Empty for an item that does not belong to one water. */
  waters: readonly Water[]
  /** Pieces on each water, or in the cabinet. */
  perUnit: number
  /** All pieces. */
  count: number
  changed: boolean
}

export interface WaterCabinet {
  segment: Segment
  hotSource: HotSource | 'none'
  /** Nobody said where the hot water comes from. */
  hotSourceAssumed: boolean
  gas: boolean
  pipe: NodePipe
  pipeByClass: NodePipe
  /** What passes through the cabinet. */
  waters: readonly Water[]
  /** All items that there are, fitted or not. */
  entries: readonly CabinetEntry[]
  /** The fitted ones. */
  items: readonly CabinetItem[]
  /** Leak sensors on the flat's walls and on the cabinet's floor. */
  sensors: { wall: number; cabinet: number }
  warnings: readonly string[]
  notes: readonly string[]
}

const PIPE_BY_CLASS: Record<Segment, NodePipe> = {
  economy: 'ppr',
  standard: 'ppr',
  comfort: 'pex',
  elite: 'steel',
}

/** The connections inside the cabinet, where the crew chose none. */
export function nodePipeByClass(segment: Segment): NodePipe {
  return PIPE_BY_CLASS[segment]
}

export function waterCabinet(input: WaterCabinetInput): WaterCabinet {
  const { segment, doc, wallSensors } = input
  const { source: hotSource, assumed } = resolveHotSource(
    doc,
    input.inletHot,
    input.hasHeaterFixture,
    input.hasHotOutlets,
  )
  const gas = doc?.gas ?? (hotSource === 'gas_boiler' || hotSource === 'gas_heater')
  const context = { segment, hotSource, gas, wallSensors }
  const waters: Water[] = hotSource === 'central' ? ['cold', 'hot'] : ['cold']

  const entries = cabinetEntries(context, waters, doc?.items ?? {})
  const byKey = new Map(entries.map((entry) => [entry.key, entry]))
  const sensor = byKey.get('cabinet_sensor')
  const pipeByClass = nodePipeByClass(segment)
  return {
    segment,
    hotSource,
    hotSourceAssumed: assumed,
    gas,
    pipe: doc?.pipe ?? pipeByClass,
    pipeByClass,
    waters,
    entries,
    items: entries.filter(({ on }) => on).map(itemOf),
    sensors: { wall: wallSensors, cabinet: sensor?.on ? sensor.count1 : 0 },
    ...cabinetWarnings(context, waters, byKey, input),
  }
}

/**
 * The cabinet at a water inlet; null without one, or where nothing says what stands in it. Where nothing
 * closes the water at a leak, it has no sensors and no battery for that either.
 */
export function listedCabinet({
  cabinet,
  leak,
}: {
  cabinet?: WaterCabinet
  leak?: object | null
}): WaterCabinet | null {
  if (!cabinet || !Array.isArray(cabinet.items)) return null
  if (leak !== null) return cabinet

  const items = cabinet.items.filter(({ group }) => group !== 'leak')
  return { ...cabinet, items, sensors: { ...cabinet.sensors, cabinet: 0 } }
}

/** The item with this key, if the cabinet has it. */
export function fittedItem(
  { items }: Pick<WaterCabinet, 'items'>,
  key: CabinetItemKey,
): CabinetItem | undefined {
  return items.find((item) => item.key === key)
}

function itemOf(entry: CabinetEntry): CabinetItem {
  const { key, group, name, variant, variants, waters, changed } = entry
  const variantLabel = variants.find(({ id }) => id === variant)?.label ?? null
  const perUnit = entry.count ? entry.count1 : 1
  return {
    key,
    group,
    name,
    label: variantLabel && variants.length > 1 ? `${name} — ${variantLabel}` : name,
    variant,
    variantLabel,
    waters,
    perUnit,
    count: entry.perWater ? perUnit * waters.length : perUnit,
    changed,
  }
}
