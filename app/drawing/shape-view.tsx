// Draws one shape of a drawing as SVG. Strokes keep their pixel width at every scale.
// A drawing's shapes never change, so a shape is drawn again only when it is another one.

import type { TextShape, ViewBox } from '@crew/domain/drawing/shapes'
import type { Vec2 } from '@crew/domain/room/geometry'
import { memo } from 'react'
import { View } from 'react-native'
import Svg, { Circle, Line, Path, Polygon, Polyline, Rect, Text, TSpan } from 'react-native-svg'
import { isPartOf, type Paint, type PaintedShape, textHalo } from './paint'

/** The canvas's own letters, the same as in printed drawings. */
const DRAWING_FONT = 'system-ui, -apple-system, Segoe UI, Roboto, sans-serif'

/** From a line's middle down to the feet of its letters, as a share of the font size. */
const MIDDLE_TO_BASELINE = 0.35

const PEN = {
  strokeLinecap: 'round',
  strokeLinejoin: 'round',
  vectorEffect: 'non-scaling-stroke',
} as const

function pointsAttr(points: readonly Vec2[]): string {
  return points.map(({ x, y }) => `${coordinate(x)},${coordinate(y)}`).join(' ')
}

function coordinate(value: number): number {
  return Number.isFinite(value) ? Math.round(value * 10) / 10 : 0
}

type Props = Pick<PaintedShape, 'shape' | 'paint'>

export const ShapeView = memo(function ShapeView({ shape, paint }: Props) {
  const { fontStyle: _, noHalo: __, ...look } = paint
  const pen = { ...look, ...PEN }
  switch (shape.kind) {
    case 'line':
      return <Line x1={shape.x1} y1={shape.y1} x2={shape.x2} y2={shape.y2} {...pen} />
    case 'polyline':
      return <Polyline points={pointsAttr(shape.points)} {...pen} />
    case 'polygon':
      return <Polygon points={pointsAttr(shape.points)} {...pen} />
    case 'rect':
      return (
        <Rect
          x={shape.x}
          y={shape.y}
          width={Math.max(0, shape.width)}
          height={Math.max(0, shape.height)}
          {...pen}
        />
      )
    case 'circle':
      return <Circle cx={shape.cx} cy={shape.cy} r={Math.max(0, shape.r)} {...pen} />
    case 'path':
      return <Path d={shape.d} {...pen} />
    case 'text':
      return <TextView shape={shape} paint={paint} />
    default:
      return null
  }
})

function TextView({ shape, paint }: { shape: TextShape; paint: Paint }) {
  const { x, y, text, size, anchor, bold, rotate } = shape
  const letters = {
    x,
    y: y + MIDDLE_TO_BASELINE * size,
    fontSize: size,
    fontWeight: bold ? '600' : '400',
    fontFamily: DRAWING_FONT,
    textAnchor: anchor,
    ...(paint.fontStyle && { fontStyle: paint.fontStyle }),
    ...(rotate && { transform: `rotate(${rotate} ${x} ${y})` }),
  } as const
  return (
    <>
      {textHalo(shape) && !paint.noHalo && (
        <Text {...letters} fill="#ffffff" stroke="#ffffff" strokeWidth={3} strokeLinejoin="round">
          <TSpan vectorEffect="non-scaling-stroke">{text}</TSpan>
        </Text>
      )}
      <Text {...letters} fill={paint.fill}>
        {text}
      </Text>
    </>
  )
}

export interface PictureProps {
  shapes: readonly Pick<PaintedShape, 'shape' | 'paint'>[]
  viewBox: ViewBox
  width: number
  height: number
  /** Read aloud. */
  title: string
  /** The element or light that a finger holds: it is drawn elsewhere. */
  hiddenId?: string | null
}

/** Shapes as a still picture that takes no touches. */
export const Picture = memo(function Picture({
  shapes,
  viewBox,
  width,
  height,
  title,
  hiddenId,
}: PictureProps) {
  return (
    <View accessible role="img" aria-label={title} style={{ width, height, pointerEvents: 'none' }}>
      <Svg width={width} height={height} viewBox={viewBoxAttr(viewBox)}>
        {shapes.map(({ shape, paint }, i) =>
          hiddenId && isPartOf(shape, hiddenId) ? null : (
            // biome-ignore lint/suspicious/noArrayIndexKey: shapes are told apart by their order alone
            <ShapeView key={i} shape={shape} paint={paint} />
          ),
        )}
      </Svg>
    </View>
  )
})

export function viewBoxAttr({ x, y, width, height }: ViewBox): string {
  return `${x} ${y} ${width} ${height}`
}
