// What screens and list rows say of a room's analysis: its open questions, with those that the AI's
// readings of photos add, and its quantities as short texts.

import { formatArea } from '@crew/domain/drawing/shapes'
import { fixedNumberRu } from '@crew/domain/language/words'
import type { PhotoSuggestion } from '@crew/domain/records/photo-ai'
import { analysisOf, type RoomAnalysis } from '@crew/domain/room/analysis'
import type { RoomIssue } from '@crew/domain/room/issues'
import { withPhotoSuggestions } from '@crew/domain/room/photo-suggestions'
import { type QuantityResult, type QuantityUnit, roomSummary } from '@crew/domain/room/quantities'
import type { LocalDb } from './db/local-db.ts'
import type { RoomRecord } from './db/records.ts'
import {
  type PhotoAiCache,
  type QueuedDecision,
  readCache,
  readDecisions,
  roomSuggestions,
} from './photo-ai.ts'

/** The analysis with what the AI saw on the photos among its issues. */
export function analysisWithAi(
  record: RoomRecord,
  suggestions: readonly PhotoSuggestion[],
): RoomAnalysis {
  return withPhotoSuggestions(analysisOf(record.data.room), suggestions)
}

/** The same from the stored readings, for screens that do not watch them. */
function cachedAnalysisWithAi(db: LocalDb, record: RoomRecord): RoomAnalysis {
  const cache = readCache(db, record.data.projectId)
  return analysisWithAi(record, roomSuggestions(cache, readDecisions(db), record.id))
}

interface QuestionCount {
  cache: PhotoAiCache | null
  decisions: readonly QueuedDecision[]
  count: number
}

const questionCounts = new WeakMap<readonly RoomRecord[], QuestionCount>()

/** Open questions in all rooms of a project; counted anew when the rooms or the AI's readings change. */
export function questionCount(db: LocalDb, projectId: string): number {
  const rooms = db.rooms(projectId)
  const cache = readCache(db, projectId)
  const decisions = readDecisions(db)
  const known = questionCounts.get(rooms)
  if (known && known.cache === cache && known.decisions === decisions) return known.count

  const count = rooms.reduce(
    (sum, room) => sum + errorCount(cachedAnalysisWithAi(db, room).issues),
    0,
  )
  questionCounts.set(rooms, { cache, decisions, count })
  return count
}

export function errorCount(issues: readonly RoomIssue[]): number {
  return issues.filter(({ severity }) => severity === 'error').length
}

const TEXTS: Record<QuantityUnit, (value: number) => string> = {
  m2: (value) => formatArea(value * 1e6),
  m: (value) => `${fixedNumberRu(value, 2)} м`,
  pcs: (value) => `${Math.round(value)} шт`,
}

/** "≈12,50 м²"; "—" without a value. */
export function quantityText({
  value,
  unit,
  approximate,
}: Pick<QuantityResult, 'value' | 'unit' | 'approximate'>): string {
  return value === null ? '—' : `${approximate ? '≈' : ''}${TEXTS[unit](value)}`
}

/** The room's floor area, or null while its outline cannot be built. */
export function floorAreaText(record: RoomRecord): string | null {
  const { floorArea } = roomSummary(analysisOf(record.data.room))
  return floorArea.value === null ? null : quantityText(floorArea)
}
