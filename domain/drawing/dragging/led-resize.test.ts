/*
 * Checks how an LED strip stretches when one end is dragged while the other end and the height
 * stay put. `resize` builds a hall with the strip as `e0`, drags the chosen end and flattens the
 * result to the fields under test. The cases cover rounding, the 100 mm minimum, the wall's ends,
 * obstacles and refusals.
 */
import { describe, expect, it } from 'vitest'
import type { WallElement } from '../../records/room.ts'
import { hall } from '../../room/test-rooms.ts'
import { resizeLed, type StripEnd } from './led-resize.ts'
import type { PlaceOptions } from './snap-guides.ts'

/**
 * Runs from 1000 to 2000 on a wall 4000 long.
 */
const strip = { type: 'led', offset: 1000, width: 1000, elevation: 2400 } as const

function resize(
  end: StripEnd,
  u: number,
  led: Partial<WallElement> = {},
  others: Parameters<typeof hall>[0] = [],
  options?: PlaceOptions,
) {
  // The result is unwrapped without a null check, so a case that expects null has to call
  // `resizeLed` itself.
  const result = resizeLed(hall([{ ...strip, ...led }, ...others]), 'w0', 'e0', end, u, options)
  const { offset, width, pushed, blocked } = result!
  return { offset, width, pushed, blocked, snap: result!.snaps[0]?.label }
}

const free = { pushed: false, blocked: false, snap: undefined }

describe('resizeLed', () => {
  // With width 1005 the fixed end is at 2005 and the start is held at 1905. Rounding to the grid
  // gives 1910, which would leave 95 mm, so the limit is applied again after rounding.
  it.each([
    ['the end', 'end', 2504, {}, { offset: 1000, width: 1500 }],
    ['the start', 'start', 504, {}, { offset: 500, width: 1500 }],
    ['past the fixed end', 'start', 3000, {}, { offset: 1900, width: 100 }],
    ['off the grid', 'start', 3000, { width: 1005 }, { offset: 1905, width: 100 }],
    ['past the wall', 'end', 9000, {}, { offset: 1000, width: 3000 }],
  ] as const)('moves %s', (_, end, u, led, expected) => {
    expect(resize(end, u, led)).toEqual({ ...free, ...expected })
  })

  it('keeps a short strip in the corner as it is rather than start it before the wall', () => {
    const short = { offset: 0, width: 60 }
    // Keeping 100 mm from the fixed end at 60 would put the start at -40. The other end has room,
    // so it grows to 100.
    expect(resize('start', 10, short)).toEqual({ ...free, ...short, blocked: true })
    expect(resize('end', 10, short)).toEqual({ ...free, offset: 0, width: 100 })
  })

  it('stops at a box, snaps to its edge, and passes over a door', () => {
    const box = { type: 'box', offset: 2500, width: 400 } as const
    // The end is pulled back from 3300 to the box's near edge at 2500; a pushed strip reports no
    // snap.
    expect(resize('end', 3300, {}, [box], { tolerance: 30 })).toEqual({
      ...free,
      offset: 1000,
      width: 1500,
      pushed: true,
    })
    // 2500 is within 30 of 2480, and touching the edge is no overlap, so this counts as a snap and
    // not a push.
    expect(resize('end', 2480, {}, [box], { tolerance: 30 })).toEqual({
      ...free,
      offset: 1000,
      width: 1500,
      snap: 'край короба',
    })
    // The door's top at 2000 lies below the strip at 2400, so they share no height.
    const door = { type: 'door', offset: 2500, width: 400, height: 2000 } as const
    expect(resize('end', 3300, {}, [door])).toMatchObject({ width: 2300, pushed: false })
  })

  it('stays unchanged when a box leaves it less than 100 mm', () => {
    const box = { type: 'box', offset: 1050, width: 400 } as const
    // Stopping at 1050 would leave 50 mm, so the old offset and width come back as blocked.
    expect(resize('end', 2500, {}, [box])).toEqual({
      ...free,
      offset: 1000,
      width: 1000,
      blocked: true,
    })
  })

  it('resizes strips only', () => {
    expect(resizeLed(hall([{ type: 'socket' }]), 'w0', 'e0', 'end', 0)).toBeNull()
  })
})
