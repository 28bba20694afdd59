// Which walls an earlier text means. It counts them as they stood then: each one that was removed since
// has moved the numbers of those behind it. Which one that was, the lengths in the text tell.

import type { Wall } from '../records/room.ts'
import { wallsNeeded } from './apply.ts'
import type { DictationCommand } from './commands.ts'

/** Gives a command of the text the present numbers of its walls; null where one is gone. */
export function withPresentNumbers(
  walls: readonly Wall[],
  text: readonly DictationCommand[],
): (command: DictationCommand) => DictationCommand | null {
  const then = wallsThen(walls, text)
  const numberOf = (wall: number) => {
    if (wall > then.length) return wall - then.length + walls.length
    const stillHere = then[wall - 1]
    return stillHere ? walls.indexOf(stillHere) + 1 : null
  }
  return (command) => {
    if (command.kind === 'ceiling') return command
    if (command.kind === 'diagonal') {
      const [from, to] = [numberOf(command.from), numberOf(command.to)]
      return from && to ? { ...command, from, to } : null
    }
    const wall = numberOf(command.wall)
    return wall ? { ...command, wall } : null
  }
}

/** The walls as the text counts them, with null for those that are gone. */
function wallsThen(
  walls: readonly Wall[],
  text: readonly DictationCommand[],
): readonly (Wall | null)[] {
  const count = Math.max(0, ...text.map(wallsNeeded))
  const rightLengths = (list: readonly (Wall | null)[]) =>
    text.filter(
      (command) => command.kind === 'wallLength' && list[command.wall - 1]?.length === command.mm,
    ).length

  let then: readonly (Wall | null)[] = walls
  while (then.length < count) {
    const known = then
    const gaps = known.map((_, place) => [...known.slice(0, place), null, ...known.slice(place)])
    then = gaps.reduce(
      (best, other) => (rightLengths(other) > rightLengths(best) ? other : best),
      [...known, null],
    )
  }
  return then
}
