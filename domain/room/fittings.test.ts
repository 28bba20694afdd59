import { describe, expect, it } from 'vitest'
import type { WallElement } from '../records/room.ts'
import { radiatorDetails, radiatorSections, radiatorTitle, sectionsWord } from './fittings.ts'

const radiator = (fields: Partial<WallElement> = {}): WallElement => ({
  id: 'r',
  type: 'radiator',
  wallId: 'w',
  ...fields,
})

describe('radiators', () => {
  it.each([
    [5, 1],
    [90, 1],
    [91, 2],
    [800, 10],
    [1250, 16],
  ])('%d mm wide has %d sections', (width, sections) => {
    expect(radiatorSections(width)).toBe(sections)
  })

  it.each([
    ['секция', [1, 21, 101]],
    ['секции', [2, 4, 22, 104]],
    ['секций', [5, 11, 12, 14, 111, 112]],
  ])('%s goes with %j', (word, counts) => {
    expect(counts.map(sectionsWord)).toEqual(counts.map(() => word))
  })

  it('describes what is known and what is not', () => {
    expect(radiatorTitle(radiator())).toBe('Радиатор 800 мм — работа не выбрана')
    expect(radiatorTitle(radiator({ width: 600, radiatorWork: 'reinstall' }))).toBe(
      'Радиатор 600 мм — снять и поставить обратно',
    )
    expect(radiatorDetails(radiator())).toBe('секционный, 10 секций, боковое подключение')
    expect(radiatorDetails(radiator({ radiatorKind: 'panel', radiatorConnection: 'bottom' }))).toBe(
      'панельный, нижнее подключение',
    )
  })
})
