// Bounding boxes of shapes and texts, by which labels are kept apart and view boxes are chosen.
// Text widths are estimated from the number of letters, the same on every device.

import { rad, type Vec2 } from '../room/geometry.ts'
import { type Box, bbox } from '../room/outlines.ts'
import type { Shape, TextShape, ViewBox } from './shapes.ts'

/** Share of the font size that an average letter is wide. */
const LETTER_WIDTH = 0.58

/** Share of the font size that a line of text covers in height. */
const LINE_HEIGHT = 0.8

/** The text size, in mm, that stays legible on a drawing of this extent. */
export function defaultTextSize(extent: number): number {
  return Math.max(40, Math.round(extent * 0.055))
}

export function textWidth(text: string, size: number): number {
  return text.length * size * LETTER_WIDTH
}

export function emptyBox(): Box {
  return bbox([])
}

export function boxOfPoints(points: readonly Vec2[]): Box {
  return bbox(points)
}

/** Touching boxes do not overlap; `pad` makes them conflict once they come closer than it. */
export function boxesOverlap(a: Box, b: Box, pad = 0): boolean {
  return (
    a.minX < b.maxX + pad && b.minX < a.maxX + pad && a.minY < b.maxY + pad && b.minY < a.maxY + pad
  )
}

export function textBox(shape: TextShape): Box {
  const width = textWidth(shape.text, shape.size)
  const half = (shape.size * LINE_HEIGHT) / 2
  const left = { start: 0, middle: -width / 2, end: -width }[shape.anchor]
  const right = left + width
  if (!shape.rotate) {
    return {
      minX: shape.x + left,
      minY: shape.y - half,
      maxX: shape.x + right,
      maxY: shape.y + half,
    }
  }

  const angle = rad(shape.rotate)
  const cos = Math.cos(angle)
  const sin = Math.sin(angle)
  const turned = (p: number, q: number): Vec2 => ({
    x: shape.x + p * cos - q * sin,
    y: shape.y + p * sin + q * cos,
  })
  return boxOfPoints([
    turned(left, -half),
    turned(right, -half),
    turned(right, half),
    turned(left, half),
  ])
}

export function shapeBox(shape: Shape): Box {
  switch (shape.kind) {
    case 'line':
      return {
        minX: Math.min(shape.x1, shape.x2),
        minY: Math.min(shape.y1, shape.y2),
        maxX: Math.max(shape.x1, shape.x2),
        maxY: Math.max(shape.y1, shape.y2),
      }
    case 'polyline':
    case 'polygon':
      return boxOfPoints(shape.points)
    case 'rect':
      return {
        minX: shape.x,
        minY: shape.y,
        maxX: shape.x + shape.width,
        maxY: shape.y + shape.height,
      }
    case 'circle':
      return {
        minX: shape.cx - shape.r,
        minY: shape.cy - shape.r,
        maxX: shape.cx + shape.r,
        maxY: shape.cy + shape.r,
      }
    case 'path':
      return boxOfPoints(pathPoints(shape.d))
    case 'text':
      return textBox(shape)
  }
}

/** The points that a path visits. An arc counts by its end point alone, not by its bulge. */
export function pathPoints(d: string): Vec2[] {
  const points: Vec2[] = []
  for (const [, command, rest = ''] of d.matchAll(/([MLAZ])([^MLAZ]*)/g)) {
    const numbers = rest
      .split(/[\s,]+/)
      .filter(Boolean)
      .map(Number)
    const coordinates = command === 'A' ? numbers.slice(5, 7) : numbers
    for (let i = 0; i + 1 < coordinates.length; i += 2) {
      points.push({ x: coordinates[i]!, y: coordinates[i + 1]! })
    }
  }
  return points
}

/** The box around all boxes; empty ones add nothing. */
export function mergeBoxes(boxes: Iterable<Box>): Box {
  const merged = emptyBox()
  for (const box of boxes) {
    if (!Number.isFinite(box.minX)) continue
    merged.minX = Math.min(merged.minX, box.minX)
    merged.minY = Math.min(merged.minY, box.minY)
    merged.maxX = Math.max(merged.maxX, box.maxX)
    merged.maxY = Math.max(merged.maxY, box.maxY)
  }
  return merged
}

/** The box around all shapes. */
export function unionBox(shapes: readonly Shape[]): Box {
  return mergeBoxes(shapes.map(shapeBox))
}

/** The region that shows all shapes with a margin around them. */
export function fitViewBox(shapes: readonly Shape[], margin: number): ViewBox {
  const box = unionBox(shapes)
  if (!Number.isFinite(box.minX)) return { x: 0, y: 0, width: 1000, height: 1000 }

  return {
    x: box.minX - margin,
    y: box.minY - margin,
    width: box.maxX - box.minX + 2 * margin,
    height: box.maxY - box.minY + 2 * margin,
  }
}
