import { expect, it } from 'vitest'
import { hall } from '../room/test-rooms.ts'
import { roomStats } from './room-stats.ts'

const byNorm = { source: { kind: 'norm_auto' } } as const

it('counts gangs of sockets, and everything else once', () => {
  const room = hall([
    { type: 'socket', gang: 2, ...byNorm },
    { type: 'socket' },
    { type: 'socket', gang: 3, dedicatedLine: 'stove' },
    { type: 'switch', gang: 2 },
    { type: 'light' },
    { type: 'lowvoltage', source: { kind: 'design_ai' } },
    { type: 'led' },
    { type: 'plumbing' },
    { type: 'window', ...byNorm },
  ])
  expect(roomStats({ id: 'p', room })).toEqual({
    roomId: 'p',
    name: 'Зал',
    kind: 'living',
    points: {
      sockets: 3,
      switches: 1,
      lights: 1,
      lines: 1,
      lowVoltage: 1,
      led: 1,
      plumbing: 1,
      ceiling: 0,
    },
    unconfirmed: 2,
  })
})

it('waits for a check of any light that is not confirmed, and only of placed ones on walls', () => {
  const lamp = { kind: 'spot', wallId: 'w0', offset: 500, distance: 500 } as const
  const room = hall(
    [
      { type: 'socket', confirmed: false },
      { type: 'socket', confirmed: true, ...byNorm },
    ],
    {
      ceiling: [
        { id: 'a', ...lamp, confirmed: false },
        { id: 'b', ...lamp },
      ],
    },
  )
  expect(roomStats({ id: 'p', room })).toMatchObject({ points: { ceiling: 2 }, unconfirmed: 1 })
})
