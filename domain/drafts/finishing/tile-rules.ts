// What laying a tile takes: adhesive, grout, reserve, levelling clips, time.
// Most steps follow the tile's area and its longer side.

import { roundTo } from '../../estimate/money.ts'
import { tileAreaM2 } from '../../estimate/tiles.ts'
import type { TileLayout, TileSpec } from '../../records/segments.ts'

export type TiledSurface = 'wall' | 'floor'

/** More adhesive for floor tiles over heating, in kg/m². */
export const WARM_FLOOR_ADHESIVE_KG_M2 = 6

/** From this area on the adhesive follows the longer side. */
const LARGE_TILE_M2 = 0.36
const XL_TILE_M2 = 0.72
const LONG_TILE_MM = 1200

/** Kilograms for a litre of joint. */
const GROUT_DENSITY = 1.6

const RESERVE_PCT: Record<TileLayout, number> = {
  straight: 7,
  offset: 12,
  diagonal: 15,
  herringbone: 20,
}
/** Straight on the walls of a wet room, with its boxes and pipes. */
const WET_WALL_RESERVE_PCT = 10
const XL_RESERVE_PCT = 15

const LAYOUT_PACE: Record<TileLayout, number> = {
  straight: 1,
  offset: 0.9,
  diagonal: 0.75,
  herringbone: 0.6,
}
const SMALL_ROOM_PACE = 0.8

/** Known formats, shorter side first. */
const CLIPS_PER_M2 = new Map([
  ['300x300', 45],
  ['300x600', 18],
  ['600x600', 11],
  ['600x1200', 7],
  ['1200x2400', 4],
])

/** Without what a warm floor adds. */
export function tileAdhesiveKgM2(tile: TileSpec): number {
  const areaM2 = tileAreaM2(tile)
  const longSide = longSideOf(tile)
  if (tile.material === 'mosaic' || areaM2 <= 0.0025) return 2
  if (areaM2 <= 0.01) return 2.5
  if (areaM2 <= 0.04) return 3
  if (areaM2 <= 0.06) return 3.8
  if (areaM2 <= 0.09) return 4.5
  if (longSide <= 600) return areaM2 < LARGE_TILE_M2 ? 6.5 : 7
  return longSide <= LONG_TILE_MM ? 8 : 9
}

export function tileThicknessMm(tile: TileSpec): number {
  const areaM2 = tileAreaM2(tile)
  if (tile.material === 'mosaic' || areaM2 <= 0.0025) return 4
  if (areaM2 <= 0.01) return 6
  if (areaM2 <= 0.06) return 7
  if (areaM2 <= 0.1) return 8
  return longSideOf(tile) <= LONG_TILE_MM ? 9 : 6 // the longest are thin slabs
}

export function tileJointMm(tile: TileSpec, surface: TiledSurface): number {
  if (tile.jointMm !== undefined) return tile.jointMm
  return tile.material === 'ceramic' && longSideOf(tile) <= 400 && surface !== 'wall' ? 3 : 2
}

export function groutKgM2(tile: TileSpec, surface: TiledSurface): number {
  const { widthMm, heightMm } = tile
  const jointsPerMm = (widthMm + heightMm) / (widthMm * heightMm)
  const depthMm = tileThicknessMm(tile)
  return roundTo(jointsPerMm * depthMm * tileJointMm(tile, surface) * GROUT_DENSITY, 3)
}

/** Waste in percent. `wet`: in a bathroom or toilet. */
export function tileReservePct(tile: TileSpec, surface: TiledSurface, wet: boolean): number {
  const wetWall = surface === 'wall' && wet && tile.layout === 'straight'
  const reserve = wetWall ? WET_WALL_RESERVE_PCT : RESERVE_PCT[tile.layout]
  return isXl(tile) ? Math.max(reserve, XL_RESERVE_PCT) : reserve
}

export function levelingClipsPerM2(tile: TileSpec): number {
  const longSide = longSideOf(tile)
  const format = `${Math.min(tile.widthMm, tile.heightMm)}x${longSide}`
  const perTile = longSide > 1000 ? 5 : 4
  return CLIPS_PER_M2.get(format) ?? roundTo(perTile / tileAreaM2(tile), 1)
}

/** Square metres that one tiler lays in a day. `small`: in a wet room under 4 m². */
export function tileOutputPerDay(tile: TileSpec, surface: TiledSurface, small: boolean): number {
  const pace = LAYOUT_PACE[tile.layout] * (small ? SMALL_ROOM_PACE : 1)
  return roundTo(straightOutput(tile, surface) * pace, 1)
}

function straightOutput(tile: TileSpec, surface: TiledSurface): number {
  if (tile.material === 'mosaic') return 3
  if (isXl(tile)) return surface === 'wall' ? 5 : 7
  return surface === 'wall' ? 7 : 10
}

/** Whether adhesive goes onto the tile too, not only onto the surface. */
export function doubleApplication(tile: TileSpec): boolean {
  return tileAreaM2(tile) > 0.09
}

function isXl(tile: TileSpec): boolean {
  return tileAreaM2(tile) >= XL_TILE_M2 || longSideOf(tile) >= LONG_TILE_MM
}

function longSideOf({ widthMm, heightMm }: TileSpec): number {
  return Math.max(widthMm, heightMm)
}
