// Keeps a room's history of edits made on the web, and joins it with the copy of the room that a
// phone pushes: the phone owns its measurements, but must not undo edits that it has not seen.

import type { CeilingLight, Room, WallElement } from '../../records/room.ts'
import {
  type RoomData,
  type RoomSiteEdits,
  SITE_EDITS_MAX_ELEMENTS,
  SITE_EDITS_PER_ELEMENT,
} from '../../records/sync.ts'
import type { SiteChange } from './operations.ts'
import { sameItem } from './same-item.ts'

export interface SiteEditConflict {
  id: string
  /** One side deleted what the other edited: the edit stays. Both edited: the phone's stays. */
  kind: 'edit_beats_delete' | 'phone_newer'
}

export interface SiteEditMerge {
  data: RoomData
  conflicts: SiteEditConflict[]
}

/** One item's edits, oldest first; `before` is null where the edit created it. */
interface Edit<Item> {
  seq: number
  before: Item | null
}
type History<Item> = Record<string, Edit<Item>[]>

/** The room record after a batch of site changes, with the batch in its history. */
export function recordSiteEdits(
  data: RoomData,
  room: Room,
  changes: readonly SiteChange[],
): RoomData {
  if (changes.length === 0) return data

  const seq = (data.siteEdits?.seq ?? 0) + 1
  const elements = new Map(Object.entries(data.siteEdits?.elements ?? {}))
  const ceiling = new Map(Object.entries(data.siteEdits?.ceiling ?? {}))
  for (const change of changes) {
    if (change.kind === 'ceiling') addEdit(ceiling, change.id, { seq, before: change.before })
    else addEdit(elements, change.id, { seq, before: change.before })
  }

  const siteEdits: RoomSiteEdits = {
    seq,
    elements: withoutOldest(elements),
    ...(ceiling.size > 0 && { ceiling: withoutOldest(ceiling) }),
  }
  return { ...data, room, siteEdits }
}

function addEdit<Item>(history: Map<string, Edit<Item>[]>, id: string, edit: Edit<Item>): void {
  history.set(id, [...(history.get(id) ?? []), edit].slice(-SITE_EDITS_PER_ELEMENT))
}

/** Forgets the items whose last edit is oldest, so that the record stays bounded. */
function withoutOldest<Item>(history: Map<string, Edit<Item>[]>): History<Item> {
  const surplus = Math.max(0, history.size - SITE_EDITS_MAX_ELEMENTS)
  const oldest = [...history]
    .sort(([, a], [, b]) => (a.at(-1)?.seq ?? 0) - (b.at(-1)?.seq ?? 0))
    .slice(0, surplus)
  const forgotten = new Set(oldest.map(([id]) => id))

  return Object.fromEntries([...history].filter(([id]) => !forgotten.has(id)))
}

/** The record to store when a phone pushes its copy. It never fails: clashes become conflicts. */
export function mergeSiteEdits(
  pushed: RoomData,
  stored: RoomData | null | undefined,
): SiteEditMerge {
  const { siteEdits: seen, ...data } = withServerCeiling(pushed, stored)
  const history = stored?.siteEdits
  if (!stored || !history) return { data, conflicts: [] }

  const base = seen?.seq ?? 0
  if (history.seq <= base) return { data: { ...data, siteEdits: history }, conflicts: [] }

  const conflicts: SiteEditConflict[] = []
  const { room } = data
  const elements = mergeItems<WallElement>(
    room.elements ?? [],
    stored.room.elements ?? [],
    history.elements,
    base,
    conflicts,
  )
  const ceiling =
    pushed.room.ceiling && history.ceiling
      ? mergeItems<CeilingLight>(
          pushed.room.ceiling,
          stored.room.ceiling ?? [],
          history.ceiling,
          base,
          conflicts,
        )
      : null

  return {
    data: {
      ...data,
      room: {
        ...room,
        ...((room.elements || elements.length > 0) && { elements }),
        ...(ceiling && { ceiling }),
      },
      siteEdits: history,
    },
    conflicts,
  }
}

/** A phone that knows no ceiling lights must not remove the stored ones. */
export function withServerCeiling(pushed: RoomData, stored: RoomData | null | undefined): RoomData {
  const ceiling = stored?.room.ceiling
  if (pushed.room.ceiling || !ceiling) return pushed
  return { ...pushed, room: { ...pushed.room, ceiling } }
}

function mergeItems<Item extends WallElement | CeilingLight>(
  pushed: readonly Item[],
  stored: readonly Item[],
  history: History<Item>,
  base: number,
  conflicts: SiteEditConflict[],
): Item[] {
  const mine = new Map(pushed.map((item) => [item.id, item]))
  const theirs = new Map(stored.map((item) => [item.id, item]))
  /** Items that the stored room decides, also by lacking them. */
  const fromStore = new Set<string>()

  for (const [id, edits] of Object.entries(history)) {
    const unseen = edits.find(({ seq }) => seq > base)
    if (!unseen) continue

    const own = mine.get(id)
    const other = theirs.get(id)
    if (sameItem(own, unseen.before)) {
      fromStore.add(id) // the phone has not touched it since
    } else if (!own && other) {
      conflicts.push({ id, kind: 'edit_beats_delete' })
      fromStore.add(id)
    } else if (own && !sameItem(own, other)) {
      conflicts.push({ id, kind: other ? 'phone_newer' : 'edit_beats_delete' })
    }
  }

  return [
    ...pushed.flatMap((item) => (fromStore.has(item.id) ? (theirs.get(item.id) ?? []) : item)),
    ...stored.filter(({ id }) => fromStore.has(id) && !mine.has(id)),
  ]
}
