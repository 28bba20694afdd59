// Live records of the chosen brigade. A screen redraws when a record that it reads is replaced, or a
// row of its list; what else changes in the brigade's database does not touch it.

import type { RoomAnalysis } from '@crew/domain/room/analysis'
import { analysisOf } from '@crew/domain/room/analysis'
import { useMemo } from 'react'
import { dataLayer } from '../app.ts'
import type { LocalDb } from '../db/local-db.ts'
import type { PhotoFilter } from '../db/queries.ts'
import type { PhotoRecord, ProjectRecord, ReportRecord, RoomRecord } from '../db/records.ts'
import { type LockKind, lockOf } from '../project-lock.ts'
import { useSubscribed } from './subscribed.tsx'

const NONE: never[] = []

/** The chosen brigade's database; null for the moment in which a user signs out. */
export function useDb(): LocalDb | null {
  return dataLayer().stores.active()?.db ?? null
}

/** Reads the database again after each of its changes. The answer must be the same while nothing changes. */
export function useDbValue<Value>(read: (db: LocalDb) => Value, whenClosed: Value): Value {
  const db = useDb()
  const get = () => (db ? read(db) : whenClosed)
  return useSubscribed(db?.subscribe, get)
}

/** Latest edit first. */
export function useProjects(): ProjectRecord[] {
  return useDbValue((db) => db.projects(), NONE)
}

export function useProject(projectId: string | null | undefined): ProjectRecord | undefined {
  return useDbValue((db) => (projectId ? db.getLive('project', projectId) : undefined), undefined)
}

/** In their order on site. */
export function useRooms(projectId: string | null | undefined): RoomRecord[] {
  return useDbValue((db) => (projectId ? db.rooms(projectId) : NONE), NONE)
}

export function useRoom(roomId: string | null | undefined): RoomRecord | undefined {
  return useDbValue((db) => (roomId ? db.getLive('room', roomId) : undefined), undefined)
}

/** Photos that match every given field, oldest first. */
export function usePhotos(filter: PhotoFilter): PhotoRecord[] {
  return useDbValue((db) => db.photos(filter), NONE)
}

/** Latest day first. */
export function useReports(projectId: string | null | undefined): ReportRecord[] {
  return useDbValue((db) => (projectId ? db.reports(projectId) : NONE), NONE)
}

/** Whether the service has records that this phone still waits for: what is missing may exist. */
export function useIsBehind(): boolean {
  return useDbValue((db) => db.isBehind(), false)
}

/** The text of one setting. */
export function useMeta(key: string): string | undefined {
  return useDbValue((db) => db.getMeta(key), undefined)
}

/** A number that grows with every change of the database. */
export function useStoreVersion(): number {
  return useDbValue((db) => db.getVersion(), 0)
}

export function useAnalysis(record: RoomRecord | null | undefined): RoomAnalysis | undefined {
  return useMemo(() => (record ? analysisOf(record.data.room) : undefined), [record])
}

/** "archived" for a project that may only be looked at. */
export function useProjectLock(projectId: string | null | undefined): LockKind | null {
  return lockOf(useProject(projectId))
}
