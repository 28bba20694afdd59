// Files of the app on the phone.

import type { Folder, Folders } from '@crew/data/ports'
import { Directory, File, Paths } from 'expo-file-system'
import { fileFailure } from './storage-trouble'

export const folders: Folders = {
  open: (root, path) =>
    new PhoneFolder(new Directory(root === 'documents' ? Paths.document : Paths.cache, ...path)),
}

class PhoneFolder implements Folder {
  readonly #folder: Directory

  constructor(folder: Directory) {
    this.#folder = folder
  }

  async copyIn(name: string, { uri }: { uri: string }): Promise<number> {
    const picked = new File(uri)
    const copy = this.#writable(name)
    // The picker and the recorder leave their files in the cache, where they would outlive a sign-out.
    const isLeftover = uri.startsWith(Paths.cache.uri)
    const options = { overwrite: true }
    await (isLeftover ? picked.move(copy, options) : picked.copy(copy, options)).catch(explain)
    return this.#file(name).size
  }

  async download(
    name: string,
    { uri, headers }: { uri: string; headers: Record<string, string> },
  ): Promise<void> {
    const options = {
      headers,
      idempotent: true, // replaces what a broken download left
      // Expo copies a download that nobody watches on its one thread for all modules, and the camera,
      // the gallery and the microphone wait until it is whole.
      onProgress: () => {},
    }
    await File.downloadFileAsync(uri, this.#writable(name), options).catch(explain)
  }

  async rename(from: string, to: string): Promise<void> {
    await this.#file(from).move(this.#file(to), { overwrite: true })
  }

  async uri(name: string): Promise<string | null> {
    const file = this.#file(name)
    return file.exists ? file.uri : null
  }

  async payload(name: string, contentType: string) {
    const uri = await this.uri(name)
    return uri === null ? null : { kind: 'uri' as const, uri, contentType }
  }

  async names(): Promise<string[]> {
    return this.#folder.exists ? this.#folder.list().map(({ name }) => name) : []
  }

  async remove(name: string): Promise<void> {
    const file = this.#file(name)
    if (file.exists) file.delete()
  }

  async clear(): Promise<void> {
    if (this.#folder.exists) this.#folder.delete()
  }

  #file(name: string): File {
    return new File(this.#folder, name)
  }

  #writable(name: string): File {
    this.#folder.create({ intermediates: true, idempotent: true })
    return this.#file(name)
  }
}

function explain(error: unknown): never {
  throw fileFailure(error)
}
