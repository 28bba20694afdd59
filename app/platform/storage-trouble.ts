// What a full or damaged storage is called on the screen. Platforms tell such troubles apart only by
// words in their English messages.

import { UserFacingError } from '@crew/data/errors'

const FULL = /disk is full|SQLITE_FULL|no space left|ENOSPC|quota/i

const REASONS: [RegExp, string][] = [
  [FULL, 'на устройстве кончилось место.'],
  [/not a database|malformed|SQLITE_CORRUPT/i, 'файл с данными повреждён.'],
  // In a browser a full disk looks like this, too.
  [/disk I\/O error/i, 'сбой памяти устройства — возможно, на нём кончилось место.'],
]

/** The reason in a few words, to stand after "Не удалось сохранить: ". */
export function storageReason(error: unknown): string {
  const description = String(error) // the kind of an error says more than its message sometimes
  const [, reason] = REASONS.find(([words]) => words.test(description)) ?? []
  return reason ?? (error instanceof Error ? error.message : description)
}

/** A failed copy of a photo or a recording: without space the user is told so, and can help it. */
export function fileFailure(error: unknown): unknown {
  return FULL.test(String(error))
    ? new UserFacingError('На устройстве кончилось место. Освободите его и попробуйте ещё раз.')
    : error
}
