// Which projects may only be looked at, and what their screens say about it.

import { type ProjectLock, projectLock } from '@crew/domain/contract/archive'
import type { ProjectRecord } from './db/records.ts'

export type LockKind = ProjectLock

export const LOCK_STRIP: Record<LockKind, string> = {
  archived: 'В архиве — только просмотр',
}

export const LOCK_BADGE: Record<LockKind, string> = {
  archived: 'В архиве',
}

export const LOCK_REPORT_NOTE: Record<LockKind, string> = {
  archived: 'Объект в архиве. Отправленные отчёты видны на экране объекта.',
}

export function lockOf(project: ProjectRecord | null | undefined): LockKind | null {
  return project ? projectLock({ ...project.data, id: project.id }) : null
}
