// Builds the app for Android as plain JavaScript, for the journeys on a phone made of Node.

import { mkdir, rename } from 'node:fs/promises'
import { join } from 'node:path'
import { runExpo } from './expo.ts'

const FOLDER = join(import.meta.dirname, '..', 'dist', 'phone')

/** The file of the built app. Another run may read it meanwhile, so it is always whole. */
export async function buildPhoneApp(): Promise<string> {
  await mkdir(FOLDER, { recursive: true })
  const file = join(FOLDER, 'app.js')
  const unfinished = join(FOLDER, `${process.pid}.js`)
  await runExpo(
    ...['export:embed', '--platform', 'android', '--dev', 'false', '--minify', 'false'],
    ...['--bundle-output', unfinished],
  )
  await rename(unfinished, file)
  return file
}
