// A round magnifier beside the finger that drags a thing: the finger itself hides the place.
// The drawing is magnified in patches, each somewhat larger than the glass. Within one patch a move
// only shifts what is there.

import type { Vec2 } from '@crew/domain/room/geometry'
import { useState } from 'react'
import { StyleSheet, View } from 'react-native'
import Svg, { Circle, Line } from 'react-native-svg'
import { colors } from '../ui/theme'
import { Following, Guides, type HeldSource, Thing } from './held'
import { useLive } from './live-state'
import { isPartOf, type PaintedShape } from './paint'
import { ShapeView, viewBoxAttr } from './shape-view'

const DIAMETER_PX = 112
const RADIUS_PX = DIAMETER_PX / 2
const MAGNIFICATION = 2.5
const FINGER_GAP_PX = 36
const PATCH_GLASSES = 4

/** Above the finger, or below it where more than half of the glass would leave the canvas. */
function loupePlace(finger: Vec2, canvasWidth: number): Vec2 {
  const above = finger.y - DIAMETER_PX - FINGER_GAP_PX
  const rightmost = Math.max(0, canvasWidth - DIAMETER_PX)
  return {
    x: Math.min(Math.max(0, finger.x - RADIUS_PX), rightmost),
    y: above >= -RADIUS_PX ? above : finger.y + FINGER_GAP_PX,
  }
}

interface Magnified {
  /** The drawing's shapes. */
  shapes: readonly PaintedShape[]
  scale: number
}

interface Props<State> extends HeldSource<State>, Magnified {
  /** Pixels between the edges within which the glass stays. */
  width: number
  /** Where the canvas begins between them. */
  canvasLeft?: number
}

export function Loupe<State>({ scale, width, canvasLeft = 0, shapes, ...source }: Props<State>) {
  const large = scale * MAGNIFICATION
  const enlarged = ({ x, y }: Vec2) => ({ x: x * large, y: y * large })
  return (
    <Following
      {...source}
      place={({ px }) => loupePlace({ x: px.x + canvasLeft, y: px.y }, width)}
      style={styles.glass}
    >
      <View style={styles.inside}>
        <View style={styles.middle}>
          <Following {...source} place={({ at }) => enlarged({ x: -at.x, y: -at.y })}>
            <Patch {...source} shapes={shapes} scale={large} />
            <Guides {...source} scale={large} toPx={enlarged} />
          </Following>
          <Thing {...source} scale={large} />
        </View>
        <Crosshair />
      </View>
    </Following>
  )
}

/** The part of the drawing around the placed point, four glasses wide, without the held thing. */
function Patch<State>({ live, read, shapes, scale }: HeldSource<State> & Magnified) {
  const side = (PATCH_GLASSES * DIAMETER_PX) / scale
  const [patch] = useState(() => new PatchCenter())
  const center = useLive(live, (state) =>
    patch.follow(read(state)?.at, (side - DIAMETER_PX / scale) / 2),
  )
  const heldId = read(live.get())?.id
  const box = { x: center.x - side / 2, y: center.y - side / 2, width: side, height: side }

  return (
    <View style={{ position: 'absolute', left: box.x * scale, top: box.y * scale }}>
      <Svg width={side * scale} height={side * scale} viewBox={viewBoxAttr(box)}>
        {shapes.map(({ shape, paint, box: own }, i) => {
          const outside =
            own.minX > box.x + side ||
            own.maxX < box.x ||
            own.minY > box.y + side ||
            own.maxY < box.y
          if (outside || (heldId && isPartOf(shape, heldId))) return null
          // biome-ignore lint/suspicious/noArrayIndexKey: shapes are told apart by their order alone
          return <ShapeView key={i} shape={shape} paint={paint} />
        })}
      </Svg>
    </View>
  )
}

/** Stays until the glass would look over the patch's edge. */
class PatchCenter {
  private center: Vec2 = { x: Number.NaN, y: Number.NaN }

  follow(at: Vec2 | undefined, reach: number): Vec2 {
    const { x, y } = this.center
    const inside = at && Math.abs(at.x - x) <= reach && Math.abs(at.y - y) <= reach
    if (at && !inside) this.center = at
    return this.center
  }
}

function Crosshair() {
  const pen = { stroke: colors.primary, fill: 'none' }
  return (
    <Svg width={DIAMETER_PX} height={DIAMETER_PX} style={{ position: 'absolute' }}>
      <Line x1={0} y1={RADIUS_PX} x2={DIAMETER_PX} y2={RADIUS_PX} {...pen} {...FAINT} />
      <Line x1={RADIUS_PX} y1={0} x2={RADIUS_PX} y2={DIAMETER_PX} {...pen} {...FAINT} />
      <Circle cx={RADIUS_PX} cy={RADIUS_PX} r={8} strokeWidth={1.25} {...pen} />
    </Svg>
  )
}

const FAINT = { strokeOpacity: 0.5, strokeWidth: 0.75 }

const styles = StyleSheet.create({
  glass: {
    width: DIAMETER_PX,
    height: DIAMETER_PX,
    borderRadius: RADIUS_PX,
    backgroundColor: '#ffffff',
    boxShadow: `0 0 0 2px ${colors.primary}, 0 3px 10px 2px rgba(15,23,42,0.3)`,
  },
  inside: {
    width: DIAMETER_PX,
    height: DIAMETER_PX,
    overflow: 'hidden',
    borderRadius: RADIUS_PX,
  },
  middle: { position: 'absolute', left: RADIUS_PX, top: RADIUS_PX },
})
