// Room finishes in Russian: labels for choice lists, one line for a room, the client's summary.

import { capitalize, formatNumberRu, pluralRu } from '../language/words.ts'
import type {
  CeilingKind,
  ProjectSpec,
  QualitySnapshot,
  RoomFinish,
  WallFinish,
  WallFinishKind,
} from '../records/finishes.ts'
import type { ProjectRoom } from '../records/projects.ts'
import type { FloorKind, TileSpec } from '../records/segments.ts'
import { effectiveRoomFinish } from './finishes.ts'
import { segmentIncludes } from './segment-texts.ts'
import { SEGMENT_LABELS, type SegmentPresets } from './segments.ts'
import { tileSummary } from './tiles.ts'

export const WALL_FINISH_LABELS: Record<WallFinishKind, string> = {
  paint: 'Покраска',
  wallpaper: 'Обои',
  tile: 'Плитка',
  decor: 'Декоративная штукатурка',
  none: 'Без отделки',
}

export const CEILING_KIND_LABELS: Record<CeilingKind, string> = {
  paint: 'Покраска',
  stretch: 'Натяжной',
  drywall: 'ГКЛ под покраску',
  none: 'Без отделки',
}

// Inside a sentence. Tiles are told by their material and size instead.
const WALL_WORDS: Record<Exclude<WallFinishKind, 'tile'>, string> = {
  paint: 'покраска',
  wallpaper: 'обои',
  decor: 'декоративная штукатурка',
  none: 'без отделки',
}

const FLOOR_WORDS: Record<Exclude<FloorKind, 'tile'>, string> = {
  laminate: 'ламинат',
  linoleum: 'линолеум',
  parquet: 'паркет',
  engineered: 'инженерная доска',
  spc: 'SPC (кварцвинил)',
  none: 'без покрытия',
}

const CEILING_WORDS: Record<CeilingKind, string> = {
  paint: 'покраска',
  stretch: 'натяжной',
  drywall: 'ГКЛ под покраску',
  none: 'без отделки',
}

/** The walls that meet in a corner, counted from 1: corner 0 of four walls is "4–1". */
export function cornerWallPair(corner: number, wallCount: number): string {
  return `${((corner - 1 + wallCount) % wallCount) + 1}–${corner + 1}`
}

export function cornerWalls(corner: number, wallCount: number): string {
  return `стены ${cornerWallPair(corner, wallCount)}`
}

/** "Стены — покраска, фартук — плитка 20×30, пол — ламинат, потолок — натяжной" */
export function finishSummary(finish: RoomFinish): string {
  const { walls, wallOverrides = {}, floor, ceiling } = finish
  const floorWord = floor.kind === 'tile' ? tileWord(floor.tile) : FLOOR_WORDS[floor.kind]
  const parts = [
    `Стены — ${wallWord(walls)}`,
    zoneText(walls),
    ...overrideTexts(walls, Object.values(wallOverrides)),
    `пол — ${floorWord}`,
    `потолок — ${CEILING_WORDS[ceiling.kind]}`,
  ]
  return capitalize(parts.filter((part) => part !== null).join(', '))
}

function tileWord(tile: TileSpec | undefined): string {
  return tile ? tileSummary(tile) : 'плитка'
}

function wallWord(wall: WallFinish): string {
  return wall.kind === 'tile' ? tileWord(wall.tile) : WALL_WORDS[wall.kind]
}

function zoneText({ tile, tileZone }: WallFinish): string | null {
  if (!tileZone) return null
  if (tileZone.bottomMm > 0) return `фартук — ${tileWord(tile)}`
  return `до ${formatNumberRu(tileZone.topMm / 1000)} м — ${tileWord(tile)}`
}

/** Walls that are finished alike are told once, with their number. */
function overrideTexts(walls: WallFinish, overrides: readonly WallFinish[]): string[] {
  const groups = new Map<string, { text: string; zoneOnly: boolean; count: number }>()
  for (const wall of overrides) {
    const word = wallWord(wall)
    const zone = zoneText(wall)
    const zoneOnly = zone !== null && word === wallWord(walls)
    const text = zoneOnly ? zone : [word, zone].filter((part) => part !== null).join(', ')

    const key = `${zoneOnly} ${text}`
    const group = groups.get(key) ?? { text, zoneOnly, count: 0 }
    groups.set(key, { ...group, count: group.count + 1 })
  }
  return [...groups.values()].map(({ text, zoneOnly, count }) => {
    if (!zoneOnly) return `${wallCount(count)} — ${text}`
    return text.startsWith('фартук') ? text : `${wallCount(count)} ${text}`
  })
}

function wallCount(count: number): string {
  return count === 1 ? 'одна стена' : `${count} ${pluralRu(count, 'стена', 'стены', 'стен')}`
}

/** What goes into an estimate that is sent to the client. */
export function qualitySnapshot(
  spec: ProjectSpec,
  rooms: readonly Pick<ProjectRoom, 'id' | 'room'>[],
  presets: SegmentPresets,
): QualitySnapshot {
  return {
    segment: spec.segment,
    label: SEGMENT_LABELS[spec.segment],
    includes: segmentIncludes(spec.segment, presets[spec.segment]),
    rooms: rooms.map((projectRoom) => {
      const { finish, segment } = effectiveRoomFinish(spec, projectRoom, presets)
      return { roomId: projectRoom.id, segment, finishSummary: finishSummary(finish) }
    }),
  }
}
