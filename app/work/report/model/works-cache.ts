// A project's estimate works, as the service last told them and as this phone knows better: its own
// reports count at once, also before they are sent. For that the cache remembers, line by line, what
// of the service's amounts came from reports that the phone knew as accepted (`counted`).

import { isoTime } from '@crew/data/clock'
import type { LocalDb } from '@crew/data/db/local-db'
import type { OutboxEntry, ReportRecord } from '@crew/data/db/records'
import { type Check, readParsed } from '@crew/data/parsed-settings'
import { type LineProgress, lineProgress } from '@crew/domain/contract/reports/progress'
import { roundQuantity } from '@crew/domain/estimate/money'
import type { ProjectWork, ProjectWorksResponse, ReportStatus } from '@crew/domain/records/reports'
import { storeView } from '../../cached-view'
import { progressStatus } from './state'

type Amounts = Pick<ProjectWork, 'done' | 'pending'>

export interface WorksCache extends ProjectWorksResponse {
  fetchedAt: string
  /** By estimate line. */
  counted: Record<string, Amounts>
}

export function worksKey(projectId: string): string {
  return `works:${projectId}`
}

export function readWorks(db: LocalDb, projectId: string): WorksCache | null {
  return readParsed(db, worksKey(projectId), asWorks)
}

const asWorks: Check<WorksCache> = (value) => {
  const cache = value as WorksCache | null
  if (!Array.isArray(cache?.works)) return null
  return { ...cache, counted: cache.counted ?? {} }
}

export function writeWorks(db: LocalDb, projectId: string, answer: ProjectWorksResponse): void {
  const { works, updatedAt } = answer
  const counted = countedAmounts(works, acceptedReports(db, projectId))
  const view = { works, updatedAt, fetchedAt: isoTime(db.clock), counted }
  storeView(db, worksKey(projectId), asWorks, view)
}

interface WorksService {
  works: (projectId: string) => Promise<ProjectWorksResponse>
}

/** Stores no answer during which a report was accepted or reviewed: nobody knows if it holds that. */
export async function refreshWorks(
  db: LocalDb,
  api: WorksService,
  projectId: string,
): Promise<void> {
  const known = acceptedVersions(db, projectId)
  const answer = await api.works(projectId)
  if (acceptedVersions(db, projectId) === known) writeWorks(db, projectId, answer)
}

/** Names all that `counted` rests on: once it changes, the works must be asked for again. */
export function acceptedVersions(db: LocalDb, projectId: string): string {
  return acceptedReports(db, projectId)
    .map(({ id, updatedAt, review }) => `${id} ${updatedAt} ${review?.status ?? 'submitted'}`)
    .join()
}

/** The cached works with what the phone knows since; the report being edited counts for nothing. */
export function adjustWorks(
  { works, counted }: Pick<WorksCache, 'works' | 'counted'>,
  reports: readonly ReportRecord[],
  outboxEntry: (reportId: string) => OutboxEntry | undefined,
  editingId: string | null,
): ProjectWork[] {
  const others = reports.filter(({ id }) => id !== editingId)
  const local = amountsOf(works, others, (report) => progressStatus(report, outboxEntry(report.id)))

  return works.map((work) => {
    const known = counted[work.lineId]
    const own = local.get(work.lineId)
    const corrected = (part: keyof Amounts) =>
      Math.max(0, roundQuantity(work[part] - (known?.[part] ?? 0) + (own?.[part] ?? 0)))
    const done = corrected('done')
    const pending = corrected('pending')
    return done === work.done && pending === work.pending ? work : { ...work, done, pending }
  })
}

/** Reports that are with the service just as they are here. */
function acceptedReports(db: LocalDb, projectId: string): ReportRecord[] {
  return db.reports(projectId).filter(({ id, onServer }) => onServer && !db.outboxEntry(id))
}

function countedAmounts(
  works: readonly ProjectWork[],
  reports: readonly ReportRecord[],
): Record<string, Amounts> {
  return Object.fromEntries(
    amountsOf(works, reports, ({ review }) => review?.status ?? 'submitted'),
  )
}

function amountsOf(
  works: readonly ProjectWork[],
  reports: readonly ReportRecord[],
  statusOf: (report: ReportRecord) => ReportStatus,
): LineProgress {
  return lineProgress(
    works.map(({ lineId }) => lineId),
    reports.map((report) => ({ ...report, review: { status: statusOf(report) } })),
  )
}
