// Reads a daily report, spoken or typed, into items: which work, which walls, how much. Clauses are
// walked in order; each names a work, or completes or corrects the item of the clause before it.

import { roundQuantity } from '../../estimate/money.ts'
import { pluralRu } from '../../estimate/text.ts'
import type { ProjectWork, ReportDay } from '../../records/reports.ts'
import { spokenTokens } from '../numbers.ts'
import { fragment, type ReportClause, type ReportDictationContext, readClause } from './clauses.ts'
import type { WorkProfile } from './concepts.ts'
import { type Estimate, estimateOf } from './estimate.ts'
import {
  pickQuantity,
  pickWork,
  type RoomPreference,
  SEVERAL_NUMBERS,
  type Wanted,
  type WorkBook,
  type WorkOption,
  type WorkPick,
} from './pick.ts'
import { partRunOns } from './run-ons.ts'
import { type Marks, markWalls, prepare, sortedUnique, splitClauses } from './tokens.ts'

export type ReportDictationItem = {
  /** The piece of the dictation that it was read from. */
  text: string
  lineId: string
  /** Counted from 1, ascending. */
  walls: number[]
  /** The whole room, or the whole work, is done. */
  whole: boolean
  quantity: number | null
}

export type ReportDictationProblem = {
  text: string
  message: string
  /** Works to choose from. */
  options?: WorkOption[]
  /** What was said for the work to be chosen. */
  draft?: Pick<ReportDictationItem, 'walls' | 'whole' | 'quantity'>
}

export type ReportDictationResult = {
  /** One for a work line, in the order in which they were named. */
  items: ReportDictationItem[]
  day: ReportDay | null
  unknown: string[]
  problems: ReportDictationProblem[]
}

export function parseReportDictation(
  text: string,
  context: ReportDictationContext,
): ReportDictationResult {
  const estimate = estimateOf(context)
  const tokens = spokenTokens(prepare(text))
  const marks: Marks = []
  const walls = markWalls(tokens, marks)
  const spans = partRunOns(splitClauses(tokens, marks), tokens, marks, estimate.works)
  const clauses = spans.map((span) => readClause(text, tokens, span, marks, walls, estimate.rooms))

  const walk = new ClauseWalk(text, estimate)
  clauses.forEach((clause, index) => {
    walk.step(clause, index, clauses[index + 1])
  })
  return walk.finish()
}

/** The item that following clauses may complete. */
type OpenItem = {
  item: ReportDictationItem
  work: ProjectWork
  /** What chose the work. */
  concepts: ReportClause['concepts']
  surfaces: ReportClause['surfaces']
  /** Its room was named, so another room means another item. */
  explicitRoom: boolean
  /** The last clause that touched it. */
  clause: number
  /** The question, while the work is still to be chosen: the item is then tentative. */
  choice?: ReportDictationProblem
}

/** What names an item: the words that chose its work, and where its text begins. */
type Origin = Pick<OpenItem, 'concepts' | 'surfaces'> & { start: number }

type Ambiguous = Extract<WorkPick, { kind: 'ambiguous' }>

class ClauseWalk {
  private readonly text: string
  private readonly works: readonly WorkProfile[]
  private readonly book: WorkBook
  private readonly result: ReportDictationResult = {
    items: [],
    day: null,
    unknown: [],
    problems: [],
  }
  private readonly starts = new Map<ReportDictationItem, number>()
  private readonly choices: OpenItem[] = []
  private last: OpenItem | undefined
  /** The room of the last work added or offered. */
  private room: string | null = null
  /** Rooms named alone, above their works: "Кухня. Штукатурка 12. Ванная. Плитка 8". */
  private heading: { rooms: string[]; clause: number } | undefined
  private correctionPending = false

  constructor(text: string, { works, book }: Estimate) {
    this.text = text
    this.works = works
    this.book = book
  }

  step(clause: ReportClause, index: number, next: ReportClause | undefined): void {
    if (clause.correction) {
      this.correctionPending = true
      if (this.last) this.last.clause = index
      return
    }
    const corrects = this.correctionPending || clause.corrects
    this.correctionPending = false
    this.result.day = clause.day ?? this.result.day
    const prev = this.last && this.last.clause >= index - 1 ? this.last : undefined

    if (clause.denies) this.leaveDenied(clause)
    else if (clause.concepts.size > 0) this.nameWork(clause, index, next, prev, corrects)
    else if (!corrects && this.readHeading(clause, index, prev)) return
    else if (prev && this.changeSurface(clause, index, prev, corrects)) return
    else if (prev && clause.rooms) this.changeRoom(clause, index, prev, corrects)
    else this.complete(clause, index, prev, corrects)
  }

