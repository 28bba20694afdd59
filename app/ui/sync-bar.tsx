// One line that tells how the brigade's data stands with the service; a press opens the details.

import { useSyncStatus } from '@crew/data/react/sync'
import { describeStatus, type StatusLine } from '@crew/data/sync/status'
import { useState } from 'react'
import { Pressable, StyleSheet } from 'react-native'
import { Icon, type IconName } from './icon'
import { SyncDetails } from './sync-details'
import { Text } from './text'
import { colors, space, type } from './theme'

interface Look {
  soft: string
  ink: string
  icon: IconName
}

const LOOKS: Record<StatusLine['tone'], Look> = {
  ok: { soft: colors.successSoft, ink: colors.success, icon: 'check' },
  pending: { soft: colors.warningSoft, ink: colors.warning, icon: 'upload' },
  offline: { soft: colors.offlineSoft, ink: colors.offline, icon: 'cloudOff' },
  error: { soft: colors.dangerSoft, ink: colors.danger, icon: 'alert' },
}

export function SyncStatusBar() {
  const status = useSyncStatus()
  const [open, setOpen] = useState(false)
  if (!status) return null

  const { tone, text, detail } = describeStatus(status)
  const { soft, ink, icon } = LOOKS[tone]
  // Always one line: whatever happens to the sync, nothing moves under the finger.
  const line = [text, detail].filter(Boolean).join(' · ')
  return (
    <>
      <Pressable
        onPress={() => setOpen(true)}
        accessibilityRole="button"
        accessibilityLabel={`Синхронизация: ${line}`}
        style={({ pressed }) => [
          styles.bar,
          { backgroundColor: soft },
          pressed && { opacity: 0.7 },
        ]}
      >
        <Icon name={icon} size={16} color={ink} strokeWidth={2.5} />
        <Text numberOfLines={1} style={[type.label, styles.text, { color: ink }]}>
          {line}
        </Text>
      </Pressable>
      <SyncDetails status={status} ink={ink} visible={open} onClose={() => setOpen(false)} />
    </>
  )
}

const styles = StyleSheet.create({
  bar: {
    flexDirection: 'row',
    alignItems: 'center',
    gap: space.sm,
    minHeight: 34,
    paddingHorizontal: space.lg,
    paddingVertical: 6,
  },
  text: { flex: 1 },
})
