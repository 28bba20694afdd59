import { describe, expect, it } from 'vitest'
import type { DesignRoom } from '../../design/project-rooms.ts'
import { SEGMENT_PRESETS } from '../../estimate/segment-presets.ts'
import type { ElectricalCounts, ProjectSpec } from '../../records/finishes.ts'
import type { Room, RoomKind, WallElement } from '../../records/room.ts'
import type { Segment } from '../../records/segments.ts'
import { hall, roomOf } from '../../room/test-rooms.ts'
import { type AutoPlaceOptions, autoPlacePoints, type RoomProposals } from './room-points.ts'

type Thing = Partial<WallElement> & Pick<WallElement, 'type'>

const fixture = (kind: WallElement['fixture'], offset: number, wallId = 'w0'): Thing => ({
  type: 'plumbing',
  fixture: kind,
  offset,
  wallId,
})
const WASHER_ELSEWHERE =
  'bathroom: линия стиральной машины по классу, а машина стоит в другой комнате — уберите линию в «Класс и отделка» комнаты'
const door: Thing = { type: 'door', offset: 500, width: 800 }

const room = (
  kind: RoomKind,
  things: readonly Thing[] = [],
  fields: Partial<Room> = {},
): DesignRoom => ({
  id: `p-${fields.id ?? kind}`,
  room: hall(things, { id: kind, name: kind, kind, ...fields }),
})

/** With these numbers set by the crew for the room, when there are any. */
function place(
  projectRoom: DesignRoom,
  segment: Segment = 'standard',
  options: Partial<AutoPlaceOptions> & { electrical?: ElectricalCounts } = {},
): RoomProposals {
  const { electrical, ...others } = options
  const finish = { walls: { kind: 'paint' }, floor: { kind: 'none' }, ceiling: { kind: 'none' } }
  const rooms = electrical ? { [projectRoom.id]: { ...finish, segment, electrical } } : {}
  const spec = { segment, rooms } as ProjectSpec
  return autoPlacePoints(projectRoom, { spec, presets: SEGMENT_PRESETS, techPlan: null, ...others })
}

/** "w0 1500@900 x2" */
function spots({ proposals }: RoomProposals, category: string): string[] {
  return proposals
    .filter((proposal) => proposal.category === category)
    .map(({ element }) => {
      const { wallId, offset, elevation, gang } = element
      return `${wallId} ${offset}@${elevation}${gang ? ` x${gang}` : ''}`
    })
}

