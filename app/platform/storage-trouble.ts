// What a full or damaged storage is called on the screen. Platforms tell them apart only by words in
// their English messages.

import { UserFacingError } from '@crew/data/errors'

const FULL = /disk is full|SQLITE_FULL|no space left|ENOSPC|quota/i
const DAMAGED = /not a database|malformed|SQLITE_CORRUPT|SQLITE_NOTADB/i

/** The reason in a few words, to stand after "Не удалось сохранить: ". */
export function storageReason(error: unknown): string {
  const message = messageOf(error)
  if (FULL.test(message)) return 'на устройстве кончилось место.'
  if (DAMAGED.test(message)) return 'файл с данными повреждён.'
  return message
}

/** A failed copy of a photo or a recording: without space the user is told so, and can help it. */
export function fileFailure(error: unknown): unknown {
  return FULL.test(messageOf(error))
    ? new UserFacingError('На устройстве кончилось место. Освободите его и попробуйте ещё раз.')
    : error
}

/** A browser names some failures, a full disk among them, only by their kind. */
function messageOf(error: unknown): string {
  return error instanceof Error ? `${error.name}: ${error.message}` : String(error)
}
