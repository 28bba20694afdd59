// What the catalog offers beside a spec draft: proposals for works that the draft does not cover.

import { finishItemIds } from '../operation-catalogue.ts'
import type { DraftProposal } from '../proposal.ts'
import type { SpecDraft } from './spec-draft.ts'

/** Works that a draft usually plans are left unchosen where it did not, unless a photo shows them. */
export function otherDraftItems(
  proposals: readonly DraftProposal[],
  draft: Pick<SpecDraft, 'rooms'>,
): DraftProposal[] {
  const covered = new Set(
    draft.rooms.flatMap(({ roomId, ops }) =>
      ops.flatMap(({ item }) => (item ? [placeOf(item.id, roomId)] : [])),
    ),
  )
  const planned = finishItemIds(proposals.map(({ item }) => item))

  return proposals
    .filter(({ item }) => !covered.has(placeOf(item.id, null)))
    .map(({ item, places }) => ({
      item,
      places: places
        .filter(({ roomId }) => !covered.has(placeOf(item.id, roomId)))
        .map((place) =>
          planned.has(item.id) && !place.byPhoto ? { ...place, checked: false } : place,
        ),
    }))
    .filter(({ places }) => places.length > 0)
}

function placeOf(itemId: string, roomId: string | null): string {
  return `${itemId}|${roomId ?? ''}`
}
