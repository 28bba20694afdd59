import { expect, it } from 'vitest'
import { catalogItemKey } from './catalog.ts'

it('folds names, but only the letter case of units', () => {
  expect(catalogItemKey('  ШпаклЁвка \u00a0 стен ', 'М2')).toBe('шпаклевка стен|м2')
  expect(catalogItemKey('Шпаклевка стен', 'м2 ')).toBe('шпаклевка стен|м2 ')
})
