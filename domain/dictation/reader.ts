// What the rules of room dictation share: the place in the text, and what was read so far. It knows
// no rule. A rule gets the reader and answers whether it read something; if not, it leaves `pos`
// where it was.

import {
  type DictationCommand,
  type DictationProblem,
  MAX_DICTATED_MM,
  MAX_DICTATED_WALL,
} from './commands.ts'
import { type LengthReading, roomMm } from './length-reader.ts'
import { NumberReader } from './number-reader.ts'

const TOO_LONG = 'слишком большое число — больше 100 м'
export const WALL_NOT_NAMED = 'не сказали, на какой стене'
export const LENGTH_NOT_HEARD = 'не услышал длину стены'
const NOT_POSITIVE = 'размер должен быть больше нуля'

export class Reader extends NumberReader {
  readonly commands: DictationCommand[] = []
  readonly problems: DictationProblem[] = []

  /** The statement that gave the last commands: its tokens, and the first of these commands. */
  last: { start: number; end: number; firstCommand: number } | undefined

  /** The wall spoken of last. */
  context: number | undefined
  /** The context came from an element that named its wall behind itself: "окно на стене 1". */
  contextTrails = false
  /** What a bare "вторая" goes on with. */
  row: 'walls' | 'things' | 'diagonals' = 'walls'
  /** Another wall was spoken of since, and nobody knows which: things need their wall named. */
  wallUnclear = false
  /** A wall named without a length ("на стене 3 …"), on which elements may follow. */
  refWall: number | undefined
  /** The complaint about that wall's missing length, until an element follows. */
  pendingRef: DictationProblem | undefined
  /** The statement was understood but can't be placed: its words stay unread. */
  leaveUnknown = false

  command(command: DictationCommand): true {
    this.flushRef()
    if (command.kind !== 'element') this.refWall = undefined
    this.commands.push(command)
    return true
  }

  problem(start: number, message: string): true {
    this.flushRef()
    this.problems.push({ text: this.textFrom(start), message })
    return true
  }

  speakOfWall(wall: number, trails = false): void {
    this.context = wall
    this.contextTrails = trails
    this.wallUnclear = false
  }

  flushRef(): void {
    if (this.pendingRef) this.problems.push(this.pendingRef)
    this.pendingRef = undefined
  }

  /** Guards corner numbers too. */
  wallNumberOk(start: number, wall: number): boolean {
    if (wall >= 1 && wall <= MAX_DICTATED_WALL) return true

    this.problem(start, 'нет стены с таким номером')
    return false
  }

  /** Millimetres of a wall, a height or a diagonal. */
  roomLength(start: number, reading: LengthReading): number | undefined {
    const mm = roomMm(reading)
    const message = lengthProblem(mm, true)
    if (!message) return mm

    this.problem(start, message)
    return undefined
  }
}

export function lengthProblem(mm: number, positive: boolean): string | undefined {
  if (mm > MAX_DICTATED_MM) return TOO_LONG
  return positive && mm <= 0 ? NOT_POSITIVE : undefined
}
