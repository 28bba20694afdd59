// The folder of photos that other phones took and this one downloaded.
// A download goes to "ID.part" and gets its name only when it is whole.

import { NO_CONNECTION } from '../errors.ts'
import type { DownloadRequest, Folder } from '../ports.ts'
import { FolderFiles, fileName, idInName, PHOTO_EXTENSIONS } from './files.ts'

export class PhotoDownloadError extends Error {
  override readonly name = 'PhotoDownloadError'
  /** HTTP status of the answer; null when there was none. */
  readonly status: number | null

  constructor(status: number | null, message?: string) {
    super(message ?? (status === null ? NO_CONNECTION : `HTTP ${status}`))
    this.status = status
  }
}

export interface PhotoDownloads {
  cached(id: string): Promise<string | null>
  download(id: string, request: DownloadRequest, contentType: string): Promise<string>
  remove(id: string): Promise<void>
  /** Deletes the files of all other photos. */
  prune(idsToKeep: ReadonlySet<string>): Promise<void>
  clear(): Promise<void>
}

export class FolderDownloads implements PhotoDownloads {
  readonly #folder: Folder
  readonly #files: FolderFiles

  constructor(folder: Folder) {
    this.#folder = folder
    this.#files = new FolderFiles(folder, PHOTO_EXTENSIONS)
  }

  cached(id: string): Promise<string | null> {
    return this.#files.displayUri(id)
  }

  async download(id: string, request: DownloadRequest, contentType: string): Promise<string> {
    const part = `${id}.part`
    const name = fileName(id, contentType, PHOTO_EXTENSIONS)
    try {
      await this.#folder.download(part, request)
      await this.#folder.rename(part, name)
    } catch (error) {
      await this.#folder.remove(part).catch(() => {}) // the download's own failure matters more
      const message = error instanceof Error ? error.message : String(error)
      throw new PhotoDownloadError(statusFromMessage(message), message)
    }

    const uri = await this.#folder.uri(name)
    if (uri === null) throw new PhotoDownloadError(null, 'Файл не сохранился на телефоне.')
    return uri
  }

  remove(id: string): Promise<void> {
    return this.#files.remove(id)
  }

  async prune(idsToKeep: ReadonlySet<string>): Promise<void> {
    for (const name of await this.#folder.names()) {
      if (!idsToKeep.has(idInName(name))) await this.#folder.remove(name)
    }
  }

  clear(): Promise<void> {
    return this.#folder.clear()
  }
}

/** File systems tell the status of a failed download only inside their message. */
export function statusFromMessage(message: string): number | null {
  const [, status] = /(?:status\s*(?:code)?:?|HTTP)\s*(\d{3})\b/i.exec(message) ?? []
  return status ? Number(status) : null
}