  finish(): ReportDictationResult {
    for (const { choice, item } of this.choices) {
      const { walls, whole, quantity } = item
      if (choice) choice.draft = { walls: [...walls], whole, quantity }
    }
    const unknown = [...new Set(this.result.unknown.filter(Boolean))]
    return { ...this.result, unknown }
  }

  /** "Плитку не клали" is no item; "завтра продолжим" is nothing at all. */
  private leaveDenied(clause: ReportClause): void {
    const { concepts, walls, numbers, surfaces } = clause
    if (concepts.size + walls.length + numbers.length + surfaces.size > 0) this.leaveUnread(clause)
  }

  /** A room named alone, before any work or where such headings were used before. */
  private readHeading(clause: ReportClause, index: number, prev: OpenItem | undefined): boolean {
    const { rooms, numbers, walls, whole, surfaces, content } = clause
    const isAlone = !content && !whole && numbers.length + walls.length + surfaces.size === 0
    const isFirst = !prev && this.result.items.length === 0
    if (!rooms || !isAlone || !(isFirst || this.heading)) return false

    this.heading = { rooms: this.roomsOf(clause, index) ?? rooms, clause: index }
    this.last = undefined
    return true
  }

  /** The rooms of a clause or of its heading; "на кухне и в ванной штукатурка" has both. */
  private roomsOf({ rooms, soft }: ReportClause, index: number): string[] | null {
    const { heading } = this
    const joins = soft && rooms && heading?.clause === index - 1
    return joins ? [...new Set([...heading.rooms, ...rooms])] : (rooms ?? heading?.rooms ?? null)
  }

  /** "штукатурка стен на кухне 12 квадратов" */
  private nameWork(
    clause: ReportClause,
    index: number,
    next: ReportClause | undefined,
    prev: OpenItem | undefined,
    corrects: boolean,
  ): void {
    const borrowed = !clause.rooms && next?.soft ? next.rooms : null
    const explicit = this.roomsOf(clause, index)
    const pick = this.pick(clause, { explicit, context: this.room, borrowed })
    if (corrects && prev && pick.kind !== 'none') this.drop(prev)
    this.take(pick, clause, index, clause)
  }

  /** "штукатурка стен, потолок": the same work on another surface. */
  private changeSurface(
    clause: ReportClause,
    index: number,
    prev: OpenItem,
    corrects: boolean,
  ): boolean {
    const isNew = [...clause.surfaces].some((surface) => !prev.surfaces.has(surface))
    if (!isNew || clause.walls.length > 0) return false
    if (this.resolve(prev, clause, index)) return true

    const room = prev.work.roomId
    const pick = this.pick(
      { ...clause, concepts: prev.concepts },
      { explicit: clause.rooms ?? (room === null ? null : [room]) },
    )
    const [work, ...others] = pick.kind === 'ok' ? pick.works : []
    if (!work || others.length > 0 || work.lineId === prev.work.lineId) return false

    if (corrects) this.drop(prev)
    this.add(work, clause, index, { ...clause, concepts: prev.concepts })
    return true
  }

  /** "стены 1 и 2", "12 квадратов", "полностью": more about the item before. */
  private complete(
    clause: ReportClause,
    index: number,
    prev: OpenItem | undefined,
    corrects: boolean,
  ): void {
    const hasData = clause.walls.length > 0 || clause.whole || clause.numbers.length > 0
    if (!hasData || !prev) {
      if (hasData || clause.content) this.leaveUnread(clause)
      return
    }
    if (this.resolve(prev, clause, index)) return
    if (this.isOtherSurface(clause, prev)) {
      this.leaveUnread(clause)
      return
    }

    if (corrects && (clause.walls.length > 0 || clause.whole)) {
      prev.item.walls = []
      prev.item.whole = false
    }
    this.touch(prev, clause, index, corrects)
  }

