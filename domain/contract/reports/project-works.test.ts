import { expect, it } from 'vitest'
import type { EstimateLine } from '../../records/estimates.ts'
import { projectWorks } from './project-works.ts'
import { sampleItem, sampleReport, sampleWork } from './test-reports.ts'

it('lists the works of all estimates with their progress', () => {
  const line: EstimateLine = {
    id: 'plaster',
    sort: 0,
    kind: 'work',
    name: 'Укладка плитки',
    unit: 'м²',
    price: 100,
    catalogItemId: 'gone',
    roomId: 'kitchen',
    wallId: null,
    elementId: null,
    formula: 'wall_area_net',
    elementType: null,
    quantity: null,
    approximate: false,
    missing: [],
    sum: 0,
    note: null,
    origin: 'manual',
    basis: null,
    lineNorms: null,
  }
  const estimate = {
    estimateId: 'e',
    estimateTitle: 'Смета',
    draft: true,
    lines: [
      line,
      { ...line, id: 'glue', kind: 'material' as const },
      { ...line, id: 'b', catalogItemId: 'lift' },
    ],
  }
  const reports = [
    sampleReport('1', { items: [sampleItem('a', { lineId: 'plaster', quantity: 0.3 })] }),
    sampleReport(
      '2',
      { items: [sampleItem('a', { lineId: 'plaster', quantity: 5 })] },
      'submitted',
    ),
  ]
  const works = projectWorks([estimate], reports, [sampleWork('lift', { trade: 'helper' })])

  expect(works.map(({ lineId, trade }) => [lineId, trade])).toEqual([
    ['plaster', 'tiler'],
    ['b', 'helper'],
  ])
  expect(works[0]).toEqual({
    lineId: 'plaster',
    estimateId: 'e',
    estimateTitle: 'Смета',
    catalogItemId: 'gone',
    roomId: 'kitchen',
    name: 'Укладка плитки',
    unit: 'м²',
    trade: 'tiler',
    planned: 0,
    done: 0.3,
    pending: 5,
    draft: true,
    formula: 'wall_area_net',
    wallId: null,
    elementId: null,
    elementType: null,
  })
})
