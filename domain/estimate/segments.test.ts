import { expect, it } from 'vitest'
import { maxSegment, segmentRank } from './segments.ts'

it('ranks quality classes by their order', () => {
  expect(maxSegment(['standard', 'elite', 'comfort'])).toBe('elite')
  expect(maxSegment([])).toBeNull()
  expect(segmentRank('luxury')).toBe(-1)
})
