/*
 * Covers how failures of the AI become statuses, and when `useAiReading` asks. The first part
 * feeds errors straight to `aiErrorStatus`. The second renders the hook with a fake `ask`, changes
 * its props as a sheet would, and moves fake time forward to see how often it asks and which
 * answer it keeps.
 */
import { ApiRequestError, NetworkError } from '@crew/data/errors'
import { AuthProvider } from '@crew/data/react/auth'
import { act, renderHook } from '@testing-library/react'
import type { ReactNode } from 'react'
import { beforeEach, describe, expect, it, vi } from 'vitest'
import { startApp } from '../testing/app'
import { aiErrorStatus } from './ai-status'
import { useAiReading } from './use-ai-reading'

const refused = (status: number, code: string, message = 'Нет.') =>
  new ApiRequestError(message, { status, code })

describe('a failure of the AI', () => {
  // Only the listed fields are compared. A 404 for a project that has not arrived may be retried,
  // while other 404s turn the AI off. The last two rows show that a message gets exactly one full
  // stop, whether or not it had its own.
  it.each([
    [new NetworkError('Нет связи с сервером.'), { kind: 'offline' }],
    [new Error('?'), { retry: true, message: 'ИИ не ответил. Остался разбор правилами.' }],
    [refused(404, 'project_not_found'), { retry: true }],
    [refused(404, 'not_found'), { kind: 'off' }],
    [refused(403, 'forbidden'), { kind: 'off' }],
    [refused(429, 'too_many'), { retry: true }],
    [refused(503, 'ai_disabled'), { retry: false, message: 'Нет. Остался разбор правилами.' }],
    [refused(500, 'x', 'Сбой'), { retry: true, message: 'Сбой. Остался разбор правилами.' }],
  ])('%s', (error, status) => expect(aiErrorStatus(error)).toMatchObject(status))
})

describe('asking the AI', () => {
  const ask = vi.fn<(text: string) => Promise<string>>()
  beforeEach(async () => {
    ask.mockReset().mockImplementation(async (text) => `понял ${text}`)
    // The app is started before the timers are faked, so whatever it waits for still runs in real
    // time.
    await startApp()
    Object.assign(globalThis, { IS_REACT_ACT_ENVIRONMENT: true })
    vi.useFakeTimers()
  })

  function open(text: string) {
    const start = { active: true, needed: true, text, ask }
    const view = renderHook((props: typeof start) => useAiReading(props), {
      initialProps: start,
      wrapper: ({ children }: { children: ReactNode }) => <AuthProvider>{children}</AuthProvider>,
    })
    return {
      result: view.result,
      // Changes are laid over the starting props, not over the latest ones: a text set earlier
      // falls back to the first one unless it is passed again.
      set: (change: Partial<typeof start>) => view.rerender({ ...start, ...change }),
    }
  }
  // The async variant also lets promises settle between timers, and `act` applies the state
  // updates before the next check.
  const wait = (ms: number) => act(() => vi.advanceTimersByTimeAsync(ms))

  it('waits until the text has been still', async () => {
    const { result, set } = open('окно')
    await wait(1199)
    set({ text: 'окно два' })
    // The change started the wait of 1200 ms afresh, so 2398 ms after opening nothing has been
    // asked yet.
    await wait(1199)
    expect(ask).not.toHaveBeenCalled()
    await wait(1)
    expect(ask.mock.calls).toEqual([['окно два']])
    expect(result.current.status).toEqual({ kind: 'done', result: 'понял окно два' })
    await wait(60_000)
    expect(ask).toHaveBeenCalledTimes(1)
  })

  it('drops an answer to a text that has changed', async () => {
    let answer = (_: string) => {}
    const slow = new Promise<string>((resolve) => {
      answer = resolve
    })
    ask.mockReturnValueOnce(slow)
    const { result, set } = open('окно')
    await wait(1200)
    expect(result.current.status.kind).toBe('loading')
    set({ text: 'дверь' })
    // The status falls back at once, before the new text is asked about.
    expect(result.current.status.kind).toBe('idle')
    await wait(1200)
    // The first answer arrives after the second one and must not replace it.
    answer('поздно')
    await wait(0)
    expect(result.current.status).toEqual({ kind: 'done', result: 'понял дверь' })
  })

  it('asks again by itself when there was no connection', async () => {
    ask.mockRejectedValueOnce(new NetworkError('Сервер долго не отвечает.'))
    const { result } = open('окно')
    await wait(1200)
    expect(result.current.status.kind).toBe('offline')
    // The retry is due 15 s after the failure, with no change to the text.
    await wait(14_999)
    expect(ask).toHaveBeenCalledTimes(1)
    await wait(1)
    expect(result.current.status.kind).toBe('done')
  })

  it('gives up where there is no AI, until it is wanted anew', async () => {
    // Only the first request fails, so a second one would succeed; the count of 1 below shows that
    // the hook itself held back.
    ask.mockRejectedValueOnce(refused(403, 'forbidden'))
    const { result, set } = open('окно')
    await wait(1200)
    set({ text: 'дверь' })
    await wait(60_000)
    expect([ask.mock.calls.length, result.current.status.kind]).toEqual([1, 'off'])

    // Going inactive clears the refusal, and the next activation waits and asks as if new.
    set({ text: 'дверь', active: false })
    expect(result.current.status.kind).toBe('idle')
    set({ text: 'дверь' })
    await wait(1200)
    expect(result.current.status.kind).toBe('done')
  })
})
