// What a wall element is called on screens: its kind's label, its caption in lists, and the
// title of its own screen, which also says its size or medium.

import { capitalize, formatNumberRu } from '@crew/domain/language/words'
import type {
  ElementType,
  LowVoltageKind,
  RiserMedium,
  WallElement,
} from '@crew/domain/records/room'
import { LOW_VOLTAGE_SPECS, lowVoltageOf, radiatorTitle } from '@crew/domain/room/fittings'
import {
  fixtureOf,
  onInstallation,
  PLUMBING_FIXTURES,
  RISER_MEDIA,
} from '@crew/domain/room/plumbing'
import type { Option } from '../ui/vocabulary/option'

/** In the order in which a form offers them. */
const LABELS: Record<ElementType, string> = {
  window: 'Окно',
  door: 'Дверь',
  opening: 'Проём',
  radiator: 'Радиатор',
  riser: 'Стояк',
  vent: 'Вентканал',
  box: 'Короб',
  heating_pipe: 'Труба отопления',
  plumbing: 'Сантехника',
  socket: 'Розетка',
  switch: 'Выключатель',
  light: 'Выход под свет',
  lowvoltage: 'Слаботочка',
  led: 'LED-лента',
}

export const ELEMENT_TYPES = Object.entries(LABELS).map(([value, label]) => ({
  value,
  label,
})) as readonly Option<ElementType>[]

/** A type that only a newer version knows is called by itself. */
export function elementLabel(type: ElementType): string {
  return LABELS[type] ?? type
}

const RISER_WORDS: Record<RiserMedium, string> = {
  water: 'вода',
  sewer: 'канализация',
  shared: 'общий короб',
  gas: 'газ',
}

const LOW_VOLTAGE_WORDS: Record<LowVoltageKind, string> = {
  internet: 'интернет',
  tv: 'ТВ',
  intercom: 'домофон',
  wifi: 'Wi-Fi',
  camera: 'камера',
  leak_sensor: 'датчик протечки',
  other: 'прочее',
}

/** What an element's name depends on: dictated ones are named before they exist. */
type Named = Pick<WallElement, 'type' | 'medium' | 'fixture' | 'installation' | 'lowVoltage'>

/** Such as «Унитаз на инсталляции», «Стояк воды», «Розетка». */
export function elementName(element: Named): string {
  const { type, medium } = element
  if (type === 'plumbing') {
    return PLUMBING_FIXTURES[fixtureOf(element)].label + installationNote(element)
  }
  if (type === 'lowvoltage') return capitalize(LOW_VOLTAGE_SPECS[lowVoltageOf(element)].name)
  if (type === 'riser' && medium) return capitalize(RISER_MEDIA[medium].name)
  return elementLabel(type)
}

/** Such as «Сантехника: унитаз на инсталляции», «LED-лента 1,5 м». */
export function elementTitle(element: WallElement): string {
  const { type, medium, width } = element
  const label = elementLabel(type)
  if (type === 'radiator') return radiatorTitle(element)
  if (type === 'lowvoltage') return `${label}: ${LOW_VOLTAGE_WORDS[lowVoltageOf(element)]}`
  if (type === 'led' && width) return `${label} ${formatNumberRu(Math.round(width / 10) / 100)} м`
  if (type === 'riser' && medium) return `${label}: ${RISER_WORDS[medium]}`
  if (type === 'plumbing') {
    return `${label}: ${PLUMBING_FIXTURES[fixtureOf(element)].name}${installationNote(element)}`
  }
  return label
}

function installationNote(element: Named): string {
  return onInstallation(element) ? ' на инсталляции' : ''
}
