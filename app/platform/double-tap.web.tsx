// A browser sends a click after each tap. The mouse is as quick as it likes, but for double clicks.

import type { Vec2 } from '@crew/domain/room/geometry'
import { type ReactNode, useLayoutEffect } from 'react'
import { DOUBLE_TAP_MS, isSamePlace } from './second-tap'

let openedAtMs = Number.NEGATIVE_INFINITY
let lastTap: Vec2 | null = null

window.addEventListener(
  'click',
  (event) => {
    const before = lastTap
    lastTap = { x: event.clientX, y: event.clientY }
    const mayBeSecond = (event as PointerEvent).pointerType === 'touch' || event.detail > 1
    const isNew = event.timeStamp - openedAtMs < DOUBLE_TAP_MS
    if (!mayBeSecond || !isNew || !before || !isSamePlace(before, lastTap)) return
    event.stopImmediatePropagation()
    event.preventDefault()
  },
  { capture: true },
)

export function AfterDoubleTap({ isOpen, children }: { isOpen: boolean; children: ReactNode }) {
  // Before it shows: a slow phone runs other effects when the user may have read the screen already.
  useLayoutEffect(() => {
    if (isOpen) openedAtMs = performance.now()
  }, [isOpen])

  return children
}
