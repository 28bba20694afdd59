import { monthOf, shiftMonth } from '@crew/domain/contract/months'
import type { MyBrigade } from '@crew/domain/records/account'
import type { MemberEarningsView } from '@crew/domain/records/payroll'
import { act, screen, waitFor } from '@testing-library/react'
import { describe, expect, it } from 'vitest'
import { BRIGADE, database, show, startApp } from '../../testing/app'
import { press } from '../../testing/hands'
import { reportData } from '../../testing/reports'
import { openRoute, visits } from '../../testing/router'
import { earningsKey, readEarnings, writeEarnings } from './cache'
import { EarningsCard } from './card'
import { EarningsScreen } from './screen'
import { debtLine, pendingText, updatedText } from './texts'

const MASTER: MyBrigade = { ...BRIGADE, role: 'master', showMemberEarnings: true }
const EARNINGS = '/payroll/me'

const view: MemberEarningsView = {
  currency: 'KGS',
  from: null,
  to: null,
  mode: 'percent',
  days: 1.5,
  period: { earned: 625_000, paid: 200_000, debt: 425_000 },
  total: { earned: 625_000, paid: 725_050, debt: -100_050 },
  pending: 3,
  reports: [
    {
      reportId: 'r1',
      projectId: 'p1',
      projectName: 'Садовая 12',
      date: '2026-03-05',
      day: 'half',
      amount: 625_000,
      items: [
        {
          itemId: 'a',
          name: 'Штукатурка',
          unit: 'м²',
          quantity: 12.5,
          amount: 625_000,
          noPrice: false,
        },
        { itemId: 'b', name: 'Стяжка', unit: 'м²', quantity: 4, amount: 0, noPrice: true },
      ],
    },
  ],
  payouts: [
    { id: 'o1', amount: 200_000, paidOn: '2026-03-07', method: 'cash', note: 'аванс на дорогу' },
  ],
}

/** Texts on screen, with plain spaces for no-break ones. */
const shown = () => (document.body.textContent ?? '').replace(/\u00a0/g, ' ')

describe('earnings texts', () => {
  it.each([
    [0, 'Долга нет'],
    [150_050, 'Вам должны: 1 500,50 сом'],
    [-100_000, 'Аванс: 1 000 сом'],
  ])('a debt of %i', (debt, text) => {
    expect(debtLine(debt, 'KGS').replace(/\u00a0/g, ' ')).toBe(text)
  })

  it('counts reports under review', () => {
    expect(pendingText(0)).toBeNull()
    expect(pendingText(21)).toMatch(/^На проверке: 21 отчёт — /)
  })

  it('tells the local time of a copy, and nothing for a damaged one', () => {
    expect(updatedText(new Date(2026, 4, 3, 9, 5).toISOString())).toBe('обновлено 3 мая, 09:05')
    expect(updatedText('вчера')).toBe('')
  })
})

