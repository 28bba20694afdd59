// Work of several phones on one thing at the same time: each writes something that no other phone does,
// so that whatever any of them has written must stay.

import type { Room, WallElement } from '@crew/domain/records/room'
import { type LocalRecord, type ProjectRecord, projectOf } from '../../db/records.ts'
import { uuidv7 } from '../../ids.ts'
import { updateProject } from '../../mutations/projects.ts'
import { updateRoom } from '../../mutations/rooms.ts'
import type { Fleet } from './fleet.ts'
import type { Desk } from './phone.ts'
import type { OwnValue } from './witness.ts'

/** By the phone's own index. */
const PROJECT_FIELDS = ['name', 'address', 'clientName', 'clientPhone'] as const
const SOCKET_FIELDS = ['gang', 'height', 'depth', 'ledWattsPerM'] as const

export function writeOwnField(fleet: Fleet, desk: Desk, projectId: string, text: string): void {
  const project = desk.db.getLive('project', projectId)
  if (!project) return
  const field = PROJECT_FIELDS[desk.ownIndex]!
  const read = ({ data }: LocalRecord) => (data as ProjectRecord['data'])[field]
  note(fleet, desk, project, { name: field, read, value: text })
  updateProject(desk.db, project.id, { ...project.data, [field]: text })
}

/** Each phone measures a wall of its own in every room, and puts sockets on it. */
export function measureOwnWall(fleet: Fleet, desk: Desk, roomId: string): void {
  const { db, ownIndex } = desk
  const record = db.getLive('room', roomId)
  const wallId = record?.data.room.walls[ownIndex]?.id
  if (!wallId) return

  const length = fleet.random.between(1000, 9000)
  const socket = { id: uuidv7(db.clock.now()), type: 'socket', wallId } as const
  const lengthOf = (room: Room) => room.walls.find(({ id }) => id === wallId)?.length
  note(fleet, desk, record, inRoom(`length of ${wallId}`, lengthOf, length))
  note(
    fleet,
    desk,
    record,
    inRoom(socket.id, (room) => !!find(room, socket.id), true),
  )
  updateRoom(db, roomId, (room) => ({
    ...room,
    walls: room.walls.map((one) => (one.id === wallId ? { ...one, length } : one)),
    elements: [...(room.elements ?? []), socket],
  }))
}

/** Each phone moves the sockets on its own wall, and sets a detail of its own on every socket. */
export function workOnSockets(fleet: Fleet, desk: Desk, roomId: string): void {
  const { db, ownIndex } = desk
  const { random } = fleet
  const record = db.getLive('room', roomId)
  const { elements = [], walls = [] } = record?.data.room ?? {}
  const moved = elements.find(({ wallId }) => wallId === walls[ownIndex]?.id)
  const detailed = random.pick(elements.slice(0, 4))
  if (!record || !detailed) return

  const field = SOCKET_FIELDS[ownIndex]!
  const detail = random.between(1, 6)
  note(fleet, desk, record, ofSocket(detailed, field, detail))
  const place = { offset: random.between(0, 9000), elevation: random.between(0, 2000) }
  if (moved) {
    note(fleet, desk, record, ofSocket(moved, 'offset', place.offset))
    note(fleet, desk, record, ofSocket(moved, 'elevation', place.elevation))
  }
  updateRoom(db, roomId, (room) => ({
    ...room,
    elements: elements.map((one) => ({
      ...one,
      ...(one === moved && place),
      ...(one === detailed && { [field]: detail }),
    })),
  }))
}

function inRoom(name: string, read: (room: Room) => unknown, value: unknown): OwnValue {
  return { name, read: ({ data }) => ('room' in data ? read(data.room) : undefined), value }
}

function ofSocket({ id }: WallElement, field: keyof WallElement, value: number): OwnValue {
  return inRoom(`${field} of ${id}`, (room) => find(room, id)?.[field], value)
}

function find({ elements }: Room, socketId: string): WallElement | undefined {
  return elements?.find(({ id }) => id === socketId)
}

/** A phone that has lost what it wrote before writes anew: the later of both counts. */
function note({ ownValues }: Fleet, { db, witness }: Desk, record: LocalRecord, own: OwnValue) {
  const key = `${record.id} ${own.name}`
  const known = own.read(record)
  const isShown = db.getLive('project', projectOf(record)) !== undefined // and with it the room
  if (isShown && (ownValues.get(key) ?? known) === known) {
    ownValues.set(key, own.value)
    witness?.noteOwnValue(record, own)
  } else witness?.forgetOwnValues(record.id)
}
