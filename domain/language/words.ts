// Russian words in texts: forms that agree with a count, numbers with a decimal comma, cutting.

/** The form that agrees with a count: 1 слой, 2 слоя, 5 слоёв. Fractions take `few`: 1,5 слоя. */
export function pluralRu(count: number, one: string, few: string, many: string): string {
  if (!Number.isInteger(count)) return few

  const lastTwo = Math.abs(count) % 100
  const last = lastTwo % 10
  if (lastTwo >= 11 && lastTwo <= 14) return many
  if (last === 1) return one
  return last >= 2 && last <= 4 ? few : many
}

/** A number rounded to hundredths with a decimal comma: 12,5. */
export function formatNumberRu(value: number): string {
  return String(Math.round(value * 100) / 100).replace('.', ',')
}

/** A number with exactly so many decimals, halves rounded up: 12,0. */
export function fixedNumberRu(value: number, decimals: number): string {
  const factor = 10 ** decimals
  return (Math.round(value * factor) / factor).toFixed(decimals).replace('.', ',')
}

/** The text, or its beginning with "…", exactly `length` long. */
export function clip(text: string, length: number): string {
  return text.length > length ? `${text.slice(0, length - 1)}…` : text
}

/** The beginning of the text, at most `length` long, without half an emoji at its end. */
export function cutText(text: string, length: number): string {
  return text.slice(0, length).replace(/[\uD800-\uDBFF]$/, '')
}

/** The same for a spoken text: half a clause would be read as something else, «три двадцать» as three. */
export function cutClauses(text: string, length: number): string {
  if (text.length <= length) return text

  const start = cutText(text, length)
  return /^.+[,.;](?=\s.{0,300}$)/s.exec(start)?.[0] ?? start
}

export function capitalize(text: string): string {
  return text.charAt(0).toUpperCase() + text.slice(1)
}

/** For a label inside a sentence; only its first letter changes. */
export function uncapitalize(text: string): string {
  return text.charAt(0).toLowerCase() + text.slice(1)
}

/** The text with a full stop at its end. */
export function asSentence(text: string): string {
  return text.endsWith('.') ? text : `${text}.`
}
