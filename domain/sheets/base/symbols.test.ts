// Symbols as they come out; their looks are compared in stored-drawings.test.ts.

import { describe, expect, it } from 'vitest'
import type { WallElement } from '../../records/room.ts'
import type { SheetBox } from './boxes.ts'
import { drawFixtureOutline } from './fixture-outlines.ts'
import { pipeLine } from './pipe-systems.ts'
import { drawLvSquare, drawSwitch, switchWidth } from './plan-symbols.ts'
import { drawPlanSymbol, planSymbolOf, symbolWidth } from './point-symbols.ts'
import { armatureSymbol, hammerSymbol, relaySymbol } from './schematic-symbols.ts'
import { Sheet } from './sheet.ts'
import { legendMap, type WallMap } from './wall-pen.ts'

const draw = <Result>(symbol: (sheet: Sheet) => Result) => {
  const sheet = new Sheet(420, 297)
  const result = symbol(sheet)
  return { sheet, result }
}

const plain: WallMap = (u, v) => [u, v]
const rounded = (box: SheetBox) =>
  [box.x0, box.y0, box.x1, box.y1].map((value) => Math.round(value * 100) / 100)

describe('planSymbolOf', () => {
  const cases: [string, Partial<WallElement>, boolean, ReturnType<typeof planSymbolOf>][] = [
    ['a socket', { type: 'socket' }, false, 'socket'],
    ['a socket in a wet room', { type: 'socket' }, true, 'socket_wet'],
    ['an oven’s socket', { type: 'socket', dedicatedLine: 'oven' }, true, 'socket_power'],
    ['a warm floor’s cable', { type: 'socket', dedicatedLine: 'warm_floor' }, true, 'cable_out'],
    ['a nameless low-voltage point', { type: 'lowvoltage' }, false, 'internet'],
    ['a leak sensor', { type: 'lowvoltage', lowVoltage: 'leak_sensor' }, false, 'lv_other'],
    ['a switch', { type: 'switch' }, false, 'switch'],
    ['a door', { type: 'door' }, false, null],
  ]
  it.each(cases)('knows %s', (_, fields, wet, kind) => {
    expect(planSymbolOf({ id: 'e', wallId: 'w', type: 'socket', ...fields }, wet)).toBe(kind)
  })
})

describe('symbols on a wall', () => {
  it('are as wide as their posts', () => {
    expect([symbolWidth('socket', 2), symbolWidth('tv', 3), symbolWidth('light', 3)]).toEqual([
      expect.closeTo(5.9),
      expect.closeTo(8.8),
      3,
    ])
    expect(symbolWidth('socket', 0)).toBe(symbolWidth('socket', 1))
    expect([switchWidth(), switchWidth('cross')]).toEqual([3.4, 5.6])

    const bounds = (kind: 'socket' | 'internet', gangs: number) =>
      rounded(draw((sheet) => drawPlanSymbol(sheet, kind, plain, gangs)).result)
    expect(bounds('socket', 2)).toEqual([-2.7, 0, 2.7, 2.3])
    expect(bounds('internet', 3)).toEqual([-4.1, 0.2, 4.1, 2.8])
  })

  it('take no place and grow upward in legends', () => {
    const { sheet, result } = draw((sheet) => drawPlanSymbol(sheet, 'tv', legendMap(50, 60)))
    expect(rounded(result)).toEqual([48.7, 57.2, 51.3, 59.8])
    expect(sheet.occupied).toEqual([])
  })

  it.each([
    [0, undefined, 1],
    [2, undefined, 2],
    [5, undefined, 3],
    [2, 'two_way', 4],
  ] as const)('a switch of %i keys, %s, shows %i', (keys, kind, shown) => {
    const { sheet } = draw((sheet) => drawSwitch(sheet, plain, keys, kind))
    // A circle, then a key and its flag for each.
    expect(sheet.parts).toHaveLength(1 + 2 * shown)
  })

  it('letters of a low-voltage square shrink when there are more than two', () => {
    const heights = ['TV', 'КЗП'].map(
      (label) => draw((sheet) => drawLvSquare(sheet, plain, label)).sheet.texts[0]!.h,
    )
    expect(heights).toEqual([1.15, 0.85])
  })
})

describe('fixture outlines', () => {
  it.each([
    ['toilet', 100, 2000, [0, 380]],
    ['toilet', 1900, 2000, [1620, 2000]],
    ['towel_rail', 150, 300, [0, 300]],
    ['bath', 750, 1500, [0, 1500]],
    ['boiler', 100, 2000, [-125, 325]],
  ] as const)(
    'a %s at %i on a wall of %i mm reaches over %j',
    (fixture, u, wallLength, [lo, hi]) => {
      const { result } = draw((sheet) => drawFixtureOutline(sheet, fixture, u, wallLength, plain))
      expect([result.x0, result.x1]).toEqual([expect.closeTo(lo), expect.closeTo(hi)])
    },
  )

  it('show the frame of a wall-hung toilet', () => {
    const { result } = draw((sheet) =>
      drawFixtureOutline(sheet, 'toilet', 1000, 2000, plain, { installation: true }),
    )
    expect(rounded(result)).toEqual([750, 0, 1250, 720])
  })
})

describe('symbols of schemes', () => {
  it('tell where they end', () => {
    const sheet = new Sheet(420, 297)
    expect(armatureSymbol(sheet, 'leak_valve', 20, 50)).toBeCloseTo(44.8)
    expect(hammerSymbol(sheet, 20, 50, -1, 'blue')).toBeCloseTo(45.3)
    expect(relaySymbol(sheet, 20, 10)).toBe(21)
  })

  it.each(['backup_heater', 'constructor'])('leave %s alone, which is no armature', (kind) => {
    const { sheet, result } = draw((sheet) => armatureSymbol(sheet, kind, 20, 50))
    expect(result).toBeUndefined()
    expect(sheet.parts).toEqual([])
  })

  it('dash sewers alone', () => {
    const { sheet } = draw((sheet) => {
      pipeLine(sheet, 'cold', 0, 0, 5, 0)
      pipeLine(sheet, 'sewer', 0, 0, 5, 0)
    })
    expect(sheet.parts.map((part) => part.includes('stroke-dasharray="3 0.8 0.6 0.8"'))).toEqual([
      false,
      true,
    ])
  })
})