  /** "Пол 4 квадрата" after plastered walls is no quantity of theirs. */
  private isOtherSurface({ surfaces, walls }: ReportClause, { work, choice }: OpenItem): boolean {
    const profile = this.works.find((known) => known.work === work)
    if (!profile || choice || walls.length > 0 || surfaces.size === 0) return false

    const own = profile.hinted ? new Set([profile.hinted]) : profile.surfaces
    return own.size > 0 && ![...surfaces].some((surface) => own.has(surface))
  }

  /** "на кухне" after a work: its room, or the same work in one more room. */
  private changeRoom(clause: ReportClause, index: number, prev: OpenItem, corrects: boolean): void {
    const { concepts, surfaces, item } = prev
    const pick = this.pick({ ...clause, concepts, surfaces }, { explicit: clause.rooms })
    const moves = !prev.explicitRoom || corrects
    const here = { concepts, surfaces, start: clause.start }

    if (pick.kind === 'ambiguous' && pick.options && isSameChoice(prev.choice, pick)) {
      if (!this.resolve(prev, clause, index)) this.touch(prev, clause, index)
      return
    }
    const isOne = pick.kind === 'ok' && pick.works.length === 1
    const isQuestion = pick.kind === 'ambiguous' && pick.options !== undefined
    if (!moves || !(isOne || isQuestion)) {
      // "Штукатурка кухня и ванная 22 квадрата": how much of it in which room?
      const isShared = clause.joined && clause.numbers.length > 0 && isEmpty(item)
      this.take(pick, isShared ? { ...clause, numbers: [] } : clause, index, here)
      if (isShared && pick.kind === 'ok') this.leaveUnread(clause)
      return
    }

    if (isOne && !prev.choice && pick.works[0]?.lineId === prev.work.lineId) {
      prev.explicitRoom = true
      this.touch(prev, clause, index)
      return
    }
    const start = this.starts.get(item) ?? clause.start
    this.drop(prev)
    this.take(pick, clause, index, { ...here, start })
    if (this.last) takeOver(this.last.item, item)
  }

  private pick(wanted: Wanted, preference: RoomPreference): WorkPick {
    return pickWork(wanted, this.works, this.book, preference)
  }

  /** Adds the works picked, or asks, or leaves the clause unread. */
  private take(pick: WorkPick, clause: ReportClause, index: number, origin: Origin): void {
    if (pick.kind === 'none') this.leaveUnread(clause)
    else if (pick.kind === 'ok') {
      for (const work of pick.works) this.add(work, clause, index, origin)
    } else if (pick.options) this.ask(pick, clause, index, origin)
    else this.problem(clause, pick.message)
  }

  private add(work: ProjectWork, clause: ReportClause, index: number, origin: Origin): OpenItem {
    let item = this.result.items.find(({ lineId }) => lineId === work.lineId)
    if (!item) {
      item = emptyItem(work.lineId)
      this.result.items.push(item)
      this.starts.set(item, origin.start)
    }
    return this.open({ item, work }, clause, index, origin)
  }

  private ask(pick: Ambiguous, clause: ReportClause, index: number, origin: Origin): void {
    const { message, options = [] } = pick
    const first = this.works.find(({ work }) => work.lineId === options[0]?.lineId)
    if (!first) return

    const choice = { text: this.fragmentOf(clause), message, options }
    this.result.problems.push(choice)
    const item = emptyItem(first.work.lineId)
    this.starts.set(item, origin.start)
    this.choices.push(this.open({ item, work: first.work, choice }, clause, index, origin))
  }

  private open(
    subject: Pick<OpenItem, 'item' | 'work' | 'choice'>,
    clause: ReportClause,
    index: number,
    { concepts, surfaces }: Origin,
  ): OpenItem {
    const open = {
      ...subject,
      concepts,
      surfaces,
      explicitRoom: clause.rooms !== null,
      clause: index,
    }
    this.fill(open, clause)
    this.room = subject.work.roomId ?? this.room
    this.last = open
    return open
  }

  private touch(open: OpenItem, clause: ReportClause, index: number, corrects = false): void {
    this.fill(open, clause, corrects)
    open.clause = index
  }

