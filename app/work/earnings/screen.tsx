// A master's earnings month by month, over all projects of the brigade: what the confirmed reports
// brought, what was paid, and what is owed.

import { useAuth } from '@crew/data/react/auth'
import { monthOf, monthTitle, shiftMonth } from '@crew/domain/contract/months'
import { capitalize } from '@crew/domain/language/words'
import { useState } from 'react'
import { StyleSheet, View } from 'react-native'
import { EmptyState } from '../../ui/empty-state'
import { IconButton } from '../../ui/icon-button'
import { Screen } from '../../ui/screen'
import { Text } from '../../ui/text'
import { type } from '../../ui/theme'
import { RefreshStrip } from '../refresh-strip'
import { Earnings } from './figures'
import { NEEDS_NETWORK_TEXT, updatedText } from './texts'
import { useEarnings } from './use-earnings'

export function EarningsScreen() {
  const { brigade } = useAuth()
  const [month, setMonth] = useState(() => monthOf())
  const { shown, cache, net, error, refresh } = useEarnings(month)

  if (!shown) {
    return (
      <Screen title="Заработок" back="/projects">
        <EmptyState
          title="Заработок не показывается"
          text="Бригадир не включил показ заработка в приложении."
        />
      </Screen>
    )
  }

  const age = cache ? updatedText(cache.fetchedAt) : ''
  return (
    <Screen title="Заработок" subtitle={brigade?.name} back="/projects">
      <MonthPicker month={month} max={monthOf()} onChange={setMonth} />
      <RefreshStrip
        net={net}
        cached={cache !== null}
        loading="Считаем заработок…"
        stale={net === 'error' ? `${error ?? ''}\n${age}` : capitalize(age)}
        missing={{
          title: NEEDS_NETWORK_TEXT,
          text: net === 'error' && error ? error : undefined,
        }}
        onRefresh={refresh}
      />
      {cache && <Earnings view={cache.earnings} month={month} />}
    </Screen>
  )
}

interface MonthPickerProps {
  month: string
  /** The latest month that can be chosen. */
  max: string
  onChange: (month: string) => void
}

function MonthPicker({ month, max, onChange }: MonthPickerProps) {
  return (
    <View style={styles.months}>
      <IconButton
        icon="back"
        label="Предыдущий месяц"
        onPress={() => onChange(shiftMonth(month, -1))}
      />
      <Text accessibilityLiveRegion="polite" style={[type.title, styles.month]}>
        {monthTitle(month)}
      </Text>
      <IconButton
        icon="chevron"
        label="Следующий месяц"
        disabled={month >= max}
        onPress={() => onChange(shiftMonth(month, 1))}
      />
    </View>
  )
}

const styles = StyleSheet.create({
  months: { flexDirection: 'row', alignItems: 'center', marginVertical: -8 },
  month: { flex: 1, textAlign: 'center' },
})
