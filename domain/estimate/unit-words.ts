// Unit words that agree with a count ("3 мешка"), and the units that are bought whole.
// Units are looked up by a key without full stops, spaces, letter case and spelling variants.

import { pluralRu } from '../language/words.ts'
import { ceilTo, formatQuantity } from './money.ts'
import { unitKey } from './units.ts'

const WHOLE_UNITS = new Set(
  [
    'шт',
    'мешок',
    'рулон',
    'ведро',
    'банка',
    'упак.',
    'лист',
    'канистра',
    'бухта',
    'коробка',
    'пачка',
    ...['кор', 'пач', 'кан', 'вед', 'бан', 'бух', 'пакет', 'туба'],
  ].map(unitKey),
)

type Forms = readonly [one: string, few: string, many: string]

/** Units without a row here are written as they stand: "5 шт". */
const UNIT_WORDS = new Map<string, Forms>([
  ['мешок', ['мешок', 'мешка', 'мешков']],
  ['рулон', ['рулон', 'рулона', 'рулонов']],
  ['лист', ['лист', 'листа', 'листов']],
  ['ведро', ['ведро', 'ведра', 'вёдер']],
  ['банка', ['банка', 'банки', 'банок']],
  ['канистра', ['канистра', 'канистры', 'канистр']],
  ['бухта', ['бухта', 'бухты', 'бухт']],
  ['коробка', ['коробка', 'коробки', 'коробок']],
  ['пачка', ['пачка', 'пачки', 'пачек']],
  ['точка', ['точка', 'точки', 'точек']],
  ['модуль', ['модуль', 'модуля', 'модулей']],
  ['услуга', ['услуга', 'услуги', 'услуг']],
  ['день', ['день', 'дня', 'дней']],
])

/** Also with its size: «бухта 100 м». */
export function isWholeUnit(unit: string): boolean {
  return WHOLE_UNITS.has(unitKey(unit.replace(/ \d.*/, '')))
}

/** How much to buy: whole pieces, or tenths of what is measured. */
export function materialQuantity(quantity: number, unit: string): number {
  return ceilTo(quantity, isWholeUnit(unit) ? 1 : 0.1)
}

/** "3 мешка", and in the genitive "около 3 мешков". A fraction takes "мешка" in both. */
export function unitWord(
  quantity: number,
  unit: string,
  options: { genitive?: boolean } = {},
): string {
  const forms = UNIT_WORDS.get(unitKey(unit))
  if (!forms) return unit

  const [one, few, many] = forms
  if (!options.genitive) return pluralRu(quantity, one, few, many)
  return Number.isInteger(quantity) ? pluralRu(quantity, few, many, many) : few
}

/** "2,5 рулона" */
export function formatCount(quantity: number, unit: string): string {
  return `${formatQuantity(quantity)} ${unitWord(quantity, unit)}`
}
