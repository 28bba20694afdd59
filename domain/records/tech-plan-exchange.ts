// How the technical plan travels: reading and saving its document, proposals of points, a link to
// the printable plan. Proposals are named by ids that the same rooms always give again.

import * as v from 'valibot'
import { textBetween } from './fields.ts'
import { ProjectRoom } from './projects.ts'
import { ProjectTechPlan, SavedTechPlan } from './tech-plan.ts'

/** How long a link to the printable plan works. */
export const TECH_PLAN_PRINT_TTL_MIN = 15

/** What automatic placement proposes; a "line" is the socket of an appliance's own power line. */
export const PROPOSAL_CATEGORIES = [
  'socket',
  'switch',
  'light',
  'line',
  'lowvoltage',
  'led',
  'plumbing',
  'ceiling',
] as const
export const ProposalCategorySchema = v.picklist(PROPOSAL_CATEGORIES)
export type ProposalCategory = v.InferOutput<typeof ProposalCategorySchema>

const ShortId = textBetween(1, 100)
/** Absent means all. */
const Categories = v.optional(
  v.pipe(v.array(ProposalCategorySchema), v.maxLength(PROPOSAL_CATEGORIES.length)),
)

export const TechPlanDocResponse = v.object({
  doc: ProjectTechPlan,
  updatedAt: v.nullable(v.string()),
  canEdit: v.boolean(),
})
export type TechPlanDocResponse = v.InferOutput<typeof TechPlanDocResponse>

/** Saves the whole document. */
export const TechPlanDocPut = v.object({
  doc: SavedTechPlan,
  /** The `updatedAt` of the answer that was edited. */
  baseUpdatedAt: v.nullable(v.string()),
})
export type TechPlanDocPut = v.InferOutput<typeof TechPlanDocPut>

export const AutoPlaceRequest = v.object({
  roomIds: v.optional(v.pipe(v.array(ShortId), v.maxLength(100))),
  categories: Categories,
})
export type AutoPlaceRequest = v.InferOutput<typeof AutoPlaceRequest>

export const ApplyAutoPointsBody = v.object({
  /** The chosen proposals of each room. */
  rooms: v.pipe(
    v.array(
      v.object({
        roomId: ShortId,
        ids: v.pipe(v.array(ShortId), v.minLength(1), v.maxLength(300)),
      }),
    ),
    v.minLength(1),
    v.maxLength(100),
  ),
  /** Those under which the proposals were made. */
  categories: Categories,
})
export type ApplyAutoPointsBody = v.InferOutput<typeof ApplyAutoPointsBody>

export const ApplyAutoPointsResponse = v.object({
  applied: v.array(v.object({ roomId: v.string(), elementIds: v.array(v.string()) })),
  skipped: v.array(v.object({ roomId: v.string(), id: v.string(), reason: v.string() })),
  /** The changed rooms. */
  rooms: v.array(ProjectRoom),
})
export type ApplyAutoPointsResponse = v.InferOutput<typeof ApplyAutoPointsResponse>

export const TechPlanPrintToken = v.object({
  token: v.string(),
  path: v.string(),
  expiresAt: v.string(),
})
export type TechPlanPrintToken = v.InferOutput<typeof TechPlanPrintToken>

export function techPlanPrintPath(token: string): string {
  return `/print/tech-plan/${encodeURIComponent(token)}`
}
