import { describe, expect, it } from 'vitest'
import { cleanPriceText, priceIsDeal, priceNotSingle, priceOptionsOf } from './price-text.ts'

describe('price texts', () => {
  it.each([
    ['от 500 до 700 сом', [500, 700]],
    ['1 500–2 000 тг/м²', [1500, 2000]],
    ['500с-700с', [500, 700]],
    ['от500сом за 10 м²', [500]],
    ['1.250,50 … 2.000', [1250.5, 2000]],
    ['от 1,5 до 2 тыс. сом', [1500, 2000]],
    ['от 500 до 1тыс сом', [500, 1000]],
    ['100-200-300-400', [100, 200, 300]],
    ['от 0 до 500', [500]],
    ['до 500 000 000 000', []], // more than any price
    ['500', []],
    ['договорная, от 500', []],
  ])('«%s» may mean %j', (text, amounts) => {
    expect(priceOptionsOf(text)).toEqual(amounts.map((amount) => amount * 100))
  })

  it.each([
    ['Договорная', true, true],
    [' дог. ', true, true],
    ['от 500', false, true],
    ['500 сом. – 700', false, true],
    ['500 сом', false, false],
    [null, false, false],
  ])('«%s» is a matter of agreement: %s; no single price: %s', (text, deal, several) => {
    expect(priceIsDeal(text)).toBe(deal)
    expect(priceNotSingle(text)).toBe(several)
  })

  it('keeps 60 characters', () => {
    expect(cleanPriceText(`  от \n 500 ${'я'.repeat(80)}`)).toHaveLength(60)
    expect(cleanPriceText('  ')).toBeNull()
  })
})
