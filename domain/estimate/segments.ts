// Quality classes: their order, a brigade's own values, and what a class includes in Russian.
// An override replaces whole fields; a field that does not validate is passed over.

import * as v from 'valibot'
import { formatNumberRu, pluralRu } from '../language/words.ts'
import {
  type Corners90Mode,
  type FloorBase,
  type FloorKind,
  type PaintPrep,
  type PlasterKind,
  Segment,
  SegmentPreset,
  type SegmentPresetsOverride,
  type WarmFloorMode,
} from '../records/segments.ts'
import { SEGMENT_PRESETS } from './segment-presets.ts'
import { ADHESIVE_CLASS_LABELS } from './tiles.ts'

/** From the simplest class to the finest. */
export const SEGMENTS = Segment.options

/** Used when neither a room nor its project names a class. */
export const DEFAULT_SEGMENT: Segment = 'standard'

export type SegmentPresets = Record<Segment, SegmentPreset>

export const SEGMENT_LABELS: Record<Segment, string> = {
  economy: 'Эконом',
  standard: 'Стандарт',
  comfort: 'Комфорт',
  elite: 'Элит',
}

export const PLASTER_KIND_LABELS: Record<PlasterKind, string> = {
  rule: 'Под правило',
  beacons: 'По маякам',
  beacons_geometry: 'По маякам с выведением плоскостей',
  high: 'Высококачественная',
}

export const FLOOR_BASE_LABELS: Record<FloorBase, string> = {
  local: 'Локальное выравнивание',
  self_level: 'Наливной пол',
  screed: 'Стяжка',
}

export const FLOOR_KIND_LABELS: Record<FloorKind, string> = {
  tile: 'Плитка',
  laminate: 'Ламинат',
  linoleum: 'Линолеум',
  parquet: 'Паркет',
  engineered: 'Инженерная доска',
  spc: 'SPC (кварцвинил)',
  none: 'Без покрытия',
}

/** Layers of putty for a quality level. */
export const PUTTY_LAYERS: Record<PaintPrep, number> = { Q2: 1, Q3: 2, Q4: 3 }

/** Its place among the classes; below all of them for a text that names none. */
export function segmentRank(segment: string): number {
  const order: readonly string[] = SEGMENTS
  return order.indexOf(segment)
}

export function maxSegment(segments: readonly Segment[]): Segment | null {
  let highest: Segment | null = null
  for (const segment of segments) {
    if (highest === null || segmentRank(segment) > segmentRank(highest)) highest = segment
  }
  return highest
}

/** The four classes with the brigade's own values in place. */
export function resolvePresets(override: SegmentPresetsOverride | null): SegmentPresets {
  return {
    economy: presetWith('economy', override),
    standard: presetWith('standard', override),
    comfort: presetWith('comfort', override),
    elite: presetWith('elite', override),
  }
}

function presetWith(segment: Segment, override: SegmentPresetsOverride | null): SegmentPreset {
  const own: Record<string, unknown> = override?.[segment] ?? {}
  const valid = Object.entries(SegmentPreset.entries).flatMap(([field, schema]) =>
    v.is(schema, own[field]) ? [[field, own[field]]] : [],
  )
  return v.parse(SegmentPreset, { ...SEGMENT_PRESETS[segment], ...Object.fromEntries(valid) })
}

const PLASTER_LINES: Record<PlasterKind, string> = {
  rule: 'Штукатурка под правило',
  beacons: 'Штукатурка по маякам',
  beacons_geometry: 'Штукатурка по маякам с выведением плоскостей',
  high: 'Высококачественная штукатурка по маякам',
}

const CORNER_LINES: Record<Corners90Mode, string | null> = {
  none: null,
  wet_kitchen: 'Углы 90° на кухне и в санузле',
  all: 'Углы 90° во всех комнатах, кроме балкона',
}

const FLOOR_BASE_LINES: Record<FloorBase, string> = {
  local: 'Локальное выравнивание пола',
  self_level: 'Наливной пол под покрытие',
  screed: 'Стяжка пола под покрытие',
}

const WARM_FLOOR_TEXTS: Record<WarmFloorMode, string | null> = {
  none: null,
  wet: 'тёплый пол в санузле',
  wet_kitchen: 'тёплый пол в санузле и на кухне',
  multi: 'тёплый пол во всех комнатах, кроме балкона',
}

/** What the class includes, one line a subject, for the client. The words follow the preset. */
export function segmentIncludes(_segment: Segment, preset: SegmentPreset): string[] {
  const mat = preset.reinforce ? 'стеклохолст и ' : ''
  const lines = [
    plasterLine(preset),
    `Под покраску — ${mat}${puttyText(preset.paintPrep)}`,
    `Под обои — ${puttyText(preset.wallpaperPrep)}`,
    `Покраска в ${layers(preset.paintCoats)}`,
    CORNER_LINES[preset.corners90],
    adhesiveLine(preset),
    floorLine(preset),
    'Электрика: точки по нормам класса',
  ]
  return lines.filter((line) => line !== null)
}

function plasterLine({ plaster }: SegmentPreset): string {
  const text = PLASTER_LINES[plaster.kind]
  if (plaster.thicknessMm === 0) return text
  return `${text}, слой до ${formatNumberRu(plaster.thicknessMm)} мм`
}

function puttyText(level: PaintPrep): string {
  return `шпаклёвка в ${layers(PUTTY_LAYERS[level])}, уровень ${level}`
}

function layers(count: number): string {
  return `${count} ${pluralRu(count, 'слой', 'слоя', 'слоёв')}`
}

function adhesiveLine({ tileAdhesive, levelingSystem }: SegmentPreset): string {
  const wall = ADHESIVE_CLASS_LABELS[tileAdhesive.wall]
  const floor = ADHESIVE_CLASS_LABELS[tileAdhesive.floor]
  const classes = wall === floor ? `${wall} на стены и пол` : `${wall} на стены, ${floor} на пол`
  return `Плиточный клей ${classes}${levelingSystem ? ', система выравнивания плитки' : ''}`
}

function floorLine({ floorBase, floorBaseFinish, warmFloor }: SegmentPreset): string {
  const base =
    floorBase === 'screed' && floorBaseFinish
      ? 'Стяжка и финишный наливной пол под покрытие'
      : FLOOR_BASE_LINES[floorBase]
  const warm = WARM_FLOOR_TEXTS[warmFloor]
  return warm ? `${base}, ${warm}` : base
}
