import { expect, it } from 'vitest'
import { SEGMENT_PRESETS } from '../../estimate/segment-presets.ts'
import { formatSpeed, memberStats } from './member-stats.ts'
import { sampleItem, sampleReport, sampleWork } from './test-reports.ts'

it('tells what members did and how fast', () => {
  const context = {
    catalog: [sampleWork('tiling', { name: 'Плитка', trade: 'tiler', outputPerDay: 10 })],
    specOf: () => null,
    presets: SEGMENT_PRESETS,
  }
  const reports = [
    sampleReport('back', { memberId: 'petr' }, 'returned'),
    sampleReport('1', {
      day: 'half',
      items: [sampleItem('a', { catalogItemId: 'tiling', quantity: 6 })],
    }),
    sampleReport('2', {
      date: '2026-03-01',
      projectId: 'house',
      items: [
        sampleItem('a', { name: 'Вынос мусора', unit: 'шт', quantity: 2 }),
        sampleItem('b', { name: 'вынос  мусора', unit: 'Шт', quantity: 3 }),
      ],
    }),
    sampleReport('3', {}, 'submitted'),
  ]

  expect(memberStats(reports, context)).toEqual([
    {
      memberId: 'ivan',
      days: 1.5,
      reports: 2,
      pending: 1,
      returned: 0,
      projects: ['flat', 'house'],
      firstDate: '2026-03-01',
      lastDate: '2026-03-05',
      speed: 1.2,
      trades: [
        { trade: 'helper', label: 'Разнорабочий', manDays: 1, normedManDays: 0, speed: null },
        { trade: 'tiler', label: 'Плиточник', manDays: 0.5, normedManDays: 0.5, speed: 1.2 },
      ],
      works: [
        { catalogItemId: null, name: 'Вынос мусора', unit: 'шт', quantity: 5, manDays: 1 },
        { catalogItemId: 'tiling', name: 'Плитка', unit: 'м²', quantity: 6, manDays: 0.5 },
      ],
    },
    {
      memberId: 'petr',
      days: 0,
      reports: 0,
      pending: 0,
      returned: 1,
      projects: [],
      firstDate: null,
      lastDate: null,
      speed: null,
      trades: [],
      works: [],
    },
  ])
  expect(formatSpeed(1.204)).toBe('120% нормы')
})
