import { describe, expect, it } from 'vitest'
import { dedicatedLineLabel, gangLabel, gangOptions, switchKindLabel } from './point-names'

describe('points', () => {
  it('count their places and keys', () => {
    expect(gangLabel('socket', 1)).toBe('')
    expect(gangLabel('light', 3)).toBe('')
    expect(gangLabel('switch', 4)).toBe('4 клавиши')
    expect(gangLabel('socket', 5)).toBe('5 мест')
    expect(gangLabel('lowvoltage', 2)).toBe('Двойная')
  })

  it('offer a larger frame only where the point has one', () => {
    expect(gangOptions('switch', 5)).toHaveLength(3)
    expect(gangOptions('socket', 4)).toHaveLength(4)
    expect(gangOptions('socket', 6).at(-1)).toEqual({ value: 6, label: '6 мест' })
  })

  it('name their wiring inside a sentence', () => {
    expect([switchKindLabel('two_way'), switchKindLabel(undefined)]).toEqual(['проходной', ''])
    expect([dedicatedLineLabel('warm_floor'), dedicatedLineLabel(undefined)]).toEqual([
      'линия: тёплый пол',
      '',
    ])
  })
})
