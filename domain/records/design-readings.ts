// What the service's AI read on one page of a designer's project: how each room is finished.
// Only what the page says is present. Heights and tile sides are whole millimetres.

import * as v from 'valibot'
import { intBetween, textBetween, textUpTo } from './fields.ts'
import { CeilingKind, WallFinishKind } from './finishes.ts'
import { RoomKind } from './room.ts'
import { FloorKind, Segment, TileLayout, TileMaterial } from './segments.ts'

export const DESIGN_MAX_ROOMS = 20
export const DESIGN_MAX_ACCENTS = 4
export const DESIGN_MAX_COLORS = 6
export const DESIGN_MAX_EXTRAS = 12
export const DESIGN_MAX_NOTES = 8
export const DESIGN_TILE_MIN_MM = 50
export const DESIGN_TILE_MAX_MM = 3600
/** The highest bound of a tiled band. */
export const DESIGN_ZONE_MAX_MM = 3500

/** The longest texts of a reading. */
export const DESIGN_TEXT_MAX = {
  roomName: 100,
  accentWhere: 100,
  colorName: 60,
  colorWhere: 60,
  segmentReason: 200,
  extra: 100,
  note: 200,
  summary: 600,
}

/** Seen on the page, or inferred by the AI. */
export const DesignConfidence = v.picklist(['sure', 'guess'])
export type DesignConfidence = v.InferOutput<typeof DesignConfidence>

/** "other" says nothing about finishes. */
export const DesignPageKind = v.picklist(['visualization', 'finish_schedule', 'drawing', 'other'])
export type DesignPageKind = v.InferOutput<typeof DesignPageKind>

const TileSide = v.optional(intBetween(DESIGN_TILE_MIN_MM, DESIGN_TILE_MAX_MM))

/** A tile, as much of it as the page shows. */
export const DesignTile = v.pipe(
  v.object({
    material: v.optional(TileMaterial),
    widthMm: TileSide,
    heightMm: TileSide,
    layout: v.optional(TileLayout),
    confidence: DesignConfidence,
  }),
  v.check(
    ({ widthMm, heightMm }) => (widthMm === undefined) === (heightMm === undefined),
    'Формат плитки — обе стороны.',
  ),
)
export type DesignTile = v.InferOutput<typeof DesignTile>

/** A tiled band of the walls, heights from the floor. */
export const DesignTileZone = v.pipe(
  v.object({
    /** Above a kitchen worktop, or around the room. */
    place: v.picklist(['apron', 'all']),
    bottomMm: intBetween(0, DESIGN_ZONE_MAX_MM),
    topMm: intBetween(1, DESIGN_ZONE_MAX_MM),
    /** The page gives the heights; otherwise they are the usual ones. */
    fromDrawing: v.boolean(),
    confidence: DesignConfidence,
  }),
  v.check(({ bottomMm, topMm }) => topMm > bottomMm, 'Верх зоны плитки выше низа.'),
)
export type DesignTileZone = v.InferOutput<typeof DesignTileZone>

/** A wall that is finished otherwise than the rest. */
export const DesignAccent = v.object({
  kind: WallFinishKind,
  tile: v.optional(DesignTile),
  /** Which wall, in the page's words; may be empty. */
  where: textUpTo(DESIGN_TEXT_MAX.accentWhere),
  confidence: DesignConfidence,
})
export type DesignAccent = v.InferOutput<typeof DesignAccent>

export const DesignColor = v.object({
  name: textBetween(1, DESIGN_TEXT_MAX.colorName),
  /** "#A1B2C3" */
  hex: v.nullable(v.pipe(v.string(), v.regex(/^#[0-9A-F]{6}$/))),
  where: v.nullable(textUpTo(DESIGN_TEXT_MAX.colorWhere)),
})
export type DesignColor = v.InferOutput<typeof DesignColor>

/** A choice that the page shows or suggests. */
export interface DesignValued<Value> {
  value: Value
  confidence: DesignConfidence
}

function valued<Schema extends v.GenericSchema>(value: Schema) {
  return v.optional(v.object({ value, confidence: DesignConfidence }))
}

/** One room, as one page shows it. */
export const DesignRoomReading = v.object({
  roomName: v.nullable(textUpTo(DESIGN_TEXT_MAX.roomName)),
  roomKind: v.nullable(RoomKind),
  walls: v.object({
    kind: valued(WallFinishKind),
    tile: v.optional(DesignTile),
    zone: v.optional(DesignTileZone),
    accents: v.pipe(v.array(DesignAccent), v.maxLength(DESIGN_MAX_ACCENTS)),
  }),
  floor: v.object({ kind: valued(FloorKind), tile: v.optional(DesignTile) }),
  ceiling: v.object({ kind: valued(CeilingKind) }),
  segment: v.optional(
    v.object({
      value: Segment,
      reason: textUpTo(DESIGN_TEXT_MAX.segmentReason),
      confidence: DesignConfidence,
    }),
  ),
  colors: v.pipe(v.array(DesignColor), v.maxLength(DESIGN_MAX_COLORS)),
  /** Further things that the page shows in the room: "подсветка ниши". */
  extras: v.pipe(v.array(textBetween(1, DESIGN_TEXT_MAX.extra)), v.maxLength(DESIGN_MAX_EXTRAS)),
  notes: v.pipe(v.array(textBetween(1, DESIGN_TEXT_MAX.note)), v.maxLength(DESIGN_MAX_NOTES)),
})
export type DesignRoomReading = v.InferOutput<typeof DesignRoomReading>

export const DesignReading = v.object({
  pageKind: DesignPageKind,
  rooms: v.pipe(v.array(DesignRoomReading), v.maxLength(DESIGN_MAX_ROOMS)),
  summary: textUpTo(DESIGN_TEXT_MAX.summary),
})
export type DesignReading = v.InferOutput<typeof DesignReading>
