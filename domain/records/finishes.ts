// How the rooms of a project are finished.

import * as v from 'valibot'
import { intBetween, textUpTo } from './fields.ts'
import { DedicatedLine, Mm, PositiveMm } from './room.ts'
import { FloorKind, Segment, TileSpec } from './segments.ts'

/**
 * Caps the entries of `wallOverrides`. The message beside that check spells out 50 as text, so
 * change both together.
 */
export const MAX_WALL_OVERRIDES = 50
/**
 * Caps the rooms of one spec; the message of the `rooms` check repeats the number as text.
 */
export const MAX_SPEC_ROOMS = 100

export const WallFinishKind = v.picklist(['paint', 'wallpaper', 'tile', 'decor', 'none'])
export type WallFinishKind = v.InferOutput<typeof WallFinishKind>

export const CeilingKind = v.picklist(['paint', 'stretch', 'drywall', 'none'])
export type CeilingKind = v.InferOutput<typeof CeilingKind>

/** A tiled band of the wall, heights from the floor. */
export const TileZone = v.object({
  bottomMm: Mm,
  topMm: PositiveMm,
})
export type TileZone = v.InferOutput<typeof TileZone>

/**
 * Both checks need the whole object, so they run once its fields have the right types, and
 * `v.forward` hangs the issue on the field to correct. A zone must have some height: 900 to 900
 * fails. Tile details are required when `kind` is 'tile' or when a zone is set, so 'paint' with a
 * zone needs `tile`, while plain 'paint' does not. Tile details left beside plain 'paint' pass.
 */
export const WallFinish = v.pipe(
  v.object({
    kind: WallFinishKind,
    tile: v.optional(TileSpec),
    tileZone: v.optional(TileZone),
  }),
  v.forward(
    v.check(
      ({ tileZone }) => tileZone === undefined || tileZone.topMm > tileZone.bottomMm,
      'Верх зоны плитки должен быть выше низа.',
    ),
    ['tileZone'],
  ),
  v.forward(
    v.check(
      ({ kind, tile, tileZone }) =>
        tile !== undefined || (kind !== 'tile' && tileZone === undefined),
      'Укажите плитку: материал, формат и раскладку.',
    ),
    ['tile'],
  ),
)
export type WallFinish = v.InferOutput<typeof WallFinish>

/** Decided by the quality class, or by hand. */
const AutoOnOff = v.picklist(['auto', 'on', 'off'])

/**
 * An omitted `base` or `warm` is filled with 'auto' during parsing. Only `kind` 'tile' demands
 * `tile`; details sent with another kind are kept.
 */
export const FloorFinish = v.pipe(
  v.object({
    kind: FloorKind,
    tile: v.optional(TileSpec),
    base: v.optional(v.picklist(['auto', 'local', 'self_level', 'screed']), 'auto'),
    warm: v.optional(AutoOnOff, 'auto'),
  }),
  v.forward(
    v.check(({ kind, tile }) => kind !== 'tile' || tile !== undefined, 'Укажите плитку для пола.'),
    ['tile'],
  ),
)
/**
 * The type after parsing, so `base` and `warm` are always present here, though a sender may omit
 * them.
 */
export type FloorFinish = v.InferOutput<typeof FloorFinish>

/** Counts that replace the electrical norms of a room. */
export const ElectricalCounts = v.object({
  sockets: v.optional(intBetween(0, 200)),
  switches: v.optional(intBetween(0, 200)),
  lights: v.optional(intBetween(0, 200)),
  lines: v.optional(v.pipe(v.array(DedicatedLine), v.maxLength(30))),
})
export type ElectricalCounts = v.InferOutput<typeof ElectricalCounts>

/**
 * An override is a complete `WallFinish`, not a patch: it needs its own `kind` and passes the same
 * tile checks as `walls`. The three on/off fields fall back to 'auto', but `corners90At` has no
 * default, because its absence carries a meaning of its own.
 */
export const RoomFinish = v.object({
  segment: v.optional(Segment),
  walls: WallFinish,
  /** Walls finished otherwise, by wall id. */
  wallOverrides: v.optional(
    v.pipe(
      v.record(textUpTo(100), WallFinish),
      v.maxEntries(MAX_WALL_OVERRIDES, 'Не больше 50 стен с отдельной отделкой.'),
    ),
  ),
  floor: FloorFinish,
  ceiling: v.object({ kind: CeilingKind }),
  corners90: v.optional(AutoOnOff, 'auto'),
  /** Walls whose starting corners are trued; absent means every corner. */
  corners90At: v.optional(v.pipe(v.array(textUpTo(100)), v.maxLength(50))),
  electrical: v.optional(ElectricalCounts),
  waterproofing: v.optional(AutoOnOff, 'auto'),
})
export type RoomFinish = v.InferOutput<typeof RoomFinish>

/**
 * The project must name a segment, while a room may leave its own out. An empty `rooms` passes,
 * and its keys are checked for length only, not against the project's rooms.
 */
export const ProjectSpec = v.object({
  segment: Segment,
  /** By room id. */
  rooms: v.pipe(
    v.record(textUpTo(100), RoomFinish),
    v.maxEntries(MAX_SPEC_ROOMS, 'Не больше 100 комнат.'),
  ),
  updatedAt: v.optional(v.string()),
})
export type ProjectSpec = v.InferOutput<typeof ProjectSpec>

/** The quality class as a client sees it in a sent estimate. */
export const QualitySnapshot = v.object({
  segment: Segment,
  label: v.string(),
  includes: v.array(v.string()),
  rooms: v.optional(
    v.array(v.object({ roomId: v.string(), segment: Segment, finishSummary: v.string() })),
  ),
})
export type QualitySnapshot = v.InferOutput<typeof QualitySnapshot>
