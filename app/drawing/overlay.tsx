// Small pictures above a still drawing: guides, marks, and the thing in the finger. A piece is drawn
// once and then only shifted.

import { fitViewBox } from '@crew/domain/drawing/boxes'
import type { Shape } from '@crew/domain/drawing/shapes'
import type { Vec2 } from '@crew/domain/room/geometry'
import { memo } from 'react'
import { StyleSheet, View } from 'react-native'
import Svg from 'react-native-svg'
import { toCanvas } from './hit-test'
import { type Paint, type PaintedShape, painted } from './paint'
import { ShapeView, viewBoxAttr } from './shape-view'

interface OverlayPiece {
  key: string
  shapes: readonly PaintedShape[]
  /** Millimetres from where the shapes stand to where they are shown. */
  shift: Vec2
}

/** Guides and marks of places. */
export const MARK_COLOR = '#e11d48'

const GUIDE_PAINT: Paint = {
  fill: 'none',
  stroke: MARK_COLOR,
  strokeWidth: 1,
  strokeDasharray: '6 4',
}

/** A dashed line that shows what a dragged thing keeps to. */
export function guideLine({ x: x1, y: y1 }: Vec2, { x: x2, y: y2 }: Vec2): readonly PaintedShape[] {
  const shape: Shape = { kind: 'line', role: 'dimension', x1, y1, x2, y2 }
  return [painted(shape, GUIDE_PAINT)]
}

interface OverlayProps {
  pieces: readonly OverlayPiece[]
  /** Only its corner counts. */
  viewBox: Vec2
  scale: number
}

export function Overlay({ pieces, viewBox, scale }: OverlayProps) {
  return pieces.map(({ key, shapes, shift }) => {
    const { x: left, y: top } = toCanvas(viewBox, scale, shift)
    return (
      <View key={key} style={[styles.piece, { left, top }]}>
        <PieceView shapes={shapes} scale={scale} />
      </View>
    )
  })
}

/** Pixels around a piece, for its strokes and for letters that are wider than estimated. */
const PIECE_MARGIN_PX = 10

interface PieceProps {
  shapes: readonly PaintedShape[]
  scale: number
}

/** Shapes in a picture just as large as they are. The drawing's origin is the parent's corner. */
export const PieceView = memo(function PieceView({ shapes, scale }: PieceProps) {
  const box = fitViewBox(
    shapes.map(({ shape }) => shape),
    PIECE_MARGIN_PX / scale,
  )
  return (
    <View style={{ position: 'absolute', left: box.x * scale, top: box.y * scale }}>
      <Svg width={box.width * scale} height={box.height * scale} viewBox={viewBoxAttr(box)}>
        {shapes.map(({ shape, paint }, i) => (
          // biome-ignore lint/suspicious/noArrayIndexKey: shapes are told apart by their order alone
          <ShapeView key={i} shape={shape} paint={paint} />
        ))}
      </Svg>
    </View>
  )
})

const styles = StyleSheet.create({
  piece: { position: 'absolute', pointerEvents: 'none' },
})
