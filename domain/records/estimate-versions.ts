// A whole estimate with the versions that were sent to the client and approved.

import * as v from 'valibot'
import { EstimateKind, EstimateLine, EstimateSummary, LineKind, LineOrigin } from './estimates.ts'
import { Finite, Int } from './fields.ts'
import { QualitySnapshot } from './finishes.ts'
import { Currency, Money } from './money.ts'
import { ProjectPhoto, ProjectRoom } from './projects.ts'
import { MaterialsPlan, StageSplit } from './take-off.ts'
import { Crew, CrewSize, Timeline } from './timeline.ts'

/** A line frozen into a sent version. */
export const SnapshotLine = v.object({
  id: v.string(),
  kind: LineKind,
  name: v.string(),
  unit: v.string(),
  price: Money,
  quantity: Finite,
  sum: Money,
  roomId: v.nullable(v.string()),
  wallId: v.nullable(v.string()),
  elementId: v.nullable(v.string()),
  approximate: v.boolean(),
  note: v.nullable(v.string()),
  origin: v.optional(LineOrigin),
  basis: v.nullish(v.string()),
  catalogItemId: v.nullish(v.string()),
  stageSplit: v.nullish(StageSplit),
})
/**
 * Quantity and sum are plain numbers here, with no formula, layers or missing reasons to count
 * them from again. An EstimateLine whose quantity is null therefore does not fit as it stands.
 * Origin, basis and catalogItemId may be absent, though an EstimateLine must have them.
 */
export type SnapshotLine = v.InferOutput<typeof SnapshotLine>

/** What the client received with a version. */
export const EstimateSnapshot = v.object({
  title: v.string(),
  note: v.nullable(v.string()),
  currency: Currency,
  brigadeName: v.string(),
  projectName: v.string(),
  address: v.nullable(v.string()),
  lines: v.array(SnapshotLine),
  totalWorks: Money,
  totalMaterials: Money,
  total: Money,
  rooms: v.array(ProjectRoom),
  photos: v.array(ProjectPhoto),
  timeline: v.optional(Timeline),
  quality: v.optional(QualitySnapshot),
})
/**
 * Names, currency, rooms and photos are held in the snapshot itself, so a version can be shown
 * without looking up the project. Timeline and quality may be absent, but null is refused.
 */
export type EstimateSnapshot = v.InferOutput<typeof EstimateSnapshot>

export const Approval = v.object({ name: v.string(), at: v.string() })
export type Approval = v.InferOutput<typeof Approval>

/**
 * Repeats the id, kind and number of its estimate because ClientView lists versions without the
 * estimates around them. Approval is either null or a whole object with both name and time.
 */
export const EstimateVersion = v.object({
  id: v.string(),
  estimateId: v.string(),
  kind: EstimateKind,
  estimateNumber: Int,
  number: Int,
  sentAt: v.string(),
  snapshot: EstimateSnapshot,
  approval: v.nullable(Approval),
})
export type EstimateVersion = v.InferOutput<typeof EstimateVersion>

/**
 * Extends the summary, so a field added there appears here too. Each entry of versions carries its
 * full snapshot, whereas lastVersion from the summary has only id, number, total and time of
 * sending.
 */
export const Estimate = v.object({
  ...EstimateSummary.entries,
  projectId: v.string(),
  note: v.nullable(v.string()),
  currency: Currency,
  crewSize: CrewSize,
  crew: v.nullable(Crew),
  lines: v.array(EstimateLine),
  totalWorks: Money,
  totalMaterials: Money,
  versions: v.array(EstimateVersion),
})
export type Estimate = v.InferOutput<typeof Estimate>

export const EstimateResponse = v.object({ estimate: Estimate })
export type EstimateResponse = v.InferOutput<typeof EstimateResponse>

/**
 * Returns the whole estimate beside the two counts, so a caller can replace its copy instead of
 * merging lines.
 */
export const AddLinesResponse = v.object({ estimate: Estimate, added: Int, skipped: Int })
export type AddLinesResponse = v.InferOutput<typeof AddLinesResponse>

export const MaterialsResponse = v.object({ estimate: Estimate, plan: MaterialsPlan })
export type MaterialsResponse = v.InferOutput<typeof MaterialsResponse>

/**
 * The version stands on its own, so a caller need not search the estimate's versions for it.
 */
export const SendEstimateResponse = v.object({
  estimate: Estimate,
  version: EstimateVersion,
  linkToken: v.string(),
})
export type SendEstimateResponse = v.InferOutput<typeof SendEstimateResponse>
