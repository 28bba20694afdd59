import { describe, expect, it } from 'vitest'
import type { ProjectWork, ReportItem } from '../../records/reports.ts'
import { analyzeRoom } from '../../room/analysis.ts'
import { sampleKitchen } from '../../room/samples.ts'
import {
  doneWallIds,
  planSelectionQuantity,
  quickPick,
  reportSuggestions,
  type SuggestedReport,
} from './suggestions.ts'
import { estimate } from './test-estimate.ts'

const analysis = analyzeRoom({ ...sampleKitchen, elements: [] })
const plaster = estimate.works[0]!

function work(lineId: string, difference: Partial<ProjectWork> = {}): ProjectWork {
  return { ...plaster, lineId, ...difference }
}

function report(
  id: string,
  date: string,
  items: Partial<ReportItem>[],
  rest: Partial<SuggestedReport> = {},
): SuggestedReport {
  const full = items.map((item, index) => ({
    id: String(index),
    lineId: null,
    estimateId: null,
    catalogItemId: null,
    name: 'Уборка',
    unit: 'ч',
    roomId: null,
    quantity: 1,
    ...item,
  }))
  return { id, data: { date, day: 'full', items: full }, ...rest }
}

describe('planSelectionQuantity', () => {
  const share = (wallIds: string[], formula: ProjectWork['formula'] = 'wall_area_gross') =>
    planSelectionQuantity({ planned: 40, formula, analysis, wallIds })

  it('shares the planned quantity out by walls', () => {
    expect(share(['k1'])).toBe(10.67)
    expect(share(['k1', 'k2', 'k3', 'k4', 'gone'])).toBe(40)
    expect(share([])).toBe(0)
  })

  it('shares nothing that walls do not measure', () => {
    expect(share(['k1'], 'floor_area')).toBeNull()
    expect(
      planSelectionQuantity({ planned: 40, formula: 'wall_area_net', analysis: null, wallIds: [] }),
    ).toBeNull()
  })
})

describe('quickPick', () => {
  const kitchen = { roomId: sampleKitchen.id }

  it.each<[string, Partial<ProjectWork>, string]>([
    ['counts pieces', { ...kitchen, unit: 'Шт.' }, 'count'],
    ['counts points', { ...kitchen, unit: 'точки' }, 'count'],
    ['counts elements in any unit', { formula: 'element_count' }, 'count'],
    ['fills the one wall', { ...kitchen, wallId: 'k1' }, 'wall'],
    ['offers the plan', kitchen, 'walls'],
    ['fills the room', { ...kitchen, formula: 'floor_area' }, 'room'],
    ['fills a room that was not analysed', { roomId: 'other' }, 'room'],
    ['fills a work without a room', { roomId: null }, 'rest'],
  ])('%s', (_, difference, pick) => {
    expect(quickPick(work('line', difference), analysis)).toBe(pick)
  })
})

describe('doneWallIds', () => {
  it('gathers the walls of reports that count', () => {
    const item = (wallId: string) => [{ lineId: 'line', wallIds: [wallId] }]
    const reports = [
      report('1', '2027-01-01', [...item('a'), { lineId: 'other', wallIds: ['x'] }]),
      report('2', '2027-01-01', item('b'), { review: { status: 'confirmed' } }),
      report('3', '2027-01-01', item('c'), { review: { status: 'returned' } }),
      report('4', '2027-01-01', item('d'), { deleted: true }),
      report('5', '2027-01-01', item('e')),
    ]

    expect([...doneWallIds(reports, 'line', '5')]).toEqual(['a', 'b'])
  })
})

describe('reportSuggestions', () => {
  const works = [
    work('b1', { roomId: 'b' }),
    work('a1', { roomId: 'a' }),
    work('a2', { roomId: 'a', done: 40 }),
    work('free', { roomId: null }),
    work('c1', { roomId: 'c' }),
    work('b2', { roomId: 'b' }),
  ]
  const base = { works, date: '2027-01-05', todayPhotoRoomIds: [], roomOrder: ['a', 'b'] }

  it('groups by room in the project order when there is nothing else to go by', () => {
    const { groups, order, previous, last } = reportSuggestions({ ...base, myReports: [] })

    expect(groups).toEqual([
      { kind: 'room', roomId: 'a', lineIds: ['a1'] },
      { kind: 'room', roomId: 'b', lineIds: ['b1', 'b2'] },
      { kind: 'room', roomId: 'c', lineIds: ['c1'] },
      { kind: 'room', roomId: null, lineIds: ['free'] },
      { kind: 'done', lineIds: ['a2'] },
    ])
    expect(order).toEqual(['a1', 'b1', 'b2', 'c1', 'free', 'a2'])
    expect([previous, last]).toEqual([null, null])
  })

  it('keeps a work without a planned quantity open, whatever was done of it', () => {
    const unplanned = [
      work('new', { roomId: 'a', planned: 0 }),
      work('begun', { roomId: 'a', planned: 0, done: 5, pending: 3 }),
    ]
    const myReports = [report('1', '2027-01-04', [{ lineId: 'begun' }])]
    const { groups, previous } = reportSuggestions({ ...base, works: unplanned, myReports })

    expect(groups.map(({ kind, lineIds }) => [kind, lineIds])).toEqual([
      ['previous', ['begun']],
      ['room', ['new']],
    ])
    expect(previous?.skipped).toEqual([])
  })

  it('puts the last report and the rooms of the photos first, and each work once', () => {
    const myReports = [
      report('1', '2027-01-04', [{ lineId: 'b1' }]),
      report('2', '2027-01-04', [
        { lineId: 'a1', wallIds: ['w'] },
        { lineId: 'a1' },
        { lineId: 'a2' },
        { lineId: 'gone', name: 'Снято' },
        { name: 'Уборка ' },
        { name: 'уборка' },
      ]),
      report('3', '2027-01-05', [{ lineId: 'c1' }]),
      report('4', '2027-01-04', [{ lineId: 'c1' }], { deleted: true }),
    ]
    const { groups, previous, last } = reportSuggestions({
      ...base,
      myReports,
      todayPhotoRoomIds: ['a', 'c'],
    })

    expect(last).toEqual({ id: '2', date: '2027-01-04', day: 'full' })
    expect(groups.slice(0, 2)).toEqual([
      { kind: 'previous', lineIds: ['a1'], date: '2027-01-04' },
      { kind: 'photos', lineIds: ['c1'] },
    ])
    expect(previous?.items).toMatchObject([
      { lineId: 'a1', name: 'Штукатурка стен', wallIds: ['w'] },
      { lineId: null, name: 'Уборка ', wallIds: [] },
    ])
    expect(previous?.skipped).toEqual([
      { lineId: 'a2', name: 'Штукатурка стен', roomId: 'a', reason: 'done' },
      { lineId: 'gone', name: 'Снято', roomId: null, reason: 'gone' },
    ])
  })
})
