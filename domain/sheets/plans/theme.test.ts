import { describe, expect, it } from 'vitest'
import { roomAt } from '../../design/wiring/test-flats.ts'
import { placePoint } from '../../room/placement.ts'
import { planBlocks } from './flat-blocks.ts'
import { drawContext } from './theme.ts'

describe('a drawing context', () => {
  it('puts cables of the only placed room into that room', () => {
    // Wall 0 of the room runs up the flat's plan.
    const room = roomAt('r', [5000, 7000, 4000, 3000], {}, 1)
    const block = planBlocks([room]).blocks[0]!
    const { S, fromFlat } = drawContext(block, { scale: 50, x: 40, y: 60 })

    const onWall = placePoint({ x: 1000, y: 0 }, room.room.placement!)
    const [x, y] = S(fromFlat(onWall))
    expect([x, y]).toEqual([expect.closeTo(60), expect.closeTo(60)])
  })
})
