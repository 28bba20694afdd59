// Small choices of Russian words that the screens share.

import type { Role } from '@crew/domain/records/account'

export { pluralRu as plural } from '@crew/domain/language/words'

/** For a label inside a sentence. Abbreviations such as «ТВ» keep their letters. */
export function lowerFirst(text: string): string {
  return /^\p{Lu}\p{Ll}/u.test(text) ? text.charAt(0).toLowerCase() + text.slice(1) : text
}

export function roleLabel(role: Role): string {
  return role === 'foreman' ? 'Бригадир' : 'Мастер'
}
