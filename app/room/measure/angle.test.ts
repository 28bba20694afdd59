import { expect, it } from 'vitest'
import { angleMode, readAngle } from './angle'

it.each([
  ['95,5', 95.5],
  [' 95.5 ', 95.5],
  ['359,9', 359.9],
])('reads the angle «%s» as %s', (text, value) => {
  expect(readAngle(text)).toEqual({ kind: 'value', value })
})

it.each(['0', '360', '-5', 'прямой', '1,2,3'])('refuses the angle «%s»', (text) => {
  expect(readAngle(text).kind).toBe('wrong')
})

it('a right angle and an inner corner have buttons of their own', () => {
  expect([undefined, 90, 270, 95].map(angleMode)).toEqual(['right', 'right', 'reflex', 'other'])
})
