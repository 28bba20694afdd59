/*
 * Checks what is written when a project is created or edited, and what remains in the database and
 * the outbox after it is deleted. The deletion test needs one report that was sent and one that
 * was not, because deleteProject treats them differently.
 */
import { beforeEach, describe, expect, it } from 'vitest'
import type { LocalDb } from '../db/local-db.ts'
import { openStorage } from '../testing/open-storage.ts'
import { idOf, PROJECT_ID, putPhoto, putProject, putRoom } from '../testing/records.ts'
import { createProject, deleteProject, updateProject } from './projects.ts'

let db: LocalDb

beforeEach(async () => {
  ;({ db } = await openStorage())
})

const reportData = { projectId: PROJECT_ID, date: '2027-01-01', day: 'full', items: [] } as never

describe('a project', () => {
  it('keeps trimmed texts, no empty ones, and stays a sample', () => {
    const id = createProject(db, { name: ' Дом ', address: ' ', clientName: ' Анна ' })
    expect(db.getLive('project', id)?.data).toEqual({ name: 'Дом', clientName: 'Анна' })
    // The form's fields have no `sample`, so the flag is put straight into the record.
    db.put('project', id, { name: 'Дом', sample: true, clientName: 'Анна' })
    updateProject(db, id, { name: 'Дача' })
    // The edit replaces the form's fields as a whole: clientName was not passed, so it is gone,
    // while `sample` is carried over.
    expect(db.getLive('project', id)?.data).toEqual({ name: 'Дача', sample: true })
  })

  it('goes with its rooms and photos, while its reports stay with the service', () => {
    putProject(db)
    putRoom(db, 2)
    putPhoto(db, 3, { roomId: idOf(2) })
    putPhoto(db, 4, { reportId: idOf(5) })
    db.put('report', idOf(5), reportData)
    // The outcome names the version that was sent. With it applied, report 5 has no outbox entry
    // and counts as sent.
    const { updatedAt: sentUpdatedAt } = db.get(idOf(5))!
    db.applyPushOutcomes([{ id: idOf(5), status: 'applied', sentUpdatedAt }])
    db.put('report', idOf(6), reportData)
    deleteProject(db, PROJECT_ID)

    expect([db.projects(), db.rooms(PROJECT_ID), db.photos({}), db.get(idOf(5))]).toEqual([
      [],
      [],
      [],
      undefined,
    ])
    const sent = db.outboxEntries().map(({ id }) => id)
    // Report 5 is only forgotten here, so no deletion of it goes out. Report 6 still waits to be
    // sent.
    expect(sent.sort()).toEqual([PROJECT_ID, idOf(2), idOf(3), idOf(4), idOf(6)])
  })
})
