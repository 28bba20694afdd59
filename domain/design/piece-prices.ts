// Works priced by the piece: their names tell whether a piece is one thing or all that a flat has.

import { alone, type Stem } from '../language/stems.ts'

/** «Щит до 24 модулей», «разводка на 8 точек», «по квартире», «щит с автоматами». */
const ALL_OF_THEM: readonly Stem[] = [
  '(?:[2-9]|\\d\\d)[- ]?(?:мод|автомат|групп|лини|точ|вывод|радиатор|батаре)',
  ...['квартир', 'со? автомат'],
]

/** For names that price each of these things: the price of all of them may not be multiplied. */
export function eachOf(things: readonly Stem[]): Stem[] {
  return [alone(things, ALL_OF_THEM)]
}
