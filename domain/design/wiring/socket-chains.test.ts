/*
 * Checks the order in which sockets of a room are visited, and then the runs that whole flats get
 * from `techPlanWiring`. The first half calls `perimeterOrder` directly on one room. The second
 * half wires a hall with the panel, a room behind its door and a room that no door leads to, and
 * reads the loop from the `from`, `to` and length of the drops.
 */
import { describe, expect, it } from 'vitest'
import type { WallElement } from '../../records/room.ts'
import { flatLayout } from '../flat-layout.ts'
import { pointsOf, wiringRooms } from './points.ts'
import { techPlanWiring } from './routing.ts'
import { perimeterOrder } from './socket-chains.ts'
import { groupOf, roomAt } from './test-flats.ts'

function socket(id: string, wall: number, offset: number, elevation = 300): WallElement {
  return { id, type: 'socket', wallId: `w${wall}`, offset, elevation }
}

describe('perimeterOrder', () => {
  // 12 metres around: 4 along the first wall, 2 along the second.
  const order = (first: string, sockets: WallElement[]): string => {
    const rooms = [roomAt('r', [0, 0, 4000, 2000], { elements: sockets })]
    const [room] = wiringRooms(rooms, flatLayout(rooms)!)
    const points = pointsOf(room!)
    return perimeterOrder(room!, points.find(({ id }) => id === first)!, points)
      .map(({ id }) => id)
      .join(' ')
  }
  // Around the walls these lie at 1000, 3000 and 9000. From b, c is 6000 ahead and a 10000, while
  // going back ends at c after only 6000, so the order turns round. From a, forward ends after
  // 8000 and back after 10000, so it stays.
  const spread = [socket('a', 0, 1000), socket('b', 0, 3000), socket('c', 2, 3000)]

  it.each([
    ['follows the walls', 'a', spread, 'a b c'],
    ['goes the other way where that is shorter', 'b', spread, 'b a c'],
    ['keeps forward where both are as long', 'a', [socket('a', 0, 0), socket('b', 1, 2000)], 'a b'],
    [
      'puts sockets over one another by their ids',
      'a',
      [...spread, socket('B', 0, 3000, 1100)],
      'a b B c',
    ],
    ['stays with a single socket', 'a', [socket('a', 0, 0)], 'a'],
  ])('%s', (_, first, sockets, expected) => {
    expect(order(first, sockets)).toBe(expected)
  })
})

describe('a socket group', () => {
  // The door is in the hall's right wall, which faces `room` across a gap of 100 mm. It is the
  // only door, so `away` stays out of reach.
  const hallDoor: WallElement = { id: 'd', type: 'door', wallId: 'w1', offset: 500, width: 800 }
  const hall = roomAt('hall', [0, 0, 4000, 2000], {
    kind: 'hall',
    elements: [hallDoor, socket('h1', 0, 3000), socket('h2', 0, 1500)],
  })
  const room = roomAt('room', [4100, 0, 3000, 2000], {
    elements: [socket('r1', 0, 2000), socket('r2', 0, 1000, 1100)],
  })
  const away = roomAt('away', [20_000, 0, 3000, 2000], { elements: [socket('x', 0, 1000)] })
  const doc = { version: 1, panel: { roomId: 'hall', wallId: 'w0', offset: 500 } } as const
  const wire = (points: string[], segment: 'standard' | 'elite' = 'standard') =>
    techPlanWiring(
      [hall, room, away],
      [groupOf('sockets', 'sockets:rest:1', points)],
      doc,
      segment,
    )!

  it('loops from the panel through room after room, down and up again in all sockets but the last', () => {
    // The ids are given in another order than the cable takes, so the result shows that distance
    // decides. A socket at 300 is 2400 below the ceiling and counts twice, 4.8; r2 at 1100 gives 2
    // × 1600; r1 is the last and counts once.
    const { runs, cableByGroupM } = wire(['room:r1', 'room:r2', 'hall:h1', 'hall:h2'])
    const drops = runs.filter(({ role }) => role === 'drop')
    expect(drops.map(({ from, to, lengthM }) => `${from} > ${to} ${lengthM}`)).toEqual([
      'panel > h2 4.8',
      'h2 > h1 4.8',
      'h1 > r2 3.2',
      'r2 > r1 2.4',
    ])
    expect(runs.filter(({ role }) => role === 'trunk').map(({ to }) => to)).toEqual(['r2'])
    expect(Object.keys(cableByGroupM)).toEqual(['sockets:rest:1'])
  })

  it('ends before a room that it cannot reach', () => {
    const { runs } = wire(['away:x', 'hall:h1'])
    // With `away` left out, h1 is the end of the cable, so its drop counts once: 2.4 and not 4.8.
    expect(runs.map(({ role, to, lengthM }) => [role, to, lengthM]).at(-1)).toEqual([
      'drop',
      'h1',
      2.4,
    ])
    expect(runs.some(({ to }) => to === 'x')).toBe(false)
  })

  it('has a cable for each socket in an elite flat', () => {
    const drops = wire(['hall:h1', 'hall:h2', 'room:r1'], 'elite').runs.filter(
      ({ role }) => role === 'drop',
    )
    // No cable loops on here, so each drop starts at the panel and goes down once.
    expect(drops.map(({ from, lengthM }) => [from, lengthM])).toEqual([
      ['panel', 2.4],
      ['panel', 2.4],
      ['panel', 2.4],
    ])
  })
})
