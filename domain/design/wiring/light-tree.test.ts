import { describe, expect, it } from 'vitest'
import type { CeilingLight, Room, WallElement } from '../../records/room.ts'
import type { DesignRoom } from '../project-rooms.ts'
import { techPlanWiring } from './routing.ts'
import { groupOf, roomAt } from './test-flats.ts'

//   a    │   b          Doors lead from the hall into every room; the panel hangs on its left wall.
//  ──────┴──────
//   hall   ▫            The room c lies beyond b.
const width = 3000
const panel = { roomId: 'hall', wallId: 'w3', offset: 750 }

function door(wall: number, offset: number): WallElement {
  return { id: `door${wall}-${offset}`, type: 'door', wallId: `w${wall}`, offset, width: 800 }
}

function lampIn(id: string, fields: Partial<CeilingLight> = {}): CeilingLight {
  return {
    id: `${id}-lamp`,
    kind: 'chandelier',
    wallId: 'w0',
    offset: 1500,
    distance: 700,
    ...fields,
  }
}

function lit(id: string, x: number, fields: Partial<Room> = {}): DesignRoom {
  return roomAt(id, [x, 1600, width, 3000], {
    ceiling: [lampIn(id)],
    elements: [door(0, 300)],
    ...fields,
  })
}

const hall = roomAt('hall', [0, 0, 6100, 1500], { kind: 'hall', ceiling: [lampIn('hall')] })
const a = lit('a', 0)
const b = lit('b', 3100)
const c = lit('c', 6200, { elements: [door(3, 1000)] })

function wire(rooms: DesignRoom[], lights: string[]) {
  return techPlanWiring(
    rooms,
    [groupOf('light', 'light:1', lights)],
    { version: 1, panel },
    'standard',
  )!
}

/** Which box feeds which, by the rooms of the boxes. */
function tree(rooms: DesignRoom[], lights: string[]): string[] {
  const roomOf = (id: string): string => id.replace('jb:', '').replace(':light:1', '')
  const fed = wire(rooms, lights).runs.filter(
    ({ role, to }) => role !== 'trunk' && to.startsWith('jb:'),
  )
  return fed.map(({ from, to }) => `${roomOf(from)} > ${roomOf(to)}`)
}

describe('the light tree', () => {
  const lamps = ['a:a-lamp', 'b:b-lamp']

  it('parts in a branch box on the hall wall, fed from the panel', () => {
    const { boxes } = wire([hall, a, b], lamps)
    expect(boxes[0]).toMatchObject({ roomId: 'hall', pointIds: [], branch: true, elevation: 2500 })
    expect(tree([hall, a, b], lamps)).toEqual(['panel > hall', 'hall > a', 'hall > b'])
  })

  it('needs no branch box for one room, or where the hall has a box of its own', () => {
    expect(tree([hall, a, b], ['b:b-lamp'])).toEqual(['panel > b'])
    const all = ['hall:hall-lamp', ...lamps]
    expect(wire([hall, a, b], all).boxes.map(({ branch }) => branch)).toEqual([
      undefined,
      undefined,
      undefined,
    ])
    expect(tree([hall, a, b], all)).toEqual(['panel > hall', 'hall > a', 'hall > b'])
  })

  it('feeds a room beyond another from the box on the way', () => {
    expect(tree([hall, a, b, c], [...lamps, 'c:c-lamp'])).toEqual([
      'panel > hall',
      'hall > a',
      'hall > b',
      'b > c',
    ])
  })

  it('leaves out a box that no cable reaches, and feeds the others', () => {
    const away = lit('away', 20_000)
    expect(tree([hall, away, b], ['away:away-lamp', 'b:b-lamp'])).toEqual(['panel > b'])
  })
})

describe('the branch box', () => {
  const lamps = ['a:a-lamp', 'b:b-lamp']
  const spotIn = (room: DesignRoom): [string, number] => {
    const { wallId, offset } = wire([room, a, b], lamps).boxes[0]!
    return [wallId, offset]
  }

  it('hangs where it takes the least cable: here beside the middle one of three ways', () => {
    // Cables come from the panel on the left, by the door of a at 300 to 1100 and by that of b.
    expect(spotIn(hall)).toEqual(['w2', 6100 - 1100 - 200])
  })

  it('keeps away from doors where other places cost the same', () => {
    const below = roomAt('d', [3100, -3100, width, 3000], {
      ceiling: [lampIn('d')],
      elements: [door(2, 300)],
    })
    const { wallId, offset } = wire([hall, a, b, below], [...lamps, 'd:d-lamp']).boxes[0]!
    // Anywhere between the doors of a and b would do; nearest to b the cable needs no way round by
    // the middle of the hall, and 3300 is the last place before that.
    expect([wallId, offset]).toEqual(['w2', 3300])
  })

  it('hangs in as good a place on the wall of a slanted hall', () => {
    const walls = [6100, 1500, 6100, 1650].map((length, i) => ({ id: `w${i}`, length }))
    const [wallId, offset] = spotIn({ ...hall, room: { ...hall.room, walls } })
    expect(wallId).toBe('w2')
    expect(Math.abs(offset - 4800)).toBeLessThanOrEqual(100)
  })

  it('keeps clear of what stands there', () => {
    const cupboard: WallElement = {
      id: 'box',
      type: 'box',
      wallId: 'w2',
      offset: 3000,
      width: 1500,
      depth: 300,
    }
    const [wallId, offset] = spotIn({ ...hall, room: { ...hall.room, elements: [cupboard] } })
    expect(wallId === 'w2' && offset > 2850 && offset < 4650).toBe(false)
  })
})

describe('the room of a box', () => {
  const keys: WallElement = { id: 'keys', type: 'switch', wallId: 'w0', offset: 1300, gang: 2 }
  const sconce: WallElement = {
    id: 'sconce',
    type: 'light',
    wallId: 'w2',
    offset: 1500,
    elevation: 2000,
  }
  const spot = (name: string, offset: number, switchKey: number): CeilingLight =>
    lampIn('a', { id: name, kind: 'spot', offset, distance: 1500, switchKey })
  const ceiling = [
    spot('far', 2800, 2),
    spot('near', 1500, 2),
    spot('other', 700, 1),
    lampIn('a', { distance: 2500 }),
  ]

  it('has a drop to each switch and wall light, and a chain for the spots of each key', () => {
    const room = lit('a', 0, { elements: [door(0, 300), keys, sconce], ceiling })
    const ids = ['far', 'near', 'other', 'a-lamp', 'sconce', 'keys'].map((id) => `a:${id}`)
    const { runs } = wire([hall, room], ids)
    const name = (id: string): string => (id.startsWith('jb:') ? 'box' : id)
    expect(runs.map(({ role, from, to }) => `${role} ${name(from)} > ${name(to)}`)).toEqual([
      'trunk panel > box',
      'room panel > box',
      'drop box > keys',
      'room box > sconce',
      'drop box > sconce',
      'room box > a-lamp',
      'room box > near',
      'room near > far',
      'room box > other',
    ])
    expect(runs.filter(({ role }) => role === 'drop').map(({ lengthM }) => lengthM)).toEqual([
      1.6, 0.7,
    ])
  })
})
