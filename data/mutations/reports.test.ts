/*
 * Covers saving a report together with its photos, and the draft kept while the form is
 * unfinished. A new photo starts as a file without a record; saveReport makes the record, and
 * discardReportPhotos deletes the file if that never happened. The `saved` flag decides between
 * the two, so the tests pass it both ways.
 */
import { beforeEach, describe, expect, it } from 'vitest'
import type { LocalDb } from '../db/local-db.ts'
import type { StorageBundle } from '../storage/bundles.ts'
import type { NodeDevice } from '../testing/node-device.ts'
import { openStorage } from '../testing/open-storage.ts'
import { idOf, PROJECT_ID, putPhoto } from '../testing/records.ts'
import {
  discardReportPhotos,
  readReportDraft,
  reportDraftKey,
  saveReport,
  saveReportPhotoFile,
  writeReportDraft,
} from './reports.ts'

let device: NodeDevice
let db: LocalDb
let files: StorageBundle['files']

beforeEach(async () => {
  ;({ device, db, files } = await openStorage())
})

const reportData = { projectId: PROJECT_ID, date: '2027-01-01', day: 'full', items: [] } as never

describe('a report', () => {
  it('is saved with its new photos and without the removed ones', async () => {
    putPhoto(db, 3, { reportId: idOf(2) })
    await files.save(idOf(3), await device.pick('jpeg'))
    const added = await saveReportPhotoFile(files, await device.pick('jpeg'))
    // Still only photo 3: saving the file of the new one has made no record.
    expect(db.photos({})).toHaveLength(1)
    await saveReport(db, files, {
      id: idOf(2),
      data: reportData,
      photos: [added, { ...added, id: idOf(4), saved: true }],
      removedPhotoIds: [idOf(3)],
    })
    expect(db.reports(PROJECT_ID)).toHaveLength(1)
    // Photo 4 was passed as already saved, so no record is made for it, and photo 3 is removed.
    expect(db.photos({ reportId: idOf(2) }).map(({ id }) => id)).toEqual([added.id])
    expect(db.getLive('photo', added.id)?.data).not.toHaveProperty('saved')
    expect(await files.displayUri(idOf(3))).toBeNull()

    // Marked as saved, the photo keeps its file. The same photo with `saved: false` loses it two
    // lines on.
    await discardReportPhotos(files, [{ ...added, saved: true }])
    expect(await files.displayUri(added.id)).not.toBeNull()
    await discardReportPhotos(files, [added])
    expect(await files.displayUri(added.id)).toBeNull()

    db.remove(idOf(2))
    expect(db.reports(PROJECT_ID)).toEqual([])
  })

  it('loses all of its removed photos at once, so that no restart finds some of them', async () => {
    for (const n of [3, 4]) putPhoto(db, n, { reportId: idOf(2) })
    const removedPhotoIds = [idOf(3), idOf(4)]
    // Not awaited on purpose of the check below: the records must be gone by the time the call
    // returns its promise. An await between two removals would leave photo 4 visible here.
    const saved = saveReport(db, files, {
      id: idOf(2),
      data: reportData,
      photos: [],
      removedPhotoIds,
    })
    expect(db.photos({ reportId: idOf(2) })).toEqual([])
    await saved
  })

  it('has a draft that is written only when it changes', () => {
    const key = reportDraftKey(PROJECT_ID)
    expect([key, reportDraftKey('p', 'r')]).toEqual([
      `reportDraft:${PROJECT_ID}:new`,
      'reportDraft:p:r',
    ])
    writeReportDraft(db, key, { reportId: 'r', state: { note: 'а' } })
    // An equal draft written again must leave this number as it is, though the second object is a
    // new one.
    const version = db.getVersion()
    writeReportDraft(db, key, { reportId: 'r', state: { note: 'а' } })
    expect([readReportDraft(db, key), db.getVersion()]).toEqual([
      { reportId: 'r', state: { note: 'а' } },
      version,
    ])
    // Valid JSON, but without a reportId, so the draft's check turns it into null instead of
    // handing the form half a draft.
    db.setMeta(key, '{"state":{}}')
    expect(readReportDraft(db, key)).toBeNull()
    writeReportDraft(db, key, null)
    expect(db.getMeta(key)).toBeUndefined()
  })
})
