// Tiles: their Russian texts, and the adhesive and levelling that a format needs.

import { formatNumberRu } from '../language/words.ts'
import {
  AdhesiveClass,
  type SegmentPreset,
  type TileLayout,
  type TileMaterial,
  type TileSpec,
} from '../records/segments.ts'

export const TILE_MATERIAL_LABELS: Record<TileMaterial, string> = {
  ceramic: 'Керамическая плитка',
  porcelain: 'Керамогранит',
  mosaic: 'Мозаика',
  stone: 'Натуральный камень',
}

const MATERIAL_WORDS: Record<TileMaterial, string> = {
  ceramic: 'плитка',
  porcelain: 'керамогранит',
  mosaic: 'мозаика',
  stone: 'камень',
}

export const TILE_LAYOUT_LABELS: Record<TileLayout, string> = {
  straight: 'Прямая',
  offset: 'Со смещением',
  diagonal: 'Диагональ',
  herringbone: 'Ёлочка',
}

export const ADHESIVE_CLASS_LABELS: Record<AdhesiveClass, string> = {
  C0: 'C0',
  C1: 'C1',
  C1T: 'C1T',
  C2: 'C2',
  C2TE: 'C2TE',
  C2TE_S1: 'C2TE S1',
}

/** From this area on a tile is large: a stronger adhesive and a levelling system. */
const LARGE_TILE_M2 = 0.36
const HUGE_TILE_M2 = 0.72
const LONG_TILE_MM = 1200

export function tileAreaM2(tile: TileSpec): number {
  return (tile.widthMm * tile.heightMm) / 1_000_000
}

/** The size in centimetres: 30×60. */
export function tileFormat(tile: TileSpec): string {
  return `${formatNumberRu(tile.widthMm / 10)}×${formatNumberRu(tile.heightMm / 10)}`
}

/** "керамогранит 60×120, ёлочка" */
export function tileSummary(tile: TileSpec): string {
  const text = `${MATERIAL_WORDS[tile.material]} ${tileFormat(tile)}`
  if (tile.layout === 'straight') return text
  return `${text}, ${TILE_LAYOUT_LABELS[tile.layout].toLowerCase()}`
}

/** The class of the preset, raised as far as the tile, the surface and a warm floor ask. */
export function adhesiveFor(
  tile: TileSpec,
  surface: 'wall' | 'floor',
  preset: SegmentPreset,
  options: { warmFloor?: boolean } = {},
): AdhesiveClass {
  const areaM2 = tileAreaM2(tile)
  const longSide = Math.max(tile.widthMm, tile.heightMm)
  const overWarmFloor = surface === 'floor' && options.warmFloor === true

  let adhesive = preset.tileAdhesive[surface]
  if (tile.material === 'porcelain') adhesive = stronger(adhesive, 'C1')
  if (tile.material === 'stone') adhesive = stronger(adhesive, 'C2')
  if (areaM2 >= LARGE_TILE_M2 || longSide >= LONG_TILE_MM || overWarmFloor) {
    adhesive = stronger(adhesive, 'C2TE')
  }
  if (areaM2 >= HUGE_TILE_M2) adhesive = stronger(adhesive, 'C2TE_S1')

  // On a wall the tile must not slip: the non-slip twin of the same class.
  if (surface === 'wall' && adhesive === 'C1') return 'C1T'
  if (surface === 'wall' && adhesive === 'C2') return 'C2TE'
  return adhesive
}

export function levelingSystemFor(tile: TileSpec, preset: SegmentPreset): boolean {
  return preset.levelingSystem || tileAreaM2(tile) >= LARGE_TILE_M2
}

function stronger(a: AdhesiveClass, b: AdhesiveClass): AdhesiveClass {
  const strength = AdhesiveClass.options
  return strength.indexOf(a) >= strength.indexOf(b) ? a : b
}