describe('autoPlacePoints', () => {
  it.each([
    [
      'without an outline',
      [4000, undefined],
      'Зал: нет замеров стен — точки не расставить, сначала замерьте комнату',
    ],
    [
      'with one length that has a zero too many',
      [29_000, 3000, undefined, undefined],
      'Зал: стена 29 м намного длиннее других — точки не расставить, сначала проверьте её длину или замерьте стену напротив',
    ],
    [
      'whose lengths have a zero too many',
      [40_000, 30_000, 40_000, 30_000],
      'Зал: площадь 1200 м² — точки не расставить, сначала проверьте длины стен',
    ],
  ])('only warns about a room %s', (_, lengths, warning) => {
    expect(place({ id: 'a', room: roomOf(lengths) })).toMatchObject({
      proposals: [],
      ceiling: [],
      warnings: [warning],
      counts: { sockets: { placed: 0, proposed: 0 } },
    })
  })

  it('proposes only what it is asked for', () => {
    const bare = room('kitchen', [door, fixture('kitchen_sink', 2500, 'w2')])
    const { proposals, ceiling, warnings } = place(bare, 'elite', { categories: ['socket'] })
    expect(new Set(proposals.map(({ category }) => category))).toEqual(new Set(['socket']))
    expect([ceiling, warnings]).toEqual([[], []])
  })

  describe('in a living room', () => {
    it('puts sockets at the television and the sofa, and the rest around the room', () => {
      const result = place(room('living', [door]))
      expect(spots(result, 'socket')).toEqual([
        'w2 2000@1150 x2',
        'w2 2000@300 x2',
        'w0 1650@300',
        'w0 3750@300',
        'w3 1400@300 x2',
        'w1 2350@300 x2',
      ])
      expect(spots(result, 'switch')).toEqual(['w0 1500@900 x2'])
      expect(result.counts.sockets).toEqual({ placed: 0, target: 10, proposed: 10 })
    })

    it('counts the points that stand there, and adds none beside them', () => {
      const standing: Thing[] = [
        { type: 'socket', wallId: 'w2', offset: 2100, elevation: 300, gang: 3 },
        { type: 'switch', offset: 1700 },
      ]
      const result = place(room('living', [door, ...standing]))
      expect(spots(result, 'socket')[0]).toBe('w2 2000@1150 x2')
      expect(spots(result, 'socket')).not.toContain('w2 2000@300 x2')
      expect(spots(result, 'switch')).toEqual([])
      expect(result.counts).toMatchObject({
        sockets: { placed: 3, target: 10, proposed: 7 },
        switches: { placed: 1, target: 1, proposed: 0 },
      })
    })
  })

  describe('in a corridor', () => {
    const corridor = (...things: Thing[]) =>
      room('corridor', things, {
        walls: [4200, 1500, 4200, 1500].map((length, i) => ({ id: `w${i}`, length })),
      })
    const doors = [door, { ...door, wallId: 'w2', offset: 400 }]

    it('puts two-way switches at both ends, from the standard class on', () => {
      const { proposals } = place(corridor(...doors))
      const switches = proposals.filter(({ category }) => category === 'switch')
      expect(switches.map(({ element }) => [element.wallId, element.switchKind])).toEqual([
        ['w0', 'two_way'],
        ['w2', 'two_way'],
      ])
      const plain = place(corridor(...doors), 'economy', { electrical: { switches: 2 } })
      expect(spots(plain, 'switch')).toEqual(['w0 1500@900', 'w2 1400@900'])
    })

    it('pairs them at the next door where one end has no wall for a switch', () => {
      const acrossTheEnd: Thing = { ...door, wallId: 'w1', offset: 100, width: 1300 }
      const { proposals } = place(corridor(...doors, acrossTheEnd))
      const switches = proposals.filter(({ category }) => category === 'switch')
      expect(switches.map(({ element }) => [element.wallId, element.switchKind])).toEqual([
        ['w0', 'two_way'],
        ['w2', 'two_way'],
      ])
    })
  })

  describe('in a bedroom', () => {
    it('pairs the switch at the door with one at the bed', () => {
      const result = place(room('bedroom', [door]), 'comfort')
      expect(spots(result, 'switch')).toEqual(['w0 1500@900 x2', 'w2 800@900'])
    })

    it('hangs no two-way switch alone where the bed leaves no room for the other one', () => {
      const walls = [4100, 1500, 4100, 1500].map((length, i) => ({ id: `w${i}`, length }))
      const window: Thing = { type: 'window', wallId: 'w2', offset: 2100, width: 1200 }
      const { proposals } = place(room('bedroom', [door, window], { walls }), 'comfort')
      const switches = proposals.filter(({ category }) => category === 'switch')
      expect(switches.length).toBeGreaterThan(0)
      expect(switches.map(({ element }) => element.switchKind).filter(Boolean)).toEqual([])
    })

    it('lights the bed from both sides and feeds a desk at the window', () => {
      const window: Thing = { type: 'window', wallId: 'w1', offset: 800, width: 1200 }
      const result = place(room('bedroom', [door, window]), 'comfort')
      expect(spots(result, 'light')).toEqual(['w2 950@1500', 'w2 3050@1500'])
      expect(spots(result, 'socket')).toContain('w1 2400@300 x2')
      expect(spots(result, 'line')).toEqual(['w1 2350@2400'])
    })
  })

  describe('in a kitchen', () => {
    const sink = fixture('kitchen_sink', 2500, 'w2')

    it('gives each appliance its outlet and the worktop its sockets', () => {
      const result = place(room('kitchen', [door, sink]), 'standard', {
        electrical: { sockets: 6 },
      })
      const outlets = result.proposals
        .filter(({ category }) => category !== 'switch')
        .map(({ element }) => {
          const { dedicatedLine, fixture, type, offset, gang = 1 } = element
          return `${dedicatedLine ?? fixture ?? type} ${offset} x${gang}`
        })
      expect(outlets).toEqual([
        'dishwasher 3100 x1',
        'stove 1500 x1',
        'oven 2100 x1',
        'dishwasher 3550 x1',
        'socket 300 x1',
        'socket 1500 x1',
        'socket 2000 x2',
        'socket 3750 x2',
      ])
    })

    it('goes on around the room when no wall is free for a worktop', () => {
      const doors = ['w0', 'w1', 'w2', 'w3'].map(
        (wallId): Thing => ({ ...door, wallId, offset: 1000, width: 1900 }),
      )
      const result = place(room('kitchen', doors))
      expect(result.warnings).toContain(
        'kitchen: не нашли стену под столешницей — розетки по периметру',
      )
      expect(result.counts.sockets.proposed).toBeGreaterThan(0)
    })
  })

  describe('in a bathroom', () => {
    const bath = fixture('bath', 900, 'w2')
    const sink = fixture('sink', 1000, 'w1')

    it('leaves the switch outside and keeps single sockets off the water', () => {
      const result = place(room('bathroom', [door, bath, sink]), 'economy', {
        electrical: { sockets: 3 },
      })
      expect(result.warnings).toEqual([
        'bathroom: выключатель — снаружи, у двери (СП 256 п. 15.34): поставьте его на стене соседней комнаты',
      ])
      expect(spots(result, 'switch')).toEqual([])
      expect(spots(result, 'socket').every((spot) => /@1000$/.test(spot))).toBe(true)
      const sockets = place(room('toilet', [door]), 'elite')
      expect(spots(sockets, 'socket')[0]).toMatch(/@300 x2$/)
    })

    it('finds a place for a washer where the flat has none', () => {
      const { proposals } = place(room('bathroom', [door, bath, sink]))
      const washer = proposals.filter(
        ({ element }) => element.fixture === 'washer' || element.dedicatedLine === 'washer',
      )
      expect(
        washer.map(({ category, element }) => [category, element.wallId, element.elevation]),
      ).toEqual([
        ['plumbing', 'w0', 700],
        ['line', 'w0', 1000],
      ])
    })

    it('adds no socket beside the washer’s own', () => {
      const washer = fixture('washer', 2500)
      const outlet: Thing = {
        type: 'socket',
        offset: 2900,
        elevation: 1000,
        dedicatedLine: 'washer',
      }
      const socketsWith = (...things: Thing[]) =>
        place(room('bathroom', [door, bath, washer, ...things])).proposals.filter(({ reason }) =>
          reason.includes('стиральн'),
        )
      expect(socketsWith().map(({ element }) => element.offset)).toEqual([2900])
      expect(socketsWith(outlet)).toEqual([])
    })

    it('tells to remove the line of a washer that stands elsewhere, and offers no outlet', () => {
      const second = room('bathroom', [door, bath, sink], { id: 'second' })
      const rooms = [room('bathroom', [fixture('washer', 3000)]), second]
      const electrical: ElectricalCounts = { lines: ['washer', 'dryer'] }
      const result = place(second, 'comfort', { rooms, electrical })
      expect(result.warnings).toContain(WASHER_ELSEWHERE)
      expect(spots(result, 'line')).toEqual([])
    })

    it('puts a new washer into the first of two bathrooms, and no outlet for it into the other', () => {
      const rooms = ['first', 'second'].map((id) => room('bathroom', [door, bath, sink], { id }))
      const washers = rooms.map((bathroom) => {
        const { proposals, warnings } = place(bathroom, 'standard', { rooms })
        const outlets = proposals.filter(({ element }) => element.dedicatedLine === 'washer')
        return [outlets.length, warnings.includes(WASHER_ELSEWHERE)]
      })
      expect(washers).toEqual([
        [1, false],
        [0, true],
      ])
    })
  })

  it.each([
    ['a shop', 'Зал', [20_000, 20_000, 20_000, 20_000]],
    ['a long hall', 'Зал', [30_000, 2000, 30_000, 2000]],
    ['a corridor measured by two walls', 'Коридор', [16_000, 1500, undefined, undefined]],
  ])('serves %s', (_, name, lengths) => {
    const { counts, warnings } = place({ id: 'a', room: roomOf(lengths, { name }) })
    expect(counts.sockets.target).toBeGreaterThan(9)
    expect(counts.sockets.proposed).toBe(counts.sockets.target)
    expect(warnings).toEqual([])
  })

  it('warns about every line that no wall can take', () => {
    const tiny = room('other', [], {
      walls: [290, 290, 290, 290].map((length, i) => ({ id: `w${i}`, length })),
    })
    const { warnings, counts } = place(tiny, 'economy', { electrical: { lines: ['oven', 'oven'] } })
    const warning = 'other: духовой шкаф — не нашли места для вывода'
    expect(warnings.filter((text) => text === warning)).toHaveLength(2)
    expect(counts.lines).toEqual({ placed: 0, target: 2, proposed: 0 })
  })

  describe('for the water cabinet', () => {
    const wet = [
      { type: 'riser', medium: 'water', offset: 3000, width: 100 } as const,
      fixture('sink', 1000, 'w2'),
      { type: 'lowvoltage', lowVoltage: 'leak_sensor', offset: 100 } as const,
    ]

    it('adds the controller’s socket beyond the norm, and knows it when it stands', () => {
      const result = place(room('bathroom', wet), 'economy')
      const socket = result.proposals.find(({ reason }) => reason.includes('контроллера'))!
      expect(socket.element).toMatchObject({ wallId: 'w0', elevation: 1200 })
      expect(result.counts.sockets).toEqual({ placed: 0, target: 3, proposed: 3 })

      const again = place(room('bathroom', [...wet, { ...socket.element }]), 'economy')
      expect(again.proposals.map(({ id }) => id)).not.toContain(socket.id)
      expect(again.counts.sockets).toEqual({ placed: 1, target: 3, proposed: 2 })
    })

    it.each(['kitchen', 'corridor', 'bathroom'] as const)(
      'gives a heater on a wall of the %s its line, unless it has one',
      (kind) => {
        const heater = fixture('boiler', 2500, 'w2')
        const heaterLines = (...things: Thing[]) =>
          place(room(kind, [heater, ...things])).proposals.filter(
            ({ element }) => element.dedicatedLine === 'boiler',
          )
        const lines = heaterLines()
        expect(lines.map(({ element }) => [element.wallId, element.elevation])).toEqual([
          ['w2', 2100],
        ])
        expect(heaterLines({ ...lines[0]!.element })).toEqual([])
      },
    )

    it('puts a boiler’s line beside the cabinet', () => {
      const techPlan = { version: 1, waterCabinet: { hotSource: 'electric_storage' } } as const
      const result = place(room('bathroom', wet), 'economy', { techPlan })
      const line = result.proposals.find(({ element }) => element.dedicatedLine === 'boiler')
      expect(line?.element).toMatchObject({ wallId: 'w0', elevation: 2100 })
      expect(line?.reason).toContain('накопительного водонагревателя')
    })
  })
})
