// Above a cached view of the service: nothing while it is fresh, its age when there is no network,
// and what to do when it was never loaded. That there is no network tells the sync bar of the screen.
// Refreshing also works on an archived project.

import { StyleSheet, View } from 'react-native'
import { Button } from '../ui/button'
import { Icon } from '../ui/icon'
import { Notice } from '../ui/notice'
import { Text } from '../ui/text'
import { TextLink } from '../ui/text-link'
import { colors, radius, space, type } from '../ui/theme'

interface Props {
  /** A state of `useRefresh`. */
  net: string
  /** Whether an older answer is on screen. */
  cached: boolean
  /** While the first answer is on its way. */
  loading: string
  /** How old the answer on screen is. */
  stale: string
  /** Why nothing is there, and what the user can do. */
  missing: { title: string; text?: string | undefined }
  onRefresh: () => void
}

export function RefreshStrip({ net, cached, loading, stale, missing, onRefresh }: Props) {
  const failed = net === 'offline' || net === 'error'
  if (cached)
    return failed ? (
      <StaleStrip isWarning={net === 'error'} text={stale} onRefresh={onRefresh} />
    ) : null
  if (!failed) return <Text style={type.note}>{loading}</Text>

  return (
    <Notice tone="warning" icon="cloudOff" {...missing}>
      <Button
        title="Обновить"
        icon="refresh"
        variant="secondary"
        compact
        allowReadOnly
        onPress={onRefresh}
        style={styles.button}
      />
    </Notice>
  )
}

interface StaleProps {
  /** Something went wrong; without a network an old answer is only old. */
  isWarning: boolean
  text: string
  onRefresh: () => void
}

function StaleStrip({ isWarning, text, onRefresh }: StaleProps) {
  return (
    <View style={[styles.strip, isWarning && styles.warning]}>
      {isWarning && <Icon name="alert" size={20} color={colors.warning} />}
      <Text style={[type.note, styles.text, isWarning && { color: colors.text }]}>{text}</Text>
      <TextLink title="Обновить" onPress={onRefresh} />
    </View>
  )
}

const styles = StyleSheet.create({
  button: { alignSelf: 'flex-start', marginTop: space.xs },
  strip: { flexDirection: 'row', alignItems: 'center', gap: space.sm },
  warning: {
    paddingLeft: space.md,
    backgroundColor: colors.warningTint,
    borderWidth: 1,
    borderColor: colors.warningLine,
    borderRadius: radius.md,
  },
  text: { flex: 1, paddingVertical: space.sm },
})
