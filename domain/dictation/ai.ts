// The service's AI reads room dictation that the rules could not read whole. Here are the request
// and the answer, and the check that lets through only what was really said: a command passes when
// the rules read the same, or when every number in it was spoken.

import * as v from 'valibot'
import { normText } from '../language/stems.ts'
import { EntityId, intBetween, textUpTo, trimmedBetween } from '../records/fields.ts'
import { ElementType, type Room } from '../records/room.ts'
import { INPUT_TEXT_MAX } from '../records/sync.ts'
import { RADIATOR_SECTION_MM } from '../room/fittings.ts'
import { isCenteredType } from '../room/kinds.ts'
import {
  DICTATION_FRAGMENT_MAX,
  type DictationCommand,
  DictationCommandSchema,
  type DictationProblem,
  type ElementCommand,
  MAX_DICTATED_WALL,
  TECHPOINT_NOT_DICTATED,
} from './commands.ts'
import { parseDictation } from './parse.ts'
import { dictationNumbers } from './said-numbers.ts'
import { techPointMention } from './tech-points.ts'

/** How long the phone waits for an AI reading, of a room or of a daily report. */
export const DICTATION_AI_TIMEOUT_MS = 60_000
export const DICTATION_AI_PER_MINUTE = 30

export const AI_INVENTED_NUMBER = 'ИИ предложил число, которого не было'
export const AI_NO_SUCH_WALL = 'нет стены с таким номером'
export const AI_NO_FIXTURE = 'не понял, какой прибор'

/** What the AI is told about the room. Walls are counted from 1. */
export const DictationRoomContextSchema = v.object({
  walls: intBetween(0, 100),
  elements: v.pipe(
    v.array(v.object({ type: ElementType, wall: intBetween(1, 100) })),
    v.maxLength(200),
  ),
})
export type DictationRoomContext = v.InferOutput<typeof DictationRoomContextSchema>

export const DictationParseBody = v.object({
  projectId: EntityId,
  text: trimmedBetween(1, INPUT_TEXT_MAX),
  room: DictationRoomContextSchema,
})
export type DictationParseBody = v.InferOutput<typeof DictationParseBody>

/** A piece that was read but refused, with the reason. */
export const RejectedFragment = v.object({
  text: textUpTo(DICTATION_FRAGMENT_MAX),
  message: textUpTo(200),
})

export const DictationParseResponse = v.object({
  commands: v.array(DictationCommandSchema),
  /** Fragments that the AI left unread as well. */
  unknown: v.array(textUpTo(DICTATION_FRAGMENT_MAX)),
  rejected: v.array(RejectedFragment),
  /** Name of the AI model. */
  model: v.string(),
})
export type DictationParseResponse = v.InferOutput<typeof DictationParseResponse>

export function dictationRoomContext(room: Room): DictationRoomContext {
  const numbers = new Map(room.walls.map((wall, index) => [wall.id, index + 1]))
  return {
    walls: room.walls.length,
    elements: (room.elements ?? []).flatMap(({ type, wallId }) => {
      const wall = numbers.get(wallId)
      return wall === undefined ? [] : [{ type, wall }]
    }),
  }
}

/** Parts the AI's commands into those that were said and those refused with a reason. */
export function checkAiDictation(
  text: string,
  commands: readonly DictationCommand[],
  room: DictationRoomContext,
): { commands: DictationCommand[]; rejected: DictationProblem[] } {
  const spoken = { ...dictationNumbers(text), sections: /секци/i.test(text) }
  const rules = parseDictation(text)

  const refusal = (command: DictationCommand): string | null => {
    if (wallNumbers(command).some((n) => n < 1 || n > MAX_DICTATED_WALL)) return AI_NO_SUCH_WALL
    if (command.kind === 'element' && command.type === 'plumbing' && !command.fixture) {
      return AI_NO_FIXTURE
    }
    if (isTechPointCommand(command, rules.problems)) return TECHPOINT_NOT_DICTATED
    if (rules.commands.some((rule) => sameCommand(rule, command))) return null
    return wasSaid(command, spoken, room) ? null : AI_INVENTED_NUMBER
  }

  const accepted: DictationCommand[] = []
  const rejected: DictationProblem[] = []
  for (const command of commands) {
    const message = refusal(command)
    if (message) rejected.push({ text: command.text, message })
    else accepted.push(command)
  }
  return { commands: accepted, rejected }
}

interface Spoken {
  mm: ReadonlySet<number>
  plain: ReadonlySet<number>
  sections: boolean
}

