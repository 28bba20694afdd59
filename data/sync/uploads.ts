// Uploads of photos and recordings: one after another, and one that fails does not hold up the others.

import { isUnauthorized, NetworkError, uploadErrorText, uploadFailure } from '../errors.ts'

/** True for a failure that every further upload would meet too: a lost connection or session. */
export function endsUploads(error: unknown): boolean {
  return error instanceof NetworkError || isUnauthorized(error)
}

interface Uploads<Item> {
  upload: (item: Item) => Promise<void>
  /** Keeps the reason with an item that failed. */
  onFailure: (item: Item, reason: string) => void
  /** Begins the text of the failure with which the whole series ends. */
  label: string
}

export async function uploadEach<Item>(
  items: readonly Item[],
  { upload, onFailure, label }: Uploads<Item>,
): Promise<void> {
  const failures: unknown[] = []
  for (const item of items) {
    try {
      await upload(item)
    } catch (error) {
      if (endsUploads(error)) throw error
      onFailure(item, uploadErrorText(error))
      failures.push(error)
    }
  }
  if (failures.length > 0) throw uploadFailure(failures[0], label)
}
