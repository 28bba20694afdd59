/*
 * Runs the browser's `shareText` over a stubbed `navigator`, one table row for each way that
 * sharing can go. The clipboard stub records its calls, since only the "copied" rows may write to
 * it.
 */
import { afterEach, expect, it, vi } from 'vitest'
import { shareText } from './share'

/**
 * Returns a function, so the rejected promise is made only when the code under test calls `share`.
 */
const failWith = (name: string) => () => Promise.reject(new DOMException('', name))

afterEach(() => vi.unstubAllGlobals())

it.each([
  ['shared', 'shares the text', () => Promise.resolve()],
  ['dismissed', 'takes a closed share sheet for no failure', failWith('AbortError')],
  ['copied', 'copies what the browser refuses to share', failWith('NotAllowedError')],
  ['copied', 'copies where the browser shares nothing', undefined],
])('%s: %s', async (outcome, _, share) => {
  const writeText = vi.fn(async () => {})
  vi.stubGlobal('navigator', { share, clipboard: { writeText } })
  expect(await shareText('Купить: клей')).toBe(outcome)
  expect(writeText.mock.calls).toEqual(outcome === 'copied' ? [['Купить: клей']] : [])
})
