import { describe, expect, it } from 'vitest'
import { DEFAULT_MATERIALS } from './default-materials.ts'
import { parsePack } from './pack-sizes.ts'
import { findMaterial, type PackedItem, unitFit } from './packs.ts'

function material(name: string, unit: string, packSize: number | null = null): PackedItem {
  return { kind: 'material', name, unit, packSize, packUnit: packSize === null ? null : 'кг' }
}

describe('parsePack', () => {
  it.each([
    ['Штукатурка гипсовая, 30 кг', 30, 'кг'],
    ['Лист ГКЛ 12,5 мм (3 м²)', 3, 'м²'],
    ['Затирка 500 г', 0.5, 'кг'],
    ['Грунтовка 750 мл', 0.75, 'л'],
    ['Краска 2,5л', 2.5, 'л'],
    ['Ламинат 2,131 кв.м', 2.131, 'м²'],
    ['Лента 50 пог. м', 50, 'м'],
    ['Кабель 3х2,5 100 м', 100, 'м'],
    ['Шпаклёвка 0 кг 20 кг', 20, 'кг'],
    ['Крестики 200 штук', 200, 'шт'],
    ['Флизелин 130 г/м² 25 м²', 25, 'м²'],
  ])('reads «%s»', (name, size, unit) => {
    expect(parsePack(name)).toEqual({ size, unit })
  })

  it.each(['Кабель ВВГнг 3×2,5', 'Обои 0,53x10 м', 'Плитка 30x60 см', 'Скотч 48мм'])(
    'finds no pack in «%s»',
    (name) => {
      expect(parsePack(name)).toBeNull()
    },
  )
})

describe('unitFit', () => {
  it('reads the name only when the item itself tells no fitting unit', () => {
    const named = material('Штукатурка гипсовая 30 кг', 'мешок')
    const packed = material('Штукатурка гипсовая 30 кг', 'мешок', 25)
    const litres = material('Грунтовка', 'л')
    expect(unitFit(named, 'кг')).toEqual({ item: named, pack: { packSize: 30, packUnit: 'кг' } })
    expect(unitFit(packed, 'кг')).toEqual({ item: packed, pack: null })
    expect(unitFit(packed, 'л')).toBeNull()
    expect(unitFit(litres, 'л')).toEqual({ item: litres, pack: null })
    expect(unitFit(litres, 'кг')).toBeNull()
  })

  it.each([
    ['Обои 1,06х10 м', 'рулон', 'м²', 10.6],
    ['Обои 1 м x 10 м', 'рулон', 'м²', 10],
    ['Стеклохолст 1х50м', 'рулон', 'м²', 50],
    ['ГКЛ 2500х1200х12,5', 'лист', 'м²', 3],
    ['ГКЛ 12,5×1200×2500 мм', 'лист', 'м²', 3],
    ['Труба канализационная 50х1000', 'шт', 'м', 1],
    ['Гофра 20', 'бухта 100м', 'м', 100],
    ['Плитка 30х60', 'шт', 'м²', null],
    ['Ламинат 1380х193', 'упак.', 'м²', null],
    ['Кабель ВВГнг 3×2,5', 'бухта', 'м', null],
  ])('reads the size of «%s» in «%s» as %s: %s', (name, unit, baseUnit, packSize) => {
    const item = material(name, unit)
    const pack = packSize && { packSize, packUnit: baseUnit }
    expect(unitFit(item, baseUnit)).toEqual(pack ? { item, pack } : null)
  })

  it('counts packs by any word for them', () => {
    for (const unit of ['шт', 'пач', 'коробка']) {
      expect(unitFit(material('Клей для обоев', unit), 'упак.')?.pack).toBeNull()
    }
    expect(unitFit(material('Клей для обоев', 'кг'), 'упак.')).toBeNull()
  })
})

