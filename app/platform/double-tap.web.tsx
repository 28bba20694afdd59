// A browser sends a click after each tap. The mouse is as quick as it likes, but for double clicks.

import { type ReactNode, useEffect } from 'react'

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
  useEffect(() => {
    if (isOpen) openedAtMs = performance.now()
  }, [isOpen])

  return children
}
