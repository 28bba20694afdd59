// A dictated text that the AI reads only after the rules' reading has gone into the room, when there is
// a network again. The room becomes what it would be had the AI answered at once, and keeps what was
// measured since: both readings are applied to the room of that time, and their difference to this one.

import { sameContent } from '../contract/same-content.ts'
import type { Room, WallElement } from '../records/room.ts'
import { withoutUndefined } from '../room/edits.ts'
import { type ApplyOptions, applyDictation } from './apply.ts'
import type { DictationCommand, DictationSizes } from './commands.ts'
import { withPresentNumbers } from './earlier-walls.ts'

interface LateReading {
  inputId: string
  /** What the room has of the text. */
  written: readonly DictationCommand[]
  /** What it is to have: first a command in the place of each written one, then those that are new. */
  commands: readonly DictationCommand[]
  newId: () => string
  /** Whether the element with this id was made after the text. */
  isLater: (elementId: string) => boolean
}

export function applyLateReading(
  room: Room,
  { inputId, written, commands, newId, isLater }: LateReading,
): Room {
  const { elements = [], walls } = room
  const added = elements.filter(({ source }) => source?.inputId === inputId)
  const others = elements.filter((element) => !added.includes(element))
  const measuredSince = others.filter(({ id }) => isLater(id))
  const earlier = others.filter(({ id }) => !isLater(id))
  const before = { ...room, ...(room.elements && { elements: earlier }) }

  // What was said of a wall that is gone by now would bring it back.
  const toPresent = withPresentNumbers(walls, written)
  const writtenNow = written.map(toPresent)
  const commandsNow = commands.map((command, place) =>
    writtenNow[place] === null ? null : toPresent(command),
  )
  const roomAfter = (read: typeof writtenNow, idOf: ApplyOptions['newId']): Room => {
    const lasting = read.filter((command) => command !== null)
    return applyDictation(before, lasting, { newId: idOf, inputId })
  }

  // A thing has the same id after either reading, and in the room.
  const ids = new Map<DictationCommand, string>()
  const idAmong = (things: readonly WallElement[], command: DictationCommand) => {
    const taken = [...ids.values()]
    const thing = things.find(({ id, type, wallId }) => {
      const isOfKind = command.kind === 'element' && command.type === type
      return isOfKind && walls[command.wall - 1]?.id === wallId && !taken.includes(id)
    })
    const id = thing?.id ?? newId()
    ids.set(command, id)
    return id
  }
  const rules = roomAfter(writtenNow, (command) => (command ? idAmong(added, command) : newId()))
  const whole = roomAfter(commandsNow, (command) => {
    if (!command) return newId()
    const replaced = writtenNow[commandsNow.indexOf(command)]
    const isSame = (element: WallElement) => saysAll(element, command)
    return (replaced && ids.get(replaced)) ?? idAmong(measuredSince.filter(isSame), command)
  })

  return withoutUndefined({
    ...withDifference(room, rules, whole),
    walls: listWithDifference(walls, rules.walls, whole.walls) ?? [],
    diagonals: listWithDifference(room.diagonals, rules.diagonals, whole.diagonals),
    elements: listWithDifference(room.elements, rules.elements, whole.elements),
  })
}

/** Whether someone has measured by hand what the command says. */
function saysAll(element: WallElement, command: DictationCommand): boolean {
  if (command.kind !== 'element') return false
  const names = Object.keys(command.sizes) as (keyof DictationSizes)[]
  return names.every((name) => element[name] === command.sizes[name])
}

/** The thing with each field that differs between its two versions. */
function withDifference<Thing extends object>(thing: Thing, from: Thing, to: Thing): Thing {
  const names = Object.keys({ ...from, ...to }) as (keyof Thing)[]
  const fields = names.filter((name) => !sameContent(from[name], to[name]))
  return withoutUndefined({
    ...thing,
    ...Object.fromEntries(fields.map((name) => [name, to[name]])),
  })
}

/** The same for things with ids. One that is to go stays when it was changed since. */
function listWithDifference<Thing extends { id: string }>(
  things: readonly Thing[] | undefined,
  from: readonly Thing[] = [],
  to: readonly Thing[] = [],
): Thing[] | undefined {
  const byId = (list: readonly Thing[]) => new Map(list.map((thing) => [thing.id, thing]))
  const [known, before, after] = [byId(things ?? []), byId(from), byId(to)]

  const kept = [...known.values()].flatMap((thing) => {
    const [old, next] = [before.get(thing.id), after.get(thing.id)]
    if (!old) return thing
    if (next) return withDifference(thing, old, next)
    return sameContent(thing, old) ? [] : thing
  })
  const added = to.filter(
    (thing) => !known.has(thing.id) && !sameContent(before.get(thing.id), thing),
  )
  return things || added.length > 0 ? [...kept, ...added] : undefined
}
