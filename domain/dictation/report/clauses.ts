// Reads one clause of a dictated report: which work, surfaces, rooms and walls it names, what
// numbers it gives, and whether it says that a room is done or takes something back.
// A word is read once, by the first step that fits; the marks of all clauses are shared.

import type { ReportDay } from '../../records/reports.ts'
import { DICTATION_FRAGMENT_MAX } from '../commands.ts'
import type { Token } from '../numbers.ts'
import { conceptsOf, fallbackKey, surfacesOf } from './concepts.ts'
import { namesSomeRoom, type RoomProfile, roomsNamed, spokenKind } from './rooms.ts'
import {
  type ClauseSpan,
  isWallWord,
  type Marks,
  type SpokenUnit,
  sortedUnique,
  unitAfter,
  wordAt,
} from './tokens.ts'
import {
  ALL_WORDS,
  CORRECTION_LEADS,
  CORRECTION_WORDS,
  DOING_WORD,
  LEFT_WORD,
  MORE_WORDS,
  NOT_DONE_WORD,
  OF_WORD,
  OTHER_MEASURE,
  PART_WORD,
  REPORT_STOP_WORDS,
  type Surface,
  TIME_WORDS_AFTER,
  TIME_WORDS_BEFORE,
  WHOLE_DAY_WORDS,
  WHOLE_WORD,
} from './words.ts'

export interface ClauseNumber {
  value: number
  unit: SpokenUnit | null
  /** The number with its unit, as dictated. */
  text: string
}

export interface ReportClause {
  start: number
  end: number
  soft: boolean
  /** Concept to its weight. */
  concepts: Map<string, number>
  surfaces: Set<Surface>
  /** Null when none was named. */
  rooms: string[] | null
  walls: number[]
  /** The whole room is done. */
  whole: boolean
  numbers: ClauseNumber[]
  day: ReportDay | null
  /** Has words that are neither known nor to be ignored. */
  content: boolean
  /** Only takes back: "нет", "ой, то есть". */
  correction: boolean
  /** Begins by taking back: "нет, шпаклёвка". */
  corrects: boolean
  /** Says what was not done: "плитку не клали", "кроме стены 1", "завтра затирка". */
  denies: boolean
  /** "И" stands before it. */
  joined: boolean
  /** Its number comes on top of the one before: "ещё 5 квадратов". */
  adds: boolean
}

export function fragment(text: string, start: number, end: number): string {
  return text.slice(start, end).trim().slice(0, DICTATION_FRAGMENT_MAX)
}

export function readClause(
  text: string,
  tokens: readonly Token[],
  span: ClauseSpan,
  marks: Marks,
  walls: ReadonlyMap<number, readonly number[]>,
  rooms: readonly RoomProfile[],
): ReportClause {
  const reader = new ClauseReader(text, tokens, span, marks)
  if (reader.isCorrection()) return { ...reader.clause, correction: true }

  reader.readLead()
  reader.readDay()
  reader.readWhole(rooms)
  reader.readRooms(rooms)
  reader.readRest(walls)
  return reader.clause
}

class ClauseReader {
  readonly clause: ReportClause
  readonly #text: string
  readonly #tokens: readonly Token[]
  readonly #span: ClauseSpan
  readonly #marks: Marks
  /** Only a part is done, or something is not. */
  #isPart = false
  /** What follows is still to be done: "осталось 5 квадратов". */
  #isLeft = false
  /** Where the last number's text starts. */
  #numberStart = 0

  constructor(text: string, tokens: readonly Token[], span: ClauseSpan, marks: Marks) {
    this.#text = text
    this.#tokens = tokens
    this.#span = span
    this.#marks = marks
    const before = tokens[span.from - 1]
    this.clause = {
      start: tokens[span.from]?.start ?? 0,
      end: tokens[span.to - 1]?.end ?? 0,
      soft: span.soft,
      concepts: new Map(),
      surfaces: new Set(),
      rooms: null,
      walls: [],
      whole: false,
      numbers: [],
      day: null,
      content: false,
      correction: false,
      corrects: false,
      denies: false,
      joined: before?.t === 'sep' && before.w === 'и',
      adds: false,
    }
  }

  isCorrection(): boolean {
    return this.#indexes().every((index) => CORRECTION_WORDS.has(this.#word(index)))
  }

