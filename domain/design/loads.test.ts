/*
 * Pins the load calculation with worked numbers, from a single circuit group up to the note about
 * the input breaker. Small builders make groups that differ only in what a row is about, and
 * groupLoad and panelLoad turn them into kilowatts and amperes. Current is taken from power that
 * is already rounded, so a change in the order of rounding fails here.
 */
import { describe, expect, it } from 'vitest'
import type { DedicatedLine } from '../records/room.ts'
import type { Segment } from '../records/segments.ts'
import type { CircuitGroup } from './groups/circuit-group.ts'
import { circuitGroup } from './groups/test-groups.ts'
import { comfortKc, groupLoad, inputCurrentNote, panelLoad } from './loads.ts'

const on = (amps: number) => ({ amps, curve: 'C', poles: 1 }) as const
const light = (fields: Partial<CircuitGroup>) =>
  circuitGroup({ key: 'light:1', kind: 'light', breaker: on(10), ...fields })
/**
 * 40 A at a power factor of 1 carries 9.2 kW, so the 8 kW heater and the 7 kW stove stay uncapped.
 */
const line = (line: DedicatedLine, fields: Partial<CircuitGroup> = {}) =>
  circuitGroup({ key: `line:r:${line}`, kind: 'line', line, breaker: on(40), ...fields })
/** A group that draws about this much, without a stove or an air conditioner. */
const drawing = (kw: number) => line('boiler', { watts: kw * 1000, breaker: on(630) })

describe('groupLoad', () => {
  // Columns: group, room area in m², kW, amperes. For the LED drivers 260 W become 0.3 kW, and 300
  // / (230 × 0.9) gives 1.4 A; unrounded power would give 1.3.
  it.each<[string, CircuitGroup, number | undefined, number, number]>([
    ['sockets in a kitchen', circuitGroup({ key: 'sockets:kitchen:1', points: 8 }), 10, 2.4, 11],
    ['sockets in a bathroom', circuitGroup({ wet: true, points: 3 }), 4, 1.2, 5.5],
    ['lights without watts', light({ points: 12 }), 20, 0.7, 3.4],
    ['lights with watts', light({ points: 12, watts: 500 }), 20, 0.5, 2.4],
    ['LED drivers', light({ kind: 'led', points: 2, watts: 260 }), 20, 0.3, 1.4],
    ['a line that the crew added', circuitGroup({ kind: 'line', points: 2 }), 20, 0.2, 0.9],
    ['an air conditioner for 25 m²', line('aircon'), 25, 1, 4.8],
    ['an air conditioner for more', line('aircon', { watts: 9000 }), 25.1, 1.5, 7.2],
    ['an air conditioner for a hall', line('aircon'), 40.1, 2.5, 12.1],
    ['an air conditioner anywhere', line('aircon'), undefined, 1, 4.8],
    ['a warm floor', line('warm_floor'), 20, 2.1, 9.1],
    ['the smallest warm floor', line('warm_floor'), 2, 0.3, 1.3],
    ['the largest warm floor', line('warm_floor'), 40, 3.5, 15.2],
    ['a warm floor anywhere', line('warm_floor'), undefined, 1, 4.3],
    ['a heater of known power', line('flow_heater', { watts: 8000 }), 4, 8, 34.8],
    ['a heater of typical power', line('flow_heater'), 4, 6, 26.1],
  ])('%s', (_, group, area, kw, amps) => {
    // Without an area the map stays empty, and an air conditioner or a warm floor falls back to 1
    // kW.
    const areas = new Map(area === undefined ? [] : [['r', area]])
    expect(groupLoad(group, areas)).toMatchObject({ kw, amps, capped: false })
  })

  it('is never more than the breaker carries', () => {
    // 36 gangs at 0.1 kW ask for 3.6 kW; a breaker of 16 A carries 3.496, which is cut down, not
    // rounded, to 3.4.
    expect(groupLoad(circuitGroup({ points: 36 }))).toEqual({
      kw: 3.4,
      cos: 0.95,
      amps: 15.6,
      capped: true,
    })
  })
})

describe('comfortKc', () => {
  // 25 kW lies halfway between the points at 20 and 30, hence 0.625; outside the table its end
  // values hold.
  it.each([
    [0, 0.8],
    [14, 0.8],
    [25, 0.625],
    [65, 0.465],
    [70, 0.45],
    [80, 0.45],
  ])('at %d kW is %d', (pu, kc) => {
    expect(comfortKc(pu)).toBeCloseTo(kc)
  })
})

describe('panelLoad', () => {
  // Expected: pu, kc, pr, cos, ir. For comfort, 25 × 0.625 gives 15.6 kW, kc is then 15.6 / 25 =
  // 0.62, and 15600 / (230 × 0.96) is 70.7 A. With no groups kc is 0 instead of a division by
  // zero.
  it.each<[string, Segment, CircuitGroup[], number[]]>([
    ['comfort', 'comfort', [drawing(25)], [25, 0.62, 15.6, 0.96, 70.7]],
    ['a gas stove and little else', 'standard', [drawing(3.2)], [3.2, 1, 3.2, 0.96, 14.5]],
    ['a gas stove', 'standard', [drawing(12)], [12, 0.38, 4.5, 0.96, 20.4]],
    ['an electric stove', 'standard', [line('stove'), drawing(7)], [14, 0.71, 10, 0.98, 44.4]],
    ['an air conditioner', 'economy', [line('aircon')], [1, 1, 1, 0.92, 4.7]],
    ['nothing', 'elite', [], [0, 0, 0, 0.96, 0]],
  ])('with %s', (_, segment, groups, expected) => {
    const input = { amps: 40, curve: 'C', poles: 2 } as const
    const { pu, kc, pr, cos, ir, overInput } = panelLoad(groups, { input }, segment)
    expect([pu, kc, pr, cos, ir]).toEqual(expected)
    expect(overInput).toBe(ir > 40)
  })

  it('tells how the load was found', () => {
    const input = { amps: 40, curve: 'C', poles: 2 } as const
    expect(panelLoad([], { input }, 'economy').method).toBe(
      'Рр — удельная расчётная нагрузка квартиры с газовой плитой, 4,5 кВт (СП 256.1325800.2016, раздел 7); Кс = Рр / Ру',
    )
  })
})

describe('inputCurrentNote', () => {
  // 70.7 may be shown as 71, still above 40; 40.3 would round to 40, so it keeps its decimal.
  it.each([
    [70.7, 'Расчётный ток 71 А больше вводного автомата C40: уточните'],
    [40.3, 'Расчётный ток 40,3 А больше вводного автомата C40: уточните'],
  ])('of %d A never contradicts itself', (ir, text) => {
    expect(inputCurrentNote({ ir, overInput: true }, { curve: 'C', amps: 40 })).toContain(text)
  })

  it('is absent while the input is enough', () => {
    expect(inputCurrentNote({ ir: 40, overInput: false }, { curve: 'C', amps: 40 })).toBeNull()
  })
})
