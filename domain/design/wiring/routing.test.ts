/*
 * Checks the wiring of hand-made flats against lengths and paths that can be worked out on paper.
 * Most cases use one room of 4000 by 3000 with a panel on w0 and a socket on w1, then change one
 * thing: where the panel is marked, the shape of the room, its ceiling or its turn. Groups go
 * through techPlanWiring, or through techPlanWiringCalc where the rooms counted as wired matter
 * too. Low voltage has cases of its own, since it may start at another panel and belongs to no
 * group.
 */
import { describe, expect, it } from 'vitest'
import type { Room, WallElement } from '../../records/room.ts'
import type { ProjectTechPlan } from '../../records/tech-plan.ts'
import { roomOf } from '../../room/test-rooms.ts'
import type { CircuitGroup } from '../groups/circuit-group.ts'
import type { DesignRoom } from '../project-rooms.ts'
import { techPlanWiring, techPlanWiringCalc } from './routing.ts'
import { groupOf, roomAt } from './test-flats.ts'

/**
 * In the usual room this is the plan point (4000, 200).
 */
const socket: WallElement = { id: 's', type: 'socket', wallId: 'w1', offset: 200, elevation: 400 }
/**
 * Points are named by project room and element. A 'line' group gets a separate cable from the
 * panel to each of them.
 */
const oven = groupOf('line', 'line:r:oven', ['r:s'])
const panel = { roomId: 'r', wallId: 'w0', offset: 200 }

function roomWith(elements: WallElement[], fields: Partial<Room> = {}): DesignRoom {
  return roomAt('r', [0, 0, 4000, 3000], { elements, ...fields })
}

/**
 * Known to the flat but without a placement, which is not the same as a room that is gone.
 */
const offPlan = roomAt('attic', [0, 0, 4000, 3000], { placement: undefined })

/**
 * Passing an empty doc leaves the panel unmarked; leaving the argument out marks it in room r.
 */
function wire(
  rooms: DesignRoom[],
  groups: CircuitGroup[],
  doc: Partial<ProjectTechPlan> = { panel },
) {
  return techPlanWiring(rooms, groups, { version: 1, ...doc }, 'standard')
}

