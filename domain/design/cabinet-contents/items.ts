// What can stand in the cabinet at a flat's water inlet, and what each quality class puts there.
// A class rule is asked for one water at a time, or for none when it decides for the whole cabinet.

import { segmentRank } from '../../estimate/segments.ts'
import type { Segment } from '../../records/segments.ts'
import {
  CABINET_ITEM_KEYS,
  type CabinetGroup,
  type CabinetItemKey,
  type HotSource,
  PER_WATER_KEYS,
  type Water,
} from '../../records/water-cabinet.ts'

/** What the class rules know of a flat. */
export interface CabinetClassContext {
  segment: Segment
  hotSource: HotSource | 'none'
  gas: boolean
  /** Leak sensors on the flat's walls. */
  wallSensors: number
}

export interface CabinetVariant {
  id: string
  label: string
}

/** An absent variant means the item's first one, an absent count one piece. */
export interface ClassChoice {
  on: boolean
  variant?: string
  count?: number
}

export interface CabinetItemDef {
  key: CabinetItemKey
  group: CabinetGroup
  name: string
  /** Fitted on each water, not once for the cabinet. */
  perWater: boolean
  variants?: readonly CabinetVariant[]
  /** Of items that are counted in pieces. */
  count?: { min: number; max: number }
  /** What the building code asks for. */
  norm?: string
  /** Absent for items that fit every flat. */
  applicable?: (context: CabinetClassContext) => boolean
  byClass: (context: CabinetClassContext, water: Water | null) => ClassChoice
}

const ALWAYS: ClassChoice = { on: true }
const OFF: ClassChoice = { on: false }

/** Valves that close by themselves, and what closes them. */
const leakProtected = (context: CabinetClassContext) =>
  reaches(context, 'comfort') || context.wallSensors > 0

