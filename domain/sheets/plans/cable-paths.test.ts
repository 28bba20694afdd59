import { describe, expect, it } from 'vitest'
import { roomAt } from '../../design/wiring/test-flats.ts'
import type { Vec2 } from '../../room/geometry.ts'
import { routeParts } from './cable-paths.ts'
import { planBlocks } from './flat-blocks.ts'
import { drawContext } from './theme.ts'

const rooms = [roomAt('left', [0, 0, 4000, 3000]), roomAt('right', [4120, 0, 3000, 3000])]
const block = planBlocks(rooms).blocks[0]!
const context = drawContext(block, { scale: 100, x: 0, y: 0 })
const depths = { srcDepth: 2.8, endDepth: 3.2 }

const partsOf = (...path: [number, number][]) => {
  const { pts, entry } = routeParts(
    path.map(([x, y]): Vec2 => ({ x, y })),
    context,
    depths,
  )
  return { entry, pts: pts.map((point) => point.map((value) => Math.round(value * 10) / 10)) }
}

describe('routeParts', () => {
  it('runs beside the walls, through a doorway into the room of its end', () => {
    // From a panel on the lower wall, through the door and along the far room to its upper wall.
    const path = partsOf(
      [1000, 0],
      [1000, 1500],
      [4000, 1500],
      [4120, 1500],
      [5000, 1500],
      [5000, 3000],
    )
    expect(path).toEqual({
      entry: 3,
      pts: [
        [10, 2.8],
        [10, 15],
        [38.8, 15],
        [42.4, 15],
        [50, 15],
        [50, 26.8],
      ],
    })
  })

  it('knows no entry where it stays in one room', () => {
    expect(partsOf([1000, 0], [3000, 0])).toEqual({
      entry: -1,
      pts: [
        [10, 2.8],
        [30, 3.2],
      ],
    })
  })
})
