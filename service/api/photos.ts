// The bytes of photos. Their records travel with the sync; a record is marked `uploaded` here.

import { PHOTO_MAX_BYTES, PhotoContentType } from '@crew/domain/records/sync'
import * as v from 'valibot'
import type { Upload } from '../http/bodies.ts'
import type { BrigadeCall } from '../http/callers.ts'
import { Refusal } from '../http/refusal.ts'
import { seesProject } from '../store/members.ts'
import { liveRecord, type RecordOf, saveRecord } from '../store/records.ts'
import type { StoredFile } from '../store/store.ts'

export function putPhoto(call: BrigadeCall & { body: Upload }): void {
  const { store, now } = call.context
  const photo = photoFor(call)
  const { type, bytes } = call.body
  if (!bytes) {
    const megabytes = PHOTO_MAX_BYTES / 1024 / 1024
    throw new Refusal(413, 'too_large', `Фото больше ${megabytes} МБ.`)
  }
  if (!v.is(PhotoContentType, type)) {
    throw new Refusal(415, 'bad_type', 'Такие фото сервер не принимает.')
  }

  store.putFile('photo', photo.id, { type, bytes })
  saveRecord(store, { ...photo, uploaded: true })
  if (store.get('reading', photo.id)) return // sent again after a lost answer

  const times = { createdAtMs: now(), startedAtMs: now(), decidedAtMs: now() }
  store.put('reading', { id: photo.id, ...times, retries: 0, decisions: {} })
}

export function getPhoto(call: BrigadeCall): StoredFile {
  const file = call.context.store.file('photo', photoFor(call).id)
  if (!file) throw noPhoto()

  return file
}

/** The photo of the address, if it exists and the member may see it. */
export function photoFor({ context, brigade, member, params }: BrigadeCall): RecordOf<'photo'> {
  const photo = liveRecord(context.store, brigade.id, 'photo', params.photo)
  if (!photo || !seesProject(member, photo.projectId)) throw noPhoto()

  return photo
}

export function noPhoto(): Refusal {
  return new Refusal(404, 'photo_not_found', 'Фото не найдено.')
}
