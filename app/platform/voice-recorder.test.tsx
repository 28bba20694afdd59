/*
 * Runs the voice recorder hook against a fake microphone and a fake `MediaRecorder`, so no device
 * or permission is needed. Opening a stream raises the shared count `listening` and stopping its
 * track lowers it, which is how the tests see that the microphone was let go of. Nothing sets the
 * count back between tests, so a microphone left open by one would be counted in the next.
 */
import { act, renderHook } from '@testing-library/react'
import { afterEach, beforeEach, expect, it, vi } from 'vitest'
import { useVoiceRecorder } from './voice-recorder'

/** Tracks of the microphone that nobody has stopped yet. */
let listening = 0

class FakeMediaRecorder extends EventTarget {
  state = 'inactive'
  mimeType = 'audio/webm;codecs=opus'
  ondataavailable = (_: { data: Blob }) => {}
  onstop = () => {}

  start() {
    this.state = 'recording'
  }

  /**
   * The sound comes before `onstop`, the order a browser keeps, so the listener has its data when
   * it is told of the end.
   */
  stop() {
    this.state = 'inactive'
    this.ondataavailable({ data: new Blob(['sound']) })
    this.onstop()
  }
}

const getUserMedia = vi.fn()

beforeEach(() => {
  getUserMedia.mockImplementation(async () => {
    listening += 1
    return { getTracks: () => [{ stop: () => (listening -= 1) }] }
  })
  vi.stubGlobal('MediaRecorder', FakeMediaRecorder)
  // `configurable` lets `afterEach` delete the property again.
  Object.defineProperty(navigator, 'mediaDevices', { value: { getUserMedia }, configurable: true })
})
afterEach(() => {
  vi.unstubAllGlobals()
  Reflect.deleteProperty(navigator, 'mediaDevices')
})

it('gives the recording with the type that the browser wrote', async () => {
  const { result } = renderHook(() => useVoiceRecorder(() => {}))
  expect(await act(() => result.current.start())).toBeNull()
  expect(result.current.recording).toBe(true)

  const recording = await act(() => result.current.stop())
  expect(recording).toMatchObject({ mimeType: 'audio/webm', durationMs: expect.any(Number) })
  expect(await recording!.file!.text()).toBe('sound')
  expect([result.current.recording, listening]).toEqual([false, 0])
  // The first stop took the recording away, so a second finds none.
  expect(await act(() => result.current.stop())).toBeNull()
})

it('lets go of the microphone when it is cancelled before it was open', async () => {
  const { result } = renderHook(() => useVoiceRecorder(() => {}))
  // Both are called in one tick: `cancel` takes over the recording while its microphone is still
  // being opened.
  await act(() => Promise.all([result.current.start(), result.current.cancel()]))
  expect([result.current.recording, listening]).toEqual([false, 0])
})

it('lets go of the microphone when its screen goes away', async () => {
  const { result, unmount } = renderHook(() => useVoiceRecorder(() => {}))
  await act(() => result.current.start())
  unmount()
  // Unmounting can't wait for the asynchronous cancel, so the test does.
  await vi.waitFor(() => expect(listening).toBe(0))
})

it('says why it can not record, and can be started again', async () => {
  const { result } = renderHook(() => useVoiceRecorder(() => {}))
  getUserMedia.mockRejectedValueOnce(new DOMException('', 'NotFoundError'))
  expect(await act(() => result.current.start())).toBe('no-device')
  expect(result.current.recording).toBe(false)
  expect(await act(() => result.current.start())).toBeNull()
})
