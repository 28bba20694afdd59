// Signing in by a one-time code, the signed-in user, their brigades and its members.

import * as v from 'valibot'
import { EntityId, Finite, textBetween, trimmedBetween, trimmedUpTo } from './fields.ts'
import { Currency, Region } from './money.ts'
import { WorkWeek } from './schedule.ts'
import { MemberTrades } from './trades.ts'

/** How a verified client holds its session. */
export const SessionKind = v.picklist(['token', 'cookie'])
export type SessionKind = v.InferOutput<typeof SessionKind>

export const Role = v.picklist(['foreman', 'master'])
export type Role = v.InferOutput<typeof Role>

/** Where a one-time code went. */
export const OtpDeliveryFields = v.object({
  /** The bot that delivers codes. */
  telegramBot: v.optional(v.string()),
  /** The number must first be linked to the bot. */
  needsTelegramLink: v.optional(v.boolean()),
  botUrl: v.optional(v.string()),
  sentToTelegram: v.optional(v.boolean()),
})
export type OtpDeliveryFields = v.InferOutput<typeof OtpDeliveryFields>

export const OtpRequestBody = v.object({ phone: v.string() })
export type OtpRequestBody = v.InferOutput<typeof OtpRequestBody>

export const OtpRequestResponse = v.object({
  /** As the service writes it; sent back with the code. */
  phone: v.string(),
  expiresIn: Finite,
  /** Seconds until a new code may be asked for. */
  retryAfter: Finite,
  ...OtpDeliveryFields.entries,
})
export type OtpRequestResponse = v.InferOutput<typeof OtpRequestResponse>

export const OtpVerifyBody = v.object({
  phone: v.string(),
  code: v.string(),
  session: v.optional(SessionKind),
})
export type OtpVerifyBody = v.InferOutput<typeof OtpVerifyBody>

export const PublicUser = v.object({
  id: v.string(),
  phone: v.string(),
  name: v.nullable(v.string()),
})
export type PublicUser = v.InferOutput<typeof PublicUser>

export const OtpVerifyResponse = v.object({
  token: v.optional(v.string()),
  user: PublicUser,
  isNew: v.boolean(),
})
export type OtpVerifyResponse = v.InferOutput<typeof OtpVerifyResponse>

export const Brigade = v.object({
  id: v.string(),
  name: v.string(),
  region: Region,
  currency: Currency,
  createdAt: v.string(),
  workWeek: v.optional(WorkWeek),
})
export type Brigade = v.InferOutput<typeof Brigade>

/** A brigade as one of its members sees it. */
export const MyBrigade = v.object({
  ...Brigade.entries,
  role: Role,
  /** When false, a master sees only the projects assigned to them. */
  allProjects: v.boolean(),
  trades: v.optional(MemberTrades),
  showMemberEarnings: v.optional(v.boolean()),
})
export type MyBrigade = v.InferOutput<typeof MyBrigade>

export const MeResponse = v.object({ user: PublicUser, brigades: v.array(MyBrigade) })
export type MeResponse = v.InferOutput<typeof MeResponse>

export const BRIGADE_NAME_MAX = 120
export const BrigadeName = trimmedBetween(1, BRIGADE_NAME_MAX)

export const CreateBrigadeBody = v.object({ name: BrigadeName })
export type CreateBrigadeBody = v.InferOutput<typeof CreateBrigadeBody>

export const CreateBrigadeResponse = v.object({ brigade: MyBrigade })
export type CreateBrigadeResponse = v.InferOutput<typeof CreateBrigadeResponse>

export const UpdateBrigadeBody = v.pipe(
  v.object({ name: v.optional(BrigadeName), workWeek: v.optional(WorkWeek) }),
  v.check(({ name, workWeek }) => name !== undefined || workWeek !== undefined),
)
export type UpdateBrigadeBody = v.InferOutput<typeof UpdateBrigadeBody>

export const UpdateBrigadeResponse = v.object({ brigade: MyBrigade })
export type UpdateBrigadeResponse = v.InferOutput<typeof UpdateBrigadeResponse>

/** A member as the foreman manages them. */
export const Member = v.object({
  userId: v.string(),
  phone: v.string(),
  name: v.nullable(v.string()),
  role: Role,
  allProjects: v.boolean(),
  projectIds: v.array(v.string()),
  trades: MemberTrades,
  addedAt: v.string(),
})
export type Member = v.InferOutput<typeof Member>

/** May be empty. */
export const MemberName = trimmedUpTo(120)

export const MembersResponse = v.object({ members: v.array(Member) })
export type MembersResponse = v.InferOutput<typeof MembersResponse>

export const MemberResponse = v.object({ member: Member })
export type MemberResponse = v.InferOutput<typeof MemberResponse>

const AssignedProjects = v.pipe(v.array(EntityId), v.maxLength(500))

export const AddMemberBody = v.object({
  phone: textBetween(5, 32),
  name: v.optional(MemberName),
  role: v.optional(Role, 'master'),
  allProjects: v.optional(v.boolean(), false),
  projectIds: v.optional(AssignedProjects, []),
  trades: v.optional(MemberTrades),
})
export type AddMemberBody = v.InferOutput<typeof AddMemberBody>

export const UpdateMemberBody = v.object({
  name: v.nullish(MemberName),
  role: v.optional(Role),
  allProjects: v.optional(v.boolean()),
  projectIds: v.optional(AssignedProjects),
  trades: v.optional(MemberTrades),
})
export type UpdateMemberBody = v.InferOutput<typeof UpdateMemberBody>
