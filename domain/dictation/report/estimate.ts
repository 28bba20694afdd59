// The estimate's works and rooms as a dictated report is read against them.

import type { ProjectWork } from '../../records/reports.ts'
import { type WorkProfile, workInfo } from './concepts.ts'
import { workLabels } from './labels.ts'
import type { WorkBook } from './pick.ts'
import { type ReportDictationRoom, type RoomProfile, roomInfo } from './rooms.ts'

/** What a dictated report is read against. */
export interface ReportDictationContext {
  works: readonly ProjectWork[]
  rooms: readonly ReportDictationRoom[]
}

/** The same, with what the names of works and rooms tell. */
export interface EstimateProfile {
  works: readonly WorkProfile[]
  rooms: readonly RoomProfile[]
  /** Keys of all concepts in the works' names. */
  known: ReadonlySet<string>
  /** The works that name each concept, besides those that have it only behind a preposition. */
  lines: ReadonlyMap<string, readonly WorkProfile[]>
  book: WorkBook
}

const estimates = new WeakMap<ReportDictationContext, EstimateProfile>()

/** The context as it is read against; kept, as a text is read anew with every letter typed. */
export function estimateOf(context: ReportDictationContext): EstimateProfile {
  const kept = estimates.get(context)
  if (kept) return kept

  const rooms = context.rooms.map(roomInfo)
  const book = {
    rooms: new Map(rooms.map((room) => [room.id, room])),
    labels: workLabels(context.works, context.rooms),
  }
  const works = context.works.map(workInfo)
  const known = new Set(works.flatMap(({ main }) => [...main.keys()]))
  const lines = new Map<string, WorkProfile[]>()
  for (const work of works) {
    for (const key of work.listed.keys()) lines.set(key, [...(lines.get(key) ?? []), work])
  }
  const estimate = { works, rooms, known, lines, book }
  estimates.set(context, estimate)
  return estimate
}
