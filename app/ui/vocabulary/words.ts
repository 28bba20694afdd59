// Small choices of Russian words that the screens share.

import type { Role } from '@crew/domain/records/account'

export { pluralRu as plural } from '@crew/domain/language/words'

/** For a label inside a sentence. Abbreviations such as «ТВ» keep their letters. */
export function lowerFirst(text: string): string {
  return /^\p{Lu}\p{Ll}/u.test(text) ? text.charAt(0).toLowerCase() + text.slice(1) : text
}

/** With a figure in it. A longer piece may have to break inside. */
const MEASUREMENT = /^(?=.*\d).{1,30}$/

/** Breaks the lines of «высота 1450 · подоконник 850» between its pieces, never before a figure. */
export function unbrokenPieces(text: string): string {
  const pieces = text.split(' · ')
  return pieces
    .map((piece) => (MEASUREMENT.test(piece) ? piece.replaceAll(' ', '\u00a0') : piece))
    .join(' · ')
}

export function roleLabel(role: Role): string {
  return role === 'foreman' ? 'Бригадир' : 'Мастер'
}
