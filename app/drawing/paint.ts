// How the phone paints each role of a drawing. Stroke widths are screen pixels at every scale.

import { shapeBox } from '@crew/domain/drawing/boxes'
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

function row(fill: string, stroke: string, strokeWidth: number, more?: Partial<Paint>): Paint {
  return { fill, stroke, strokeWidth, ...more }
}

export const ROLE_PAINT: Record<ShapeRole, Paint> = {
  floor: row('#f8fafc', 'none', 0),
  wall: row('#334155', '#334155', 1),
  'wall-face': row('#ffffff', '#334155', 1.75),
  window: row('#ffffff', '#0369a1', 1.25),
  'window-glass': row('#e0f2fe', '#0369a1', 1),
  'window-sill': row('#e2e8f0', '#475569', 1),
  door: row('#fef3c7', '#92400e', 1.75),
  'door-swing': row('none', '#b45309', 1, { strokeDasharray: '5 3' }),
  opening: row('#ffffff', '#64748b', 1.25),
  radiator: row('#fee2e2', '#b91c1c', 1.25),
  'radiator-fin': row('none', '#ef4444', 0.75),
  riser: row('#dbeafe', '#1d4ed8', 1.25),
  'riser-sewer': row('#e7e5e4', '#57534e', 1.25),
  'riser-gas': row('#fde047', '#a16207', 1.25),
  'riser-shared': row('#e2e8f0', '#475569', 1.25),
  vent: row('#f1f5f9', '#475569', 1.25),
  box: row('#f5f5f4', '#57534e', 1.25),
  hatch: row('none', '#94a3b8', 0.75),
  heating_pipe: row('#fca5a5', '#dc2626', 2),
  socket: row('#ffffff', '#7c3aed', 1.25),
  switch: row('#ffffff', '#0f766e', 1.25),
  light: row('#fef9c3', '#a16207', 1.25),
  plumbing: row('#ecfeff', '#0e7490', 1),
  'water-cold': row('#dbeafe', '#1d4ed8', 1.5),
  'water-hot': row('#fee2e2', '#dc2626', 1.5),
  sewer: row('#e7e5e4', '#57534e', 1.5),
  lowvoltage: row('#ffffff', '#be185d', 1.25),
  led: row('#fde68a', '#d97706', 1.5),
  'ceiling-light': row('#fef9c3', '#a16207', 1.25),
  'ceiling-dot': row('#a16207', '#a16207', 1),
  'junction-box': row('#ffffff', '#6d28d9', 1.25),
  dimension: row('none', '#64748b', 0.75),
  'dimension-text': row('#1e293b', 'none', 0),
  label: row('#ffffff', '#0f172a', 1),
  corner: row('#2448c8', '#2448c8', 1.25),
  'corner-off': row('#ffffff', '#8e94a3', 1.25, { strokeDasharray: '3 2' }),
  'room-name': row('#0f172a', 'none', 0),
  'room-area': row('#475569', 'none', 0),
  note: row('#b45309', 'none', 0, { fontStyle: 'italic' }),
}

/** Texts whose colour is not the fill of their role. */
const TEXT_FILLS: Partial<Record<ShapeRole, string>> = {
  label: '#0f172a',
  corner: '#ffffff',
  'corner-off': '#5b6070',
  plumbing: '#0e7490',
  radiator: '#b91c1c',
  'ceiling-light': '#a16207',
  riser: ROLE_PAINT.riser.stroke,
  'riser-sewer': ROLE_PAINT['riser-sewer'].stroke,
  'riser-gas': ROLE_PAINT['riser-gas'].stroke,
  'riser-shared': ROLE_PAINT['riser-shared'].stroke,
}

export function paintFor({ kind, role, approx }: Shape): Paint {
  const base = ROLE_PAINT[role]
  if (kind === 'text') {
    const fill = approx ? '#b45309' : (TEXT_FILLS[role] ?? base.fill)
    return row(fill, 'none', 0, base.fontStyle && { fontStyle: base.fontStyle })
  }

  const paint = { ...base }
  if (kind === 'line' && role === 'opening') paint.strokeDasharray = '6 3'
  if (kind === 'circle' && role === 'junction-box') paint.fill = base.stroke
  if (kind === 'polyline' && role === 'corner') Object.assign(paint, row('none', base.stroke, 2))
  if (approx && role !== 'hatch' && role !== 'radiator-fin') paint.strokeDasharray = '5 4'
  if (approx && role === 'wall') Object.assign(paint, row('#cbd5e1', '#475569', base.strokeWidth))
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
