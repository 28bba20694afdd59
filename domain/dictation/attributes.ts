// What may follow the name of a thing: its wall, sizes, frames and places. One attribute is read
// at a time into the draft; the first thing that fits none ends the statement.

import type { PlumbingFixture } from '../records/room.ts'
import { isCenteredType } from '../room/kinds.ts'
import { MAX_DICTATED_WALL } from './commands.ts'
import type { ElementDraft, ElementWall } from './element-draft.ts'
import { opensNextStatement, readElementWall, readHurriedWall } from './element-wall.ts'
import { readLandmark } from './landmarks.ts'
import { exact, type LengthReading } from './length-reader.ts'
import type { Reader } from './reader.ts'
import { isLowVoltagePurpose } from './tech-points.ts'
import { radiatorAttribute, riserAttribute, toiletAttribute } from './type-attributes.ts'
import {
  CEILING_WORDS,
  CORNER_WORDS,
  GANG_WORDS,
  PAIR_FIELDS,
  PLACE_WORDS,
  POST_WORDS,
  type SizeField,
  UNIT_WORDS,
  WALL_WORDS,
} from './words.ts'

const SIZED_FIXTURES: ReadonlySet<PlumbingFixture> = new Set([
  'bath',
  'shower',
  'washer',
  'dishwasher',
  'boiler',
  'towel_rail',
])

/** Reads one attribute; false, without moving, when none follows. */
export function readAttribute(r: Reader, draft: ElementDraft): boolean {
  const start = r.pos
  // After "розетка на стене 1" the next thing, too, has its wall behind it: "окно, стена 2".
  const wall =
    readElementWall(r, isCenteredType(draft.type) || r.contextTrails) ??
    (draft.wall === undefined ? readHurriedWall(r, draft.sizes.size > 0) : undefined)
  if (wall !== undefined) return takeWall(r, start, draft, wall)

  return (
    typeAttribute(r, draft) ||
    lowVoltagePurpose(r, draft) ||
    gang(r, draft) ||
    readLandmark(r) ||
    corner(r, draft) ||
    sizeOrPlace(r, draft)
  )
}

function takeWall(r: Reader, start: number, draft: ElementDraft, wall: ElementWall): boolean {
  const isOwnWord =
    (draft.fixture === 'toilet' && r.word()?.startsWith('инсталляц')) ||
    (draft.type === 'socket' && isLowVoltagePurpose(r.word()))
  if (draft.wall !== undefined || (wall !== 'here' && !isOwnWord && opensNextStatement(r, start))) {
    return r.decline(start)
  }

  draft.wall = wall
  draft.wallTrails = true
  return true
}

function typeAttribute(r: Reader, draft: ElementDraft): boolean {
  if (draft.type === 'radiator') return radiatorAttribute(r, draft)
  if (draft.type === 'riser') return riserAttribute(r, draft)
  return draft.type === 'plumbing' && draft.fixture === 'toilet' && toiletAttribute(r, draft)
}

/** "розетка для интернета", "розетка rj 45" */
function lowVoltagePurpose(r: Reader, draft: ElementDraft): boolean {
  if (draft.type !== 'socket') return false

  const words = r.word() === 'под' || r.word() === 'для' ? 2 : 1
  const purpose = r.word(words - 1)
  if (!isLowVoltagePurpose(purpose)) return false

  r.pos += words
  if (purpose === 'rj' && r.tok()?.t === 'num') r.pos++
  draft.type = 'lowvoltage'
  return true
}

/** "двойная", "блок из 4", "на 2 клавиши" */
function gang(r: Reader, draft: ElementDraft): boolean {
  const hasGang = draft.type === 'socket' || draft.type === 'switch' || draft.type === 'lowvoltage'
  if (!hasGang || draft.gang !== undefined) return false

  const named = GANG_WORDS.get(r.word() ?? '')
  if (named !== undefined) {
    draft.gang = named
    r.pos++
    return true
  }

  const isBlock = r.word() === 'блок' && r.word(1) === 'из'
  const count = isBlock
    ? r.int(2)
    : r.word() === 'на' && r.wordIn(POST_WORDS, 2)
      ? r.int(1)
      : undefined
  if (count === undefined || count < 1 || count > 6) return false

  draft.gang = count
  r.pos += 3
  return true
}

/** "в углу", "в левом углу", "в углу 2": at the wall's start. */
function corner(r: Reader, draft: ElementDraft): boolean {
  const start = r.pos
  const first = r.word()
  if (draft.sizes.has('offset') || (first !== 'в' && first !== 'во' && first !== 'у')) return false

  r.pos++
  if (r.word() === 'левом' || r.word() === 'самом') r.pos++
  const ordinal = r.tok()
  if (ordinal?.t === 'ord') r.pos++
  if (r.word() !== 'углу') return r.decline(start)

  r.pos++
  const wall = ordinal?.t === 'ord' ? ordinal.value : sizeFollowsCorner(r) ? undefined : r.number()
  draft.sizes.set('offset', exact(0))
  if (wall !== undefined) draft.wall ??= wall
  return true
}

