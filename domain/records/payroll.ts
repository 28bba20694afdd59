// Pay rates, payouts, and what the members of a brigade earned.

import * as v from 'valibot'
import { Role } from './account.ts'
import { PayPercent } from './catalog.ts'
import { Count, EntityId, Finite, Int, IsoDate, trimmedUpTo } from './fields.ts'
import { Currency, Money } from './money.ts'
import { ReportDay } from './reports.ts'

/** The largest daily rate, in minor units. */
export const PAY_DAILY_MAX = 10_000_000_000

export const PayMode = v.picklist(['percent', 'daily'])
export type PayMode = v.InferOutput<typeof PayMode>

/**
 * Narrower than `ClientPaymentMethod`: 'card' and 'other' are refused for payouts.
 */
export const PayoutMethod = v.picklist(['cash', 'transfer'])
export type PayoutMethod = v.InferOutput<typeof PayoutMethod>

/** A share of each reported work's sum, or an amount for a full day. */
export const PayRate = v.variant('mode', [
  v.object({ mode: v.literal('percent'), value: PayPercent }),
  v.object({
    mode: v.literal('daily'),
    value: v.pipe(Money, v.minValue(1), v.maxValue(PAY_DAILY_MAX)),
  }),
])
/**
 * Narrow on `mode` before reading `value`, because the number changes its unit: under 'daily' it
 * is minor units, so 500000 means 5000.00 for a full day, while under 'percent' it is a share.
 */
export type PayRate = v.InferOutput<typeof PayRate>

/**
 * The key is required even when there is no rate: `{ rate: null }` passes and `{}` fails, so a
 * forgotten field is not taken for a removal.
 */
export const PutPayRateBody = v.object({ rate: v.nullable(PayRate) })
export type PutPayRateBody = v.InferOutput<typeof PutPayRateBody>

export const PayRateResponse = v.object({ rate: v.nullable(PayRate) })
export type PayRateResponse = v.InferOutput<typeof PayRateResponse>

export const Payout = v.object({
  id: v.string(),
  memberId: v.string(),
  amount: Money,
  paidOn: v.string(),
  method: PayoutMethod,
  note: v.nullable(v.string()),
  createdAt: v.string(),
})
export type Payout = v.InferOutput<typeof Payout>

/**
 * The minimum of 1 rules out an empty payout, which `Money` alone would accept. The date must be a
 * real one, and the note is trimmed before its 300 characters are counted.
 */
export const PayoutInput = v.object({
  memberId: EntityId,
  amount: v.pipe(Money, v.minValue(1)),
  paidOn: IsoDate,
  method: PayoutMethod,
  note: v.nullish(trimmedUpTo(300)),
})
export type PayoutInput = v.InferOutput<typeof PayoutInput>

export const PayoutResponse = v.object({ payout: Payout })
export type PayoutResponse = v.InferOutput<typeof PayoutResponse>

/**
 * Either end may be omitted here, whereas the views answer with both keys present and null for a
 * missing bound.
 */
export const PayrollQuery = v.object({ from: v.optional(IsoDate), to: v.optional(IsoDate) })
export type PayrollQuery = v.InferOutput<typeof PayrollQuery>

export const PayrollSettings = v.object({ showMemberEarnings: v.boolean() })
export type PayrollSettings = v.InferOutput<typeof PayrollSettings>

/**
 * The same schema object under a second name, so a field added to `PayrollSettings` also becomes
 * one that clients must send.
 */
export const PutPayrollSettingsBody = PayrollSettings
export type PutPayrollSettingsBody = PayrollSettings

export const PayrollSettingsResponse = v.object({ settings: PayrollSettings })
export type PayrollSettingsResponse = v.InferOutput<typeof PayrollSettingsResponse>

/**
 * A null `amount` is not the same as 0, so handle it before summing. `Money` takes whole minor
 * units only: 33 percent of 1001 is 330.33, which has to be rounded before it fits.
 */
export const PayrollItem = v.object({
  itemId: v.string(),
  name: v.string(),
  unit: v.string(),
  quantity: Finite,
  price: v.nullable(Money),
  percent: v.nullable(Finite),
  amount: v.nullable(Money),
})
export type PayrollItem = v.InferOutput<typeof PayrollItem>

/**
 * `amount` cannot be null even when some items have no amount; `noPrice` tells the reader how many
 * items lacked a price.
 */
