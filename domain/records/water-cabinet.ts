// The cabinet at a flat's water inlet: what the crew changed of its computed make-up,
// and the vocabularies and Russian names that all its users share. Sizes are whole millimetres.

import * as v from 'valibot'
import { intBetween, textUpTo } from './fields.ts'

/** The two waters; whatever goes through both takes the cold one first. */
export const WATERS = ['cold', 'hot'] as const
export type Water = (typeof WATERS)[number]

/** Where the flat's hot water comes from. */
export const HotSource = v.picklist([
  'central',
  'gas_boiler',
  'gas_heater',
  'electric_storage',
  'electric_instant',
])
export type HotSource = v.InferOutput<typeof HotSource>

/** What the connections inside the cabinet are made of. */
export const NodePipe = v.picklist(['ppr', 'pex', 'steel', 'copper'])
export type NodePipe = v.InferOutput<typeof NodePipe>

/** On the floor beside the risers, or in the niche above a toilet's installation frame. */
export const CabinetMount = v.picklist(['floor', 'over_installation'])
export type CabinetMount = v.InferOutput<typeof CabinetMount>

/** Items that are fitted once on each water. */
export const PER_WATER_KEYS = [
  'ball_valve',
  'leak_valve',
  'coarse_filter',
  'water_meter',
  'check_valve',
  'pressure_reducer',
  'fine_filter',
  'cartridge_filter',
  'pressure_gauge',
  'hammer_arrestor',
] as const
export type PerWaterKey = (typeof PER_WATER_KEYS)[number]

/** All items, in the order in which everything lists them. */
export const CABINET_ITEM_KEYS = [
  ...PER_WATER_KEYS,
  'leak_controller',
  'cabinet_sensor',
  'leak_ups',
  'backup_heater',
  'boiler_ups',
  'flue_kit',
  'gas_alarm',
  'node_frame',
  'labels',
  'access',
] as const
export type CabinetItemKey = (typeof CABINET_ITEM_KEYS)[number]

/** The measured niche above a toilet's installation frame. */
export const CabinetSpaceDoc = v.object({
  frameHeightMm: v.optional(intBetween(600, 2000)),
  boxDepthMm: v.optional(intBetween(80, 1200)),
})
export type CabinetSpaceDoc = v.InferOutput<typeof CabinetSpaceDoc>

/** The crew's change to one item; an absent field keeps what the quality class gives. */
export const CabinetItemOverride = v.object({
  cold: v.optional(v.boolean()),
  hot: v.optional(v.boolean()),
  /** Of an item that does not belong to one water. */
  on: v.optional(v.boolean()),
  variant: v.optional(textUpTo(40)),
  count: v.optional(intBetween(0, 10)),
})
export type CabinetItemOverride = v.InferOutput<typeof CabinetItemOverride>

export const WaterCabinetDoc = v.object({
  hotSource: v.optional(HotSource),
  gas: v.optional(v.boolean()),
  pipe: v.optional(NodePipe),
  mount: v.optional(CabinetMount),
  space: v.optional(CabinetSpaceDoc),
  /** By item key; a key that names no item is kept and means nothing. */
  items: v.optional(
    v.pipe(
      v.record(textUpTo(40), CabinetItemOverride),
      v.maxEntries(CABINET_ITEM_KEYS.length, 'Слишком много правок шкафа.'),
    ),
  ),
})
export type WaterCabinetDoc = v.InferOutput<typeof WaterCabinetDoc>

export const WATER_LABELS: Record<Water, string> = { cold: 'ХВС', hot: 'ГВС' }

export const HOT_SOURCE_LABELS: Record<HotSource | 'none', string> = {
  central: 'Центральная горячая вода (от стояка)',
  gas_boiler: 'Газовый двухконтурный котёл',
  gas_heater: 'Газовая колонка',
  electric_storage: 'Электрический накопительный бойлер',
  electric_instant: 'Электрический проточный нагреватель',
  none: 'Горячей воды нет',
}

export const NODE_PIPE_LABELS: Record<NodePipe, string> = {
  ppr: 'Полипропилен (ППР)',
  pex: 'PEX + латунные фитинги',
  steel: 'Нержавейка под пресс',
  copper: 'Медь (пайка или пресс)',
}

export const CABINET_GROUP_LABELS = {
  water: 'Арматура на каждую воду',
  leak: 'Защита от протечек',
  heat: 'Горячая вода',
  gas: 'Газ',
  mount: 'Сам шкаф',
} as const
/** The headings under which a cabinet's items stand. */
export type CabinetGroup = keyof typeof CABINET_GROUP_LABELS

export const CABINET_MOUNT_LABELS: Record<CabinetMount, string> = {
  floor: 'От пола, у стояков',
  over_installation: 'Над инсталляцией',
}
