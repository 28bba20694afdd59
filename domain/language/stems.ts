// Folding and matching of Russian names.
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
  return stemPattern(stems).test(text)
}

/** What `hasStem` tests with, for the same stems on many texts. */
export function stemPattern(stems: readonly Stem[]): RegExp {
  const key = stems.join('|')
  let pattern = compiledStems.get(key)
  if (!pattern) {
    pattern = new RegExp(`(?:^|[^a-zа-я0-9])(?:${key})`)
    compiledStems.set(key, pattern)
  }
  return pattern
}

/** One of the stems, in a text that has none of the others: "потол", but not in «стен и потолка». */
export function alone(stems: readonly Stem[], others: readonly Stem[]): Stem {
  const other = `(?<![a-zа-я0-9])(?:${others.join('|')})`
  return `(?:${stems.join('|')})(?<!${other}.*)(?!.*${other})`
}

/** A text that has none of the stems: as a preference, it makes the ordinary thing the better one. */
export function without(stems: readonly Stem[]): Stem {
  const other = `(?<![a-zа-я0-9])(?:${stems.join('|')})`
  return `(?<!${other}.*)(?!.*${other})`
}

const WITH = '(?:со?|и|[+(]|вкл[а-я]*\\.?) ?(?:[а-я]+ )?'

/** A thing that comes along with another: "подлож" in «Ламинат с подложкой», «Ламинат + подложка». */
export function comesWith(thing: Stem): Stem {
  return `${WITH}${thing}`
}

/** The same thing where it comes by itself. */
export function byItself(thing: Stem): Stem {
  return `(?<!(?<![а-я])${WITH})${thing}`
}

export function matchesStems(text: string, rule: StemRule): boolean {
  return stemRuleTest(rule)(text)
}

/** What `matchesStems` tests with, for the same rule on many texts. */
export function stemRuleTest({ match, exclude = [] }: StemRule): (text: string) => boolean {
  const wanted = match.map(stemPattern)
  const refused = exclude.length > 0 ? stemPattern(exclude) : null
  return (text) => wanted.every((pattern) => pattern.test(text)) && !refused?.test(text)
}
