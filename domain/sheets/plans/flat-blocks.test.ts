import { describe, expect, it } from 'vitest'
import { roomAt } from '../../design/wiring/test-flats.ts'
import { blockExtent } from './block.ts'
import { planBlocks } from './flat-blocks.ts'

const kitchen = roomAt('kitchen', [0, 0, 4000, 3000], { name: 'Кухня' })
const hall = roomAt('hall', [0, 3120, 4000, 1500], { name: 'Прихожая' })
const loggia = roomAt('loggia', [0, 0, 3000, 1000], { name: 'Лоджия', placement: undefined })
const unmeasured = {
  id: 'store',
  room: {
    ...loggia.room,
    id: 'STORE',
    name: 'Кладовая',
    walls: loggia.room.walls.map(({ id }) => ({ id })),
  },
}

const roomsOf = ({ blocks }: ReturnType<typeof planBlocks>) =>
  blocks.map(({ rooms }) => rooms.map(({ id }) => id))

describe('planBlocks', () => {
  it('puts placed rooms together and the others beside them', () => {
    const flat = planBlocks([kitchen, unmeasured, loggia, hall])

    expect(roomsOf(flat)).toEqual([['kitchen', 'hall'], ['loggia']])
    expect(flat).toMatchObject({ apartment: true, skipped: ['Кладовая'], outside: ['Лоджия'] })
    expect(flat.blocks[0]!.rooms.map(({ number }) => number)).toEqual([1, 4])
    expect(flat.all.map(({ area }) => area && Math.round(area))).toEqual([12e6, null, 3e6, 6e6])
  })

  it('knows the area within the walls, and not before the outline is settled', () => {
    const box = { id: 'box', type: 'box', wallId: 'w0', offset: 0, width: 500, depth: 400 } as const
    const begun = { ...loggia.room, walls: loggia.room.walls.map(({ id }) => ({ id })) }
    begun.walls[0] = loggia.room.walls[0]!
    const flat = planBlocks([
      { id: 'k', room: { ...kitchen.room, elements: [box] } },
      { id: 'b', room: begun },
    ])
    expect(flat.all.map(({ area }) => area && Math.round(area))).toEqual([12e6, null])
    expect(flat.skipped).toEqual([])
  })

  it('shows rooms one by one when only one has a place', () => {
    const flat = planBlocks([kitchen, loggia])

    expect(roomsOf(flat)).toEqual([['kitchen'], ['loggia']])
    expect(flat).toMatchObject({ apartment: false, outside: [] })
  })
})

describe('a block', () => {
  it.each([
    ['of the flat', [kitchen, hall], 50, [136, 148.4, 28]],
    ['of one room', [loggia], 25, [166, 86, 23]],
  ])('%s keeps a margin around its rooms', (_, rooms, scale, [w, h, pad]) => {
    const { blocks } = planBlocks(rooms)
    expect(blockExtent(blocks[0]!, scale)).toEqual({ w, h: expect.closeTo(h!), pad })
  })
})
