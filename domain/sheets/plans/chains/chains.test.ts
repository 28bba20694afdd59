/*
 * Checks which dimension chains a block gets, how far they stand off and what their labels say.
 * Rooms are placed by planBlocks and their sockets drawn to get wall runs; from these come the
 * binding chains, whose outer sides then decide where the size chains go. Labels are read back by
 * drawing a chain on a sheet, so the expected texts also depend on drawChains. The last group
 * calls drawChains directly with chains made by hand, in sheet millimetres.
 */
import { describe, expect, it } from 'vitest'
import { randomFrom, roomAt } from '../../../design/wiring/test-flats.ts'
import type { WallElement } from '../../../records/room.ts'
import type { DimChainOptions } from '../../base/dimensions.ts'
import { Sheet } from '../../base/sheet.ts'
import { mmText } from '../../base/text.ts'
import type { PlanBlock } from '../block.ts'
import { planBlocks } from '../flat-blocks.ts'
import { drawRoomItems } from '../layers.ts'
import { SOCKET_KINDS } from '../legend.ts'
import { socketTheme } from '../sockets.ts'
import { drawContext } from '../theme.ts'
import { wallGaps } from '../walls/facings.ts'
import { bindingChains } from './binding-chains.ts'
import { drawChains } from './chain-places.ts'
import { flatSizeChains, roomSizeChains } from './size-chains.ts'

const socket = (wall: number, offset: number): WallElement => {
  return { id: `${wall}-${offset}`, type: 'socket', wallId: `w${wall}`, offset }
}
const theme = socketTheme({ kinds: new Set(SOCKET_KINDS) })

/** The chains of a block at 1:50 with its sockets. */
const chainsOf = (block: PlanBlock, roomChains: readonly DimChainOptions[] = []) => {
  const context = drawContext(block, { scale: 50, x: 100, y: 100 })
  // The sheet of each room is thrown away; what counts are the runs, with the boxes and depths of
  // their symbols, which the binding chains keep off.
  const runs = block.rooms.flatMap((room) =>
    drawRoomItems(new Sheet(420, 297), context, room, theme.items(room, context), []),
  )
  // Binding chains have to come first: the sides outside which they stand push the size chains
  // there further out.
  const { chains, sides } = bindingChains(runs, context, wallGaps(block).facings, roomChains)
  const sizes = block.apartment
    ? flatSizeChains(context, sides)
    : roomSizeChains(block.rooms[0]!, context, sides)
  return { bindings: chains, sides: [...sides], sizes }
}

/** What the chain's labels say. */
const textsOf = (chain: DimChainOptions) => {
  // A fresh sheet for each chain, so no other chain can move its labels. Texts come in the order
  // in which they are drawn, which may run against the wall's direction.
  const sheet = new Sheet(420, 297)
  drawChains(sheet, [chain], [])
  return sheet.texts.map(({ text }) => text)
}