const DEFINITIONS: Record<CabinetItemKey, Omit<CabinetItemDef, 'key' | 'perWater'>> = {
  ball_valve: {
    group: 'water',
    name: 'Кран шаровой на вводе',
    variants: [
      { id: 'standard', label: 'латунный ¾″' },
      { id: 'full_bore', label: 'полнопроходной ¾″' },
    ],
    norm: 'запорный кран на вводе в квартиру',
    byClass: (context) => variant(reaches(context, 'elite') ? 'full_bore' : 'standard'),
  },
  leak_valve: {
    group: 'leak',
    name: 'Кран с электроприводом',
    byClass: (context) => ({ on: leakProtected(context) }),
  },
  coarse_filter: {
    group: 'water',
    name: 'Фильтр грубой очистки (грязевик)',
    norm: 'фильтр перед счётчиком',
    byClass: () => ALWAYS,
  },
  water_meter: {
    group: 'water',
    name: 'Счётчик воды',
    variants: [
      { id: 'plain', label: 'обычный' },
      { id: 'pulse', label: 'с импульсным выходом' },
    ],
    norm: 'счётчик на вводе',
    byClass: (context) => variant(reaches(context, 'comfort') ? 'pulse' : 'plain'),
  },
  check_valve: {
    group: 'water',
    name: 'Обратный клапан',
    norm: 'обратный клапан у счётчика',
    byClass: () => ALWAYS,
  },
  pressure_reducer: {
    group: 'water',
    name: 'Редуктор давления',
    variants: [
      { id: 'piston', label: 'поршневой' },
      { id: 'membrane', label: 'мембранный' },
    ],
    byClass: (context) => variant(reaches(context, 'standard') ? 'membrane' : 'piston'),
  },
  fine_filter: {
    group: 'water',
    name: 'Фильтр тонкой очистки с промывкой',
    byClass: (context) => ({ on: reaches(context, 'standard') }),
  },
  cartridge_filter: {
    group: 'water',
    name: 'Магистральный фильтр (колба)',
    variants: [
      { id: 'bb10', label: '10″, пластик' },
      { id: 'bb20_steel', label: '20″, нержавейка' },
    ],
    byClass: (context, water) => {
      if (reaches(context, 'elite')) return variant('bb20_steel')
      return { on: reaches(context, 'comfort') && water === 'cold', variant: 'bb10' }
    },
  },
  pressure_gauge: {
    group: 'water',
    name: 'Манометр',
    count: { min: 1, max: 4 },
    byClass: (context) => ({ on: reaches(context, 'standard') }),
  },
  hammer_arrestor: {
    group: 'water',
    name: 'Гаситель гидроудара',
    byClass: (context, water) => ({
      on: reaches(context, 'elite') || (reaches(context, 'comfort') && water === 'cold'),
    }),
  },
  leak_controller: {
    group: 'leak',
    name: 'Контроллер защиты от протечек',
    variants: [
      { id: 'basic', label: 'базовый 220 В' },
      { id: 'wifi', label: 'Wi-Fi, 12 В, с аккумулятором' },
    ],
    byClass: (context) => ({
      on: leakProtected(context),
      variant: reaches(context, 'comfort') ? 'wifi' : 'basic',
    }),
  },
  cabinet_sensor: {
    group: 'leak',
    name: 'Датчик протечки в шкафу',
    count: { min: 1, max: 4 },
    byClass: (context) => ({
      on: reaches(context, 'comfort'),
      count: reaches(context, 'elite') ? 2 : 1,
    }),
  },
  leak_ups: {
    group: 'leak',
    name: 'ИБП контроллера на DIN-рейку',
    byClass: (context) => ({ on: reaches(context, 'elite') }),
  },
  backup_heater: {
    group: 'heat',
    name: 'Резервный нагреватель с переключением',
    variants: [
      { id: 'storage', label: 'накопительный бойлер 50–80 л' },
      { id: 'instant6', label: 'проточный 6 кВт' },
      { id: 'instant8', label: 'проточный 8 кВт' },
    ],
    applicable: ({ hotSource }) => hotSource === 'central',
    byClass: (context) => ({ on: reaches(context, 'comfort'), variant: 'storage' }),
  },
  boiler_ups: {
    group: 'heat',
    name: 'Стабилизатор и ИБП котла',
    applicable: ({ hotSource }) => hotSource === 'gas_boiler',
    byClass: () => ALWAYS,
  },
  flue_kit: {
    group: 'heat',
    name: 'Коаксиальный дымоход котла',
    applicable: ({ hotSource }) => hotSource === 'gas_boiler',
    byClass: () => ALWAYS,
  },
  gas_alarm: {
    group: 'gas',
    name: 'Сигнализатор газа (метан + CO) с клапаном',
    norm: 'сигнализатор загазованности с клапаном в квартире с газом (СН КР 42-01:2020, СН РК 4.03-01-2011)',
    applicable: ({ gas }) => gas,
    byClass: () => ALWAYS,
  },
  node_frame: {
    group: 'mount',
    name: 'Крепление узла',
    variants: [
      { id: 'clamps', label: 'хомуты на трубах' },
      { id: 'profile', label: 'рама из монтажного профиля' },
      { id: 'panel', label: 'панель (рифлёный лист) + профиль + демпферы' },
    ],
    byClass: ({ segment }) =>
      variant(
        { economy: 'clamps', standard: 'clamps', comfort: 'profile', elite: 'panel' }[segment],
      ),
  },
  labels: {
    group: 'mount',
    name: 'Маркировка',
    variants: [
      { id: 'stickers', label: 'наклейки ХВС / ГВС' },
      { id: 'tags', label: 'бирка на каждом выходе коллектора' },
    ],
    byClass: (context) => {
      if (!reaches(context, 'comfort')) return OFF
      return variant(reaches(context, 'elite') ? 'tags' : 'stickers')
    },
  },
  access: {
    group: 'mount',
    name: 'Доступ к узлу',
    variants: [
      { id: 'hatch', label: 'люк 30×30' },
      { id: 'hatch_large', label: 'люк от 40×60' },
      { id: 'hidden_hatch', label: 'невидимый люк под плитку' },
      { id: 'door', label: 'дверь на всю высоту шкафа' },
    ],
    byClass: ({ segment }) =>
      variant(
        {
          economy: 'hatch',
          standard: 'hatch_large',
          comfort: 'hidden_hatch',
          elite: 'door',
        }[segment],
      ),
  },
}

const PER_WATER: readonly CabinetItemKey[] = PER_WATER_KEYS

/** All items, in the order in which everything lists them. */
export const CABINET_ITEM_DEFS: readonly CabinetItemDef[] = CABINET_ITEM_KEYS.map((key) => ({
  key,
  perWater: PER_WATER.includes(key),
  ...DEFINITIONS[key],
}))

/** Throws for a key that names no item. */
export function cabinetItemDef(key: string): CabinetItemDef {
  const found = CABINET_ITEM_DEFS.find((item) => item.key === key)
  if (!found) throw new Error(`unknown cabinet item ${key}`)
  return found
}

function reaches({ segment }: CabinetClassContext, least: Segment): boolean {
  return segmentRank(segment) >= segmentRank(least)
}

function variant(id: string): ClassChoice {
  return { on: true, variant: id }
}
