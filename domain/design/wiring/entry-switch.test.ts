import { describe, expect, it } from 'vitest'
import type { WallElement } from '../../records/room.ts'
import { flatLayout } from '../flat-layout.ts'
import { flatWaysIn } from '../ways-in.ts'
import { entrySwitchAnchor } from './entry-switch.ts'
import { pointsOf, wiringRooms } from './points.ts'
import { roomAt } from './test-flats.ts'

function door(wall: number, offset: number, width = 800): WallElement {
  return { id: `door-${wall}-${offset}`, type: 'door', wallId: `w${wall}`, offset, width }
}

function switchAt(wall: number, offset: number): WallElement {
  return {
    id: `switch-${wall}-${offset}`,
    type: 'switch',
    wallId: `w${wall}`,
    offset,
    elevation: 900,
  }
}

describe('entrySwitchAnchor', () => {
  function anchorIn(elements: WallElement[]) {
    const rooms = [roomAt('r', [0, 0, 3000, 2000], { elements })]
    const [room] = wiringRooms(rooms, flatLayout(rooms)!)
    const anchor = entrySwitchAnchor(room!, pointsOf(room!), flatWaysIn(rooms).get('R') ?? null)
    return anchor && `${anchor.id} ${anchor.wallId} ${anchor.offset}`
  }

  it.each([
    ['after the door, where there is more wall', [door(0, 500)], 'sw:r w0 1500'],
    ['before a door near the end of the wall', [door(0, 1900)], 'sw:r w0 1700'],
    ['after a door in the middle', [door(0, 1100)], 'sw:r w0 2100'],
    ['still on the wall of a door that fills it', [door(0, 150, 2800)], 'sw:r w0 50'],
    ['on the first wall of a room without doors', [], 'sw:r w0 200'],
  ])('makes up a switch %s', (_, elements, place) => {
    expect(anchorIn(elements)).toBe(place)
  })

  it('takes the nearest switch around the corner', () => {
    expect(anchorIn([door(0, 100), switchAt(0, 2500), switchAt(3, 1800)])).toBe(
      'switch-3-1800 w3 1800',
    )
    expect(anchorIn([switchAt(1, 500), switchAt(0, 500)])).toBe('switch-1-500 w1 500')
  })
})