describe('a room alone', () => {
  it('has a size chain on each side, further out behind a binding chain', () => {
    // Both offsets round to 1000, so the second adds no tick and the chain has two spans instead
    // of three.
    const room = roomAt('r', [0, 0, 4000, 3000], { elements: [socket(0, 1000), socket(0, 1000.4)] })
    const { bindings, sizes } = chainsOf(planBlocks([room]).blocks[0]!)

    expect(bindings.map(textsOf)).toEqual([['1 000', '3 000']])
    // Sizes come as top, bottom, left, right. Only the top has a binding chain outside, hence 14
    // there and 8 elsewhere.
    expect(sizes.map(({ offset }) => offset)).toEqual([14, 8, 8, 8])
    expect(sizes.map(textsOf)).toEqual([['4 000'], ['4 000'], ['3 000'], ['3 000']])
  })

  it('shows lengths as they were measured, and in brackets those that nobody measured', () => {
    const { room } = roomAt('r', [0, 0, 4000, 3000])
    // Walls go round the room from the top, so the missing length is that of the left wall, third
    // among the sizes. Its 3 000 is worked out from the others, which the brackets tell.
    const lengths = [4010, 3000, 3990, undefined]
    const walls = room.walls.map((wall, i) => ({ ...wall, length: lengths[i] }))
    const { sizes } = chainsOf(planBlocks([{ id: 'r', room: { ...room, walls } }]).blocks[0]!)
    expect(sizes.map(textsOf)).toEqual([['4 010'], ['3 990'], ['(3 000)'], ['3 000']])
  })

  it('takes nothing that the tape missed by for a size', () => {
    const { room } = roomAt('r', [0, 0, 4200, 3095], { placement: undefined })
    // Made once, outside the loop, so that the rounds go on through its numbers instead of
    // starting over from the same seed.
    const miss = randomFrom(7)
    for (let i = 0; i < 50; i++) {
      const walls = room.walls.map((wall) => {
        return { ...wall, length: wall.length! + Math.round(10 * miss() - 5) }
      })
      const { sizes } = chainsOf(planBlocks([{ id: 'r', room: { ...room, walls } }]).blocks[0]!)
      // Opposite walls now differ by a few millimetres. Each side must still have a single label
      // with its own wall's length, without a small extra span for the difference; the indices put
      // the walls in the order top, bottom, left, right.
      const lengths = [0, 2, 3, 1].map((wall) => [mmText(walls[wall]!.length)])
      expect(sizes.map(textsOf)).toEqual(lengths)
    }
  })

  it('shows a step of the wall, however small', () => {
    const { room } = roomAt('r', [0, 0, 4000, 3000])
    // The 270 turns the outline the other way after the third wall: down the right side for 2980,
    // left 1500, down 20, left 2500. So the bottom splits into 2 500 and 1 500, and the right side
    // into 2 980 and 20, though 20 mm are just 0.4 mm on the sheet.
    const walls = [4000, 2980, 1500, 20, 2500, 3000].map((length, i) => {
      return { id: `w${i}`, length, angleToNext: i === 2 ? 270 : 90 }
    })
    const { sizes } = chainsOf(planBlocks([{ id: 'r', room: { ...room, walls } }]).blocks[0]!)
    expect(sizes.map(textsOf)).toEqual([['4 000'], ['2 500', '1 500'], ['3 000'], ['2 980', '20']])
  })

  it('gives no length to a wall that nothing settles', () => {
    const { room } = roomAt('r', [0, 0, 4000, 3000], {
      elements: [socket(0, 1000), socket(1, 700)],
    })
    const walls = room.walls.map((wall, i) => ({ ...wall, length: i === 0 ? 4000 : undefined }))
    const [block] = planBlocks([{ id: 'r', room: { ...room, walls } }]).blocks
    const { bindings, sizes } = chainsOf(block!)
    // A socket's distance from the wall's start is known even if the wall's length is not, so only
    // the rest is marked as not measured. On the second wall that rest is drawn before the 700.
    expect(bindings.map(textsOf)).toEqual([
      ['1 000', '3 000'],
      ['не замерена', '700'],
    ])
    expect(sizes.map(textsOf)).toEqual([
      ['4 000'],
      ['не замерена'],
      ['не замерена'],
      ['не замерена'],
    ])
  })

  it('ties sockets so that the sizes add up to the measured wall', () => {
    const { room } = roomAt('r', [0, 0, 4000, 3000], {
      elements: [socket(0, 1000), socket(0, 1001), socket(2, 500)],
    })
    // The plan has to fit the opposite walls of 4010 and 3990 together, so drawn lengths can't
    // serve for both. The last span is measured length minus last tick: 4010 − 1000 = 3010 and
    // 3990 − 500 = 3490. The socket at 1001 is too close to 1000 for a tick of its own.
    const lengths = [4010, 3000, 3990, 3000]
    const walls = room.walls.map((wall, i) => ({ ...wall, length: lengths[i] }))
    const { bindings } = chainsOf(planBlocks([{ id: 'r', room: { ...room, walls } }]).blocks[0]!)
    expect(bindings.map(textsOf)).toEqual([
      ['1 000', '3 010'],
      ['3 490', '500'],
    ])
  })
})

