// What is wrong with the device's storage, in words for the screen. Platforms tell such troubles
// apart only by the kind of their errors and by words in English messages.

import { UserFacingError } from '@crew/data/errors'

const FULL = /disk is full|SQLITE_FULL|no space left|ENOSPC|quota/i

const REASONS: [RegExp, string][] = [
  [
    /NoModificationAllowedError/, // of a browser's file that is open elsewhere
    'приложение уже открыто в другой вкладке. Закройте её и попробуйте снова.',
  ],
  [FULL, 'на устройстве кончилось место.'],
  [/not a database|malformed|SQLITE_CORRUPT/i, 'файл с данными повреждён.'],
  // In a browser a full disk looks like this, too.
  [/disk I\/O error/i, 'сбой памяти устройства — возможно, на нём кончилось место.'],
]

/** A failure of a database; a known reason stands in it so that "Не удалось сохранить: " fits before. */
export function databaseFailure(error: unknown): Error {
  const description = String(error)
  const [, reason] = REASONS.find(([words]) => words.test(description)) ?? []
  if (reason) return new UserFacingError(reason, { cause: error })
  return error instanceof Error ? error : new Error(description)
}

/** A failed copy of a photo or a recording: without space the user is told so, and can help it. */
export function fileFailure(error: unknown): unknown {
  return FULL.test(String(error))
    ? new UserFacingError('На устройстве кончилось место. Освободите его и попробуйте ещё раз.')
    : error
}
