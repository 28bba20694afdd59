// Runs Expo's command line in app/: offline, with no questions, and silent unless it fails.

import { spawn } from 'node:child_process'
import { join } from 'node:path'

export function runExpo(...words: string[]): Promise<void> {
  const expo = spawn('expo', words, {
    cwd: join(import.meta.dirname, '..', 'app'),
    env: { ...process.env, CI: '1', EXPO_OFFLINE: '1', EXPO_NO_TELEMETRY: '1' },
    stdio: ['ignore', 'pipe', 'pipe'],
    shell: process.platform === 'win32',
  })
  const said: Buffer[] = []
  expo.stdout.on('data', (text) => said.push(text))
  expo.stderr.on('data', (text) => said.push(text))
  const kill = () => expo.kill()
  process.once('exit', kill)

  return new Promise((resolve, reject) => {
    expo.on('error', reject)
    expo.on('close', (code) => {
      process.off('exit', kill)
      if (code === 0) return resolve()
      console.error(Buffer.concat(said).toString().trim())
      reject(new Error(`expo ${words[0]} failed.`))
    })
  })
}
