/*
 * Pairs failures with the verdict of `isNoiseError`. Near misses stand beside the matches: "Script
 * error" must be the whole message, and a lost-network text counts only under the name
 * `TypeError`. A failure without any fields counts as real.
 */
import { expect, it } from 'vitest'
import { isNoiseError } from './noise.ts'

it.each([
  [{ message: 'ResizeObserver loop limit exceeded' }, true],
  [{ message: ' Script error. ' }, true],
  [{ message: 'Script error in room.js' }, false],
  [{ name: 'AbortError', message: 'x' }, true],
  [{ message: 'x', stack: 'at moz-extension://1/a.js' }, true],
  [{ name: 'TypeError', message: 'Network request failed' }, true],
  [{ name: 'Error', message: 'Network request failed' }, false],
  [{ name: 'TypeError', message: 'undefined is not a function' }, false],
  [{ name: 'ApiRequestError', message: 'x' }, true],
  [{}, false],
])('tells noise from real failures: %j', (info, noise) => {
  expect(isNoiseError(info)).toBe(noise)
})
