// The size of a pack, a sheet or a roll, as the names of materials tell it: «Штукатурка, 30 кг»,
// «ГКЛ 2500×1200».

import { normText } from '../language/stems.ts'
import { roundTo } from './money.ts'

export const PACK_UNITS = ['кг', 'л', 'м²', 'м', 'шт'] as const
export type PackUnit = (typeof PACK_UNITS)[number]

export interface PackReading {
  size: number
  unit: PackUnit
}

const NUMBER = /(?<![\d.,])(\d+(?:[.,]\d+)?)/.source
const TOKEN =
  /(кг|kg|килограмм[а-я]*|мл|ml|литр[а-я]*|л|l|гр|г|g|кв\.?\s*м|м2|м²|m2|m²|метр[а-я]*|(?:пог|п)\.?\s*м|м|m|шт|штук[а-я]*|pcs)/
    .source
const PACK = new RegExp(`${NUMBER}\\s*${TOKEN}(?![a-zа-я0-9²]| ?/ ?м)`, 'g')

/** "3×" before a number: it is the second factor of a size, not a pack. */
const FACTOR_BEFORE = /\d\s*[×xх*]\s*$/

/** What a unit token means, by its beginning; anything else is metres. */
const TOKEN_UNITS: readonly (readonly [start: RegExp, unit: PackUnit, factor: number])[] = [
  [/^(?:кг|kg|килограмм)/, 'кг', 1],
  [/^(?:мл|ml)/, 'л', 0.001],
  [/^(?:л|l)/, 'л', 1],
  [/^(?:г|g)/, 'кг', 0.001],
  [/^(?:кв|м2|м²|m2|m²)/, 'м²', 1],
  [/^(?:шт|pcs)/, 'шт', 1],
]

/** The first pack size that a material's name tells. */
export function parsePack(name: string): PackReading | null {
  const folded = normText(name)
  for (const { 1: number = '', 2: token = '', index } of folded.matchAll(PACK)) {
    if (FACTOR_BEFORE.test(folded.slice(0, index))) continue
    const [, unit, factor] = TOKEN_UNITS.find(([start]) => start.test(token)) ?? [null, 'м', 1]
    const size = roundTo(Number(number.replace(',', '.')) * factor, 3)
    if (size > 0) return { size, unit }
  }
  return null
}

/** Each two sides that stand together: «1,06×10 м», «12,5×1200×2500 мм». */
const SIDES =
  /(?<![\d.,])(\d+(?:[.,]\d+)?(?: ?м(?= ?[×xх*]))?) ?[×xх*] ?(?=(\d+(?:[.,]\d+)?(?: ?м(?![а-я]))?))/g
const LEAST_SHEET_M = 0.5
const LONGEST_ROLL_M = 50

/** What the sides in a name make, in metres or millimetres: the area of a sheet or a roll, or a length. */
export function parseSides(name: string): PackReading | null {
  for (const [, first = '', second = ''] of normText(name).matchAll(SIDES)) {
    const unitsInMetre = /[.,м]/.test(first) || second.endsWith('м') ? 1 : 1000
    const [short = 0, long = 0] = [first, second]
      .map((side) => Number.parseFloat(side.replace(',', '.')) / unitsInMetre)
      .sort((a, b) => a - b)
    if (long < LEAST_SHEET_M || long > LONGEST_ROLL_M) continue
    return short < LEAST_SHEET_M
      ? { size: roundTo(long, 3), unit: 'м' }
      : { size: roundTo(short * long, 3), unit: 'м²' }
  }
  return null
}
