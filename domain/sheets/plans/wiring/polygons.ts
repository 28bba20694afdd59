// Where boxes and straight lines meet the outlines of rooms on a sheet. Searches for places ask this
// thousands of times, so outlines that lie far away are refused by their bounds.

import { boundsOf, type SheetBox, type SheetPoint } from '../../base/boxes.ts'
import { type Segment, segmentHitsBox, segmentsCross } from '../../base/segments.ts'
import { cornersOf } from './vectors.ts'

/** A closed outline; the last point joins the first. */
export type SheetPolygon = readonly SheetPoint[]

interface Measured {
  box: SheetBox
  edges: readonly Segment[]
}

const measured = new WeakMap<SheetPolygon, Measured>()

function measure(polygon: SheetPolygon): Measured {
  const known = measured.get(polygon)
  if (known) return known

  const edges = polygon.map((end, i): Segment => [polygon.at(i - 1)!, end])
  const fresh = { box: boundsOf(polygon), edges }
  measured.set(polygon, fresh)
  return fresh
}

/** From corner to corner. */
export function edgesOf(polygon: SheetPolygon): readonly Segment[] {
  return measure(polygon).edges
}

export function inPoly([x, y]: SheetPoint, polygon: SheetPolygon): boolean {
  const { box, edges } = measure(polygon)
  if (x < box.x0 || x > box.x1 || y < box.y0 || y > box.y1) return false

  let isInside = false
  for (const [[ax, ay], [bx, by]] of edges) {
    const spans = ay > y !== by > y
    if (spans && x < ((ax - bx) * (y - by)) / (ay - by) + bx) isInside = !isInside
  }
  return isInside
}

/** Whether the box and the room have anything in common, its outline included. */
export function boxHitsPoly(box: SheetBox, polygon: SheetPolygon): boolean {
  const { box: bounds, edges } = measure(polygon)
  if (areApart(box, bounds)) return false
  return (
    edges.some(([a, b]) => segmentHitsBox(a, b, box)) ||
    cornersOf(box).some((corner) => inPoly(corner, polygon))
  )
}

/** Whether the whole box lies inside, its sides clear of the outline. */
export function boxInPoly(box: SheetBox, polygon: SheetPolygon): boolean {
  return (
    cornersOf(box).every((corner) => inPoly(corner, polygon)) &&
    !measure(polygon).edges.some(([a, b]) => segmentHitsBox(a, b, box))
  )
}

/** How many walls the line crosses. */
export function wallCrossings(line: Segment, polygons: readonly SheetPolygon[]): number {
  const around = boundsOf(line)
  let crossings = 0
  for (const polygon of polygons) {
    const { box, edges } = measure(polygon)
    if (areApart(around, box)) continue
    for (const edge of edges) if (segmentsCross(line, edge)) crossings++
  }
  return crossings
}

function areApart(a: SheetBox, b: SheetBox): boolean {
  return a.x1 < b.x0 || a.x0 > b.x1 || a.y1 < b.y0 || a.y0 > b.y1
}
