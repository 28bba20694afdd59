// Phone numbers as people read them, for the two countries whose crews use the app.

import type { MeResponse } from '@crew/domain/records/account'

const FORMS: [digits: RegExp, written: string][] = [
  [/^996(\d{3})(\d{3})(\d{3})$/, '+996 $1 $2 $3'],
  [/^7(\d{3})(\d{3})(\d{2})(\d{2})$/, '+7 $1 $2 $3 $4'],
]

/** A number of any other form comes back unchanged. */
export function formatPhone(text: string): string {
  const digits = text.replace(/\D/g, '')
  const form = FORMS.find(([pattern]) => pattern.test(digits))
  return form ? digits.replace(...form) : text
}

/** The sentence followed by the user's own number, where it is known. */
export function withPhone(sentence: string, me: MeResponse | null | undefined): string {
  const phone = me?.user.phone
  return phone ? `${sentence} ${formatPhone(phone)}` : sentence
}
