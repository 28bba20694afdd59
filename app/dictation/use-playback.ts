// The playback of a list of recordings; leaving the list ends it.

import { useEffect, useState } from 'react'
import { type AudioSource, playAudio } from '../platform/audio-player'
import { Playback, type PlaybackState } from './playback'

export interface AudioPlayback extends PlaybackState {
  toggle: (id: string, getSource: () => Promise<AudioSource | null>) => void
}

export function useAudioPlayback(): AudioPlayback {
  const [state, setState] = useState<PlaybackState>({ playingId: null, error: null })
  const [playback] = useState(() => new Playback(playAudio, setState))
  useEffect(() => () => playback.stop(), [playback])

  return { ...state, toggle: (id, getSource) => void playback.toggle(id, getSource) }
}
