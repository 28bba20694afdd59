// What the report form offers: the project's works with what is left of them, the likely ones first,
// each with the quickest way to its amount.

import type { ReportRecord } from '@crew/data/db/records'
import { useAuth } from '@crew/data/react/auth'
import { useDb, usePhotos, useRooms } from '@crew/data/react/records'
import { useSyncEngine } from '@crew/data/react/sync'
import { reportDateOf } from '@crew/domain/contract/reports/reports'
import { dictatedQuantity } from '@crew/domain/dictation/report/ai'
import type { ReportDictationContext } from '@crew/domain/dictation/report/estimate'
import type { ReportDictationItem } from '@crew/domain/dictation/report/items'
import { withWorkSuffix, workSuffixes } from '@crew/domain/dictation/report/labels'
import {
  doneWallIds,
  type QuickPick,
  quickPick,
  type ReportSuggestions,
  reportSuggestions,
} from '@crew/domain/dictation/report/suggestions'
import type { ProjectWork } from '@crew/domain/records/reports'
import type { RoomAnalysis } from '@crew/domain/room/analysis'
import { analysisOf } from '@crew/domain/room/analysis'
import { useEffect, useMemo } from 'react'
import { useSameList } from '../../ui/use-same-list'
import { reportContext } from './model/form'
import type { ResolvedItem } from './model/form-edits'
import { progressStatus } from './model/state'
import { adjustWorks } from './model/works-cache'
import { type ProjectWorks, useProjectReports, useProjectWorks } from './use-works'

/** The project's works, corrected by what this phone knows of its reports. */
export function useListedWorks(
  projectId: string,
  editingId: string | null,
): ProjectWorks & { works: readonly ProjectWork[]; reports: readonly ReportRecord[] } {
  const db = useDb()
  const loaded = useProjectWorks(projectId)
  const { cache } = loaded
  const reports = useProjectReports(projectId, false)
  const adjusted = useMemo(
    () => (cache && db ? adjustWorks(cache, reports, (id) => db.outboxEntry(id), editingId) : []),
    [cache, db, reports, editingId],
  )
  return { ...loaded, works: useSameList(adjusted), reports }
}

/** A work as its row shows it. */
export interface OfferedWork {
  work: ProjectWork
  label: string
  subtitle: string | null
  /** Null for what the estimate doesn't plan: it can only be typed. */
  quick: QuickPick | null
  analysis: RoomAnalysis | null
  /** Walls that other reports cover. */
  doneWalls: ReadonlySet<string>
}

export interface WorkList {
  suggestions: ReportSuggestions
  offered: ReadonlyMap<string, OfferedWork>
  context: ReportDictationContext
  /** What tells works of one name apart, by estimate line. */
  suffixes: ReadonlyMap<string, string>
  /** Null for no room. */
  roomName: (roomId: string | null) => string | null
  analysisFor: (roomId: string | null) => RoomAnalysis | null
  /** The work that a dictated item means and the amount that it comes to. */
  resolve: (item: ReportDictationItem) => ResolvedItem | null
}

interface Options {
  projectId: string
  works: readonly ProjectWork[]
  reports: readonly ReportRecord[]
  /** The form's day. */
  date: string
  editingId: string | null
}

export function useWorkList({ projectId, works, reports, date, editingId }: Options): WorkList {
  const db = useDb()
  const { me } = useAuth()
  const userId = me?.user.id
  const rooms = useRooms(projectId)
  const photos = usePhotos({ projectId })

  const house = useMemo(() => {
    const context = reportContext(works, rooms)
    const analyses = new Map(rooms.map((room) => [room.id, analysisOf(room.data.room)]))
    return {
      context,
      suffixes: workSuffixes(works, context.rooms),
      analysisFor: (roomId: string | null) => analyses.get(roomId ?? '') ?? null,
      roomName(roomId: string | null) {
        if (roomId === null) return null
        return analyses.get(roomId)?.room.name ?? 'Комната'
      },
    }
  }, [works, rooms])

  // A room that another phone has just made comes with the next sync.
  const engine = useSyncEngine()
  const isBehind = works.some(({ roomId }) => roomId !== null && !house.analysisFor(roomId))
  useEffect(() => {
    if (isBehind) void engine?.syncNow()
  }, [isBehind, engine])

  const known = useMemo(
    () =>
      reports.map((report) => ({
        ...report,
        review: { status: progressStatus(report, db?.outboxEntry(report.id)) },
      })),
    [reports, db],
  )

  const suggestions = useMemo(
    () =>
      reportSuggestions({
        works,
        date,
        editingId,
        myReports: known.filter(({ data }) => data.memberId === userId),
        todayPhotoRoomIds: photos.flatMap(
          ({ hasLocalFile, data: { reportId, roomId, takenAt } }) => {
            const isOfDay = reportDateOf(new Date(takenAt)) === date
            return hasLocalFile && !reportId && roomId && isOfDay ? roomId : []
          },
        ),
        roomOrder: rooms.map(({ id }) => id),
      }),
    [works, date, editingId, known, userId, photos, rooms],
  )

  const offered = useMemo(() => {
    const { suffixes, roomName, analysisFor } = house
    const hasSeveralEstimates = new Set(works.map(({ estimateId }) => estimateId)).size > 1
    const covering = known.filter(
      ({ data, review }) => data.memberId === userId || review.status === 'confirmed',
    )
    return new Map(
      works.map((work): [string, OfferedWork] => {
        const { lineId, name, roomId, estimateTitle } = work
        const analysis = analysisFor(roomId)
        const quick = quickPick(work, analysis)
        const places = [roomName(roomId), hasSeveralEstimates && estimateTitle].filter(Boolean)
        const row = {
          work,
          label: withWorkSuffix(name, suffixes.get(lineId)),
          subtitle: places.join(' · ') || null,
          quick: work.planned > 0 || quick === 'count' ? quick : null,
          analysis,
          doneWalls: doneWallIds(covering, lineId, editingId),
        }
        return [lineId, row]
      }),
    )
  }, [works, house, known, userId, editingId])

  return {
    ...house,
    suggestions,
    offered,
    resolve(item) {
      const row = offered.get(item.lineId)
      if (!row) return null
      const { work, analysis, doneWalls } = row
      return { work, quantity: dictatedQuantity({ work, item, doneWallIds: doneWalls, analysis }) }
    },
  }
}
