// A measured room as it is stored, sent, drawn and priced.
// Lengths are whole millimetres, angles degrees. Corner i is the start of wall i;
// the walk around the room keeps the interior on the left.
//
//        wall 2
//   3 ─────────── 2
//   │             │
//   │ wall 3      │ wall 1      angleToNext of wall 0 is the angle at corner 1
//   │             │
//   0 ─────────── 1
//        wall 0
//
// An optional field is absent or valid, never null.

import * as v from 'valibot'
import { Count, intBetween, numberBetween, PositiveInt, positiveUpTo } from './fields.ts'

export const Mm = Count
export const PositiveMm = PositiveInt
export const Id = v.pipe(v.string(), v.minLength(1))

/** The version of the room model that a plan declares. */
export const MODEL_VERSION = 1

export const SourceKind = v.picklist([
  'measured',
  'photo_ai',
  'bti_import',
  'scan',
  'photo_only',
  'norm_auto',
  'design_ai',
])
export type SourceKind = v.InferOutput<typeof SourceKind>

/** Where an item came from. */
export const Source = v.object({
  kind: SourceKind,
  confidence: v.optional(numberBetween(0, 1)),
  /** The dictation input that gave the measurement. */
  inputId: v.optional(Id),
})
export type Source = v.InferOutput<typeof Source>

export const Wall = v.object({
  id: Id,
  length: v.optional(PositiveMm),
  /** Only when it differs from the room's ceiling height. */
  height: v.optional(PositiveMm),
  /** Interior angle at the wall's end corner. */
  angleToNext: v.optional(v.pipe(v.number(), v.gtValue(0), v.ltValue(360))),
  source: v.optional(Source),
})
export type Wall = v.InferOutput<typeof Wall>

/** A measured distance between two corners. */
export const Diagonal = v.object({
  id: Id,
  fromCorner: Count,
  toCorner: Count,
  length: PositiveMm,
})
export type Diagonal = v.InferOutput<typeof Diagonal>

export const ElementType = v.picklist([
  'window',
  'door',
  'opening',
  'radiator',
  'riser',
  'vent',
  'box',
  'heating_pipe',
  'socket',
  'switch',
  'light',
  'plumbing',
  'lowvoltage',
  'led',
])
export type ElementType = v.InferOutput<typeof ElementType>

export const PlumbingFixture = v.picklist([
  'sink',
  'kitchen_sink',
  'toilet',
  'bath',
  'shower',
  'washer',
  'dishwasher',
  'boiler',
  'towel_rail',
  'hygienic_shower',
])
export type PlumbingFixture = v.InferOutput<typeof PlumbingFixture>

export const RiserMedium = v.picklist(['water', 'sewer', 'shared', 'gas'])
export type RiserMedium = v.InferOutput<typeof RiserMedium>

export const RadiatorKind = v.picklist(['sectional', 'panel'])
export type RadiatorKind = v.InferOutput<typeof RadiatorKind>

export const RadiatorConnection = v.picklist(['side', 'bottom'])
export type RadiatorConnection = v.InferOutput<typeof RadiatorConnection>

export const RadiatorWork = v.picklist(['replace', 'new', 'reinstall'])
export type RadiatorWork = v.InferOutput<typeof RadiatorWork>

export const LowVoltageKind = v.picklist([
  'internet',
  'tv',
  'intercom',
  'wifi',
  'camera',
  'leak_sensor',
  'other',
])
export type LowVoltageKind = v.InferOutput<typeof LowVoltageKind>

/** The appliance for which a socket gets its own power line. */
export const DedicatedLine = v.picklist([
  'stove',
  'oven',
  'dishwasher',
  'washer',
  'boiler',
  'aircon',
  'warm_floor',
  'dryer',
  'hood',
  'flow_heater',
  'gas_boiler',
  'leak_controller',
])
export type DedicatedLine = v.InferOutput<typeof DedicatedLine>

export const SwitchKind = v.picklist(['two_way', 'cross'])
export type SwitchKind = v.InferOutput<typeof SwitchKind>

/** One to six posts in a frame, or keys of a switch. */
const PostCount = intBetween(1, 6)

export const WallElement = v.object({
  id: Id,
  type: ElementType,
  wallId: Id,
  /** From the wall's start corner to the centre of points and plumbing, else to the left edge. */
  offset: v.optional(Mm),
  width: v.optional(PositiveMm),
  height: v.optional(PositiveMm),
  /** Above the floor: centre of points, reference level of plumbing outlets, else the bottom. */
  elevation: v.optional(Mm),
  depth: v.optional(PositiveMm),
  gang: v.optional(PostCount),
  fixture: v.optional(PlumbingFixture),
  radiatorKind: v.optional(RadiatorKind),
  radiatorConnection: v.optional(RadiatorConnection),
  radiatorWork: v.optional(RadiatorWork),
  medium: v.optional(RiserMedium),
  /** A wall-hung toilet on an installation frame. */
  installation: v.optional(v.boolean()),
  lowVoltage: v.optional(LowVoltageKind),
  dedicatedLine: v.optional(DedicatedLine),
  switchKind: v.optional(SwitchKind),
  ledWattsPerM: v.optional(positiveUpTo(50)),
  confirmed: v.optional(v.boolean()),
  photoIds: v.optional(v.array(Id)),
  note: v.optional(v.string()),
  source: v.optional(Source),
})
export type WallElement = v.InferOutput<typeof WallElement>

export const CeilingLightKind = v.picklist(['spot', 'chandelier', 'pendant', 'track', 'panel'])
export type CeilingLightKind = v.InferOutput<typeof CeilingLightKind>

/** A light or track, anchored to a wall by `offset` along it and `distance` into the room. */
export const CeilingLight = v.object({
  id: Id,
  kind: CeilingLightKind,
  wallId: Id,
  offset: Mm,
  distance: Mm,
  length: v.optional(PositiveMm),
  /** A track's direction, turned from the wall's direction into the room. */
  angleDeg: v.optional(numberBetween(-180, 360)),
  heads: v.optional(intBetween(1, 40)),
  /** Power of the light, of one head for a track. */
  watts: v.optional(positiveUpTo(2000)),
  switchId: v.optional(Id),
  switchKey: v.optional(PostCount),
  confirmed: v.optional(v.boolean()),
  note: v.optional(v.string()),
  source: v.optional(Source),
})
export type CeilingLight = v.InferOutput<typeof CeilingLight>

export const RoomKind = v.picklist([
  'kitchen',
  'bathroom',
  'toilet',
  'bedroom',
  'living',
  'hall',
  'corridor',
  'balcony',
  'other',
])
export type RoomKind = v.InferOutput<typeof RoomKind>

/** Where a room's corner 0 lies on the flat's plan, and how the room is turned about it. */
export const Placement = v.object({
  x: v.number(),
  y: v.number(),
  rotationDeg: v.number(),
})
export type Placement = v.InferOutput<typeof Placement>

export const Room = v.object({
  id: Id,
  name: v.string(),
  kind: v.optional(RoomKind),
  ceilingHeight: v.optional(PositiveMm),
  walls: v.array(Wall),
  diagonals: v.optional(v.array(Diagonal)),
  elements: v.optional(v.array(WallElement)),
  ceiling: v.optional(v.array(CeilingLight)),
  placement: v.optional(Placement),
  source: v.optional(Source),
})
export type Room = v.InferOutput<typeof Room>

export const Plan = v.object({
  modelVersion: v.literal(MODEL_VERSION),
  rooms: v.array(Room),
})
export type Plan = v.InferOutput<typeof Plan>
