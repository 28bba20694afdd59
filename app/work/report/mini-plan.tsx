// A small plan of a room on which the crew marks walls, by touching them or their chips below.
// A wall marked now outshines one that was done before.

import { planDrawing } from '@crew/domain/drawing/plan'
import type { Shape } from '@crew/domain/drawing/shapes'
import type { RoomAnalysis } from '@crew/domain/room/analysis'
import { useMemo } from 'react'
import { Pressable, StyleSheet, View } from 'react-native'
import { DrawingView } from '../../drawing/drawing-view'
import type { Paint } from '../../drawing/paint'
import { Icon } from '../../ui/icon'
import { Text } from '../../ui/text'
import { colors, radius, space, type } from '../../ui/theme'

const WALL_MARK = { selected: colors.primary, done: '#16a34a' }

const MAX_HEIGHT = 210

/** The look of a marked wall and its number; every other shape keeps its own. */
export function wallMarkPaint(
  { kind, role, refId }: Shape,
  selected: ReadonlySet<string>,
  done: ReadonlySet<string>,
): Paint | undefined {
  if (!refId) return undefined
  const color = selected.has(refId)
    ? WALL_MARK.selected
    : done.has(refId)
      ? WALL_MARK.done
      : undefined
  if (!color) return undefined

  if (role === 'wall' || (kind === 'circle' && role === 'label')) {
    return { fill: color, stroke: color, strokeWidth: 1 }
  }
  if (kind === 'text' && role === 'label') {
    return { fill: '#ffffff', stroke: 'none', strokeWidth: 0, noHalo: true }
  }
  return undefined
}

interface Props {
  analysis: RoomAnalysis
  /** Ids of the walls marked today. */
  selected: readonly string[]
  /** Ids of the walls done before. */
  done: ReadonlySet<string>
  onToggle: (wallId: string) => void
}

export function MiniPlan({ analysis, selected, done, onToggle }: Props) {
  const { room, solved } = analysis
  const drawing = useMemo(() => planDrawing(room, solved), [room, solved])
  const marked = useMemo(() => new Set(selected), [selected])
  const wallIds = useMemo(() => new Set(room.walls.map(({ id }) => id)), [room])
  const paint = useMemo(() => (shape: Shape) => wallMarkPaint(shape, marked, done), [marked, done])

  return (
    <View style={styles.frame}>
      <View style={styles.plan}>
        <DrawingView
          drawing={drawing}
          maxHeight={MAX_HEIGHT}
          title={`План: ${room.name}. Нажмите на стены, которые сделали`}
          accept={({ refId }) => refId !== undefined && wallIds.has(refId)}
          onPressRef={onToggle}
          paint={paint}
        />
      </View>
      <View style={styles.row}>
        {room.walls.map(({ id }, i) => (
          <WallChip
            key={id}
            label={`Стена ${i + 1}`}
            selected={marked.has(id)}
            done={done.has(id)}
            onPress={() => onToggle(id)}
          />
        ))}
      </View>
      <View style={styles.row}>
        <Legend color={WALL_MARK.selected} text="сделал сегодня" />
        {done.size > 0 && <Legend color={WALL_MARK.done} text="готово раньше" />}
      </View>
    </View>
  )
}

interface ChipProps {
  label: string
  selected: boolean
  done: boolean
  onPress: () => void
}

function WallChip({ label, selected, done, onPress }: ChipProps) {
  const ink = selected ? colors.onColor : done ? colors.success : colors.textSoft
  return (
    <Pressable
      onPress={onPress}
      accessibilityRole="checkbox"
      accessibilityLabel={label}
      accessibilityState={{ checked: selected }}
      aria-checked={selected}
      style={[styles.chip, done && styles.done, selected && styles.selected]}
    >
      {(selected || done) && (
        <Icon name="check" size={16} color={selected ? colors.onColor : WALL_MARK.done} />
      )}
      <Text style={[type.label, { color: ink }]}>{label}</Text>
    </Pressable>
  )
}

function Legend({ color, text }: { color: string; text: string }) {
  return (
    <View style={styles.legend}>
      <View style={[styles.swatch, { backgroundColor: color }]} />
      <Text style={type.note}>{text}</Text>
    </View>
  )
}

const styles = StyleSheet.create({
  frame: { gap: space.md },
  plan: {
    padding: space.xs,
    backgroundColor: colors.field,
    borderWidth: 1,
    borderColor: colors.border,
    borderRadius: radius.md,
  },
  row: { flexDirection: 'row', flexWrap: 'wrap', gap: space.sm },
  chip: {
    minHeight: 48,
    flexDirection: 'row',
    alignItems: 'center',
    gap: space.xs,
    paddingHorizontal: space.md,
    backgroundColor: colors.card,
    borderWidth: 1,
    borderColor: colors.borderStrong,
    borderRadius: radius.md,
  },
  done: { backgroundColor: colors.successTint, borderColor: colors.successLine },
  selected: { backgroundColor: WALL_MARK.selected, borderColor: WALL_MARK.selected },
  legend: { flexDirection: 'row', alignItems: 'center', gap: space.xs },
  swatch: { width: 14, height: 14, borderRadius: radius.sm },
})
