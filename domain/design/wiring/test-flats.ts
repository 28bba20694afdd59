// Flats for tests of wiring: small ones in a few lines, and any number of random ones.

import type { CeilingLight, Room, WallElement } from '../../records/room.ts'
import type { GroupKind } from '../../records/tech-plan.ts'
import { roomOf } from '../../room/test-rooms.ts'
import type { CircuitGroup } from '../groups/circuit-group.ts'
import { circuitGroup } from '../groups/test-groups.ts'
import type { DesignRoom } from '../project-rooms.ts'

/** A rectangle of the plan: its lower left corner, width and depth. */
export type Box = readonly [x: number, y: number, width: number, depth: number]

/**
 * A room whose wall 0 runs along the lower side of its rectangle, or with `turns` along the next side
 * counter-clockwise. The measured room has the id of the project's in capitals.
 */
export function roomAt(
  id: string,
  [x, y, width, depth]: Box,
  fields: Partial<Room> = {},
  turns = 0,
): DesignRoom {
  const [first, second] = turns % 2 === 0 ? [width, depth] : [depth, width]
  const corner = {
    x: turns === 1 || turns === 2 ? x + width : x,
    y: turns === 2 || turns === 3 ? y + depth : y,
  }
  const placement = { ...corner, rotationDeg: 90 * turns }
  const room = roomOf([first, second, first, second], {
    id: id.toUpperCase(),
    name: 'Комната',
    kind: 'bedroom',
    placement,
    ...fields,
  })
  return { id, room }
}

/** A group with these points, "room:element" each; "room:" counts a point that stands nowhere. */
export function groupOf(kind: GroupKind, key: string, points: readonly string[]): CircuitGroup {
  const items = points.map((point) => {
    const [roomId = '', elementId = ''] = point.split(':')
    return { roomId, elementId: elementId || null, points: 1, routeM: 5 }
  })
  return circuitGroup({
    key,
    kind,
    items,
    roomIds: [...new Set(items.map(({ roomId }) => roomId))],
    elementIds: items.flatMap(({ elementId }) => elementId ?? []),
    cable: kind === 'light' ? '3x1.5' : '3x2.5',
  })
}

export interface TestFlat {
  rooms: DesignRoom[]
  groups: CircuitGroup[]
}

/**
 * Rooms on both sides of a corridor, all of them furnished and joined by doors. The same for a seed.
 * Every other flat is measured as crews measure: each wall some millimetres off.
 */
export function randomFlat(seed: number): TestFlat {
  const random = randomFrom(seed)
  const between = (low: number, high: number): number => Math.round(low + random() * (high - low))
  const partition = between(60, 250)
  const width = between(1000, 1900)
  const missMm = seed % 2 === 0 ? 8 : 0

  const sides = [0, 1].map((side) => {
    const rooms: DesignRoom[] = []
    let x = 0
    for (let i = between(1, 4); i > 0; i--) {
      const box = { width: between(1500, 5000), depth: between(1500, 4500) }
      const y = side === 0 ? -partition - box.depth : width + partition
      rooms.push(furnish(random, `r${side}${rooms.length}`, [x, y, box.width, box.depth], side))
      x += box.width + partition
    }
    return { rooms, length: x - partition }
  })
  const length = Math.max(...sides.map((side) => side.length))
  const corridor = furnish(random, 'hall', [0, 0, length, width], null)
  const rooms = [corridor, ...sides.flatMap((side) => side.rooms)].map(({ id, room }) => {
    const miss = (): number => between(-missMm, missMm)
    const walls = room.walls.map((wall) => ({ ...wall, length: wall.length! + miss() }))
    return { id, room: { ...room, walls } }
  })
  return { rooms, groups: groupsFor(rooms) }
}

/** Numbers from 0 to 1 that look random and repeat for a seed. */
export function randomFrom(seed: number): () => number {
  let state = seed * 2654435761
  return () => {
    state = (state + 0x6d2b79f5) | 0
    let mixed = Math.imul(state ^ (state >>> 15), 1 | state)
    mixed = (mixed + Math.imul(mixed ^ (mixed >>> 7), 61 | mixed)) ^ mixed
    return ((mixed ^ (mixed >>> 14)) >>> 0) / 4294967296
  }
}

