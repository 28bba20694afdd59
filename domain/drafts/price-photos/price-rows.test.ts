import * as v from 'valibot'
import { describe, expect, it } from 'vitest'
import { PricePhotoRow } from '../../records/price-photos.ts'
import { cleanItemName, normalizePriceRows, type PriceRowReading } from './price-rows.ts'

function reading(fields: Partial<PriceRowReading>): PriceRowReading {
  return { kind: 'work', name: 'Штукатурка стен', unit: 'м2', price: 450.5, photo: 1, ...fields }
}

function clean(...readings: Partial<PriceRowReading>[]): PricePhotoRow[] {
  return normalizePriceRows(readings.map(reading), {
    existing: [{ name: 'Покраска стен', unit: 'м²' }],
    sections: ['Отделка'],
    photos: 5,
  })
}

describe('rows of a photographed price list', () => {
  it('become catalog rows with a price in minor units', () => {
    const [row] = clean({ name: ' 1.2.  Штукатурка стен', unit: 'за 1 м2', category: 'ОТДЕЛКА:' })
    expect(row).toEqual({
      kind: 'work',
      name: 'Штукатурка стен',
      unit: 'м²',
      price: 45050,
      priceText: null,
      priceOptions: [],
      category: 'Отделка',
      defaultFormula: 'wall_area_net',
      duplicate: null,
      photo: 1,
    })
    expect(v.is(PricePhotoRow, row)).toBe(true)
  })

  it.each([
    ['№ 12 Штукатурка стен', 'Штукатурка стен'],
    ['12) Шпаклёвка', 'Шпаклёвка'],
    ['12 Шпаклёвка', '12 Шпаклёвка'],
    ['2024. Прайс', '2024. Прайс'],
  ])('«%s» is named «%s»', (name, cleaned) => {
    expect(cleanItemName(name)).toBe(cleaned)
  })

  it.each([
    ['за шт.', 'шт'],
    ['1 кг', 'кг'],
    ['100 кг', '100 кг'],
    ['1,5 л', '1,5 л'],
    ['1.5 л;', '1.5 л'],
    ['на 1м²,', 'м²'],
    ['', ''],
  ])('the unit «%s» is «%s»', (unit, cleaned) => {
    expect(clean({ unit })[0]?.unit).toBe(cleaned)
  })

  it('keep a price that is no single number as it is written', () => {
    const [row] = clean({ price: null, priceText: 'от 500 до 700' })
    expect(row).toMatchObject({
      price: null,
      priceText: 'от 500 до 700',
      priceOptions: [50000, 70000],
    })
  })

  it('are dropped without a name or a usable price', () => {
    const prices = [0, -5, Number.NaN, Number.POSITIVE_INFINITY, 1e11].map((price) => ({ price }))
    expect(clean(...prices, { price: null }, { name: '  ' })).toEqual([])
  })

  it('tell what repeats the catalog and what an earlier row', () => {
    const rows = clean({}, {}, { name: 'ПОКРАСКА  стен' }, { name: 'Покраска стен' })
    expect(rows.map(({ duplicate }) => duplicate)).toEqual([null, 'repeat', 'catalog', 'catalog'])
  })

  it('come from one of the photos, and are 500 at most', () => {
    const photos = [0, Number.NaN, 2.9, 7].map((photo) => ({ photo }))
    expect(clean(...photos).map(({ photo }) => photo)).toEqual([1, 1, 2, 5])
    expect(clean(...Array.from({ length: 501 }, () => ({})))).toHaveLength(500)
  })
})
