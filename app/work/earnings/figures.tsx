// A month's earnings as the service counted them: the sums first, then the reports and payouts that
// explain them. Without a pay rate no sum of work is shown; payouts always are.

import { monthName } from '@crew/domain/contract/months'
import { PAYOUT_METHOD_LABELS } from '@crew/domain/contract/reports/payroll'
import { formatMoney } from '@crew/domain/estimate/money'
import { formatDays } from '@crew/domain/estimate/timeline-texts'
import type { Currency } from '@crew/domain/records/money'
import type {
  EarningsItem,
  EarningsPayout,
  EarningsReport,
  MemberEarningsView,
} from '@crew/domain/records/payroll'
import { StyleSheet, View } from 'react-native'
import { Card, SectionTitle } from '../../ui/card'
import { Notice } from '../../ui/notice'
import { StatusLine } from '../../ui/status-line'
import { Text } from '../../ui/text'
import { colors, family, font, radius, space, type ToneName, tones, type } from '../../ui/theme'
import { lowerFirst } from '../../ui/vocabulary/words'
import {
  dayPayText,
  dayTitle,
  debtLine,
  earningsDate,
  itemAmountText,
  itemPayText,
  NO_RATE_TEXT,
  pendingText,
} from './texts'

interface Props {
  view: MemberEarningsView
  month: string
}

export function Earnings({ view, month }: Props) {
  const { currency, mode, reports, payouts } = view
  const pending = pendingText(view.pending)

  return (
    <>
      {mode === null && (
        <Notice
          tone="warning"
          icon="alert"
          title={NO_RATE_TEXT}
          text="Пока ставки нет, заработок не считается. Работы и выплаты — ниже."
        />
      )}
      <Summary view={view} />
      {pending && <StatusLine icon="clock" text={pending} />}

      <SectionTitle>По дням</SectionTitle>
      {reports.length === 0 && (
        <Text style={type.note}>{`Подтверждённых отчётов за ${monthName(month)} нет.`}</Text>
      )}
      {reports.map((report) => (
        <ReportPay key={report.reportId} report={report} currency={currency} mode={mode} />
      ))}

      <SectionTitle>Выплаты</SectionTitle>
      {payouts.length === 0 && (
        <Text style={type.note}>{`Выплат за ${monthName(month)} не было.`}</Text>
      )}
      {payouts.map((payout) => (
        <PayoutRow key={payout.id} payout={payout} currency={currency} />
      ))}
    </>
  )
}

function Summary({ view }: { view: MemberEarningsView }) {
  const { currency, mode, days, period, total } = view
  const debt = tones[debtTone(total.debt)]

  return (
    <Card>
      {mode !== null && (
        <View>
          <Text style={type.label}>Заработано</Text>
          <Text style={styles.earned}>{formatMoney(period.earned, currency)}</Text>
          {days !== 0 && (
            <Text style={type.note}>{`${formatDays(days)} по подтверждённым отчётам`}</Text>
          )}
        </View>
      )}
      <View style={[styles.line, mode !== null && styles.divided]}>
        <Text style={[type.body, styles.fill]}>Выплачено</Text>
        <Text style={styles.money}>{formatMoney(period.paid, currency)}</Text>
      </View>
      <View style={[styles.debt, { backgroundColor: debt.tint, borderColor: debt.line }]}>
        <Text style={[type.strong, { color: debt.ink }]}>{debtLine(total.debt, currency)}</Text>
        <Text style={type.note}>за всё время</Text>
      </View>
    </Card>
  )
}

function debtTone(debt: number): ToneName {
  if (debt === 0) return 'neutral'
  return debt > 0 ? 'ok' : 'info'
}

interface ReportPayProps {
  report: EarningsReport
  currency: Currency
  mode: MemberEarningsView['mode']
}

function ReportPay({ report, currency, mode }: ReportPayProps) {
  const { date, day, projectName, amount, items } = report
  return (
    <Card style={styles.report}>
      <View style={styles.line}>
        <View style={styles.fill}>
          <Text style={type.strong}>{earningsDate(date)}</Text>
          <Text style={type.note} numberOfLines={2}>
            {projectName}
          </Text>
        </View>
        {mode !== null && <Text style={styles.money}>{formatMoney(amount, currency)}</Text>}
      </View>
      {mode === 'daily' ? (
        <Text style={styles.dayPay}>{dayPayText(day, amount, currency)}</Text>
      ) : (
        <Text style={type.note}>{dayTitle(day)}</Text>
      )}
      {items.map((item) => (
        <ItemPay key={item.itemId} item={item} currency={currency} rated={mode !== null} />
      ))}
    </Card>
  )
}

interface ItemPayProps {
  item: EarningsItem
  currency: Currency
  rated: boolean
}

function ItemPay({ item, currency, rated }: ItemPayProps) {
  const pay = rated ? itemPayText(item, currency) : null
  return (
    <View style={[styles.line, styles.divided]}>
      <View style={styles.fill}>
        <Text style={styles.work}>{item.name}</Text>
        <Text style={type.note}>{itemAmountText(item)}</Text>
        {pay && item.noPrice && <Text style={styles.noPrice}>{pay}</Text>}
      </View>
      {pay && !item.noPrice && <Text style={styles.itemMoney}>{pay}</Text>}
    </View>
  )
}

function PayoutRow({ payout, currency }: { payout: EarningsPayout; currency: Currency }) {
  const { paidOn, method, amount, note } = payout
  const how = lowerFirst(PAYOUT_METHOD_LABELS[method])
  return (
    <Card style={styles.payout}>
      <View style={styles.line}>
        <Text style={[type.body, styles.fill]}>{`${earningsDate(paidOn)} · ${how}`}</Text>
        <Text style={styles.money}>{formatMoney(amount, currency)}</Text>
      </View>
      {note && <Text style={type.note}>{`«${note}»`}</Text>}
    </Card>
  )
}

const money = { fontFamily: family.mono, color: colors.text }

const styles = StyleSheet.create({
  fill: { flex: 1, minWidth: 0 },
  earned: { ...money, fontSize: font.big, lineHeight: 38 },
  money: { ...money, fontSize: font.body, lineHeight: 23 },
  itemMoney: { ...money, fontSize: 15, lineHeight: 22 },
  line: { flexDirection: 'row', alignItems: 'flex-start', gap: space.md },
  divided: { paddingTop: space.sm, borderTopWidth: 1, borderTopColor: colors.border },
  debt: { padding: space.md, borderWidth: 1, borderRadius: radius.md },
  report: { gap: space.sm },
  dayPay: { ...type.label, color: colors.success },
  work: { fontSize: 16, lineHeight: 22, color: colors.text },
  noPrice: { ...type.note, color: colors.warning },
  payout: { gap: space.xs, paddingVertical: space.md },
})
