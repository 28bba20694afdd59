import { describe, expect, it } from 'vitest'
import { ceilTo, formatMoney, lineSum, roundQuantity } from './money.ts'

describe('money', () => {
  it.each([
    [0, 'RUB', '0 ₽'],
    [5, 'RUB', '0,05 ₽'],
    [100, 'RUB', '1 ₽'],
    [101, 'RUB', '1,01 ₽'],
    [123_456, 'KZT', '1 234,56 ₸'],
    [100_000_000, 'KGS', '1 000 000 сом'],
    [1_000_000_000_000, 'RUB', '10 000 000 000 ₽'],
  ] as const)('writes %d in %s as %s', (amount, currency, text) => {
    expect(formatMoney(amount, currency)).toBe(text.replaceAll(' ', '\u00a0'))
  })

  it('rounds a line to a whole minor unit, half a unit up', () => {
    expect(lineSum(0.5, 1)).toBe(1)
    expect(lineSum(2.345, 1000)).toBe(2345)
    expect(lineSum(null, 1000)).toBe(0)
  })

  it('rounds quantities to hundredths', () => {
    expect(roundQuantity(2.345)).toBe(2.35)
    expect(roundQuantity(1.005)).toBe(1)
  })

  it('rounds up to whole steps without minding floating-point noise', () => {
    expect(ceilTo(2.0000001, 1)).toBe(2)
    expect(ceilTo(2.001, 1)).toBe(3)
    expect(ceilTo(0.1 + 0.2, 0.1)).toBe(0.3)
    expect(ceilTo(0.72, 0.5)).toBe(1)
  })
})
