/*
 * Drives the browser's speech through a stubbed `speechSynthesis` that collects utterances instead
 * of sounding them. Nothing ends by itself: a test calls `onend` on a collected utterance to play
 * the engine's part. `speak` first looks up the voices asynchronously, so tests wait before they
 * look at what was said.
 */
import { afterEach, beforeEach, expect, it, vi } from 'vitest'
import { speak, stopSpeaking } from './speech'

interface Utterance {
  text: string
  lang: string
  onend: (event: object) => void
}

const said: Utterance[] = []
let voices: { lang: string }[]

beforeEach(() => {
  said.length = 0
  voices = [{ lang: 'en-US' }, { lang: 'ru-RU' }]
  vi.stubGlobal('SpeechSynthesisUtterance', class {})
  vi.stubGlobal('speechSynthesis', {
    // Reads the variable at each call, so a test can replace the voices before it speaks.
    getVoices: () => voices,
    speak: (utterance: Utterance) => said.push(utterance),
    cancel: () => {},
  })
})
afterEach(() => vi.unstubAllGlobals())

it('reads all texts in Russian and tells once when the last has ended', async () => {
  const onDone = vi.fn()
  speak(['Кухня', 'Нет высоты'], onDone)
  await vi.waitFor(() => expect(said).toHaveLength(2))
  expect(said.map(({ text, lang }) => [text, lang])).toEqual([
    ['Кухня', 'ru-RU'],
    ['Нет высоты', 'ru-RU'],
  ])

  said[0]!.onend({})
  expect(onDone).not.toHaveBeenCalled()
  said[1]!.onend({})
  // Stopping after the end would report "ended" a second time if the reading did not remember that
  // it is over.
  stopSpeaking()
  expect(onDone.mock.calls).toEqual([['ended']])
})

it('says when the device has no Russian voice', async () => {
  voices = [{ lang: 'en-US' }]
  const outcome = await new Promise((resolve) => speak(['Кухня'], resolve))
  expect([outcome, said.length]).toEqual(['no-voice', 0])
})

it('ends the last reading when another begins, and speaks only the new one', async () => {
  const first = vi.fn()
  speak(['Кухня'], first)
  speak(['Спальня'], () => {})
  // The first reading ends within the second `speak` call, before its voice lookup has resolved;
  // when that resolves, it finds the reading over and says nothing.
  expect(first).toHaveBeenCalledWith('ended')
  await vi.waitFor(() => expect(said.map(({ text }) => text)).toEqual(['Спальня']))
})
