// Expo's file system. Like Android it refuses to delete what is missing, and to move a file over
// another or into a missing folder unless asked to.

import {
  copyFileSync,
  existsSync,
  mkdirSync,
  readdirSync,
  readFileSync,
  renameSync,
  rmSync,
  statSync,
  writeFileSync,
} from 'node:fs'
import { dirname, join } from 'node:path'
import { addressOf, pathOf, SharedObject } from './native.ts'
import type { PhoneNetwork } from './network.ts'

/**
 * Base of files and folders. Only the plain path is stored; `uri` is worked out from it at each
 * read, so changing `path` changes the address too.
 */
abstract class Entry extends SharedObject {
  path: string

  constructor(address: string) {
    super()
    this.path = pathOf(address)
  }

  validatePath(): void {}

  delete(): void {
    // Without `force`, `rmSync` throws when nothing is there. `recursive` lets a folder go with
    // all it holds.
    rmSync(this.path, { recursive: true })
  }
}

class FileSystemDirectory extends Entry {
  get uri(): string {
    return addressOf(this.path, true)
  }

  get exists(): boolean {
    // `statSync` throws on a missing path, hence the check before it. A file at this path counts
    // as no folder.
    return existsSync(this.path) && statSync(this.path).isDirectory()
  }

  create({ idempotent = false, intermediates = false } = {}): void {
    if (this.exists && !idempotent) throw new Error('it already exists')
    // A folder that exists is left as it is, with its contents. Without `intermediates` a missing
    // parent makes this throw.
    if (!this.exists) mkdirSync(this.path, { recursive: intermediates })
  }

  listAsRecords(): { isDirectory: boolean; uri: string }[] {
    return readdirSync(this.path, { withFileTypes: true }).map((entry) => {
      const isDirectory = entry.isDirectory()
      return { isDirectory, uri: addressOf(join(this.path, entry.name), isDirectory) }
    })
  }
}

class FileSystemFile extends Entry {
  get uri(): string {
    return addressOf(this.path)
  }

  get exists(): boolean {
    return existsSync(this.path) && statSync(this.path).isFile()
  }

  get size(): number {
    return this.exists ? statSync(this.path).size : 0
  }

  get lastModified(): number | null {
    // `mtimeMs` can have a fraction; callers get whole milliseconds, or null when there is no
    // file.
    return this.exists ? Math.floor(statSync(this.path).mtimeMs) : null
  }

  textSync(): string {
    return readFileSync(this.path, 'utf8')
  }

  open(): object {
    const bytes = readFileSync(this.path)
    // The file was read whole on opening, so later writes to it don't show here. Asking for more
    // bytes than there are gives just those there are.
    return { readBytes: (length: number) => bytes.subarray(0, length), close: () => {} }
  }

  write(content: string | Uint8Array): void {
    writeFileSync(this.path, content)
  }

  async copy(to: FileSystemFile, options?: { overwrite?: boolean }): Promise<void> {
    // `freePath` runs before the copy starts, so a refusal leaves both files untouched.
    copyFileSync(this.path, freePath(to, options))
  }

  async move(to: FileSystemFile, options?: { overwrite?: boolean }): Promise<void> {
    renameSync(this.path, freePath(to, options))
    // Set only after the rename has worked: from then on this object stands for the file in its
    // new place, and after a failure still for the old one.
    this.path = to.path
  }
}

function freePath(to: FileSystemFile, { overwrite = false } = {}): string {
  if (!existsSync(dirname(to.path))) throw new Error('The destination path does not exist')
  if (to.exists && !overwrite) throw new Error('Destination already exists')
  return to.path
}

interface UploadOptions {
  httpMethod: string
  headers: Record<string, string>
}

export function fileSystem(folder: string, network: PhoneNetwork): object {
  // Both roots must exist before the app writes, since `freePath` refuses a missing folder.
  // `recursive` also accepts roots left from an earlier start.
  for (const root of ['files', 'cache']) mkdirSync(join(folder, root), { recursive: true })
  return {
    documentDirectory: addressOf(join(folder, 'files'), true),
    cacheDirectory: addressOf(join(folder, 'cache'), true),
    FileSystemDirectory,
    FileSystemFile,

    FileSystemUploadTask: class extends SharedObject {
      async start(address: string, { path }: FileSystemFile, options: UploadOptions) {
        const { httpMethod: method, headers } = options
        const answer = await network.fetch(address, { method, headers, body: readFileSync(path) })
        // An error status such as 500 is handed back, not thrown, unlike in the download below.
        return { status: answer.status, body: await answer.text(), headers: {} }
      }
    },

    async downloadFileAsync(
      address: string,
      to: FileSystemFile,
      { headers, idempotent }: { headers: Record<string, string>; idempotent: boolean },
      watcher: string | undefined,
    ): Promise<string> {
      if (!watcher) throw new Error('An unwatched download holds up all of Expo until it is whole.')
      const answer = await network.fetch(address, { headers })
      if (!answer.ok) throw new Error(`response has status: ${answer.status}`)
      // The target is checked before the body is read, and writing begins only once all bytes are
      // in. A download that breaks off therefore leaves an existing file as it was.
      writeFileSync(freePath(to, { overwrite: idempotent }), await answer.bytes())
      return to.uri
    },
  }
}
