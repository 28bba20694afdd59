// Builds the browser app when its sources changed since the last build.
// Each state of the sources has its own folder, so a running service never loses the files it serves.

import { createHash } from 'node:crypto'
import { existsSync } from 'node:fs'
import { readdir, readFile, rename, rm, stat, utimes, writeFile } from 'node:fs/promises'
import { join, sep } from 'node:path'
import { setInterval } from 'node:timers/promises'
import { runExpo } from './expo.ts'

const ROOT = join(import.meta.dirname, '..')
const BUILDS = join(ROOT, 'dist', 'browser')
const KEPT_BUILDS = 4
const MINUTE_MS = 60_000

const SOURCES = ['app', 'data', 'domain', 'package-lock.json']
const NOT_SOURCES = /^(node_modules|dist|android|\..*|.*\.test\.tsx?|.*\.md)$/

/** The folder of the built app, which stays as long as this process runs. */
export async function buildBrowserApp(): Promise<string> {
  const folder = join(BUILDS, await fingerprint())
  if (!existsSync(folder)) await build(folder)
  await utimes(folder, new Date(), new Date())
  void keep(folder)
  return folder
}

/** Marks the folder as used, without keeping the process alive. */
async function keep(folder: string): Promise<void> {
  for await (const _ of setInterval(MINUTE_MS, null, { ref: false })) {
    await utimes(folder, new Date(), new Date()).catch(() => {}) // deleted by hand
  }
}

async function build(folder: string): Promise<void> {
  console.log('Building the browser app…')
  const unfinished = `${folder}.${process.pid}`
  try {
    await runExpo('export', '--platform', 'web', '--output-dir', unfinished)
    await listFiles(unfinished)
    await rename(unfinished, folder).catch((error) => {
      if (!existsSync(folder)) throw error // else another run has just built the same
    })
  } finally {
    await rm(unfinished, { recursive: true, force: true })
  }
  await dropOldBuilds()
}

/** Tells the service worker what the page may load: all that has a hash in its name. */
async function listFiles(folder: string): Promise<void> {
  const names = await readdir(folder, { recursive: true })
  const files = names
    .filter((name) => /[0-9a-f]{32}/.test(name))
    .map((name) => `/${name.replaceAll(sep, '/')}`)
  const worker = join(folder, 'offline.js')
  const text = await readFile(worker, 'utf8')
  await writeFile(worker, `const FILES = ${JSON.stringify(files.sort(), null, 2)}\n\n${text}`)
}

async function fingerprint(): Promise<string> {
  const hash = createHash('sha256')
  for (const source of SOURCES) await addSource(join(ROOT, source))
  return hash.digest('hex').slice(0, 16)

  async function addSource(path: string): Promise<void> {
    const found = await stat(path)
    if (!found.isDirectory()) {
      hash.update(`${path} ${found.size} ${found.mtimeMs}\n`)
      return
    }
    const names = (await readdir(path)).filter((name) => !NOT_SOURCES.test(name)).sort()
    for (const name of names) await addSource(join(path, name))
  }
}

async function dropOldBuilds(): Promise<void> {
  const builds = (await readdir(BUILDS)).map((name) => join(BUILDS, name))
  const byAge = await Promise.all(
    builds.map(async (path) => ({ path, used: (await stat(path)).mtimeMs })),
  )
  byAge.sort((a, b) => b.used - a.used)
  const isUnused = ({ used }: { used: number }) => Date.now() - used > 2 * MINUTE_MS
  for (const { path } of byAge.slice(KEPT_BUILDS).filter(isUnused)) {
    await rm(path, { recursive: true, force: true })
  }
}
