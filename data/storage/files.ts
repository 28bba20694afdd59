// The photo and voice files of one brigade. A file is named after its record ("ID.jpg") and is found
// by the id alone, whatever its type.

import type { LocalDb } from '../db/local-db.ts'
import { BRIGADE_GONE, UserFacingError } from '../errors.ts'
import type { Folder, PickedFile, UploadPayload } from '../ports.ts'

/** Extension by content type, in the order in which a file is looked for. */
type Extensions = ReadonlyMap<string, string>

export const PHOTO_EXTENSIONS: Extensions = new Map([
  ['image/jpeg', 'jpg'],
  ['image/png', 'png'],
  ['image/webp', 'webp'],
  ['image/heic', 'heic'],
])

export const VOICE_EXTENSIONS: Extensions = new Map([
  ['audio/mp4', 'm4a'],
  ['audio/aac', 'aac'],
  ['audio/3gpp', '3gp'],
  ['audio/webm', 'webm'],
  ['audio/ogg', 'ogg'],
  ['audio/mpeg', 'mp3'],
  ['audio/wav', 'wav'],
])

/** The name for a file of that type; a type outside the table counts as the first one. */
export function fileName(id: string, contentType: string, extensions: Extensions): string {
  const [fallback] = extensions.values()
  return `${id}.${extensions.get(contentType) ?? fallback}`
}

/** The id of the record whose file has this name. */
export function idInName(name: string): string {
  return name.replace(/\.[^.]*$/, '')
}

/** What screens and the sync do with the files of a brigade. */
export interface BrigadeFiles {
  /** Copies a picked or recorded file; gives its size in bytes. */
  save(id: string, source: PickedFile & { mimeType?: string | null | undefined }): Promise<number>
  /** What an upload sends; null when there is no file. */
  payload(id: string, contentType: string): Promise<UploadPayload | null>
  /** Address to show or play; null when there is no file. */
  displayUri(id: string): Promise<string | null>
  remove(id: string): Promise<void>
  /** Deletes all files for good: this object takes no more. */
  clear(): Promise<void>
}

export class FolderFiles implements BrigadeFiles {
  readonly #folder: Folder
  readonly #extensions: Extensions
  #isCleared = false

  constructor(folder: Folder, extensions: Extensions) {
    this.#folder = folder
    this.#extensions = extensions
  }

  async save(
    id: string,
    source: PickedFile & { mimeType?: string | null | undefined },
  ): Promise<number> {
    const name = fileName(id, source.mimeType ?? '', this.#extensions)
    const size = await this.#folder.copyIn(name, source)
    if (!this.#isCleared) return size

    // The brigade was wiped meanwhile: nothing may come back into its folder.
    await this.#folder.remove(name)
    throw new UserFacingError(BRIGADE_GONE)
  }

  payload(id: string, contentType: string): Promise<UploadPayload | null> {
    return this.#find(id, (name) => this.#folder.payload(name, contentType))
  }

  displayUri(id: string): Promise<string | null> {
    return this.#find(id, (name) => this.#folder.uri(name))
  }

  async remove(id: string): Promise<void> {
    for (const extension of this.#extensions.values()) {
      await this.#folder.remove(`${id}.${extension}`)
    }
  }

  clear(): Promise<void> {
    this.#isCleared = true
    return this.#folder.clear()
  }

  /** The first answer for one of the names that a file of this id may have. */
  async #find<Found>(
    id: string,
    look: (name: string) => Promise<Found | null>,
  ): Promise<Found | null> {
    for (const extension of this.#extensions.values()) {
      const found = await look(`${id}.${extension}`)
      if (found !== null) return found
    }
    return null
  }
}

/** Deletes files that nobody needs any more. One that cannot be deleted harms nobody. */
export async function removeFiles(
  files: Pick<BrigadeFiles, 'remove'>,
  ids: readonly string[],
): Promise<void> {
  for (const id of ids) await files.remove(id).catch(() => {})
}

/**
 * Deletes the files of deleted photos or notes, once the phone has stored that they are deleted: a
 * restart must not find a record whose only copy is gone. On a full disk the files stay.
 */
export async function removeFilesOfDeleted(
  db: LocalDb,
  files: Pick<BrigadeFiles, 'remove'>,
  ids: readonly string[],
): Promise<void> {
  if (ids.length === 0) return
  await db.flush()
  if (!db.persistError) await removeFiles(files, ids)
}
