import { describe, expect, it } from 'vitest'
import type { MepReading } from '../records/drawing-readings.ts'
import { checkMepOutput } from './drawing-page.ts'
import { mepLegendTally, mepPoints, mepTally } from './drawing-tally.ts'

function read(answer: object): { reading: MepReading; dropped: Record<string, number> } {
  const checked = checkMepOutput({ summary: '', ...answer })
  if (!checked.ok) throw new Error(checked.problem)
  return checked
}

/** The only point of a page, and what was left out of it. */
function readPoint(point: unknown) {
  const { reading, dropped } = read({ unassigned: [point] })
  return [reading.unassigned[0] ?? null, dropped]
}

const plain = { count: 1, confidence: 'guess' }

describe('a page of drawings', () => {
  it.each([
    ['план', 'ответ — не JSON-объект'],
    [{ points: [] }, 'нет полей pageKind, rooms, summary'],
    [{ rooms: 'нет' }, 'rooms: ожидался список'],
    [{ rooms: [1, 2] }, 'ни одного помещения по схеме (rooms)'],
  ])('%j is refused: %s', (raw, problem) => {
    expect(checkMepOutput(raw)).toEqual({ ok: false, problem })
  })

  it('keeps its rooms, also empty ones and those of an unknown page', () => {
    const { reading, dropped } = read({ rooms: [{}, { roomName: ' Кухня ', roomKind: 'Kitchen' }] })
    expect(reading).toEqual({
      pageKind: 'other',
      legend: [],
      rooms: [
        { roomName: null, roomKind: null, points: [] },
        { roomName: 'Кухня', roomKind: 'kitchen', points: [] },
      ],
      unassigned: [],
      summary: '',
    })
    expect(dropped).toEqual({})
  })

  it('counts once what is over a limit, and not at all in the legend', () => {
    const points = Array(90).fill({ kind: 'socket' })
    const { reading, dropped } = read({
      rooms: [{ points }, ...Array(35).fill({})],
      legend: Array(45).fill({ symbol: 'S' }),
      unassigned: points,
    })
    expect([reading.rooms.length, reading.legend.length]).toEqual([30, 40])
    expect([reading.rooms[0]?.points.length, reading.unassigned.length]).toEqual([80, 80])
    expect(dropped).toEqual({ points: 1, rooms: 1, unassigned: 1 })
  })

  it('reads a legend entry by its symbol or its meaning', () => {
    const { reading, dropped } = read({
      legend: [
        { symbol: 'S2', kind: 'Socket', count: '12' },
        { meaning: 'бра', kind: 'sconce', count: 0 },
        { kind: 'led' },
        'розетка',
      ],
    })
    expect(reading.legend).toEqual([
      { symbol: 'S2', meaning: '', kind: 'socket', count: 12 },
      { symbol: '', meaning: 'бра', kind: null },
    ])
    expect(dropped).toEqual({ 'legend.count': 1, legend: 2 })
  })
})

describe('a point', () => {
  it.each([
    [{ kind: ' Spot' }, { kind: 'ceiling_light', ...plain }, {}],
    [{ kind: 'constructor' }, null, { 'points.kind': 1 }],
    ['розетка', null, { points: 1 }],
    [{ kind: 'socket', count: '3 шт' }, null, { 'points.count': 1 }],
    [{ kind: 'socket', count: 200.5 }, null, { 'points.count': 1 }],
    [{ kind: 'socket', confidence: 'Sure' }, { kind: 'socket', ...plain }, { confidence: 1 }],
    [{ kind: 'led', heightMm: 'Н = 300 мм' }, { kind: 'led', ...plain, heightMm: 300 }, {}],
    [{ kind: 'led', heightMm: ' h=300' }, { kind: 'led', ...plain }, { 'points.heightMm': 1 }],
    [{ kind: 'led', heightMm: 3600 }, { kind: 'led', ...plain }, { 'points.heightMm': 1 }],
    [{ kind: 'lv' }, { kind: 'lowvoltage', ...plain, lowvoltage: 'other' }, {}],
    [{ kind: 'switch', gang: 7 }, { kind: 'switch', ...plain }, { 'points.gang': 1 }],
    [
      { kind: 'outlet', appliance: 'iron', fixture: 'tap' },
      { kind: 'outlet', ...plain },
      { 'points.appliance': 1, 'points.fixture': 1 },
    ],
  ])('%j is read as %j, with the losses %j', (raw, point, dropped) => {
    expect(readPoint(raw)).toEqual([point, dropped])
  })

  it('has only the fields of its kind', () => {
    const all = {
      gang: 2,
      waterproof: true,
      pass: true,
      lowvoltage: 'tv',
      appliance: 'oven',
      fixture: 'sink',
      lengthMm: 1000,
    }
    const fieldsOf = (kind: string) => {
      const point = read({ unassigned: [{ kind, ...all }] }).reading.unassigned[0]!
      return Object.keys(point).slice(3).join(' ')
    }
    const kinds = ['socket', 'outlet', 'switch', 'wall_light', 'led', 'lowvoltage', 'plumbing']
    expect(kinds.map(fieldsOf)).toEqual([
      'gang waterproof appliance',
      'appliance',
      'gang pass',
      '',
      'lengthMm',
      'lowvoltage',
      'fixture',
    ])
  })
})

describe('tallies', () => {
  it('count frames, posts and appliances of all points of a page', () => {
    const { reading } = read({
      unassigned: [{ kind: 'plumbing' }, { kind: 'lv', lowvoltage: 'tv', count: 2 }],
      rooms: [
        {
          points: [
            { kind: 'socket', count: 2, gang: 3, waterproof: true },
            { kind: 'socket', appliance: 'oven' },
            { kind: 'switch', pass: true },
          ],
        },
      ],
    })
    expect(Object.entries(mepTally(mepPoints(reading)))).toEqual([
      ['socketFrames', 3],
      ['socketPosts', 7],
      ['socketWaterproof', 6],
      ['ded_oven', 1],
      ['switches', 1],
      ['switchesPass', 1],
      ['pl_other', 1],
      ['lv_tv', 2],
    ])
  })

  it('count the legend by kind', () => {
    const item = { symbol: 'S', meaning: '' }
    const legend = [
      { ...item, kind: 'socket', count: 4 },
      { ...item, kind: 'socket', count: 3 },
      { ...item, kind: 'plumbing', count: 1 },
      { ...item, kind: null, count: 9 },
      { ...item, kind: 'led' },
    ] as const
    expect(mepLegendTally(legend)).toEqual({ socketPosts: 7, pl: 1 })
  })
})
