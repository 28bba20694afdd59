// Furnished flats for tests of placement: any number of random ones, each the same for its seed.

import type { DesignRoom } from '../../design/project-rooms.ts'
import { randomFrom, roomAt } from '../../design/wiring/test-flats.ts'
import type { PlumbingFixture, RoomKind, WallElement } from '../../records/room.ts'
import { Segment } from '../../records/segments.ts'

type Thing = Omit<WallElement, 'id' | 'wallId' | 'offset'>

const FIXTURES: Partial<Record<RoomKind, readonly PlumbingFixture[]>> = {
  kitchen: ['kitchen_sink', 'dishwasher', 'boiler'],
  bathroom: ['sink', 'bath', 'toilet', 'shower', 'washer', 'towel_rail', 'boiler'],
  toilet: ['toilet', 'sink', 'hygienic_shower'],
}

export interface TestHome {
  rooms: DesignRoom[]
  segment: Segment
}

/** Rooms on both sides of a hall, with their doors and windows, and a few points that stand already. */
export function randomHome(seed: number): TestHome {
  const random = randomFrom(seed)
  const between = (low: number, high: number): number => Math.round(low + random() * (high - low))
  const oneOf = <Item>(items: readonly Item[]): Item => items[between(0, items.length - 1)]!

  const furnish = (entry: DesignRoom, doorWall: number | null): DesignRoom => {
    const { id, room } = entry
    const lengths = room.walls.map(({ length = 0 }) => length + between(-3, 3))
    const elements: WallElement[] = []
    const put = (thing: Thing, wall = between(0, 3)): void => {
      const width = thing.width ?? 0
      const offset = between(60, Math.max(60, lengths[wall]! - width - 60))
      elements.push({ id: `${id}-${elements.length}`, wallId: `w${wall}`, offset, ...thing })
    }
    if (doorWall !== null) {
      put({ type: random() < 0.9 ? 'door' : 'opening', width: between(700, 1000) }, doorWall)
      if (random() < 0.6) {
        const outer = (doorWall + 2) % 4
        put({ type: 'window', width: 1200, height: 1400, elevation: 850 }, outer)
        put({ type: 'radiator', width: 1000 }, outer)
      }
    }
    for (const fixture of FIXTURES[room.kind!] ?? []) {
      if (random() < 0.6) put({ type: 'plumbing', fixture, installation: random() < 0.5 })
    }
    if (FIXTURES[room.kind!]) put({ type: 'riser', medium: oneOf(['water', 'shared', 'gas']) })
    if (random() < 0.3) put({ type: 'box', width: 400, depth: 300 })
    if (random() < 0.3) put({ type: 'socket', elevation: 300, gang: between(1, 3) })
    if (random() < 0.3) put({ type: 'switch', elevation: 900 })
    if (random() < 0.1) put({ type: 'light', elevation: 1800 })
    const walls = room.walls.map((wall, i) => ({ ...wall, length: lengths[i]! }))
    return { id, room: { ...room, walls, elements } }
  }

  const width = between(1100, 1900)
  const sides = [0, 1].map((side) => {
    const rooms: DesignRoom[] = []
    let x = 0
    for (let i = between(1, 4); i > 0; i--) {
      const kind = oneOf<RoomKind>(['kitchen', 'living', 'bedroom', 'bathroom', 'toilet', 'other'])
      const [across, deep] = [between(1000, 5500), between(1000, 4500)]
      const y = side === 0 ? -100 - deep : width + 100
      const turns = between(0, 3)
      const id = `r${side}${rooms.length}`
      const bare = roomAt(id, [x, y, across, deep], { kind, name: kind }, turns)
      rooms.push(furnish(bare, ((side === 0 ? 2 : 0) - turns + 4) % 4))
      x += across + 100
    }
    return { rooms, length: x - 100 }
  })
  const length = Math.max(...sides.map((side) => side.length))
  const kind = oneOf<RoomKind>(['hall', 'corridor'])
  const hall = furnish(roomAt('hall', [0, 0, length, width], { kind, name: kind }), 3)
  return {
    rooms: [hall, ...sides.flatMap(({ rooms }) => rooms)],
    segment: oneOf(Segment.options),
  }
}
