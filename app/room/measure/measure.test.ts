import type { Room } from '@crew/domain/rooms'
import { expect, it } from 'vitest'
import { angleMode, parseAngle } from './angle'
import { nextBox } from './length-boxes'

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
  const room: Room = {
    id: 'r',
    name: 'Зал',
    walls: [{ id: 'a', length: 1 }, { id: 'b' }, { id: 'c', length: 1 }, { id: 'd', length: 1 }],
  }
  const steps = ['ceiling', 'a', 'b', 'c', 'd'].map((from) => nextBox(room, from))
  expect(steps).toEqual(['b', 'b', 'c', 'd', undefined])
})
