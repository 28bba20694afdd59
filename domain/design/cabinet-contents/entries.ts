// Each item of the water cabinet: what the quality class fits, and what the crew made of it.

import { segmentRank } from '../../estimate/segments.ts'
import type {
  CabinetGroup,
  CabinetItemKey,
  CabinetItemOverride,
  Water,
} from '../../records/water-cabinet.ts'
import { clamp } from '../../room/geometry.ts'
import {
  CABINET_ITEM_DEFS,
  type CabinetClassContext,
  type CabinetItemDef,
  type CabinetVariant,
} from './items.ts'

export interface CabinetEntry {
  key: CabinetItemKey
  group: CabinetGroup
  name: string
  perWater: boolean
  variants: readonly CabinetVariant[]
  /** The least and the most pieces; null for items that are not counted in pieces. */
  count: { min: number; max: number } | null
  norm: string | null
  /** The item makes sense in this flat. */
  applicable: boolean
  /** Where a per-water item is fitted; always empty for the others. */
  waters: readonly Water[]
  on: boolean
  variant: string | null
  /** Pieces on each water, or in the cabinet. */
  count1: number
  /** Pieces when the crew names no number. */
  countDefault: number
  /** What the quality class alone gives. */
  byClass: { waters: readonly Water[]; on: boolean; variant: string | null; count1: number }
  /** The crew's changes make the item differ from what the class gives. */
  changed: boolean
}

/** One entry for each item that there is, in their usual order; `overrides` go by item key. */
export function cabinetEntries(
  context: CabinetClassContext,
  waters: readonly Water[],
  overrides: Readonly<Record<string, CabinetItemOverride>>,
): CabinetEntry[] {
  const entries = CABINET_ITEM_DEFS.map((item) =>
    entryOf(item, context, waters, overrides[item.key] ?? {}),
  )
  const cartridge = entries.find(({ key }) => key === 'cartridge_filter')!
  return entries.map((entry) =>
    entry.key === 'pressure_gauge'
      ? withGauges(entry, overrides[entry.key] ?? {}, context, cartridge)
      : entry,
  )
}

function entryOf(
  item: CabinetItemDef,
  context: CabinetClassContext,
  waters: readonly Water[],
  override: CabinetItemOverride,
): CabinetEntry {
  const { key, group, name, perWater, variants = [], count = null, norm = null } = item
  const applicable = item.applicable?.(context) ?? true
  const whole = item.byClass(context, null)
  const asked = perWater ? waters.map((water) => item.byClass(context, water)) : [whole]

  const classWaters = perWater ? waters.filter((_, i) => asked[i]!.on) : []
  const classOn = asked.some(({ on }) => on)
  const classVariant =
    asked.find(({ variant }) => variant !== undefined)?.variant ?? variants[0]?.id ?? null
  const countDefault = whole.count ?? 1

  const chosenWaters = waters.filter((water) => override[water] ?? classWaters.includes(water))
  const on = applicable && (perWater ? chosenWaters.length > 0 : (override.on ?? classOn))
  const variant = variants.find(({ id }) => id === override.variant)?.id ?? classVariant
  const count1 =
    count && override.count !== undefined
      ? clamp(override.count, count.min, count.max)
      : countDefault

  const fittedElsewhere = perWater
    ? !sameWaters(chosenWaters, classWaters)
    : (override.on ?? classOn) !== classOn
  return {
    key,
    group,
    name,
    perWater,
    variants,
    count,
    norm,
    applicable,
    waters: applicable && perWater ? chosenWaters : [],
    on,
    variant,
    count1,
    countDefault,
    byClass: { waters: classWaters, on: classOn, variant: classVariant, count1: countDefault },
    changed: fittedElsewhere || variant !== classVariant || count1 !== countDefault,
  }
}

/** A cartridge filter wants gauges on both of its sides, also one that the crew has added. */
function withGauges(
  entry: CabinetEntry,
  override: CabinetItemOverride,
  context: CabinetClassContext,
  cartridge: CabinetEntry,
): CabinetEntry {
  const classCount = Math.max(1, defaultGauges(context, cartridge.byClass.waters.length > 0))
  const countDefault = Math.max(1, defaultGauges(context, cartridge.waters.length > 0))
  const count1 = override.count === undefined ? countDefault : entry.count1
  return {
    ...entry,
    count1,
    countDefault,
    byClass: { ...entry.byClass, count1: classCount },
    changed: !sameWaters(entry.waters, entry.byClass.waters) || count1 !== countDefault,
  }
}

/** Both lists name the cold water first. */
function sameWaters(a: readonly Water[], b: readonly Water[]): boolean {
  return a.join() === b.join()
}

/** Gauges on each water. */
function defaultGauges({ segment }: CabinetClassContext, withCartridge: boolean): number {
  if (segmentRank(segment) < segmentRank('standard')) return 0
  if (!withCartridge) return 1
  return segment === 'elite' ? 3 : 2
}
