// The node at which water enters a flat: its fittings, its protection against leaks, and how its
// cabinet fits the place.

import type { Segment } from '../../records/segments.ts'
import type { TechPlanPlace } from '../../records/tech-plan.ts'
import {
  type CabinetItemKey,
  type CabinetMount,
  type CabinetSpaceDoc,
  PER_WATER_KEYS,
  type PerWaterKey,
  type Water,
} from '../../records/water-cabinet.ts'
import { cabinetLayout } from '../cabinet/cabinet-layout.ts'
import type { CabinetFit } from '../cabinet/fit.ts'
import {
  cabinetGasNote,
  type OutsideHeaterPlace,
  outsideHeaterPlace,
} from '../cabinet/heater-places.ts'
import type { CabinetLayout, OutsideEntry, RowsVariant } from '../cabinet/layout.ts'
import type { LayoutScheme } from '../cabinet/layout-needs.ts'
import { CABINET_PLACE_HINT, type CabinetPlaceChoice } from '../cabinet/places.ts'
import { type CabinetSpace, cabinetSpace } from '../cabinet/space.ts'
import {
  type CabinetItem,
  fittedItem,
  type WaterCabinet,
  waterCabinet,
} from '../cabinet-contents/cabinet.ts'
import { watersText } from '../cabinet-contents/waters-text.ts'
import type { DesignRoom } from '../project-rooms.ts'
import type { InletChoice } from './inlet-place.ts'

type InletKey = Exclude<PerWaterKey, 'leak_valve'>

/** Short names of the fittings at an inlet. */
export const INLET_ITEM_LABELS: Record<InletKey, string> = {
  ball_valve: 'Кран шаровой ¾″',
  coarse_filter: 'Фильтр грубой очистки',
  water_meter: 'Счётчик воды',
  check_valve: 'Обратный клапан',
  pressure_reducer: 'Редуктор давления',
  pressure_gauge: 'Манометр',
  fine_filter: 'Фильтр тонкой очистки с промывкой',
  cartridge_filter: 'Магистральный фильтр (колба)',
  hammer_arrestor: 'Гаситель гидроудара',
}

export type InletItem = Pick<CabinetItem, 'key' | 'label' | 'count' | 'waters' | 'variant'>

export interface LeakProtection {
  controller: 0 | 1
  /** Motorised valves, one on each of `valveWaters`. */
  valves: number
  valveWaters: readonly Water[]
  /** On the flat's walls. */
  sensors: number
  sensorIds: readonly string[]
  /** On the cabinet's floor. */
  cabinetSensors: number
}

export interface CabinetPlaceCandidate extends CabinetPlaceChoice {
  fit: CabinetFit | null
  rowsVariant: RowsVariant | null
  gasNote?: string
}

/** What does not fit the cabinet, and where it goes instead. */
export type OutsideItem = OutsideEntry & OutsideHeaterPlace

export interface WaterInletNode {
  place: TechPlanPlace | null
  /** Nobody marked the place. */
  assumed: boolean
  /** The project's id of the place's room; of the first room with fixtures while there is no place. */
  roomId: string | null
  waters: readonly Water[]
  /** The fittings of each water, without motorised valves. */
  items: readonly InletItem[]
  leak: LeakProtection | null
  cabinet: WaterCabinet
  mount: CabinetMount
  /** Nobody chose the mount. */
  mountAssumed: boolean
  /** Places that suit, the best ones first; also where the crew has marked one. */
  candidates: readonly CabinetPlaceCandidate[]
  /** What to tell the crew where there are none. */
  candidatesHint: string | null
  /** Null without a place, as are the next three. */
  space: CabinetSpace | null
  fit: CabinetFit | null
  rowsVariant: RowsVariant | null
  gasNote: string | null
  outside: readonly OutsideItem[]
}

export interface InletParts {
  rooms: readonly DesignRoom[]
  choice: InletChoice
  cabinet: WaterCabinet
  pipes: LayoutScheme
  sensorIds: readonly string[]
  /** Of the first room with fixtures. */
  firstRoomId: string | null
  /** The measured niche above an installation. */
  spaceDoc: CabinetSpaceDoc | undefined
}

