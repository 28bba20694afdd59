// Plays one recording at a time. The latest press always wins, also over a recording that is still
// being fetched or opened.

import type { AudioSource } from '../platform/audio-player'

/** Starts a recording; gives what stops it. */
type Play = (source: AudioSource, onEnd: () => void) => Promise<() => void>

export interface PlaybackState {
  playingId: string | null
  error: string | null
}

export class Playback {
  readonly #play: Play
  readonly #onChange: (state: PlaybackState) => void
  #state: PlaybackState = { playingId: null, error: null }
  #stopSound: (() => void) | null = null
  /** Grows with every press: what an older one still brings is dropped. */
  #press = 0

  constructor(play: Play, onChange: (state: PlaybackState) => void) {
    this.#play = play
    this.#onChange = onChange
  }

  /** Plays a recording, or stops it when it is the one that plays. */
  async toggle(id: string, getSource: () => Promise<AudioSource | null>): Promise<void> {
    const wasPlaying = this.#state.playingId === id
    this.stop()
    if (wasPlaying) return

    const press = this.#press
    this.#change({ playingId: id, error: null })
    try {
      const source = await getSource()
      if (press !== this.#press) return
      if (!source) {
        this.#fail('Запись не найдена.')
        return
      }
      const stopSound = await this.#play(source, () => {
        if (press === this.#press) this.stop()
      })
      if (press === this.#press) this.#stopSound = stopSound
      else stopSound()
    } catch {
      if (press === this.#press) this.#fail('Не получилось проиграть запись.')
    }
  }

  stop(): void {
    this.#press += 1
    this.#stopSound?.()
    this.#stopSound = null
    this.#change({ ...this.#state, playingId: null })
  }

  #fail(error: string): void {
    this.stop()
    this.#change({ playingId: null, error })
  }

  #change(state: PlaybackState): void {
    this.#state = state
    this.#onChange(state)
  }
}
