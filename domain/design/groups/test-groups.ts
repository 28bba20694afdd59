// Rooms with electrical points and finished circuit groups for tests, in one line each.

import type { CircuitGroup } from './circuit-group.ts'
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

/** A group of sockets on 16 A behind a shared RCD unless the fields say otherwise. */
export function circuitGroup(fields: Partial<CircuitGroup> = {}): CircuitGroup {
  return {
    key: 'sockets:rest:1',
    number: 1,
    kind: 'sockets',
    label: 'Розетки: Зал',
    line: null,
    roomIds: ['r'],
    elementIds: [],
    items: [],
    points: 0,
    watts: 0,
    breaker: { amps: 16, curve: 'C', poles: 1 },
    protection: 'rcd',
    rcdMa: 30,
    rcdId: null,
    cable: '3x2.5',
    lengthM: 0,
    lengthBy: 'formula',
    wet: false,
    edited: false,
    ...fields,
  }
}