  readLead(): void {
    const { from, to } = this.#span
    if (to - from < 2 || !CORRECTION_LEADS.has(this.#word(from))) return

    this.clause.corrects = true
    this.clause.start = this.#tokens[from + 1]?.start ?? this.clause.start
    this.#marks[from] = 'used'
  }

  /** "полдня", "пол дня", "половину дня", "весь день" */
  readDay(): void {
    for (const index of this.#indexes()) {
      const word = this.#word(index)
      const next = this.#word(index + 1)
      if (word === 'полдня') {
        this.clause.day = 'half'
        this.#use(index, 1)
      } else if ((word === 'пол' || word.startsWith('половин')) && next === 'дня') {
        this.clause.day = 'half'
        this.#use(index, 2)
      } else if (WHOLE_DAY_WORDS.has(word) && next === 'день') {
        this.clause.day = 'full'
        this.#use(index, 2)
      }
    }
  }

  /** "полностью", "до конца", "вся кухня"; none of them after "не" or with "почти". */
  readWhole(rooms: readonly RoomProfile[]): void {
    let deniedUpTo = -1
    for (const index of this.#indexes()) {
      if (this.#marks[index]) continue

      const word = this.#word(index)
      if (PART_WORD.test(word)) this.#isPart = true
      const length = this.#wholeWords(index, rooms)
      if (length === 0) continue

      this.#use(index, length)
      // "Не до конца доделали" denies both.
      if (this.#word(index - 1) === 'не' || deniedUpTo === index) deniedUpTo = index + length
      else this.clause.whole = true
    }
    this.#isPart ||= deniedUpTo >= 0
    if (this.#isPart) this.clause.whole = false
  }

  /** How many words at `index` say that all is done. */
  #wholeWords(index: number, rooms: readonly RoomProfile[]): number {
    const word = this.#word(index)
    const next = this.#word(index + 1)
    if (WHOLE_WORD.test(word)) return 1
    if (word === 'до' && next === 'конца') return 2
    if (!ALL_WORDS.has(word)) return 0
    if (/^(?:комнат|помещен)/.test(next)) return 2

    const isPlace =
      isWallWord(next) ||
      surfacesOf(next).length > 0 ||
      namesSomeRoom(next, rooms) ||
      spokenKind(next) !== undefined
    return isPlace ? 1 : 0
  }

  readRooms(rooms: readonly RoomProfile[]): void {
    for (const index of this.#indexes()) {
      const word = this.#word(index)
      if (this.#marks[index] || word.length < 3) continue

      const near = this.#numberNear(index)
      const candidates = this.#mayNameRoom(word) ? roomsNamed(word, near?.value, rooms) : []
      if (candidates.length === 0) continue

      this.#use(index, 1)
      const numbered = candidates.filter((room) => near && room.number === near.value)
      if (near && numbered.length > 0) this.#marks[near.index] = 'room'
      const plain = candidates.filter((room) => room.number === null)
      const chosen = numbered.length > 0 ? numbered : plain.length > 0 ? plain : candidates
      this.#addRooms(chosen.map(({ id }) => id))
    }
  }

  /** "Залил" sounds like the room "Зал" but tells of a screed. */
  #mayNameRoom(word: string): boolean {
    return !/л[аи]?$/.test(word) || spokenKind(word) !== undefined || conceptsOf(word).length === 0
  }

  /** The number beside a room's word: "комната 2", "вторая комната", "комната номер 2". */
  #numberNear(index: number): { index: number; value: number } | undefined {
    const places = [index - 1, index + 1]
    if (this.#word(index + 1) === 'номер') places.push(index + 2)
    for (const place of places) {
      const token = this.#tokens[place]
      const isInside = place >= this.#span.from && place < this.#span.to && !this.#marks[place]
      const isNumber = token?.t === 'ord' || (token?.t === 'num' && token.int)
      if (isInside && isNumber) return { index: place, value: token.value }
    }
    return undefined
  }

  /** A second word narrows the rooms ("большая ванная") or names more ("кухня коридор"). */
  #addRooms(ids: string[]): void {
    const named = this.clause.rooms
    const both = named?.filter((id) => ids.includes(id)) ?? []
    this.clause.rooms = both.length > 0 ? both : [...new Set([...(named ?? []), ...ids])]
  }

  readRest(walls: ReadonlyMap<number, readonly number[]>): void {
    const { clause } = this
    for (const index of this.#indexes()) {
      const named = walls.get(index)
      if (named) {
        if (!this.#isLeft) clause.walls.push(...named)
        clause.surfaces.add('wall')
        this.#use(index, 1)
      } else if (!this.#marks[index]) {
        if (this.#tokens[index]?.t === 'num') this.#readNumber(index)
        else this.#readWord(index)
      }
    }
    // Half of a wall must not count as the wall.
    const isUnmeasured = this.#isPart && clause.numbers.length === 0
    clause.walls = isUnmeasured ? [] : sortedUnique(clause.walls)
    // "Закончили стену 1" is done with that wall, not with the room.
    if (clause.walls.length > 0) clause.whole = false
  }

  #readNumber(index: number): void {
    const token = this.#tokens[index]
    if (token?.t !== 'num') return

    const before = this.#word(index - 1)
    const isTime = TIME_WORDS_BEFORE.has(before)
    const next = this.#word(index + 1)
    const isOther = TIME_WORDS_AFTER.has(next) || OTHER_MEASURE.test(next)
    if (isTime || isOther || this.#text[token.end] === '%') {
      this.#use(index, isOther ? 2 : 1)
      return
    }

    const found = unitAfter(this.#tokens, index)
    const last = Math.min(index + (found?.tokens ?? 0), this.#span.to - 1)
    if (this.#isLeft || before === OF_WORD || this.#leavesBehind(last)) {
      this.#use(index, last - index + 1)
      return
    }

    if (MORE_WORDS.has(before)) this.clause.adds = true
    const each = before === 'по' ? this.#piecesBefore() : undefined
    this.#numberStart = each?.start ?? token.start
    this.clause.numbers.push({
      value: each ? Math.round(each.count * token.value * 1000) / 1000 : token.value,
      unit: (found ?? this.#unitOfNext(index))?.unit ?? null,
      text: this.#text.slice(this.#numberStart, this.#tokens[last]?.end),
    })
    this.#use(index, last - index + 1)
  }

  /** "5 квадратов осталось", but neither "12 осталось 5" nor "12 осталась стена 3". */
  #leavesBehind(index: number): boolean {
    return this.#word(index + 1) === 'осталось' && this.#tokens[index + 2]?.t !== 'num'
  }

  /** A recogniser writes "12,2 квадрата" as "12 2 квадрата": the unit is of both. */
  #unitOfNext(index: number): { unit: SpokenUnit } | undefined {
    const isNumber = this.#tokens[index + 1]?.t === 'num' && !this.#marks[index + 1]
    return isNumber ? unitAfter(this.#tokens, index + 1) : undefined
  }

  /** What "по 2 метра" is said of: "3 штуки по 2 метра", "стены 1 и 2 по 5 квадратов". */
  #piecesBefore(): { count: number; start?: number } | undefined {
    const { numbers, walls } = this.clause
    const pieces = numbers.pop()
    if (!pieces) return walls.length > 1 ? { count: walls.length } : undefined
    return { count: pieces.value, start: this.#numberStart }
  }

  #readWord(index: number): void {
    const word = this.#word(index)
    if (word === '') return

    const { clause } = this
    const concepts = conceptsOf(word)
    const surfaces = surfacesOf(word)
    for (const surface of surfaces) clause.surfaces.add(surface)
    for (const { key, weight } of concepts) {
      clause.concepts.set(key, Math.max(clause.concepts.get(key) ?? 0, weight))
    }
    const isDenied = this.#word(index - 1) === 'не'
    if (isDenied || LEFT_WORD.test(word)) this.#isLeft = true
    if (isDenied && (concepts.length > 0 || DOING_WORD.test(word))) clause.denies = true
    if (NOT_DONE_WORD.test(word)) clause.denies = true
    if (concepts.length + surfaces.length > 0 || REPORT_STOP_WORDS.has(word)) return

    clause.content = true
    const key = fallbackKey(word)
    if (key) clause.concepts.set(key, 1)
  }

  #indexes(): number[] {
    const { from, to } = this.#span
    return Array.from({ length: to - from }, (_, i) => from + i)
  }

  /** The word at an index inside the clause, else an empty text. */
  #word(index: number): string {
    return index >= this.#span.from && index < this.#span.to ? wordAt(this.#tokens, index) : ''
  }

  #use(index: number, count: number): void {
    for (let i = index; i < index + count; i++) this.#marks[i] = 'used'
  }
}
