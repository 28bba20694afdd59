// How the service itself is, for those who run it: who is signed in, its database, disk and queues.

import * as v from 'valibot'
import { Int, Timestamp } from '../fields.ts'

/** Carries the admin token of a request. */
export const ADMIN_TOKEN_HEADER = 'x-admin-token'

export const AdminMeResponse = v.object({
  phone: v.string(),
  name: v.nullable(v.string()),
  /** Name of the service's environment. */
  env: v.string(),
})
export type AdminMeResponse = v.InferOutput<typeof AdminMeResponse>

const OuterService = v.object({
  enabled: v.boolean(),
  provider: v.nullable(v.string()),
  model: v.nullable(v.string()),
})

export const AdminSystemResponse = v.object({
  version: v.string(),
  env: v.string(),
  startedAt: Timestamp,
  db: v.object({ ok: v.boolean(), sizeBytes: v.nullable(v.number()) }),
  disk: v.nullable(v.object({ totalBytes: v.number(), freeBytes: v.number() })),
  filesBytes: v.nullable(v.number()),
  services: v.object({
    photoAi: OuterService,
    priceAi: OuterService,
    /** Speech to text. */
    stt: OuterService,
    telegramBot: OuterService,
    pdf: OuterService,
    alerts: OuterService,
  }),
  queues: v.object({
    photoAiPending: Int,
    photoAiFailed24h: Int,
    voicePending: Int,
    voiceFailed24h: Int,
  }),
})
export type AdminSystemResponse = v.InferOutput<typeof AdminSystemResponse>
