// Gives a phone what was stored after the revision that it has reached.

import type { PullQuery, PullResponse, ServerChange } from '@crew/domain/records/sync'
import type { BrigadeCall } from '../http/callers.ts'
import { seesProject } from '../store/members.ts'
import type { StoredRecord } from '../store/model.ts'
import { revisionBeforeLoss } from '../store/records.ts'

export function pull({
  context,
  brigade,
  member,
  query,
}: BrigadeCall & { query: PullQuery }): PullResponse {
  const { access } = member
  const size = Math.min(query.limit, context.switches.pullPageSize)
  const changes: ServerChange[] = []
  let hasMore = false
  for (const record of context.store.recordsAfter(brigade.id, query.since)) {
    if (!seesProject(member, record.projectId)) continue
    if (changes.length === size) {
      hasMore = true
      break
    }
    changes.push(serverChange(record))
  }

  // Less than the phone has reached when the service was put back to an earlier state: so it notices,
  // and reads everything again.
  const beforeLoss = revisionBeforeLoss(brigade, query.since)
  if (beforeLoss !== null) return { changes, revision: beforeLoss, hasMore: false, access }

  const latest = brigade.lastRevision
  if (!hasMore) return { changes, revision: latest, hasMore, access }
  return { changes, revision: changes.at(-1)!.revision, hasMore, latest, access }
}

function serverChange({ change, revision, uploaded, review }: StoredRecord): ServerChange {
  switch (change.entity) {
    case 'photo':
      return { ...change, revision, uploaded }
    case 'report':
      return { ...change, revision, review }
    default:
      return { ...change, revision }
  }
}
