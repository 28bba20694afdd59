// Fits a drawing into a canvas and finds what a finger touched. Drawings are in millimetres with the
// y axis pointing down, touches in pixels from the canvas's top left corner; the scale is pixels
// per millimetre, 0 while nothing can be drawn.

import { pathPoints, textWidth } from '@crew/domain/drawing/boxes'
import type { Drawing, Shape, TextShape, ViewBox } from '@crew/domain/drawing/shapes'
import {
  distance,
  distanceToBoundary,
  distanceToSegment,
  pointInPolygon,
  type Vec2,
} from '@crew/domain/room/geometry'

export interface Fit {
  width: number
  height: number
  scale: number
}

export function fitDrawing(
  { width, height }: ViewBox,
  maxWidth: number,
  maxHeight = Number.POSITIVE_INFINITY,
): Fit {
  if (!(width > 0 && height > 0 && maxWidth > 0)) return { width: 0, height: 0, scale: 0 }
  const scale = Math.min(maxWidth / width, maxHeight / height)
  return { width: width * scale, height: height * scale, scale }
}

/** `corner` is the drawing's point in the canvas's corner. */
export function toDrawing(corner: Vec2, scale: number, point: Vec2): Vec2 {
  return { x: corner.x + point.x / scale, y: corner.y + point.y / scale }
}

export function toCanvas(corner: Vec2, scale: number, point: Vec2): Vec2 {
  return { x: (point.x - corner.x) * scale, y: (point.y - corner.y) * scale }
}

/** How far pixels reach in the drawing. */
export function pxToMm(px: number, scale: number): number {
  return scale > 0 ? px / scale : 0
}

/** Millimetres from the point to the shape, 0 inside it; null for a shape of an unknown kind. */
export function distanceToShape(shape: Shape, point: Vec2): number | null {
  switch (shape.kind) {
    case 'line':
      return distanceToSegment(point, { x: shape.x1, y: shape.y1 }, { x: shape.x2, y: shape.y2 })
    case 'polyline':
      return distanceToChain(point, shape.points)
    case 'polygon':
      return pointInPolygon(point, shape.points) ? 0 : distanceToBoundary(point, shape.points)
    case 'rect':
      return distanceToRect(point, shape)
    case 'circle':
      return Math.max(0, distance(point, { x: shape.cx, y: shape.cy }) - shape.r)
    case 'path':
      return distanceToChain(point, pathPoints(shape.d))
    case 'text':
      return distanceToRect(point, lineOfText(shape))
    default:
      return null
  }
}

function distanceToChain(point: Vec2, chain: readonly Vec2[]): number {
  const ways = chain.map((to, i) => distanceToSegment(point, chain[i - 1] ?? to, to))
  return Math.min(Number.POSITIVE_INFINITY, ...ways)
}

function distanceToRect(point: Vec2, { x, y, width, height }: ViewBox): number {
  return Math.hypot(
    Math.max(x - point.x, 0, point.x - x - width),
    Math.max(y - point.y, 0, point.y - y - height),
  )
}

/** A turned text is touched as if it were not turned. */
function lineOfText({ x, y, text, size, anchor }: TextShape): ViewBox {
  const width = textWidth(text, size)
  const left = { start: x, middle: x - width / 2, end: x - width }[anchor]
  return { x: left, y: y - size / 2, width, height: size }
}

/**
 * The id of the thing at the point: the nearest accepted shape within `tolerance` mm tells it; of
 * equally near ones, the one painted last.
 */
export function hitTest(
  { items }: Drawing,
  point: Vec2,
  tolerance: number,
  accept: (shape: Shape) => boolean = () => true,
): string | null {
  let hit: string | null = null
  let reach = tolerance
  for (const shape of items) {
    if (!shape.refId || !accept(shape)) continue
    const away = distanceToShape(shape, point)
    if (away === null || !(away <= reach)) continue
    hit = shape.refId
    reach = away
  }
  return hit
}
