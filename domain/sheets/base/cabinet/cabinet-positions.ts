// The numbered list of everything that belongs to the water cabinet. Its numbers stand on the front view
// and on the connection scheme too.

import type { CabinetLayout, PartKind } from '../../../design/cabinet/layout.ts'
import {
  type CabinetItem,
  fittedItem,
  type WaterCabinet,
} from '../../../design/cabinet-contents/cabinet.ts'
import type { OutsideItem, WaterInletNode } from '../../../design/plumbing/inlet.ts'
import { outputsText } from '../../../design/plumbing/texts.ts'
import {
  CABINET_ITEM_KEYS,
  type CabinetItemKey,
  NODE_PIPE_LABELS,
  WATER_LABELS,
  type Water,
} from '../../../records/water-cabinet.ts'
import { glyphSafe } from '../text.ts'

type BypassKey = 'bypass_valve' | 'bypass_check' | 'safety_valve'

export type PositionKey =
  CabinetItemKey | `manifold:${Water}` | 'wall_sensor' | BypassKey | 'node_pipe'

export interface CabinetPosition {
  /** From 1. */
  pos: number
  key: PositionKey
  name: string
  qty: string
  /** Where the sheet shows it: the front view has a leader to it. */
  shown: 'front' | 'scheme' | 'none'
}

type Row = Omit<CabinetPosition, 'pos'>

/** What the list reads of the flat's plumbing scheme. */
export interface PositionScheme {
  inlet: Pick<WaterInletNode, 'space' | 'leak' | 'gasNote'> & {
    outside: readonly Pick<OutsideItem, 'key' | 'roomName' | 'pipeM'>[]
  }
}

export function cabinetPositions(
  cabinet: WaterCabinet,
  scheme: PositionScheme,
  layout: CabinetLayout,
): CabinetPosition[] {
  const rows = CABINET_ITEM_KEYS.flatMap((key) => {
    const item = fittedItem(cabinet, key)
    const own = item ? [itemRow(item, scheme, layout), ...rowsAfter(key, layout)] : []
    return key === 'cabinet_sensor' ? [...own, ...wallSensorRows(scheme)] : own
  })
  const pipes: Row = {
    key: 'node_pipe',
    name: `Трубы и фитинги обвязки узла — ${NODE_PIPE_LABELS[cabinet.pipe]}`,
    qty: 'компл.',
    shown: 'none',
  }
  return [...withManifolds(rows, layout), pipes].map(({ name, ...row }, i) => ({
    pos: i + 1,
    name: glyphSafe(name),
    ...row,
  }))
}

function itemRow(item: CabinetItem, scheme: PositionScheme, layout: CabinetLayout): Row {
  const { key, count } = item
  return {
    key,
    name: itemName(item, scheme, layout),
    qty: String(count),
    shown: whereShown(item, layout),
  }
}

const BESIDE_CABINET: Partial<Record<CabinetItemKey, string>> = {
  leak_controller: 'вне ниши',
  boiler_ups: 'вне шкафа',
  flue_kit: 'вне шкафа',
  gas_alarm: 'вне шкафа',
}

function itemName(item: CabinetItem, { inlet }: PositionScheme, layout: CabinetLayout): string {
  const { key, label, waters, perUnit } = item
  if (key === 'access' && layout.access && overInstallation(layout)) return layout.access.label
  if (layout.outside.some((entry) => entry.key === key)) {
    const room = inlet.outside.find((entry) => entry.key === key)?.roomName
    return `${label} — вне шкафа${room ? ` («${room}»)` : ''}`
  }
  const place = BESIDE_CABINET[key]
  if (place) return `${label} — ${place}`

  const each = key === 'pressure_gauge' && perUnit > 1 ? `, по ${perUnit} на воду` : ''
  const names = waters.map((water) => WATER_LABELS[water]).join(', ')
  return `${label}${each}${names && ` (${names})`}`
}

