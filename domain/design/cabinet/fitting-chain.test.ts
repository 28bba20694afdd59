/*
 * Checks the order in which `columnSequence` lines up one water's fittings and where it puts the
 * gauges, comparing tokens joined into one string.
 */
import { describe, expect, it } from 'vitest'
import { columnSequence, columnToken } from './fitting-chain.ts'
import { cabinetWith } from './test-cabinets.ts'

/** The chain of one water with so many gauges. */
function chain(items: readonly string[], gauges: number): string[] {
  // The gauge is always among the items; how many there are is set through `perUnit`, so 0 must
  // leave none in the chain.
  const cabinet = cabinetWith([...items, 'pressure_gauge'], { waters: ['cold'] })
  const counted = cabinet.items.map((item) =>
    item.key === 'pressure_gauge' ? { ...item, perUnit: gauges } : item,
  )
  return columnSequence({ items: counted }, 'cold').map(columnToken)
}

describe('columnSequence', () => {
  // A gauge's token names its place. Places run out: asked for 8, the chain with a reducer and a
  // cartridge filter takes 7.
  it.each([
    [['fine_filter'], 1, 'fine_filter g:after_fine'],
    [['fine_filter', 'cartridge_filter'], 1, 'fine_filter cartridge_filter g:after_cartridge'],
    [
      ['pressure_reducer', 'cartridge_filter'],
      2,
      'pressure_reducer g:after_reducer cartridge_filter g:after_cartridge',
    ],
    [['coarse_filter', 'water_meter'], 3, 'g:start coarse_filter water_meter g:after_meter g:end'],
    [
      ['pressure_reducer', 'cartridge_filter'],
      8,
      'g:start g:after_meter g:before_reducer pressure_reducer g:after_reducer g:before_cartridge cartridge_filter g:after_cartridge g:end',
    ],
    [['ball_valve'], 0, 'ball_valve'],
  ])('puts gauges among %s where they tell most', (items, gauges, expected) => {
    expect(chain(items, gauges).join(' ')).toBe(expected)
  })

  // The check valve is limited to cold and the controller is no part of a pipe's chain, so hot
  // keeps the ball valve alone.
  it('takes only what stands on that water', () => {
    const cabinet = cabinetWith(['ball_valve', 'check_valve', 'leak_controller'])
    const items = cabinet.items.map((item) =>
      item.key === 'check_valve' ? { ...item, waters: ['cold' as const] } : item,
    )
    expect(columnSequence({ items }, 'hot')).toEqual([{ key: 'ball_valve' }])
  })
})
