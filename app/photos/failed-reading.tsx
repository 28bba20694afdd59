// A photo that the AI could not read, on a wall or of a floor plan, and the way to ask it again.

import { StyleSheet, View } from 'react-native'
import { Button } from '../ui/button'
import { Text } from '../ui/text'
import { colors, radius, space, type } from '../ui/theme'
import { useAttempt } from '../ui/use-attempt'

interface Props {
  text: string
  /** Which photo, read aloud with the button. */
  about: string
  /** Asks the service to read the photo again. */
  onRetry: () => Promise<void>
}

export function FailedReading({ text, about, onRetry }: Props) {
  const { busy, error, attempt } = useAttempt<'retry'>()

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
        about={about}
        variant="secondary"
        compact
        loading={busy !== null}
        onPress={() => void attempt('retry', onRetry)}
      />
    </View>
  )
}

const styles = StyleSheet.create({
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
