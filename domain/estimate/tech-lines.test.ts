import { describe, expect, it } from 'vitest'
import { perPiece } from './tech-lines.ts'

describe('perPiece', () => {
  it.each([
    [1, 4.5, 0.2222],
    [2, 3, 0.6666],
    [4, 2, 2],
    [57, 100, 0.57],
    [1, 0, 0],
  ])('%d pieces over %d units are %d each', (pieces, units, each) => {
    expect(perPiece(pieces, units)).toBe(each)
  })
})
