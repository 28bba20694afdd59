// Tiles of a design, of which a page may show only the material, the size or the layout.
// What isn't shown is never compared; sizes are the same either way round: 30×60 is 60×30.

import { TILE_MATERIAL_LABELS, tileFormat } from '../estimate/tiles.ts'
import type { DesignTile } from '../records/design-readings.ts'
import type { TileSpec } from '../records/segments.ts'

/** Whether two pages can mean the same tile. */
export function tilesAgree(a: DesignTile | undefined, b: DesignTile | undefined): boolean {
  return !a || !b || sharesAllShown(a, b)
}

/** Whether the tile that is chosen now is the one of the design. */
export function tileMatches(
  design: DesignTile | undefined,
  current: TileSpec | undefined,
): boolean {
  return !design || (current !== undefined && sharesAllShown(design, current))
}

function sharesAllShown(a: DesignTile, b: Partial<TileSpec>): boolean {
  if (a.material && b.material && a.material !== b.material) return false
  if (a.layout && b.layout && a.layout !== b.layout) return false
  if (!a.widthMm || !a.heightMm || !b.widthMm || !b.heightMm) return true

  const asIs = a.widthMm === b.widthMm && a.heightMm === b.heightMm
  return asIs || (a.widthMm === b.heightMm && a.heightMm === b.widthMm)
}

/** All that two pages show of one tile; where they differ, the first is right. */
export function mergeDesignTiles(
  first: DesignTile | undefined,
  second: DesignTile | undefined,
): DesignTile | undefined {
  if (!first || !second) return first ?? second

  const { widthMm, heightMm } = first.widthMm === undefined ? second : first
  const material = first.material ?? second.material
  const layout = first.layout ?? second.layout
  return {
    ...(material && { material }),
    ...(widthMm && heightMm && { widthMm, heightMm }),
    ...(layout && { layout }),
    confidence: first.confidence === 'sure' ? 'sure' : second.confidence,
  }
}

/**
 * A whole tile, with a note about what the design doesn't show: "формат не виден — 30×60, как сейчас".
 * That comes from the tile that is chosen now, or else from the quality class.
 */
export function completeTile(
  design: DesignTile | undefined,
  current: TileSpec | undefined,
  classTile: TileSpec,
): { tile: TileSpec; note: string | null } {
  const base = current ?? classTile
  const origin = current ? 'как сейчас' : 'по умолчанию класса'
  const { material = base.material, widthMm, heightMm, layout = base.layout } = design ?? {}
  const size = widthMm && heightMm ? { widthMm, heightMm } : null

  const notes = [
    design?.material
      ? null
      : `материал не виден — ${TILE_MATERIAL_LABELS[material].toLowerCase()}, ${origin}`,
    size ? null : `формат не виден — ${tileFormat(base)}, ${origin}`,
  ]
  const { jointMm } = base
  return {
    tile: {
      material,
      widthMm: size?.widthMm ?? base.widthMm,
      heightMm: size?.heightMm ?? base.heightMm,
      layout,
      ...(jointMm !== undefined && material === base.material && { jointMm }),
    },
    note: joinNotes(notes),
  }
}

export function joinNotes(notes: readonly (string | null)[]): string | null {
  return notes.filter((note) => note !== null).join('; ') || null
}
