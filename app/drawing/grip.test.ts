/*
 * Drives a `Grip` on a fake clock and counts the calls of its hold callback. The cases share one
 * mock, which `touch` clears before it puts a finger down on a new grip.
 */
import { afterEach, beforeEach, describe, expect, it, vi } from 'vitest'
import { Grip, REST_MS } from './grip'

beforeEach(() => void vi.useFakeTimers())
afterEach(() => void vi.useRealTimers())

describe('a finger on a drawing', () => {
  const held = vi.fn()
  const touch = () => {
    held.mockReset()
    const grip = new Grip(held)
    grip.touch()
    return grip
  }

  it('takes hold once it has rested, though it trembles', () => {
    const grip = touch()
    // This is exactly 5 px from the start, short of the 6 px a drag must pass, so the timer runs
    // on.
    grip.move({ x: 3, y: -4 }, false)
    vi.advanceTimersByTime(REST_MS - 1)
    expect(held).not.toHaveBeenCalled()
    vi.advanceTimersByTime(1)
    grip.move({ x: 40, y: 0 }, false)
    vi.runAllTimers()
    expect(held).toHaveBeenCalledOnce()
  })

  it('holds nothing when it moves at once, also if it rests on its way', () => {
    const grip = touch()
    grip.move({ x: 0, y: 7 }, false)
    // Back within 6 px, but the move to 7 px has already cleared the timer.
    grip.move({ x: 0, y: 5 }, false)
    vi.runAllTimers()
    expect(held).not.toHaveBeenCalled()
  })

  it('holds nothing after it has lifted', () => {
    touch().end()
    vi.runAllTimers()
    expect(held).not.toHaveBeenCalled()
  })

  it('takes hold at its first move when it is a mouse', () => {
    const grip = touch()
    grip.move({ x: 2, y: 0 }, true)
    expect(held).not.toHaveBeenCalled()
    grip.move({ x: 7, y: 0 }, true)
    grip.move({ x: 9, y: 0 }, true)
    expect(held).toHaveBeenCalledOnce()
  })
})
