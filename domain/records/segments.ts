// Quality classes of finish, and what a class includes.

import * as v from 'valibot'
import { intBetween, numberBetween } from './fields.ts'

/** From the simplest to the finest; a class ranks by its place here. */
export const Segment = v.picklist(['economy', 'standard', 'comfort', 'elite'])
export type Segment = v.InferOutput<typeof Segment>

export const PlasterKind = v.picklist(['rule', 'beacons', 'beacons_geometry', 'high'])
export type PlasterKind = v.InferOutput<typeof PlasterKind>

/** Putty quality level under paint. */
export const PaintPrep = v.picklist(['Q2', 'Q3', 'Q4'])
export type PaintPrep = v.InferOutput<typeof PaintPrep>

/** Putty quality level under wallpaper. */
export const WallpaperPrep = v.picklist(['Q2', 'Q3'])
export type WallpaperPrep = v.InferOutput<typeof WallpaperPrep>

/** Where corners are trued to 90° by default. */
export const Corners90Mode = v.picklist(['none', 'wet_kitchen', 'all'])
export type Corners90Mode = v.InferOutput<typeof Corners90Mode>

export const FloorBase = v.picklist(['local', 'self_level', 'screed'])
export type FloorBase = v.InferOutput<typeof FloorBase>

/** Where underfloor heating goes by default. */
export const WarmFloorMode = v.picklist(['none', 'wet', 'wet_kitchen', 'multi'])
export type WarmFloorMode = v.InferOutput<typeof WarmFloorMode>

export const FloorKind = v.picklist([
  'tile',
  'laminate',
  'linoleum',
  'parquet',
  'engineered',
  'spc',
  'none',
])
export type FloorKind = v.InferOutput<typeof FloorKind>

export const TileMaterial = v.picklist(['ceramic', 'porcelain', 'mosaic', 'stone'])
export type TileMaterial = v.InferOutput<typeof TileMaterial>

export const TileLayout = v.picklist(['straight', 'offset', 'diagonal', 'herringbone'])
export type TileLayout = v.InferOutput<typeof TileLayout>

export const TileSpec = v.object({
  material: TileMaterial,
  widthMm: intBetween(10, 3600),
  heightMm: intBetween(10, 3600),
  layout: TileLayout,
  jointMm: v.optional(numberBetween(0.5, 10)),
})
export type TileSpec = v.InferOutput<typeof TileSpec>

/** Tile adhesives from the weakest to the strongest. */
export const AdhesiveClass = v.picklist(['C0', 'C1', 'C1T', 'C2', 'C2TE', 'C2TE_S1'])
export type AdhesiveClass = v.InferOutput<typeof AdhesiveClass>

export const SegmentPreset = v.object({
  /** Multiplies catalog prices of works. */
  priceFactor: numberBetween(0.3, 5),
  /** Multiplies the crew's output in finishing works. */
  outputFactor: numberBetween(0.2, 3),
  plaster: v.object({ kind: PlasterKind, thicknessMm: numberBetween(0, 80) }),
  paintPrep: PaintPrep,
  wallpaperPrep: WallpaperPrep,
  /** Glass-fibre mat under paint. */
  reinforce: v.boolean(),
  paintCoats: intBetween(1, 5),
  corners90: Corners90Mode,
  tileAdhesive: v.object({ wall: AdhesiveClass, floor: AdhesiveClass }),
  levelingSystem: v.boolean(),
  floorBase: FloorBase,
  /** A screed is followed by a self-levelling layer. */
  floorBaseFinish: v.boolean(),
  warmFloor: WarmFloorMode,
  electrical: v.object({ density: numberBetween(0.1, 5) }),
  defaultWallFinish: v.object({ dry: v.picklist(['paint', 'wallpaper']) }),
  defaultFloor: v.object({ dry: FloorKind, wet: FloorKind }),
  defaultTile: v.object({ wall: TileSpec, floor: TileSpec }),
})
export type SegmentPreset = v.InferOutput<typeof SegmentPreset>

/** A brigade's own values for single fields of the built-in classes. */
export const SegmentPresetsOverride = v.record(Segment, v.partial(SegmentPreset))
export type SegmentPresetsOverride = v.InferOutput<typeof SegmentPresetsOverride>
