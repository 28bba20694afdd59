// What the floor plan says: its places with their areas, and how the measured rooms compare.

import { type BtiAreaCheck, btiArea, btiCheckText } from '@crew/domain/contract/floor-plan'
import type { BtiPlace } from '@crew/domain/contract/floor-plan-places'
import { StyleSheet, View } from 'react-native'
import { Notice } from '../../ui/notice'
import { StatusLine } from '../../ui/status-line'
import { Text } from '../../ui/text'
import { colors, family, radius, space, type } from '../../ui/theme'
import { plural } from '../../ui/vocabulary/words'

interface TableProps {
  places: readonly BtiPlace[]
  /** The whole flat's, where the plan states it. */
  totalM2: number | null
}

/**
 * The total is passed in and never summed here, so its row is left out when it is null, while a
 * place without an area keeps its row with a dash. Title and number together make the key, which
 * keeps two places of the same title apart when their numbers differ.
 */
export function PlaceTable({ places, totalM2 }: TableProps) {
  return (
    <View style={styles.table}>
      {places.map(({ number, title, areaM2 }) => (
        <View key={`${title} ${number}`} style={styles.row}>
          <Text style={[type.body, styles.name]}>{title}</Text>
          <Text style={styles.area}>{areaM2 === null ? '—' : btiArea(areaM2)}</Text>
        </View>
      ))}
      {totalM2 !== null && (
        <View style={[styles.row, styles.total]}>
          <Text style={[type.strong, styles.name]}>Общая площадь</Text>
          <Text style={styles.area}>{btiArea(totalM2)}</Text>
        </View>
      )}
    </View>
  )
}

/** A warning for each room that differs, and one line for the rest. */
export function AreaChecks({ checks }: { checks: readonly BtiAreaCheck[] }) {
  // Without checks both groups are empty and nothing is drawn.
  const differing = checks.filter(({ off }) => off)
  const matching = checks.length - differing.length
  const rooms = plural(matching, 'комната', 'комнаты', 'комнат')
  // Used beside warnings; `rooms` serves the line that stands alone. Of 3 checks with 1 off, the
  // line is «Остальные 2 сходятся с планом»; of 2 checks with none off, it is «Все площади
  // сходятся с планом (2 комнаты)».
  const others = matching === 1 ? 'Остальная комната сходится' : `Остальные ${matching} сходятся`
  return (
    <>
      {differing.map((check) => (
        <Notice key={check.roomId} tone="warning" icon="alert" text={btiCheckText(check)} />
      ))}
      {matching > 0 && (
        <StatusLine
          icon="check"
          color={colors.success}
          text={
            differing.length > 0
              ? `${others} с планом`
              : `Все площади сходятся с планом (${matching} ${rooms})`
          }
        />
      )}
    </>
  )
}

/**
 * `name` may shrink, so a long title gives way while the area beside it keeps its width. In `area`
 * the font family follows the spread because it has to override that of `type.body`.
 */
const styles = StyleSheet.create({
  table: {
    gap: space.xs,
    padding: space.md,
    backgroundColor: colors.primaryTint,
    borderRadius: radius.md,
  },
  row: { flexDirection: 'row', justifyContent: 'space-between', gap: space.md },
  name: { flexShrink: 1 },
  total: {
    marginTop: space.xs,
    paddingTop: space.sm,
    borderTopWidth: 1,
    borderColor: colors.border,
  },
  area: { ...type.body, fontFamily: family.mono },
})
