// What a crew decided about a flat's engineering: where the panels and the water inlet stand, and
// what it changed of the computed circuit groups. All else is worked out from the rooms each time.
// An absent field leaves the choice to the rules. Lengths are whole millimetres.

import * as v from 'valibot'
import { positiveUpTo, textBetween, textUpTo, trimmedBetween } from './fields.ts'
import { Mm } from './room.ts'
import { WaterCabinetDoc } from './water-cabinet.ts'

export const MAX_TECH_PLAN_MOVES = 500
export const MAX_TECH_PLAN_GROUPS = 100
const MAX_EXTRA_GROUPS = 30

/** What a circuit group feeds; a "line" feeds one appliance. */
export const GroupKind = v.picklist(['sockets', 'light', 'line', 'led'])
export type GroupKind = v.InferOutput<typeof GroupKind>

export const BreakerCurve = v.picklist(['B', 'C'])
export type BreakerCurve = v.InferOutput<typeof BreakerCurve>

/** Amperes. */
export const BREAKER_RATINGS = [6, 10, 13, 16, 20, 25, 32, 40, 50, 63] as const
export const BreakerAmps = v.picklist(
  BREAKER_RATINGS,
  `Номинал автомата — один из ${BREAKER_RATINGS.join(', ')} А.`,
)
export type BreakerAmps = v.InferOutput<typeof BreakerAmps>

/** Cores and their section in mm². */
export const CableSection = v.picklist(['3x1.5', '3x2.5', '3x4', '3x6'])
export type CableSection = v.InferOutput<typeof CableSection>

/** A breaker only, a residual-current device shared with other groups, or one built into the breaker. */
export const GroupProtection = v.picklist(['none', 'rcd', 'rcbo'])
export type GroupProtection = v.InferOutput<typeof GroupProtection>

/** The leakage that trips, in milliamperes. */
export const RcdMa = v.picklist([10, 30])
export type RcdMa = v.InferOutput<typeof RcdMa>

export const LedVoltage = v.picklist([12, 24])
export type LedVoltage = v.InferOutput<typeof LedVoltage>

/** A point on a wall. */
export const TechPlanPlace = v.object({
  /** The project room's id or the id of its measured room. */
  roomId: textBetween(1, 100),
  wallId: textBetween(1, 100),
  offset: Mm,
  elevation: v.optional(Mm),
})
export type TechPlanPlace = v.InferOutput<typeof TechPlanPlace>

export const WaterInletPlace = v.object({
  ...TechPlanPlace.entries,
  /** Whether the building brings hot water too; absent when nobody said. */
  hot: v.optional(v.boolean()),
})
export type WaterInletPlace = v.InferOutput<typeof WaterInletPlace>

/** Replaces what the rules give a group. */
export const GroupOverride = v.object({
  label: v.optional(trimmedBetween(1, 100)),
  breakerA: v.optional(BreakerAmps),
  curve: v.optional(BreakerCurve),
  protection: v.optional(GroupProtection),
  rcdMa: v.optional(RcdMa),
  cable: v.optional(CableSection),
})
export type GroupOverride = v.InferOutput<typeof GroupOverride>

/** A group that the crew added; it exists even while it has no points. */
export const ExtraGroup = v.object({
  key: v.pipe(v.string(), v.regex(/^custom:[A-Za-z0-9_-]{1,40}$/)),
  kind: GroupKind,
  label: trimmedBetween(1, 100),
})
export type ExtraGroup = v.InferOutput<typeof ExtraGroup>

export const LedSupply = v.object({
  /** Of strips without a value of their own. */
  wattsPerM: v.optional(positiveUpTo(50)),
  voltage: v.optional(LedVoltage),
  /** Strips lie in aluminium profiles. */
  profile: v.optional(v.boolean()),
})
export type LedSupply = v.InferOutput<typeof LedSupply>

/** A document as a client may save it: nothing in it may break the rules. */
export const SavedTechPlan = v.object({
  version: v.optional(v.literal(1), 1),
  /** Null means the same as absent, here and in the next two. */
  panel: v.nullish(TechPlanPlace),
  lowVoltagePanel: v.nullish(TechPlanPlace),
  waterInlet: v.nullish(WaterInletPlace),
  waterCabinet: v.optional(WaterCabinetDoc),
  /** Element id to the key of the group that the crew moved it into. */
  moves: v.optional(
    v.pipe(
      v.record(textUpTo(100), textUpTo(100)),
      v.maxEntries(MAX_TECH_PLAN_MOVES, `Не больше ${MAX_TECH_PLAN_MOVES} переносов точек.`),
    ),
  ),
  /** By group key. */
  groups: v.optional(
    v.pipe(
      v.record(textUpTo(100), GroupOverride),
      v.maxEntries(MAX_TECH_PLAN_GROUPS, `Не больше ${MAX_TECH_PLAN_GROUPS} правок групп.`),
    ),
  ),
  extraGroups: v.optional(v.pipe(v.array(ExtraGroup), v.maxLength(MAX_EXTRA_GROUPS))),
  led: v.optional(LedSupply),
  updatedAt: v.optional(v.string()),
})
export type ProjectTechPlan = v.InferOutput<typeof SavedTechPlan>

/** A document as it is read: settings of the water cabinet that break their rules are left out. */
export const ProjectTechPlan = v.pipe(
  v.object({ ...SavedTechPlan.entries, waterCabinet: v.optional(v.unknown()) }),
  v.transform(({ waterCabinet, ...plan }): ProjectTechPlan => {
    const cabinet = v.safeParse(WaterCabinetDoc, waterCabinet)
    return cabinet.success ? { ...plan, waterCabinet: cabinet.output } : plan
  }),
)

export const EMPTY_TECH_PLAN: ProjectTechPlan = { version: 1 }

/**
 * The document of any stored value; an empty one for a value that is none. Such a value may be the
 * crew's work in a form that this version can't read: never save over it what was read here.
 */
export function techPlanDocOf(raw: unknown): ProjectTechPlan {
  const plan = v.safeParse(ProjectTechPlan, raw)
  return plan.success ? plan.output : EMPTY_TECH_PLAN
}

export const GROUP_KIND_LABELS: Record<GroupKind, string> = {
  sockets: 'Розетки',
  light: 'Свет',
  line: 'Выделенная линия',
  led: 'LED-подсветка',
}

/** As drawings print them, after the cable's brand. */
export const CABLE_SECTION_LABELS: Record<CableSection, string> = {
  '3x1.5': '3×1,5',
  '3x2.5': '3×2,5',
  '3x4': '3×4',
  '3x6': '3×6',
}
