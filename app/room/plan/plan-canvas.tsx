// The room's plan under a finger. The plan is drawn once for a drag; what moves lies above it.
// Nothing is handed over before the finger lifts.

import type { WallPlacement } from '@crew/domain/drawing/dragging/placing'
import type { Shape } from '@crew/domain/drawing/shapes'
import type { CeilingLight, Room } from '@crew/domain/records/room'
import type { Vec2 } from '@crew/domain/room/geometry'
import type { SolvedRoom } from '@crew/domain/room/solver'
import { useCallback, useLayoutEffect, useMemo, useRef, useState } from 'react'
import { Dimensions, PanResponder, StyleSheet, View } from 'react-native'
import { heightInSight, localPoint } from '../../drawing/drag'
import { useFrameWidth, widthInCard } from '../../drawing/frame-width'
import { HeldLabel, HeldThing, heldSource, StillPicture } from '../../drawing/held'
import { toCanvas } from '../../drawing/hit-test'
import { LiveState, useLive, useReport } from '../../drawing/live-state'
import { Loupe } from '../../drawing/loupe'
import { paintDrawing } from '../../drawing/paint'
import { SheetDrawer } from '../../drawing/readable'
import { useOwnTouches } from '../../platform/own-touches'
import { heldOnPlan } from './held-on-plan'
import {
  liftFromPlan,
  moveOnPlan,
  type PlanOutcome,
  type PlanScene,
  type PlanTouch,
  touchPlan,
} from './plan-gesture'
import { AROUND_PLAN, planSheet } from './plan-sheet'

interface Props {
  room: Room
  solved: SolvedRoom
  readOnly: boolean
  /** A tap places a new light. */
  placing?: boolean
  /** Shapes that a tap may mean. */
  accept: (shape: Shape) => boolean
  onPressRef: (refId: string) => void
  onPressLight: (lightId: string) => void
  /** `tolerance` is how far in millimetres guides reach at the plan's scale. */
  onPlace: (point: Vec2, tolerance: number) => void
  onEdit: (elementId: string, placement: WallPlacement) => void
  onEditLight: (light: CeilingLight) => void
  onDragging: (dragging: boolean) => void
  /** Read aloud. */
  title: string
}

export function PlanCanvas(props: Props) {
  const { room, solved, readOnly, placing = false, accept, title } = props
  const [maxWidth, onLayout] = useFrameWidth(widthInCard)
  const [drawer] = useState(() => new SheetDrawer(AROUND_PLAN))
  const sheet = useMemo(
    () => drawer.draw(planSheet(room, solved, maxWidth)),
    [drawer, room, solved, maxWidth],
  )
  const { drawing, textSize, width, height, scale } = sheet
  const shapes = useMemo(() => paintDrawing(drawing), [drawing])

  const scene: PlanScene = {
    room,
    solved,
    drawing,
    textSize,
    scale,
    readOnly,
    placing,
    accept,
  }
  const { live, panHandlers, holds, inSight } = usePlanTouches(scene, (outcome) => {
    switch (outcome.kind) {
      case 'place':
        return props.onPlace(outcome.point, outcome.tolerance)
      case 'pressRef':
        return props.onPressRef(outcome.refId)
      case 'pressLight':
        return props.onPressLight(outcome.lightId)
      case 'movePoint':
        return props.onEdit(outcome.elementId, outcome.placement)
      case 'moveLight':
        return props.onEditLight(outcome.light)
    }
  })
  const canvas = useRef<View>(null)
  useOwnTouches(canvas, holds)

  const holding = useLive(live, (touch) => touch?.held != null)
  const held = heldSource(live, (touch) => heldOnPlan(scene, touch))
  useReport(live, (touch) => touch?.held != null && touch.moved, props.onDragging)

  return (
    <View style={styles.frame} onLayout={onLayout}>
      <View
        ref={canvas}
        accessible
        accessibilityRole="button"
        accessibilityLabel={title}
        style={{ width, height }}
        {...panHandlers}
      >
        {width > 0 && (
          <>
            <StillPicture
              {...held}
              shapes={shapes}
              viewBox={drawing.viewBox}
              width={width}
              height={height}
              title={title}
            />
            {holding && (
              <>
                <HeldThing
                  {...held}
                  scale={scale}
                  toPx={(point) => toCanvas(drawing.viewBox, scale, point)}
                />
                <Loupe {...held} shapes={shapes} scale={scale} width={width} />
                <HeldLabel {...held} height={height} inSight={inSight} />
              </>
            )}
          </>
        )}
      </View>
    </View>
  )
}

/** Follows the touches on the plan. The handlers are made once and read the latest scene. */
function usePlanTouches(scene: PlanScene, onOutcome: (outcome: PlanOutcome) => void) {
  const latest = useRef({ scene, onOutcome })
  useLayoutEffect(() => {
    latest.current = { scene, onOutcome }
  })

  const inSight = useRef(0)
  const [live] = useState(() => new LiveState<PlanTouch | null>(null))
  const holds = useCallback(() => live.get()?.held != null, [live])
  const [{ panHandlers }] = useState(() =>
    PanResponder.create({
      onStartShouldSetPanResponder: () => true,
      onPanResponderGrant: ({ nativeEvent }) => {
        inSight.current = heightInSight(nativeEvent, Dimensions.get('window').height)
        live.set(touchPlan(latest.current.scene, localPoint(nativeEvent)))
      },
      onPanResponderMove: (_, { dx, dy }) => {
        const touch = live.get()
        if (touch) live.set(moveOnPlan(latest.current.scene, touch, { x: dx, y: dy }))
      },
      onPanResponderRelease: () => {
        const touch = live.get()
        live.set(null)
        const outcome = touch && liftFromPlan(latest.current.scene, touch)
        if (outcome) latest.current.onOutcome(outcome)
      },
      onPanResponderTerminate: () => live.set(null),
      onPanResponderTerminationRequest: () => !holds(),
      onShouldBlockNativeResponder: holds,
    }),
  )
  return { live, panHandlers, holds, inSight }
}

const styles = StyleSheet.create({
  // Above what follows on the screen: the magnifier may reach over the plan's edge.
  frame: { width: '100%', alignItems: 'center', zIndex: 1 },
})
