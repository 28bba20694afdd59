// Users and brigades, as those who run the service see them.

import * as v from 'valibot'
import { Role } from '../account.ts'
import { EntityId, Int, Timestamp } from '../fields.ts'
import { Currency, Region } from '../money.ts'
import {
  ADMIN_DESIGN_RECENT_DISMISSED,
  ADMIN_PHOTO_REVIEW_RECENT_EDITS,
  AdminAiSpend,
  AdminDesignDismissed,
  AdminDesignReviews,
  AdminPhotoReviewEdit,
  AdminPhotoReviews,
} from './ai-costs.ts'

/**
 * A nullable field must still be sent: name and lastSeenAt may be null, but leaving the key out is
 * refused. The role sits on each brigade entry and not on the user, so one user can hold different
 * roles in different brigades.
 */
export const AdminUser = v.object({
  id: EntityId,
  phone: v.string(),
  name: v.nullable(v.string()),
  createdAt: Timestamp,
  lastSeenAt: v.nullable(Timestamp),
  platforms: v.array(v.string()),
  brigades: v.array(v.object({ id: EntityId, name: v.string(), role: Role })),
  errors7d: Int,
})
export type AdminUser = v.InferOutput<typeof AdminUser>

export const AdminUsersResponse = v.object({ users: v.array(AdminUser) })
export type AdminUsersResponse = v.InferOutput<typeof AdminUsersResponse>

/**
 * There are two levels of null in foreman: the whole object may be null, and a foreman who is
 * there may still have a null name. Readers have to handle both.
 */
export const AdminBrigade = v.object({
  id: EntityId,
  name: v.string(),
  region: Region,
  createdAt: Timestamp,
  foreman: v.nullable(v.object({ name: v.nullable(v.string()), phone: v.string() })),
  members: Int,
  projects: Int,
  photos: Int,
  voiceNotes: Int,
  estimates: Int,
  estimatesSent: Int,
  approvals: Int,
  lastActivityAt: v.nullable(Timestamp),
})
export type AdminBrigade = v.InferOutput<typeof AdminBrigade>

export const AdminBrigadesResponse = v.object({ brigades: v.array(AdminBrigade) })
export type AdminBrigadesResponse = v.InferOutput<typeof AdminBrigadesResponse>

/**
 * Currency stands beside the brigade because AdminBrigade has no such field. Both review blocks
 * spread the entries of the monthly record and add a capped list. The cap refuses and doesn't cut:
 * 21 entries make the whole answer invalid, so whoever builds it must trim the lists first.
 */
export const AdminBrigadeDetailResponse = v.object({
  brigade: AdminBrigade,
  currency: Currency,
  foremen: v.array(
    v.object({
      userId: EntityId,
      name: v.nullable(v.string()),
      phone: v.string(),
      /** Has linked a Telegram account. */
      telegram: v.boolean(),
      /** Founded the brigade. */
      first: v.boolean(),
    }),
  ),
  aiSpend: AdminAiSpend,
  photoReviews: v.object({
    ...AdminPhotoReviews.entries,
    recentEdits: v.pipe(
      v.array(AdminPhotoReviewEdit),
      v.maxLength(ADMIN_PHOTO_REVIEW_RECENT_EDITS),
    ),
  }),
  designReviews: v.object({
    ...AdminDesignReviews.entries,
    recentDismissed: v.pipe(
      v.array(AdminDesignDismissed),
      v.maxLength(ADMIN_DESIGN_RECENT_DISMISSED),
    ),
  }),
})
export type AdminBrigadeDetailResponse = v.InferOutput<typeof AdminBrigadeDetailResponse>
