// Brings the service's changes to the phone, page by page.
// Each page is stored with the revision that it reaches, so an interrupted pull goes on from there.

import type { PullResponse } from '@crew/domain/records/sync'
import type { LocalDb } from '../db/local-db.ts'
import { DATA_FORMAT, META_ACCESS, META_DATA_FORMAT } from '../db/records.ts'
import { type BrigadeFiles, removeFiles } from '../storage/files.ts'

export interface PullContext {
  db: LocalDb
  service: { pull(since: number): Promise<PullResponse> }
  files: Pick<BrigadeFiles, 'remove'>
}

const MAX_PAGES = 1000

/**
 * Pulls what has changed since the last time; gives the ids of all records that came.
 * Everything is read again from the start when the records' format has changed, or when the user may
 * now see other records: what then does not come back is forgotten.
 */
export async function pullChanges(context: PullContext): Promise<Set<string>> {
  const { db, service, files } = context
  const lastRevision = db.lastRevision()
  let since = db.getMeta(META_DATA_FORMAT) === DATA_FORMAT ? lastRevision : 0
  let first = await service.pull(since)

  const knownAccess = db.getMeta(META_ACCESS)
  const accessChanged =
    lastRevision > 0 && knownAccess !== undefined && knownAccess !== String(first.access)
  if (accessChanged && since > 0) {
    since = 0
    first = await service.pull(since)
  }

  const seen = new Set<string>()
  const isComplete = await eachPage(context, first, since, async (page, revision) => {
    for (const { id } of page.changes) seen.add(id)
    // Other access is taken over after the last page only: until then nobody knows which records do
    // not come back. It is always that of the first page: had it changed on the way, the next pull
    // must notice.
    const access = page === first && !accessChanged ? first.access : undefined
    const { filesToDelete } = db.applyServerChanges(page.changes, { revision, access })
    await removeFiles(files, filesToDelete)
  })

  if (isComplete && accessChanged) {
    await removeFiles(files, db.sweep(seen))
    db.applyServerChanges([], { access: first.access })
  }
  return seen
}

/**
 * Fetches the later versions of records whose change the service called stale. The pull of the same
 * run has brought most of them; for the others the whole history is read.
 */
export async function refreshStale(
  context: PullContext,
  pulledIds: ReadonlySet<string>,
): Promise<void> {
  const { db, service, files } = context
  if (db.staleIds().size === 0) return

  db.settleStale(pulledIds)
  const onlyIds = db.staleIds()
  if (onlyIds.size === 0) return

  await eachPage(context, await service.pull(0), 0, async (page) => {
    const { filesToDelete } = db.applyServerChanges(page.changes, { onlyIds })
    await removeFiles(files, filesToDelete)
  })
  db.settleStale(onlyIds)
}

/** Takes a page and those after it; false when it had to stop before the last one. */
async function eachPage(
  { db, service }: PullContext,
  first: PullResponse,
  since: number,
  take: (page: PullResponse, revision: number) => Promise<void>,
): Promise<boolean> {
  let page = first
  let reached = since
  for (let count = 1; ; count++) {
    const revision = Math.max(page.revision, reached)
    await take(page, revision)
    if (!page.hasMore) return true
    if (revision === reached || count === MAX_PAGES || db.wiped) return false

    reached = revision
    page = await service.pull(reached)
  }
}
