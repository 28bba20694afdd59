import { describe, expect, it } from 'vitest'
import { resolvePresets } from '../estimate/own-presets.ts'
import { SEGMENT_PRESETS } from '../estimate/segment-presets.ts'
import type { ElectricalCounts, ProjectSpec } from '../records/finishes.ts'
import type { Room, RoomKind } from '../records/room.ts'
import type { Segment } from '../records/segments.ts'
import { roomOf } from '../room/test-rooms.ts'
import { defaultLines, roomNorm, roomNormPoints } from './room-norms.ts'

const presets = resolvePresets(null)

function norm(kind: RoomKind, lengths: readonly number[], spec: ProjectSpec | null = null) {
  return roomNorm({ id: 'r', room: roomOf(lengths, { kind }) }, spec, presets)
}

/** A finish in which the crew has set these electrical counts. */
function specWith(electrical: ElectricalCounts, segment: Segment = 'standard'): ProjectSpec {
  return {
    segment,
    rooms: {
      r: {
        walls: { kind: 'paint' },
        floor: { kind: 'laminate', base: 'auto', warm: 'auto' },
        ceiling: { kind: 'paint' },
        corners90: 'auto',
        waterproofing: 'auto',
        electrical,
      },
    },
  }
}

describe('room norms', () => {
  it.each<[string, RoomKind, number[], number, number]>([
    ['a long living room gets a socket for every further 3 m', 'living', [7000, 4500], 12, 8],
    ['a kitchen of typical size', 'kitchen', [3200, 3100], 9, 4],
    ['a hall counts by its area', 'hall', [7000, 3000], 5, 3],
    ['an unnamed room counts as a bedroom', 'other', [3500, 3500], 8, 5],
    ['a bathroom has no minimum', 'bathroom', [2000, 2000], 2, 0],
  ])('%s', (_, kind, [a, b], sockets, minByNorm) => {
    expect(norm(kind, [a!, b!, a!, b!])).toMatchObject({ sockets, minByNorm, typical: false })
  })

  it('takes 5 by 2 m for 10 m² however the fitted outline rounds', () => {
    const corridors = [
      [5000, 2000],
      [2500, 4000],
      [8000, 1250],
      [6250, 1600],
    ].map(([a, b]) => norm('corridor', [a!, b!, a!, b!]))
    expect(corridors.map(({ minByNorm }) => minByNorm)).toEqual([1, 1, 1, 1])
  })

  it('takes a typical size for a room without an outline, and no sockets for its perimeter', () => {
    expect(norm('living', [])).toMatchObject({
      sockets: 10,
      switches: 1,
      lights: 2,
      minByNorm: 6,
      typical: true,
      geom: { areaM2: 18, heightM: 2.7, noHeight: false },
    })
  })

  it('scales every count with the density of a brigade', () => {
    const dense = resolvePresets({ standard: { electrical: { density: 1.8 } } })
    const room: Room = roomOf([], { kind: 'bedroom' })
    expect(roomNormPoints({ id: 'r', room }, null, dense)).toEqual({
      kind: 'bedroom',
      segment: 'standard',
      sockets: 16,
      switches: 2,
      lights: 4,
      lines: ['aircon'],
      minByNorm: 5,
      typical: true,
    })
  })

  it('rounds halves up whatever the density: 9 sockets at 0.75 instead of 0.9 are 7.5', () => {
    const sparse = resolvePresets({ standard: { electrical: { density: 0.75 } } })
    const room: Room = roomOf([], { kind: 'kitchen' })
    expect(roomNormPoints({ id: 'r', room }, null, sparse).sockets).toBe(8)
  })

  it('keeps what the crew has set, below the minimum and empty lists too', () => {
    const own = norm('kitchen', [3000, 3000, 3000, 3000], specWith({ sockets: 0, lines: [] }))
    expect(own).toMatchObject({ sockets: 0, switches: 1, lines: [], minByNorm: 4, manual: true })
    expect(norm('kitchen', [], specWith({}))).toMatchObject({ sockets: 9, manual: false, own: {} })
  })

  it('passes over a finish that is damaged', () => {
    const damaged = specWith({ sockets: -5 })
    expect(norm('kitchen', [], damaged)).toMatchObject({ sockets: 9, manual: false })
  })

  it('gives a bathroom with a warm floor its line', () => {
    const spec: ProjectSpec = { segment: 'comfort', rooms: {} }
    expect(SEGMENT_PRESETS.comfort.warmFloor).toBe('wet_kitchen')
    expect(norm('bathroom', [], spec).lines).toEqual(['washer', 'dryer', 'warm_floor'])
  })
})

describe('defaultLines', () => {
  it.each<[RoomKind, Segment, boolean, string[]]>([
    ['kitchen', 'economy', false, ['stove']],
    ['kitchen', 'standard', true, ['stove', 'oven', 'dishwasher', 'warm_floor']],
    ['bathroom', 'standard', false, ['washer']],
    ['other', 'standard', false, []],
    ['other', 'comfort', false, ['aircon']],
    ['hall', 'elite', true, ['warm_floor']],
  ])('%s, %s', (kind, segment, warm, lines) => {
    expect(defaultLines(kind, segment, warm)).toEqual(lines)
  })
})
