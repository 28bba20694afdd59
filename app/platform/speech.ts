// Reads texts aloud in Russian, one after the other. One reading at a time: a new one ends the last.

import { speak as say, stop } from 'expo-speech'
import { hasRussianVoice } from './russian-voice'

/** "no-voice": the device can't read Russian, and the user should hear of it. */
type SpeechOutcome = 'ended' | 'no-voice'

let endReading = () => {}

export function canSpeak(): boolean {
  return true
}

/** `onDone` is called once: after the last text, after `stopSpeaking`, or when the speech fails. */
export function speak(texts: string[], onDone: (outcome: SpeechOutcome) => void): void {
  stopSpeaking()
  let isOver = false
  const end = (outcome: SpeechOutcome) => {
    if (isOver) return
    isOver = true
    onDone(outcome)
  }
  endReading = () => end('ended')
  if (texts.length === 0) {
    end('ended')
    return
  }

  hasRussianVoice().then(
    (hasVoice) => {
      if (isOver) return
      if (hasVoice) sayAll(texts, endReading)
      else end('no-voice')
    },
    () => end('no-voice'),
  )
}

export function stopSpeaking(): void {
  stop().catch(() => {}) // a device without speech has nothing to stop
  endReading()
}

function sayAll(texts: string[], onEnd: () => void): void {
  texts.forEach((text, i) => {
    const isLast = i === texts.length - 1
    say(text, {
      language: 'ru-RU',
      rate: 0.95,
      ...(isLast && { onDone: onEnd, onStopped: onEnd, onError: onEnd }),
    })
  })
}
