// How a wall's elevation shows the point, LED strip or new kind in a finger.

import type { Snap } from '@crew/domain/drawing/dragging/snap-guides'
import { type WallSpot, wallToElevation } from '@crew/domain/drawing/dragging/wall-coordinates'
import type { Drawing, Shape } from '@crew/domain/drawing/shapes'
import type { ElementType } from '@crew/domain/records/room'
import { dragLabel, snapsText } from '../../drawing/drag'
import type { Held, HeldLook } from '../../drawing/held'
import { isPartOf, type PaintedShape, painted, paintedSolid } from '../../drawing/paint'
import { colors } from '../../ui/theme'
import { isPointTouch, type WallScene, type WallTouch } from './wall-gesture'

/**
 * Top left of the elevation. Its y grows downwards, so a height z lies at size.height - z.
 */
const CORNER = { x: 0, y: 0 }

/** The thing as the placing rules would put it now. */
interface Placed extends WallSpot {
  type: ElementType
  width?: number | undefined
  snaps: readonly Snap[]
}

/**
 * Null while the finger holds nothing, or a new kind where it does not fit.
 * `textSize` is that of the drawing, mm.
 */
export function heldOnWall(
  scene: WallScene,
  drawing: Drawing,
  textSize: number,
  touch: WallTouch | null,
): Held | null {
  const placed = placedBy(touch, scene)
  if (!touch || !placed || !touch.px) return null

  const { size } = scene
  const { type, u, z, width, snaps } = placed
  const along = snaps.find(({ axis }) => axis === 'u')
  const upward = snaps.find(({ axis }) => axis === 'z')
  // u is the strip's left end, but a finger that stretches it holds the other one: with u 400 and
  // width 1500 the held place is 1900.
  const stretchedEnd = touch.kind === 'end' ? (width ?? 0) : 0
  return {
    id: isPointTouch(touch) ? touch.id : null,
    at: wallToElevation(size, { u: u + stretchedEnd, z }),
    px: touch.px,
    label: dragLabel({ type }, { offset: u, elevation: z, width }),
    snaps: snapsText(snaps),
    guides: [
      along ? { x: along.at, y: 0 } : null,
      upward ? { x: 0, y: size.height - upward.at } : null,
    ],
    // Both lines start in CORNER, and the guides above say how far to shift them. On a wall 2700
    // high, a snap at height 300 moves the second one down to y 2400.
    guideLines: () => [
      [CORNER, { x: 0, y: size.height }],
      [CORNER, { x: size.length, y: 0 }],
    ],
    lookKey: `${touch.kind} ${width}`,
    // Position is left out of lookKey because these shapes do not depend on where the thing is
    // now; a strip's new width does change them.
    look: () => shapesInFinger(scene, drawing, textSize, touch, placed),
  }
}

/**
 * A new kind is read from its preview, since the room does not contain it yet. A point of the room
 * takes its type from there and its place from the touch.
 */
function placedBy(touch: WallTouch | null, { room }: WallScene): Placed | null {
  if (touch?.kind === 'new') {
    if (!touch.preview) return null
    const { element, snaps } = touch.preview
    const { type, offset = 0, elevation = 0, width } = element
    return { type, u: offset, z: elevation, width, snaps }
  }
  if (!isPointTouch(touch) || !touch.held) return null
  const element = room.elements?.find(({ id }) => id === touch.id)
  if (!element) return null
  const { type, width } = element
  // Held but without a result yet, the point stays where the touch found it, with its stored
  // width.
  if (!touch.result) return { type, ...touch.from, width, snaps: [] }
  const { offset, elevation, snaps } = touch.result
  return { type, u: offset, z: elevation, width: touch.result.width, snaps }
}

/**
 * The origin is the spot in the shapes' own coordinates that belongs at the held place. A moved
 * point reuses its shapes from the drawing, which still stand at touch.from; the others are drawn
 * afresh around zero.
 */
function shapesInFinger(
  { size }: WallScene,
  drawing: Drawing,
  textSize: number,
  touch: WallTouch,
  { type, width = 0 }: Placed,
): HeldLook {
  if (touch.kind === 'move') {
    const own = drawing.items.filter((shape) => isPartOf(shape, touch.id))
    return { shapes: own.map(paintedSolid), origin: wallToElevation(size, touch.from) }
  }
  const shape = type === 'led' ? stripBar(width, textSize) : newcomer(textSize)
  return { shapes: [shape], origin: { x: touch.kind === 'end' ? width : 0, y: 0 } }
}

/** An LED strip whose lower left corner stands at the origin. */
function stripBar(width: number, textSize: number): PaintedShape {
  // The bar is never thinner than 20: textSize 100 gives 30, but textSize 50 gives 20 instead of
  // 15.
  const height = Math.max(20, 0.3 * textSize)
  const bar: Shape = { kind: 'rect', role: 'led', x: 0, y: -height, width, height }
  return painted(bar)
}

/** A point that does not stand on the wall yet. */
function newcomer(textSize: number): PaintedShape {
  const dot: Shape = { kind: 'circle', role: 'socket', cx: 0, cy: 0, r: 0.7 * textSize }
  return painted(dot, { fill: colors.primaryTint, stroke: colors.primary, strokeWidth: 2 })
}
