// What stands at the end of an element's row: whether it waits for a check, and its open questions.

import type { WallElement } from '@crew/domain/records/room'
import { needsCheck } from '@crew/domain/room/kinds'
import { StyleSheet, View } from 'react-native'
import { Badge, CompletenessBadge } from '../../ui/badge'
import { space } from '../../ui/theme'

export function ElementMark({ element, errors }: { element: WallElement; errors: number }) {
  if (!needsCheck(element)) return <CompletenessBadge errors={errors} />
  return (
    <View style={styles.row}>
      <Badge text="проверьте" tone="warning" />
      {errors > 0 && <CompletenessBadge errors={errors} />}
    </View>
  )
}

const styles = StyleSheet.create({
  row: { flexDirection: 'row', alignItems: 'center', gap: space.sm },
})
