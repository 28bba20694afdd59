// Takes back the length just said: "стена 1 два сорок, нет, два тридцать". Only a plain length in
// the place of another is understood; everything else after "нет" stays unread.

import type { DictationCommand } from './commands.ts'
import { isShort } from './length-reader.ts'
import type { Reader } from './reader.ts'
import { WALL_WORDS } from './words.ts'

const TAKES_BACK = new Set(['нет', 'вернее', 'точнее', 'ой', 'извиняюсь', 'то', 'есть'])

export function correction(r: Reader): boolean {
  const start = r.pos
  const { last } = r
  const follows = last && r.tokens.slice(last.end, start).every(({ t }) => t === 'sep')
  if (!follows || !r.takeWord(TAKES_BACK)) return false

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
