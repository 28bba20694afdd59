// What the service's AI read on a page of a flat's engineering drawings: sockets, lights and plumbing
// of each room, and the legend. Lengths and heights are whole millimetres.

import * as v from 'valibot'
import { DesignConfidence } from './design-readings.ts'
import { intBetween } from './fields.ts'
import { DedicatedLine, LowVoltageKind, PlumbingFixture, RoomKind } from './room.ts'

export const MEP_MAX_ROOMS = 30
/** The most points of one room, and the most that belong to no room. */
export const MEP_MAX_POINTS = 80
export const MEP_MAX_LEGEND = 40
/** The most that one entry counts. */
export const MEP_MAX_COUNT = 200
export const MEP_MAX_GANG = 6
export const MEP_MAX_HEIGHT_MM = 3500
export const MEP_MAX_OFFSET_MM = 20_000
export const MEP_MAX_LED_MM = 50_000

export const MepPageKind = v.picklist([
  'sockets',
  'lighting',
  'electric',
  'lowvoltage',
  'plumbing',
  'table',
  'other',
])
export type MepPageKind = v.InferOutput<typeof MepPageKind>

/** An "outlet" is a cable end without a socket. */
export const MepPointKind = v.picklist([
  'socket',
  'outlet',
  'switch',
  'ceiling_light',
  'wall_light',
  'led',
  'lowvoltage',
  'plumbing',
])
export type MepPointKind = v.InferOutput<typeof MepPointKind>

const PointCount = intBetween(1, MEP_MAX_COUNT)

/** One entry of a drawing: some like points. */
export const MepPoint = v.object({
  kind: MepPointKind,
  count: PointCount,
  confidence: DesignConfidence,
  /** Posts in one frame. */
  gang: v.optional(intBetween(1, MEP_MAX_GANG)),
  waterproof: v.optional(v.boolean()),
  /** One light is switched from two places. */
  pass: v.optional(v.boolean()),
  lowvoltage: v.optional(LowVoltageKind),
  /** The appliance that the point feeds. */
  appliance: v.optional(DedicatedLine),
  fixture: v.optional(PlumbingFixture),
  lengthMm: v.optional(intBetween(1, MEP_MAX_LED_MM)),
  heightMm: v.optional(intBetween(0, MEP_MAX_HEIGHT_MM)),
  offsetMm: v.optional(intBetween(0, MEP_MAX_OFFSET_MM)),
  label: v.optional(v.string()),
})
export type MepPoint = v.InferOutput<typeof MepPoint>

export const MepRoom = v.object({
  roomName: v.nullable(v.string()),
  roomKind: v.nullable(RoomKind),
  points: v.array(MepPoint),
})
export type MepRoom = v.InferOutput<typeof MepRoom>

export const MepLegendItem = v.object({
  symbol: v.string(),
  meaning: v.string(),
  kind: v.nullable(MepPointKind),
  count: v.optional(PointCount),
})
export type MepLegendItem = v.InferOutput<typeof MepLegendItem>

export const MepReading = v.object({
  pageKind: MepPageKind,
  legend: v.array(MepLegendItem),
  rooms: v.array(MepRoom),
  /** Points that the drawing puts into no room. */
  unassigned: v.array(MepPoint),
  summary: v.string(),
})
export type MepReading = v.InferOutput<typeof MepReading>
