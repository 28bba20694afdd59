// Radiators, sockets, low-voltage points and LED strips: Russian names, typical sizes and heights.
// Millimetres. Heights of low-voltage points are of their centre, those of radiators of the bottom.

import { pluralRu } from '../language/words.ts'
import {
  type DedicatedLine,
  LowVoltageKind,
  RadiatorConnection,
  RadiatorKind,
  RadiatorWork,
  type WallElement,
} from '../records/room.ts'

interface Choice {
  label: string
  name: string
}

interface LowVoltageRow extends Choice {
  genitive: string
  /** For counts such as 1, 2 and 5. */
  forms: readonly [string, string, string]
  elevation: number
}

export const RADIATOR_DEFAULTS = { width: 800, height: 580, elevation: 120, depth: 100 } as const

/** The width of one section of a sectional radiator. */
export const RADIATOR_SECTION_MM = 80

/** The part of a radiator's width that belongs to no section: its end plugs. */
const RADIATOR_ENDS_MM = 10

export const RADIATOR_KINDS: Record<RadiatorKind, Choice> = {
  sectional: { label: 'Секционный', name: 'секционный' },
  panel: { label: 'Панельный', name: 'панельный' },
}
export const RADIATOR_KIND_LIST: readonly RadiatorKind[] = RadiatorKind.options

export const RADIATOR_CONNECTIONS: Record<RadiatorConnection, Choice> = {
  side: { label: 'Боковое', name: 'боковое подключение' },
  bottom: { label: 'Нижнее', name: 'нижнее подключение' },
}
export const RADIATOR_CONNECTION_LIST: readonly RadiatorConnection[] = RadiatorConnection.options

export const RADIATOR_WORKS: Record<RadiatorWork, Choice> = {
  replace: { label: 'Замена', name: 'замена' },
  new: { label: 'Новый', name: 'новый' },
  reinstall: { label: 'Снять и поставить', name: 'снять и поставить обратно' },
}
export const RADIATOR_WORK_LIST: readonly RadiatorWork[] = RadiatorWork.options
export const RADIATOR_WORK_UNSET = 'работа не выбрана'

export const LOW_VOLTAGE_SPECS: Record<LowVoltageKind, LowVoltageRow> = {
  internet: {
    label: 'Интернет (RJ45)',
    name: 'интернет-розетка',
    genitive: 'интернет-розетки',
    forms: ['интернет-розетка', 'интернет-розетки', 'интернет-розеток'],
    elevation: 300,
  },
  tv: {
    label: 'ТВ',
    name: 'ТВ-розетка',
    genitive: 'ТВ-розетки',
    forms: ['ТВ-розетка', 'ТВ-розетки', 'ТВ-розеток'],
    elevation: 300,
  },
  intercom: {
    label: 'Домофон',
    name: 'домофон',
    genitive: 'домофона',
    forms: ['домофон', 'домофона', 'домофонов'],
    elevation: 1500,
  },
  wifi: {
    label: 'Точка Wi-Fi',
    name: 'точка Wi-Fi',
    genitive: 'точки Wi-Fi',
    forms: ['точка Wi-Fi', 'точки Wi-Fi', 'точек Wi-Fi'],
    elevation: 2400,
  },
  camera: {
    label: 'Камера',
    name: 'камера',
    genitive: 'камеры',
    forms: ['камера', 'камеры', 'камер'],
    elevation: 2400,
  },
  leak_sensor: {
    label: 'Датчик протечки',
    name: 'датчик протечки',
    genitive: 'датчика протечки',
    forms: ['датчик протечки', 'датчика протечки', 'датчиков протечки'],
    elevation: 40,
  },
  other: {
    label: 'Прочее',
    name: 'слаботочная точка',
    genitive: 'слаботочной точки',
    forms: ['слаботочная точка', 'слаботочные точки', 'слаботочных точек'],
    elevation: 300,
  },
}
export const LOW_VOLTAGE_KIND_LIST: readonly LowVoltageKind[] = LowVoltageKind.options

/** What a socket's own line from the panel feeds. */
export const DEDICATED_LINE_LABELS: Record<DedicatedLine, string> = {
  stove: 'Электроплита или варочная панель',
  oven: 'Духовой шкаф',
  dishwasher: 'Посудомоечная машина',
  washer: 'Стиральная машина',
  boiler: 'Бойлер',
  aircon: 'Кондиционер',
  warm_floor: 'Тёплый пол',
  dryer: 'Сушильная машина',
  hood: 'Вытяжка',
  flow_heater: 'Проточный водонагреватель',
  gas_boiler: 'Газовый котёл',
  leak_controller: 'Контроллер защиты от протечек',
}

/** Under the ceiling, where a strip lights a wall. */
export const LED_DEFAULT_ELEVATION = 2400

export function radiatorKindOf(element: WallElement): RadiatorKind {
  return element.radiatorKind ?? 'sectional'
}

export function radiatorConnectionOf(element: WallElement): RadiatorConnection {
  return element.radiatorConnection ?? 'side'
}

export function radiatorWorkOf(element: WallElement): RadiatorWork | null {
  return element.radiatorWork ?? null
}

export function radiatorWorkName(work: RadiatorWork | null): string {
  return work ? RADIATOR_WORKS[work].name : RADIATOR_WORK_UNSET
}

export function radiatorWidth(element: WallElement): number {
  return element.width ?? RADIATOR_DEFAULTS.width
}

export function radiatorSections(width: number): number {
  return Math.max(1, Math.ceil((width - RADIATOR_ENDS_MM) / RADIATOR_SECTION_MM))
}

export function sectionsWord(count: number): string {
  return pluralRu(count, 'секция', 'секции', 'секций')
}

/** Such as «Радиатор 800 мм — замена». */
export function radiatorTitle(element: WallElement): string {
  return `Радиатор ${radiatorWidth(element)} мм — ${radiatorWorkName(radiatorWorkOf(element))}`
}

/** Such as «секционный, 10 секций, боковое подключение». */
export function radiatorDetails(element: WallElement): string {
  const kind = radiatorKindOf(element)
  const sections = radiatorSections(radiatorWidth(element))

  return [
    RADIATOR_KINDS[kind].name,
    ...(kind === 'sectional' ? [`${sections} ${sectionsWord(sections)}`] : []),
    RADIATOR_CONNECTIONS[radiatorConnectionOf(element)].name,
  ].join(', ')
}

/** Whether the element is a sensor that closes the water; its cable leads to the leak controller. */
export function isLeakSensor(element: Pick<WallElement, 'type' | 'lowVoltage'>): boolean {
  return element.type === 'lowvoltage' && lowVoltageOf(element) === 'leak_sensor'
}

export function lowVoltageOf(element: Pick<WallElement, 'lowVoltage'>): LowVoltageKind {
  return element.lowVoltage ?? 'other'
}
