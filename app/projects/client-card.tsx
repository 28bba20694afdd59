// Who the project is for, with a number to call.

import type { ProjectData } from '@crew/domain/records/sync'
import { Pressable, StyleSheet } from 'react-native'
import { openLink } from '../platform/links'
import { Card } from '../ui/card'
import { Text } from '../ui/text'
import { colors, family, space, type } from '../ui/theme'

type Props = Pick<ProjectData, 'clientName' | 'clientPhone'>

export function ClientCard({ clientName, clientPhone }: Props) {
  // One of the two is enough for a card. With only a number, the label stands without a name
  // beside it.
  if (!clientName && !clientPhone) return null

  // A call that can't be opened is passed over in silence: the number stays on the screen, to be
  // read and dialled by hand.
  return (
    <Card style={styles.card}>
      <Text style={styles.client}>
        <Text style={type.label}>Клиент </Text>
        {clientName}
      </Text>
      {clientPhone && (
        <Pressable
          accessibilityRole="link"
          accessibilityLabel={`Позвонить: ${clientPhone}`}
          onPress={() => void openLink(`tel:${clientPhone}`).catch(() => {})}
          style={({ pressed }) => [styles.phone, pressed && { opacity: 0.6 }]}
        >
          <Text style={styles.number}>{clientPhone}</Text>
        </Pressable>
      )}
    </Card>
  )
}

/**
 * The card gives up its own vertical padding because the number is already 48 high, to be easy to
 * press. `columnGap` overrides `gap` between name and number only; when a long name makes them
 * wrap, the lines follow without a gap.
 */
const styles = StyleSheet.create({
  card: {
    flexDirection: 'row',
    flexWrap: 'wrap',
    alignItems: 'center',
    alignContent: 'center',
    gap: 0,
    columnGap: space.md,
    minHeight: 48,
    paddingVertical: 0,
  },
  client: { ...type.strong, flexGrow: 1, flexShrink: 1, paddingVertical: space.xs },
  phone: { minHeight: 48, justifyContent: 'center' },
  number: { fontSize: 16, lineHeight: 21, fontFamily: family.mono, color: colors.primary },
})
