// Files of the app in a browser: in its private file system, shown through object URLs. An object
// URL is made once for a file and holds until the file is replaced or removed.

import type { DownloadRequest, Folder, Folders, PickedFile, UploadPayload } from '@crew/data/ports'
import { findFolder, isMissing, makeFolder, removeEntry } from './browser-files'
import { fileFailure } from './storage-trouble'

export const folders: Folders = {
  open: (root, path) => new BrowserFolder(['files', root, ...path]),
}

/** Object URLs by the path of their file. */
const addresses = new Map<string, string>()

class BrowserFolder implements Folder {
  readonly #path: readonly string[]

  constructor(path: readonly string[]) {
    this.#path = path
  }

  async copyIn(name: string, { uri, file }: PickedFile): Promise<number> {
    const bytes = file ?? (await (await fetch(uri)).blob())
    await this.#write(name, bytes)
    URL.revokeObjectURL(uri) // frees the picked file; the copy has an address of its own
    return bytes.size
  }

  async download(name: string, { uri, headers }: DownloadRequest): Promise<void> {
    const answer = await fetch(uri, { headers })
    if (!answer.ok) throw new Error(`HTTP ${answer.status}`)
    await this.#write(name, await answer.blob())
  }

  async rename(from: string, to: string): Promise<void> {
    const file = await this.#find(from)
    if (!file) throw new Error(`There is no file ${from}.`)
    await this.#write(to, file)
    await this.remove(from)
  }

  async uri(name: string): Promise<string | null> {
    const known = addresses.get(this.#key(name))
    if (known) return known

    const file = await this.#find(name)
    if (!file) return null
    // Two callers may have looked at the same time.
    const address = addresses.get(this.#key(name)) ?? URL.createObjectURL(file)
    addresses.set(this.#key(name), address)
    return address
  }

  async payload(name: string, contentType: string): Promise<UploadPayload | null> {
    const blob = await this.#find(name)
    return blob && { kind: 'blob', blob, contentType }
  }

  async names(): Promise<string[]> {
    const names: string[] = []
    for await (const name of (await findFolder(this.#path))?.keys() ?? []) names.push(name)
    return names
  }

  async remove(name: string): Promise<void> {
    await removeEntry([...this.#path, name])
    this.#forget(name)
  }

  async clear(): Promise<void> {
    const names = await this.names()
    await removeEntry(this.#path)
    for (const name of names) this.#forget(name)
  }

  /** A file without bytes is none: that is what a full disk leaves of a download. */
  async #find(name: string): Promise<File | null> {
    const folder = await findFolder(this.#path)
    try {
      const file = await (await folder?.getFileHandle(name))?.getFile()
      return file?.size ? file : null
    } catch (error) {
      if (isMissing(error)) return null
      throw error
    }
  }

  /** The new bytes take the name only when all of them are there. */
  async #write(name: string, bytes: Blob): Promise<void> {
    try {
      const folder = await makeFolder(this.#path)
      const file = await folder.getFileHandle(name, { create: true })
      await bytes.stream().pipeTo(await file.createWritable())
    } catch (error) {
      throw fileFailure(error)
    }
    this.#forget(name)
  }

  #forget(name: string): void {
    const key = this.#key(name)
    URL.revokeObjectURL(addresses.get(key) ?? '')
    addresses.delete(key)
  }

  #key(name: string): string {
    return [...this.#path, name].join('/')
  }
}
