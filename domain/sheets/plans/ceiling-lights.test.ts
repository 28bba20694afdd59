/*
 * Checks where ceiling lights and junction boxes land on a plan, and how a room's lights are drawn
 * and entered in the legend. Fixtures go through planBlocks first, so the functions under test get
 * rooms already placed in a block. Expected points are plan millimetres, with wall w0 running
 * along y = 0 and the room on the side of larger y.
 */
import { describe, expect, it } from 'vitest'
import { roomAt } from '../../design/wiring/test-flats.ts'
import type { CeilingLight, RoomKind } from '../../records/room.ts'
import { Sheet } from '../base/sheet.ts'
import { boxPoint, sheetLights } from './ceiling-lights.ts'
import { drawRoomLights } from './ceiling-symbols.ts'
import { planBlocks } from './flat-blocks.ts'
import { drawContext } from './theme.ts'

const roomWith = (ceiling: CeilingLight[], kind: RoomKind = 'living') => {
  const room = roomAt('r', [0, 0, 4000, 3000], { ceiling, kind })
  return planBlocks([room]).blocks[0]!
}
const light = (fields: Partial<CeilingLight>): CeilingLight => {
  return { id: 'l', kind: 'spot', wallId: 'w0', offset: 1000, distance: 500, ...fields }
}

describe('sheetLights', () => {
  it('spreads the heads of a track between its ends', () => {
    const block = roomWith([light({ kind: 'track', length: 2000, angleDeg: 90 })])
    const [track] = sheetLights(block.rooms[0]!)

    expect(track).toMatchObject({ at: { x: 1000, y: 500 }, end: { y: 2500 } })
    // Head i of n stands at (i + 0.5) / n of the length: four heads on 2000 mm are 250, 750, 1250
    // and 1750 from the start at y = 500.
    expect(track!.heads.map(({ y }) => y)).toEqual([750, 1250, 1750, 2250])
  })

  it('leaves out lights of a wall that the room lacks', () => {
    const block = roomWith([light({ wallId: 'gone' })])
    expect(sheetLights(block.rooms[0]!)).toEqual([])
  })
})

describe('drawRoomLights', () => {
  it.each([
    ['bathroom', 'ceil:spot_wet'],
    ['living', 'ceil:spot'],
  ] as const)('names the spots of a %s in the legend as %s', (kind, key) => {
    // The < in the id shows whether it is escaped before it goes into the attribute.
    const block = roomWith([light({ id: 'a<b' })], kind)
    const context = drawContext(block, { scale: 50, x: 0, y: 0 })
    const sheet = new Sheet(420, 297)
    const boxes = drawRoomLights(sheet, block.rooms[0]!, sheetLights(block.rooms[0]!), context)

    expect([...context.used]).toEqual([key])
    expect(sheet.parts[0]).toBe('<g data-el="a&lt;b" data-ceiling="spot">')
    expect(sheet.occupied).toEqual(boxes)
  })
})

describe('boxPoint', () => {
  // Depths are sheet millimetres times the scale, 5.2 × 50 = 260 and 1.7 × 50 = 85; the offset
  // 9000 is clamped to the wall's 4000.
  it.each([
    ['over a switch', { offset: 1000 }, { x: 1000, y: 260 }],
    ['in a corridor', { offset: 1000, branch: true as const }, { x: 1000, y: 85 }],
    ['beyond the wall’s end', { offset: 9000 }, { x: 4000, y: 260 }],
  ])('stands %s', (_, box, at) => {
    const room = roomWith([]).rooms[0]!
    expect(boxPoint(room, { wallId: 'w0', ...box }, 50)).toEqual(at)
  })
})
