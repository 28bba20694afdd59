// What a project's client pays by stages, and the progress that the client is shown.

import * as v from 'valibot'
import { EntityId, Finite, IsoDate, Percent, trimmedBetween, trimmedUpTo } from './fields.ts'
import { Currency, Money } from './money.ts'
import { PurchasePhase } from './purchases.ts'
import { StageAcceptance, StageAct, StageDates, StageRemark } from './schedule.ts'

export const ClientPaymentMethod = v.picklist(['cash', 'transfer', 'card', 'other'])
export type ClientPaymentMethod = v.InferOutput<typeof ClientPaymentMethod>

/**
 * A stage as it is sent out: any string serves as `id` and the title has no limit. The stricter
 * rules for incoming stages are in `PaymentStageInput`.
 */
export const PaymentStage = v.object({
  id: v.string(),
  title: v.string(),
  amount: Money,
  /** None for a stage outside the phases, such as the advance. */
  phase: v.nullish(PurchasePhase),
})
export type PaymentStage = v.InferOutput<typeof PaymentStage>

/**
 * The id may be left out, but one that is given must be a UUID. An amount of 0 is accepted here,
 * unlike in `PaymentInput`.
 */
export const PaymentStageInput = v.object({
  id: v.optional(EntityId),
  title: trimmedBetween(1, 120),
  amount: Money,
  phase: v.nullish(PurchasePhase),
})
export type PaymentStageInput = v.InferOutput<typeof PaymentStageInput>

/**
 * An empty list passes; a list of 31 fails. Amounts are checked one by one, not against an
 * estimate.
 */
export const PutPaymentStagesBody = v.object({
  stages: v.pipe(v.array(PaymentStageInput), v.maxLength(30)),
})
export type PutPaymentStagesBody = v.InferOutput<typeof PutPaymentStagesBody>

export const Payment = v.object({
  id: v.string(),
  amount: Money,
  paidOn: v.string(),
  method: ClientPaymentMethod,
  note: v.nullable(v.string()),
  createdAt: v.string(),
})
export type Payment = v.InferOutput<typeof Payment>

/**
 * `Money` alone starts at 0, so the extra minimum makes the smallest payment one minor unit.
 * `paidOn` must exist in the calendar: 2025-02-30 rolls over to 2 March inside `IsoDate`, no
 * longer matches its own month, and fails.
 */
export const PaymentInput = v.object({
  amount: v.pipe(Money, v.minValue(1)),
  paidOn: IsoDate,
  method: ClientPaymentMethod,
  note: v.nullish(trimmedUpTo(300)),
})
export type PaymentInput = v.InferOutput<typeof PaymentInput>

/**
 * Spreads the entries of `PaymentStage`, so a field added there appears here too. `remarks` may be
 * absent but not null, whereas the other late additions accept both.
 */
export const StageStatus = v.object({
  ...PaymentStage.entries,
  paid: Money,
  status: v.picklist(['paid', 'partial', 'due']),
  dates: v.nullish(StageDates),
  handedAt: v.nullish(v.string()),
  acceptance: v.nullish(StageAcceptance),
  remarks: v.optional(v.array(StageRemark)),
  act: v.nullish(StageAct),
})
export type StageStatus = v.InferOutput<typeof StageStatus>

/**
 * The sums arrive ready-made; nothing here checks `total` or `paid` against the two lists.
 */
export const PaymentsSummary = v.object({
  stages: v.array(StageStatus),
  payments: v.array(Payment),
  total: Money,
  paid: Money,
})
export type PaymentsSummary = v.InferOutput<typeof PaymentsSummary>

/**
 * One currency covers every amount in the view, since stages and payments carry none of their own.
 * The suggestions have the input shape, so they may lack an id.
 */
export const PaymentsView = v.object({
  ...PaymentsSummary.entries,
  currency: Currency,
  estimateTotal: Money,
  /** Stages that the service proposes. */
  suggested: v.array(PaymentStageInput),
})
export type PaymentsView = v.InferOutput<typeof PaymentsView>

export const PaymentsResponse = v.object({ payments: PaymentsView })
export type PaymentsResponse = v.InferOutput<typeof PaymentsResponse>

export const ReportClientHiddenBody = v.object({ hidden: v.boolean() })
export type ReportClientHiddenBody = v.InferOutput<typeof ReportClientHiddenBody>

/**
 * `pct` is a whole number from 0 to 100, so 12.5 fails and has to be rounded before it is sent.
 */
export const PhaseProgress = v.object({ phase: PurchasePhase, title: v.string(), pct: Percent })
export type PhaseProgress = v.InferOutput<typeof PhaseProgress>

/**
 * Items have no price or sum, and `v.object` drops unknown keys, so a price added by mistake is
 * absent from the parsed report.
 */
export const ClientReport = v.object({
  id: v.string(),
  date: v.string(),
  items: v.array(v.object({ name: v.string(), quantity: Finite, unit: v.string() })),
  photoIds: v.array(v.string()),
})
export type ClientReport = v.InferOutput<typeof ClientReport>

export const ClientWorks = v.object({
  pct: v.nullable(Percent),
  phases: v.array(PhaseProgress),
  reports: v.array(ClientReport),
})
export type ClientWorks = v.InferOutput<typeof ClientWorks>

/**
 * Either half can be null without the other, and the response below can hold null in place of the
 * whole. Test each level before reading into it.
 */
export const ClientProgress = v.object({
  payments: v.nullable(PaymentsSummary),
  works: v.nullable(ClientWorks),
})
export type ClientProgress = v.InferOutput<typeof ClientProgress>

export const ClientProgressResponse = v.object({ progress: v.nullable(ClientProgress) })
export type ClientProgressResponse = v.InferOutput<typeof ClientProgressResponse>
