// The purchase list on screen: how much of it is bought, and its rows under their phases.

import { purchaseCount, purchaseRowState, purchasesSummary } from '@crew/domain/contract/purchases'
import type { Currency } from '@crew/domain/records/money'
import type { PurchaseGroup, PurchaseRow, PurchasesView } from '@crew/domain/records/purchases'
import { Pressable, StyleSheet, View } from 'react-native'
import { Card, SectionTitle } from '../../ui/card'
import { IconButton } from '../../ui/icon-button'
import { useReadOnly } from '../../ui/read-only'
import { Text } from '../../ui/text'
import { colors, radius, sheet, space, type } from '../../ui/theme'
import { TickBox } from '../../ui/tick-box'
import {
  boughtText,
  groupBoughtText,
  markText,
  partialText,
  rowMoneyText,
  spentText,
} from './texts'

export function Summary({ view }: { view: PurchasesView }) {
  const summary = purchasesSummary(view)
  const spent = spentText(summary, view.currency)
  const percent = summary.rows === 0 ? 0 : Math.round((summary.done / summary.rows) * 100)

  return (
    <Card style={styles.summary}>
      <Text style={type.title}>{boughtText(summary)}</Text>
      {spent && <Text style={type.soft}>{spent}</Text>}
      <View style={styles.bar}>
        <View style={[styles.fill, { width: `${percent}%` }]} />
      </View>
    </Card>
  )
}

interface GroupProps {
  group: PurchaseGroup
  currency: Currency
  onShare: (() => void) | undefined
  onToggle: (row: PurchaseRow) => void
}

export function Group({ group, currency, onShare, onToggle }: GroupProps) {
  const { title, rows } = group
  return (
    <View style={styles.group}>
      <SectionTitle
        right={
          onShare && <IconButton icon="send" label={`Отправить: ${title}`} onPress={onShare} />
        }
      >
        {title}
      </SectionTitle>
      <Text style={type.note}>{`Куплено ${groupBoughtText(group)}`}</Text>
      <View style={styles.rows}>
        {rows.map((row, index) => (
          <Item
            key={row.key}
            row={row}
            currency={currency}
            first={index === 0}
            onToggle={() => onToggle(row)}
          />
        ))}
      </View>
    </View>
  )
}

interface ItemProps {
  row: PurchaseRow
  currency: Currency
  first: boolean
  onToggle: () => void
}

const CHECKED = { todo: false, partial: 'mixed', done: true } as const

function Item({ row, currency, first, onToggle }: ItemProps) {
  const readOnly = useReadOnly()
  const { status } = purchaseRowState(row)
  const amount = purchaseCount(row.quantity, row.unit)
  const money = rowMoneyText(row, currency)
  const partial = partialText(row)
  const muted = status === 'done' && { color: colors.muted }

  return (
    <Pressable
      onPress={onToggle}
      disabled={readOnly}
      accessibilityRole="checkbox"
      accessibilityLabel={`${row.name}, ${amount}`}
      aria-checked={CHECKED[status]}
      aria-disabled={readOnly}
      style={({ pressed }) => [
        styles.item,
        !first && styles.divided,
        status === 'done' && { backgroundColor: colors.successTint },
        status === 'partial' && { backgroundColor: colors.warningTint },
        pressed && styles.held,
      ]}
    >
      <View style={readOnly && { opacity: 0.45 }}>
        <TickBox checked={CHECKED[status]} tone="ok" />
      </View>
      <View style={styles.body}>
        <Text style={[type.strong, muted]}>{row.name}</Text>
        <Text style={[styles.amount, muted]}>
          {amount}
          {money && <Text style={styles.money}>{` · ${money}`}</Text>}
        </Text>
        {partial && <Text style={[type.note, { color: colors.warning }]}>{partial}</Text>}
        {row.mark && (
          <Text style={[type.note, { color: colors.success }]}>{markText(row.mark)}</Text>
        )}
      </View>
    </Pressable>
  )
}

const styles = StyleSheet.create({
  summary: { gap: space.sm },
  bar: { height: 8, backgroundColor: colors.border, borderRadius: radius.pill, overflow: 'hidden' },
  fill: { height: '100%', backgroundColor: colors.success },
  group: { gap: space.xs },
  rows: { ...sheet, marginTop: space.xs, overflow: 'hidden' },
  item: { flexDirection: 'row', gap: space.md, padding: space.md },
  divided: { borderTopWidth: 1, borderTopColor: colors.border },
  held: { backgroundColor: colors.cardPressed },
  body: { flex: 1, minWidth: 0 },
  amount: { fontSize: 16, lineHeight: 22, color: colors.text },
  money: { color: colors.muted },
})
