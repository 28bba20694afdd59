// Who the project is for, with a number to call.

import type { ProjectData } from '@crew/domain/records/sync'
import { Pressable, StyleSheet } from 'react-native'
import { openLink } from '../platform/links'
import { Card } from '../ui/card'
import { Text } from '../ui/text'
import { colors, family, space, type } from '../ui/theme'

type Props = Pick<ProjectData, 'clientName' | 'clientPhone'>

export function ClientCard({ clientName, clientPhone }: Props) {
  if (!clientName && !clientPhone) return null

  return (
    <Card style={styles.card}>
      <Text style={type.label}>Клиент</Text>
      {clientName && <Text style={type.strong}>{clientName}</Text>}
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

const styles = StyleSheet.create({
  card: { gap: space.xs },
  phone: {
    minHeight: 48,
    marginBottom: -space.sm,
    justifyContent: 'center',
    alignSelf: 'flex-start',
  },
  number: { ...type.strong, fontWeight: undefined, fontFamily: family.mono, color: colors.primary },
})
