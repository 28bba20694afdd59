// What takes back the statement before it. A plain length takes the place of another: "стена 1 два
// сорок, нет, два тридцать". Where it isn't plain what is meant, neither is stored: "окно 120 на
// 140, нет, 130", "дверь на второй стене уберём".

import type { DictationCommand } from './commands.ts'
import { isShort, roomMm } from './length-reader.ts'
import { isCounted, type Token } from './numbers.ts'
import { type LastStatement, matters, type Reader } from './reader.ts'
import { isRoomTalk } from './room-words.ts'
import { AT_WALL, WALL_WORDS, wordSet } from './words.ts'

const TAKES_BACK = wordSet(
  'нет вернее точнее ой извиняюсь извини извините пардон стоп ошибся ошиблась ошибка вру тьфу ' +
    'неправильно неверно то есть',
)
const CANCELS =
  /^(?:отмен|зачерк|забуд|сотр|сбро|погод|подожд|наоборот|местами|поменя|или$|либо$|хотя$)/

/** Done to a thing, it leaves nothing to draw: "убрать", "заложено", "не нужен". */
const REMOVES =
  /^(?:убер|убир|убра|удал|сним|снос|снес|снят|демонт|разбер|разбир|слома|лома|сруб|среза|выки|выбр|вынес|вынос|залож|заклад|задел|замур|заши|закры|перен|перест|отсутств|лишн|нету$|не$)/

/** "хотят", "планируется", "была" */
const VERB = /^.{2,}(?:ть|ти|чь|ем|им|ут|ют|ат|ят|ет|ит|тся|л|ла|ло|ли|йте|ите)$/
/** Verbs that say no more than that a thing is there, or is measured. */
const SHOWS =
  /^(?:сто[ия]т|вис[ия]т|наход|име[ею]|ид[еу]т|располо|стави|постав|добав|дела|сдела|запи|пиш)/

/** Two lengths that differ less may be one, said again. */
const SAID_AGAIN = 0.1

/** Whether a word before a thing says what becomes of it: "убрать дверь", "хотят окно". */
export function isWorkOnThing(word: string): boolean {
  return REMOVES.test(word) || (VERB.test(word) && !SHOWS.test(word) && !isRoomTalk(word))
}

export function correction(r: Reader): boolean {
  const start = r.pos
  const { last } = r
  if (!last) return false

  const between = r.tokens.slice(last.end, start)
  const follows = between.every((token) => !matters(token))
  if (follows && replacement(r, start, last)) return true
  if (!(follows && takesBack(r)) && !isSaidAgain(r, last, between)) return false

  r.pos++
  r.withdrawLast()
  return r.leaveUnread()
}

function takesBack(r: Reader): boolean {
  const word = r.word()
  if (word === undefined || isAbsence(r)) return false
  if (word === 'то' || word === 'есть') return word === 'то' && r.word(1) === 'есть'
  return TAKES_BACK.has(word) || CANCELS.test(word) || REMOVES.test(word)
}

/** "Потолок будет 2 60, сейчас 2 70": nobody knows which of the two counts. */
function isSaidAgain(r: Reader, last: LastStatement, between: readonly Token[]): boolean {
  const command = r.commands[last.firstCommand]
  const words = between.filter(({ t }) => t !== 'sep')
  const isNear = words.length > 0 && words.filter(matters).length <= 1
  if (r.tok()?.t !== 'num' || !isNear || !command || !hasLength(command)) return false

  return r.peek(() => {
    const length = r.length()
    if (!length || r.isDistance() || r.pairFollows()) return false
    return Math.abs(roomMm(length) - command.mm) < command.mm * SAID_AGAIN
  })
}

/** "нет окон", not "нет, на второй" */
function isAbsence(r: Reader): boolean {
  const next = r.word(1)
  const isNoun = next !== undefined && next !== 'это' && !r.wordIn(AT_WALL, 1)
  return r.word() === 'нет' && isNoun && !isCounted(1, next)
}

function replacement(r: Reader, start: number, last: LastStatement): boolean {
  if (!r.takeWord(TAKES_BACK)) return false

  while (r.takeSeparator() || r.takeWord(TAKES_BACK)) {}
  const length = r.length()
  const isPlain =
    length &&
    !isShort(length) &&
    !r.isDistance() &&
    !r.pairFollows() &&
    !r.wordIn(WALL_WORDS) &&
    !r.anotherNumberFollows()
  const commands = r.commands.slice(last.firstCommand)
  if (!isPlain || !commands.every(hasLength)) return r.decline(start)

  const mm = r.roomLength(start, length)
  if (mm === undefined) return true
  const text = r.textFrom(last.start)
  r.commands.splice(
    last.firstCommand,
    commands.length,
    ...commands.map((old) => ({ ...old, mm, text })),
  )
  return true
}

function hasLength(
  command: DictationCommand,
): command is Exclude<DictationCommand, { kind: 'wallAngle' | 'element' }> {
  return command.kind !== 'wallAngle' && command.kind !== 'element'
}
