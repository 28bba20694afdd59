// The phone's microphone: mono speech in an MPEG-4 file, small enough for a mobile network.
// Android pauses it as soon as the app leaves the screen, so the screen stays on while it records.

import {
  AudioModule,
  type AudioRecorder,
  RecordingPresets,
  requestRecordingPermissionsAsync,
  setAudioModeAsync,
} from 'expo-audio'
import { File } from 'expo-file-system'
import { activateKeepAwakeAsync, deactivateKeepAwake } from 'expo-keep-awake'
import { onBackground } from './foreground'

/** "blocked": the system will not ask the user again, only its settings help. */
export type RecorderError = 'failed' | 'not-allowed' | 'blocked' | 'no-device'

/** A recording that runs until one of the two is called. */
export interface Take {
  /** Gives the recorded file; null when there is nothing in it. */
  finish(): Promise<RecordedFile | null>
  discard(): Promise<void>
}

interface RecordedFile {
  uri: string
  mimeType: string
  /** The bytes themselves, where the platform keeps no file. */
  file?: Blob
}

const OPTIONS = {
  ...RecordingPresets.HIGH_QUALITY!, // AAC in an .m4a file
  sampleRate: 16_000,
  numberOfChannels: 1,
  bitRate: 48_000,
}

/**
 * `onPaused` is called when the microphone has stopped listening by itself. End the take then: back in
 * the app it would go on, and the gap could join two measurements.
 */
export async function startTake(onPaused: () => void): Promise<Take | RecorderError> {
  const permission = await requestRecordingPermissionsAsync().catch(() => null)
  if (!permission) return 'failed'
  if (!permission.granted) return permission.canAskAgain ? 'not-allowed' : 'blocked'

  let recorder: AudioRecorder | undefined
  try {
    await setAudioModeAsync({ allowsRecording: true, playsInSilentMode: true })
    recorder = new AudioModule.AudioRecorder({ extension: OPTIONS.extension })
    await recorder.prepareToRecordAsync(OPTIONS)
    recorder.record()
    return takeOf(recorder, onPaused)
  } catch {
    await release(recorder)
    return 'no-device'
  }
}

function takeOf(recorder: AudioRecorder, onPaused: () => void): Take {
  const stopWatching = onBackground(onPaused)
  activateKeepAwakeAsync(recorder.id).catch(() => {}) // a recording is worth more than a lit screen

  return {
    async finish() {
      stopWatching()
      try {
        const status: unknown = await recorder.stop()
        return recorder.uri && !isEmptyTake(status)
          ? { uri: recorder.uri, mimeType: 'audio/mp4' }
          : null
      } finally {
        await release(recorder)
      }
    },

    async discard() {
      stopWatching()
      await recorder.stop().catch(() => {})
      const { uri } = recorder
      await release(recorder)
      try {
        if (uri) new File(uri).delete()
      } catch {
        // The file is in the cache, which the system empties.
      }
    },
  }
}

/** Android answers without an address when it was stopped before the first sound was written. */
function isEmptyTake(status: unknown): boolean {
  return typeof status === 'object' && status !== null && !('url' in status)
}

async function release(recorder: AudioRecorder | undefined): Promise<void> {
  if (recorder) deactivateKeepAwake(recorder.id).catch(() => {})
  recorder?.release()
  await setAudioModeAsync({ allowsRecording: false }).catch(() => {})
}
