// What the two drawings that a finger works on have in common: how far a touch reaches, when it
// becomes a drag, and the texts under a dragged point. Reaches are screen pixels at every zoom.

import type { WallPlacement } from '@crew/domain/drawing/dragging/placing'
import type { Snap } from '@crew/domain/drawing/dragging/snap-guides'
import type { WallElement } from '@crew/domain/records/room'
import { distance, type Vec2 } from '@crew/domain/room/geometry'
import { formatMm } from '../ui/lengths'

/** Things within this distance of the finger are touched. */
export const HIT_PX = 22
/** Guides within this distance draw a dragged point to them. */
export const SNAP_PX = 10
/** A finger that went farther than this drags; until then it taps. */
const DRAG_START_PX = 6
/** A point held this long, without a drag, starts the selection of several. */
export const LONG_PRESS_MS = 450

/** Whether a finger that moved by this much has left the place where it went down. */
export function isDrag({ x, y }: Vec2): boolean {
  return Math.hypot(x, y) > DRAG_START_PX
}

/** Whether a finger that held nothing taps where it went down. A swipe across a thing is no tap on it. */
export function isTap({ startPx, px }: { startPx: Vec2; px: Vec2 }): boolean {
  return distance(startPx, px) <= HIT_PX
}

/** Where a touch is in the view that received it. */
export function localPoint(touch: { locationX: number; locationY: number }): Vec2 {
  return { x: touch.locationX, y: touch.locationY }
}

/** How far down the touched view is in sight, from its upper edge, in a window of this height. */
export function heightInSight(
  touch: { locationY: number; pageY: number },
  windowHeight: number,
): number {
  return touch.locationY + windowHeight - touch.pageY
}

/** The first line under a point held on a wall's elevation. */
export function dragLabel(
  { type }: Pick<WallElement, 'type'>,
  { offset, elevation, width }: Pick<WallPlacement, 'offset' | 'elevation' | 'width'>,
): string {
  return [
    planDragLabel(offset),
    ...(type === 'led' && width !== undefined ? [`длина ${formatMm(width)}`] : []),
    `${type === 'plumbing' ? 'высота выводов' : 'высота'} ${formatMm(elevation)}`,
  ].join(' · ')
}

export function planDragLabel(offset: number): string {
  return `от угла ${formatMm(offset)}`
}

/** The second line: which guides hold the point, along the wall and in height. */
export function snapsText(snaps: readonly Snap[]): string {
  return snaps.map(({ axis, label }) => `${axis === 'u' ? '↔' : '↕'} ${label}`).join(' · ')
}
