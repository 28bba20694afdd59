import { openStorage } from '@crew/data/testing/open-storage'
import { PROJECT_ID } from '@crew/data/testing/records'
import { describe, expect, it } from 'vitest'
import { item, reportData, work } from '../../../testing/reports'
import { adjustWorks, readWorks, refreshWorks, worksKey, writeWorks } from './works-cache'

const accept = (db: Awaited<ReturnType<typeof openStorage>>['db'], id: string) => {
  const sentUpdatedAt = db.get(id)?.updatedAt ?? ''
  db.applyPushOutcomes([{ id, status: 'applied', revision: 1, sentUpdatedAt }])
}

const answer = (pending: number, done = 0) => ({
  works: [work('plaster', { pending, done })],
  updatedAt: '2027-01-01T08:00:00.000Z',
})

describe('the cached works', () => {
  it('are written again only when they say something new or are a minute old', async () => {
    const { db, clock } = await openStorage()
    const times: (string | undefined)[] = []
    for (const [wait, pending] of [
      [0, 0],
      [30_000, 0],
      [31_000, 0],
      [1000, 7],
    ] as const) {
      await clock.pass(wait)
      writeWorks(db, PROJECT_ID, answer(pending))
      times.push(readWorks(db, PROJECT_ID)?.fetchedAt.slice(14, 19))
    }
    expect(times).toEqual(['00:00', '00:00', '01:01', '01:02'])
  })

  it('read as none when damaged, and without counted amounts when those are missing', async () => {
    const { db } = await openStorage()
    const read = (text: string) => {
      db.setMeta(worksKey(PROJECT_ID), text)
      return readWorks(db, PROJECT_ID)
    }
    expect([read('{"works":'), read('{"works":{}}'), read('null')]).toEqual([null, null, null])
    expect(read('{"works":[]}')?.counted).toEqual({})
  })

  it('count the reports of this phone at once, each once', async () => {
    const { db } = await openStorage()
    db.put('report', 'r1', reportData())
    const amounts = (editingId: string | null = null) => {
      const cache = readWorks(db, PROJECT_ID)
      const reports = db.reports(PROJECT_ID)
      const works = cache && adjustWorks(cache, reports, (id) => db.outboxEntry(id), editingId)
      return works?.map(({ done, pending }) => ({ done, pending }))[0]
    }

    writeWorks(db, PROJECT_ID, answer(0))
    expect(amounts(), 'not sent yet').toEqual({ done: 0, pending: 5 })

    accept(db, 'r1')
    writeWorks(db, PROJECT_ID, answer(5))
    expect(amounts(), 'sent and counted by the service').toEqual({ done: 0, pending: 5 })
    expect(amounts('r1'), 'being edited').toEqual({ done: 0, pending: 0 })

    const review = {
      status: 'confirmed' as const,
      comment: null,
      reviewedAt: null,
      reviewedBy: null,
    }
    const record = db.getLive('report', 'r1')
    const confirmed =
      record &&
      adjustWorks(
        readWorks(db, PROJECT_ID) ?? { works: [], counted: {} },
        [{ ...record, review }],
        () => undefined,
        null,
      )
    expect(confirmed?.[0], 'confirmed since').toMatchObject({ done: 5, pending: 0 })
  })

  it('are not stored when a report was accepted while they were on their way', async () => {
    const { db } = await openStorage()
    db.put('report', 'r1', reportData({ items: [item('i', { lineId: 'plaster', quantity: 8 })] }))
    const acceptThenAnswer = async () => {
      accept(db, 'r1')
      return answer(0)
    }
    await refreshWorks(db, { works: acceptThenAnswer }, PROJECT_ID)
    expect(readWorks(db, PROJECT_ID)).toBeNull()

    await refreshWorks(db, { works: async () => answer(8) }, PROJECT_ID)
    expect(readWorks(db, PROJECT_ID)?.counted).toMatchObject({ plaster: { pending: 8 } })
  })
})
