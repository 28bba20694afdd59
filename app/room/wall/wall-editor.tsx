// One wall face-on, on which the crew places, moves and aligns points with a finger, with its zoom,
// undo, selection bar, point card and palette. Each edit is one change of the room, handed over when
// the finger lifts or a button is pressed.

import { type WallSize, wallSize } from '@crew/domain/drawing/dragging/wall-coordinates'
import type { Room } from '@crew/domain/records/room'
import type { SolvedRoom } from '@crew/domain/room/solver'
import { type Ref, useEffect, useEffectEvent, useMemo, useRef, useState } from 'react'
import { StyleSheet, View } from 'react-native'
import { useFrameWidth, widthInCard } from '../../drawing/frame-width'
import { useLive, useReport } from '../../drawing/live-state'
import { SheetDrawer } from '../../drawing/readable'
import { Button } from '../../ui/button'
import { Card } from '../../ui/card'
import { Text } from '../../ui/text'
import { colors, font, space, type } from '../../ui/theme'
import { isHolding } from './editor-state'
import { Palette } from './palette'
import { PointPopover } from './point-card'
import { type Editor, useEditor } from './use-editor'
import { WallCanvas } from './wall-canvas'
import type { WallScene } from './wall-gesture'
import { AROUND_WALL, wallSheet } from './wall-sheet'

interface Props {
  room: Room
  solved: SolvedRoom
  wallId: string
  readOnly: boolean
  onEdit: (change: (room: Room) => Room) => void
  /** `placed` when the element was just dropped. */
  onOpenElement: (elementId: string, placed: boolean) => void
  onDragging: (dragging: boolean) => void
  paletteRef: Ref<View>
  /** A place on the wall waits for a kind from the palette. */
  onMarked: () => void
  /** The zoom has made the drawing so many pixels higher. */
  onGrown: (grown: number) => void
}

export function WallEditor(props: Props) {
  const size = wallSize(props.room, props.solved, props.wallId)
  return size && <SizedEditor {...props} length={size.length} height={size.height} />
}

const MAX_ZOOM = 3

function SizedEditor({
  room,
  solved,
  wallId,
  length,
  height,
  readOnly,
  onEdit,
  onOpenElement,
  onDragging,
  paletteRef,
  onMarked,
  onGrown,
}: Props & WallSize) {
  const [frameWidth, onLayout] = useFrameWidth(widthInCard)
  const [zoom, setZoom] = useState(1)
  const canvas = useRef<View>(null)
  const size = useMemo(() => ({ length, height }), [length, height])
  const [drawer] = useState(() => new SheetDrawer(AROUND_WALL))
  const sheet = useMemo(
    () => drawer.draw(wallSheet(room, solved, wallId, size, frameWidth, zoom)),
    [drawer, room, solved, wallId, size, frameWidth, zoom],
  )
  useZoomGrowth(zoom, sheet.height, onGrown)
  const scene: WallScene = {
    room,
    solved,
    wallId,
    size,
    viewBox: sheet.drawing.viewBox,
    scale: sheet.scale,
    readOnly,
  }
  const editor = useEditor(scene, { onEdit, onOpenElement })
  const { live, send } = editor

  useReport(live, isHolding, onDragging)
  const openId = useLive(live, (state) => state.openId)
  const selecting = useLive(live, (state) => state.selecting)
  const hint = useLive(live, (state) => state.hint)
  const canUndo = useLive(live, (state) => state.undo.length > 0)
  const open = room.elements?.find(({ id }) => id === openId)

  return (
    <View style={styles.editor}>
      <View onLayout={onLayout} />
      {frameWidth > 0 && (
        <WallCanvas
          editor={editor}
          scene={scene}
          sheet={sheet}
          frameWidth={frameWidth}
          canvas={canvas}
        />
      )}
      <View style={styles.tools}>
        <ZoomButtons zoom={zoom} onZoom={setZoom} />
        {canUndo && !readOnly && (
          <Button
            title="Отменить"
            icon="back"
            variant="secondary"
            compact
            onPress={() => send({ kind: 'undo' })}
          />
        )}
      </View>
      {hint !== null && <Text style={styles.hint}>{hint}</Text>}
      {selecting ? (
        <SelectBar editor={editor} />
      ) : open ? (
        <PointPopover
          key={open.id}
          element={open}
          onEdit={(edit) => send({ kind: 'edit', ...edit })}
          onDelete={() => send({ kind: 'delete', id: open.id })}
          onMore={() => onOpenElement(open.id, false)}
          onClose={() => send({ kind: 'closeCard' })}
        />
      ) : (
        !readOnly && (
          <Palette ref={paletteRef} editor={editor} canvas={canvas} onMarked={onMarked} />
        )
      )}
    </View>
  )
}

function useZoomGrowth(zoom: number, height: number, onGrown: (grown: number) => void) {
  const last = useRef({ zoom, height })
  const tellGrown = useEffectEvent(onGrown)
  useEffect(() => {
    const before = last.current
    last.current = { zoom, height }
    if (zoom !== before.zoom) tellGrown(height - before.height)
  }, [zoom, height])
}

function ZoomButtons({ zoom, onZoom }: { zoom: number; onZoom: (zoom: number) => void }) {
  return (
    <View style={styles.zoom}>
      <Button
        title="−"
        about="масштаб"
        variant="secondary"
        compact
        allowReadOnly
        disabled={zoom === 1}
        onPress={() => onZoom(zoom - 1)}
      />
      <Text style={type.strong}>{`${zoom}×`}</Text>
      <Button
        title="+"
        about="масштаб"
        variant="secondary"
        compact
        allowReadOnly
        disabled={zoom === MAX_ZOOM}
        onPress={() => onZoom(zoom + 1)}
      />
    </View>
  )
}

function SelectBar({ editor: { live, send } }: { editor: Editor }) {
  const count = useLive(live, (state) => state.selection.length)
  return (
    <Card>
      <Text style={type.body}>{`Выбрано: ${count}. Нажимайте точки, чтобы выбрать ещё.`}</Text>
      <View style={styles.buttons}>
        <Button
          title="В ряд"
          variant="secondary"
          compact
          disabled={count < 2}
          onPress={() => send({ kind: 'align', how: 'row' })}
        />
        <Button
          title="Равный шаг"
          variant="secondary"
          compact
          disabled={count < 3}
          onPress={() => send({ kind: 'align', how: 'step' })}
        />
        <Button
          title="Готово"
          variant="ghost"
          compact
          onPress={() => send({ kind: 'endSelection' })}
        />
      </View>
    </Card>
  )
}

const styles = StyleSheet.create({
  editor: { gap: space.md },
  tools: { flexDirection: 'row', justifyContent: 'space-between', gap: space.sm },
  zoom: { flexDirection: 'row', alignItems: 'center', gap: space.sm },
  hint: { fontSize: font.body, lineHeight: 23, fontWeight: '600', color: colors.warning },
  buttons: { flexDirection: 'row', flexWrap: 'wrap', gap: space.sm },
})