describe('techPlanWiringCalc', () => {
  it('counts the way, both ends down the walls, and the wire for the connections', () => {
    const rooms = [roomWith([socket])]
    const { wiring, wired } = techPlanWiringCalc(rooms, [oven], { version: 1, panel }, 'standard')!
    const cable = {
      groupKey: oven.key,
      kind: 'power',
      sectionMm2: 2.5,
      roomId: 'r',
      from: 'panel',
      to: 's',
    }
    // The way is 200 + 3800 mm on the plan plus 1000 up from the panel to the ceiling, so 5 m. The
    // drop is 2700 - 400, so 2.3 m. The total adds half a metre for each end of the one cable: 8.3
    // m.
    expect(wiring).toEqual({
      boxes: [],
      runs: [
        {
          ...cable,
          role: 'room',
          path: [
            { x: 200, y: 0 },
            { x: 200, y: 200 },
            { x: 4000, y: 200 },
          ],
          lengthM: 5,
        },
        { ...cable, role: 'drop', path: [{ x: 4000, y: 200 }], lengthM: 2.3 },
      ],
      panelAssumed: false,
      cableByGroupM: { [oven.key]: 8.3 },
    })
    expect(wired).toEqual(new Map([[oven.key, new Set(['r'])]]))
  })

  it.each([
    ['no room has a place', [roomWith([socket], { placement: undefined })], {}],
    ['there are no rooms', [], {}],
    [
      'the panel hangs in a room that is not on the plan',
      [roomWith([socket]), offPlan],
      { panel: { ...panel, roomId: 'attic' } },
    ],
  ])('has no wiring where %s', (_, rooms, doc) => {
    // A panel in a room without a place gives no wiring at all, while one in a room that no longer
    // exists falls back to the usual place, as tested below.
    expect(wire(rooms, [oven], doc)).toBeNull()
  })

  it('finds the marked panel by either id of its room', () => {
    const byProject = wire([roomWith([socket])], [oven])
    // The measured id 'R' must lead to the same wiring as the project id 'r'.
    expect(wire([roomWith([socket])], [oven], { panel: { ...panel, roomId: 'R' } })).toEqual(
      byProject,
    )
  })

  it.each([
    ['nobody marked', null],
    ['was marked in a room that is gone', { ...panel, roomId: 'x' }],
    ['was marked on a wall that is gone', { ...panel, wallId: 'x' }],
  ])('takes the usual place for a panel that %s', (_, marked) => {
    const usual = wire([roomWith([socket])], [oven], {})
    expect(usual?.panelAssumed).toBe(true)
    expect(wire([roomWith([socket])], [oven], { panel: marked })).toEqual(usual)
  })

  it('leaves to the formulas what stands nowhere', () => {
    const other = roomAt('q', [4100, 0, 3000, 3000], { elements: [{ ...socket, id: 'q' }] })
    // 'q:' names no element, so it has no place. That leaves the whole of room q unwired, even
    // though its socket q does stand on a wall; room r is not affected.
    const counted = groupOf('line', 'line:q', ['q:', 'q:q', 'r:s'])
    const { wired } = techPlanWiringCalc([roomWith([socket]), other], [counted], null, 'standard')!
    expect(wired).toEqual(new Map([['line:q', new Set(['r'])]]))
  })

  it('starts beside the corner in which the panel was marked', () => {
    const wiring = wire([roomWith([socket])], [oven], { panel: { ...panel, offset: 0 } })
    // The start moves at most 200 mm farther from the socket, which takes the total, rounded to
    // tenths, from 8.3 to 8.5.
    expect(wiring?.cableByGroupM).toEqual({ [oven.key]: 8.5 })
  })

  it.each([
    ['in a corner', 0],
    ['past the end of its wall', 9000],
  ])('leads a cable to a socket %s', (_, offset) => {
    // The wall is 3000 long, so 9000 lies far outside it; the socket still gets its full cable
    // instead of being dropped.
    const wiring = wire([roomWith([{ ...socket, offset }])], [oven])
    expect(wiring?.runs.map(({ role }) => role)).toEqual(['room', 'drop'])
  })

  it('drops a room whole when one of its points is out of reach', () => {
    //  ────┐ ┌────   a gap too narrow for a lane
    //      └─┘
    const { walls } = roomOf([1970, 300, 60, 300, 1970, 3000, 4000, 3000], {
      angles: [270, 90, 90, 270, 90, 90, 90, 90],
    })
    // In the middle of w2, the 60 mm wide end of the notch.
    const hidden = { ...socket, id: 'hidden', wallId: 'w2', offset: 30 }
    const group = groupOf('line', 'line:r', ['r:s', 'r:hidden'])
    const near = { ...socket, wallId: 'w5' }
    // The socket within reach gets no cable either, so a room is never half measured and half left
    // to the formulas.
    expect(wire([roomWith([near, hidden], { walls })], [group])).toMatchObject({
      runs: [],
      cableByGroupM: {},
    })
    // The same room with a group that asks for the near socket alone: the hidden one blocks its
    // own group, not the room.
    expect(wire([roomWith([near, hidden], { walls })], [oven])?.runs).toHaveLength(2)
  })

  it('lays nothing to LED drivers', () => {
    expect(wire([roomWith([socket])], [groupOf('led', 'led:1', ['r:s'])])).toMatchObject({
      runs: [],
      cableByGroupM: {},
    })
  })

  it('never counts a socket above its ceiling', () => {
    const wiring = wire(
      [roomWith([{ ...socket, elevation: 9000 }], { ceilingHeight: 27 })],
      [oven],
    )!
    // Under so low a ceiling neither end adds height: the 4 m are the 200 + 3800 mm on the plan,
    // and the drop stops at 0 instead of going negative.
    expect(wiring.runs.map(({ lengthM }) => lengthM)).toEqual([4, 0])
  })

  it('runs down the middle of a corridor that is one by its name only', () => {
    const corridor = roomAt('r', [0, 0, 8000, 1500], {
      name: 'Коридор',
      kind: undefined,
      elements: [{ ...socket, offset: 750 }],
    })
    const { runs } = wire([corridor], [oven], { panel: { ...panel, wallId: 'w3', offset: 750 } })!
    // Elsewhere the lane keeps 200 from the wall, as in the first case. Here it is halfway across
    // the 1500 width, which takes the name being enough to make a room a transit one.
    expect(runs[0]!.path).toEqual([
      { x: 0, y: 750 },
      { x: 8000, y: 750 },
    ])
  })

  it('keeps the straight runs of a slanted flat straight', () => {
    const slanted = roomWith([socket, { ...socket, id: 't', wallId: 'w0', offset: 1717 }], {
      placement: { x: 0, y: 0, rotationDeg: 7 },
    })
    // Start, turn and end. Socket t is not in the group, but it puts a node on the straight
    // stretch. Rounding that node before it is removed could bend the line and keep it as a fourth
    // point.
    expect(wire([slanted], [oven])!.runs[0]!.path).toHaveLength(3)
  })
})

describe('low voltage', () => {
  const point = (
    id: string,
    lowVoltage: WallElement['lowVoltage'],
    offset: number,
  ): WallElement => ({
    id,
    type: 'lowvoltage',
    wallId: 'w2',
    offset,
    lowVoltage,
  })
  const room = roomWith([point('net', 'internet', 500), point('leak', 'leak_sensor', 900)])

  it('runs from its own panel to all but leak sensors, and counts for no group', () => {
    const lowVoltagePanel = { roomId: 'r', wallId: 'w2', offset: 3500, elevation: 2000 }
    const { runs, cableByGroupM } = wire([room], [], { panel, lowVoltagePanel })!
    // The array must match in length, so the leak sensor has no run. The path is 200 + 3000 + 200
    // mm, plus 700 up from the panel at 2000: 4.1 m. The start is called 'panel' even though it is
    // the low-voltage one.
    expect(runs).toMatchObject([
      {
        groupKey: null,
        kind: 'lowvoltage',
        sectionMm2: null,
        role: 'room',
        from: 'panel',
        lengthM: 4.1,
      },
      { role: 'drop', from: 'panel', to: 'net', lengthM: 2.4 },
    ])
    // w2 runs from right to left, so offset 3500 is x 500.
    expect(runs[0]!.path[0]).toEqual({ x: 500, y: 3000 })
    expect(cableByGroupM).toEqual({})
  })

  it('starts at the power panel where it has none, and is left out where its own is off the plan', () => {
    // No groups are given, so the runs returned are low-voltage ones. Without an argument the flat
    // has no low-voltage panel.
    const runsFrom = (roomId?: string) => {
      const lowVoltagePanel = roomId === undefined ? null : { ...panel, roomId }
      return wire([room, offPlan], [], { panel, lowVoltagePanel })!.runs
    }
    expect(runsFrom()[0]!.path[0]).toEqual({ x: 200, y: 0 })
    expect(runsFrom('gone')).toEqual(runsFrom())
    // The room exists but has no place, so there is nowhere to start from, and the power panel
    // does not step in.
    expect(runsFrom('attic')).toEqual([])
  })
})
