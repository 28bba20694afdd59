// What a quality class includes, in Russian.

import { formatNumberRu, pluralRu } from '../language/words.ts'
import type {
  Corners90Mode,
  FloorBase,
  PaintPrep,
  PlasterKind,
  Segment,
  SegmentPreset,
  WarmFloorMode,
} from '../records/segments.ts'
import { PUTTY_LAYERS } from './segments.ts'
import { ADHESIVE_CLASS_LABELS } from './tiles.ts'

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
