import { describe, expect, it } from 'vitest'
import { cityOfCurrency, cityPackOf, cityPriceMonth, roundCityPrice } from './cities.ts'

describe('cities', () => {
  it('serve a currency each', () => {
    expect(cityOfCurrency('KGS')).toBe('bishkek')
    expect(cityPackOf('KZT')?.genitive).toBe('Алматы')
    expect(cityPackOf('RUB')).toBeNull()
  })

  it.each([
    ['2026-10-04', 'октябрь 2026'],
    ['Осень', 'Осень'],
    ['2026-13-01', '2026-13-01'],
    ['-10-04', '-10-04'],
  ])('date %s as %s', (date, month) => {
    expect(cityPriceMonth(date)).toBe(month)
  })

  it.each([
    ['KZT', 0.3, 1],
    ['KZT', 99.4, 99],
    ['KZT', 999, 1000],
    ['KZT', 1024, 1000],
    ['KZT', 1025, 1050],
    ['KGS', 0.04, 0.1],
    ['KGS', 0.35, 0.3], // 0.35 ÷ 0.1 is a little less than 3.5
    ['KGS', 19.94, 19.9],
    ['KGS', 199, 199],
    ['KGS', 204, 200],
    ['RUB', 205, 210],
  ] as const)('round %s %d to %d', (currency, amount, rounded) => {
    expect(roundCityPrice(amount, currency)).toBe(rounded)
  })
})
