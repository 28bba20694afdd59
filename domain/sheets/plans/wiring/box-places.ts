// Where the junction boxes of a block stand on its sheet: off their walls, as near to their places as
// symbols, lights and each other let them. On the wall they hang over switches and a hand apart.

import { type JunctionBox, PANEL_NODE, type Wiring } from '../../../design/wiring/wiring.ts'
import { add, pointInPolygon, scale, type Vec2 } from '../../../room/geometry.ts'
import type { PlacedWall } from '../../../room/placement.ts'
import {
  boundsOf,
  boxAround,
  boxesOverlap,
  type SheetBox,
  type SheetPoint,
} from '../../base/boxes.ts'
import type { BlockRoom } from '../block.ts'
import { boxPoint, sheetLights } from '../ceiling-lights.ts'
import { BOX_SYMBOL, ceilingReach } from '../ceiling-symbols.ts'
import type { DrawContext } from '../theme.ts'
import { cornersOf, moved } from './vectors.ts'
import type { WallSymbols } from './wall-symbols.ts'

export interface WiringBox {
  box: JunctionBox
  at: SheetPoint
}

interface PlacedBox extends WiringBox {
  wall: PlacedWall
  /** In the block's frame. */
  planAt: Vec2
}

const AIR = 0.5
const STEP = 2 * BOX_SYMBOL + AIR

/** Steps along the wall and into the room, the nearest first. */
const PLACES: readonly SheetPoint[] = [0, 1, 2, 3]
  .flatMap((into) => [0, 1, -1, 2, -2, 3, -3, 4, -4].map((along): SheetPoint => [along, into]))
  .sort((a, b) => Math.hypot(...a) - Math.hypot(...b))

/** The panel's cables begin in front of it and need room there to spread. */
const PANEL_ROOM = 8

/** The boxes of the given groups, or of all, in the order of the wiring. */
export function boxPlaces(
  { boxes }: Pick<Wiring, 'boxes'>,
  context: DrawContext,
  groupKeys?: ReadonlySet<string>,
  symbols: WallSymbols = new Map(),
): PlacedBox[] {
  const taken = [
    ...[...symbols].map(([id, { box, wall }]) =>
      id === PANEL_NODE ? withFront(box, wall.normal) : box,
    ),
    ...lightBoxes(context),
  ]
  const placed: PlacedBox[] = []
  for (const box of boxes) {
    const room = context.block.rooms.find(({ id }) => id === box.roomId)
    if (!room || (groupKeys && !groupKeys.has(box.groupKey))) continue

    const wall = room.placed.walls.find(({ wallId }) => wallId === box.wallId)
    const usual = boxPoint(room, box, context.scale)
    if (!wall || !usual) continue

    const planAt = freePlace(usual, wall, room, context, taken)
    const at = context.S(planAt)
    placed.push({ box, wall, planAt, at })
    taken.push(boxAround(...at, BOX_SYMBOL))
  }
  return placed
}

function withFront(box: SheetBox, { x, y }: Vec2): SheetBox {
  const front = cornersOf(box).map((corner) => moved(corner, [x, y], PANEL_ROOM))
  return boundsOf([...cornersOf(box), ...front])
}

function lightBoxes({ block, S }: DrawContext): SheetBox[] {
  return block.rooms.flatMap((room) =>
    sheetLights(room).map(({ light, at }) => boxAround(...S(at), ceilingReach(light.kind))),
  )
}

/** The usual place where nothing nearer is free. */
function freePlace(
  usual: Vec2,
  wall: PlacedWall,
  { placed }: BlockRoom,
  { S, scale: sheetScale }: DrawContext,
  taken: readonly SheetBox[],
): Vec2 {
  const step = STEP * sheetScale
  const places = PLACES.map(([along, into]) =>
    add(usual, add(scale(wall.dir, along * step), scale(wall.normal, into * step))),
  )
  const isFree = (place: Vec2): boolean => {
    const own = boxAround(...S(place), BOX_SYMBOL)
    return (
      pointInPolygon(place, placed.outline) && !taken.some((other) => boxesOverlap(other, own, AIR))
    )
  }
  return places.find(isFree) ?? usual
}
