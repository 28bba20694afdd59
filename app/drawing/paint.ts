// How the phone paints the shapes of a drawing. Stroke widths are screen pixels at every scale.

import { shapeBox } from '@crew/domain/drawing/boxes'
import {
  APPROX_TEXT_FILL,
  APPROX_WALL,
  ROLE_PAINT,
  TEXT_FILLS,
} from '@crew/domain/drawing/role-paint'
import {
  type Drawing,
  type Shape,
  type ShapeRole,
  TRACK_END_REF_PREFIX,
} from '@crew/domain/drawing/shapes'

export interface Paint {
  fill: string
  stroke: string
  strokeWidth: number
  strokeDasharray?: string
  fontStyle?: 'italic'
  /** Draws a text without its white halo. */
  noHalo?: true
}

/** The phone's plan draws the symbols of ceiling lights this much larger, for the finger. */
export const CEILING_SYMBOL_SCALE = 1.8

const NOTHING: Paint = { fill: 'none', stroke: 'none', strokeWidth: 0 }

const FILL_OF_TEXT: Partial<Record<ShapeRole, string>> = TEXT_FILLS

export function paintFor({ kind, role, approx }: Shape): Paint {
  const paint: Paint = { ...NOTHING, ...ROLE_PAINT[role] }
  if (kind === 'text') {
    const fill = approx ? APPROX_TEXT_FILL : (FILL_OF_TEXT[role] ?? paint.fill)
    return { ...NOTHING, fill, ...(paint.fontStyle && { fontStyle: paint.fontStyle }) }
  }

  if (kind === 'line' && role === 'opening') paint.strokeDasharray = '6 3'
  if (kind === 'circle' && role === 'junction-box') paint.fill = paint.stroke
  if (kind === 'polyline' && role === 'corner')
    Object.assign(paint, { fill: 'none', strokeWidth: 2 })
  if (approx && role !== 'hatch' && role !== 'radiator-fin') paint.strokeDasharray = '5 4'
  if (approx && role === 'wall') Object.assign(paint, APPROX_WALL)
  return paint
}

/** Whether a text stands on a white halo, which keeps it readable over lines. */
export function textHalo({ role }: Shape): boolean {
  return role !== 'label' && role !== 'corner' && role !== 'corner-off'
}

/** A shape ready to be drawn, with the box that it covers. */
export interface PaintedShape {
  shape: Shape
  paint: Paint
  box: ReturnType<typeof shapeBox>
}

export function painted(shape: Shape, paint: Paint = paintFor(shape)): PaintedShape {
  return { shape, paint, box: shapeBox(shape) }
}

/**
 * A drawing ready for the screen. More than half of it is short lines, and each thing there costs
 * time: lines that look alike and follow one another become one path.
 */
export function paintDrawing({ items }: Drawing): PaintedShape[] {
  const shapes: PaintedShape[] = []
  let d = ''
  for (const [i, shape] of items.entries()) {
    if (shape.kind !== 'line') {
      shapes.push(painted(shape))
      continue
    }
    d += `M${shape.x1} ${shape.y1}L${shape.x2} ${shape.y2}`
    if (looksLike(shape, items[i + 1])) continue
    const { role, refId } = shape
    shapes.push(painted({ kind: 'path', role, ...(refId && { refId }), d }, paintFor(shape)))
    d = ''
  }
  return shapes
}

function looksLike(line: Shape, next: Shape | undefined): boolean {
  return (
    next?.kind === line.kind &&
    next.role === line.role &&
    next.refId === line.refId &&
    next.approx === line.approx
  )
}

/** What a finger holds looks certain, even when it rests on assumed sizes. */
export function paintedSolid({ approx: _, ...shape }: Shape): PaintedShape {
  return painted(shape)
}

/** Whether the shape is drawn for this element or light. */
export function isPartOf({ refId }: Shape, id: string): boolean {
  return refId === id || refId === TRACK_END_REF_PREFIX + id
}
