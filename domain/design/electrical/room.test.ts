import { describe, expect, it } from 'vitest'
import { resolvePresets } from '../../estimate/own-presets.ts'
import type { ProjectSpec } from '../../records/finishes.ts'
import type { Room } from '../../records/room.ts'
import { hall } from '../../room/test-rooms.ts'
import type { CabinetSocket } from '../cabinet/power-sockets.ts'
import { roomNorm } from '../room-norms.ts'
import { planRoom, type RoomSupply } from './room.ts'

const presets = resolvePresets(null)

/** The plan of a room of 4 by 3 m, 6 m from the panel. */
function planOf(room: Room, supply: Partial<RoomSupply> = {}, spec: ProjectSpec | null = null) {
  const projectRoom = { id: 'r', room }
  return planRoom(projectRoom, roomNorm(projectRoom, spec, presets), {
    fromPanelM: 6,
    cabinetLines: [],
    cabinetSockets: [],
    ...supply,
  })
}

const cabinetSocket = (fields: Partial<CabinetSocket>): CabinetSocket => ({
  kind: 'leak_controller',
  roomId: 'r',
  id: 'np-1',
  anchor: { wallId: 'w0', offset: 500 },
  avoid: [],
  reason: '',
  ...fields,
})

describe('a room without points', () => {
  it('counts by its norm, with cable and chases by the formulas', () => {
    const { room, chaseM, warnings } = planOf(hall([], { kind: 'bedroom' }))
    expect(room).toMatchObject({
      sockets: 8,
      switches: 1,
      lights: 2,
      lines: ['aircon'],
      source: 'default',
      lightsBy: 'default',
      lightsPlaced: 0,
    })
    // 6 posts hang 2.4 m below the ceiling, the switch 1.8 m, the line's socket 2.1 m.
    expect(room.routeM.sockets).toBeCloseTo(6 + 0.8 * 14 + 2 * 14.4 - 2.4 + 0.3 * 6 + 0.5)
    expect(room.routeM.lights).toBeCloseTo(3 + Math.sqrt(12) + 1.8 + 0.3)
    expect(room.routeM.lines).toEqual([6 + 2.1 + 2])
    expect(chaseM).toBeCloseTo(6 * 2.35 + 0.07 * 8 + 1.7 + 2.1)
    expect(warnings).toEqual([])
  })

  it('also gets what the water cabinet needs', () => {
    const supply: Partial<RoomSupply> = {
      cabinetLines: ['boiler'],
      cabinetSockets: [cabinetSocket({}), cabinetSocket({ kind: 'gas_alarm', anchor: null })],
    }
    const bare = planOf(hall([], { kind: 'toilet' }))
    const { room, points, warnings } = planOf(hall([], { kind: 'toilet' }), supply)
    expect(room).toMatchObject({ sockets: 3, cabinetSockets: 2, lines: ['boiler'] })
    expect(points).toMatchObject({ zone: 'wet', sockets: 3, socketElements: [], lines: ['boiler'] })
    // Drops of 1.5 and 0.3 m beside one of 2.4 m.
    expect(room.routeM.sockets - bare.room.routeM.sockets).toBeCloseTo(
      2 * 1.8 - (4.2 / 3 - 2.4) + 0.6,
    )
    expect(warnings).toEqual([])
  })
})

