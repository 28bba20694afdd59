import type { Room } from '@crew/domain/records/room'
import { expect, it } from 'vitest'
import { errorCount, floorAreaText, quantityText } from './analysis.ts'
import type { ProjectRecord, RoomRecord } from './db/records.ts'
import { lockOf } from './project-lock.ts'

function recordOf(lengths: number[]): RoomRecord {
  const walls = lengths.map((length, i) => ({ id: `w${i}`, length, height: 2700, angleToNext: 90 }))
  const room: Room = { id: 'r', name: 'Кухня', walls }
  const data = { projectId: 'p', sortOrder: 0, room }
  return { entity: 'room', id: 'r', data, updatedAt: '', deleted: false }
}

it("writes a room's floor area once its outline is known", () => {
  expect(floorAreaText(recordOf([4000, 3000, 4000, 3000]))).toBe('12,00 м²')
  expect(floorAreaText(recordOf([]))).toBeNull()
})

it.each([
  [{ value: 12.5, unit: 'm2', approximate: true }, '≈12,50 м²'],
  [{ value: 9.225, unit: 'm2', approximate: false }, '9,23 м²'],
  [{ value: 3, unit: 'pcs', approximate: false }, '3 шт'],
  [{ value: 4.5, unit: 'm', approximate: false }, '4,50 м'],
  [{ value: null, unit: 'm', approximate: true }, '—'],
] as const)('%o is written %s', (quantity, text) => {
  expect(quantityText(quantity)).toBe(text)
})

it('counts errors only', () => {
  const issues = ['error', 'warning', 'info', 'error'].map((severity) => ({ severity }))
  expect(errorCount(issues as never)).toBe(2)
})

it('locks an archived project, but never the sample', () => {
  const project = (data: object) => ({ id: 'p', data }) as ProjectRecord
  expect(lockOf(project({ archived: true }))).toBe('archived')
  expect(lockOf(project({ archived: true, sample: true }))).toBeNull()
  expect(lockOf(project({}))).toBeNull()
  expect(lockOf(undefined)).toBeNull()
})
