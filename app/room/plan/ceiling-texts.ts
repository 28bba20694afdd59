// What the lights on a ceiling are called and how the screens tell where they hang:
// by their distances to the two nearest walls, which are numbered from 1.

import { formatNumberRu } from '@crew/domain/language/words'
import { type CeilingLight, CeilingLightKind } from '@crew/domain/records/room'
import { ceilingLightPoint, TRACK_DEFAULT_LENGTH } from '@crew/domain/room/ceiling'
import { cross, type Vec2 } from '@crew/domain/room/geometry'
import { sourceOf } from '@crew/domain/room/kinds'
import type { SolvedRoom } from '@crew/domain/room/solver'
import { formatMm } from '../../ui/lengths'
import type { Option } from '../../ui/vocabulary/option'
import {
  CEILING_WALL_GAP_MM,
  type CeilingDragMode,
  type CeilingSnap,
  wallDistances,
} from './ceiling-snap'

const LABELS: Record<CeilingLightKind, string> = {
  spot: 'Спот',
  chandelier: 'Люстра',
  pendant: 'Подвесной',
  track: 'Трек',
  panel: 'Накладной/панель',
}

export const CEILING_KIND_OPTIONS: readonly Option<CeilingLightKind>[] =
  CeilingLightKind.options.map((value) => ({ value, label: LABELS[value] }))

export function ceilingKindLabel(kind: CeilingLightKind): string {
  return CEILING_KIND_OPTIONS.find(({ value }) => value === kind)?.label ?? 'Светильник'
}

/** Such as «Люстра», «Трек 1,3 м». */
export function ceilingLightTitle({ kind, length = TRACK_DEFAULT_LENGTH }: CeilingLight): string {
  if (kind !== 'track') return ceilingKindLabel(kind)
  return `Трек ${formatNumberRu(Math.round(length / 100) / 10)} м`
}

export function uncheckedLightTitle(light: CeilingLight): string {
  return sourceOf(light).kind === 'design_ai'
    ? 'Из проекта дизайнера — проверьте'
    : 'Поставлено по нормам — проверьте'
}

const SNAP_TEXTS: [snaps: CeilingSnap[], text: string][] = [
  [['center-x', 'center-y'], 'по центру комнаты'],
  [['axis-x', 'axis-y'], 'по оси светильника'],
  [['wall'], `${CEILING_WALL_GAP_MM} от стены`],
]

export function ceilingSnapsText(snaps: readonly CeilingSnap[]): string {
  return SNAP_TEXTS.filter(([kinds]) => kinds.some((kind) => snaps.includes(kind)))
    .map(([, text]) => text)
    .join(' · ')
}

/** What stands under the plan while a finger holds the light. */
export function ceilingDragLabel(
  solved: SolvedRoom,
  light: CeilingLight,
  mode: CeilingDragMode,
): string {
  if (light.kind === 'track' && mode !== 'move') {
    return `шина ${light.length ?? TRACK_DEFAULT_LENGTH} мм · ${light.angleDeg ?? 0}° к стене`
  }
  const point = ceilingLightPoint(solved, light)
  return point ? distancesText(solved, point) : ''
}

export function ceilingRowSubtitle(solved: SolvedRoom, light: CeilingLight): string {
  const point = ceilingLightPoint(solved, light)
  if (!point) return 'стены привязки нет — поставьте заново'
  return distancesText(solved, point) || 'место на плане'
}

function distancesText(solved: SolvedRoom, point: Vec2): string {
  const text = wallDistances(solved, point)
    .map(({ index, mm }) => `до стены ${index + 1} — ${formatMm(mm)}`)
    .join(' · ')
  return text === '' || text.endsWith('мм') ? text : `${text} мм`
}

/**
 * Labels of the light's two measured fields. On a square corner the distance along the wall is the
 * distance from the wall before it, which is what a tape measures.
 */
export function ceilingFieldLabels(
  { walls }: SolvedRoom,
  { wallId }: CeilingLight,
): { distance: string; offset: string } {
  const index = walls.findIndex((wall) => wall.wallId === wallId)
  const wall = walls[index]
  const before = walls.at(index - 1)
  if (!wall || !before) return { distance: 'От стены', offset: 'От угла' }

  const square = Math.abs(Math.abs(cross(before.dir, wall.dir)) - 1) <= 0.02
  return {
    distance: `От стены ${wall.index + 1}`,
    offset: square ? `От стены ${before.index + 1}` : `Вдоль стены ${wall.index + 1} от угла`,
  }
}
