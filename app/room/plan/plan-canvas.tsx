// The room's plan under a finger. The plan is drawn once for a drag; what moves lies above it.
// Nothing is handed over before the finger lifts.

import type { WallPlacement } from '@crew/domain/drawing/dragging/placing'
import type { Shape } from '@crew/domain/drawing/shapes'
import type { CeilingLight, Room } from '@crew/domain/records/room'
import type { Vec2 } from '@crew/domain/room/geometry'
import type { SolvedRoom } from '@crew/domain/room/solver'
import { type RefObject, useMemo, useRef, useState } from 'react'
import { StyleSheet, View } from 'react-native'
import { useCanvasTouches } from '../../drawing/canvas-touches'
import { useFrameWidth, widthInCard } from '../../drawing/frame-width'
import { HeldLabel, HeldThing, heldSource, StillPicture } from '../../drawing/held'
import { toCanvas } from '../../drawing/hit-test'
import { LiveState, useLive, useReport } from '../../drawing/live-state'
import { Loupe } from '../../drawing/loupe'
import { paintDrawing } from '../../drawing/paint'
import { SheetDrawer } from '../../drawing/readable'
import { heldOnPlan } from './held-on-plan'
import {
  holdOnPlan,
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

function isHolding(touch: PlanTouch | null): boolean {
  return touch !== null && touch.held !== null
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
  const canvas = useRef<View>(null)
  const { live, panHandlers, inSight } = usePlanTouches(canvas, scene, (outcome) => {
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

  const holding = useLive(live, isHolding)
  const held = heldSource(live, (touch) => heldOnPlan(scene, touch))
  useReport(live, isHolding, props.onDragging)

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

/** Follows the touches on the plan. */
function usePlanTouches(
  canvas: RefObject<View | null>,
  scene: PlanScene,
  onOutcome: (outcome: PlanOutcome) => void,
) {
  const [live] = useState(() => new LiveState<PlanTouch | null>(null))
  const touches = useCanvasTouches(canvas, {
    holds: () => isHolding(live.get()),
    onTouch(event) {
      if (event.kind === 'touch') return live.set(touchPlan(scene, event.px))
      const touch = live.get()
      if (!touch) return
      if (event.kind === 'hold') return live.set(holdOnPlan(scene, touch))
      if (event.kind === 'move') return live.set(moveOnPlan(scene, touch, event.by))
      live.set(null)
      const outcome = event.kind === 'lift' && liftFromPlan(scene, touch)
      if (outcome) onOutcome(outcome)
    },
  })
  return { live, ...touches }
}

const styles = StyleSheet.create({
  // Above what follows on the screen: the magnifier may reach over the plan's edge.
  frame: { width: '100%', alignItems: 'center', zIndex: 1 },
})
