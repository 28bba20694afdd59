/*
 * Checks how one report's day is shared among its items by the days their norms allow. The
 * catalogue holds two works with a norm, one with zero output and one material, and each project
 * has the elite segment.
 */
import { describe, expect, it } from 'vitest'
import { SEGMENT_PRESETS } from '../../estimate/segment-presets.ts'
import { allocateReport, type NormContext } from './allocation.ts'
import { sampleItem, sampleReport, sampleWork } from './test-reports.ts'

const CONTEXT: NormContext = {
  catalog: [
    sampleWork('plaster', { stage: 'rough', outputPerDay: 10 }),
    sampleWork('tiling', { stage: 'tile', outputPerDay: 10 }),
    sampleWork('putty', { outputPerDay: 0 }),
    sampleWork('glue', { kind: 'material', outputPerDay: 10 }),
  ],
  specOf: () => ({ segment: 'elite', rooms: {} }),
  presets: SEGMENT_PRESETS,
}

function allocate(day: 'full' | 'half', items: [work: string | null, quantity: number][]) {
  const report = sampleReport('r', {
    day,
    items: items.map(([catalogItemId, quantity], i) =>
      sampleItem(`${i}`, { catalogItemId, quantity }),
    ),
  })
  return allocateReport(report, CONTEXT)
}

describe('allocateReport', () => {
  it('weighs items by the days that norms allow, and the rest by their mean', () => {
    const rows = allocate('full', [
      ['plaster', 10],
      ['plaster', 30],
      ['putty', 500],
    ])
    // The norms allow 1 and 3 days; putty has none and weighs their mean, 2. The shares are
    // therefore 1, 3 and 2 out of 6.
    expect(rows.map(({ manDays }) => manDays)).toEqual([1 / 6, 3 / 6, 2 / 6])
    expect(rows.map(({ normDays }) => normDays)).toEqual([1, 3, null])

    const withOneNorm = allocate('full', [
      ['plaster', 30],
      [null, 1],
    ])
    expect(withOneNorm.map(({ manDays }) => manDays)).toEqual([1 / 2, 1 / 2])
  })

  it('shares a day evenly without norms', () => {
    const rows = allocate('half', [
      [null, 1],
      ['gone', 50],
      ['putty', 3],
      ['glue', 8],
    ])
    // An item with no work, an unknown one, a zero output and a material all lack a norm, so half
    // a day splits into four.
    expect(rows.map(({ manDays }) => manDays)).toEqual([0.125, 0.125, 0.125, 0.125])
  })

  it('allows more time in finer rooms', () => {
    // At 10 a day, 6 would take 0.6 of a day; the elite segment slows tiling to 6 a day, which
    // makes it a full one.
    expect(allocate('full', [['tiling', 6]])[0]).toEqual({ itemId: '0', manDays: 1, normDays: 1 })
  })
})
