// Plays one recording in a browser, which sends no headers for a sound: such a file is fetched first.

import type { AudioSource } from './audio-player'

export async function playAudio(
  { uri, headers }: AudioSource,
  onEnd: () => void,
): Promise<() => void> {
  const address = headers ? await fetchFile(uri, headers) : uri
  const sound = new Audio(address)
  const stop = () => {
    sound.onended = null
    sound.onerror = null
    sound.pause()
    if (headers) URL.revokeObjectURL(address)
  }
  const end = () => {
    stop()
    onEnd()
  }

  try {
    await sound.play()
  } catch (error) {
    stop()
    throw error
  }
  sound.onended = end
  sound.onerror = end
  if (sound.ended) end()
  return stop
}

async function fetchFile(uri: string, headers: Record<string, string>): Promise<string> {
  const answer = await fetch(uri, { headers })
  if (!answer.ok) throw new Error(`HTTP ${answer.status}`)
  return URL.createObjectURL(await answer.blob())
}
