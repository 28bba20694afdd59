// A drawing as plain data: a view box and typed shapes in painting order.
// Coordinates are millimetres with the y axis pointing down when shown. A shape's role alone
// decides how it looks; its reference id says which record it belongs to.

import { deg, type Vec2 } from '../room/geometry.ts'

/** What a shape depicts. */
export type ShapeRole =
  | 'floor'
  | 'wall'
  | 'wall-face'
  | 'window'
  | 'window-glass'
  | 'window-sill'
  | 'door'
  | 'door-swing'
  | 'opening'
  | 'radiator'
  | 'radiator-fin'
  | 'riser'
  | 'riser-sewer'
  | 'riser-gas'
  | 'riser-shared'
  | 'vent'
  | 'box'
  | 'hatch'
  | 'heating_pipe'
  | 'socket'
  | 'switch'
  | 'light'
  | 'plumbing'
  | 'water-cold'
  | 'water-hot'
  | 'sewer'
  | 'lowvoltage'
  | 'led'
  | 'ceiling-light'
  | 'ceiling-dot'
  | 'junction-box'
  | 'dimension'
  | 'dimension-text'
  | 'label'
  | 'corner'
  | 'corner-off'
  | 'room-name'
  | 'room-area'
  | 'note'

/** What a drawing says about a shape besides its geometry. */
export interface ShapeMarks {
  /** The room, wall, element, light or box shown; absent on notes. */
  refId?: string
  /** Rests on assumed sizes or unconfirmed items: drawn dashed. */
  approx?: true
}

export interface ShapeFields extends ShapeMarks {
  role: ShapeRole
}

export interface LineShape extends ShapeFields {
  kind: 'line'
  x1: number
  y1: number
  x2: number
  y2: number
}

export interface PolylineShape extends ShapeFields {
  kind: 'polyline'
  points: Vec2[]
}

export interface PolygonShape extends ShapeFields {
  kind: 'polygon'
  points: Vec2[]
}

/** `x` and `y` are the corner with the smallest coordinates. */
export interface RectShape extends ShapeFields {
  kind: 'rect'
  x: number
  y: number
  width: number
  height: number
}

export interface CircleShape extends ShapeFields {
  kind: 'circle'
  cx: number
  cy: number
  r: number
}

/** `d` is made with `pathD`: absolute M, L, A and Z only. */
export interface PathShape extends ShapeFields {
  kind: 'path'
  d: string
}

/** `x` is where the anchor sits, `y` the vertical middle of the line. */
export interface TextShape extends ShapeFields {
  kind: 'text'
  x: number
  y: number
  text: string
  size: number
  anchor: 'start' | 'middle' | 'end'
  bold?: true
  /** Clockwise as shown, about (x, y); absent when 0. */
  rotate?: number
}

export type Shape =
  LineShape | PolylineShape | PolygonShape | RectShape | CircleShape | PathShape | TextShape

export interface ViewBox {
  x: number
  y: number
  width: number
  height: number
}

export interface Drawing {
  viewBox: ViewBox
  items: Shape[]
}

/** Reference id of a corner mark: this and the id of the wall that starts at the corner. */
export const CORNER_REF_PREFIX = 'corner:'

/** Reference id of the handle at a track's far end: this and the light's id. */
export const TRACK_END_REF_PREFIX = 'track-end:'

/** One element never draws more repeated lines than this, however absurd its size. */
export const MAX_REPEATS = 1000

/** The marks that a shape carries, without empty fields. */
export function shapeMarks(refId: string | undefined, approx = false): ShapeMarks {
  const marks: ShapeMarks = {}
  if (refId !== undefined) marks.refId = refId
  if (approx) marks.approx = true
  return marks
}

export function line(from: Vec2, to: Vec2, fields: ShapeFields): LineShape {
  return { kind: 'line', x1: from.x, y1: from.y, x2: to.x, y2: to.y, ...fields }
}

export function polygon(points: Vec2[], fields: ShapeFields): PolygonShape {
  return { kind: 'polygon', points, ...fields }
}

export function rect(
  x: number,
  y: number,
  width: number,
  height: number,
  fields: ShapeFields,
): RectShape {
  return { kind: 'rect', x, y, width, height, ...fields }
}

export function circle(center: Vec2, r: number, fields: ShapeFields): CircleShape {
  return { kind: 'circle', cx: center.x, cy: center.y, r, ...fields }
}

/** A square with its sides parallel to the drawing. */
export function square({ x, y }: Vec2, half: number, fields: ShapeFields): PolygonShape {
  const points = [
    { x: x - half, y: y - half },
    { x: x + half, y: y - half },
    { x: x + half, y: y + half },
    { x: x - half, y: y + half },
  ]
  return polygon(points, fields)
}

/** The X inside a circle of radius `r`. */
export function diagonals({ x, y }: Vec2, r: number, fields: ShapeFields): LineShape[] {
  const d = r / Math.SQRT2
  return [
    line({ x: x - d, y: y - d }, { x: x + d, y: y + d }, fields),
    line({ x: x - d, y: y + d }, { x: x + d, y: y - d }, fields),
  ]
}

/** To 0.1, halves upward, never a negative zero. */
export function round1(value: number): number {
  return Math.round(value * 10) / 10 + 0
}

/** Builders of path commands; callers join them with one blank. */
export const pathD = {
  move: (to: Vec2): string => `M${pathNumber(to.x)} ${pathNumber(to.y)}`,
  line: (to: Vec2): string => `L${pathNumber(to.x)} ${pathNumber(to.y)}`,
  arc: (radius: number, to: Vec2, sweep: 0 | 1, large: 0 | 1 = 0): string => {
    const r = pathNumber(radius)
    return `A${r} ${r} 0 ${large} ${sweep} ${pathNumber(to.x)} ${pathNumber(to.y)}`
  },
  close: (): string => 'Z',
}

function pathNumber(value: number): string {
  return Number.isFinite(value) ? String(round1(value)) : '0'
}

/** Rotation that keeps a text along `direction` readable, in degrees from −95 (excluded) to 85. */
export function readableAngle(direction: Vec2): number {
  const angle = deg(Math.atan2(direction.y, direction.x))
  if (angle > 85) return round1(angle - 180) || 0
  if (angle <= -95) return round1(angle + 180) || 0
  return round1(angle) || 0
}

/** Square metres: 12 345 678 mm² gives "12,35 м²". */
export function formatArea(areaMm2: number): string {
  return `${squareMetres(areaMm2)} м²`
}

/** The number alone. All areas are rounded here, so that a room has the same on the phone and on paper. */
export function squareMetres(areaMm2: number): string {
  const hundredths = Math.round(Math.round(areaMm2) / 10_000)
  return (hundredths / 100).toFixed(2).replace('.', ',')
}

/** Whole millimetres, with "≈" before an approximate one. */
export function formatLength(length: number, approx = false): string {
  return `${approx ? '≈' : ''}${Math.round(length)}`
}
