// How many points of each kind stand in a room, and how many of them the crew has yet to check.

import type { DesignRoom } from '../design/project-rooms.ts'
import { roomKindOf } from '../estimate/room-kind.ts'
import type { RoomKind, WallElement } from '../records/room.ts'
import { ceilingLights, ceilingLightUnchecked } from '../room/ceiling.ts'
import { needsCheck } from '../room/kinds.ts'
import { sum } from '../room/lists.ts'

export interface PointCounts {
  /** Gangs of the plain sockets: a double one counts 2. */
  sockets: number
  switches: number
  /** On walls. */
  lights: number
  /** Sockets with a line of their own. */
  lines: number
  lowVoltage: number
  led: number
  plumbing: number
  /** Lights on the ceiling. */
  ceiling: number
}

export interface RoomStats {
  /** Project-room id. */
  roomId: string
  name: string
  kind: RoomKind
  points: PointCounts
  /** Posts and lights placed by norms or by a designer's project that nobody confirmed. */
  unconfirmed: number
}

export function roomStats({ id: roomId, room }: DesignRoom): RoomStats {
  const onCeiling = ceilingLights(room)
  const onWalls = (room.elements ?? []).flatMap((element) => {
    const counter = counterOf(element)
    return counter ? [{ element, counter }] : []
  })
  const count = (counter: keyof PointCounts) =>
    onWalls.filter((point) => point.counter === counter).length
  const plainSockets = onWalls.filter(({ counter }) => counter === 'sockets')
  return {
    roomId,
    name: room.name,
    kind: roomKindOf(room),
    points: {
      sockets: sum(plainSockets.map(({ element }) => Math.max(1, element.gang ?? 1))),
      switches: count('switches'),
      lights: count('lights'),
      lines: count('lines'),
      lowVoltage: count('lowVoltage'),
      led: count('led'),
      plumbing: count('plumbing'),
      ceiling: onCeiling.length,
    },
    unconfirmed:
      onCeiling.filter(ceilingLightUnchecked).length +
      onWalls.filter(({ element }) => needsCheck(element)).length,
  }
}

/** Null for what is no point: windows, radiators, risers and the like. */
function counterOf({ type, dedicatedLine }: WallElement): keyof PointCounts | null {
  switch (type) {
    case 'socket':
      return dedicatedLine ? 'lines' : 'sockets'
    case 'switch':
      return 'switches'
    case 'light':
      return 'lights'
    case 'lowvoltage':
      return 'lowVoltage'
    case 'led':
    case 'plumbing':
      return type
    default:
      return null
  }
}
