import { describe, expect, it } from 'vitest'
import { roomAt } from '../../../design/wiring/test-flats.ts'
import type { CeilingLight, Room, WallElement } from '../../../records/room.ts'
import { Sheet } from '../../base/sheet.ts'
import { sheetLights } from '../ceiling-lights.ts'
import { drawChains } from '../chains/chain-places.ts'
import { planBlocks } from '../flat-blocks.ts'
import { drawContext } from '../theme.ts'
import { ceilingBindings } from './light-bindings.ts'
import { drawSwitchLinks, snakeOrder } from './switch-links.ts'

const spot = (offset: number, distance: number): CeilingLight => {
  return { id: `${offset},${distance}`, kind: 'spot', wallId: 'w0', offset, distance }
}

/** A room of 4 × 3 m at 1:50 with its lights, or one of another outline. */
const roomWith = (ceiling: CeilingLight[], fields: Partial<Room> = {}) => {
  const block = planBlocks([roomAt('r', [0, 0, 4000, 3000], { ceiling, ...fields })]).blocks[0]!
  const context = drawContext(block, { scale: 50, x: 0, y: 0 })
  const room = block.rooms[0]!
  return { room, context, lights: sheetLights(room) }
}

const bindingsOf = (ceiling: CeilingLight[], fields: Partial<Room> = {}) => {
  const { room, context, lights } = roomWith(ceiling, fields)
  const { chains, axes } = ceilingBindings(room, lights, context)
  // Upright chains are read from below.
  const texts = chains.map((chain) => {
    const sheet = new Sheet(420, 297)
    drawChains(sheet, [chain], [])
    return sheet.texts.map(({ text }) => text)
  })
  return { axes: axes.length, texts, sides: chains.map(({ side }) => side) }
}

describe('ceilingBindings', () => {
  it('ties one light to all four walls', () => {
    expect(bindingsOf([spot(1000, 1200)])).toMatchObject({
      axes: 1,
      texts: [
        ['1 000', '3 000'],
        ['1 800', '1 200'],
      ],
    })
  })

  it('ties rows along, and all of them across at once', () => {
    const lights = [spot(1000, 1000), spot(3000, 1030), spot(1000, 2000), spot(3000, 2000)]
    expect(bindingsOf(lights).texts).toEqual([
      ['1 000', '2 000', '1 000'],
      ['1 000', '2 000', '1 000'],
      ['1 000', '985', '1 015'],
    ])
  })

  it('ties a row that the line across doesn’t reach to its nearer wall', () => {
    // The room lacks its upper right quarter.
    const walls = [4000, 1500, 2000, 1500, 2000, 3000].map((length, i) => ({
      id: `w${i}`,
      length,
      angleToNext: i === 2 ? 270 : 90,
    }))
    const { texts } = bindingsOf([spot(1000, 500), spot(1000, 2500), spot(3000, 1000)], { walls })
    expect(texts).toHaveLength(4)
    expect(texts.at(-1)).toEqual(['500', '1 500', '500', '500'])
  })

  it('draws the dimension line where no other light is', () => {
    const [usual] = bindingsOf([spot(1000, 1000)]).sides
    const [, moved] = bindingsOf([spot(1000, 1000), spot(3000, 870)]).sides
    expect(moved).not.toEqual(usual)
  })
})

describe('links from switches', () => {
  it('go from row to row and back', () => {
    const ceiling = [spot(1000, 1000), spot(3000, 1000), spot(1000, 2000), spot(3000, 2000)]
    const { lights } = roomWith(ceiling)
    const axes = { e1: { x: 1, y: 0 }, e2: { x: 0, y: 1 } }
    const order = snakeOrder(lights, { x: 3900, y: 0 }, axes).map(({ light }) => light.id)
    expect(order).toEqual(['3000,1000', '1000,1000', '1000,2000', '3000,2000'])
  })

  it('have the colour of their key, and none where there is no switch', () => {
    const twoKeys: WallElement = { id: 's', type: 'switch', wallId: 'w0', offset: 200, gang: 2 }
    const usedWith = (elements: WallElement[]) => {
      const lamp: CeilingLight = { ...spot(2000, 1500), id: 'lamp', kind: 'chandelier' }
      const { room, context, lights } = roomWith([spot(1000, 1000), lamp], { elements })
      const sheet = new Sheet(420, 297)
      drawSwitchLinks(sheet, room, lights, context)
      return { used: [...context.used], arcs: sheet.parts.length }
    }
    expect(usedWith([twoKeys])).toEqual({ used: ['key:2', 'key:1'], arcs: 2 })
    expect(usedWith([])).toEqual({ used: [], arcs: 0 })
  })
})
