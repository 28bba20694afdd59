import { describe, expect, it } from 'vitest'
import type { DesignRoom } from '../design/project-rooms.ts'
import { techPlanWiring } from '../design/wiring/routing.ts'
import { randomFlat, roomAt } from '../design/wiring/test-flats.ts'
import type { WallElement } from '../records/room.ts'
import type { ProjectTechPlan } from '../records/tech-plan.ts'
import { sum } from '../room/lists.ts'
import { NO_PLAN_ROUTES, techPlanPlanRoutes } from './plan-routes.ts'

const door: WallElement = { id: 'door', type: 'door', wallId: 'w1', offset: 1000, width: 800 }
const point = (id: string, fields: Partial<WallElement>): WallElement => ({
  id,
  type: 'socket',
  wallId: 'w1',
  offset: 1400,
  elevation: 300,
  ...fields,
})

// The corridor's panel hangs opposite the door to the bathroom; measured rooms have other ids.
const corridor = roomAt('hall', [0, 0, 3000, 2800], {
  kind: 'corridor',
  elements: [door, point('bell', { type: 'lowvoltage', lowVoltage: 'intercom', wallId: 'w0' })],
})
const bathroom = roomAt('bath', [3100, 0, 2000, 2800], {
  kind: 'bathroom',
  elements: [
    point('plug', { wallId: 'w3', offset: 700 }),
    point('lamp', { type: 'light', elevation: 2000, offset: 2000 }),
    point('sink', { type: 'plumbing', fixture: 'sink', elevation: undefined, wallId: 'w2' }),
    point('leak', { type: 'lowvoltage', lowVoltage: 'leak_sensor', wallId: 'w2' }),
  ],
})
const attic = roomAt('attic', [0, 0, 2000, 2000], {
  placement: undefined,
  elements: [point('far', {})],
})
const flat = [corridor, bathroom, attic]

const panel = { roomId: 'hall', wallId: 'w3', offset: 1400 }
const waterInlet = { roomId: 'bath', wallId: 'w0', offset: 500 }

function routes(doc: Partial<ProjectTechPlan>, rooms: DesignRoom[] = flat) {
  return techPlanPlanRoutes(rooms, { version: 1, ...doc })
}

const idsOf = (lengths: { points: ReadonlyMap<string, number> } | null) => [
  ...(lengths?.points.keys() ?? []),
]

describe('techPlanPlanRoutes', () => {
  it('counts the way from the panel over the ceiling and down to each point', () => {
    const { power, view } = routes({ panel })
    // 1 m up from the panel, 4.2 m through the door and along the wall, 2.4 m down.
    expect(power?.points.get('plug')).toBe(7.6)
    expect(power?.rooms.get('hall')).toBe(1)
    expect(power?.rooms.get('bath')).toBe(4.1)
    expect(view?.sources).toEqual({
      power: { x: 0, y: 1400 },
      lowvoltage: { x: 0, y: 1400 },
      water: null,
    })
    expect(view?.lines[0]).toEqual({
      kind: 'power',
      elementId: 'plug',
      roomId: 'bath',
      groupKey: null,
      lengthM: 7.6,
      path: [
        { x: 0, y: 1400 },
        { x: 3000, y: 1400 },
        { x: 3100, y: 1400 },
        { x: 3300, y: 1400 },
        { x: 3300, y: 2100 },
        { x: 3100, y: 2100 },
      ],
    })
  })

  it('leads each kind of cable and pipe to its own points', () => {
    const { power, lowVoltage, water, view } = routes({ panel, waterInlet })
    expect(idsOf(power)).toEqual(['plug', 'lamp'])
    expect(idsOf(lowVoltage)).toEqual(['bell'])
    expect(idsOf(water)).toEqual(['sink', 'leak'])
    expect(view?.lines.map(({ kind }) => kind)).toEqual([
      'power',
      'power',
      'lowvoltage',
      'water',
      'water',
    ])
  })

  it('starts low voltage at its own panel where it has one', () => {
    const lowVoltagePanel = { roomId: 'hall', wallId: 'w0', offset: 1400, elevation: 2700 }
    const { lowVoltage, power } = routes({ lowVoltagePanel })
    expect(power).toBeNull()
    expect(lowVoltage?.rooms.get('hall')).toBe(0)
  })

  it('has only water where only the inlet is marked', () => {
    const { power, lowVoltage, water, view } = routes({ waterInlet })
    expect([power, lowVoltage]).toEqual([null, null])
    expect(water).not.toBeNull()
    expect(view?.sources).toEqual({ power: null, lowvoltage: null, water: { x: 3600, y: 0 } })
  })

  it('leads pipes down from a cabinet that hangs over a toilet', () => {
    const sinkM = (doc: Partial<ProjectTechPlan>) => routes(doc).water!.points.get('sink')!
    const high = sinkM({ waterInlet, waterCabinet: { mount: 'over_installation' } })
    // Its bottom is at 1200 mm, and an inlet on the floor starts at 300.
    expect(high - sinkM({ waterInlet })).toBeCloseTo(0.9)
    expect(sinkM({ waterInlet: { ...waterInlet, elevation: 1200 } })).toBe(high)
  })

  it('takes a place by either id of its room', () => {
    expect(routes({ panel: { ...panel, roomId: 'HALL' } })).toEqual(routes({ panel }))
  })

  it('finds the way from a panel that was marked in a corner, or past the end of its wall', () => {
    for (const offset of [0, 9000]) {
      expect(idsOf(routes({ panel: { ...panel, offset } }).power)).toEqual(['plug', 'lamp'])
    }
  })

  it('leaves out what no door leads to', () => {
    const closed = { ...corridor, room: { ...corridor.room, elements: [point('near', {})] } }
    const { power } = routes({ panel }, [closed, bathroom])
    expect(idsOf(power)).toEqual(['near'])
    expect([...power!.rooms.keys()]).toEqual(['hall'])
  })

  it.each<[string, Partial<ProjectTechPlan>, DesignRoom[]?]>([
    ['nothing is marked', {}],
    ['the marked room is gone', { panel: { ...panel, roomId: 'gone' } }],
    ['the marked room is not on the plan', { panel: { ...panel, roomId: 'attic' } }],
    ['no room is on the plan', { panel: { ...panel, roomId: 'attic' }, waterInlet }, [attic]],
  ])('has no routes where %s', (_, doc, rooms) => {
    expect(routes(doc, rooms)).toEqual(NO_PLAN_ROUTES)
  })
})

it.each([1, 2, 3, 4, 5, 6, 7, 8])(
  'says the metres of the drawn wiring in random flat %i',
  (seed) => {
    const { rooms } = randomFlat(seed)
    const doc = { version: 1, panel: { roomId: rooms[0]!.id, wallId: 'w0', offset: 600 } } as const
    const runs = techPlanWiring(rooms, [], doc, 'standard')!.runs
    const lines = techPlanPlanRoutes(rooms, doc).view!.lines.filter(
      ({ kind }) => kind === 'lowvoltage',
    )
    for (const { elementId, lengthM } of lines) {
      const drawn = runs.filter(({ to }) => to === elementId).map((run) => run.lengthM)
      // Each run is rounded for itself.
      expect(Math.abs(sum(drawn) - lengthM)).toBeLessThan(0.02)
    }
    expect(lines).toHaveLength(new Set(runs.map(({ to }) => to)).size)
  },
)
