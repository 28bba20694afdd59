// A device made of Node: real SQLite, real files in a temporary folder, and switches for what a test
// wants to go wrong.

import { randomBytes } from 'node:crypto'
import { existsSync, mkdtempSync, readFileSync, rmSync, writeFileSync } from 'node:fs'
import { copyFile, mkdir, readdir, readFile, rename, rm, stat, writeFile } from 'node:fs/promises'
import { tmpdir } from 'node:os'
import { join } from 'node:path'
import { fileURLToPath, pathToFileURL } from 'node:url'
import type {
  Device,
  DownloadRequest,
  Folder,
  Folders,
  Http,
  PickedFile,
  ReportFile,
  SecureStore,
  UploadPayload,
} from '../ports.ts'
import { NodeSql } from './node-sql.ts'

class FakeSecureStore implements SecureStore {
  readonly texts = new Map<string, string>()
  /** While set, every call fails. */
  isBroken = false

  async get(key: string): Promise<string | null> {
    this.#check()
    return this.texts.get(key) ?? null
  }

  async set(key: string, text: string): Promise<void> {
    this.#check()
    this.texts.set(key, text)
  }

  async remove(key: string): Promise<void> {
    this.#check()
    this.texts.delete(key)
  }

  #check(): void {
    if (this.isBroken) throw new Error('the key store is locked')
  }
}

/** A platform event with a value, such as the network. */
export class FakeEvents {
  readonly #listeners = new Set<() => void>()

  subscribe = (listener: () => void): (() => void) => {
    this.#listeners.add(listener)
    return () => this.#listeners.delete(listener)
  }

  tell(): void {
    for (const listener of [...this.#listeners]) listener()
  }
}

export class FakeNetwork extends FakeEvents {
  #isOnline = true

  isOnline = (): boolean => this.#isOnline

  set(isOnline: boolean): void {
    this.#isOnline = isOnline
    this.tell()
  }
}

class NodeFolder implements Folder {
  readonly #path: string
  readonly #http: Http

  constructor(path: string, http: Http) {
    this.#path = path
    this.#http = http
  }

  async copyIn(name: string, source: PickedFile): Promise<number> {
    const to = await this.#writable(name)
    if (source.file) await writeFile(to, Buffer.from(await source.file.arrayBuffer()))
    else await copyFile(fileURLToPath(source.uri), to)
    return (await stat(to)).size
  }

  async download(name: string, { uri, headers }: DownloadRequest): Promise<void> {
    const answer = await this.#http.fetch(uri, { headers })
    if (!answer.ok) throw new Error(`HTTP ${answer.status}`)
    await writeFile(await this.#writable(name), Buffer.from(await answer.arrayBuffer()))
  }

  async rename(from: string, to: string): Promise<void> {
    await rename(join(this.#path, from), join(this.#path, to))
  }

  async uri(name: string): Promise<string | null> {
    const path = join(this.#path, name)
    return existsSync(path) ? pathToFileURL(path).href : null
  }

  async payload(name: string, contentType: string): Promise<UploadPayload | null> {
    const uri = await this.uri(name)
    return uri === null ? null : { kind: 'uri', uri, contentType }
  }

  async names(): Promise<string[]> {
    return existsSync(this.#path) ? readdir(this.#path) : []
  }

  async remove(name: string): Promise<void> {
    await rm(join(this.#path, name), { force: true })
  }

  async clear(): Promise<void> {
    await rm(this.#path, { recursive: true, force: true })
  }

  async #writable(name: string): Promise<string> {
    await mkdir(this.#path, { recursive: true })
    return join(this.#path, name)
  }
}

const nodeHttp: Http = {
  fetch: (address, init) => fetch(address, init),
  async uploadFile(address, fileUri, headers) {
    const body = await readFile(fileURLToPath(fileUri))
    const answer = await fetch(address, { method: 'PUT', headers, body })
    return { status: answer.status, body: await answer.text() }
  },
}

export function nodeReportFile(path: string): ReportFile {
  return {
    read: () => (existsSync(path) ? readFileSync(path, 'utf8') : null),
    write(text) {
      if (text === null) rmSync(path, { force: true })
      else writeFileSync(path, text)
    },
  }
}

export interface NodeDevice extends Device {
  secureStore: FakeSecureStore
  network: FakeNetwork
  foreground: FakeEvents
  /** Where all files of the device lie. */
  root: string
  /** A picked or recorded file with these bytes. */
  pick: (bytes: Uint8Array | string) => Promise<PickedFile>
  /** Deletes the device's files. */
  dispose: () => void
}

export function createNodeDevice(changes: Partial<Pick<Device, 'http' | 'app'>> = {}): NodeDevice {
  const root = mkdtempSync(join(tmpdir(), 'crew-device-'))
  const http = changes.http ?? nodeHttp
  const folders: Folders = {
    open: (kind, path) => new NodeFolder(join(root, kind, ...path), http),
  }
  let picked = 0

  return {
    root,
    sql: new NodeSql(root),
    secureStore: new FakeSecureStore(),
    folders,
    http,
    reportFile: nodeReportFile(join(root, 'error-reports.json')),
    network: new FakeNetwork(),
    foreground: new FakeEvents(),
    randomBytes: (count) => new Uint8Array(randomBytes(count)),
    app: {
      os: 'android',
      osVersion: '15',
      version: '1.0.0',
      buildId: '',
      serviceAddress: 'http://127.0.0.1',
      development: false,
    },
    ...changes,
    async pick(bytes) {
      picked += 1
      const path = join(root, `picked-${picked}`)
      await writeFile(path, bytes)
      return { uri: pathToFileURL(path).href }
    },
    dispose: () => rmSync(root, { recursive: true, force: true }),
  }
}