/** Whether the number after "в углу" is a size and no wall: "30 на 40", "15 от пола", "10 секций". */
function sizeFollowsCorner(r: Reader): boolean {
  const isPlainlySize = r.word(1) === 'на' || r.wordIn(UNIT_WORDS, 1) || r.isSizeByWhatFollows(1)
  return isPlainlySize || ((r.int() ?? 0) >= 10 && r.sizePhrase(1) !== undefined)
}

function sizeOrPlace(r: Reader, draft: ElementDraft): boolean {
  const phrase = r.sizePhrase()
  if (phrase) {
    const start = r.pos
    r.pos += phrase.words.length
    if (r.word() === 'на' && r.tok(1)?.t === 'num') r.pos++
    const length = r.length()
    const field = length && fieldOfBoth(r, draft, phrase.field)
    if (!length || !field || draft.sizes.has(field)) return r.decline(start)

    draft.sizes.set(field, length)
    return true
  }
  return techPointPlace(r, draft) || bareSize(r, draft)
}

/**
 * The field of a length with a phrase before it and perhaps one behind: "на расстоянии 50 от угла",
 * "высота 30 от пола". None when they don't agree: "отступ 50 от двери".
 */
function fieldOfBoth(r: Reader, draft: ElementDraft, field: SizeField): SizeField | undefined {
  if (r.unknownDistance()) return undefined

  const behind = r.word() === 'от' ? r.phraseOfNumberBefore() : undefined
  const agrees =
    behind?.field === field ||
    (behind?.field === 'elevation' && field === 'height' && isCenteredType(draft.type))
  if (!behind || !agrees) return field

  r.pos += behind.words.length
  return behind.field
}

/** "под потолком", "вдоль шкафа" of a low-voltage point or an LED strip. */
function techPointPlace(r: Reader, draft: ElementDraft): boolean {
  if (draft.type !== 'lowvoltage' && draft.type !== 'led') return false
  if (draft.type === 'led' && r.takeWord(CEILING_WORDS)) return true
  if (!r.wordIn(PLACE_WORDS)) return false

  const next = r.word(1)
  const place = r.word() === 'рядом' && (next === 'с' || next === 'со') ? 2 : 1
  const isThing =
    r.word(place) !== undefined &&
    !r.wordIn(WALL_WORDS, place) &&
    !r.wordIn(CORNER_WORDS, place) &&
    !r.wordIn(UNIT_WORDS, place)
  if (!isThing) return false

  r.pos += place + 1
  r.takeWord(CEILING_WORDS)
  return true
}

/** "120 на 140", "30 от пола", "90" */
function bareSize(r: Reader, draft: ElementDraft): boolean {
  const start = r.pos
  const length = r.length()
  const numbersWall = r.wordIn(WALL_WORDS) && (r.int(-1) ?? 0) <= MAX_DICTATED_WALL
  if (!length || numbersWall || r.unknownDistance()) return r.decline(start)

  const phrase = r.phraseOfNumberBefore()
  if (phrase) {
    if (draft.sizes.has(phrase.field)) return r.decline(start)
    r.pos += phrase.words.length
    draft.sizes.set(phrase.field, length)
    return true
  }

  if (tellsOwnSize(draft)) return r.decline(start)

  const [first, second, third] = PAIR_FIELDS[draft.type]
  if (!r.pairFollows()) {
    const single =
      draft.type === 'riser' ? 'depth' : isCenteredType(draft.type) ? 'offset' : 'width'
    if (draft.sizes.has(single)) return r.decline(start)
    draft.sizes.set(single, length)
    return true
  }

  if (draft.sizes.has(first) || draft.sizes.has(second)) return r.decline(start)
  draft.sizes.set(first, length)
  draft.sizes.set(second, lengthAfterOn(r))
  if (r.pairFollows() && !draft.sizes.has(third)) draft.sizes.set(third, lengthAfterOn(r))
  return true
}

/** "Ванна 170 на 70" tells how large it is, "раковина 60 на 55" where its pipes are. */
function tellsOwnSize({ fixture, outlet }: ElementDraft): boolean {
  return fixture !== undefined && SIZED_FIXTURES.has(fixture) && !outlet
}

/** The length after "на", which `pairFollows` has seen. */
function lengthAfterOn(r: Reader): LengthReading {
  r.pos++
  const length = r.length()
  if (!length) throw new Error('no length after "на"')
  return length
}
