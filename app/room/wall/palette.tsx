// The kinds of points that the crew brings to a wall: dragged onto it, or tapped after marking a
// place there. They lie where a thumb begins to scroll, so a finger that moves at once drags none.

import type { ElementType } from '@crew/domain/records/room'
import type { KindsWhere } from '@crew/domain/room/element-kinds'
import { type Ref, type RefObject, useEffect, useEffectEvent, useRef } from 'react'
import { StyleSheet, View } from 'react-native'
import { useCanvasTouches } from '../../drawing/canvas-touches'
import { PRESS_MS } from '../../drawing/grip'
import { useLive } from '../../drawing/live-state'
import { Text } from '../../ui/text'
import { colors, radius, space, type } from '../../ui/theme'
import { isHolding } from './editor-state'
import { type Editor, editorEvent } from './use-editor'

/** In the order of the chips. */
const LABELS: Record<KindsWhere<'draggable'>, string> = {
  socket: 'Розетка',
  switch: 'Выключатель',
  light: 'Свет',
  lowvoltage: 'Слаботочка',
  led: 'LED',
  plumbing: 'Сантехника',
}
const PALETTE = Object.entries(LABELS) as [KindsWhere<'draggable'>, string][]

interface Props {
  editor: Editor
  /** The wall's canvas, over which a kind is dropped. */
  canvas: RefObject<View | null>
}

interface PaletteProps extends Props {
  ref: Ref<View>
  /** A place on the wall has been marked: the palette is what to look at next. */
  onMarked: () => void
}

export function Palette({ ref, editor, canvas, onMarked }: PaletteProps) {
  const spot = useLive(editor.live, (state) => state.spot)
  const tellMarked = useEffectEvent(onMarked)
  useEffect(() => {
    if (spot) tellMarked()
  }, [spot])
  const carried = useLive(editor.live, ({ touch }) =>
    touch?.kind === 'new' && touch.held ? touch.type : null,
  )
  return (
    <View ref={ref} style={styles.palette}>
      <Text style={type.label}>
        {spot ? 'Что поставить в отмеченное место?' : 'Перетащите на стену:'}
      </Text>
      <View style={styles.chips}>
        {PALETTE.map(([kind, label]) => (
          <PaletteChip
            key={kind}
            type={kind}
            label={label}
            carried={kind === carried}
            editor={editor}
            canvas={canvas}
          />
        ))}
      </View>
    </View>
  )
}

interface ChipProps extends Props {
  type: ElementType
  label: string
  carried: boolean
}

function PaletteChip({ type: kind, label, carried, editor, canvas }: ChipProps) {
  const chip = useRef<View>(null)
  const { panHandlers } = useCanvasTouches(chip, {
    holds: () => isHolding(editor.live.get()),
    onTouch(touch) {
      if (touch.kind !== 'touch') return editor.send(editorEvent(touch))
      editor.send({ kind: 'touchChip', type: kind, page: touch.page })
      canvas.current?.measureInWindow((x, y) => editor.send({ kind: 'origin', at: { x, y } }))
    },
    restMs: PRESS_MS,
  })
  return (
    <View
      ref={chip}
      accessible
      accessibilityRole="button"
      accessibilityLabel={label}
      style={[styles.chip, carried && styles.carried]}
      {...panHandlers}
    >
      <Text style={styles.label}>{label}</Text>
    </View>
  )
}

const styles = StyleSheet.create({
  palette: { gap: space.sm },
  chips: { flexDirection: 'row', flexWrap: 'wrap', gap: space.sm },
  chip: {
    minHeight: 48,
    justifyContent: 'center',
    paddingHorizontal: space.md,
    backgroundColor: colors.card,
    borderWidth: 1,
    borderColor: colors.borderStrong,
    borderRadius: radius.md,
  },
  carried: { backgroundColor: colors.primaryTint },
  label: { fontSize: 16, lineHeight: 21, fontWeight: '600', color: colors.textSoft },
})
