import { describe, expect, it } from 'vitest'
import { similarCatalogItem, similarItemFinder } from './similar-items.ts'

function item(name: string, unit = 'м²') {
  return { name, unit }
}

describe('similar catalog items', () => {
  it.each([
    ['Штукатрка стен', 'Штукатурка стен', 1],
    ['Шпаклевка, стен', 'Шпаклёвка стен!', 0],
    ['Обои', 'Обоии', 1],
    ['Пол', 'Пола', null], // too short for a typo
    ['Монтаж гипсакортона', 'Монтаж гипсокартона', 2],
    ['Плинтус', 'Плентас', 2], // two changes in one long word
    ['Пол сух', 'Пот суп', null],
    ['Кабель 3×1,5', 'Кабель 3×2,5', null],
    ['Трубы ПВХ', 'Трубы ППР', null],
    ['Покраска пола', 'Покраска пота', 1],
    ['Окраска стен', 'Покраска стен', null],
  ])('«%s» against «%s»: %s', (name, known, distance) => {
    expect(similarCatalogItem(item(name, 'м'), [item(known)])?.distance ?? null).toBe(distance)
  })

  it('prefers the unit of the row to fewer changes', () => {
    const row = item('Штукатурка стен', 'кв.м')
    const [near, sameUnit] = [item('Штукатурка стена', 'м'), item('Штукотурка стон')]
    const found = { item: sameUnit, sameUnit: true, distance: 2 }
    expect(similarCatalogItem(row, [near, sameUnit])).toEqual(found)
    expect(similarCatalogItem(row, [sameUnit, near])).toEqual(found)
  })

  it('finds nothing for a row that the catalog has already', () => {
    const row = item('Штукатурка стен')
    expect(similarCatalogItem(row, [item('Штукатурка стена'), item('штукатурка  СТЕН')])).toBeNull()
  })

  it('answers a repeated row as before', () => {
    const find = similarItemFinder([item('Штукатурка стен')])
    const row = item('Штукатурка стон')
    expect(find(row)).toBe(find({ ...row }))
  })
})
