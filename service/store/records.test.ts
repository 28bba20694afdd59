import { mkdtempSync, rmSync } from 'node:fs'
import { tmpdir } from 'node:os'
import { join } from 'node:path'
import { afterEach, beforeEach, describe, expect, it } from 'vitest'
import { pull } from '../api/pull.ts'
import { allSwitchesOff } from '../switches.ts'
import { project } from '../testing/changes.ts'
import { leaveGaps, nextRevision, revisionBeforeLoss, SUBMITTED, saveRecord } from './records.ts'
import { Store } from './store.ts'

describe('the revisions of a brigade', () => {
  let folder: string
  let store: Store
  beforeEach(() => {
    folder = mkdtempSync(join(tmpdir(), 'revisions-'))
    store = new Store(folder)
    store.put('brigade', { id: 'b', lastRevision: 30 } as never)
  })
  afterEach(() => {
    store.close()
    rmSync(folder, { recursive: true })
  })
  const brigade = () => store.get('brigade', 'b')!

  it('are never given twice, whatever the data and the clock were put back to', () => {
    const backup = brigade()
    const lost = [nextRevision(store, 'b')]
    for (const nowMs of [1000, 2000, 10, 10]) {
      store.put('brigade', backup)
      leaveGaps(store, nowMs)
      const given = nextRevision(store, 'b')
      expect(lost).not.toContain(given)
      lost.push(given)
    }
    leaveGaps(store, 9e12)
    for (const reached of lost.slice(0, -1)) {
      expect(revisionBeforeLoss(brigade(), reached)).toBeLessThan(reached)
    }
    for (const reached of [0, 30, lost.at(-1)!, brigade().lastRevision]) {
      expect(revisionBeforeLoss(brigade(), reached)).toBeNull()
    }
  })

  it('tell a phone that some are lost in no longer an answer than it asks for', () => {
    const lost = nextRevision(store, 'b')
    store.put('brigade', { ...brigade(), lastRevision: 30 })
    leaveGaps(store, 1000)
    for (const change of [project(), project(), project()]) {
      const { id } = change
      const record = { id, brigadeId: 'b', projectId: id, change, uploaded: false }
      saveRecord(store, { ...record, review: SUBMITTED })
    }
    const context = { store, switches: allSwitchesOff() }
    const member = { role: 'foreman', access: 1 }
    const query = { since: lost, limit: 2 }
    const page = pull({ context, brigade: brigade(), member, query } as never)
    expect(page).toMatchObject({ revision: 30, hasMore: false })
    expect(page.changes).toHaveLength(2)
  })

  it('stay known as lost, or as given, after any number of starts', () => {
    const given: number[] = []
    for (let start = 1; start <= 300; start++) {
      leaveGaps(store, start * 1000)
      given.push(nextRevision(store, 'b'))
    }
    expect(revisionBeforeLoss(brigade(), 31)).toBe(30)
    expect(given.filter((reached) => revisionBeforeLoss(brigade(), reached) !== null)).toEqual([])
  })
})
