// A project with a room, for tests of screens that are about something else.

import { createProject } from '@crew/data/mutations/projects'
import { createRoom } from '@crew/data/mutations/rooms'
import { database } from './app'

export const PROJECT = { name: 'Садовая 12', address: '', clientName: '', clientPhone: '' }

/** A new kitchen with four walls that nobody has measured. */
export function createKitchen() {
  const db = database()
  const projectId = createProject(db, PROJECT)
  const roomId = createRoom(db, projectId, 'Кухня')
  const room = () => db.getLive('room', roomId)!.data.room
  return { projectId, roomId, wallId: room().walls[0]!.id, room }
}
