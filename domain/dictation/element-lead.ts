// The words that open a statement about a thing on a wall, and what they already say of it:
// "двойная розетка", "старая чугунная батарея", "вывод под стиральную машину".

import type { PlumbingFixture, RadiatorKind } from '../records/room.ts'
import type { ElementLead } from './element-draft.ts'
import { isCounted } from './numbers.ts'
import type { Reader } from './reader.ts'
import { hidesTechPoint, type TechPoint, techPointAt } from './tech-points.ts'
import {
  ADD_WORDS,
  ELEMENT_WORDS,
  FIXTURE_SECOND_WORDS,
  FIXTURE_WORDS,
  GANG_WORDS,
  GAS_ADJECTIVES,
  GAS_APPLIANCES,
  GAS_NOUNS,
  KITCHEN_ADJECTIVES,
  OUTLET_WORDS,
  PIPE_WORDS,
  RADIATOR_KIND_WORDS,
  SHARED_WORDS,
  SHOWER_ROOM_WORDS,
} from './words.ts'

export interface LeadOrder {
  nth?: number
  add?: true
  isNew?: true
}

/** "второе", "ещё одна", "новый" before a thing. A count of one says nothing: "одна дверь". */
export function readOrder(r: Reader): LeadOrder {
  const token = r.tok()
  if (token?.t === 'ord') {
    r.pos++
    return token.value === 0 ? {} : { nth: token.value }
  }
  if (r.takeOneMore()) return { add: true }

  const adding = r.takeWord(ADD_WORDS)
  if (adding) return adding.startsWith('нов') ? { add: true, isNew: true } : { add: true }

  if (r.int() === 1 && r.isCount()) r.pos++
  return {}
}

/** Steps over the lead words of an element; undefined, without moving, when there are none. */
export function readLead(r: Reader): ElementLead | undefined {
  const start = r.pos
  if (r.word() === undefined) return undefined

  const whole = readTechPoint(r) ?? readBlock(r)
  if (whole) return whole

  const gang = readGang(r)
  const radiatorKind = readRadiatorKind(r)
  const lead = readThing(r)
  if (!lead) {
    r.pos = start
    return undefined
  }
  if (gang !== undefined) lead.gang = gang
  if (radiatorKind) lead.radiatorKind = radiatorKind
  return lead
}

/** Whether a new element statement starts here, without moving. */
export function elementStartsHere(r: Reader): boolean {
  return r.peek(() => {
    readOrder(r)
    return readLead(r) !== undefined
  })
}

function techPoint(r: Reader, from: number): TechPoint | undefined {
  return techPointAt(
    (ahead) => r.word(from + ahead),
    (ahead) => r.tok(from + ahead)?.t === 'num',
  )
}

function readTechPoint(r: Reader): ElementLead | undefined {
  const gang = GANG_WORDS.get(r.word() ?? '')
  if (gang !== undefined) {
    const point = techPoint(r, 1)
    if (point?.type !== 'lowvoltage') return undefined
    r.pos += 1 + point.words
    return { type: 'lowvoltage', gang }
  }

  const point = hidesTechPoint(r.word(-1)) ? undefined : techPoint(r, 0)
  if (!point) return undefined
  r.pos += point.words
  return { type: point.type }
}

/** "блок из трёх розеток" */
function readBlock(r: Reader): ElementLead | undefined {
  const gang = r.int(2) ?? 0
  const type = ELEMENT_WORDS.get(r.word(3) ?? '')
  const isBlock = r.word() === 'блок' && r.word(1) === 'из' && gang >= 1 && gang <= 6
  if (!isBlock || (type !== 'socket' && type !== 'switch')) return undefined

  r.pos += 4
  return { type, gang }
}

/** "двойная" before a socket or a switch. In "розетка двойная выключатель" it is no switch's. */
function readGang(r: Reader): number | undefined {
  const word = r.word() ?? ''
  const gang = GANG_WORDS.get(word)
  const type = ELEMENT_WORDS.get(r.word(1) ?? '')
  // "Двойная дверь" is one.
  if (gang !== undefined && (type === 'door' || type === 'window')) r.pos++
  const agrees = type === 'socket' || (type === 'switch' && !word.endsWith('ая'))
  if (gang === undefined || !agrees) return undefined

  r.pos++
  return gang
}

/** Up to two words before a radiator: "старая чугунная батарея". */
function readRadiatorKind(r: Reader): RadiatorKind | undefined {
  const isRadiator = (ahead: number) => ELEMENT_WORDS.get(r.word(ahead) ?? '') === 'radiator'
  let kind: RadiatorKind | undefined
  for (let words = 0; words < 2; words++) {
    const named = RADIATOR_KIND_WORDS.get(r.word() ?? '')
    const leads = isRadiator(1) || (r.wordIn(RADIATOR_KIND_WORDS, 1) && isRadiator(2))
    if (!named || !leads) break

    if (named !== 'plain') kind ??= named
    r.pos++
  }
  return kind
}

