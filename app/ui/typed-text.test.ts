import { afterEach, beforeEach, describe, expect, it, vi } from 'vitest'
import { type StoreMoment, type TextReading, TypedText } from './typed-text'

/** Reads digits; "-" says nothing, all else is red. */
function read(text: string): TextReading<number> {
  if (text === '-') return { kind: 'nothing' }
  return /^\d+$/.test(text)
    ? { kind: 'value', value: Number(text) }
    : { kind: 'wrong', error: 'no number' }
}

describe('a typed text', () => {
  beforeEach(() => void vi.useFakeTimers())
  afterEach(() => void vi.useRealTimers())

  /** A box over a store that takes all that it is given, with the value 52 at first. */
  function open(moment: StoreMoment = 'pause') {
    const stored = [52]
    const steps: string[] = []
    const box = new TypedText(52)
    const put = (value: number) => {
      stored.push(value)
      return box.follow(value)
    }
    box.read = read
    box.store = (value, step) => {
      steps.push(step)
      put(value)
    }
    const type = (...texts: string[]) => {
      for (const text of texts) box.type(text, moment)
    }
    return { box, stored, steps, type, putElsewhere: put }
  }
  const pause = () => void vi.advanceTimersByTime(600)

  it.each<[StoreMoment, number[]]>([
    ['key', [52, 5, 54]],
    ['pause', [52, 54]],
    ['leaving', [52, 54]],
  ])('is stored at the moment that its box wants: %s', (moment, stored) => {
    const { box, stored: all, type } = open(moment)
    type('5', '54')
    if (moment === 'pause') pause()
    if (moment === 'leaving') {
      pause()
      expect(all).toEqual([52])
    }
    box.leave()
    expect(all).toEqual(stored)
  })

  it('takes back what it has stored as soon as it turns red, and stays', () => {
    const { box, stored, steps, type } = open()
    for (const text of ['5', '53']) {
      type(text)
      pause()
    }
    type('53,')
    expect(stored).toEqual([52, 5, 53, 52])
    expect(steps).toEqual(['first', 'again', 'back'])
    expect(box.leave()).toBe(false)
    pause()
    type('54')
    expect(box.leave()).toBe(true)
    expect(stored).toEqual([52, 5, 53, 52, 54])
  })

  it('that says nothing leaves what is stored', () => {
    const { box, stored, type } = open()
    type('5')
    pause()
    type('-')
    expect(box.leave()).toBe(true)
    expect(stored).toEqual([52, 5, 52])
  })

  it.each<[string, string, boolean]>([
    ['gives way when it has been stored', '60', true],
    ['that says nothing gives way', '-', true],
    ['stays while it waits', '61', false],
    ['stays while it is red', 'x', false],
  ])('%s and a value comes from elsewhere', (_, text, givesWay) => {
    const { box, stored, type, putElsewhere } = open()
    type('60')
    pause()
    type(text)
    expect(putElsewhere(70)).toBe(givesWay)
    box.leave()
    expect(stored.at(-1)).toBe(text === '61' ? 61 : 70)
  })

  it('that turned red after a value came from elsewhere leaves that one', () => {
    const { box, stored, type, putElsewhere } = open()
    type('6')
    putElsewhere(70)
    type('x')
    box.leave()
    expect(stored).toEqual([52, 70])
  })
})