describe('findMaterial', () => {
  it.each<[string, keyof typeof DEFAULT_MATERIALS, string[], string]>([
    [
      'the shorter of equally good names',
      'gypsumPlaster',
      ['Штукатурка гипсовая ручная 30 кг', 'Штукатурка гипсовая белая 30 кг'],
      'Штукатурка гипсовая белая 30 кг',
    ],
    [
      'the preferred kind before a shorter name',
      'primer',
      ['Грунтовка 5 л', 'Грунтовка глубокого проникновения 10 л'],
      'Грунтовка глубокого проникновения 10 л',
    ],
    [
      'the first in the alphabet of names equally long',
      'linoleum',
      ['Линолеум Б 1 м²', 'Линолеум А 1 м²'],
      'Линолеум А 1 м²',
    ],
  ])('takes %s', (_, key, names, best) => {
    const catalog = [
      { ...material(best, 'мешок'), kind: 'work' as const },
      ...names.map((name) => material(name, 'мешок')),
    ]
    expect(findMaterial(DEFAULT_MATERIALS[key], catalog)?.item).toEqual(material(best, 'мешок'))
  })

  it.each<[string, keyof typeof DEFAULT_MATERIALS, string[], string]>([
    [
      'no joint filler for walls',
      'putty',
      ['Шпаклёвка Фуген', 'Шпаклёвка финиш'],
      'Шпаклёвка финиш',
    ],
    [
      'no plaster for a screed',
      'screedMix',
      ['ЦПС штукатурная', 'ЦПС М150 для стяжки и штукатурки'],
      'ЦПС М150 для стяжки и штукатурки',
    ],
    ['no paper', 'wallpaper', ['Обои бумажные', 'Обои флизелиновые'], 'Обои флизелиновые'],
    ['no joint filler for tiles', 'grout', ['Фуген', 'Фуга белая'], 'Фуга белая'],
    ['a tile for walls', 'tile', ['Кафель пол 33х33', 'Кафель стена 25х40'], 'Кафель стена 25х40'],
    ['a tile for floors', 'floorTile', ['Кафель стена', 'Кафель пол 33х33'], 'Кафель пол 33х33'],
  ])('takes %s', (_, key, names, best) => {
    const wanted = DEFAULT_MATERIALS[key]
    const catalog = names.map((name) => material(name, wanted.baseUnit))
    expect(findMaterial(wanted, catalog)?.item.name).toBe(best)
  })

  it('takes sheets and lengths for the usual size where no name tells it, but no bags', () => {
    const sizeOf = (key: keyof typeof DEFAULT_MATERIALS, item: PackedItem) =>
      findMaterial(DEFAULT_MATERIALS[key], [item])?.pack?.packSize
    expect(sizeOf('drywall', material('Гипрок 12 мм', 'лист'))).toBe(3)
    expect(sizeOf('plinth', material('Плинтус', 'шт'))).toBe(2.5)
    expect(sizeOf('gypsumPlaster', material('Штукатурка гипсовая', 'мешок'))).toBeUndefined()
  })

  it('reads litres of paint from its weight', () => {
    const fit = findMaterial(DEFAULT_MATERIALS.paint, [material('Эмульсия белая 14 кг', 'ведро')])
    expect(fit?.pack).toEqual({ packSize: 10, packUnit: 'л' })
  })

  it('takes the cable of sockets among all sections', () => {
    const catalog = ['3×4', '3×1,5', '3х2.5', '3×6'].map((size) =>
      material(`Кабель ВВГнг ${size}`, 'м'),
    )
    expect(findMaterial(DEFAULT_MATERIALS.cable, catalog)?.item.name).toBe('Кабель ВВГнг 3х2.5')
  })

  it('passes over what is excluded or sold in another unit', () => {
    const catalog = [material('Штукатурка цементная', 'кг'), material('Штукатурка', 'шт')]
    expect(findMaterial(DEFAULT_MATERIALS.gypsumPlaster, catalog)).toBeNull()
  })
})
