/*
 * Checks that an appliance word counts unless an installation word stands in the same text.
 */
import { expect, it } from 'vitest'
import { isDesignAppliance } from './appliances.ts'

// «Сантехника» fails because «техник» follows a Russian letter there.
it.each([
  ['Встроенный холодильник', true],
  ['2холодильника', true],
  ['Бытовая техника Bosch', true],
  ['Винный\u00a0шкаф', true],
  ['сушильная машина', true],
  ['Ниша для холодильника', false],
  ['Розетка духового шкафа', false],
  ['Сантехника чёрного цвета', false],
  ['шкаф под вино', false],
])('«%s» is an appliance: %s', (text, appliance) => {
  expect(isDesignAppliance(text)).toBe(appliance)
})
