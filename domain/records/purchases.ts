// The list of materials to buy for a project, by phase of the work, with marks of what is bought.

import * as v from 'valibot'
import { EstimateKind, EstimateStatus } from './estimates.ts'
import { Finite, Int, positiveUpTo, textBetween } from './fields.ts'
import { Currency } from './money.ts'

/** Phases of the work, in order; payment stages and the schedule use them too. */
export const PurchasePhase = v.picklist([
  'demolition',
  'rough',
  'walls',
  'tile',
  'floor',
  'install',
  'other',
])
export type PurchasePhase = v.InferOutput<typeof PurchasePhase>

export const MaterialsBuyer = v.picklist(['brigade', 'client'])
export type MaterialsBuyer = v.InferOutput<typeof MaterialsBuyer>

export const PurchaseAuthor = v.picklist(['brigade', 'client'])
export type PurchaseAuthor = v.InferOutput<typeof PurchaseAuthor>

export const PurchaseMark = v.object({
  quantity: Finite,
  author: PurchaseAuthor,
  by: v.string(),
  at: v.string(),
})
export type PurchaseMark = v.InferOutput<typeof PurchaseMark>

export const PurchaseRow = v.object({
  key: v.string(),
  name: v.string(),
  unit: v.string(),
  quantity: Finite,
  price: v.nullable(Int),
  sum: v.nullable(Int),
  mark: v.nullable(PurchaseMark),
})
export type PurchaseRow = v.InferOutput<typeof PurchaseRow>

export const PurchaseGroup = v.object({
  phase: PurchasePhase,
  title: v.string(),
  rows: v.array(PurchaseRow),
})
export type PurchaseGroup = v.InferOutput<typeof PurchaseGroup>

/** An estimate that the list was built from. */
export const PurchaseSource = v.object({
  estimateId: v.string(),
  title: v.string(),
  kind: EstimateKind,
  number: Int,
  status: EstimateStatus,
})
export type PurchaseSource = v.InferOutput<typeof PurchaseSource>

export const PurchasesView = v.object({
  buyer: MaterialsBuyer,
  currency: Currency,
  /** Prices and sums are shown. */
  prices: v.boolean(),
  groups: v.array(PurchaseGroup),
  sources: v.array(PurchaseSource),
})
export type PurchasesView = v.InferOutput<typeof PurchasesView>

export const PurchasesResponse = v.object({ purchases: PurchasesView, updatedAt: v.string() })
export type PurchasesResponse = v.InferOutput<typeof PurchasesResponse>

export const PurchaseMarkBody = v.object({
  phase: PurchasePhase,
  key: textBetween(1, 400),
  /** Null removes the row's mark. */
  quantity: v.nullable(positiveUpTo(1_000_000)),
})
export type PurchaseMarkBody = v.InferOutput<typeof PurchaseMarkBody>

export const PurchaseBuyerBody = v.object({ buyer: MaterialsBuyer })
export type PurchaseBuyerBody = v.InferOutput<typeof PurchaseBuyerBody>
