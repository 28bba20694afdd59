import { expect, it } from 'vitest'
import { formatWattsPerM, parseWattsPerM } from './watts'

it.each([
  ['  12,5 ', 12.5],
  ['5.', 5],
  ['0,05', 0.1],
  ['50,04', 50],
  ['50,05', 'invalid'],
  ['0,04', 'invalid'],
  ['0', 'invalid'],
  ['.5', 'invalid'],
  ['1e2', 'invalid'],
  ['5 Вт', 'invalid'],
  ['   ', 'empty'],
])('reads «%s» watts per metre', (text, expected) => {
  const reading = parseWattsPerM(text)
  expect(reading.kind === 'ok' ? reading.value : reading.kind).toBe(expected)
})

it('writes watts back with a comma', () => {
  expect([formatWattsPerM(4.8), formatWattsPerM(12), formatWattsPerM(undefined)]).toEqual([
    '4,8',
    '12',
    '',
  ])
})
