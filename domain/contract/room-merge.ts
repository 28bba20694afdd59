// Joins two versions of a room that began from the same one, so that two people can measure one room.
// What one side alone changed stays: of a wall each field, of elements, lights, diagonals and inputs
// each as a whole. Where both changed one thing, the later version's counts.

import type { Room, Wall } from '../records/room.ts'
import { type MeasurementInput, ROOM_INPUTS_MAX, type RoomData } from '../records/sync.ts'
import { sameContent } from './same-content.ts'

/** One value in each of the versions. */
interface Versions<Value> {
  /** What both began from. */
  base: Value
  mine: Value
  theirs: Value
  /** What I have sent without hearing whether it arrived: theirs may have grown from it. */
  sent: Value
}

type Choose = <Value>(versions: Versions<Value>) => Value

export interface RoomVersions extends Omit<Versions<RoomData>, 'sent'> {
  sent?: RoomData | undefined
  mineIsLater: boolean
}

/** The joined room. Its history of edits made on the web is theirs, who have it from the service. */
export function mergeRooms({ mineIsLater, sent, ...rest }: RoomVersions): RoomData {
  const versions: Versions<RoomData> = { ...rest, sent: sent ?? rest.base }
  const choose: Choose = ({ base, mine, theirs, sent }) => {
    if (sameContent(theirs, sent)) return mine
    if (sameContent(mine, base)) return theirs
    return sameContent(theirs, base) || mineIsLater ? mine : theirs
  }
  const { mine, theirs } = versions
  const ids = each(versions, ({ room }) => idsOf(room.walls))
  const isMineReshaped = !sameContent(ids.mine, ids.sent)
  const isTheirsReshaped = !sameContent(ids.theirs, ids.base) && !sameContent(ids.theirs, ids.sent)
  // Corners are numbered by the walls: two different sets of walls can't be joined.
  if (isMineReshaped && isTheirsReshaped && !sameContent(ids.mine, ids.theirs)) {
    return mineIsLater ? mine : theirs
  }

  const shape = isMineReshaped ? mine.room : isTheirsReshaped ? theirs.room : null
  const { siteEdits: _, ...data } = mergeFields(versions, choose)
  const inputs = mergeItems(
    each(versions, (version) => version.inputs),
    choose,
  )
  return {
    ...data,
    room: mergeShapes(
      each(versions, ({ room }) => room),
      shape,
      choose,
    ),
    ...(inputs && { inputs: latest(inputs) }),
    ...(theirs.siteEdits && { siteEdits: theirs.siteEdits }),
  }
}

/** `shape` is the room whose walls are others than before: it decides their order and diagonals. */
function mergeShapes(versions: Versions<Room>, shape: Room | null, choose: Choose): Room {
  const { walls: order, diagonals: ownDiagonals } = shape ?? versions.theirs
  const walls = order.map((wall): Wall => {
    const sameWall = (room: Room) => room.walls.find(({ id }) => id === wall.id) ?? wall
    return mergeFields(each(versions, sameWall), choose)
  })
  const standing = new Set(idsOf(walls))
  const diagonals = each(versions, (room) => room.diagonals)
  const elements = each(versions, (room) => room.elements)
  const ceiling = each(versions, (room) => room.ceiling)
  return defined({
    ...mergeFields(versions, choose),
    walls,
    diagonals: shape ? ownDiagonals : mergeItems(diagonals, choose),
    elements: mergeItems(elements, choose)?.filter(({ wallId }) => standing.has(wallId)),
    ceiling: mergeItems(ceiling, choose),
  })
}

/** Each field by itself. */
function mergeFields<Value extends object>(versions: Versions<Value>, choose: Choose): Value {
  const { mine, theirs } = versions
  const names = new Set([...Object.keys(theirs), ...Object.keys(mine)]) as Set<keyof Value>
  const fields = [...names].map((name) => [name, choose(each(versions, (value) => value[name]))])
  return defined(Object.fromEntries(fields))
}

/** Each item as a whole, in their order; what only I have follows. */
function mergeItems<Item extends { id: string }>(
  lists: Versions<readonly Item[] | undefined>,
  choose: Choose,
): Item[] | undefined {
  if (!lists.mine && !lists.theirs) return undefined
  const byId = each(lists, (items = []) => new Map(items.map((item) => [item.id, item])))
  return [...new Set([...byId.theirs.keys(), ...byId.mine.keys()])].flatMap(
    (id) => choose(each(byId, (items) => items.get(id))) ?? [],
  )
}

function each<From, To>(versions: Versions<From>, read: (version: From) => To): Versions<To> {
  const { base, mine, theirs, sent } = versions
  return { base: read(base), mine: read(mine), theirs: read(theirs), sent: read(sent) }
}

function latest(inputs: MeasurementInput[]): MeasurementInput[] {
  return [...inputs].sort((a, b) => Date.parse(a.at) - Date.parse(b.at)).slice(-ROOM_INPUTS_MAX)
}

function idsOf(items: readonly { id: string }[]): string[] {
  return items.map(({ id }) => id)
}

function defined<Value extends object>(value: Value): Value {
  const fields = Object.entries(value).filter(([, inner]) => inner !== undefined)
  return Object.fromEntries(fields) as Value
}
