import { describe, expect, it } from 'vitest'
import type { LowVoltageKind, WallElement } from '../records/room.ts'
import { hall } from '../room/test-rooms.ts'
import { lowVoltagePanel } from './low-voltage-panel.ts'
import type { RouteLengths } from './plan-routes.ts'

type Counts = Partial<Record<LowVoltageKind, number>>

function roomWith(counts: Counts, fields: Partial<WallElement> = {}, id = 'p') {
  const kinds = Object.entries(counts).flatMap(([kind, count]) => Array(count).fill(kind))
  const elements = kinds.map(
    (lowVoltage) => ({ type: 'lowvoltage', lowVoltage, ...fields }) as const,
  )
  return { id, room: hall(elements, { id: `measured-${id}` }) }
}

function panelFor(counts: Counts) {
  return lowVoltagePanel([roomWith(counts)], 'standard', 4, null, true, null)
}

describe('the equipment of the low-voltage panel', () => {
  const nothing = { router: false, switchPorts: 0, poe: false, tvSplitter: 0, patchPanel: 0 }

  it.each<[string, Counts, object]>([
    [
      'five network points',
      { internet: 5 },
      { ports: 5, router: true, switchPorts: 8, powerSockets: 1, modules: 21, housing: 36 },
    ],
    [
      'four, which a router feeds alone',
      { internet: 4 },
      { router: true, powerSockets: 1, modules: 15, housing: 24 },
    ],
    [
      'a point of Wi-Fi, which the switch powers',
      { wifi: 1 },
      { router: true, poe: true, switchPorts: 5, powerSockets: 2, modules: 24, housing: 36 },
    ],
    ['two TV points', { tv: 2 }, { ports: 0, tvSplitter: 2, modules: 7, housing: 12 }],
    [
      'a large flat with cameras',
      { internet: 13, camera: 1, tv: 3 },
      {
        router: true,
        poe: true,
        switchPorts: 16,
        patchPanel: 24,
        tvSplitter: 3,
        modules: 58,
        housing: 72,
      },
    ],
    ['an intercom, which needs none', { intercom: 1 }, { powerSockets: 0, modules: 0, housing: 0 }],
  ])('serves %s', (_, counts, expected) => {
    expect(panelFor(counts)).toMatchObject({ ...nothing, ...expected })
  })

  it('is none for leak sensors alone', () => {
    expect(panelFor({ leak_sensor: 2 })).toBeNull()
    expect(panelFor({})).toBeNull()
  })
})

describe('the cable from the low-voltage panel', () => {
  const cablesOf = (room: ReturnType<typeof roomWith>, routes: RouteLengths | null = null) =>
    lowVoltagePanel([room], 'elite', 4, null, true, routes)?.byRoom[0]

  it('runs to the room, down from its ceiling, and ends with wire to spare', () => {
    // 4 m, and 2.4 m down to 300 mm, and 1 m.
    expect(cablesOf(roomWith({ internet: 1, tv: 2, leak_sensor: 1 }))).toEqual({
      roomId: 'p',
      points: 3,
      utpM: 7.4,
      coaxM: 14.8,
    })
    expect(cablesOf(roomWith({ camera: 1 }, { elevation: 9000 }))?.utpM).toBe(5)
  })

  it('follows the routes on the plan where they are usable', () => {
    const room = roomWith({ internet: 1 })
    const routed = (points: [string, number][], rooms: [string, number][] = []) =>
      cablesOf(room, { points: new Map(points), rooms: new Map(rooms) })?.utpM
    expect(routed([['e0', 12.34]], [['p', 9]])).toBe(13.3)
    expect(routed([['e0', -1]], [['p', 9]])).toBe(12.4)
    expect(routed([])).toBe(7.4)
  })

  it('is bought by whole metres with a reserve, of the category that the class asks for', () => {
    const rooms = [roomWith({ intercom: 1 }), roomWith({ tv: 1 }, {}, 'q')]
    const place = { roomId: 'q', wallId: 'w0', offset: 100 }
    expect(lowVoltagePanel(rooms, 'elite', 4, place, false, null)).toMatchObject({
      place,
      assumed: false,
      roomId: 'q',
      cable: { utpM: 4, coaxM: 9, category: '6' },
    })
    expect(lowVoltagePanel(rooms, 'comfort', 4, null, true, null)).toMatchObject({
      roomId: null,
      cable: { category: '5e' },
    })
  })
})
