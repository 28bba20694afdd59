// What things on a wall are called in Russian, in the cases that questions and drawings need.

import type { ElementType, WallElement } from '../records/room.ts'
import { LOW_VOLTAGE_SPECS, lowVoltageOf } from './fittings.ts'
import { fixtureOf, onInstallation, PLUMBING_FIXTURES, RISER_MEDIA } from './plumbing.ts'

export const ELEMENT_NAMES: Record<ElementType, string> = {
  window: 'окно',
  door: 'дверь',
  opening: 'проём',
  radiator: 'радиатор',
  riser: 'стояк',
  vent: 'вентканал',
  box: 'короб',
  heating_pipe: 'труба отопления',
  socket: 'розетка',
  switch: 'выключатель',
  light: 'выход под свет',
  plumbing: 'сантехника',
  lowvoltage: 'слаботочная точка',
  led: 'LED-лента',
}

export const ELEMENT_GENITIVES: Record<ElementType, string> = {
  window: 'окна',
  door: 'двери',
  opening: 'проёма',
  radiator: 'радиатора',
  riser: 'стояка',
  vent: 'вентканала',
  box: 'короба',
  heating_pipe: 'трубы отопления',
  socket: 'розетки',
  switch: 'выключателя',
  light: 'выхода под свет',
  plumbing: 'сантехники',
  lowvoltage: 'слаботочной точки',
  led: 'LED-ленты',
}

export const ELEMENT_ACCUSATIVES: Record<ElementType, string> = {
  ...ELEMENT_NAMES,
  heating_pipe: 'трубу отопления',
  socket: 'розетку',
  plumbing: 'сантехнику',
  lowvoltage: 'слаботочную точку',
  led: 'LED-ленту',
}

/** The element's name as the crew would say it: «раковина», «стояк воды», «окно». */
export function elementName(element: WallElement): string {
  return nameIn('name', ELEMENT_NAMES, element)
}

export function elementGenitive(element: WallElement): string {
  return nameIn('genitive', ELEMENT_GENITIVES, element)
}

function nameIn(
  form: 'name' | 'genitive',
  byType: Record<ElementType, string>,
  element: WallElement,
): string {
  switch (element.type) {
    case 'plumbing': {
      const fixture = PLUMBING_FIXTURES[fixtureOf(element)][form]
      return onInstallation(element) ? `${fixture} на инсталляции` : fixture
    }
    case 'lowvoltage':
      return LOW_VOLTAGE_SPECS[lowVoltageOf(element)][form]
    case 'riser':
      return element.medium ? RISER_MEDIA[element.medium][form] : byType.riser
    default:
      return byType[element.type]
  }
}
