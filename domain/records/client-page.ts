// The page that a project's client opens by their link, and the comments on it.

import * as v from 'valibot'
import { EstimateVersion } from './estimate-versions.ts'
import { EntityId, textUpTo, trimmedBetween } from './fields.ts'
import { Currency } from './money.ts'
import { ClientProgress } from './payments.ts'
import { PurchasesView } from './purchases.ts'
import { ProjectSchedule } from './schedule.ts'

/**
 * The schema and the type share one name, so a single import serves both parsing and annotation.
 * The type is inferred, so a new target added to the list reaches both.
 */
export const CommentTarget = v.picklist(['estimate', 'line', 'wall'])
export type CommentTarget = v.InferOutput<typeof CommentTarget>

export const Comment = v.object({
  id: v.string(),
  versionId: v.nullable(v.string()),
  target: CommentTarget,
  targetId: v.nullable(v.string()),
  author: v.picklist(['client', 'brigade']),
  authorName: v.string(),
  text: v.string(),
  createdAt: v.string(),
})
export type Comment = v.InferOutput<typeof Comment>

/**
 * A body without a target is parsed as one about 'estimate'. The default fills only a missing
 * field: a null target is refused, while versionId and targetId may be null or absent.
 */
export const CommentBody = v.object({
  versionId: v.nullish(EntityId),
  target: v.optional(CommentTarget, 'estimate'),
  targetId: v.nullish(textUpTo(220)),
  text: trimmedBetween(1, 2000),
})
export type CommentBody = v.InferOutput<typeof CommentBody>

/**
 * Spreading the entries copies the fields with their defaults, but not a check piped onto
 * CommentBody; such a check would have to be repeated here.
 */
export const ClientCommentBody = v.object({
  ...CommentBody.entries,
  name: trimmedBetween(1, 120),
})
export type ClientCommentBody = v.InferOutput<typeof ClientCommentBody>

export const ApproveBody = v.object({ name: trimmedBetween(2, 120) })
export type ApproveBody = v.InferOutput<typeof ApproveBody>

export const CommentsResponse = v.object({ comments: v.array(Comment) })
export type CommentsResponse = v.InferOutput<typeof CommentsResponse>

/**
 * Data without sample is parsed as false. The last three parts may be null or absent, so readers
 * must handle both.
 */
export const ClientView = v.object({
  brigadeName: v.string(),
  projectName: v.string(),
  address: v.nullable(v.string()),
  currency: Currency,
  versions: v.array(EstimateVersion),
  comments: v.array(Comment),
  /** A PDF copy of the estimate is offered. */
  pdf: v.boolean(),
  sample: v.optional(v.boolean(), false),
  purchases: v.nullish(PurchasesView),
  progress: v.nullish(ClientProgress),
  schedule: v.nullish(ProjectSchedule),
})
export type ClientView = v.InferOutput<typeof ClientView>
