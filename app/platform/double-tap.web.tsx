// A browser sends a click after each tap. The mouse is as quick as it likes, but for double clicks.

import { type ReactNode, useLayoutEffect } from 'react'

const DOUBLE_TAP_MS = 300

let openedAtMs = Number.NEGATIVE_INFINITY

window.addEventListener(
  'click',
  (event) => {
    const isSecond = (event as PointerEvent).pointerType === 'touch' || event.detail > 1
    if (!isSecond || event.timeStamp - openedAtMs > DOUBLE_TAP_MS) return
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
