// A dictated text that the AI reads only after the rules' reading has gone into the room, when there is
// a network again. The room becomes what it would be had the AI answered at once, and keeps what was
// measured since: both readings are applied to the room of that time, and their difference to this one.

import { mergeVersions } from '../contract/version-merge.ts'
import type { RoomData } from '../records/sync.ts'
import { type ApplyOptions, applyDictation, wallsNeeded } from './apply.ts'
import type { DictationCommand } from './commands.ts'

interface LateReading {
  inputId: string
  /** What the room has of the text. */
  written: readonly DictationCommand[]
  /** What it is to have: first a command in the place of each written one, then those that are new. */
  commands: readonly DictationCommand[]
  newId: () => string
}

export function applyLateReading(
  data: RoomData,
  { inputId, written, commands, newId }: LateReading,
): RoomData {
  const { room } = data
  const { elements = [], walls } = room
  const added = new Set(elements.filter(({ source }) => source?.inputId === inputId))
  // New elements go to the end of the list, so it was this long before the text.
  const [first] = added
  const before = first ? { ...room, elements: elements.slice(0, elements.indexOf(first)) } : room

  // What was said of a wall that is gone by now would bring it back.
  const isGone = written.map((command) => wallsNeeded(command) > walls.length)
  const roomAfter = (read: readonly DictationCommand[], idOf: ApplyOptions['newId']): RoomData => {
    const lasting = read.filter((_, place) => !isGone[place])
    return { ...data, room: applyDictation(before, lasting, { newId: idOf, inputId }) }
  }

  // A thing has the same id after either reading, and in the room.
  const ids = new Map<DictationCommand | undefined, string>()
  const base = roomAfter(written, (command) => {
    const element = [...added].find(
      ({ type, wallId }) =>
        command?.kind === 'element' &&
        command.type === type &&
        walls[command.wall - 1]?.id === wallId,
    )
    if (element) added.delete(element)
    const id = element?.id ?? newId()
    ids.set(command, id)
    return id
  })
  const mine = roomAfter(commands, (command) => {
    const place = command ? commands.indexOf(command) : -1
    return ids.get(written[place]) ?? newId()
  })
  return mergeVersions({ base, mine, theirs: data, mineIsLater: true })
}
