/*
 * Checks that a price for one module, water point or radiator is matched only by works sold per
 * such piece, and not by works that cover a whole panel, room or flat.
 */
import { expect, it } from 'vitest'
import { matchOperation } from '../drafts/operation-matching.ts'
import { ELECTRICAL_OPS } from './electrical/operations.ts'
import { HEATING_OPS } from './heating/operations.ts'
import { PLUMBING_OPS } from './plumbing/operations.ts'

const operations = {
  module: ELECTRICAL_OPS.panel([]),
  water: PLUMBING_OPS.points([]),
  radiator: HEATING_OPS.supply([]),
}

// A count of 2 to 9 or of two digits marks a whole set, so «1 модуль» still fits while «24
// модулей» and «8 точек» do not.
it.each<[keyof typeof operations, string, boolean]>([
  ['module', 'Установка автомата', true],
  ['module', 'Сборка щита, 1 модуль', true],
  ['module', 'Сборка электрощита до 24 модулей', false],
  ['module', 'Щит на 12 групп, установка автоматов', false],
  ['module', 'Монтаж щита с автоматами', false],
  ['module', 'Монтаж щита', false],
  ['water', 'Точка водоснабжения', true],
  ['water', 'Вывод ХВС/ГВС', true],
  ['water', 'Разводка водоснабжения в санузле', false],
  ['water', 'Разводка воды на 8 точек', false],
  ['radiator', 'Подключение радиатора', true],
  ['radiator', 'Разводка отопления по квартире', false],
  ['radiator', 'Обвязка 3 радиаторов', false],
])('a %s may cost as much as a piece of «%s»: %s', (key, name, fits) => {
  const work = { kind: 'work', name, unit: 'шт', stage: null } as const
  // There is one candidate, so the result is either that very object or null.
  expect(matchOperation(operations[key], [work])).toBe(fits ? work : null)
})
