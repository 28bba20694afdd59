/*
 * Checks the controller, its battery and its cables through a whole `floorLayout`, so the niche's
 * final width and height take part. Expected places are written relative to the niche, and only
 * the fixed offsets of the controller and the trunk are literal numbers.
 */
import { describe, expect, it } from 'vitest'
import { cabinetWith, TEES } from '../test-cabinets.ts'
import { floorLayout } from './floor-layout.ts'

describe('the controller of the leak protection', () => {
  const layoutOf = (waters: ('cold' | 'hot')[], ...items: string[]) =>
    floorLayout(cabinetWith(['leak_valve', 'leak_controller:wifi', ...items], { waters }), TEES)

  it('hangs dry beside the niche, its battery below it', () => {
    const { parts, niche } = layoutOf(['cold'], 'leak_ups')
    // These parts are appended after all others, controller first. The niche is low, so the
    // controller hangs 95 under its top instead of at 1500.
    expect(parts.slice(-2)).toMatchObject([
      { id: 'leak_controller', variant: 'wifi', x: niche.widthMm + 232.5, y: niche.heightMm - 95 },
      { id: 'leak_ups', y: niche.heightMm - 95 - 145 },
    ])
  })

  it('is joined to the valves on the left over the top of the niche', () => {
    const { cables, niche, parts } = layoutOf(['cold'])
    const valve = parts[0]!
    const [right, top] = [niche.widthMm - 22, niche.heightMm - 22]
    // Cables of the watched parts come first, then the controller's, then the trunk, which starts
    // at the controller's height as nothing else is wired on the right.
    expect(cables).toEqual([
      {
        kind: 'valve',
        points: [
          [valve.box.x0, valve.y],
          [22, valve.y],
        ],
      },
      {
        kind: 'controller',
        points: [
          [niche.widthMm + 150, niche.heightMm - 95],
          [right, niche.heightMm - 95],
        ],
      },
      {
        kind: 'trunk',
        points: [
          [right, niche.heightMm - 95],
          [right, top],
          [22, top],
          [22, valve.y],
        ],
      },
    ])
  })

  it('needs no cables without a controller', () => {
    expect(floorLayout(cabinetWith(['leak_valve']), TEES).cables).toEqual([])
  })
})