export const PayrollReport = v.object({
  reportId: v.string(),
  projectId: v.string(),
  projectName: v.string(),
  date: v.string(),
  day: ReportDay,
  items: v.array(PayrollItem),
  amount: Money,
  /** Items that had no price. */
  noPrice: Count,
})
export type PayrollReport = v.InferOutput<typeof PayrollReport>

/**
 * `debt` is an `Int` because `Money` starts at 0: with 500000 earned and 700000 paid it is
 * -200000, which `Money` would refuse.
 */
export const PayrollTotals = v.object({
  earned: Money,
  paid: Money,
  /** Earned less paid; negative when more was paid. */
  debt: Int,
})
export type PayrollTotals = v.InferOutput<typeof PayrollTotals>

/**
 * `days` accepts fractions such as 1.5, while the three counters must be whole and not negative.
 * `period` and `total` share one shape, so the compiler will not notice if they are swapped.
 */
export const PayrollMember = v.object({
  memberId: v.string(),
  name: v.string(),
  role: v.nullable(Role),
  rate: v.nullable(PayRate),
  days: Finite,
  reports: Count,
  works: Count,
  noPrice: Count,
  period: PayrollTotals,
  total: PayrollTotals,
})
export type PayrollMember = v.InferOutput<typeof PayrollMember>

/**
 * A plain object of entries rather than a schema, so that it can be spread into the three views
 * that cover a span of dates. Both keys must be present, with null where there is no bound.
 */
const Period = { from: v.nullable(v.string()), to: v.nullable(v.string()) }

export const PayrollView = v.object({
  currency: Currency,
  ...Period,
  members: v.array(PayrollMember),
  period: PayrollTotals,
  total: PayrollTotals,
  showMemberEarnings: v.optional(v.boolean()),
})
export type PayrollView = v.InferOutput<typeof PayrollView>

export const PayrollResponse = v.object({ payroll: PayrollView })
export type PayrollResponse = v.InferOutput<typeof PayrollResponse>

/**
 * One member in detail: the same member record as in `PayrollView`, with the reports and payouts
 * listed beside it.
 */
export const PayrollMemberView = v.object({
  currency: Currency,
  ...Period,
  member: PayrollMember,
  reports: v.array(PayrollReport),
  payouts: v.array(Payout),
})
export type PayrollMemberView = v.InferOutput<typeof PayrollMemberView>

export const PayrollMemberResponse = v.object({ payroll: PayrollMemberView })
export type PayrollMemberResponse = v.InferOutput<typeof PayrollMemberResponse>

/**
 * The member's counterpart of `PayrollItem`. It leaves out the price and percent and says through
 * `noPrice` whether a price was lacking; here that is a flag, not a count as in `PayrollReport`.
 */
export const EarningsItem = v.object({
  itemId: v.string(),
  name: v.string(),
  unit: v.string(),
  quantity: Finite,
  amount: v.nullable(Money),
  noPrice: v.boolean(),
})
export type EarningsItem = v.InferOutput<typeof EarningsItem>

export const EarningsReport = v.object({
  reportId: v.string(),
  projectId: v.string(),
  projectName: v.string(),
  date: v.string(),
  day: ReportDay,
  items: v.array(EarningsItem),
  amount: Money,
})
export type EarningsReport = v.InferOutput<typeof EarningsReport>

/**
 * A `Payout` without `memberId` and `createdAt`. The fields are listed by hand, so one added to
 * `Payout` does not reach members by itself.
 */
export const EarningsPayout = v.object({
  id: v.string(),
  amount: Money,
  paidOn: v.string(),
  method: PayoutMethod,
  note: v.nullable(v.string()),
})
export type EarningsPayout = v.InferOutput<typeof EarningsPayout>

/** A member's own earnings. */
export const MemberEarningsView = v.object({
  currency: Currency,
  ...Period,
  mode: v.nullable(PayMode),
  days: Finite,
  period: PayrollTotals,
  total: PayrollTotals,
  /** The member's reports still under review. */
  pending: Count,
  reports: v.array(EarningsReport),
  payouts: v.array(EarningsPayout),
})
export type MemberEarningsView = v.InferOutput<typeof MemberEarningsView>

/**
 * The envelope key is `earnings`, not `payroll` as in the responses above.
 */
export const MemberEarningsResponse = v.object({ earnings: MemberEarningsView })
export type MemberEarningsResponse = v.InferOutput<typeof MemberEarningsResponse>
