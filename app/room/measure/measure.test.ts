import { expect, it } from 'vitest'
import { nextBox } from '../length-boxes'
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

it('enter leads to the next length that is missing, else to the next one', () => {
  const boxes = [undefined, 1, undefined, 1, 1].map((length, i) => ({ key: `${i}`, length }))
  const steps = boxes.map(({ key }) => nextBox(boxes, key))
  expect(steps).toEqual(['2', '2', '3', '4', undefined])
})
