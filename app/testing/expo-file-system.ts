// Expo's file system on Node's files, as far as the app uses it. Refuses what Android refuses: to
// delete what is missing, and to move a file over another or into a missing folder unasked.

import {
  copyFileSync,
  existsSync,
  mkdirSync,
  mkdtempSync,
  readdirSync,
  readFileSync,
  renameSync,
  rmSync,
  statSync,
  writeFileSync,
} from 'node:fs'
import { tmpdir } from 'node:os'
import { dirname, join } from 'node:path'
import { fileURLToPath, pathToFileURL } from 'node:url'

type Place = string | Entry

abstract class Entry {
  uri: string

  constructor(...parts: Place[]) {
    const [first = '', ...names] = parts.map((part) => (typeof part === 'string' ? part : part.uri))
    this.uri = pathToFileURL(join(fileURLToPath(first), ...names)).href
  }

  get path(): string {
    return fileURLToPath(this.uri)
  }

  get name(): string {
    return this.path.split('/').at(-1) ?? ''
  }

  get exists(): boolean {
    return existsSync(this.path)
  }

  delete(): void {
    rmSync(this.path, { recursive: true })
  }
}

export class Directory extends Entry {
  create({ idempotent = false, intermediates = false }): void {
    if (this.exists && !idempotent) throw new Error('it already exists')
    if (!this.exists) mkdirSync(this.path, { recursive: intermediates })
  }

  list(): (File | Directory)[] {
    return readdirSync(this.path, { withFileTypes: true }).map((entry) =>
      entry.isDirectory() ? new Directory(this, entry.name) : new File(this, entry.name),
    )
  }
}

export class File extends Entry {
  get size(): number {
    return this.exists ? statSync(this.path).size : 0
  }

  get lastModified(): number | null {
    return this.exists ? statSync(this.path).mtimeMs : null
  }

  textSync(): string {
    return readFileSync(this.path, 'utf8')
  }

  write(text: string | Uint8Array): void {
    writeFileSync(this.path, text)
  }

  async copy(to: File, options?: { overwrite?: boolean }): Promise<void> {
    copyFileSync(this.path, free(to, options))
  }

  async move(to: File, options?: { overwrite?: boolean }): Promise<void> {
    renameSync(this.path, free(to, options))
    this.uri = to.uri
  }

  async upload(address: string, options: { httpMethod: string; headers: Record<string, string> }) {
    const { httpMethod: method, headers } = options
    const answer = await fetch(address, { method, headers, body: readFileSync(this.path) })
    return { status: answer.status, body: await answer.text() }
  }

  static async downloadFileAsync(
    address: string,
    to: File,
    { headers, idempotent }: { headers: Record<string, string>; idempotent: boolean },
  ): Promise<void> {
    const answer = await fetch(address, { headers })
    if (!answer.ok) {
      throw new Error(`Unable to download a file: response has status: ${answer.status}`)
    }
    writeFileSync(free(to, { overwrite: idempotent }), Buffer.from(await answer.arrayBuffer()))
  }
}

function free(to: File, { overwrite = false } = {}): string {
  if (!existsSync(dirname(to.path))) throw new Error('The destination path does not exist')
  if (to.exists && !overwrite) throw new Error('Destination already exists')
  return to.path
}

const root = pathToFileURL(mkdtempSync(join(tmpdir(), 'crew-phone-'))).href
process.once('exit', () => rmSync(fileURLToPath(root), { recursive: true, force: true }))

export const Paths = { document: new Directory(root, 'files'), cache: new Directory(root, 'cache') }
for (const folder of Object.values(Paths)) folder.create({})
