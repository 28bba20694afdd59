import { expect, it } from 'vitest'
import { angleMode, parseAngle } from './angle'

it.each([
  ['95,5', 95.5],
  [' 95.5 ', 95.5],
  ['359,9', 359.9],
  ['0', null],
  ['360', null],
  ['-5', null],
  ['прямой', null],
  ['1,2,3', null],
  ['', null],
])('the angle «%s» is %s', (text, angleDeg) => expect(parseAngle(text)).toBe(angleDeg))

it('a right angle and an inner corner have buttons of their own', () => {
  expect([undefined, 90, 270, 95].map(angleMode)).toEqual(['right', 'right', 'reflex', 'other'])
})
