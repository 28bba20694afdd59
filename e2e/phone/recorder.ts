// Expo's recorder: every recording holds the same sound.

import { randomUUID } from 'node:crypto'
import { mkdirSync, writeFileSync } from 'node:fs'
import { join } from 'node:path'
import { addressOf, SharedObject } from './native.ts'

export function audio(folder: string): object {
  return {
    requestRecordingPermissionsAsync: async () => ({ granted: true }),
    AudioPlayer: SharedObject,
    AudioRecorder: class extends SharedObject {
      readonly id = randomUUID()
      /**
       * Needs `id`, so it must stay below it: fields are filled in order. The address is known
       * before any file exists.
       */
      readonly uri = addressOf(join(folder, `${this.id}.m4a`))

      async prepareToRecordAsync(): Promise<void> {
        // `stop` writes into this folder without making it, so preparing comes first.
        mkdirSync(folder, { recursive: true })
      }

      record(): void {}

      async stop(): Promise<object> {
        writeFileSync(join(folder, `${this.id}.m4a`), 'sound')
        return { url: this.uri }
      }
    },
  }
}
