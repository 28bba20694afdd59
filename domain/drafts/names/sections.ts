// One spelling for each section of a catalog, however people and photo readings write it:
// «Отделка стен», «отделка стен.» and «ОТДЕЛКА СТЕН» are one section, «Отдлка стен» is a typo of it.

import { normText } from '../../language/stems.ts'
import { editDistance } from './edit-distance.ts'
import { hasVowel, haveTypoShape, type TypoKey, typoKey } from './typo-shape.ts'

type Title = string | null | undefined

const MAX_SECTION_LENGTH = 100

/** The title without spare spaces and hanging punctuation; null when nothing is left. */
export function cleanSection(text: Title): string | null {
  const title = spaced(text ?? '')
    .replace(/[\s,;:]+$/, '')
    .slice(0, MAX_SECTION_LENGTH)
    .trim()
  return title || null
}

/** Titles with the same key are spellings of one section. */
export function sectionKey(text: Title): string {
  return spaced(normText(text ?? '')).replace(/[\s.,;:!?…·\-–—]+$/, '')
}

function spaced(text: string): string {
  return text.replace(/\s+/g, ' ').trim()
}

/** How many letters of a section title may be mistyped, by the length of the shorter key. */
export function sectionTypoLimit(length: number): number {
  return length < 8 ? 1 : 2
}

/** The best spelling of each section, by its key. */
export function sectionSpellings(titles: readonly Title[]): Map<string, string> {
  const counts = new Map<string, Map<string, number>>()
  for (const title of titles) {
    const spelling = cleanSection(title)
    const key = sectionKey(spelling)
    if (!spelling || !key) continue
    const spellings = counts.get(key) ?? new Map<string, number>()
    counts.set(key, spellings.set(spelling, (spellings.get(spelling) ?? 0) + 1))
  }
  return new Map([...counts].map(([key, spellings]) => [key, bestSpelling([...spellings])]))
}

export function uniqueSections(titles: readonly Title[]): string[] {
  return [...sectionSpellings(titles).values()]
}

type CountedSpelling = readonly [spelling: string, count: number]

/** The most frequent one; of equals the calmest letter case, then the first by character codes. */
function bestSpelling(spellings: readonly CountedSpelling[]): string {
  const [best] = spellings.toSorted(
    ([a, countA], [b, countB]) => countB - countA || caseRank(a) - caseRank(b) || (a < b ? -1 : 1),
  )
  return best![0]
}

/** 0 for «Отделка стен», 1 for «отделка стен», 2 for capitals and chance mixtures. */
function caseRank(spelling: string): number {
  const letters = spelling.match(/\p{L}/gu) ?? []
  const upper = letters.map((letter) => letter !== letter.toLowerCase())
  if (!upper.includes(true)) return 1
  return upper[0] && upper.includes(false) ? 0 : 2
}

/** A section as titles are compared with it. */
interface KnownSection {
  key: TypoKey
  spelling: string
}

function knownSection([key, spelling]: readonly [string, string]): KnownSection {
  return { key: typoKey(key), spelling }
}

/** The best spelling of the known section that the title spells or mistypes; null when in doubt. */
export function matchSection(title: Title, titles: readonly Title[]): string | null {
  return nearestSection(sectionKey(title), [...sectionSpellings(titles)].map(knownSection))
}

function nearestSection(key: string, sections: readonly KnownSection[]): string | null {
  const same = sections.find((section) => section.key.text === key)
  if (same || !key) return same?.spelling ?? null

  const wanted = typoKey(key)
  let nearest: KnownSection[] = []
  let least = Number.POSITIVE_INFINITY
  for (const section of sections) {
    if (!haveTypoShape(wanted, section.key)) continue
    const limit = sectionTypoLimit(Math.min(wanted.length, section.key.length))
    const distance = editDistance(key, section.key.text, limit)
    if (distance > limit || distance > least) continue
    nearest = distance < least ? [section] : [...nearest, section]
    least = distance
  }
  return nearest.length === 1 ? nearest[0]!.spelling : null
}

/** «ОТДЕЛКА СТЕН ГКЛ» as «Отделка стен ГКЛ»; a text with small letters stays as it is. */
export function calmCaps(text: string): string {
  const letters = (text.match(/\p{L}/gu) ?? []).join('')
  if (letters === letters.toLowerCase() || letters !== letters.toUpperCase()) return text

  const calmed = text.replace(/[\p{L}\p{N}]+/gu, (word) =>
    hasVowel(word) && !/\p{N}/u.test(word) ? word.toLowerCase() : word,
  )
  return calmed === text ? text : calmed.replace(/\p{L}/u, (letter) => letter.toUpperCase())
}

/**
 * Gives one spelling to all titles of a batch: that of a known section where there is one, else the
 * first of the batch. Keep one snapper for a batch.
 */
export function sectionSnapper(titles: readonly Title[]): (title: Title) => string | null {
  const known = [...sectionSpellings(titles)].map(knownSection)
  const own: KnownSection[] = []
  return (title) => {
    const cleaned = cleanSection(title)
    const key = sectionKey(cleaned)
    if (!cleaned || !key) return cleaned

    const found = nearestSection(key, known) ?? nearestSection(key, own)
    if (found) return found
    const spelling = calmCaps(cleaned)
    own.push(knownSection([key, spelling]))
    return spelling
  }
}