function wasSaid(command: DictationCommand, spoken: Spoken, room: DictationRoomContext): boolean {
  // The wall of a point has to be said: nothing else tells where on the plan it goes.
  const isCentred = command.kind === 'element' && isCenteredType(command.type)
  const knowsWalls = wallNumbers(command).every(
    (wall) => spoken.plain.has(wall) || (!isCentred && wall <= room.walls),
  )
  if (!knowsWalls) return false

  if (command.kind === 'wallAngle') return spoken.plain.has(command.degrees)
  if (command.kind !== 'element') return spoken.mm.has(command.mm)

  const { nth, gang } = command
  return (
    (nth === undefined || spoken.plain.has(nth)) &&
    (gang === undefined || gang === 1 || spoken.plain.has(gang)) &&
    Object.entries(command.sizes).every(
      ([field, mm]) =>
        mm === undefined ||
        mm === 0 ||
        spoken.mm.has(mm) ||
        (field === 'width' && isSaidInSections(command, mm, spoken)),
    )
  )
}

function isSaidInSections({ type }: ElementCommand, width: number, spoken: Spoken): boolean {
  return type === 'radiator' && spoken.sections && spoken.plain.has(width / RADIATOR_SECTION_MM)
}

function wallNumbers(command: DictationCommand): number[] {
  if (command.kind === 'ceiling') return []
  return command.kind === 'diagonal' ? [command.from, command.to] : [command.wall]
}

/** Whether the command would make a low-voltage point or an LED strip. */
export function isTechPointCommand(
  command: DictationCommand,
  ruleProblems: readonly DictationProblem[],
): boolean {
  if (command.kind !== 'element') return false
  if (command.type === 'lowvoltage' || command.type === 'led') return true
  if (techPointMention(command.text)) return true

  return ruleProblems.some(
    ({ text, message }) =>
      message === TECHPOINT_NOT_DICTATED && fragmentsOverlap(text, command.text),
  )
}

/** Whether two pieces of one dictated text name the same stretch of it, whatever their punctuation. */
export function fragmentsOverlap(one: string, other: string): boolean {
  const a = lettersAndDigits(one)
  const b = lettersAndDigits(other)
  return a !== '' && b !== '' && (a.includes(b) || b.includes(a))
}

/** So much of a piece may be idle words around what was found in it: "клеили" of "клеили обои". */
const UNEXPLAINED = 2 / 3

/**
 * Tells of a piece of the text whether the AI's findings, by their texts, account for it. A finding
 * that also covers what the rules read says nothing of the rest, and a word of a long piece doesn't
 * explain it.
 */
export function accountsFor(
  findings: readonly string[],
  readByRules: readonly string[],
): (piece: string) => boolean {
  const read = readByRules.map(inBlanks)
  const telling = findings
    .map(inBlanks)
    .filter((finding) => !read.some((text) => finding !== text && finding.includes(text)))

  return (piece) => {
    const whole = inBlanks(piece)
    const rest = telling.reduce((left, finding) => left.replace(finding, ' '), whole)
    return (
      telling.some((finding) => finding.includes(whole)) ||
      rest.length <= whole.length * UNEXPLAINED
    )
  }
}

/** So that whole words are compared: " стена 2 ". */
function inBlanks(text: string): string {
  return ` ${lettersAndDigits(text)} `
}

function lettersAndDigits(text: string): string {
  return normText(text)
    .replace(/[^\p{L}\p{N}]+/gu, ' ')
    .trim()
}

/** What a command sets, without the value: two readings with one key speak of the same thing. */
export function commandKey(command: DictationCommand): string {
  switch (command.kind) {
    case 'ceiling':
      return 'ceiling'
    case 'wallLength':
    case 'wallHeight':
      return `${command.kind}:${command.wall}`
    case 'wallAngle':
      return `wallAngle:${command.wall}${command.wrap ? ':wrap' : ''}`
    case 'diagonal': {
      const { from, to } = command
      return `diagonal:${Math.min(from, to)}-${Math.max(from, to)}`
    }
    case 'element': {
      const { type, wall, fixture = 'sink' } = command
      return type === 'plumbing' ? `element:plumbing:${fixture}:${wall}` : `element:${type}:${wall}`
    }
  }
}

/** Whether two commands set the same thing to the same values. */
export function sameCommand(a: DictationCommand, b: DictationCommand): boolean {
  if (commandKey(a) !== commandKey(b)) return false
  if (a.kind === 'wallAngle') return b.kind === a.kind && a.degrees === b.degrees
  if (a.kind !== 'element') return 'mm' in b && a.mm === b.mm
  return b.kind === 'element' && saidValues(a) === saidValues(b)
}

function saidValues(command: ElementCommand): string {
  const { offset, width, height, elevation, depth } = command.sizes
  return JSON.stringify([
    [offset, width, height, elevation, depth],
    [command.nth, command.add ?? false, command.gang ?? 1],
    [command.radiatorKind, command.radiatorConnection, command.radiatorWork],
    [command.medium, command.installation ?? false],
  ])
}
