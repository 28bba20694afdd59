// Daily work reports: what one member did for one project on one day, and its review.

import * as v from 'valibot'
import { QuantityFormula } from './estimates.ts'
import {
  EntityId,
  Finite,
  IsoDate,
  intBetween,
  positiveUpTo,
  textBetween,
  textUpTo,
  trimmedUpTo,
} from './fields.ts'
import { ItemName, ItemUnit } from './item-fields.ts'
import { ElementType } from './room.ts'
import { Trade } from './trades.ts'

export const REPORT_ITEMS_MAX = 30
export const REPORT_NOTE_MAX = 1000
export const REPORT_COMMENT_MAX = 1000
/** How many days after today a report's date may lie. */
export const REPORT_FUTURE_DAYS = 1
/** A reported quantity may exceed the remaining work by this much. */
export const REPORT_OVER_REMAINING_PCT = 10
/** The fewest samples for an output learned from reports, and the difference worth suggesting. */
export const OUTPUT_MIN_REPORTS = 3
export const OUTPUT_MIN_DIFF_PCT = 10

export const ReportDay = v.picklist(['full', 'half'])
export type ReportDay = v.InferOutput<typeof ReportDay>

/** Started from the member's previous report, or with dictated works. */
export const ReportAssist = v.picklist(['repeat', 'voice'])
export type ReportAssist = v.InferOutput<typeof ReportAssist>

/** Waiting for review, accepted, or sent back for a fix. */
export const ReportStatus = v.picklist(['submitted', 'confirmed', 'returned'])
export type ReportStatus = v.InferOutput<typeof ReportStatus>

export const ReviewVia = v.picklist(['web', 'telegram'])
export type ReviewVia = v.InferOutput<typeof ReviewVia>

const RefId = v.nullable(textUpTo(100))

export const ReportItem = v.object({
  id: textBetween(1, 100),
  /** The estimate line; null for a work outside the estimate. */
  lineId: RefId,
  estimateId: RefId,
  catalogItemId: RefId,
  name: ItemName,
  unit: ItemUnit,
  roomId: RefId,
  quantity: positiveUpTo(1_000_000),
  wallIds: v.optional(v.pipe(v.array(textUpTo(100)), v.maxLength(50))),
})
export type ReportItem = v.InferOutput<typeof ReportItem>

export const WorkReportData = v.object({
  projectId: EntityId,
  memberId: textBetween(1, 100),
  date: IsoDate,
  day: ReportDay,
  items: v.pipe(
    v.array(ReportItem),
    v.minLength(1),
    v.maxLength(REPORT_ITEMS_MAX),
    v.check(
      (items) => new Set(items.map(({ id }) => id)).size === items.length,
      'У пунктов отчёта повторяется id.',
    ),
  ),
  note: v.optional(textUpTo(REPORT_NOTE_MAX)),
  /** How the report was made. */
  meta: v.optional(
    v.object({
      /** From opening the form to sending it. */
      durationSec: v.optional(intBetween(0, 86_400)),
      source: v.optional(v.picklist(['app', 'web'])),
      assist: v.optional(v.pipe(v.array(ReportAssist), v.maxLength(2))),
    }),
  ),
})
export type WorkReportData = v.InferOutput<typeof WorkReportData>

export const ReportReview = v.object({
  status: ReportStatus,
  comment: v.nullable(v.string()),
  reviewedAt: v.nullable(v.string()),
  reviewedBy: v.nullable(v.string()),
  via: v.nullish(ReviewVia),
})
export type ReportReview = v.InferOutput<typeof ReportReview>

/** One work line of a project's estimates with what the reports say of it. */
export const ProjectWork = v.object({
  lineId: v.string(),
  estimateId: v.string(),
  estimateTitle: v.string(),
  catalogItemId: v.nullable(v.string()),
  roomId: v.nullable(v.string()),
  name: v.string(),
  unit: v.string(),
  trade: v.nullable(Trade),
  /** 0 when the line has no quantity. */
  planned: Finite,
  done: Finite,
  pending: Finite,
  draft: v.boolean(),
  formula: v.optional(v.nullable(QuantityFormula), null),
  wallId: v.optional(v.nullable(v.string()), null),
  elementId: v.optional(v.nullable(v.string()), null),
  elementType: v.optional(v.nullable(ElementType), null),
})
export type ProjectWork = v.InferOutput<typeof ProjectWork>

export const ProjectWorksResponse = v.object({
  works: v.array(ProjectWork),
  updatedAt: v.string(),
})
export type ProjectWorksResponse = v.InferOutput<typeof ProjectWorksResponse>

export const ReportPhoto = v.object({ id: v.string(), uploaded: v.boolean() })
export type ReportPhoto = v.InferOutput<typeof ReportPhoto>

export const ReportView = v.object({
  id: v.string(),
  data: WorkReportData,
  review: ReportReview,
  memberName: v.string(),
  photos: v.array(ReportPhoto),
  createdAt: v.string(),
  updatedAt: v.string(),
  clientHidden: v.optional(v.boolean()),
})
export type ReportView = v.InferOutput<typeof ReportView>

export const ReportsResponse = v.object({ reports: v.array(ReportView) })
export type ReportsResponse = v.InferOutput<typeof ReportsResponse>

export const ReportResponse = v.object({ report: ReportView })
export type ReportResponse = v.InferOutput<typeof ReportResponse>

export const ReportsQuery = v.object({
  from: v.optional(IsoDate),
  to: v.optional(IsoDate),
  memberId: v.optional(textBetween(1, 100)),
})
export type ReportsQuery = v.InferOutput<typeof ReportsQuery>

export const CreateReportBody = v.object({ id: v.optional(EntityId), data: WorkReportData })
export type CreateReportBody = v.InferOutput<typeof CreateReportBody>

export const UpdateReportBody = v.object({ data: WorkReportData })
export type UpdateReportBody = v.InferOutput<typeof UpdateReportBody>

export const ReviewReportBody = v.pipe(
  v.object({
    status: v.picklist(['confirmed', 'returned']),
    comment: v.optional(trimmedUpTo(REPORT_COMMENT_MAX)),
  }),
  v.forward(
    v.check(
      ({ status, comment }) => status === 'confirmed' || !!comment,
      'Напишите, что исправить.',
    ),
    ['comment'],
  ),
)
export type ReviewReportBody = v.InferOutput<typeof ReviewReportBody>
