import { describe, expect, it } from 'vitest'
import {
  calmCaps,
  cleanSection,
  matchSection,
  sectionKey,
  sectionSnapper,
  uniqueSections,
} from './sections.ts'

describe('sections', () => {
  it('drops spare spaces and hanging punctuation', () => {
    expect(cleanSection('  Отделка \n стен ,; ')).toBe('Отделка стен')
    expect(cleanSection(' ,; ')).toBeNull()
    expect(cleanSection(undefined)).toBeNull()
    expect(sectionKey('Ёлка —  СТЕН…')).toBe('елка — стен')
  })

  it('keeps the most frequent spelling, then the calmest', () => {
    const spellings = ['ОТДЕЛКА СТЕН', 'отделка стен.', 'Отделка стен']
    expect(uniqueSections([...spellings, 'Полы'])).toEqual(['Отделка стен', 'Полы'])
    expect(uniqueSections([...spellings, 'отделка стен.', null])).toEqual(['отделка стен.'])
  })

  it.each([
    ['Отдлка стен', ['Полы', 'Отделка стен'], 'Отделка стен'],
    ['отделка стен:', ['Отделка стен'], 'Отделка стен'],
    ['Отделка стен', ['Отделка стел', 'Отделка стек'], null], // both are as near
    ['Отделка стен', ['Отделка стена', 'Отделка степам'], 'Отделка стена'],
    ['Этаж 2', ['Этаж 3'], null],
    ['Раздел II', ['Раздел I', 'Раздел III'], null],
    ['Отделка стен', ['Отделка стен I'], null],
    ['Трубы ПВХ', ['Трубы ППР'], null],
    ['Трубы ПВХ', ['Труба ПВХ'], 'Труба ПВХ'],
    ['ТрубыПВХ', ['Трубы ПВХ'], 'Трубы ПВХ'],
    ['Отделка стн', ['Отделка стен'], 'Отделка стен'],
    ['Ктделка стен', ['Отделка стен'], null],
    ['', ['Полы'], null],
  ])('of «%s» and %j finds %s', (title, titles, found) => {
    expect(matchSection(title, titles)).toBe(found)
  })

  it.each([
    ['ОТДЕЛКА СТЕН ГКЛ', 'Отделка стен ГКЛ'],
    ['ГКЛ 12', 'ГКЛ 12'],
    ['Полы ГКЛ', 'Полы ГКЛ'],
    ['12', '12'],
  ])('calms «%s» to «%s»', (text, calmed) => {
    expect(calmCaps(text)).toBe(calmed)
  })

  it('snaps a batch onto known sections, and onto its own new ones', () => {
    const snap = sectionSnapper(['Полы'])
    const titles = ['ПОЛЫ:', 'ЭЛЕКТРИКА', 'Элекрика', 'Електрика', null, '—']
    expect(titles.map(snap)).toEqual(['Полы', 'Электрика', 'Электрика', 'Електрика', null, '—'])
  })
})