describe('a room with points on its walls', () => {
  const walls = hall(
    [
      { type: 'socket', gang: 2, elevation: 300 },
      { type: 'socket', elevation: 1100 },
      { type: 'socket', dedicatedLine: 'aircon', elevation: 2200 },
      { type: 'light' },
      { type: 'lowvoltage', lowVoltage: 'tv', elevation: 300 },
      { type: 'lowvoltage', lowVoltage: 'leak_sensor' },
    ],
    {
      kind: 'living',
      ceiling: [0, 1, 2].map((i) => ({
        id: `c${i}`,
        kind: 'spot',
        wallId: 'w0',
        offset: 500,
        distance: 500,
      })),
    },
  )

  it('counts them, and the norm of what is missing', () => {
    const { room, points, lowVoltageBoxes } = planOf(walls)
    expect(room).toMatchObject({
      sockets: 3,
      switches: 1,
      lights: 4,
      lightsPlaced: 4,
      lightsCeiling: 3,
      lines: ['aircon'],
      lowVoltage: 2,
      source: 'placed',
    })
    expect(room.routeM.sockets).toBeCloseTo(6 + 0.8 * 14 + 2 * 4 - 2 + 0.6 + 0.5)
    expect(points).toMatchObject({
      socketElements: [
        { id: 'e0', gang: 2 },
        { id: 'e1', gang: 1 },
      ],
      lightElements: ['e3'],
      lineElements: [{ id: 'e2', line: 'aircon' }],
      ceilingElements: [{ watts: 7 }, { watts: 7 }, { watts: 7 }],
    })
    expect(lowVoltageBoxes).toBe(1)
  })

  it('tells what its walls lack', () => {
    const cabinetSockets = [
      cabinetSocket({}),
      cabinetSocket({ anchor: null }),
      cabinetSocket({ kind: 'gas_alarm', anchor: null }),
    ]
    const { room, warnings } = planOf(walls, { cabinetSockets })
    expect(room).toMatchObject({ sockets: 3, cabinetSockets: 0 })
    expect(warnings).toEqual([
      'Зал: нет розетки контроллера защиты от протечек — поставьте её рядом со сантехшкафом, вне мокрой ниши (авторасстановка предложит место)',
      'Зал: нет розетки контроллера защиты от протечек — поставьте её рядом со сантехшкафом, вне мокрой ниши (отметьте ввод воды — авторасстановка предложит место)',
      'Зал: нет розетки сигнализатора загазованности — поставьте её высоко на стене, около 300 мм от потолка, не над плитой и не ближе 1 м от газовых приборов (авторасстановка предложит место)',
      'Зал: розеток на развёртках 3 — ниже минимума по СП 256 (5)',
    ])
  })

  it('never gets less than no cable, whatever heights were typed', () => {
    const points = [
      { type: 'socket', elevation: 9000 },
      { type: 'switch', elevation: 9000 },
      { type: 'lowvoltage', elevation: 9000 },
    ] as const
    const low = planOf(hall(points, { ceilingHeight: 27, kind: 'kitchen' }))
    const bare = planOf(hall([], { ceilingHeight: 27, kind: 'kitchen' }))
    const alike = planOf(hall(points, { ceilingHeight: 2700, kind: 'kitchen' }))
    // Only the way to the room and along its walls is left, and the gangs' own chases.
    expect(low.room.routeM).toEqual({
      sockets: 6 + 0.8 * 14 + 0.3 + 0.5,
      lights: expect.closeTo(3 + Math.sqrt(12) + 0.3),
      lines: [8, 8, 8],
    })
    expect(low.chaseM).toBeCloseTo(0.07)
    expect(bare.chaseM).toBeCloseTo(0.07 * 9)
    expect(alike.room.routeM.sockets).toBe(low.room.routeM.sockets)
  })
})

describe('counts that the crew set', () => {
  it('hold, with a warning below the minimum', () => {
    const finish: ProjectSpec['rooms'][string] = {
      walls: { kind: 'paint' },
      floor: { kind: 'laminate', base: 'auto', warm: 'auto' },
      ceiling: { kind: 'paint' },
      corners90: 'auto',
      waterproofing: 'auto',
      electrical: { sockets: 2, lights: 0 },
    }
    const spec: ProjectSpec = { segment: 'standard', rooms: { r: finish } }
    const { room, warnings } = planOf(hall([], { kind: 'living' }), {}, spec)
    expect(room).toMatchObject({ sockets: 2, lights: 0, source: 'manual', lightsBy: 'manual' })
    expect(room.routeM.lights).toBe(0)
    expect(warnings).toEqual(['Зал: розеток 2 — ниже минимума по СП 256 (5)'])
  })
})