  private fill({ item, work }: OpenItem, clause: ReportClause, corrects = false): void {
    const room = work.roomId === null ? undefined : this.book.rooms.get(work.roomId)
    const known = clause.walls.filter((wall) => !room || wall <= room.walls)
    for (const wall of clause.walls) {
      if (!room || wall <= room.walls) continue
      const count = `${room.walls} ${pluralRu(room.walls, 'стена', 'стены', 'стен')}`
      this.problem(clause, `в комнате «${room.name}» ${count}, стены ${wall} нет`)
    }
    const hasMoreWalls = item.walls.length > 0 && known.some((wall) => !item.walls.includes(wall))
    item.walls = sortedUnique([...item.walls, ...known])
    // "Закончили" behind walls is said of these walls, "вся кухня" of the room.
    const ofRoom = clause.rooms !== null || clause.surfaces.size > 0 || item.walls.length === 0
    if (clause.walls.length > 0) item.whole = false
    else if (clause.whole && ofRoom) item.whole = true

    const { quantity, problem } = pickQuantity(clause.numbers, work)
    if (quantity !== null) {
      const before = corrects ? null : item.quantity
      item.quantity = this.withBefore(before, quantity, clause, hasMoreWalls)
    }
    if (problem) this.problem(clause, problem)
    item.text = fragment(this.text, this.starts.get(item) ?? clause.start, clause.end)
  }

  /**
   * The quantity of an item that had one before. A later number takes its place, unless it is said
   * of more work: "стена 1 12 квадратов, стена 2 10 квадратов", "12 квадратов и ещё 5".
   */
  private withBefore(
    before: number | null,
    quantity: number,
    clause: ReportClause,
    hasMoreWalls: boolean,
  ): number {
    if (before === null) return quantity

    const goesOn = clause.concepts.size === 0
    if (clause.adds || (goesOn && hasMoreWalls)) return roundQuantity(before + quantity)
    if (hasMoreWalls || (goesOn && clause.joined)) this.problem(clause, SEVERAL_NUMBERS)
    return quantity
  }

  private drop(open: OpenItem): void {
    const { result } = this
    result.problems = result.problems.filter((problem) => problem !== open.choice)
    result.items = result.items.filter((item) => item !== open.item)
    this.starts.delete(open.item)
    if (this.last === open) this.last = undefined
  }

  /** Answers an open question with what the clause adds: "… — потолок". */
  private resolve(open: OpenItem, clause: ReportClause, index: number): boolean {
    const { choice, item, concepts } = open
    if (!choice) return false

    const options = new Set(choice.options?.map(({ lineId }) => lineId))
    const surfaces = new Set([...open.surfaces, ...clause.surfaces])
    const pick = pickWork(
      { concepts, surfaces, numbers: clause.numbers, whole: clause.whole || item.whole },
      this.works.filter(({ work }) => options.has(work.lineId)),
      this.book,
    )
    if (pick.kind !== 'ok') return false

    const start = this.starts.get(item) ?? clause.start
    this.drop(open)
    for (const work of pick.works) {
      const added = this.add(work, clause, index, { concepts, surfaces, start })
      takeOver(added.item, item)
      added.explicitRoom ||= open.explicitRoom
    }
    return true
  }

  private leaveUnread(clause: ReportClause): void {
    this.result.unknown.push(this.fragmentOf(clause))
  }

  private problem(clause: ReportClause, message: string): void {
    this.result.problems.push({ text: this.fragmentOf(clause), message })
  }

  private fragmentOf({ start, end }: ReportClause): string {
    return fragment(this.text, start, end)
  }
}

function emptyItem(lineId: string): ReportDictationItem {
  return { text: '', lineId, walls: [], whole: false, quantity: null }
}

function isEmpty({ walls, whole, quantity }: ReportDictationItem): boolean {
  return walls.length === 0 && !whole && quantity === null
}

/** What was said for an item that gave way to another one. */
function takeOver(item: ReportDictationItem, from: ReportDictationItem): void {
  item.walls = sortedUnique([...item.walls, ...from.walls])
  item.whole ||= from.whole
  item.quantity ??= from.quantity
}

function isSameChoice(choice: ReportDictationProblem | undefined, pick: Ambiguous): boolean {
  const lines = (options: WorkOption[] = []) => options.map(({ lineId }) => lineId).join('\n')
  return choice !== undefined && lines(choice.options) === lines(pick.options)
}
