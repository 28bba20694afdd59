// In which units of a price list an operation may be priced, however they are written there.

import { isKnownUnit, normalizeUnit } from '../estimate/units.ts'
import { normText, stemPattern } from '../language/stems.ts'

/** The unit of a price for all that a flat has. */
export const BY_FLAT = 'объект'

const ACCEPTED_UNITS = new Map<string, readonly string[]>([
  ['м²', ['м²']],
  ['м', ['м']],
  ['шт', ['шт', 'точка']],
  ['точка', ['точка', 'шт']],
  ['модуль', ['модуль', 'шт']],
  ['услуга', ['услуга', BY_FLAT]],
  [BY_FLAT, [BY_FLAT]],
])

/** The units of catalog works, as `workUnit` tells them, that price an operation in this one. */
export function acceptedUnits(opUnit: string): readonly string[] {
  return ACCEPTED_UNITS.get(opUnit) ?? []
}

/** Whether an operation in a unit may be priced in the unit of a catalog work. */
export function isPricedIn(opUnit: string, itemUnit: string): boolean {
  return acceptedUnits(opUnit).includes(workUnit(itemUnit))
}

/** «руб/м2», «за 1 шт» */
const BEFORE_UNIT = /^(?:(?:руб|р|₽|тг|₸|сом)\.? ?\/ ?|за |1 ?(?=[а-я]))+/

/** As people say them: «м2 пола», «кв/м», «1 пог. метр», or by what they count: «прибор», «вывод». */
const SPOKEN_UNITS: readonly (readonly [forms: RegExp, unit: string])[] = [
  [/^(?:м[2²]|кв(?!арт)|м\/?кв|метр[а-я]* кв)/, 'м²'],
  [/^(?:м\.?$|пог|м\/?пог|метр[а-я]* пог)/, 'м'],
  [/^(?:шт|ед|прибор|механизм|мех$|стояк)/, 'шт'],
  [/^(?:точ|тчк|вывод)/, 'точка'],
  [/^(?:комп|набор)/, 'компл.'],
  [/^мод/, 'модуль'],
  [/^(?:объект|квартир)/, BY_FLAT],
]

/** «Разводка воды, вся квартира» */
const WHOLE_FLAT = stemPattern(['вс[яюе][а-я]* квартир', 'на квартиру'])

/** «Монтаж розеток, точек» */
const SEVERAL = stemPattern([
  '(?:розет|выключател|подрозетник|короб|точ|светильник|спот|смесител|радиатор|батар|прибор)(?:ок|ек|ов|ей)(?![а-я])',
])

/**
 * The unit of a catalog work with this folded name. A set is a piece, but that of several things is a
 * service: its price is for all that a flat has.
 */
export function workUnit(unit: string, name = ''): string {
  const canonical = normalizeUnit(isKnownUnit(unit) ? unit : spokenUnit(unit))
  if (['компл.', 'услуга'].includes(canonical) && WHOLE_FLAT.test(name)) return BY_FLAT
  if (canonical !== 'компл.') return canonical
  return SEVERAL.test(name) ? 'услуга' : 'шт'
}

function spokenUnit(unit: string): string {
  const typed = normText(unit).replace(BEFORE_UNIT, '')
  return SPOKEN_UNITS.find(([forms]) => forms.test(typed))?.[1] ?? unit
}
