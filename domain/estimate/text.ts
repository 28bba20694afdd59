// The Russian text functions that the whole package shares: folding and matching of names,
// plural forms, numbers with a decimal comma.
// Names are folded with `normText` before they are matched; stems are written in that folded form.

/** A regular-expression fragment that is matched at the start of a word: "штукатур", "обо[иеяй]". */
export type Stem = string

/** Holds for a text when every group matches and no excluded stem does. */
export interface StemRule {
  match: readonly (readonly Stem[])[]
  exclude?: readonly Stem[]
}

const compiledStems = new Map<string, RegExp>()

/** The text in lower case, with "е" for "ё" and ordinary spaces for no-break ones. */
export function normText(text: string): string {
  return text.toLowerCase().replaceAll('ё', 'е').replaceAll('\u00a0', ' ')
}

/** A name as names are compared: folded, and without spare spaces. */
export function foldName(name: string): string {
  return normText(name).replace(/\s+/g, ' ').trim()
}

/** Whether any stem starts a word of the folded text. An empty list matches every text. */
export function hasStem(text: string, stems: readonly Stem[]): boolean {
  const key = stems.join('|')
  let pattern = compiledStems.get(key)
  if (!pattern) {
    pattern = new RegExp(`(?:^|[^a-zа-я0-9])(?:${key})`)
    compiledStems.set(key, pattern)
  }
  return pattern.test(text)
}

export function matchesStems(text: string, rule: StemRule): boolean {
  if (!rule.match.every((group) => hasStem(text, group))) return false
  return !(rule.exclude && hasStem(text, rule.exclude))
}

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

/** The text, or its beginning with "…", exactly `length` long. */
export function clip(text: string, length: number): string {
  return text.length > length ? `${text.slice(0, length - 1)}…` : text
}

export function capitalize(text: string): string {
  return text.charAt(0).toUpperCase() + text.slice(1)
}
