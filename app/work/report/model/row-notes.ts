// The line under a filled-in amount that says where it came from.

import type { QuickPick } from '@crew/domain/dictation/report/suggestions'
import type { RoomAnalysis } from '@crew/domain/room/analysis'
import { wallNumber } from '@crew/domain/room/issues'
import type { ReportLineEntry } from './form'

export function autoText(
  { auto, wallIds, prevWallIds = [] }: Pick<ReportLineEntry, 'auto' | 'wallIds' | 'prevWallIds'>,
  analysis: RoomAnalysis | null,
  quick: QuickPick | null,
): string | null {
  switch (auto) {
    case 'remaining': {
      const isPart = wallIds.length > 0 && wallIds.length < (analysis?.room.walls.length ?? 0)
      const offered = isPart ? byWalls(wallNumbers(analysis, wallIds)) : 'Подставлен остаток'
      return `${offered} — поправьте, если сделали меньше`
    }
    case 'room':
      return 'Подставлен остаток по смете'
    case 'walls': {
      const walls = wallNumbers(analysis, wallIds)
      return walls.length === 0
        ? 'По отмеченным стенам'
        : `${byWalls(walls)} — доля от объёма по смете`
    }
    case 'fill': {
      const task =
        quick === 'walls'
          ? 'Отметьте стены на плане или впишите объём за сегодня'
          : 'Впишите объём за сегодня'
      const last = wallsText(analysis, prevWallIds)
      return last ? `${task} · в прошлый раз — ${last}` : task
    }
    default:
      return null
  }
}

function byWalls(walls: readonly number[]): string {
  return `По ${walls.length === 1 ? 'стене' : 'стенам'} ${walls.join(', ')}`
}

/** «стена 2», «стены 1, 3»; null when the room has none of them. */
export function wallsText(
  analysis: RoomAnalysis | null,
  wallIds: readonly string[],
): string | null {
  const walls = wallNumbers(analysis, wallIds)
  return walls.length === 0 ? null : wallList(walls)
}

/** Of numbers that count from 1. */
export function wallList(walls: readonly number[]): string {
  return `${walls.length === 1 ? 'стена' : 'стены'} ${walls.join(', ')}`
}

function wallNumbers(analysis: RoomAnalysis | null, wallIds: readonly string[]): number[] {
  if (!analysis) return []
  return wallIds
    .map((wallId) => wallNumber(analysis.room, wallId))
    .filter((number) => number > 0)
    .sort((a, b) => a - b)
}
