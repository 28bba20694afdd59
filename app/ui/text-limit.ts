// Texts that a record limits. One that is too long stays whole in its box, in red, and is not saved:
// a pasted text that is cut in silence lacks its end.

/** What is wrong with a text of more than `max` characters. Blanks around it are not stored. */
export function tooLong(text: string, max: number): string | null {
  return text.trim().length > max ? `Слишком длинно: не больше ${max} знаков` : null
}
