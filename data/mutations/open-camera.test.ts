/*
 * Checks how a picture finds its place when the app ended while its camera was open. A restart is
 * played by closing the bundle's database and building new stores over the same device, so
 * whatever the second bundle knows has to come from the disk. The tests store a purpose, start
 * again, hand saveLeftPhoto a finder and then read the photo records or the report draft.
 */
import { readdirSync, readFileSync } from 'node:fs'
import { join } from 'node:path'
import { afterEach, beforeEach, describe, expect, it } from 'vitest'
import { BrigadeStores, type StorageBundle } from '../storage/bundles.ts'
import { createNodeDevice, type NodeDevice } from '../testing/node-device.ts'
import { idOf, PROJECT_ID } from '../testing/records.ts'
import { forgetCamera, type PhotoPurpose, rememberCamera, saveLeftPhoto } from './open-camera.ts'
import type { PickedPhoto } from './photos.ts'
import { readReportDraft, writeReportDraft } from './reports.ts'

const WALL: PhotoPurpose = {
  for: 'place',
  place: { projectId: PROJECT_ID, roomId: idOf(2), wallId: 'w1' },
}
/**
 * writeReportDraft splits this key at its colons, so the draft belongs to project "p" and the last
 * part marks a new report.
 */
const DRAFT_KEY = 'reportDraft:p:new'
/**
 * Travels inside the stored purpose and counts only when no draft is found under the key.
 */
const FORM = { reportId: 'r1', state: { note: 'пусто', photos: [] } }

let device: NodeDevice
let picture: PickedPhoto

beforeEach(async () => {
  device = createNodeDevice()
  picture = await device.pick('jpeg')
})
afterEach(() => device.dispose())

/** The brigade's storage, as a new start of the app finds it. */
async function open(): Promise<StorageBundle> {
  const bundle = new BrigadeStores(device).of('b')
  await bundle.ready
  return bundle
}

/** The app as it is after Android ended it while the camera was open. */
async function restart({ purpose, before }: { purpose: PhotoPurpose; before?: StorageBundle }) {
  const bundle = before ?? (await open())
  await rememberCamera(bundle.db, purpose)
  await bundle.db.close()
  return open()
}

describe('a photo whose camera was open when the app was ended', () => {
  it('is expected by the file before the camera opens', async () => {
    const { db } = await open()
    await rememberCamera(db, WALL)
    // Takes each file with ".db" in its name, not one exact file, because the data may still sit
    // in a companion of the main file. Latin1 gives one character per byte, so binary content can
    // be searched as text.
    const stored = readdirSync(device.root)
      .filter((name) => name.includes('.db'))
      .map((name) => readFileSync(join(device.root, name), 'latin1'))
    // The database is still open here, so the id reached the disk through the flush in
    // rememberCamera and not through a close.
    expect(stored.some((text) => text.includes(idOf(2)))).toBe(true)
  })

  it('is put on its wall, once', async () => {
    const { db, files } = await restart({ purpose: WALL })
    await saveLeftPhoto({ db, files }, () => picture)
    // The first call cleared the stored purpose, so this one returns before it asks for a picture.
    // A second record would break the one-element match below.
    await saveLeftPhoto({ db, files }, () => picture)

    const photos = db.photos({ roomId: idOf(2), wallId: 'w1' })
    expect(photos).toMatchObject([{ hasLocalFile: true, data: { contentType: 'image/jpeg' } }])
    expect(await files.displayUri(photos[0]!.id)).not.toBeNull()
  })

  it.each([
    ['the stored draft', { reportId: 'r0', state: { note: 'полы', photos: [{ id: 'old' }] } }],
    ['the form as it stood', null],
  ])('joins %s of its report', async (_, stored) => {
    const before = await open()
    // In the second case this writes null, which leaves no draft, and addToDraft falls back to the
    // one in the purpose.
    writeReportDraft(before.db, DRAFT_KEY, stored)
    const purpose = { for: 'report', key: DRAFT_KEY, draft: FORM } as const
    const { db, files } = await restart({ purpose, before })
    await saveLeftPhoto({ db, files }, () => picture)

    // With a stored draft the result is r0 with photos "old" and the new one; without it, r1 with
    // the new one alone.
    const { reportId, state } = stored ?? FORM
    const added = { id: expect.any(String), contentType: 'image/jpeg', saved: false }
    expect(readReportDraft(db, DRAFT_KEY)).toMatchObject({
      reportId,
      state: { ...state, photos: [...state.photos, added] },
    })
  })

  it.each([
    ['the user took none', true],
    ['the camera had returned', false],
  ])('is not looked for again when %s', async (_, wasOpen) => {
    const before = await open()
    await rememberCamera(before.db, WALL)
    if (!wasOpen) forgetCamera(before.db)
    await before.db.close()

    const { db, files } = await open()
    const times: number[] = []
    const find = (openedAt: number) => {
      times.push(openedAt)
      return null
    }
    await saveLeftPhoto({ db, files }, find)
    await saveLeftPhoto({ db, files }, find)
    // A finder that returns null still uses up the purpose: two calls of saveLeftPhoto give one
    // search. After forgetCamera there is none.
    expect(times).toEqual(wasOpen ? [expect.any(Number)] : [])
    expect(db.photos({})).toEqual([])
  })
})
