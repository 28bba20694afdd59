import * as v from 'valibot'
import { expect, it } from 'vitest'
import { VoiceUploadQuery } from './voice.ts'

const ID = '0194f1a2-7c3b-7def-8a11-223344556677'
const QUERY = { projectId: ID, durationMs: '190000', recordedAt: '2027-01-01T10:00:00+06:00' }

it('reads the length of a recording from its text', () => {
  expect(v.parse(VoiceUploadQuery, QUERY).durationMs).toBe(190_000)
})

it.each([
  { durationMs: '190001' },
  { durationMs: '-1' },
  { durationMs: '1.5' },
  { durationMs: '' },
  { wallId: '' },
  { wallId: 'x'.repeat(101) },
  { roomId: 'kitchen' },
])('refuses %j', (fields) => {
  expect(v.is(VoiceUploadQuery, { ...QUERY, ...fields })).toBe(false)
})
