// The browser's private file system, by paths. It exists only on pages that can't be forged: those
// with an https:// address, and those of this very machine.

import { UserFacingError } from '@crew/data/errors'

export async function fileSystem(): Promise<FileSystemDirectoryHandle> {
  if (!window.isSecureContext || !navigator.storage?.getDirectory) {
    throw new UserFacingError(
      'браузер не хранит данные на этой странице. Откройте приложение по адресу https:// в обычном окне.',
    )
  }
  return navigator.storage.getDirectory()
}

/** The folder of that path, made when it is missing. */
export async function makeFolder(path: readonly string[]): Promise<FileSystemDirectoryHandle> {
  let folder = await fileSystem()
  for (const name of path) folder = await folder.getDirectoryHandle(name, { create: true })
  return folder
}

/** The folder of that path, or null when there is none. */
export async function findFolder(
  path: readonly string[],
): Promise<FileSystemDirectoryHandle | null> {
  let folder = await fileSystem()
  try {
    for (const name of path) folder = await folder.getDirectoryHandle(name)
    return folder
  } catch (error) {
    if (isMissing(error)) return null
    throw error
  }
}

/** Deletes a file or a folder with all in it; nothing happens when it is missing. */
export async function removeEntry(path: readonly string[]): Promise<void> {
  const folder = await findFolder(path.slice(0, -1))
  try {
    await folder?.removeEntry(path.at(-1)!, { recursive: true })
  } catch (error) {
    if (!isMissing(error)) throw error
  }
}

export function isMissing(error: unknown): boolean {
  return error instanceof DOMException && error.name === 'NotFoundError'
}
