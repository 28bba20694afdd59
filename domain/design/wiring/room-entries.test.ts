/*
 * Tries how the wiring enters rooms and which switch it takes there, on small rectangular flats.
 * Rooms go through the flat's layout into wiring rooms, then into entryDoors, whose entries feed
 * chainUp and entrySwitchAnchor. A room made as 'a' has the measured id 'A', by which entries are
 * keyed, while made-up switches carry the project id. Walls run clockwise on the plan from w0 at
 * the top, so offsets on w2 count from right to left.
 */
import { describe, expect, it } from 'vitest'
import type { Room, WallElement } from '../../records/room.ts'
import { flatLayout } from '../flat-layout.ts'
import type { DesignRoom } from '../project-rooms.ts'
import { pointsOf, wiringRooms } from './points.ts'
import { chainUp, entryDoors, entrySwitchAnchor } from './room-entries.ts'
import { roomAt } from './test-flats.ts'

/**
 * The offset is where the door starts, not its middle.
 */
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

/**
 * Needs at least one room with a place on the plan. By default the panel is in the corner where w0
 * of room a starts.
 */
function entriesOf(rooms: DesignRoom[], panelRoomId: string, panelAt = { x: 0, y: 0 }) {
  const layout = flatLayout(rooms)!
  const placed = new Map(wiringRooms(rooms, layout).map((room) => [room.roomId, room]))
  return { placed, entries: entryDoors(layout, placed, panelRoomId, panelAt) }
}

describe('entryDoors', () => {
  //  c ─ d        The panel is in a. c can be entered from a and from d.
  //  │   │
  //  a ─ b
  const rooms = [
    roomAt('a', [0, 0, 4000, 3000], { elements: [door(1, 100), door(2, 1000, 700)] }),
    roomAt('b', [4100, 0, 4000, 3000], { elements: [door(2, 500)] }),
    roomAt('c', [0, 3100, 4000, 3000], { elements: [door(1, 1000, 1200)] }),
    roomAt('d', [4100, 3100, 4000, 3000]),
  ]

  it('leads to each room by the fewest doors', () => {
    const { entries } = entriesOf(rooms, 'A')
    expect([...entries].map(([id, { parent }]) => [id, parent])).toEqual([
      ['A', null],
      ['B', 'A'],
      ['C', 'A'],
      ['D', 'C'],
    ])
    // The next room toward the panel comes first and the panel's room last; the room itself is
    // left out.
    expect(chainUp(entries, 'D')).toEqual(['C', 'A'])
    // The door is cut in w2 of a, from 1000 to 1700. That wall starts at x 4000 and runs left, so
    // the door spans x 2300 to 3000, which are also its offsets on w0 of c.
    expect(entries.get('C')).toMatchObject({ wall: { wallId: 'w0' }, u0: 2300, u1: 3000 })
  })

  it('takes the wider door where as many lead there', () => {
    const { entries } = entriesOf(rooms, 'A')
    // b and c are both one door from the panel; the door from c is 1200 wide.
    expect(entries.get('D')).toMatchObject({ wall: { wallId: 'w3' }, parent: 'C' })
  })

  it('enters the room of the panel by the door nearest to it', () => {
    const near = (x: number, y: number) =>
      entriesOf(rooms, 'A', { x, y }).entries.get('A')?.wall.wallId
    // The middles of the doors are at (4000, 500) and (2650, 3000). The first panel is 500 mm from
    // the one on w1, the second 650 mm from the one on w2.
    expect([near(4000, 0), near(2000, 3000)]).toEqual(['w1', 'w2'])
  })

  it('knows a room that no doors join to the panel by its widest opening', () => {
    const alone = roomAt('x', [20_000, 0, 3000, 3000], {
      elements: [door(0, 100), door(2, 100, 900)],
    })
    const closed = roomAt('y', [30_000, 0, 3000, 3000])
    const { entries } = entriesOf([...rooms, alone, closed], 'A')
    // Its 900 door wins over the 800 one. With no steps to the panel, the parent stays null.
    expect(entries.get('X')).toMatchObject({ wall: { wallId: 'w2' }, parent: null })
    expect(entries.has('Y')).toBe(false)
  })
})

describe('entrySwitchAnchor', () => {
  function anchorIn(elements: WallElement[], fields: Partial<Room> = {}) {
    const room = roomAt('r', [0, 0, 3000, 2000], { elements, ...fields })
    const { placed, entries } = entriesOf([room], 'R')
    const wiringRoom = placed.get('R')!
    const anchor = entrySwitchAnchor(wiringRoom, pointsOf(wiringRoom), entries.get('R') ?? null)
    return anchor && `${anchor.id} ${anchor.wallId} ${anchor.offset}`
  }

  // The wall is 3000 long and the switch goes 200 from the door. A door from 500 to 1300 leaves
  // 1700 after it, giving 1500; one from 1900 leaves more before it, giving 1700. Equal sides of
  // 1100 choose the side after. The widest door would put it at -50, which is brought back onto
  // the wall at 50.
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
    // Distance goes along the perimeter: w3 is 2000 long, so its switch is 200 from the corner and
    // 300 from the door, while the one on w0 is 1600 past it.
    expect(anchorIn([door(0, 100), switchAt(0, 2500), switchAt(3, 1800)])).toBe(
      'switch-3-1800 w3 1800',
    )
    // Without a door there is nothing to measure from: the room's usual entry switch is taken, or
    // else the first in the list.
    expect(anchorIn([switchAt(1, 500), switchAt(0, 500)])).toBe('switch-1-500 w1 500')
  })
})
