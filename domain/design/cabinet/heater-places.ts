// What stands outside the water cabinet and is fed from it: a gas boiler or water heater where the
// gas is, and a backup heater that does not fit inside. Texts for the crew, with the metres of pipe.

import { roomKindOf } from '../../estimate/room-kind.ts'
import { normText } from '../../language/stems.ts'
import { capitalize, formatNumberRu } from '../../language/words.ts'
import type { RoomKind, WallElement } from '../../records/room.ts'
import type { TechPlanPlace } from '../../records/tech-plan.ts'
import type { HotSource } from '../../records/water-cabinet.ts'
import { acceptedElement } from '../../room/kinds.ts'
import { fixtureOf, isGasRiser } from '../../room/plumbing.ts'
import { type DesignRoom, findProjectRoom } from '../project-rooms.ts'
import { pipeMetres } from './pipe-metres.ts'

export interface OutsideHeaterPlace {
  /** The project's id of the room; null when no room suits. */
  roomId: string | null
  roomName: string | null
  /** Of pipe from the cabinet, for each water; null when the flat's plan does not tell. */
  pipeM: number | null
  /** For the crew, in Russian. */
  note: string
}

const GAS_APPLIANCES = {
  gas_boiler: { name: 'Котёл', genitive: 'котла' },
  gas_heater: { name: 'Колонка', genitive: 'колонки' },
} as const

export const GAS_CLEARANCE_NOTE =
  'рядом газ: трубы шкафа — не ближе 150 мм к газопроводу (100 мм по вертикали), розетки — не ближе 0,5 м (СП 402 п. 6.15, ПУЭ 7.1.50)'

/** Where a heater that does not fit the cabinet may hang; the first row suits best. */
const HEATER_ROOMS: readonly (readonly RoomKind[])[] = [['bathroom'], ['corridor', 'hall']]
/** Store rooms come last; only their names tell them. */
const STORE_ROOM_WORDS = ['кладов', 'подсоб', 'гардероб']

/** What the gas in the flat means for a cabinet at this place; undefined when it means nothing. */
export function cabinetGasNote(
  rooms: readonly DesignRoom[],
  place: TechPlanPlace,
  hotSource: HotSource | 'none' | null | undefined,
): string | undefined {
  const notes: string[] = []
  if (hotSource === 'gas_boiler' || hotSource === 'gas_heater') {
    notes.push(gasApplianceNote(rooms, place, GAS_APPLIANCES[hotSource]))
  }
  const room = findProjectRoom(rooms, place.roomId)
  if (room && accepted(room, isGasRiser)) notes.push(GAS_CLEARANCE_NOTE)
  return notes.length > 0 ? capitalize(notes.join('; ')) : undefined
}

function gasApplianceNote(
  rooms: readonly DesignRoom[],
  place: TechPlanPlace,
  { name, genitive }: (typeof GAS_APPLIANCES)[keyof typeof GAS_APPLIANCES],
): string {
  const entry =
    rooms.find((room) => accepted(room, isGasRiser)) ??
    rooms.find((room) => accepted(room, isWaterHeater)) ??
    rooms.find(({ room }) => roomKindOf(room) === 'kitchen')
  const where =
    entry && roomKindOf(entry.room) !== 'kitchen' ? `(«${entry.room.name}»)` : 'на кухне'
  const element = entry && (accepted(entry, isWaterHeater) ?? accepted(entry, isGasRiser))
  const [metres = null] = entry ? pipeMetres(rooms, place, [{ entry, element }]) : []
  return metres === null
    ? `${name} — у газа ${where}; трубы на воду от шкафа до ${genitive} — по месту (комнаты не на плане квартиры)`
    : `${name} — у газа ${where}, от шкафа до ${genitive} ≈ ${formatNumberRu(metres)} м трубы на воду`
}

/** Where a backup heater hangs that does not fit a cabinet at this place. */
export function outsideHeaterPlace(
  rooms: readonly DesignRoom[],
  place: TechPlanPlace,
): OutsideHeaterPlace {
  const own = findProjectRoom(rooms, place.roomId)
  if (own && roomKindOf(own.room) === 'bathroom') {
    const { id, room } = own
    const note = `Резервный бойлер — вне шкафа, рядом в этом же санузле («${room.name}»)`
    return { roomId: id, roomName: room.name, pipeM: null, note }
  }

  const others = heaterRooms(rooms.filter((entry) => entry !== own))
  const metres = pipeMetres(
    rooms,
    place,
    others.map((entry) => ({ entry })),
  )
  const known = metres.filter((value) => value !== null)
  // The nearest room; the most suitable one while no way to any of them is known.
  const chosen = known.length > 0 ? metres.indexOf(Math.min(...known)) : 0
  const entry = others[chosen]
  if (!entry) {
    const note = 'Резервный бойлер — вне шкафа: в санузле, коридоре или кладовой — место уточните'
    return { roomId: null, roomName: null, pipeM: null, note }
  }

  const { id, room } = entry
  const pipeM = metres[chosen] ?? null
  const pipes =
    pipeM === null
      ? 'трубы до него — по месту'
      : `трубы до него ≈ ${formatNumberRu(pipeM)} м на воду`
  const note = `Резервный бойлер — вне шкафа: «${room.name}», ${pipes}`
  return { roomId: id, roomName: room.name, pipeM, note }
}

function heaterRooms(rooms: readonly DesignRoom[]): DesignRoom[] {
  const isStoreRoom = ({ room }: DesignRoom) =>
    roomKindOf(room) === 'other' &&
    STORE_ROOM_WORDS.some((word) => normText(room.name).includes(word))
  return [
    ...HEATER_ROOMS.flatMap((kinds) =>
      rooms.filter(({ room }) => kinds.includes(roomKindOf(room))),
    ),
    ...rooms.filter(isStoreRoom),
  ]
}

function isWaterHeater(element: WallElement): boolean {
  return element.type === 'plumbing' && fixtureOf(element) === 'boiler'
}

/** The room's first element of this sort that counts. */
function accepted(
  { room }: DesignRoom,
  isSought: (element: WallElement) => boolean,
): WallElement | undefined {
  return room.elements?.find((element) => isSought(element) && acceptedElement(element))
}
