// The numbers of walls on a key plan: a bubble outside each wall, and an arrow to it inside the room.
//
//      (2)
//     ▨▨▨▨▨  wall 2
//       ▲
//       │

import type { SheetPoint } from '../../base/boxes.ts'
import { INK, LW, PAPER } from '../../base/inks.ts'
import type { Sheet } from '../../base/sheet.ts'
import { PLAN_WALL_MM } from '../block.ts'
import { type DrawContext, wallMap } from '../theme.ts'

const BUBBLE_RADIUS = 2.4
/** From the wall's outer face to the bubble's middle. */
const BUBBLE_DISTANCE = 4.5
const NUMBER_H = 2.2

/** Distances from the wall's inner face, and half the width of the head. */
const ARROW = { start: 7, head: 3.6, tip: 2.2, half: 0.8 }

export function drawWallMarkers(sheet: Sheet, context: DrawContext): void {
  for (const wall of context.block.rooms.flatMap(({ placed }) => placed.walls)) {
    const { scale } = context
    const onWall = wallMap(context, wall)
    const at = (along: number, into: number): SheetPoint =>
      onWall(wall.length / 2 + along * scale, into * scale)

    const [x, y] = at(0, -PLAN_WALL_MM / scale - BUBBLE_DISTANCE)
    sheet.circle(x, y, BUBBLE_RADIUS, { fill: PAPER })
    sheet.text(x, y + NUMBER_H / 2, String(wall.index + 1), { h: NUMBER_H, anchor: 'middle' })

    const { start, head, tip, half } = ARROW
    sheet.line(...at(0, start), ...at(0, tip))
    const arrow = [at(0, tip), at(half, head), at(-half, head)]
    sheet.polyline(arrow, { w: LW.thin, fill: INK.black, close: true })
  }
}
