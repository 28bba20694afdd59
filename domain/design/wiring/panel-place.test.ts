import { describe, expect, it } from 'vitest'
import type { Room, WallElement } from '../../records/room.ts'
import { roomOf } from '../../room/test-rooms.ts'
import { defaultPanelPlace } from './panel-place.ts'
import { roomAt } from './test-flats.ts'

function hallWith(
  lengths: readonly (number | undefined)[],
  ...doors: Partial<WallElement>[]
): Room {
  return roomOf(lengths, {
    kind: 'hall',
    elements: doors.map((door, i) => ({ id: `d${i}`, type: 'door', wallId: 'w0', ...door })),
  })
}

const placeIn = (room: Room) => {
  const { wallId, offset } = defaultPanelPlace([{ id: 'p', room }])!
  return `${wallId} ${offset}`
}

describe('defaultPanelPlace', () => {
  const room = (id: string, fields: Partial<Room>) => ({
    id,
    room: roomOf([4000, 3000, 4000, 3000], fields),
  })

  it('chooses a hall, then a corridor, then the first room', () => {
    const bedroom = room('b', { name: 'Спальня' })
    const corridor = room('c', { name: 'Коридор' })
    const hall = room('h', { name: 'Прихожая' })
    const chosen = (...rooms: (typeof hall)[]) => defaultPanelPlace(rooms)?.roomId
    expect(chosen(bedroom, corridor, hall)).toBe('h')
    expect(chosen(bedroom, corridor)).toBe('c')
    expect(chosen(bedroom)).toBe('b')
    expect(defaultPanelPlace([])).toBeNull()
    expect(defaultPanelPlace([{ id: 'x', room: roomOf([]) }])).toBeNull()
  })

  it.each([
    ['after the door', [3000], { offset: 500, width: 800 }, 'w0 1700'],
    ['before a door that leaves no room after it', [3000], { offset: 1700, width: 800 }, 'w0 1300'],
    ['around the corner beside a wide door', [1350], { offset: 500, width: 800 }, 'w1 350'],
    ['not in that corner', [1600], { offset: 500, width: 800 }, 'w1 300'],
    ['after a door whose wall nobody measured', [undefined], { offset: 500 }, 'w0 1700'],
    ['on the first wall when no door has a place', [3000], { width: 800 }, 'w0 400'],
    ['on the first wall when the door has none', [3000], { wallId: 'gone', offset: 10 }, 'w0 400'],
  ])('hangs the panel %s', (_, [first], door, place) => {
    expect(placeIn(hallWith([first, 2000, 2000, 2000], door))).toBe(place)
  })

  it('goes by the widest door, 800 wide where nobody measured it', () => {
    const doors = [{ offset: 100, width: 700 }, { offset: 2000 }, { offset: 5000, width: 800 }]
    expect(placeIn(hallWith([9000, 2000, 9000, 2000], ...doors))).toBe('w0 3200')
  })

  it('goes by a door that leads out of the flat, if there is one', () => {
    const hallway = (...doors: Partial<WallElement>[]) => ({
      ...hallWith([3000, 2000, 3000, 2000], ...doors),
      id: 'HALL',
      placement: { x: 0, y: 0, rotationDeg: 0 },
    })
    const living = roomAt('living', [0, -2100, 3000, 2000])
    const inner = { offset: 300, width: 1400 }
    const entrance = { wallId: 'w2', offset: 300, width: 900 }
    const panelBeside = (...doors: Partial<WallElement>[]) =>
      defaultPanelPlace([{ id: 'hall', room: hallway(...doors) }, living])?.wallId
    expect(panelBeside(inner, entrance)).toBe('w2')
    expect(panelBeside(inner)).toBe('w0')
  })

  it.each([
    ['the next wall', hallWith([1200, 150, 1200, 150], { offset: 200 }), 'w1 150'],
    ['the first wall', hallWith([250, 3000, 250, 3000]), 'w0 250'],
    [
      'a wall with a door measured past its end',
      hallWith([1500, 2000], { offset: 15000 }),
      'w0 1500',
    ],
    ['the only wall', hallWith([1500], { offset: 600 }), 'w0 1500'],
  ])('keeps the panel on %s, however short', (_, room, place) => {
    expect(placeIn(room)).toBe(place)
  })
})