function readThing(r: Reader): ElementLead | undefined {
  const first = r.word()
  const second = r.word(1)
  if (first === undefined) return undefined

  const take = (words: number, lead: ElementLead): ElementLead => {
    r.pos += words
    return lead
  }

  if ((first === 'выход' || first === 'вывод') && second === 'под') {
    const load = r.word(2)
    if (load === 'свет' || load === 'светильник' || load === 'бра')
      return take(3, { type: 'light' })
  }
  if (first === 'точка' && second === 'света') return take(2, { type: 'light' })

  const pipe = readPipe(r)
  if (pipe) return pipe

  if (first.startsWith('подвесн') && FIXTURE_WORDS.get(second ?? '') === 'toilet') {
    return take(2, { type: 'plumbing', fixture: 'toilet', installation: true })
  }
  const plumbing = readPlumbing(r)
  if (plumbing) return plumbing

  if (first === 'дверной' || first === 'оконный') {
    return take(second === 'проем' ? 2 : 1, { type: first === 'дверной' ? 'door' : 'window' })
  }
  if (
    (first === 'вент' || first === 'вентиляционный') &&
    (second === 'канал' || second === 'короб')
  ) {
    return take(2, { type: 'vent' })
  }

  const type = ELEMENT_WORDS.get(first)
  if (!type) return undefined
  if (type === 'box' && second === 'вентиляции') return take(2, { type: 'vent' })
  // "Два бра" are several, too.
  const isCount = (r.int(-1) ?? 1) > 1 && r.isCount(-1) && !r.isRead(r.pos - 1)
  const isOne = isCounted(1, first) && !isCount
  if (isOne) return take(1, { type })
  return take(1, { type, several: true, ...(/[ая]$/.test(first) && { neuter: true }) })
}

/** Gas, shared shafts, heating and sewer pipes. */
function readPipe(r: Reader): ElementLead | undefined {
  const first = r.word() ?? ''
  const second = r.word(1)
  const secondIsPipe = second !== undefined && PIPE_WORDS.has(second)
  const take = (words: number, lead: ElementLead): ElementLead => {
    r.pos += words
    return lead
  }

  if (GAS_ADJECTIVES.has(first) && secondIsPipe) return take(2, { type: 'riser', medium: 'gas' })
  if (GAS_NOUNS.has(first) && !(second !== undefined && GAS_APPLIANCES.has(second))) {
    return take(1, { type: 'riser', medium: 'gas' })
  }
  if (SHARED_WORDS.has(first) && (secondIsPipe || /^(?:короб|шахт)/.test(second ?? ''))) {
    return take(2, { type: 'riser', medium: 'shared' })
  }
  if (first === 'отопительная' && second === 'труба') return take(2, { type: 'heating_pipe' })

  // Rooms know risers of water, sewage and gas. Another one would pass for water.
  if (first === 'стояк' && second === 'отопления') return take(2, { type: 'riser', undrawn: true })

  const isPipe = first === 'труба' || first === 'трубы'
  if (isPipe && second === 'газа') return take(2, { type: 'riser', medium: 'gas' })
  if ((isPipe || first === 'трубу') && second === 'отопления') {
    return take(2, { type: 'heating_pipe' })
  }
  if (isPipe && second === 'канализации') return take(2, { type: 'riser', medium: 'sewer' })
  if (isPipe && second === 'стояка') return take(2, { type: 'riser' })
  return undefined
}

/** "раковина", "вывод под стиральную машину". */
function readPlumbing(r: Reader): ElementLead | undefined {
  const second = r.word(1)
  const outletWords = r.wordIn(OUTLET_WORDS) && (second === 'под' || second === 'для') ? 2 : 0
  const found = fixtureAt(r, outletWords)
  if (!found) return undefined

  const lead: ElementLead = { type: 'plumbing', fixture: found.fixture }
  const word = r.word(outletWords)
  if (word?.startsWith('инсталляц')) lead.installation = true
  // "Смеситель ванны" is a part, "2 раковины" are several.
  if (outletWords === 0 && !isCounted(1, word) && isCounted(2, word)) lead.several = true
  if (outletWords > 0) lead.outlet = true
  r.pos += outletWords + found.words
  return lead
}

/** The plumbing fixture named at `ahead`, and how many words it takes. */
export function fixtureAt(
  r: Reader,
  ahead: number,
): { fixture: PlumbingFixture; words: number } | undefined {
  const word = r.word(ahead)
  const next = r.word(ahead + 1)
  if (word === undefined) return undefined

  if (word.startsWith('гигиеническ')) {
    return { fixture: 'hygienic_shower', words: next === 'душ' || next === 'душа' ? 2 : 1 }
  }
  if (KITCHEN_ADJECTIVES.has(word)) {
    const sink = FIXTURE_WORDS.get(next ?? '')
    const isSink = sink === 'sink' || sink === 'kitchen_sink'
    return isSink ? { fixture: 'kitchen_sink', words: 2 } : undefined
  }

  const fixture = FIXTURE_WORDS.get(word)
  if (!fixture) return undefined
  if (next !== undefined && FIXTURE_SECOND_WORDS.has(next)) return { fixture, words: 2 }

  // "В душевой" is a place.
  const before = r.word(ahead - 1)
  const isPlace = SHOWER_ROOM_WORDS.has(word) && (before === 'в' || before === 'во')
  return isPlace ? undefined : { fixture, words: 1 }
}
