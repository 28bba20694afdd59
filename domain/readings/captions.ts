// How finishes are called where a design's proposals are shown: "Плитка 30×60", "Фартук 85–145 см".

import { WALL_FINISH_LABELS } from '../estimate/finish-texts.ts'
import { FLOOR_KIND_LABELS } from '../estimate/segments.ts'
import { tileSummary } from '../estimate/tiles.ts'
import { formatNumberRu } from '../language/words.ts'
import type { TileZone, WallFinishKind } from '../records/finishes.ts'
import type { FloorKind, TileSpec } from '../records/segments.ts'

/** "до 1,5 м", or "85–145 см" for a band that doesn't start at the floor. */
export function designZoneText({ bottomMm, topMm }: TileZone): string {
  if (bottomMm === 0) return `до ${formatNumberRu(topMm / 1000)} м`
  return `${formatNumberRu(bottomMm / 10)}–${formatNumberRu(topMm / 10)} см`
}

/** "Плитка 30×60", "Плитка — керамогранит 60×120, со смещением" */
export function designTileCaption(tile: TileSpec): string {
  const summary = tileSummary(tile)
  return summary.startsWith('плитка ') ? `П${summary.slice(1)}` : `Плитка — ${summary}`
}

export function wallCaption(kind: WallFinishKind, tile: TileSpec | null | undefined): string {
  return kind === 'tile' && tile ? designTileCaption(tile) : WALL_FINISH_LABELS[kind]
}

export function floorCaption(kind: FloorKind, tile: TileSpec | null | undefined): string {
  return kind === 'tile' && tile ? designTileCaption(tile) : FLOOR_KIND_LABELS[kind]
}

/** "Плитка до 1,5 м — плитка 20×30" */
export function zoneCaption(name: 'Плитка' | 'Фартук', zone: TileZone, tile: TileSpec): string {
  return `${name} ${designZoneText(zone)} — ${tileSummary(tile)}`
}
