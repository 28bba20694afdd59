// By which door the wiring comes into each room, and over which switch the room's box hangs.
// The entries make the rooms a tree: `parent` is one door nearer to the panel's room. Millimetres.

import { entrySwitch } from '../../room/ceiling.ts'
import { distance, type Vec2, wallPoint } from '../../room/geometry.ts'
import { DOORWAY_TYPES } from '../../room/kinds.ts'
import type { ApartmentLayout } from '../../room/layout.ts'
import { leastBy } from '../../room/lists.ts'
import type { PlacedRoom, PlacedWall } from '../../room/placement.ts'
import { ceilingAt, hungOn, SAME_MM, type WiringPoint, type WiringRoom, wallOf } from './points.ts'

/** The door, or the opening without a door, by which a room is entered. */
export interface RoomEntry {
  wall: PlacedWall
  /** Where it starts and ends along the wall. */
  u0: number
  u1: number
  /** Id of the measured room behind it; null for the panel's room and where no doors lead there. */
  parent: string | null
}

interface Candidate extends RoomEntry {
  width: number
  /** Its middle on the plan. */
  at: Vec2
  /** Doors between the panel's room and the room behind this one. */
  steps: number
}

const SWITCH_FROM_DOOR = 200
const SWITCH_ELEVATION = 900

/** By the measured room's id; rooms without a door or opening have none. */
export function entryDoors(
  layout: ApartmentLayout,
  rooms: ReadonlyMap<string, WiringRoom>,
  panelRoomId: string,
  panelAt: Vec2,
): Map<string, RoomEntry> {
  const steps = doorSteps(layout, panelRoomId)
  const entries = new Map<string, RoomEntry>()
  for (const placed of layout.placed) {
    const openings = openingsOf(rooms.get(placed.roomId))
    const links = linksOf(layout, placed, steps)
    const isHome = placed.roomId === panelRoomId
    const chosen = isHome
      ? leastBy([...openings, ...links], ({ at }) => distance(at, panelAt), SAME_MM)
      : (nearestToPanel(links) ?? leastBy(openings, ({ width }) => -width))
    if (!chosen) continue

    const { wall, u0, u1 } = chosen
    const parent = isHome || !steps.has(placed.roomId) ? null : chosen.parent
    entries.set(placed.roomId, { wall, u0, u1, parent })
  }
  return entries
}

/** How many doors lie between the panel's room and each room that doors join to it. */
function doorSteps({ doors }: ApartmentLayout, panelRoomId: string): Map<string, number> {
  const steps = new Map([[panelRoomId, 0]])
  // Rooms found on the way join the walk.
  for (const [roomId, step] of steps) {
    for (const { roomIds } of doors) {
      const side = roomIds.indexOf(roomId)
      const behind = roomIds[1 - side]
      if (side >= 0 && behind !== undefined && !steps.has(behind)) steps.set(behind, step + 1)
    }
  }
  return steps
}

function openingsOf(room: WiringRoom | undefined): Candidate[] {
  if (!room) return []
  return room.elements.flatMap(({ element, offset, width }) => {
    const wall = DOORWAY_TYPES.includes(element.type) && wallOf(room, element.wallId)
    if (!wall) return []
    const at = wallPoint(wall, offset + width / 2)
    return [{ wall, u0: offset, u1: offset + width, width, at, steps: 0, parent: null }]
  })
}

function linksOf(
  { doors }: ApartmentLayout,
  { roomId, walls }: PlacedRoom,
  steps: ReadonlyMap<string, number>,
): Candidate[] {
  return doors.flatMap(({ roomIds, wallIds, offsets, points, width }) => {
    const side = roomIds[0] === roomId ? 0 : 1
    const wall = walls.find(({ wallId }) => wallId === wallIds[side])
    if (roomIds[side] !== roomId || !wall) return []
    const behind = roomIds[1 - side]!
    return [
      {
        wall,
        u0: offsets[side] - width / 2,
        u1: offsets[side] + width / 2,
        width,
        at: points[side],
        steps: steps.get(behind) ?? Number.POSITIVE_INFINITY,
        parent: behind,
      },
    ]
  })
}

/** The link toward the fewest doors, then the widest. */
function nearestToPanel(links: readonly Candidate[]): Candidate | null {
  const fewest = Math.min(...links.map(({ steps }) => steps))
  return leastBy(
    links.filter(({ steps }) => steps === fewest),
    ({ width }) => -width,
  )
}

/** The measured rooms on the way to the panel's room, the next one first. */
export function chainUp(entries: ReadonlyMap<string, RoomEntry>, roomId: string): string[] {
  const chain: string[] = []
  let parent = entries.get(roomId)?.parent
  while (parent != null && parent !== roomId && !chain.includes(parent)) {
    chain.push(parent)
    parent = entries.get(parent)?.parent
  }
  return chain
}

/**
 * The switch of the group by which one enters the room. Where the group has none there, one is made
 * up beside the door: the room's lights need a box, and the crew a place for the switch.
 */
export function entrySwitchAnchor(
  room: WiringRoom,
  points: readonly WiringPoint[],
  entry: RoomEntry | null,
): WiringPoint | null {
  const switches = points.filter(({ kind }) => kind === 'switch')
  if (switches.length === 0) return madeUpSwitch(room, entry)
  if (!entry) {
    const usual = entrySwitch(room.room, room.placed.solved)
    return switches.find(({ id }) => id === usual?.id) ?? switches[0]!
  }

  const { perimeter } = room
  const from = perimeter.placeOf(entry.wall.wallId, entry.u0)
  const to = perimeter.placeOf(entry.wall.wallId, entry.u1)
  return leastBy(
    switches,
    ({ wallId, offset }) => perimeter.toStretch(perimeter.placeOf(wallId, offset), from, to),
    SAME_MM,
  )
}

function madeUpSwitch(room: WiringRoom, entry: RoomEntry | null): WiringPoint | null {
  const wall = entry?.wall ?? room.placed.walls[0]
  if (!wall) return null

  return {
    id: `sw:${room.pr}`,
    pr: room.pr,
    roomId: room.roomId,
    wallId: wall.wallId,
    offset: Math.round(hungOn(wall, entry ? besideDoor(entry) : SWITCH_FROM_DOOR)),
    elevation: SWITCH_ELEVATION,
    kind: 'switch',
    ceilingMm: ceilingAt(room.room, wall.wallId),
  }
}

/** On the side of the door with more wall. */
function besideDoor({ wall, u0, u1 }: RoomEntry): number {
  const moreAfter = u0 <= wall.length - u1 + SAME_MM
  return moreAfter ? u1 + SWITCH_FROM_DOOR : u0 - SWITCH_FROM_DOOR
}
