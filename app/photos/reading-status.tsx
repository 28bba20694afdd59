// How far the AI is with a photo, on a wall or of a floor plan: a line of its state, and the reading
// that failed and can be asked for again.

import { errorMessage } from '@crew/data/errors'
import { useState } from 'react'
import { ActivityIndicator, StyleSheet, View } from 'react-native'
import { Button } from '../ui/button'
import { Icon, type IconName } from '../ui/icon'
import { Text } from '../ui/text'
import { colors, radius, space, type } from '../ui/theme'

interface StatusProps {
  /** None while the AI is at work. */
  icon?: IconName
  color?: string
  text: string
}

export function ReadingStatus({ icon, color = colors.muted, text }: StatusProps) {
  return (
    <View style={styles.row}>
      {icon ? (
        <Icon name={icon} size={18} color={color} />
      ) : (
        <ActivityIndicator size={18} color={colors.primary} />
      )}
      <Text style={[type.note, styles.text]}>{text}</Text>
    </View>
  )
}

interface FailedProps {
  text: string
  /** Asks the service to read the photo again. */
  onRetry: () => Promise<void>
}

export function FailedReading({ text, onRetry }: FailedProps) {
  const [busy, setBusy] = useState(false)
  const [error, setError] = useState<string | null>(null)

  async function retry() {
    setError(null)
    setBusy(true)
    try {
      await onRetry()
    } catch (failure) {
      setError(errorMessage(failure))
    }
    setBusy(false)
  }

  return (
    <View style={styles.failed}>
      <View style={styles.failure}>
        <Text style={[type.note, { color: colors.danger }]}>{text}</Text>
        {error && (
          <Text selectable accessibilityRole="alert" style={[type.label, { color: colors.danger }]}>
            {error}
          </Text>
        )}
      </View>
      <Button
        title="Повторить"
        variant="secondary"
        compact
        loading={busy}
        onPress={() => void retry()}
      />
    </View>
  )
}

const styles = StyleSheet.create({
  row: { flexDirection: 'row', gap: space.sm },
  text: { flex: 1 },
  // The button moves below where the text needs the row.
  failed: {
    flexDirection: 'row',
    flexWrap: 'wrap',
    alignItems: 'center',
    gap: space.sm,
    padding: space.md,
    backgroundColor: colors.dangerTint,
    borderWidth: 1,
    borderColor: colors.dangerLine,
    borderRadius: radius.md,
  },
  failure: { flexGrow: 1, flexShrink: 1, flexBasis: 150, gap: space.xs },
})
