/*
 * Drives `Playback` by presses against a fake player that records which sounds it was given and
 * whether each still plays. `state` holds what the change callback was told last. The cases are
 * switching and stopping, a press overtaken by a later one, and the ways a recording ends or
 * fails.
 */
import { beforeEach, describe, expect, it } from 'vitest'
import { Playback, type PlaybackState } from './playback'

describe('playing recordings', () => {
  const source = { uri: 'file:///a.m4a' }
  let state: PlaybackState
  let sounds: { uri: string; playing: boolean; end: () => void }[]
  let playback: Playback

  beforeEach(() => {
    sounds = []
    state = { playingId: null, error: null }
    playback = new Playback(
      async ({ uri }, onEnd) => {
        const sound = { uri, playing: true, end: onEnd }
        sounds.push(sound)
        return () => {
          sound.playing = false
        }
      },
      (next) => {
        state = next
      },
    )
  })

  it('plays one at a time; a second press stops', async () => {
    await playback.toggle('a', async () => source)
    await playback.toggle('b', async () => source)
    expect([state.playingId, sounds.map(({ playing }) => playing)]).toEqual(['b', [false, true]])
    await playback.toggle('b', async () => source)
    expect([state.playingId, sounds.map(({ playing }) => playing)]).toEqual([null, [false, false]])
  })

  it('follows the latest press while a recording is still being fetched', async () => {
    let arrive = (_: typeof source) => {}
    const fetched = new Promise<typeof source>((resolve) => {
      arrive = resolve
    })
    const slow = playback.toggle('a', () => fetched)
    await playback.toggle('b', async () => source)
    // The first press was number 1 and the second raised the counter to 2, so this source is
    // dropped before the player is called and 'late' never reaches `sounds`.
    arrive({ uri: 'late' })
    await slow
    expect([state.playingId, sounds.map(({ uri }) => uri)]).toEqual(['b', [source.uri]])
  })

  it('ends by itself, and says what went wrong', async () => {
    await playback.toggle('a', async () => source)
    sounds[0]!.end()
    expect(state).toEqual({ playingId: null, error: null })
    await playback.toggle('a', async () => null)
    expect(state).toEqual({ playingId: null, error: 'Запись не найдена.' })
    await playback.toggle('a', () => Promise.reject(new Error('HTTP 500')))
    expect(state).toEqual({ playingId: null, error: 'Не получилось проиграть запись.' })
    // A new press clears the error that the failed one left.
    await playback.toggle('a', async () => source)
    expect(state).toEqual({ playingId: 'a', error: null })
  })
})
