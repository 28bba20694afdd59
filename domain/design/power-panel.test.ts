import { describe, expect, it } from 'vitest'
import type { Segment } from '../records/segments.ts'
import type { CircuitGroup } from './groups/circuit-group.ts'
import { circuitGroup } from './groups/test-groups.ts'
import { breakerText, buildPowerPanel, powerPanelSummary, protectionText } from './power-panel.ts'

const sockets = (zone: string, count: number, amps = 16) =>
  Array.from({ length: count }, (_, i) =>
    circuitGroup({
      key: `sockets:${zone}:${i + 1}`,
      breaker: { amps, curve: 'C', poles: 1 },
    }),
  )
const light = circuitGroup({ key: 'light:1', kind: 'light', protection: 'none', rcdMa: null })
const line = (fields: Partial<CircuitGroup>) =>
  circuitGroup({ key: `line:r:${fields.line}`, kind: 'line', protection: 'none', ...fields })
const stove = line({ line: 'stove', breaker: { amps: 32, curve: 'C', poles: 1 } })
const washer = line({ line: 'washer', protection: 'rcbo', rcdMa: 10 })
const heater = (amps: number) =>
  line({ line: 'flow_heater', breaker: { amps, curve: 'C', poles: 1 } })

describe('buildPowerPanel', () => {
  it('adds up the devices of a standard flat', () => {
    const groups = [...sockets('rest', 3), light, stove, washer]
    const panel = buildPowerPanel(groups, 'standard')
    expect(panel).toMatchObject({
      input: { amps: 50, curve: 'C', poles: 2 },
      voltageRelay: true,
      fireRcd: null,
      spd: false,
      rcds: [{ id: 'rcd1', amps: 40, ma: 30 }],
      busbarModules: 2,
      modules: 16,
      housing: 24,
      reservePct: 20,
      breakers: 6,
      rcd: 2,
    })
    expect(powerPanelSummary(panel)).toBe('Щит «Стандарт»: групп 6, модулей 16, корпус на 24')
  })

  it('names the shared RCD in its own groups and leaves the given ones as they were', () => {
    const groups = [...sockets('rest', 1), light]
    expect(buildPowerPanel(groups, 'standard').groups.map(({ rcdId }) => rcdId)).toEqual([
      'rcd1',
      null,
    ])
    expect(groups.map(({ rcdId }) => rcdId)).toEqual([null, null])
  })

  it.each<[string, Segment, CircuitGroup[], [groups: number, amps: number][]]>([
    [
      'in economy living rooms stand apart',
      'economy',
      [...sockets('kitchen', 1), ...sockets('rest', 2)],
      [
        [2, 40],
        [1, 25],
      ],
    ],
    [
      'in economy one zone is halved',
      'economy',
      sockets('rest', 5),
      [
        [3, 40],
        [2, 40],
      ],
    ],
    ['in economy one group has its RCD', 'economy', sockets('wet', 1), [[1, 25]]],
    [
      'otherwise three groups share one',
      'standard',
      sockets('rest', 7),
      [
        [3, 40],
        [3, 40],
        [1, 25],
      ],
    ],
    ['a strong group alone', 'standard', sockets('rest', 1, 25), [[1, 40]]],
    ['strong groups together', 'standard', sockets('rest', 3, 25), [[3, 63]]],
    [
      'more than three groups in economy',
      'economy',
      sockets('rest', 7),
      [
        [4, 63],
        [3, 40],
      ],
    ],
    ['none without groups', 'economy', [], []],
  ])('shared RCDs: %s', (_, segment, groups, rcds) => {
    const panel = buildPowerPanel(groups, segment)
    expect(panel.rcds.map(({ groupKeys, amps }) => [groupKeys.length, amps])).toEqual(rcds)
  })

  it.each([
    ['a heater on 32 A', [heater(32)], 40],
    ['a heater on 40 A', [heater(40)], 50],
  ])('%s needs an input of %s', (_, groups, amps) => {
    expect(buildPowerPanel(groups, 'standard').input.amps).toBe(amps)
  })

  it('takes a housing of whole rows above the largest one on sale', () => {
    const groups = Array.from({ length: 50 }, () => light)
    expect(buildPowerPanel(groups, 'elite')).toMatchObject({ modules: 61, housing: 84 })
  })

  it('counts input, bars and class devices without any group', () => {
    expect(buildPowerPanel([], 'economy')).toMatchObject({ modules: 3, housing: 12, breakers: 1 })
    expect(buildPowerPanel([], 'comfort')).toMatchObject({ modules: 11, housing: 18, rcd: 1 })
  })
})

describe('texts', () => {
  it('tells breakers and protection', () => {
    expect(breakerText(washer.breaker)).toBe('C16')
    expect([washer, light, ...sockets('rest', 1)].map(protectionText)).toEqual([
      'дифавтомат 10 мА',
      'без УЗО',
      'УЗО 30 мА',
    ])
    expect(protectionText({ protection: 'rcd', rcdMa: null, rcdId: 'rcd2' })).toBe(
      'УЗО 30 мА (rcd2)',
    )
  })
})
