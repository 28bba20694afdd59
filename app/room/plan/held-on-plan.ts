// How the plan shows the point or light in a finger.

import { ceilingLightSymbol } from '@crew/domain/drawing/ceiling-symbols'
import type { CeilingLight } from '@crew/domain/records/room'
import { ceilingLightPoint, ceilingLights, trackEndPoint } from '@crew/domain/room/ceiling'
import { scale as scaled, sub, wallPoint } from '@crew/domain/room/geometry'
import type { SolvedRoom } from '@crew/domain/room/solver'
import { planDragLabel, snapsText } from '../../drawing/drag'
import type { Held } from '../../drawing/held'
import { toDrawing } from '../../drawing/hit-test'
import { CEILING_SYMBOL_SCALE, isPartOf, paintedSolid } from '../../drawing/paint'
import { ceilingDragLabel, ceilingSnapsText } from './ceiling-texts'
import type { HeldLight, HeldPoint, PlanScene, PlanTouch } from './plan-gesture'

/** Null while the finger holds nothing. */
export function heldOnPlan(scene: PlanScene, touch: PlanTouch | null): Held | null {
  if (!touch?.held) return null
  return touch.held.kind === 'light'
    ? heldLight(scene, touch, touch.held)
    : heldPoint(scene, touch, touch.held)
}

function heldLight(
  { room, solved, drawing, textSize, scale }: PlanScene,
  { startPx, px }: PlanTouch,
  held: HeldLight,
): Held | null {
  const light = held.result?.light ?? ceilingLights(room).find(({ id }) => id === held.id)
  if (!light) return null

  const at = held.result?.at ?? sub(toDrawing(drawing.viewBox, scale, startPx), held.grab)
  const snaps = held.result?.snaps ?? []
  const { x, y, width, height } = drawing.viewBox
  const keepsX = snaps.includes('center-x') || snaps.includes('axis-x')
  const keepsY = snaps.includes('center-y') || snaps.includes('axis-y')
  return {
    id: light.id,
    at,
    px,
    label: ceilingDragLabel(solved, light, held.mode),
    snaps: ceilingSnapsText(snaps),
    guides: [keepsX ? { x: at.x, y: 0 } : null, keepsY ? { x: 0, y: at.y } : null],
    // Across the whole plan.
    guideLines: () => [
      [
        { x: 0, y },
        { x: 0, y: y + height },
      ],
      [
        { x, y: 0 },
        { x: x + width, y: 0 },
      ],
    ],
    lookKey: trackKey(solved, light),
    look: () => ({
      shapes: ceilingLightSymbol(light, solved, textSize, CEILING_SYMBOL_SCALE).map(paintedSolid),
      origin: at,
    }),
  }
}

/** Changes when a track turns or stretches. Every other light only moves. */
function trackKey(solved: SolvedRoom, light: CeilingLight): string {
  const start = ceilingLightPoint(solved, light)
  const end = trackEndPoint(solved, light)
  return start && end ? `${Math.round(end.x - start.x)} ${Math.round(end.y - start.y)}` : ''
}

function heldPoint(
  { room, solved, drawing }: PlanScene,
  { px }: PlanTouch,
  { id, from, result }: HeldPoint,
): Held | null {
  const element = room.elements?.find((other) => other.id === id)
  const wall = solved.walls.find(({ wallId }) => wallId === element?.wallId)
  if (!wall) return null

  const offset = result?.offset ?? from
  const snaps = result?.snaps ?? []
  const guide = snaps[0]
  return {
    id,
    at: wallPoint(wall, offset),
    px,
    label: planDragLabel(offset),
    snaps: snapsText(snaps),
    guides: [guide ? wallPoint(wall, guide.at) : null],
    guideLines: () => {
      const reach = 0.15 * drawing.viewBox.width
      return [[scaled(wall.normal, -0.2 * reach), scaled(wall.normal, reach)]]
    },
    lookKey: id,
    look: () => ({
      shapes: drawing.items.filter((shape) => isPartOf(shape, id)).map(paintedSolid),
      origin: wallPoint(wall, from),
    }),
  }
}
