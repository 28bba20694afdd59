// Water cabinets for tests, in one line each.

import { CABINET_ITEM_KEYS, type Water } from '../../records/water-cabinet.ts'
import type { CabinetItem, WaterCabinet } from '../cabinet-contents/cabinet.ts'
import { cabinetItemDef } from '../cabinet-contents/items.ts'
import type { LayoutScheme } from './layout-needs.ts'

/** What every cabinet has, from the first valve to a gauge behind the reducer. */
export const PLAIN_ITEMS = [
  'ball_valve:standard',
  'coarse_filter',
  'water_meter:plain',
  'check_valve',
  'pressure_reducer:piston',
  'pressure_gauge',
]

export const TEES: LayoutScheme = { system: 'tee', manifolds: [], branches: [] }

/** Items by key and variant, "backup_heater:storage"; per-water items stand on all waters. */
export function cabinetWith(
  items: readonly string[],
  { waters = ['cold', 'hot'], ...fields }: Partial<WaterCabinet> = {},
): WaterCabinet {
  const fitted = CABINET_ITEM_KEYS.flatMap((key) =>
    items.filter((item) => item.split(':')[0] === key),
  )
  return {
    segment: 'standard',
    hotSource: waters.includes('hot') ? 'central' : 'none',
    hotSourceAssumed: false,
    gas: false,
    pipe: 'ppr',
    pipeByClass: 'ppr',
    waters,
    entries: [],
    items: fitted.map((item) => itemOf(item, waters)),
    sensors: { wall: 0, cabinet: 0 },
    warnings: [],
    notes: [],
    ...fields,
  }
}

function itemOf(text: string, waters: readonly Water[]): CabinetItem {
  const [key = '', variant = null] = text.split(':')
  const { group, name, perWater, variants, ...item } = cabinetItemDef(key)
  const variantLabel = variants?.find(({ id }) => id === variant)?.label ?? null
  return {
    key: item.key,
    group,
    name,
    label: variantLabel ? `${name} — ${variantLabel}` : name,
    variant,
    variantLabel,
    waters: perWater ? waters : [],
    perUnit: 1,
    count: perWater ? waters.length : 1,
    changed: false,
  }
}
