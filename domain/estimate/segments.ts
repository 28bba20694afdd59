// Quality classes: their order, and what they and their choices are called.

import {
  type FloorBase,
  type FloorKind,
  type PaintPrep,
  type PlasterKind,
  Segment,
  type SegmentPreset,
} from '../records/segments.ts'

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
