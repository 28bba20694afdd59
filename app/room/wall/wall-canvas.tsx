// The wall's elevation under a finger, in a frame that scrolls sideways once it is zoomed in.
// The elevation is drawn once for a drag; what moves lies above it. The magnifier and the line about
// the held thing belong to the frame, so that both stay in sight.

import { type RefObject, useMemo, useState } from 'react'
import { ScrollView, StyleSheet, View } from 'react-native'
import { useCanvasTouches } from '../../drawing/canvas-touches'
import { HeldLabel, HeldThing, heldSource, StillPicture } from '../../drawing/held'
import { toCanvas } from '../../drawing/hit-test'
import { useLive } from '../../drawing/live-state'
import { Loupe } from '../../drawing/loupe'
import { paintDrawing } from '../../drawing/paint'
import type { DrawingSheet } from '../../drawing/readable'
import { isHolding } from './editor-state'
import { heldOnWall } from './held-on-wall'
import { SelectionFrames, SpotMark } from './marks'
import { type Editor, editorEvent } from './use-editor'
import type { WallScene } from './wall-gesture'

interface Props {
  editor: Editor
  scene: WallScene
  sheet: DrawingSheet
  /** Pixels between the frame's edges. */
  frameWidth: number
  canvas: RefObject<View | null>
}

export function WallCanvas({ editor, scene, sheet, frameWidth, canvas }: Props) {
  const { live, send } = editor
  const { drawing, textSize, width, height, scale } = sheet
  const shapes = useMemo(() => paintDrawing(drawing), [drawing])
  const [scrolled, setScrolled] = useState(0)
  const { panHandlers, inSight } = useCanvasTouches(canvas, {
    holds: () => isHolding(live.get()),
    onTouch: (touch) => send(editorEvent(touch)),
  })
  const held = heldSource(live, ({ touch }) => heldOnWall(scene, drawing, textSize, touch))
  const holding = useLive(live, (state) => held.read(state) !== null)

  return (
    <View style={[styles.frame, { height }]}>
      <ScrollView
        horizontal
        scrollEnabled={!holding}
        showsHorizontalScrollIndicator={false}
        overScrollMode="never"
        bounces={false}
        scrollEventThrottle={100}
        onScroll={({ nativeEvent }) => setScrolled(nativeEvent.contentOffset.x)}
        contentContainerStyle={styles.content}
      >
        <View
          ref={canvas}
          style={{ width, height, pointerEvents: scene.readOnly ? 'none' : 'auto' }}
          {...panHandlers}
        >
          <StillPicture
            {...held}
            shapes={shapes}
            viewBox={drawing.viewBox}
            width={width}
            height={height}
            title="Развёртка стены"
          />
          <Marks editor={editor} scene={scene} sheet={sheet} />
          {holding && (
            <HeldThing
              {...held}
              scale={scale}
              toPx={(point) => toCanvas(drawing.viewBox, scale, point)}
            />
          )}
        </View>
      </ScrollView>
      {holding && (
        <>
          <HeldLabel {...held} height={height} inSight={inSight} />
          <Loupe
            {...held}
            shapes={shapes}
            scale={scale}
            width={frameWidth}
            // A canvas narrower than its frame stands in the middle.
            canvasLeft={Math.max(0, (frameWidth - width) / 2) - scrolled}
          />
        </>
      )}
    </View>
  )
}

/** Marks that stay on the wall between touches. */
function Marks({ editor: { live }, scene, sheet }: Pick<Props, 'editor' | 'scene' | 'sheet'>) {
  const { textSize } = sheet
  const selection = useLive(live, (state) => state.selection)
  const spot = useLive(live, (state) => state.spot)
  return (
    <>
      <SelectionFrames selection={selection} scene={scene} textSize={textSize} />
      {spot && <SpotMark spot={spot} scene={scene} textSize={textSize} />}
    </>
  )
}

const styles = StyleSheet.create({
  frame: { zIndex: 1 },
  content: { minWidth: '100%', justifyContent: 'center' },
})