describe("a master's earnings", () => {
  it('show the sums, then the reports and payouts behind them', async () => {
    await startApp({ brigades: [MASTER], answers: { [EARNINGS]: () => ({ earnings: view }) } })
    show(<EarningsScreen />)
    await screen.findByText('По дням')

    for (const text of [
      'Заработано6 250 сом1,5 дня по подтверждённым отчётам',
      'Выплачено2 000 сомАванс: 1 000,50 сомза всё время',
      'На проверке: 3 отчёта',
      '5 мартаСадовая 126 250 сомПолдня',
      'Штукатурка12,5 м²6 250 сом',
      'Стяжка4 м²без суммы — нет цены в смете',
      '7 марта · наличные2 000 сом«аванс на дорогу»',
    ])
      expect(shown()).toContain(text)
  })

  it('show no sum of work without a rate, and no pay of single works for a daily one', async () => {
    let mode: MemberEarningsView['mode'] = null
    const items = view.reports[0]!.items.map((item) => ({ ...item, amount: null, noPrice: false }))
    const reports = [{ ...view.reports[0]!, items }]
    const answer = () => ({ earnings: { ...view, mode, reports } })
    await startApp({ brigades: [MASTER], answers: { [EARNINGS]: answer } })
    const { unmount } = show(<EarningsScreen />)
    await screen.findByText('Бригадир ещё не задал вам ставку')
    expect(shown()).not.toContain('Заработано')
    expect(shown()).not.toContain('6 250')

    unmount()
    mode = 'daily'
    show(<EarningsScreen />)
    await waitFor(() => expect(shown()).toContain('Полдня — 6 250 сомШтукатурка12,5 м²Стяжка'))
  })

  it('go back month by month, never past this one', async () => {
    await startApp({ brigades: [MASTER], answers: { [EARNINGS]: () => ({ earnings: view }) } })
    show(<EarningsScreen />)
    const next = () => screen.getByRole('button', { name: 'Следующий месяц' })
    expect(next().getAttribute('aria-disabled')).toBe('true')

    press('Предыдущий месяц')
    expect(next().getAttribute('aria-disabled')).toBeNull()
    const earlier = shiftMonth(monthOf(), -1)
    await waitFor(() => expect(readEarnings(database(), earlier)?.earnings).toEqual(view))
  })

  it('stay on screen without a network, with their age', async () => {
    const { device, requests } = await startApp({ brigades: [MASTER] })
    device.network.set(false)
    const { unmount } = show(<EarningsScreen />)
    expect(shown()).toContain('Нужна сеть, чтобы посчитать заработок')

    unmount()
    writeEarnings(database(), monthOf(), { earnings: view })
    show(<EarningsScreen />)
    expect(shown()).toContain('Обновлено')
    expect(shown()).toContain('6 250 сом')
    expect(requests.filter((request) => request.endsWith(EARNINGS))).toEqual([])
  })

  it('vanish from screen and phone as soon as the service hides them', async () => {
    const hidden = { status: 403, error: 'earnings_hidden', message: 'Бригадир скрыл заработок.' }
    const { requests } = await startApp({
      brigades: [MASTER],
      answers: { [EARNINGS]: () => hidden },
    })
    writeEarnings(database(), '2026-01', { earnings: view })
    writeEarnings(database(), monthOf(), { earnings: view })
    show(<EarningsScreen />)

    await screen.findByText('Заработок не показывается')
    expect(database().metaEntries(earningsKey(''))).toEqual([])
    await waitFor(() => expect(requests).toContain('GET /me'))
  })

  it('are never kept for a foreman, nor while the brigade hides them', async () => {
    const { requests } = await startApp({ brigades: [{ ...MASTER, showMemberEarnings: false }] })
    writeEarnings(database(), '2026-01', { earnings: view })
    const { container } = show(<EarningsCard />)
    expect(container.textContent).toBe('')
    await waitFor(() => expect(database().metaEntries(earningsKey(''))).toEqual([]))

    // A late answer, asked for while they were shown.
    act(() => writeEarnings(database(), monthOf(), { earnings: view }))
    await waitFor(() => expect(database().metaEntries(earningsKey(''))).toEqual([]))
    expect(requests.filter((request) => request.endsWith(EARNINGS))).toEqual([])
  })
})

it('the card on the project opens the whole account', async () => {
  await startApp({ brigades: [MASTER], answers: { [EARNINGS]: () => ({ earnings: view }) } })
  openRoute()
  show(<EarningsCard />)
  expect(shown()).toContain('Считаем…')
  await waitFor(() => expect(shown()).toContain('6 250 сомАванс: 1 000,50 сом'))
  press(/^Заработок за /)
  expect(visits).toEqual(['push /earnings'])
})

it('the card follows a report that is confirmed while it shows', async () => {
  let earned = 0
  const answer = () => ({ earnings: { ...view, period: { ...view.period, earned } } })
  await startApp({ brigades: [MASTER], answers: { [EARNINGS]: answer } })
  show(<EarningsCard />)
  await waitFor(() => expect(shown()).toContain('0 сом'))

  earned = 300_000
  const stored = { id: 'r', updatedAt: '2026-03-02T18:00:00.000Z', deleted: false, revision: 1 }
  const data = reportData()
  const review = { status: 'confirmed' as const, comment: null, reviewedAt: null, reviewedBy: null }
  database().applyServerChanges([{ entity: 'report', ...stored, data, review }])
  await waitFor(() => expect(shown()).toContain('3 000 сом'))
})