/** Side 0 has its door in the upper wall, side 1 in the lower one; the corridor has none of its own. */
function furnish(random: () => number, id: string, box: Box, side: number | null): DesignRoom {
  const turns = Math.floor(random() * 4)
  const bare = roomAt(id, box, {}, turns)
  const lengths = bare.room.walls.map(({ length = 0 }) => length)
  const elements: WallElement[] = []
  const put = (fields: Omit<WallElement, 'id' | 'wallId' | 'offset'>, from = 60): void => {
    const wall = Math.floor(random() * 4)
    const offset = Math.round(from + random() * (lengths[wall]! - 2 * from))
    elements.push({
      id: `${id}-${fields.type}${elements.length}`,
      wallId: `w${wall}`,
      offset,
      ...fields,
    })
  }
  if (side !== null) {
    // The wall that lies on the corridor's side, whichever number it has.
    const wall = ((side === 0 ? 2 : 0) - turns + 4) % 4
    const offset = Math.round(random() * (lengths[wall]! - 800))
    elements.push({ id: `${id}-door`, type: 'door', wallId: `w${wall}`, offset, width: 800 })
  }
  for (let i = 1 + Math.floor(random() * 5); i > 0; i--) {
    put({
      type: 'socket',
      elevation: random() < 0.8 ? 300 : 1100,
      gang: 1 + Math.floor(random() * 3),
    })
  }
  for (let i = Math.floor(random() * 3); i > 0; i--) put({ type: 'switch', elevation: 900 })
  for (let i = Math.floor(random() * 3); i > 0; i--) put({ type: 'light', elevation: 2000 })
  if (random() < 0.5) put({ type: 'lowvoltage', lowVoltage: 'internet' })

  const ceiling = Array.from({ length: Math.floor(random() * 7) }, (_, i): CeilingLight => {
    const kind = random() < 0.8 ? 'spot' : 'chandelier'
    const inside = (size: number): number => Math.round(300 + random() * (size - 600))
    const place = { offset: inside(lengths[0]!), distance: inside(lengths[1]!) }
    return { id: `${id}-lamp${i}`, kind, wallId: 'w0', ...place }
  })
  const kind = side === null ? 'corridor' : 'bedroom'
  const room = { ...bare.room, kind, ceilingHeight: 2700, elements, ceiling } as const
  const canBeNotched = side !== null && ['w0', 'w1'].includes(elements[0]!.wallId)
  return { id, room: canBeNotched && random() < 0.4 ? notched(room) : room }
}

/**
 * The room without the corner where its wall 2 ends, a third of each side; what hung there moves.
 *
 *     ┌──────┐ w2 ends at the notch
 *   ┌─┘      │
 *   └────────┘ w0
 */
function notched(room: Room): Room {
  const [w0, w1] = room.walls
  const width = w0!.length!
  const depth = w1!.length!
  const notch = { width: Math.round(width / 3), depth: Math.round(depth / 3) }
  const lengths = [width, depth, width - notch.width, notch.depth, notch.width, depth - notch.depth]
  const ids = ['w0', 'w1', 'w2', 'n0', 'n1', 'w3']
  return {
    ...room,
    walls: lengths.map((length, i) => ({ id: ids[i]!, length, angleToNext: i === 3 ? 270 : 90 })),
    elements: room.elements?.map((element) => {
      const end = lengths[ids.indexOf(element.wallId)]! - 60
      return { ...element, offset: Math.min(element.offset!, end) }
    }),
    ceiling: room.ceiling?.map((light) => ({
      ...light,
      distance: Math.min(light.distance, depth - notch.depth - 100),
    })),
  }
}

/** Two groups of lights and one of sockets, each through half of the rooms or all; a line of its own. */
function groupsFor(rooms: readonly DesignRoom[]): CircuitGroup[] {
  const idsOf = (type: WallElement['type'], from: readonly DesignRoom[]): string[] =>
    from.flatMap(({ id, room }) =>
      (room.elements ?? [])
        .filter((element) => element.type === type)
        .map((element) => `${id}:${element.id}`),
    )
  const lamps = (from: readonly DesignRoom[]): string[] =>
    from.flatMap(({ id, room }) => (room.ceiling ?? []).map((light) => `${id}:${light.id}`))
  const lights = (from: readonly DesignRoom[]): string[] => [
    ...idsOf('light', from),
    ...lamps(from),
    ...idsOf('switch', from),
  ]
  const half = rooms.length >> 1
  const [line = '', ...sockets] = idsOf('socket', rooms)
  return [
    groupOf('sockets', 'sockets:rest:1', sockets),
    groupOf('light', 'light:1', lights(rooms.slice(0, half))),
    groupOf('light', 'light:2', lights(rooms.slice(half))),
    groupOf('line', 'line:hall:oven', [line]),
  ]
}
