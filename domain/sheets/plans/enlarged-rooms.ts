// Small rooms full of points, such as bathrooms, are drawn once more at a larger scale where the sheet has room
// for it. On the flat's plan they then keep only their symbols and say where to look.
//
//   ┌────┬──────┐   Помещение 2 (М 1:40)
//   │ ⌕  │      │      ┌──────────┐
//   ├────┘      │      │ ⊥  ⊥   ⊥ │ 300
//   │           │      │    2     │
//   └───────────┘      └──────────┘

import type { DoorLink } from '../../room/door-links.ts'
import type { ResolvedElement } from '../../room/elements.ts'
import type { SheetBox } from '../base/boxes.ts'
import type { Sheet } from '../base/sheet.ts'
import { type BlockRoom, blockOf, type PlanBlock } from './block.ts'
import { type BlockPlaces, placeAtScale } from './block-places.ts'
import { drawContext, type PlanTheme, type RoomMark } from './theme.ts'

/** Scales that make a room large enough to be worth it, as shares of the plan's. */
const ENLARGED = { scales: [20, 25, 40, 50], share: 0.7 }
/** A room is crowded when each text or size has less of its floor, in mm² on the sheet. */
const ENOUGH_MM2 = 90
const LEAST_TEXTS = 4

export interface EnlargedPlaces {
  places: BlockPlaces
  /** The scales of the rooms that are drawn once more. */
  scales: ReadonlyMap<BlockRoom, number>
}

/** The same places, with as many crowded rooms beside them as cost the plan no scale. */
export function withCrowdedRooms(
  { scale, slots }: BlockPlaces,
  area: SheetBox,
  theme: PlanTheme | null,
): EnlargedPlaces {
  const blocks = slots.map(({ block }) => block)
  const scales = new Map<BlockRoom, number>()
  let places: BlockPlaces = { scale, slots }
  if (!theme?.mayEnlarge) return { places, scales }

  const enlarged: PlanBlock[] = []
  for (const block of blocks.filter(({ apartment }) => apartment)) {
    for (const room of crowdedRooms(block, scale, theme)) {
      for (const own of ENLARGED.scales.filter((other) => other <= ENLARGED.share * scale)) {
        const candidate = { ...alone(room, block.doors), scale: own }
        const found = placeAtScale([...blocks, ...enlarged, candidate], scale, area)
        if (!found) continue
        enlarged.push(candidate)
        scales.set(room, own)
        places = found
        break
      }
    }
  }
  return { places, scales }
}

/** The fullest first. */
function crowdedRooms(block: PlanBlock, scale: number, theme: PlanTheme): BlockRoom[] {
  const context = drawContext(block, { scale, x: 0, y: 0 })
  const shares = block.rooms.flatMap((room) => {
    const items = theme.items(room, context)
    const texts = items.filter(({ lines, bindU }) => lines.length > 0 || bindU !== null).length
    const share = room.solved.area / scale ** 2 / texts
    return texts >= LEAST_TEXTS && share < ENOUGH_MM2 ? [{ room, share }] : []
  })
  return shares.sort((a, b) => a.share - b.share).map(({ room }) => room)
}

/** The room as it lies on the flat's plan, with the doors that were measured from next door. */
function alone(room: BlockRoom, doors: readonly DoorLink[]): PlanBlock {
  const doorways = doors.flatMap(({ roomIds, wallIds, offsets, elementIds, width }) => {
    const side = roomIds.indexOf(room.room.id)
    const index = room.placed.walls.findIndex(({ wallId }) => wallId === wallIds[side])
    const wall = room.solved.walls[room.placed.walls[index]?.index ?? -1]
    const isKnown = room.elements.some(({ element }) => elementIds.includes(element.id))
    if (!wall || isKnown) return []

    const offset = offsets[side]! - width / 2
    const element = { id: elementIds[0], type: 'opening', wallId: wall.wallId, offset } as const
    return [
      { element, wall, offset, width, height: 0, elevation: 0, depth: 0, assumed: [] },
    ] satisfies ResolvedElement[]
  })
  return blockOf([{ ...room, elements: [...room.elements, ...doorways] }], false)
}

/** Leaves to the enlarged rooms what they say. */
export function withoutEnlarged(theme: PlanTheme, scales: EnlargedPlaces['scales']): PlanTheme {
  if (scales.size === 0) return theme
  const { items, chains, marks } = theme
  return {
    ...theme,
    items: (room, context) => {
      const own = items(room, context)
      if (!scales.has(room)) return own
      return own.map(({ stackLine: _, ...item }) => ({ ...item, lines: [], bindU: null }))
    },
    chains: (room, context) => (scales.has(room) ? [] : (chains?.(room, context) ?? [])),
    marks: (room, context) => {
      const scale = scales.get(room)
      const own = marks?.(room, context) ?? []
      return scale === undefined ? own : [...own, lookThere(room, scale)]
    },
  }
}

/** A magnifying glass. */
function lookThere({ id }: BlockRoom, scale: number): RoomMark {
  return {
    id: `${id}:enlarged`,
    text: `см. М 1:${scale}`,
    draw: (sheet: Sheet, x: number, y: number) => {
      sheet.circle(x, y - 0.3, 0.9, { fill: 'none' })
      sheet.line(x + 0.65, y + 0.35, x + 1.4, y + 1.1, { w: 0.3 })
    },
  }
}

/** Of the rooms with these numbers. */
export function enlargedNote(numbers: readonly number[]): string[] {
  const [first, ...others] = [...numbers].sort((a, b) => a - b)
  if (first === undefined) return []
  if (others.length === 0) {
    return [`Помещение ${first} показано ещё раз, крупнее: высоты и размеры его точек — там.`]
  }
  const all = [first, ...others].join(', ')
  return [`Помещения ${all} показаны ещё раз, крупнее: высоты и размеры их точек — там.`]
}

export function captionOf({ rooms }: PlanBlock, scale: number): string {
  return `Помещение ${rooms[0]!.number} (М 1:${scale})`
}
