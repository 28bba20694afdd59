/*
 * Follows a master's earnings from reports to the amounts that the master is shown, and checks who
 * is refused them. Each test has a fresh team in a brigade that shows earnings. Reports arrive by
 * push, while confirmations, payouts and rates are set through development calls. The first test
 * changes the rate step by step over the same reports, so its expectations depend on their order.
 */
import type { MemberEarningsResponse } from '@crew/domain/records/payroll'
import { afterEach, beforeEach, describe, expect, it } from 'vitest'
import { item, project, report, room } from '../testing/changes.ts'
import { startTeam, type Team } from '../testing/test-service.ts'

const now = () => Date.UTC(2027, 0, 20)
const flat = project()
const kitchen = room(flat.id)

let team: Team
beforeEach(async () => {
  // A brigade made through the API hides earnings at first, so the setting has to be turned on for
  // the first test.
  team = await startTeam({ now }, { showMemberEarnings: true })
})
afterEach(() => team.service.close())

describe("a master's earnings", () => {
  const earnings = async (who = team.master) =>
    who.call<MemberEarningsResponse>('GET', `${team.home}/payroll/me?from=2027-01-01&to=2027-01-31`)

  it('follow from confirmed reports, the rate and the payouts', async () => {
    const { phone, id } = team.master.user
    const plaster = item({ lineId: `${kitchen.id}:plaster`, quantity: 10 })
    // A full day with two items, a half day and another day that is never confirmed.
    const days = [
      report(flat.id, id, { items: [plaster, item()] }),
      report(flat.id, id, { date: '2027-01-02', day: 'half' }),
      report(flat.id, id, { date: '2027-01-03' }),
    ]
    // The foreman's report is there to be left out: it must not raise the master's pending count.
    await team.push(team.foreman, flat, kitchen, report(flat.id, team.foreman.user.id))
    await team.push(team.master, ...days)
    // Only the first two are confirmed. The third remains submitted and makes up the one pending
    // report.
    for (const { id: reportId } of days.slice(0, 2)) {
      await team.service.dev('POST', '/review', { reportId, status: 'confirmed' })
    }
    const payout = { phone, amount: 100_000, paidOn: '2027-01-05', method: 'cash' }
    await team.service.dev('POST', '/payout', payout)
    // One and a half days at the usual 300,000 make 450,000, and 100,000 paid leaves a debt of
    // 350,000. The later report comes first.
    expect((await earnings()).body.earnings).toMatchObject({
      mode: 'daily',
      days: 1.5,
      pending: 1,
      period: { earned: 450_000, paid: 100_000, debt: 350_000 },
      reports: [{ date: '2027-01-02' }, { date: '2027-01-01', projectName: 'Садовая 12' }],
      payouts: [{ amount: 100_000, note: null }],
    })

    await team.service.dev('POST', '/pay', { phone, rate: { mode: 'percent', value: 10 } })
    const byPiece = (await earnings()).body.earnings
    // The second report in the list is that of 1 January. Its 10 m² of plaster at 50,000 cost
    // 500,000, of which 10 percent is 50,000. The other item belongs to no priced line.
    expect(byPiece.reports[1]!.items).toMatchObject([{ amount: 50_000 }, { noPrice: true }])

    // Null means that no rate applies. It must not fall back to the usual daily one.
    await team.service.dev('POST', '/pay', { phone, rate: null })
    expect((await earnings()).body.earnings).toMatchObject({ mode: null, period: { earned: 0 } })
  })

  it('are hidden from a foreman and by a foreman', async () => {
    const hidden = {
      status: 403,
      body: { error: 'earnings_hidden', message: 'Бригадир скрыл заработок.' },
    }
    // The brigade still shows earnings at this point, so the refusal rests on the role alone.
    expect(await earnings(team.foreman)).toEqual(hidden)
    const { phone } = team.master.user
    await team.service.dev('POST', '/members', {
      brigadeId: team.brigadeId,
      phone,
      showMemberEarnings: false,
    })
    // The same master is refused as soon as the brigade's setting is off, with the very answer
    // that the foreman got.
    expect(await earnings()).toEqual(hidden)
  })
})
