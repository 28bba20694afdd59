/*
 * Checks that the stems of a single radiator section accept one-section products and refuse whole
 * radiators, which share the same words but name more sections.
 */
import { expect, it } from 'vitest'
import { matchesStems, normText } from '../../language/stems.ts'
import { HEATING_MATERIALS } from './materials.ts'

it.each([
  ['Секция биметаллического радиатора 500/80', true],
  ['Радиатор алюминиевый, 1 секция', true],
  ['Радиатор биметалл 500/80 10 секций', false],
  ['Радиатор биметаллический 8-секционный', false],
])('%s is one section: %s', (name, isSection) => {
  expect(matchesStems(normText(name), HEATING_MATERIALS.section)).toBe(isSection)
})
