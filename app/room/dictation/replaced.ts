// Measurements of the room that a dictation is about to replace: said in the wrong room, or misheard,
// it would otherwise undo a day's work in silence.

import type { DictationCommand } from '@crew/domain/dictation/commands'
import type { Room } from '@crew/domain/records/room'
import { lowerFirst } from '../../ui/vocabulary/words'
import { describeCommand } from './command-texts'

/** What stands there now, such as «стена 1 — 3,20 м». */
export function replacedLengths(room: Room, commands: readonly DictationCommand[]): string[] {
  return commands.flatMap((command) => {
    if (command.kind !== 'ceiling' && command.kind !== 'wallLength') return []

    const mm =
      command.kind === 'ceiling' ? room.ceilingHeight : room.walls[command.wall - 1]?.length
    return mm === undefined || mm === command.mm
      ? []
      : lowerFirst(describeCommand({ ...command, mm })).replaceAll(' ', '\u00a0')
  })
}
