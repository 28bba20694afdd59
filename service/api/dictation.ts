// The stand-in for the AI that reads a room dictation. It reads a little more than the rules of the
// phone, contradicts them once and invents a number once, so that all of this can be tried.

import {
  checkAiDictation,
  commandKey,
  type DictationParseBody,
  type DictationParseResponse,
} from '@crew/domain/dictation/ai'
import {
  DICTATION_FRAGMENT_MAX,
  type DictationCommand,
  type DictationReading,
} from '@crew/domain/dictation/commands'
import { parseDictation } from '@crew/domain/dictation/parse'
import type { Context } from '../context.ts'
import { type BrigadeCall, projectFor } from '../http/callers.ts'
import { Refusal } from '../http/refusal.ts'
import { MODEL } from './readings.ts'

const A_DAY_MS = 86_400_000

export function readDictation(
  call: BrigadeCall & { body: DictationParseBody },
): DictationParseResponse {
  const { projectId, text, room } = call.body
  projectFor(call, projectId)
  refuseWithoutAi(call.context)

  const { commands, unknown } = readWithSides(text)
  const second = secondOpinions(text)
  const replaced = new Set(second.map(commandKey))
  const candidates = [
    ...commands.filter((command) => !replaced.has(commandKey(command))),
    ...second,
  ]
  return { ...checkAiDictation(text, candidates, room), unknown, model: MODEL }
}

export function refuseWithoutAi({ switches }: Context): void {
  const { dictation } = switches.ai
  if (dictation === 'disabled') throw new Refusal(503, 'ai_disabled', 'ИИ сейчас выключен.')
  if (dictation === 'failed') throw new Refusal(502, 'ai_failed', 'ИИ не ответил.')
}

/** A pending dictation is answered after every client has given up. */
export function dictationDelayMs({ switches, dictationMs }: Context): number {
  return switches.ai.dictation === 'pending' ? A_DAY_MS : (switches.ai.delayMs ?? dictationMs)
}

/** Reads "сторона" as "стена". What it finds keeps the user's words. */
function readWithSides(text: string): Pick<DictationReading, 'commands' | 'unknown'> {
  // Blanks fill up the shorter word, so that both texts have their words in the same places.
  const asWalls = text.replace(/сторон([аеуы])(?!\p{L})/giu, 'стен$1  ')
  const { commands, unknown } = parseDictation(asWalls)
  const said = (read: string) => {
    const start = asWalls.indexOf(read)
    const end = start + read.length
    return (text.slice(start, end) + restOfWord(text, end)).slice(0, DICTATION_FRAGMENT_MAX)
  }

  return {
    commands: commands.map((command) => ({ ...command, text: said(command.text) })),
    unknown: unknown.map(said),
  }
}

function restOfWord(text: string, from: number): string {
  return /^\p{L}*/u.exec(text.slice(from))?.[0] ?? ''
}

/** Readings that differ from those of the rules. */
const SECOND_OPINIONS: DictationCommand[] = [
  { kind: 'wallLength', wall: 1, mm: 450, text: 'стена 1 2 45' }, // the rules read 2,45 m
  { kind: 'wallLength', wall: 3, mm: 3500, text: 'сторона 3 примерно' }, // nobody said 3,5 m
]

function secondOpinions(text: string): DictationCommand[] {
  return SECOND_OPINIONS.filter((command) => text.toLowerCase().includes(command.text))
}
