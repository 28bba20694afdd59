// What two names may differ in for one to be a typo of the other. People mistype letters inside
// words; another number, another abbreviation or another first letter is another thing.

/** A folded name, taken apart once for many comparisons. */
export interface TypoKey {
  text: string
  /** In letters, not in UTF-16 units. */
  length: number
  words: readonly string[]
  /** Its numbers in their order, Roman ones too: keys with other numbers are no typos. */
  numbers: string
  abbreviations: readonly string[]
  /** A bit for each letter of the alphabet that occurs. */
  letters: number
}

const VOWEL = /[аеёиоуыэюяaeiouy]/i
const ROMAN_NUMERAL = /^[ivx]+$/

export function hasVowel(word: string): boolean {
  return VOWEL.test(word)
}

export function typoKey(text: string): TypoKey {
  const words = text.split(' ')
  const romans = words.filter((word) => ROMAN_NUMERAL.test(word))
  return {
    text,
    length: [...text].length,
    words,
    numbers: [...(text.match(/[0-9]+/g) ?? []), ...romans].join(' '),
    abbreviations: words.filter(isAbbreviation),
    letters: lettersOf(text),
  }
}

function lettersOf(text: string): number {
  let letters = 0
  for (const letter of text) letters |= 1 << (letter.codePointAt(0)! & 31)
  return letters
}

/**
 * The least number of changes between two keys, told by the letters that only one of them has: a
 * changed letter makes two such. Costs far less than the distance itself.
 */
export function leastDistance(a: TypoKey, b: TypoKey): number {
  let changed = 0
  for (let bits = a.letters ^ b.letters; bits !== 0; bits &= bits - 1) changed += 1
  return changed / 2
}

/** «пвх», «гкл»: at least two letters and no vowel. */
function isAbbreviation(word: string): boolean {
  return !hasVowel(word) && /^[^\d]*\p{L}[^\d]*\p{L}[^\d]*$/u.test(word)
}

export function haveTypoShape(a: TypoKey, b: TypoKey): boolean {
  if (a.numbers !== b.numbers) return false
  if (a.words.length !== b.words.length) {
    return (
      a.abbreviations.every((word) => b.text.includes(word)) &&
      b.abbreviations.every((word) => a.text.includes(word))
    )
  }
  return a.words.every((word, i) => {
    const other = b.words[i]!
    if (word === other) return true
    if (a.abbreviations.includes(word) && b.abbreviations.includes(other)) return false
    return word.codePointAt(0) === other.codePointAt(0)
  })
}
