// What a master has earned, as far as the foreman lets them see it.

import { memberEarnings, memberPay } from '@crew/domain/contract/reports/payroll'
import type { MemberEarningsResponse, PayRate, PayrollQuery } from '@crew/domain/records/payroll'
import type { BrigadeCall } from '../http/callers.ts'
import { Refusal } from '../http/refusal.ts'
import { liveRecordsOf } from '../store/records.ts'
import type { Store } from '../store/store.ts'
import { linePrice } from './estimate.ts'

/** Minor units for a full day. */
const USUAL_RATE: PayRate = { mode: 'daily', value: 300_000 }

export function myEarnings({
  context,
  user,
  brigade,
  member,
  query,
}: BrigadeCall & { query: PayrollQuery }): MemberEarningsResponse {
  // Both cases give the same refusal, so a foreman gets it even when the brigade shows earnings.
  if (member.role === 'foreman' || !brigade.showMemberEarnings) {
    throw new Refusal(403, 'earnings_hidden', 'Бригадир скрыл заработок.')
  }

  const { store } = context
  // These are the live reports of the whole brigade, each with its review beside the data. The
  // pending count below therefore has to compare the memberId itself.
  const reports = liveRecordsOf(store, brigade.id, 'report').map(({ change, review }) => ({
    ...change,
    review,
  }))
  const payouts = store.find('payout', 'userId', user.id)
  // Undefined and null differ here: a user whose rate was never set gets the usual one, while null
  // stands for no rate and is passed on. The operator ?? would merge the two.
  const rate = user.rate === undefined ? USUAL_RATE : user.rate
  const period = { from: query.from ?? null, to: query.to ?? null }
  // A line with price 0, such as the screed, gets null from linePrice and so counts as having no
  // price, not as free work.
  const prices = { rate, priceOf: linePrice, percentOf: () => null }

  return {
    earnings: memberEarnings({
      memberId: user.id,
      pay: memberPay(user.id, reports, payouts, prices, period),
      period,
      rate,
      currency: brigade.currency,
      pending: reports.filter(
        ({ data, review }) => data.memberId === user.id && review.status === 'submitted',
      ).length,
      projectName: (id) => projectName(store, id),
      payouts,
    }),
  }
}

/** Also of a deleted project: what was earned there stays. */
function projectName(store: Store, id: string): string {
  // The id is looked up among records of every kind. An unknown id or one of another entity gives
  // an empty name instead of an error.
  const change = store.get('record', id)?.change
  return change?.entity === 'project' ? change.data.name : ''
}
