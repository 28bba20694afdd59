// The browser's microphone. Browsers write the types they like: WebM mostly, MPEG-4 in Safari.

import type { RecorderError, Take } from './microphone'

export async function startTake(): Promise<Take | RecorderError> {
  if (!navigator.mediaDevices || typeof MediaRecorder === 'undefined') return 'no-device'
  let sound: MediaStream
  try {
    sound = await navigator.mediaDevices.getUserMedia({ audio: true })
  } catch (error) {
    return (error as Error).name === 'NotAllowedError' ? refusal() : 'no-device'
  }

  const recorder = new MediaRecorder(sound, { audioBitsPerSecond: 48_000 })
  const pieces: Blob[] = []
  recorder.ondataavailable = ({ data }) => pieces.push(data)
  const ended = new Promise<void>((resolve) => {
    recorder.onstop = () => resolve() // also when the microphone is pulled out
  })
  recorder.start()

  const stop = async () => {
    if (recorder.state !== 'inactive') recorder.stop()
    await ended
    for (const track of sound.getTracks()) track.stop() // puts out the browser's recording sign
  }
  return {
    async finish() {
      await stop()
      const [mimeType = ''] = recorder.mimeType.split(';')
      const file = new Blob(pieces, { type: mimeType })
      return file.size > 0 ? { uri: URL.createObjectURL(file), mimeType, file } : null
    },
    discard: stop,
  }
}

async function refusal(): Promise<RecorderError> {
  const name = 'microphone' as PermissionName // known to browsers, but not to all their types
  const state = await navigator.permissions.query({ name }).catch(() => null)
  return state?.state === 'denied' ? 'blocked' : 'not-allowed'
}