/** The node with the warnings of its cabinet's place. */
export function waterInletNode(parts: InletParts): { inlet: WaterInletNode; warnings: string[] } {
  const { rooms, choice, cabinet, pipes, sensorIds, firstRoomId, spaceDoc } = parts
  const { place, assumed, mount, mountAssumed, choices } = choice
  const layoutAt = (at: TechPlanPlace, mount: CabinetMount) => {
    const space = cabinetSpace(rooms, at, mount, spaceDoc)
    return { space, layout: cabinetLayout(cabinet, pipes, { mount, space }) }
  }

  const placed = place && layoutAt(place, mount)
  const outside = place && placed ? outsideItems(rooms, place, placed.layout) : []
  const inlet: WaterInletNode = {
    place,
    assumed,
    roomId: place?.roomId ?? firstRoomId,
    waters: cabinet.waters,
    items: inletItems(cabinet),
    leak: leakProtection(cabinet, sensorIds),
    cabinet,
    mount,
    mountAssumed,
    candidates: choices.map((choice) => {
      const { fit, rowsVariant } = layoutAt(choice.place, choice.mount).layout
      const gasNote = cabinetGasNote(rooms, choice.place, cabinet.hotSource)
      return { ...choice, fit, rowsVariant, ...(gasNote !== undefined && { gasNote }) }
    }),
    candidatesHint: choices.length > 0 ? null : CABINET_PLACE_HINT,
    space: placed?.space ?? null,
    fit: placed?.layout.fit ?? null,
    rowsVariant: placed?.layout.rowsVariant ?? null,
    gasNote: (place && cabinetGasNote(rooms, place, cabinet.hotSource)) ?? null,
    outside,
  }
  return { inlet, warnings: placed ? placeWarnings(inlet, placed.layout) : [] }
}

function outsideItems(
  rooms: readonly DesignRoom[],
  place: TechPlanPlace,
  { outside }: CabinetLayout,
): OutsideItem[] {
  if (outside.length === 0) return []
  const heaterPlace = outsideHeaterPlace(rooms, place)
  return outside.map((item) => ({ ...item, ...heaterPlace }))
}

/** On the floor there is room to spare; over an installation the box may turn out too small. */
function placeWarnings({ mount, fit, outside }: WaterInletNode, layout: CabinetLayout): string[] {
  if (mount !== 'over_installation') return []
  return [
    ...(fit && !fit.ok ? [`Сантехшкаф: ${fit.text}`] : []),
    ...outside.map(({ note, reason }) => `${note} (${reason})`),
    ...layout.warnings.map((warning) => `Сантехшкаф: ${warning}`),
  ]
}

function inletItems({ items }: WaterCabinet): InletItem[] {
  return items
    .filter(({ key }) => isInletKey(key))
    .map(({ key, label, count, waters, variant }) => ({ key, label, count, waters, variant }))
}

function isInletKey(key: CabinetItemKey): key is InletKey {
  return key !== 'leak_valve' && PER_WATER_KEYS.some((perWater) => perWater === key)
}

function leakProtection(
  cabinet: WaterCabinet,
  sensorIds: readonly string[],
): LeakProtection | null {
  const controller = fittedItem(cabinet, 'leak_controller') ? 1 : 0
  const valveWaters = fittedItem(cabinet, 'leak_valve')?.waters ?? []
  if (!controller && valveWaters.length === 0) return null
  return {
    controller,
    valves: valveWaters.length,
    valveWaters,
    sensors: sensorIds.length,
    sensorIds,
    cabinetSensors: cabinet.sensors.cabinet,
  }
}

/** What a quality class fits at the inlet of any flat. */
export function inletItemsFor(segment: Segment): InletKey[] {
  const cabinet = waterCabinet({
    segment,
    hasHeaterFixture: false,
    hasHotOutlets: false,
    wallSensors: 0,
  })
  return cabinet.items.map(({ key }) => key).filter(isInletKey)
}

/** Such as «Узел ввода (ХВС и ГВС): кран шаровой на вводе — латунный ¾″, …». */
export function inletSummary({
  waters,
  items,
  leak,
}: Pick<WaterInletNode, 'waters' | 'items' | 'leak'>): string {
  const names = watersText(waters)
  const fittings = items.map(({ label }) => label.toLowerCase()).join(', ')
  const protection = leak
    ? `; защита от протечек — датчиков ${leak.sensors}, кранов ${leak.valves}`
    : ''
  return `Узел ввода (${names}): ${fittings}${protection}`
}
