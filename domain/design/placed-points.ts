// The electrical points that stand on a room's walls and ceiling already.
// Heights are metres above the floor. Every point counts, confirmed or not: its cable must be there.

import type {
  CeilingLight,
  DedicatedLine,
  LowVoltageKind,
  Room,
  WallElement,
} from '../records/room.ts'
import { ceilingLightWatts, TRACK_DEFAULT_LENGTH, trackHeads } from '../room/ceiling.ts'
import { lowVoltageOf } from '../room/fittings.ts'

/** Where a point is taken to stand when nobody measured its height. */
const ASSUMED_HEIGHT_M = { socket: 0.3, switch: 0.9, line: 0.6, lowVoltage: 0.3 }

export interface PlacedPoints {
  /** Gangs of the plain sockets: a double one counts 2. */
  sockets: number
  /** Switches, whatever their keys. */
  switches: number
  /** Wall lights. */
  lights: number
  socketPosts: readonly { heightM: number; gang: number }[]
  switchPosts: readonly number[]
}

/** A socket that has a power line of its own. */
export interface PlacedLine {
  id: string
  line: DedicatedLine
  heightM: number
}

export interface PlacedLowVoltage {
  id: string
  kind: LowVoltageKind
  heightM: number
  wallId: string
}

export interface CeilingCounts {
  spot: number
  /** Pendants too. */
  chandelier: number
  panel: number
  track: number
  trackM: number
  trackHeads: number
  watts: number
}

/** The room's sockets without a line of their own. */
export function plainSockets(room: Room): WallElement[] {
  return (room.elements ?? []).filter(
    ({ type, dedicatedLine }) => type === 'socket' && dedicatedLine === undefined,
  )
}

export function placedPoints(room: Room): PlacedPoints {
  const socketPosts = plainSockets(room).map((socket) => ({
    heightM: heightOf(socket, ASSUMED_HEIGHT_M.socket),
    gang: socket.gang ?? 1,
  }))
  const switchPosts = elementsOf(room, 'switch').map((element) =>
    heightOf(element, ASSUMED_HEIGHT_M.switch),
  )
  return {
    sockets: socketPosts.reduce((total, { gang }) => total + gang, 0),
    switches: switchPosts.length,
    lights: elementsOf(room, 'light').length,
    socketPosts,
    switchPosts,
  }
}

export function placedLines(room: Room): PlacedLine[] {
  return elementsOf(room, 'socket').flatMap((socket) =>
    socket.dedicatedLine === undefined
      ? []
      : [
          {
            id: socket.id,
            line: socket.dedicatedLine,
            heightM: heightOf(socket, ASSUMED_HEIGHT_M.line),
          },
        ],
  )
}

export function placedLowVoltage(room: Room): PlacedLowVoltage[] {
  return elementsOf(room, 'lowvoltage').map((element) => ({
    id: element.id,
    kind: lowVoltageOf(element),
    heightM: heightOf(element, ASSUMED_HEIGHT_M.lowVoltage),
    wallId: element.wallId,
  }))
}

/**
 * The norm's lines, then the placed ones that serve none of them: with a stove and an oven due, two
 * placed ovens make stove, oven, oven.
 */
export function roomLinesWithPlaced(
  normLines: readonly DedicatedLine[],
  placed: readonly Pick<PlacedLine, 'line'>[],
): DedicatedLine[] {
  const unserved = [...normLines]
  const lines = [...normLines]
  for (const { line } of placed) {
    const served = unserved.indexOf(line)
    if (served === -1) lines.push(line)
    else unserved.splice(served, 1)
  }
  return lines
}

export function ceilingCounts(lights: readonly CeilingLight[]): CeilingCounts {
  const tracks = lights.filter(({ kind }) => kind === 'track')
  const trackMm = tracks.reduce((sum, { length = TRACK_DEFAULT_LENGTH }) => sum + length, 0)
  const count = (...kinds: CeilingLight['kind'][]) =>
    lights.filter(({ kind }) => kinds.includes(kind)).length

  return {
    spot: count('spot'),
    chandelier: count('chandelier', 'pendant'),
    panel: count('panel'),
    track: tracks.length,
    trackM: Math.round(trackMm / 10) / 100,
    trackHeads: tracks.reduce((heads, track) => heads + trackHeads(track), 0),
    watts: lights.reduce((watts, light) => watts + ceilingLightWatts(light), 0),
  }
}

function elementsOf(room: Room, type: WallElement['type']): WallElement[] {
  return (room.elements ?? []).filter((element) => element.type === type)
}

function heightOf({ elevation }: WallElement, assumedM: number): number {
  return elevation === undefined ? assumedM : elevation / 1000
}
