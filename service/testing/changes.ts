// Changes as a phone sends them. Ids are fresh; times are given as minutes of one morning.

import { randomUUID } from 'node:crypto'
import type { ReportItem, WorkReportData } from '@crew/domain/records/reports'
import type { Room } from '@crew/domain/records/room'
import type { Change, PhotoData, ProjectData } from '@crew/domain/records/sync'
import { sampleKitchen } from '@crew/domain/room/samples'

type ChangeOf<Entity> = Extract<Change, { entity: Entity }>
type Common = Partial<Pick<Change, 'id' | 'deleted'>> & { minute?: number }

export function project(
  data: Partial<ProjectData> = {},
  { id = randomUUID(), ...common }: Common = {},
): ChangeOf<'project'> {
  return { ...stamped(common), id, entity: 'project', data: { name: 'Садовая 12', ...data } }
}

/** A kitchen of 3.2 by 2.8 metres. */
export function room(
  projectId: string,
  { id = randomUUID(), ...common }: Common = {},
  changed: Partial<Room> = {},
): ChangeOf<'room'> {
  const data = { projectId, sortOrder: 0, room: { ...sampleKitchen, ...changed, id } }
  return { ...stamped(common), id, entity: 'room', data }
}

export function photo(
  projectId: string,
  data: Partial<PhotoData> = {},
  { id = randomUUID(), ...common }: Common = {},
): ChangeOf<'photo'> {
  const takenAt = at(0)
  const all = { projectId, takenAt, contentType: 'image/jpeg' as const, ...data }
  return { ...stamped(common), id, entity: 'photo', data: all }
}

export function report(
  projectId: string,
  memberId: string,
  data: Partial<WorkReportData> = {},
  { id = randomUUID(), ...common }: Common = {},
): ChangeOf<'report'> {
  const usual = { projectId, memberId, date: '2027-01-01', day: 'full' as const, items: [item()] }
  return { ...stamped(common), id, entity: 'report', data: { ...usual, ...data } }
}

export function item(data: Partial<ReportItem> = {}): ReportItem {
  return {
    id: randomUUID(),
    lineId: null,
    estimateId: null,
    catalogItemId: null,
    name: 'Штукатурка стен',
    unit: 'м²',
    roomId: null,
    quantity: 5,
    ...data,
  }
}

/** The same record, changed later. */
export function later<Entity extends Change>(change: Entity, fields: Partial<Entity> = {}): Entity {
  const updatedAt = new Date(Date.parse(change.updatedAt) + 60_000).toISOString()
  return { ...change, updatedAt, ...fields }
}

function stamped({ minute = 0, deleted = false }: Omit<Common, 'id'>) {
  return { updatedAt: at(minute), deleted }
}

function at(minute: number): string {
  return new Date(Date.UTC(2027, 0, 1, 6, minute)).toISOString()
}
