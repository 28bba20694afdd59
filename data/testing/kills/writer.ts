// A program that works in a brigade's database without a pause, until it is killed:
//   node writer.ts FOLDER
// It prints a line for each thing that the data layer has called saved. See kill.ts.

import { writeSync } from 'node:fs'
import type { ServerChange } from '@crew/domain/records/sync'
import { LocalDb } from '../../db/local-db.ts'
import { SqliteStore } from '../../db/sqlite-store.ts'
import { saveReport } from '../../mutations/reports.ts'
import { NodeSql } from '../node-sql.ts'
import { idOf, PROJECT_ID, projectChange, putRoom } from '../records.ts'
import { FILE, PAGE, PHOTO_OF_REPORT, PULLED, REPORTS, ROOMS } from './numbers.ts'

/** `writeSync`, because a killed process loses what still waits to be printed. */
const say = (line: string) => writeSync(1, `${line}\n`)

say('opening')
const db = new LocalDb(new SqliteStore(new NodeSql(process.argv[2]!), FILE))
await db.init()
say('open')

for (let n = 1; ; n++) {
  const id = ROOMS + (n % 40)
  putRoom(db, id, `Комната ${n}`)
  if (n % 5 === 0) await writeReport(n)
  if (n % 3 === 0) pullPage()
  if (n % 4 === 0) continue // the next edit comes while this one is being written

  const { updatedAt } = db.get(idOf(id))!
  await db.flush()
  if (!db.persistError) say(`saved ${idOf(id)} ${updatedAt}`)
}

/** A report and its photo, which belong together. */
async function writeReport(n: number): Promise<void> {
  const number = REPORTS + (n % 1000)
  const work = { lineId: null, estimateId: null, catalogItemId: null, roomId: null }
  const items = [{ id: '1', name: 'Штукатурка', unit: 'м²', quantity: n, ...work }]
  const data = { projectId: PROJECT_ID, memberId: 'm', date: '2027-01-01', items }
  const photo = {
    contentType: 'image/jpeg',
    takenAt: '2027-01-01T08:00:00Z',
    saved: false,
  } as const
  await saveReport(
    db,
    { remove: async () => {} },
    {
      id: idOf(number),
      data: { ...data, day: 'full' },
      photos: [{ id: idOf(number + PHOTO_OF_REPORT), ...photo }],
      removedPhotoIds: [],
    },
  )
}

/** The next changes of the service: one record for each revision. */
function pullPage(): void {
  const from = db.lastRevision() + 1
  const changes = Array.from({ length: PAGE }, (_, i): ServerChange => {
    const revision = from + i
    return projectChange(idOf(PULLED + revision), { revision })
  })
  db.applyServerChanges(changes, { revision: from + PAGE - 1 })
}
