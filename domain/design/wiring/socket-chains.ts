// A socket group as one cable that loops through its sockets: from the panel to the nearest one,
// along the walls of that room, then on to the nearest socket of the next room.
//
//   panel ─── ● ── ● ── ●      In each socket the cable comes down and goes up again; in the very
//                       └─ ●   last one of the group it ends.

import { leastBy } from '../../room/lists.ts'
import { PathsFrom, SOCKET_PROFILE, TRUNK_PROFILE } from '../../routes/lane-paths.ts'
import type { CircuitGroup } from '../groups/circuit-group.ts'
import type { RoomPart, Routing } from './context.ts'
import { planPoint, SAME_MM, type WiringPoint, type WiringRoom } from './points.ts'
import { Part, SECTION_MM2 } from './run-builder.ts'
import { PANEL_NODE } from './wiring.ts'

interface Chain {
  room: WiringRoom
  part: Part
  sockets: readonly WiringPoint[]
}

/** Rooms that the cable cannot reach, or not go through whole, are left out. */
export function socketChain(
  { rooms, points, panel, network, fromPanel, laid }: Routing,
  group: CircuitGroup,
  roomParts: readonly RoomPart[],
): void {
  const pending = new Map(
    roomParts.map(({ pr, ids }) => [rooms.get(pr)!, ids.map((id) => points.get(id)!)]),
  )
  const chains: Chain[] = []
  let end = { id: PANEL_NODE, rise: panel.rise, paths: fromPanel }
  while (pending.size > 0) {
    const reach = (socket: WiringPoint): number => end.paths.lengthTo(socket.id)
    const first = leastBy([...pending.values()].flat(), reach)
    if (!first) break

    const room = rooms.get(first.pr)!
    const sockets = perimeterOrder(room, first, pending.get(room)!)
    pending.delete(room)
    const part = new Part(group.key, 'power', SECTION_MM2[group.cable])
    part.connect(end.id, first.id, room.pr, end.paths.to(first.id), end.rise, 0)
    sockets.forEach((socket, i) => {
      const before = sockets[i - 1]
      if (!before) return
      const path = new PathsFrom(network, before.id, SOCKET_PROFILE).to(socket.id)
      part.connect(before.id, socket.id, room.pr, path, 0, 0)
    })
    if (!part.ok) continue

    chains.push({ room, part, sockets })
    const last = sockets.at(-1)!
    end = { id: last.id, rise: 0, paths: new PathsFrom(network, last.id, TRUNK_PROFILE) }
  }
  dropToSockets(chains, end.id)
  for (const { room, part } of chains) laid.commit(part, group, room.pr)
}

/** Lays the cable down the wall and up again at each socket, and only down at the last one. */
function dropToSockets(chains: readonly Chain[], lastId: string): void {
  let before = PANEL_NODE
  for (const { room, part, sockets } of chains) {
    for (const socket of sockets) {
      const { id, ceilingMm, elevation } = socket
      const times = id === lastId ? 1 : 2
      part.drop(before, id, room.pr, planPoint(room, socket), (ceilingMm - elevation) * times)
      before = id
    }
  }
}

/** The sockets from the first one on around the room, the shorter way. */
export function perimeterOrder(
  { perimeter }: WiringRoom,
  first: WiringPoint,
  sockets: readonly WiringPoint[],
): WiringPoint[] {
  const place = ({ wallId, offset }: WiringPoint): number => perimeter.placeOf(wallId, offset)
  const others = sockets
    .filter(({ id }) => id !== first.id)
    .map((socket) => ({ socket, ahead: perimeter.ahead(place(first), place(socket)) }))
    .sort((a, b) => a.ahead - b.ahead || a.socket.id.localeCompare(b.socket.id))
  const nearest = others[0]
  const farthest = others.at(-1)
  if (!nearest || !farthest) return [first]

  const isShorterBack = perimeter.total - nearest.ahead < farthest.ahead - SAME_MM
  if (isShorterBack) others.reverse()
  return [first, ...others.map(({ socket }) => socket)]
}
