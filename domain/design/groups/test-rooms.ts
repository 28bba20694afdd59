// Electrical points of a room for tests, in one line each.

import type { GroupRoom } from './group-room.ts'

/** A living room with nothing in it but these points; "r" unless they say otherwise. */
export function groupRoom(fields: Partial<GroupRoom> = {}): GroupRoom {
  return {
    roomId: 'r',
    name: 'Зал',
    zone: 'rest',
    sockets: 0,
    socketElements: [],
    lights: 0,
    lightElements: [],
    switchElements: [],
    lines: [],
    lineElements: [],
    route: { sockets: 0, lights: 0, lines: [] },
    fromPanelM: 6,
    ...fields,
  }
}

/** A room whose plain sockets s0, s1, … are placed, each with this many gangs. */
export function roomWithSockets(gangs: readonly number[], fields: Partial<GroupRoom> = {}) {
  return groupRoom({
    sockets: gangs.reduce((sum, gang) => sum + gang, 0),
    socketElements: gangs.map((gang, i) => ({ id: `s${i}`, gang })),
    ...fields,
  })
}
