/*
 * Checks that no legend caption is left with an empty drawing, and looks closer at the double
 * socket, the unconfirmed mark, hot water and the sewer.
 */
import { describe, expect, it } from 'vitest'
import { LEGEND_LABELS, type LegendKey, legendSymbol } from './legend.ts'

describe('legendSymbol', () => {
  it('draws something for every caption, outlets to their size', () => {
    const keys = Object.keys(LEGEND_LABELS) as LegendKey[]
    expect(keys.filter((key) => legendSymbol(key).items.length === 0)).toEqual([])
    expect(legendSymbol('socket2')).toMatchObject({ viewBox: { width: 192 }, items: { length: 3 } })
    expect(legendSymbol('unconfirmed').items.every(({ approx }) => approx)).toBe(true)
    // A water outlet gets 48 / 1.3, about 36.9, against the sewer's 48.
    expect(legendSymbol('water-hot').items[0]).toMatchObject({ r: 48 / 1.3 })
    expect(legendSymbol('sewer').items).toEqual([
      { kind: 'circle', role: 'sewer', cx: 60, cy: 60, r: 48 },
    ])
  })
})
