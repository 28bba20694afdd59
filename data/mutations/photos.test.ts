/*
 * Follows a photo from its picked file to its record and back to deletion, against a real store on
 * a test device. Files and records live apart, so the tests look at both: displayUri and the
 * folder for the file, the database for the record. What matters is the order between them, above
 * all when a step fails.
 */
import { beforeEach, describe, expect, it } from 'vitest'
import type { LocalDb } from '../db/local-db.ts'
import type { StorageBundle } from '../storage/bundles.ts'
import type { NodeDevice } from '../testing/node-device.ts'
import { openStorage } from '../testing/open-storage.ts'
import { idOf, PROJECT_ID, putPhoto } from '../testing/records.ts'
import { addPhoto, deletePhoto, photoContentType } from './photos.ts'

let device: NodeDevice
let db: LocalDb
let files: StorageBundle['files']

beforeEach(async () => {
  ;({ device, db, files } = await openStorage())
})

describe('a photo', () => {
  it.each([
    ['image/JPG', 'image/jpeg'],
    ['IMAGE/HEIC', 'image/heic'],
    ['image/gif', 'image/jpeg'],
    [undefined, 'image/jpeg'],
  ])('of type %s is kept as %s', (mimeType, contentType) => {
    expect(photoContentType(mimeType)).toBe(contentType)
  })

  it('has its file before its record, and a wall only with a room', async () => {
    // Covers both size rules: 640.4 is rounded to 640, and a height of 0 is left out of the
    // record.
    const picked = { ...(await device.pick('jpeg')), width: 640.4, height: 0 }
    const id = await addPhoto(db, files, { ...picked, projectId: PROJECT_ID, wallId: 'w' })
    expect(await files.displayUri(id)).not.toBeNull()
    expect(db.getLive('photo', id)).toMatchObject({ hasLocalFile: true })
    // The time comes from the clock, so it is taken out before the exact comparison. That
    // comparison also shows that wallId was dropped, as no roomId came with it.
    const { takenAt: _, ...data } = db.getLive('photo', id)!.data
    expect(data).toEqual({ projectId: PROJECT_ID, contentType: 'image/jpeg', width: 640 })
  })

  it('above the limit leaves neither file nor record', async () => {
    // 15 × 1024 × 1024 is 15,728,640 bytes. The check is "greater than", so this size passes and
    // one byte more is refused.
    const atLimit = await device.pick(new Uint8Array(15_728_640))
    await addPhoto(db, files, { ...atLimit, projectId: PROJECT_ID })
    const tooLarge = await device.pick(new Uint8Array(15_728_641))
    await expect(addPhoto(db, files, { ...tooLarge, projectId: PROJECT_ID })).rejects.toThrow(
      'Фото больше 15 МБ — снимите ещё раз.',
    )
    expect(db.photos({})).toHaveLength(1)
    // The size is known only after the copy, so the refused file has to be removed again. The one
    // name left is that of the photo at the limit.
    expect(await device.folders.open('documents', ['photos', 'b']).names()).toHaveLength(1)
  })
})

it('keeps the file of a deleted photo while the phone cannot store the deletion', async () => {
  putPhoto(db, 3)
  // The photo has to be on disk before the table is renamed, or its own write would fail along
  // with the deletion.
  await db.flush()
  await files.save(idOf(3), await device.pick('jpeg'))
  const file = await device.sql.open('tevlan-b.db')
  // Without its outbox table the database cannot store the deletion, so the file has to outlive
  // the call.
  await file.exec('ALTER TABLE outbox RENAME TO other')
  await deletePhoto(db, files, idOf(3))
  expect(await files.displayUri(idOf(3))).not.toBeNull()

  await file.exec('ALTER TABLE other RENAME TO outbox')
  db.retryWrites()
  await deletePhoto(db, files, idOf(3))
  expect(await files.displayUri(idOf(3))).toBeNull()
})
