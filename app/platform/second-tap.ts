// What makes two taps one double tap.

import type { Vec2 } from '@crew/domain/room/geometry'

/** Android's own limit. */
export const DOUBLE_TAP_MS = 300
const THUMB_PX = 48

export function isSamePlace(a: Vec2, b: Vec2): boolean {
  return Math.hypot(a.x - b.x, a.y - b.y) < THUMB_PX
}
