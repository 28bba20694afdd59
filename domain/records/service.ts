// What the service answers besides data: how it is, and what went wrong.

import * as v from 'valibot'
import { OtpDeliveryFields } from './account.ts'
import { Finite } from './fields.ts'

export const HealthResponse = v.object({
  status: v.literal('ok'),
  db: v.picklist(['ok', 'error']),
})
export type HealthResponse = v.InferOutput<typeof HealthResponse>

/** The body of every error answer of the service. */
export const ApiError = v.object({
  /** A machine code in lower snake case. */
  error: v.string(),
  /** The Russian text for the user. */
  message: v.string(),
  retryAfter: v.optional(Finite),
  attemptsLeft: v.optional(Finite),
  phone: v.optional(v.string()),
  ...OtpDeliveryFields.entries,
  errorId: v.optional(v.string()),
})
export type ApiError = v.InferOutput<typeof ApiError>
