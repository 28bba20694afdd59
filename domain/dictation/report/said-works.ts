// Which works and surfaces the words of a clause speak of. What stands behind a preposition is what
// the work is for or where it is, and chooses none by itself: "грунтовка под плитку".

import type { ReportClause } from './clause.ts'
import type { ClauseWords } from './clause-words.ts'
import {
  ASIDE_WEIGHT,
  conceptsOf,
  fallbackKey,
  isOfWork,
  isUnknown,
  surfacesOf,
  THING_WEIGHT,
} from './concepts.ts'
import { unitOf } from './tokens.ts'
import { isVerb } from './verbs.ts'
import { ADJECTIVE, isGenitive, mayBeNoun, PAST } from './word-forms.ts'
import { ABOUT_WORDS, ASIDE_WORDS } from './words.ts'

/** "Вынесли 12 мешков", "12 мешков вынесли": of what, goes without saying. */
export function carriesRubbish(words: ClauseWords, index: number): boolean {
  if (!/^вы(?:н[оеи]с|вез|воз)/.test(words.word(index))) return false

  return [index - 1, index + 1, index + 2].some((at) =>
    /^(?:мешок|контейнер)$/.test(unitOf(words.word(at)) ?? ''),
  )
}

/** `known` are the concepts of the estimate. */
export function readWorks(
  words: ClauseWords,
  clause: ReportClause,
  known: ReadonlySet<string>,
): void {
  const { concepts } = clause
  /** "Намучились с плиткой" is about tiles, "трещина в плитке" is not. */
  const about = new Map<string, number>()
  let namesThing = false
  let lead = ''
  for (const index of words.indexes) {
    const word = words.word(index)
    if (!words.isFree(index)) {
      lead = ''
      continue
    }
    if (ASIDE_WORDS.has(word)) {
      lead = word
      continue
    }

    for (const surface of surfacesOf(word)) clause.surfaces.add(surface)
    if (carriesRubbish(words, index)) concepts.set('debris', 1)
    const found = conceptsOf(word)
    const isNew = isUnknown(word)
    const key = isNew ? keyOf(word, known) : undefined
    clause.content ||= isNew
    namesThing ||= isNew && mayBeNoun(word)

    const isAbout = ABOUT_WORDS.has(lead) || (lead === 'на' && /(?:е|[ая]х)$/.test(word))
    const isThing = key !== undefined && known.has(key) && mayBeNoun(word)
    // "Подключили" alone may be of anything.
    const own = isVerb(word) ? 0.5 : isThing ? THING_WEIGHT : 1
    for (const { key: name, weight } of key ? [{ key, weight: own }] : found) {
      if (isAbout) about.set(name, weight)
      // "Затирка швов плитки" lays no tiles.
      const isGrouted = concepts.has('grout') && isGenitive(word)
      const counts = lead === '' && !isGrouted ? weight : Math.min(weight, ASIDE_WEIGHT)
      concepts.set(name, Math.max(concepts.get(name) ?? 0, counts))
    }
    if (!isLedOn(word, words.word(index + 1))) lead = ''
  }

  const isNamed = [...concepts].some(([key, weight]) => weight >= 1 && !key.startsWith('w:'))
  if (isNamed) return
  if (!namesThing) for (const [key, weight] of about) concepts.set(key, weight)
  // "Уложили подложку" lays no tiles.
  else for (const [key, weight] of concepts) if (weight < 1) concepts.set(key, ASIDE_WEIGHT)
}

/** Short words are mostly none that name a work: "трап" is, where the estimate has one. */
function keyOf(word: string, known: ReadonlySet<string>): string | undefined {
  const key = fallbackKey(word)
  return key && (word.length > 4 || known.has(key)) ? key : undefined
}

/** Whether a preposition reaches past a word: "под чистовую покраску", "перед укладкой плитки". */
function isLedOn(word: string, next: string): boolean {
  const isOfIt = conceptsOf(word).length > 0 && isOfWork(next)
  return (ADJECTIVE.test(word) && !PAST.test(next)) || isOfIt
}
