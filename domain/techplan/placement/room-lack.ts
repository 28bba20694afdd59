// How many points a room has, should have and lacks: by its norm and by what the flat's water cabinet
// needs there. The cabinet's own sockets stand beyond the norm, so they don't use it up.

import {
  type CabinetSocket,
  cabinetSocketPlaced,
  cabinetSockets,
} from '../../design/cabinet/power-sockets.ts'
import { placedLines, placedPoints, plainSockets } from '../../design/placed-points.ts'
import type { DesignRoom } from '../../design/project-rooms.ts'
import { type RoomNormPoints, roomNormPoints } from '../../design/room-norms.ts'
import { isWetRoom } from '../../estimate/room-kind.ts'
import type { DedicatedLine } from '../../records/room.ts'
import { sum } from '../../room/lists.ts'
import { type CabinetContext, cabinetLinesFor, type FlatOptions } from './cabinet-context.ts'
import { withoutOne } from './room-needs.ts'

/** A double socket counts twice. */
type Counts = Record<'sockets' | 'switches' | 'lines', number>

export interface RoomLack {
  norm: RoomNormPoints
  placed: Counts
  target: Counts
  /** Points of light, by norm and on the walls. */
  lights: number
  sockets: number
  /** None for a bathroom or toilet: theirs hang outside. */
  switches: number
  lines: readonly DedicatedLine[]
  cabinetSockets: readonly CabinetSocket[]
}

export function roomLack(
  projectRoom: DesignRoom,
  { spec, presets }: FlatOptions,
  flat: CabinetContext,
): RoomLack {
  const { id: roomId, room } = projectRoom
  const norm = roomNormPoints(projectRoom, spec, presets)
  const placed = placedPoints(room)
  const lines = placedLines(room).map(({ line }) => line)

  const ofCabinet = cabinetSockets(flat.power).filter((socket) => socket.roomId === roomId)
  const missing = ofCabinet.filter((socket) => !cabinetSocketPlaced(socket, flat.rooms))
  const standing = plainSockets(room).filter(({ id }) => ofCabinet.some((own) => own.id === id))
  const standingGangs = sum(standing.map(({ gang = 1 }) => gang))
  const cabinetLines = cabinetLinesFor(roomId, norm.lines, flat)
  return {
    norm,
    placed: { sockets: placed.sockets, switches: placed.switches, lines: lines.length },
    target: {
      sockets: norm.sockets + standing.length + missing.length,
      switches: norm.switches,
      lines: norm.lines.length + cabinetLines.length,
    },
    lights: norm.lights + placed.lights,
    sockets: Math.max(0, norm.sockets - (placed.sockets - standingGangs)),
    switches: isWetRoom(norm) ? 0 : Math.max(0, norm.switches - placed.switches),
    lines: lines.reduce(withoutOne<DedicatedLine>, [...norm.lines, ...cabinetLines]),
    cabinetSockets: missing,
  }
}
