import { describe, expect, it } from 'vitest'
import { matchCatalogItem, nameSimilarity } from './name-matching.ts'

describe('nameSimilarity', () => {
  it.each([
    ['Укладка ламината', 'Укладка ламината на подложку', 0.8],
    ['Покраска стен', 'Окраска стен в 2 слоя', 0.4],
    ['Штукатурка стен по маякам', 'Штукатурка стены', 0.8],
    ['розетки', 'розеток', 1],
    ['Монтаж ГКЛ', 'Монтаж гкл', 1],
    ['Демонтаж', 'Монтаж', 0],
    ['краска краска', 'краска', 2 / 3],
    ['и для по', 'и для по', 0],
  ])('of «%s» and «%s» is %d', (name, other, similarity) => {
    expect(nameSimilarity(name, other)).toBe(similarity)
  })
})

describe('matchCatalogItem', () => {
  const work = (name: string) => ({ kind: 'work' as const, name })

  it('takes works only, and none below the threshold', () => {
    const material = { kind: 'material' as const, name: 'Укладка плитки' }
    expect(matchCatalogItem('Укладка плитки', [material])).toBeNull()
    // Three pairs of ten words are exactly the threshold, two of eight are below it.
    const justEnough = work('Штукатурка потолка маякам армирование сетка')
    expect(matchCatalogItem('Штукатурка потолка маякам углы откосы', [justEnough])).toBe(justEnough)
    expect(matchCatalogItem('Штукатурка потолка углы откосы', [justEnough])).toBeNull()
  })

  it('prefers the shorter of equally similar names, then the earlier', () => {
    const long = work('Покраска батареи')
    const short = work('Покраска трубы')
    const twin = work('Покраска двери')
    expect(matchCatalogItem('Покраска', [long, short, twin])).toBe(short)
  })
})
