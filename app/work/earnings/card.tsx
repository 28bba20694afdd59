// This month's earnings on the project screen; opens the whole account. Nothing for those who are not
// shown their earnings.

import { monthOf } from '@crew/domain/contract/months'
import { formatMoney } from '@crew/domain/estimate/money'
import type { MemberEarningsView } from '@crew/domain/records/payroll'
import { useRouter } from 'expo-router'
import { Pressable, StyleSheet, View } from 'react-native'
import { Icon } from '../../ui/icon'
import { IconTile } from '../../ui/icon-tile'
import { Text } from '../../ui/text'
import { colors, family, sheet, space, type } from '../../ui/theme'
import { debtLine, earningsTitle, NEEDS_NETWORK_TEXT, NO_RATE_TEXT, updatedText } from './texts'
import { useEarnings } from './use-earnings'

export function EarningsCard() {
  const router = useRouter()
  const month = monthOf()
  const { shown, cache, net } = useEarnings(month)
  if (!shown) return null

  const failed = net === 'offline' || net === 'error'
  return (
    <Pressable
      onPress={() => router.navigate('/earnings')}
      accessibilityRole="button"
      accessibilityLabel={earningsTitle(month)}
      style={({ pressed }) => [styles.card, pressed && styles.held]}
    >
      <IconTile icon="wallet" tone="ok" />
      <View style={styles.body}>
        <View style={styles.head}>
          <Text style={type.label}>{earningsTitle(month)}</Text>
          {cache && <Earned view={cache.earnings} />}
        </View>
        {cache ? (
          <Debt view={cache.earnings} />
        ) : (
          <Text style={type.note}>{failed ? NEEDS_NETWORK_TEXT : 'Считаем…'}</Text>
        )}
        {cache && failed && <Text style={type.note}>{updatedText(cache.fetchedAt)}</Text>}
      </View>
      <Icon name="chevron" color={colors.success} />
    </Pressable>
  )
}

interface FiguresProps {
  view: MemberEarningsView
}

function Earned({ view: { mode, currency, period } }: FiguresProps) {
  if (mode === null) return null
  return <Text style={styles.earned}>{formatMoney(period.earned, currency)}</Text>
}

function Debt({ view: { mode, currency, total } }: FiguresProps) {
  if (mode === null) return <Text style={styles.noRate}>{NO_RATE_TEXT}</Text>
  return <Text style={type.note}>{debtLine(total.debt, currency)}</Text>
}

const styles = StyleSheet.create({
  card: {
    ...sheet,
    flexDirection: 'row',
    alignItems: 'center',
    gap: space.md,
    paddingHorizontal: space.lg,
    paddingVertical: space.sm,
    backgroundColor: colors.successTint,
    borderColor: colors.successLine,
  },
  held: { backgroundColor: colors.successSoft },
  // As high with its figures as without, so that the first answer moves nothing below.
  body: { flex: 1, minHeight: 44 },
  head: {
    flexDirection: 'row',
    flexWrap: 'wrap',
    alignItems: 'center',
    justifyContent: 'space-between',
    columnGap: space.sm,
  },
  earned: { fontFamily: family.mono, fontSize: 17, lineHeight: 24, color: colors.text },
  noRate: { ...type.note, color: colors.warning },
})
