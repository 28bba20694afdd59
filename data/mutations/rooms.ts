// Rooms of a project: new ones, edits of their measurements, and dictation applied to them.

import type { BtiPlace } from '@crew/domain/contract/floor-plan-places'
import { applyDictation } from '@crew/domain/dictation/apply'
import type { DictationCommand } from '@crew/domain/dictation/commands'
import { applyLateReading } from '@crew/domain/dictation/late-reading'
import { cutClauses } from '@crew/domain/language/words'
import type { RoomBtiLink } from '@crew/domain/records/floor-plan'
import type { Room, RoomKind } from '@crew/domain/records/room'
import { INPUT_TEXT_MAX, type MeasurementInput, ROOM_INPUTS_MAX } from '@crew/domain/records/sync'
import { isoTime } from '../clock.ts'
import type { LocalDb } from '../db/local-db.ts'
import { uuidv7, uuidv7Time } from '../ids.ts'
import { type BrigadeFiles, removeFilesOfDeleted } from '../storage/files.ts'
import { newRoom } from './room-shape.ts'

const PLAN_NAME_MAX = 100

export function createRoom(
  db: LocalDb,
  projectId: string,
  name: string,
  kind?: RoomKind | null,
  bti?: RoomBtiLink,
): string {
  const id = uuidv7(db.clock.now())
  const orders = db.rooms(projectId).map(({ data }) => data.sortOrder)
  db.put('room', id, {
    projectId,
    sortOrder: Math.max(-1, ...orders) + 1,
    room: newRoom(id, name.trim(), kind),
    ...(bti && { bti }),
  })
  return id
}

/** Makes rooms from the places of a floor plan: names and links only, walls are measured on site. */
export function createBtiRooms(
  db: LocalDb,
  projectId: string,
  places: Pick<BtiPlace, 'title' | 'kind' | 'areaM2'>[],
): string[] {
  return places.map(({ title, kind, areaM2 }) => {
    const name = title.slice(0, PLAN_NAME_MAX)
    return createRoom(db, projectId, name, kind === 'other' ? null : kind, { name, areaM2 })
  })
}

/** Applies a pure edit to a room; one that changes nothing writes nothing. */
export function updateRoom(db: LocalDb, roomId: string, edit: (room: Room) => Room): void {
  const record = db.getLive('room', roomId)
  if (!record) return

  const { room } = record.data
  const edited = edit(room)
  if (edited === room || JSON.stringify(edited) === JSON.stringify(room)) return
  db.put('room', roomId, { ...record.data, room: edited })
}

export async function deleteRoom(
  db: LocalDb,
  files: Pick<BrigadeFiles, 'remove'>,
  roomId: string,
): Promise<void> {
  const photoIds = db.photos({ roomId }).map(({ id }) => id)
  for (const id of photoIds) db.remove(id)
  db.remove(roomId)
  await removeFilesOfDeleted(db, files, photoIds)
}

/** Applies a dictated or typed text to a room and keeps the text, or its beginning, with it. */
export function applyRoomDictation(
  db: LocalDb,
  roomId: string,
  commands: readonly DictationCommand[],
  /** `aiSeen`: the AI's reading of the text has been taken into account already. */
  input: { text: string; source: MeasurementInput['source']; aiSeen?: boolean },
): void {
  const record = db.getLive('room', roomId)
  const text = cutClauses(input.text.trim(), INPUT_TEXT_MAX)
  if (!record || !text) return

  const id = uuidv7(db.clock.now())
  const at = isoTime(db.clock)
  const added = { id, text, at, source: input.source, ...(input.aiSeen && { aiAt: at }) }
  db.put('room', roomId, {
    ...record.data,
    room: applyDictation(record.data.room, commands, { newId: () => uuidv7(), inputId: id }),
    inputs: [...(record.data.inputs ?? []), added].slice(-ROOM_INPUTS_MAX),
  })
}

/**
 * Applies what the AI read from a text that the room already keeps. With `written`, which the room has
 * of it, `commands` are the whole text: first what stands in place of each written one.
 */
export function applyRoomAiDictation(
  db: LocalDb,
  roomId: string,
  inputId: string,
  commands: readonly DictationCommand[],
  written: readonly DictationCommand[] = [],
): void {
  const record = db.getLive('room', roomId)
  const inputs = record?.data.inputs ?? []
  if (!record || !inputs.some(({ id }) => id === inputId)) return

  const aiAt = isoTime(db.clock)
  db.put('room', roomId, {
    ...record.data,
    room: applyLateReading(record.data.room, {
      inputId,
      written,
      commands,
      newId: () => uuidv7(),
      isLater: (elementId) => uuidv7Time(elementId) > uuidv7Time(inputId),
    }),
    inputs: inputs.map((input) => (input.id === inputId ? { ...input, aiAt } : input)),
  })
}
