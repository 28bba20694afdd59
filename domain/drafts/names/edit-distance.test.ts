import { describe, expect, it } from 'vitest'
import { editDistance } from './edit-distance.ts'

/** The whole table, without a band. */
function plainDistance(a: string, b: string): number {
  if (!a || !b) return a.length + b.length
  return Math.min(
    plainDistance(a.slice(1), b) + 1,
    plainDistance(a, b.slice(1)) + 1,
    plainDistance(a.slice(1), b.slice(1)) + (a[0] === b[0] ? 0 : 1),
  )
}

describe('editDistance', () => {
  it('agrees with the whole table within its limit, and says "more" beyond', () => {
    const words = ['', 'пол', 'полы', 'плот', 'стена', 'стн', 'ласт', 'тесна']
    for (const a of words) {
      for (const b of words) {
        const distance = plainDistance(a, b)
        expect(editDistance(a, b)).toBe(distance)
        for (const max of [0, 1, 2, 3]) {
          expect(editDistance(a, b, max)).toBe(Math.min(distance, max + 1))
        }
      }
    }
  })

  it('counts letters, not halves of them', () => {
    expect(editDistance('😀', '😁')).toBe(1)
  })
})
