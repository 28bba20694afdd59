import { expect, it } from 'vitest'
import { matchesStems, normText } from '../../language/stems.ts'
import { MANIFOLD_MATERIALS, PLUMBING_MATERIALS } from './materials.ts'

it.each([
  ['Труба канализационная Ø50', ['sewer50']],
  ['Труба канализационная 110х2000, серая', ['sewer110']],
  ['Труба серая 50', ['sewer50']],
  ['Отвод канализационный 50 45гр', ['sewerFitting']],
  ['Кабель-канал 50 мм', []],
  ['Труба для кабель-канала 50', []],
])('%s is %j', (name, keys) => {
  const found = Object.entries(PLUMBING_MATERIALS).filter(([, material]) =>
    matchesStems(normText(name), material),
  )
  expect(found.map(([key]) => key)).toEqual(keys)
})

it.each([
  ['Коллектор 3/4 на 5 выходов', true],
  ['Коллектор тёплого пола 5 контуров', false],
])('%s is a manifold for water: %s', (name, fits) => {
  expect(matchesStems(normText(name), MANIFOLD_MATERIALS[5])).toBe(fits)
})
