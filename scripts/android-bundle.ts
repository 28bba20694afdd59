// `npm run android:bundle`: the app's JavaScript for Android as Hermes bytecode, in dist/android.
// The whole domain is compiled too: Hermes refuses some regular expressions that Node accepts.

import { mkdir, readdir, rm, stat } from 'node:fs/promises'
import { join } from 'node:path'
import { runExpo } from './expo.ts'

const FOLDER = join(import.meta.dirname, '..', 'dist', 'android')
const DOMAIN_BUNDLE = join(FOLDER, 'domain.hbc')

try {
  await rm(FOLDER, { recursive: true, force: true })
  await runExpo('export', '--platform', 'android', '--output-dir', FOLDER)
  await mkdir(FOLDER, { recursive: true })
  await runExpo(
    ...['export:embed', '--platform', 'android', '--dev', 'false', '--bytecode'],
    ...['--entry-file', '../scripts/whole-domain.cjs', '--bundle-output', DOMAIN_BUNDLE],
  )
  for (const name of await readdir(FOLDER, { recursive: true })) {
    if (!name.endsWith('.hbc')) continue
    const { size } = await stat(join(FOLDER, name))
    console.log(`dist/android/${name}  ${(size / 1e6).toFixed(1)} MB`)
  }
} catch (error) {
  console.error((error as Error).message)
  process.exitCode = 1
}
