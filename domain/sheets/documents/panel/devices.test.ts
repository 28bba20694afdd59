import { describe, expect, it } from 'vitest'
import { panelColumns, rcdNumbers, voltageRelayAmps } from './devices.ts'

const groups = [
  { number: 4, rcdId: 'rcd1' },
  { number: 1, rcdId: 'rcd2' },
  { number: 2, rcdId: null },
  { number: 3, rcdId: 'rcd2' },
]

describe('panelColumns', () => {
  it('sets the groups of one device side by side, and leaves its list as it was', () => {
    const given = [...groups]
    expect(panelColumns(groups).map(({ number }) => number)).toEqual([1, 3, 2, 4])
    expect(groups).toEqual(given)
  })
})

describe('rcdNumbers', () => {
  it('counts the devices from left to right, then those without groups', () => {
    const rcds = [{ id: 'spare' }, { id: 'rcd1' }, { id: 'rcd2' }]
    expect([...rcdNumbers(groups, rcds)]).toEqual([
      ['rcd2', 1],
      ['rcd1', 2],
      ['spare', 3],
    ])
  })
})

describe('voltageRelayAmps', () => {
  it.each([
    [32, 40],
    [40, 50],
    [50, 63],
    [80, 80],
    [100, 80],
  ])('behind %i A takes %i A', (input, relay) => {
    expect(voltageRelayAmps(input)).toBe(relay)
  })
})
