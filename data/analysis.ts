// The analysis of each room, made once however many screens and list rows ask for it, and the short
// texts of its quantities. A room is never changed in place, so a new one is analysed anew; a record
// that only got a new mark from the service still holds the same room.

import type { PhotoSuggestion } from '@crew/domain/records/photo-ai'
import type { Room } from '@crew/domain/records/room'
import { analyzeRoom, type RoomAnalysis } from '@crew/domain/room/analysis'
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

const analyses = new WeakMap<Room, RoomAnalysis>()

export function analysisOf({ data: { room } }: RoomRecord): RoomAnalysis {
  const known = analyses.get(room)
  if (known) return known

  const analysis = analyzeRoom(room)
  analyses.set(room, analysis)
  return analysis
}

/** The analysis with what the AI saw on the photos among its issues. */
export function analysisWithAi(
  record: RoomRecord,
  suggestions: readonly PhotoSuggestion[],
): RoomAnalysis {
  return withPhotoSuggestions(analysisOf(record), suggestions)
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

const UNITS: Record<QuantityUnit, string> = { m2: 'м²', m: 'м', pcs: 'шт' }

/** "≈12,50 м²"; "—" without a value. */
export function quantityText({
  value,
  unit,
  approximate,
}: Pick<QuantityResult, 'value' | 'unit' | 'approximate'>): string {
  if (value === null) return '—'
  const number = unit === 'pcs' ? String(Math.round(value)) : value.toFixed(2).replace('.', ',')
  return `${approximate ? '≈' : ''}${number} ${UNITS[unit]}`
}

/** The room's floor area, or null while its outline cannot be built. */
export function floorAreaText(record: RoomRecord): string | null {
  const { floorArea } = roomSummary(analysisOf(record))
  return floorArea.value === null ? null : quantityText(floorArea)
}
