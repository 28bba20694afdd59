// The points of an AI's answer about a page of engineering drawings: sockets, lights, plumbing.
// Lengths and heights are millimetres. Each kind of point has fields of its own; those of other kinds
// are left out in silence, values out of range are counted.

import {
  MEP_MAX_COUNT,
  MEP_MAX_GANG,
  MEP_MAX_HEIGHT_MM,
  MEP_MAX_LED_MM,
  MEP_MAX_OFFSET_MM,
  MEP_MAX_POINTS,
  type MepPoint,
  MepPointKind,
} from '../records/drawing-readings.ts'
import { DedicatedLine, LowVoltageKind, PlumbingFixture } from '../records/room.ts'
import {
  checkKnown,
  checkList,
  confidenceOf,
  type Drop,
  isGiven,
  isObj,
  knownValue,
  lower,
  readNumber,
  roundWhole,
  text,
} from './raw-values.ts'

const KIND_ALIASES = new Map<unknown, MepPointKind>([
  ['light', 'ceiling_light'],
  ['ceiling', 'ceiling_light'],
  ['spot', 'ceiling_light'],
  ['sconce', 'wall_light'],
  ['wall', 'wall_light'],
  ['led_strip', 'led'],
  ['low_voltage', 'lowvoltage'],
  ['lv', 'lowvoltage'],
  ['output', 'outlet'],
  ['power_outlet', 'outlet'],
])

type OwnField = 'gang' | 'waterproof' | 'pass' | 'lowvoltage' | 'appliance' | 'fixture' | 'lengthMm'

/** Every point may have a height, an offset and a label besides. */
const OWN_FIELDS: Record<MepPointKind, readonly OwnField[]> = {
  socket: ['gang', 'waterproof', 'appliance'],
  outlet: ['appliance'],
  switch: ['gang', 'pass'],
  ceiling_light: [],
  wall_light: [],
  led: ['lengthMm'],
  lowvoltage: ['lowvoltage'],
  plumbing: ['fixture'],
}

const LABEL_MAX = 80

export function checkPoints(raw: unknown, path: string, drop: Drop): MepPoint[] {
  const points = checkList(raw, path, drop).flatMap((entry) => checkPoint(entry, drop) ?? [])
  if (points.length > MEP_MAX_POINTS) drop(path)
  return points.slice(0, MEP_MAX_POINTS)
}

export function checkPoint(raw: unknown, drop: Drop): MepPoint | null {
  if (!isObj(raw)) {
    drop('points')
    return null
  }
  const kind = KIND_ALIASES.get(lower(raw.kind)) ?? knownValue(raw.kind, MepPointKind.options)
  if (kind === null) {
    drop('points.kind')
    return null
  }
  const count = isGiven(raw.count) ? intIn(raw.count, 1, MEP_MAX_COUNT, 'points.count', drop) : 1
  if (count === null) return null

  const confidence = confidenceOf(raw.confidence, drop)
  const { waterproof, pass } = raw
  const gang = intIn(raw.gang, 1, MEP_MAX_GANG, 'points.gang', drop)
  const lowvoltage = checkKnown(raw.lowvoltage, LowVoltageKind.options, 'points.lowvoltage', drop)
  const appliance = checkKnown(raw.appliance, DedicatedLine.options, 'points.appliance', drop)
  const fixture = checkKnown(raw.fixture, PlumbingFixture.options, 'points.fixture', drop)
  const lengthMm = intIn(raw.lengthMm, 1, MEP_MAX_LED_MM, 'points.lengthMm', drop)
  const heightMm = intIn(raw.heightMm, 0, MEP_MAX_HEIGHT_MM, 'points.heightMm', drop)
  const offsetMm = intIn(raw.offsetMm, 0, MEP_MAX_OFFSET_MM, 'points.offsetMm', drop)
  const label = text(raw.label, LABEL_MAX)

  const has = (field: OwnField) => OWN_FIELDS[kind].includes(field)
  return {
    kind,
    count,
    confidence,
    ...(has('gang') && gang !== null && { gang }),
    ...(has('waterproof') && typeof waterproof === 'boolean' && { waterproof }),
    ...(has('pass') && typeof pass === 'boolean' && { pass }),
    ...(has('lowvoltage') && { lowvoltage: lowvoltage ?? 'other' }),
    ...(has('appliance') && appliance !== null && { appliance }),
    ...(has('fixture') && fixture !== null && { fixture }),
    ...(has('lengthMm') && lengthMm !== null && { lengthMm }),
    ...(heightMm !== null && { heightMm }),
    ...(offsetMm !== null && { offsetMm }),
    ...(label !== null && { label }),
  }
}

/** A whole number within limits that hold after rounding. A text may say "h=300 мм". */
export function intIn(
  raw: unknown,
  least: number,
  most: number,
  path: string,
  drop: Drop,
): number | null {
  if (!isGiven(raw)) return null

  const value = readNumber(typeof raw === 'string' ? raw.replace(/^[hн]\s*=\s*/i, '') : raw)
  const whole = value === null ? null : roundWhole(value)
  if (whole !== null && whole >= least && whole <= most) return whole

  drop(path)
  return null
}