const ON_SCHEME_ONLY: readonly CabinetItemKey[] = ['boiler_ups', 'gas_alarm', 'flue_kit']

function whereShown({ key, variant }: CabinetItem, layout: CabinetLayout): Row['shown'] {
  const { parts, outside, frame, access, manifolds } = layout
  const onFront =
    parts.some(({ spec }) => spec === key) ||
    outside.some((entry) => entry.key === key) ||
    (key === 'node_frame' && frame !== null) ||
    (key === 'access' && access !== null) ||
    (key === 'labels' && (variant === 'stickers' || manifolds.length > 0))
  if (onFront) return 'front'
  return ON_SCHEME_ONLY.includes(key) ? 'scheme' : 'none'
}

/** What belongs to an item but is no item itself. */
function rowsAfter(key: CabinetItemKey, layout: CabinetLayout): Row[] {
  if (key === 'hammer_arrestor') return manifoldRows(layout)
  return key === 'backup_heater' ? bypassRows(layout) : []
}

/** They belong to the cabinet's controller, whether or not a sensor lies in the cabinet, too. */
function wallSensorRows({ inlet }: PositionScheme): Row[] {
  const sensors = inlet.leak?.sensors ?? 0
  if (sensors === 0) return []
  const name = 'Датчик протечки под прибором (точки на развёртках)'
  return [{ key: 'wall_sensor', name, qty: String(sensors), shown: 'scheme' }]
}

const BYPASS_NAMES: Record<BypassKey & PartKind, string> = {
  bypass_valve: 'Кран шаровой 3/4" — переключение на резервный нагреватель',
  bypass_check: 'Клапан обратный 3/4" — подача холодной к нагревателю',
  safety_valve: 'Клапан предохранительный 6 бар (группа безопасности бойлера)',
}
const BYPASS_KEYS: readonly BypassKey[] = ['bypass_valve', 'bypass_check', 'safety_valve']

/** The fittings of a backup heater, those in the cabinet and those at a heater elsewhere. */
function bypassRows({ parts, outside }: CabinetLayout): Row[] {
  const atHeater = outside.find(({ key }) => key === 'backup_heater')?.atHeater ?? []
  return BYPASS_KEYS.flatMap((key): Row[] => {
    const here = parts.filter(({ spec }) => spec === key).length
    const there = atHeater.filter((fitting) => fitting === key).length
    if (here + there === 0) return []

    const places = here > 0 ? ` (в шкафу ${here}, у бойлера ${there})` : ' — у бойлера'
    return [
      {
        key,
        name: `${BYPASS_NAMES[key]}${there > 0 ? places : ''}`,
        qty: String(here + there),
        shown: here > 0 ? 'front' : 'none',
      },
    ]
  })
}

function manifoldRows({ manifolds }: CabinetLayout): Row[] {
  return manifolds.map(({ water, size, outputs }) => {
    const used = outputs.filter((output) => output.used).length
    const taken = used < size ? `, занято ${used}` : ''
    return {
      key: `manifold:${water}`,
      name: `Коллектор (гребёнка) ${WATER_LABELS[water]} на ${outputsText(size)} с кранами${taken}`,
      qty: '1',
      shown: 'front',
    }
  })
}

const LEAK_KEYS: readonly PositionKey[] = [
  'leak_controller',
  'cabinet_sensor',
  'wall_sensor',
  'leak_ups',
]

/** Without hammer arrestors the manifolds stand before the leak protection. */
function withManifolds(rows: readonly Row[], layout: CabinetLayout): Row[] {
  if (rows.some(({ key }) => key === 'hammer_arrestor')) return [...rows]

  const leak = rows.findIndex(({ key }) => LEAK_KEYS.includes(key))
  return rows.toSpliced(leak < 0 ? rows.length : leak, 0, ...manifoldRows(layout))
}

export function overInstallation({ mount }: Pick<CabinetLayout, 'mount'>): boolean {
  return mount === 'over_installation'
}
