/*
 * Checks that `projectLock` gives a lock only for an archived project that is not the sample.
 */
import { expect, it } from 'vitest'
import { projectLock } from './archive.ts'

it('locks archived projects, but never the sample', () => {
  expect(projectLock({ id: 'a', archived: true })).toBe('archived')
  expect(projectLock({ id: 'a', archived: true, sample: true })).toBeNull()
  expect(projectLock({ id: 'a' })).toBeNull()
})
