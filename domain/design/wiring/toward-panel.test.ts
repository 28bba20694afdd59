import { expect, it } from 'vitest'
import type { WallElement } from '../../records/room.ts'
import { flatLayout } from '../flat-layout.ts'
import { roomAt } from './test-flats.ts'
import { chainUp, roomsTowardPanel } from './toward-panel.ts'

function door(wall: number, offset: number, width = 800): WallElement {
  return { id: `door-${wall}-${offset}`, type: 'door', wallId: `w${wall}`, offset, width }
}

//  c ─ d        The panel is in a. c can be entered from a and from d.
//  │   │
//  a ─ b
it('leads from each room to the panel by the fewest doors, then by the widest', () => {
  const rooms = [
    roomAt('a', [0, 0, 4000, 3000], { elements: [door(1, 100), door(2, 1000, 700)] }),
    roomAt('b', [4100, 0, 4000, 3000], { elements: [door(2, 500)] }),
    roomAt('c', [0, 3100, 4000, 3000], { elements: [door(1, 1000, 1200)] }),
    roomAt('d', [4100, 3100, 4000, 3000]),
    roomAt('alone', [20_000, 0, 3000, 3000], { elements: [door(0, 100)] }),
  ]
  const towardPanel = roomsTowardPanel(flatLayout(rooms)!.doors, 'A')
  // b and c are both one door from the panel; the door from d to c is the wider one.
  expect([...towardPanel]).toEqual([
    ['B', 'A'],
    ['C', 'A'],
    ['D', 'C'],
  ])
  expect(chainUp(towardPanel, 'D')).toEqual(['C', 'A'])
  expect(chainUp(towardPanel, 'ALONE')).toEqual([])
})
