import { createEvent, fireEvent, render, screen } from '@testing-library/react'
import { useRef } from 'react'
import { View } from 'react-native'
import { afterEach, beforeEach, describe, expect, it, vi } from 'vitest'
import { useCanvasTouches } from './canvas-touches'
import { REST_MS } from './grip'

// The listeners of React Native's touches belong to the page, which an earlier test file may have had.
beforeEach(() => void Reflect.deleteProperty(window, '__reactResponderSystemActive'))
beforeEach(() => void vi.useFakeTimers())
afterEach(() => void vi.useRealTimers())

function Canvas({ seen }: { seen: string[] }) {
  const view = useRef<View>(null)
  const { panHandlers } = useCanvasTouches(view, {
    holds: () => seen.includes('hold'),
    onTouch: ({ kind }) => void seen.push(kind),
  })
  return <View ref={view} accessibilityLabel="canvas" {...panHandlers} />
}

function openCanvas() {
  const seen: string[] = []
  render(<Canvas seen={seen} />)
  const canvas = screen.getByLabelText('canvas')
  /** Gives whether the browser may scroll with it. */
  const send = (kind: 'touchStart' | 'touchMove', y: number, cancelable = true) => {
    const touch = { identifier: 0, target: canvas, pageX: 0, pageY: y, clientX: 0, clientY: y }
    const touches = [touch]
    const event = createEvent[kind](canvas, { touches, changedTouches: touches, cancelable })
    return fireEvent(canvas, event)
  }
  return { seen, send }
}

describe('a finger on a canvas in a browser', () => {
  it('keeps the page from scrolling once it has rested', () => {
    const { seen, send } = openCanvas()
    send('touchStart', 0)
    vi.advanceTimersByTime(REST_MS)
    expect(send('touchMove', 30)).toBe(false)
    expect(seen).toEqual(['touch', 'hold', 'move'])
  })

  it.each([
    ['moves at once', 16, true],
    ['has stopped the gliding page, which goes on with it', REST_MS, false],
  ])('holds nothing when it %s', (_, restMs, cancelable) => {
    const { seen, send } = openCanvas()
    send('touchStart', 0, cancelable)
    vi.advanceTimersByTime(restMs)
    expect(send('touchMove', 30, cancelable)).toBe(true)
    vi.runAllTimers()
    expect(seen).toEqual(['touch', 'move'])
  })
})
