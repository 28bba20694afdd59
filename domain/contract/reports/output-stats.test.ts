import { describe, expect, it } from 'vitest'
import { SEGMENT_PRESETS } from '../../estimate/segment-presets.ts'
import type { NormContext } from './allocation.ts'
import {
  type OutputSample,
  outputSamples,
  outputStats,
  outputSuggestions,
  roundOutput,
} from './output-stats.ts'
import { sampleItem, sampleReport, sampleWork } from './test-reports.ts'

const TILING = sampleWork('tiling', { name: 'Плитка', stage: 'tile', outputPerDay: 10 })
const CONTEXT: NormContext = {
  catalog: [TILING],
  specOf: () => ({ segment: 'elite', rooms: {} }),
  presets: SEGMENT_PRESETS,
}

describe('outputSamples', () => {
  it('takes one sample for each work of a confirmed report', () => {
    const tiled = (id: string, quantity: number) =>
      sampleItem(id, { catalogItemId: 'tiling', quantity })
    const reports = [
      sampleReport('alone', { items: [tiled('a', 2), tiled('b', 4)] }),
      sampleReport('mixed', { items: [tiled('a', 6), sampleItem('b')] }),
      sampleReport('new', { items: [tiled('a', 6)] }, 'submitted'),
      { ...sampleReport('gone', { items: [tiled('a', 6)] }), deleted: true },
    ]

    expect(outputSamples(reports, CONTEXT)).toMatchObject([
      { reportId: 'alone', quantity: 6, manDays: 1, output: 6, standardOutput: 10, single: true },
      { reportId: 'mixed', quantity: 6, manDays: 0.5, output: 12, single: false },
    ])
  })
})

it.each([
  [0.003, 0.01],
  [0.333, 0.33],
  [2.25, 2.5],
  [42.5, 43],
  [123, 125],
])('writes an output of %f as %f', (value, rounded) => {
  expect(roundOutput(value)).toBe(rounded)
})

describe('outputStats', () => {
  function samples(outputs: number[], fields: Partial<OutputSample> = {}): OutputSample[] {
    return outputs.map((standardOutput, i) => ({
      catalogItemId: 'tiling',
      reportId: `${i}`,
      memberId: `member ${i % 2}`,
      projectId: 'flat',
      date: `2026-03-0${9 - i}`,
      quantity: 1,
      manDays: 1,
      output: 1,
      standardOutput,
      single: false,
      ...fields,
    }))
  }

  it('learns the median of sure days where there are enough of them', () => {
    const [stat] = outputStats(
      [TILING],
      [...samples([30, 30, 30, 30]), ...samples([12, 15, 14, 13], { single: true })],
    )
    expect(stat).toEqual({
      itemId: 'tiling',
      name: 'Плитка',
      unit: 'м²',
      current: 10,
      learned: 14,
      diffPct: 40,
      reports: 8,
      singleDays: 4,
      masters: 2,
      firstDate: '2026-03-06',
      lastDate: '2026-03-09',
      suggest: true,
    })
  })

  it.each([
    ['too few samples', 10, [20, 20], null, false],
    ['a tenth above', 10, [11, 11, 11], 11, false],
    ['a tenth above in hundredths', 0.3, [0.33, 0.33, 0.33], 0.33, false],
    ['a little more than a tenth', 48, [53, 53, 53], 53, true],
    ['no norm yet', null, [9, 9, 9], 9, true],
  ])('suggests what is worth a change: %s', (_, outputPerDay, outputs, learned, suggest) => {
    const catalog = [{ ...TILING, outputPerDay }]
    expect(outputStats(catalog, samples(outputs))[0]).toMatchObject({ learned, suggest })
    expect(outputSuggestions(catalog, samples(outputs))).toHaveLength(suggest ? 1 : 0)
  })

  it('leaves out works that the catalog lost, and puts changes first', () => {
    const catalog = [
      sampleWork('a', { name: 'Ёлка', outputPerDay: 10 }),
      sampleWork('b', { name: 'Жалюзи', outputPerDay: 10 }),
      sampleWork('c', { name: 'Двери', outputPerDay: 10 }),
    ]
    const all = ['b', 'a', 'gone', 'c'].flatMap((catalogItemId) =>
      samples(catalogItemId === 'c' ? [20, 20, 20] : [10, 10, 10], { catalogItemId }),
    )
    expect(outputStats(catalog, all).map(({ itemId }) => itemId)).toEqual(['c', 'a', 'b'])
  })
})