describe('a flat', () => {
  const left = roomAt('left', [0, 0, 4000, 3000], {
    elements: [socket(1, 1000), socket(3, 1000), socket(0, 3000)],
  })

  it('ties sockets to the corners inside where another room is behind the wall', () => {
    // Leaves 120 mm between the rooms and sets the right one 4 mm lower.
    const right = roomAt('right', [4120, 4, 3000, 3000])
    const { bindings, sides, sizes } = chainsOf(planBlocks([left, right]).blocks[0]!)

    const [top, inside, street] = bindings
    // The second number is the x of the direction in which the chain stands off: −1 leads from the
    // shared wall into the left room, and from the left wall out to the street. Here toEqual tells
    // 0 from −0, so a top chain whose side came from plainly negating a zero would fail.
    expect([top, inside, street].map((chain) => [chain!.offset, chain!.side[0]])).toEqual([
      [7.5, 0],
      [expect.closeTo(7.4), -1],
      [7.5, -1],
    ])
    // The chain inside adds no side, so nothing is pushed outwards on its account.
    expect(sides).toEqual(['top', 'left'])
    // Four millimetres between the rooms are the tape measure's, no size of the flat.
    expect(sizes.map(textsOf)).toEqual([
      ['4 000', '3 000', '120'],
      ['7 120'],
      ['4 000', '3 000', '120'],
      ['7 120'],
      ['3 000'],
      ['3 000'],
    ])
  })

  it('leads no chain through the symbols of other walls', () => {
    // The socket on the top wall is 4000 − 3630 = 370 mm from the right wall, 7.4 mm on the sheet,
    // just where that wall's chain would usually run.
    const inTheWay = [socket(1, 1000), socket(0, 3630)]
    const room = roomAt('left', [0, 0, 4000, 3000], { elements: inTheWay })
    const { bindings } = chainsOf(
      planBlocks([room, roomAt('right', [4120, 0, 3000, 3000])]).blocks[0]!,
    )
    // The other socket reaches from 5.7 to 9.1 mm off the wall.
    expect(bindings.at(-1)!.offset).toBeGreaterThan(9.1)
  })

  it('leaves room for lengths between the chains of a narrow room', () => {
    const narrow = roomAt('narrow', [0, 0, 900, 3000], {
      elements: [socket(1, 1000), socket(3, 1500)],
    })
    const sides = [roomAt('a', [-3120, 0, 3000, 3000]), roomAt('b', [1020, 0, 3000, 3000])]
    const { bindings } = chainsOf(planBlocks([narrow, ...sides]).blocks[0]!)
    const [right, left] = bindings.map(({ offset }) => offset)
    // The room is 18 mm wide on the sheet. Labels need 2.2 + 1.9 = 4.1 between the lines, so each
    // chain stands at most (18 − 4.1) / 2 = 6.95 off its wall. Rooms on both sides make both
    // chains go inside.
    expect(900 / 50 - right! - left!).toBeGreaterThan(4)
  })

  it('moves a chain beside that of the lights, but not into the wall', () => {
    const narrow = roomAt('narrow', [0, 0, 600, 3000], { elements: [socket(3, 1500)] })
    const sides = [roomAt('a', [-3120, 0, 3000, 3000]), roomAt('b', [720, 0, 3000, 3000])]
    const ticks = [{ t: 0 }, { t: 60 }]
    // The room reaches from 162.4 to 174.4 on the sheet.
    const way = { dir: [0, 1], side: [1, 0] } as const
    const lights = { ...way, origin: [162.4, 100], offset: 7.5, ticks, scale: 50 } as const
    const { bindings } = chainsOf(planBlocks([narrow, ...sides]).blocks[0]!, [lights])
    // Past the lights' line, full room for labels starts at 7.5 + 4.1 = 11.6, which is already too
    // close to the opposite wall at 12. The penalty for standing in that wall must outweigh the
    // lack of room for labels.
    expect(bindings[0]!.offset).toBeLessThan(600 / 50)
  })
})

describe('drawChains', () => {
  it('keeps labels off the lines of chains that are drawn later', () => {
    const level = { dir: [1, 0], side: [0, 1], scale: 50, ticks: [{ t: 0 }, { t: 40 }] } as const
    const first = { ...level, origin: [100, 100], offset: 10 } as const
    // Runs where the first chain's label would stand.
    const second = { ...level, origin: [100, 98], offset: 10 } as const
    const sheet = new Sheet(420, 297)
    drawChains(sheet, [first, second], [])
    // The lines lie at y = 110 and 108. The first chain is drawn first, so its label is the first
    // text, and it has to move to the far side of its own line.
    expect(sheet.texts[0]!.box.y0).toBeGreaterThan(110)
  })

  it('keeps the label beside a short stretch off the extension lines of other chains', () => {
    const sheet = new Sheet(420, 297)
    const line = { origin: [100, 100], dir: [1, 0], side: [0, 1], scale: 75 } as const
    // At 1:75 the last stretch of 2 mm reads 150, a text no other span here has. It is too short
    // to hold its label, which therefore goes beside it, near x = 120.
    const near = { ...line, offset: 6, ticks: [{ t: 0 }, { t: 16 }, { t: 18 }] }
    // Its extension line at 120 runs down where the label of the last two millimetres would stand.
    const far = { ...line, offset: 14, ticks: [{ t: 0 }, { t: 20 }, { t: 60 }] }
    drawChains(sheet, [near, far], [])
    const { box } = sheet.texts.find(({ text }) => text === '150')!
    expect(box.x0 < 120 && box.x1 > 120).toBe(false)
  })

  it('puts the labels of a slanted chain on it, not beside', () => {
    const dir = [Math.SQRT1_2, Math.SQRT1_2] as const
    const side = [-Math.SQRT1_2, Math.SQRT1_2] as const
    const chain = { dir, side, scale: 50, origin: [100, 100], offset: 0 } as const
    const sheet = new Sheet(420, 297)
    drawChains(sheet, [{ ...chain, ticks: [{ t: 0 }, { t: 40 }] }], [])
    // The label is the last part drawn, and its rotation is about its own point. The middle of the
    // chain is 20 mm along the slant, at 100 + 20 × 0.7071 = 114.14 both ways.
    const [x, y] = /rotate\(45 ([\d.]+) ([\d.]+)\)/.exec(sheet.parts.at(-1)!)!.slice(1).map(Number)
    expect(Math.hypot(x! - 114.14, y! - 114.14)).toBeLessThan(1)
  })
})
