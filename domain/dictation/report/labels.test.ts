import { describe, expect, it } from 'vitest'
import type { ProjectWork } from '../../records/reports.ts'
import { reportItemLabel, withWorkSuffix, workLabels, workSuffixes } from './labels.ts'
import { estimate } from './test-estimate.ts'

const rooms = [{ id: 'kitchen', wallIds: ['a', 'b', 'c'] }]

function works(...differences: Partial<ProjectWork>[]): ProjectWork[] {
  return differences.map((difference, index) => ({
    ...estimate.works[0]!,
    lineId: `line ${index}`,
    ...difference,
  }))
}

describe('workSuffixes', () => {
  it.each<[string, Partial<ProjectWork>[], string[]]>([
    ['surfaces', [{ formula: 'wall_area_net' }, { formula: 'ceiling_area' }], ['стены', 'потолок']],
    ['walls', [{ wallId: 'b' }, { wallId: 'c' }], ['стена 2', 'стена 3']],
    ['units', [{ unit: 'м2' }, { unit: 'шт.' }], ['м²', 'шт']],
    [
      'estimates',
      [{ estimateTitle: 'Смета' }, { estimateTitle: 'Доп. работы' }],
      ['Смета', 'Доп. работы'],
    ],
    ['numbers', [{}, { name: ' штукатурка  стен' }], ['вариант 1', 'вариант 2']],
    ['rooms, which need none', [{}, { roomId: 'bathroom' }], []],
  ])('tells like works apart by %s', (_, differences, suffixes) => {
    expect([...workSuffixes(works(...differences), rooms).values()]).toEqual(suffixes)
  })
})

describe('labels', () => {
  it('join name and suffix', () => {
    const pair = works({ name: '  Шпаклёвка ' }, { name: 'Шпаклёвка', formula: 'ceiling_area' })

    expect([...workLabels(pair).values()]).toEqual(['Шпаклёвка — стены', 'Шпаклёвка — потолок'])
    expect(withWorkSuffix('  Шпаклёвка ')).toBe('Шпаклёвка')
    expect(reportItemLabel({ lineId: 'line 1', name: 'Шпаклёвка ' }, workSuffixes(pair))).toBe(
      'Шпаклёвка — потолок',
    )
    expect(reportItemLabel({ lineId: null, name: 'Уборка' }, workSuffixes(pair))).toBe('Уборка')
  })
})
