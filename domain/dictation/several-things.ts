// The rule for several things that are all alike: "на второй стене две розетки 30 от пола". Things that
// differ stay unread: "два окна, первое 140 на 150, второе 90 на 140".

import { isCenteredType } from '../room/kinds.ts'
import type { ElementCommand } from './commands.ts'
import type { ElementDraft } from './element-draft.ts'
import { fixtureAt } from './element-lead.ts'
import { finishElement, isTakenAway, readDraft } from './element-rule.ts'
import { readEachWall, readElementWall } from './element-wall.ts'
import { isShort } from './length-reader.ts'
import type { Reader } from './reader.ts'
import { settleUnnamedWall } from './unnamed-wall.ts'
import { isOneOfMany } from './wall-name.ts'
import { ELEMENT_WORDS, WALL_WORDS, wordSet } from './words.ts'

/** "две розетки 30 от пола, другая …", "… обе от угла 40" */
const GOES_ON = wordSet('другая другое другой обе оба остальные')

export function severalThings(r: Reader): boolean {
  const start = r.pos
  const draft = readDraft(r, true)
  const isPlaced = draft && (!isCenteredType(draft.type) || isOnNamedWall(r, draft))
  if (!draft?.count || !isPlaced || !areAlike(r, draft) || isTakenAway(r, start)) {
    return r.decline(start)
  }
  if (draft.wall === undefined) settleUnnamedWall(r, draft)
  const before = r.commands.length
  finishElement(r, start, draft)
  const thing = r.commands[before]
  if (thing?.kind === 'element') r.commands.splice(before, 1, ...repeated(r, thing, draft.count))
  r.beginRow('things', draft.count)
  return true
}

/** The wall's first, second and so on, unless others were told of before: then these are more. */
function repeated(r: Reader, thing: ElementCommand, count: number): ElementCommand[] {
  const hasOthers = r.commands.some(
    (other) =>
      other !== thing &&
      other.kind === 'element' &&
      other.type === thing.type &&
      other.wall === thing.wall,
  )
  return Array.from({ length: count }, (_, index) =>
    hasOthers ? { ...thing, add: true } : { ...thing, nth: index + 1 },
  )
}

/** "на второй и на четвёртой по две розетки", "на первой и третьей по окну 140 на 150" */
export function thingsOnEachWall(r: Reader): boolean {
  const start = r.pos
  const walls = readEachWall(r)
  const draft = walls && readDraft(r, true)
  if (!draft || draft.wall !== undefined) return r.decline(start)

  const before = r.commands.length
  for (const wall of walls) finishElement(r, start, { ...draft, wall })
  const { count } = draft
  for (const thing of r.commands.splice(before)) {
    r.commands.push(...(count && thing.kind === 'element' ? repeated(r, thing, count) : [thing]))
  }
  r.beginRow('walls')
  return true
}

function isOnNamedWall(r: Reader, { wall }: ElementDraft): boolean {
  return typeof wall === 'number' || (wall === undefined && r.isUnderReference && !r.wallUnclear)
}

/** Two things never have one place, and what goes on with another size tells them apart. */
function areAlike(r: Reader, draft: ElementDraft): boolean {
  const { count = 0, sizes } = draft
  if (sizes.has('offset') || (sizes.size === 0 && areToldLater(r, draft))) return false

  return r.peek(() => {
    while (r.takeSeparator()) {}
    const next = r.tok()
    if (next?.t === 'num') {
      const countsOthers = r.isCount() && !isOneOfMany(next.raw) && !r.isSizeByWhatFollows(1)
      return countsOthers || r.numbersWall()
    }
    if (next?.t === 'ord') return next.value > count || measuresWall(r, next.value)
    // "две двери 80 на 2 и 90 на 2"
    const isRestOfPair = r.word() === 'на' && r.int(1) !== undefined && !r.numbersWall(1)
    return !isRestOfPair && r.word() !== 'метр' && !r.sizePhrase() && !r.wordIn(GOES_ON)
  })
}

/** "на первой стене два окна, розетка, окно 140 на 150, окно 90 на 140" */
function areToldLater(r: Reader, { type, fixture }: ElementDraft): boolean {
  return r.peek(() => {
    for (; r.tok() && r.tok()?.t !== 'ord' && readElementWall(r) === undefined; r.pos++) {
      const isSame = fixture
        ? fixtureAt(r, 0)?.fixture === fixture
        : r.word() !== undefined && ELEMENT_WORDS.get(r.word() ?? '') === type
      if (isSame) return true
    }
    return false
  })
}

/** "две двери 80 на 200, вторая 3 метра", but not "…, вторая 90 на 200" */
function measuresWall(r: Reader, wall: number): boolean {
  r.pos++
  r.takeWord(WALL_WORDS)
  const length = r.length()
  return wall > 1 && length !== undefined && !isShort(length) && !r.pairFollows() && !r.isDistance()
}
