// The sheets of a flat's official floor plan, as the project screen shows them: the photos taken here
// joined with what the service has read from them. The service's last answer is kept for offline use.

import { BTI_PHOTO_KIND, type BtiPhotoView, BtiResponse } from '@crew/domain/records/floor-plan'
import * as v from 'valibot'
import type { LocalDb } from './db/local-db.ts'
import type { PhotoRecord } from './db/records.ts'
import { bySchema, keepAnswer, readParsed } from './parsed-settings.ts'

const BtiCache = v.object({
  ...BtiResponse.entries,
  /** When this content first came. */
  fetchedAt: v.string(),
})
export type BtiCache = v.InferOutput<typeof BtiCache>
const asCache = bySchema(BtiCache)

export interface BtiItem {
  photoId: string
  takenAt: string
  /** Null for a sheet photographed on another phone. */
  record: PhotoRecord | null
  /** Null until the service has told of it. */
  view: BtiPhotoView | null
}

export type BtiState =
  | { kind: 'waiting' | 'reading' | 'offline' | 'disabled' }
  | { kind: 'failed'; error: string | null }
  | { kind: 'done'; rooms: number; summary: string }

function btiKey(projectId: string): string {
  return `bti:${projectId}`
}

export function isBtiPhoto({ data }: PhotoRecord): boolean {
  return data.kind === BTI_PHOTO_KIND
}

export function readBti(db: LocalDb, projectId: string): BtiCache | null {
  return readParsed(db, btiKey(projectId), asCache)
}

/** Keeps an answer; false when it brings nothing new, and then nothing is written. */
export function writeBti(
  db: LocalDb,
  projectId: string,
  { enabled, photos }: BtiResponse,
): boolean {
  return keepAnswer(db, btiKey(projectId), asCache, { enabled, photos })
}

/** The project's sheets, oldest first. `isDeleted` tells of photos that were deleted on this phone. */
function btiItems(
  records: PhotoRecord[],
  cache: BtiCache | null,
  isDeleted: (photoId: string) => boolean,
): BtiItem[] {
  const views = new Map((cache?.photos ?? []).map((view) => [view.photoId, view]))
  const here = records.map((record) => ({
    photoId: record.id,
    takenAt: record.data.takenAt,
    record,
    view: views.get(record.id) ?? null,
  }))
  const hereIds = new Set(records.map(({ id }) => id))
  const elsewhere = [...views.values()]
    .filter(({ photoId }) => !hereIds.has(photoId) && !isDeleted(photoId))
    .map((view) => ({ photoId: view.photoId, takenAt: view.takenAt, record: null, view }))

  return [...here, ...elsewhere].sort((a, b) => Date.parse(a.takenAt) - Date.parse(b.takenAt))
}

/** The sheets of a project as its database has them now. */
export function projectBtiItems(db: LocalDb, projectId: string): BtiItem[] {
  const records = db.photos({ projectId }).filter(isBtiPhoto)
  return btiItems(records, readBti(db, projectId), (photoId) => !!db.get(photoId)?.deleted)
}

export function btiItemState(
  { record, view }: BtiItem,
  { enabled, offline }: { enabled: boolean | null; offline: boolean },
): BtiState {
  const isUploaded = !!record?.uploaded || !!view?.uploaded
  switch (view?.status) {
    case 'done':
      return {
        kind: 'done',
        rooms: view.result?.rooms.length ?? 0,
        summary: view.result?.summary ?? '',
      }
    case 'failed':
      return { kind: 'failed', error: view.error }
    case 'disabled':
      return { kind: 'disabled' }
    case 'pending':
      return { kind: isUploaded ? 'reading' : 'waiting' }
  }
  if (!isUploaded) return { kind: 'waiting' }
  if (enabled === false) return { kind: 'disabled' }
  return { kind: offline ? 'offline' : 'reading' }
}

/** True while a reading may still change. */
export function btiNeedsPolling(items: BtiItem[], cache: BtiCache | null): boolean {
  if (items.length === 0) return false
  if (!cache) return true
  return items.some(
    ({ record, view }) =>
      !view ||
      (record?.hasLocalFile && !record.uploaded) ||
      (cache.enabled && view.status === 'pending'),
  )
}

/** The flat's area in square metres as the first sheet that states it says. */
export function btiTotalArea(items: BtiItem[]): number | null {
  for (const { view } of items) {
    const total = view?.status === 'done' && view.result?.totalAreaM2
    if (total) return total
  }
  return null
}
