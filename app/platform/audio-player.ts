// Plays one recording from the phone or from the service.

import { createAudioPlayer, setAudioModeAsync } from 'expo-audio'

export interface AudioSource {
  uri: string
  /** What the service wants to see before it gives the file. */
  headers?: Record<string, string>
}

/**
 * Resolves, once it plays, with what stops it; rejects when it can't be played. `onEnd` is called
 * when it ends by itself.
 */
export async function playAudio(source: AudioSource, onEnd: () => void): Promise<() => void> {
  await setAudioModeAsync({ playsInSilentMode: true, allowsRecording: false })
  const player = createAudioPlayer(source)
  let state: 'loading' | 'playing' | 'over' = 'loading'

  return new Promise((resolve, reject) => {
    const stop = () => {
      if (state === 'over') return
      state = 'over'
      updates.remove()
      player.pause()
      player.remove()
    }
    const updates = player.addListener('playbackStatusUpdate', (status) => {
      if (status.error && state === 'loading') {
        stop()
        reject(new Error(status.error))
      } else if (status.error || status.didJustFinish) {
        stop()
        onEnd()
      } else if (status.isLoaded && state === 'loading') {
        state = 'playing'
        player.play()
        resolve(stop)
      }
    })
  })
}
