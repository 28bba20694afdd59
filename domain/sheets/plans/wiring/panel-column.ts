// Names the cables that leave the panel, once for all: a column at the panel with a row for each cable in
// its group's colour. In the room if there is a place, else behind the panel's wall, else further away.
//
//   ▪╲                          ─╱▪ wall
//     ╲┌ ВВГнг-LS 3×1,5, гр.1    ╱
//      ├───────────────────     ┌ …    bent where it leaves the wall
//      ├ ВВГнг-LS 3×2,5, гр.2

import {
  boxAround,
  boxesOverlap,
  inflate,
  type SheetBox,
  type SheetPoint,
} from '../../base/boxes.ts'
import { INK, PAPER } from '../../base/inks.ts'
import { PANEL_SYMBOL } from '../../base/plan-symbols.ts'
import type { Segment } from '../../base/segments.ts'
import { textWidth } from '../../base/text.ts'
import type { PanelStart } from './combs.ts'
import type { LabelField, Whereabouts } from './label-field.ts'
import { CABLE_LABEL_H } from './net-groups.ts'
import { boxInPoly, wallCrossings } from './polygons.ts'
import { moved } from './vectors.ts'

export interface ColumnRow {
  text: string
  color: string
}

/** The rows in one or two columns. */
interface Layout {
  rowsPerColumn: number
  columnWidth: number
  width: number
  height: number
}

interface Place {
  box: SheetBox
  /** From the panel to the column, with a bend behind the wall. */
  path: readonly SheetPoint[]
  /** The column lies to the right of its leader. */
  isToRight: boolean
}

const ROW = CABLE_LABEL_H + 0.7
const COLUMN_GAP = 1.5

/** Returns whether there was a place. */
export function panelColumn(
  field: LabelField,
  { at, dir }: PanelStart,
  rows: readonly ColumnRow[],
): boolean {
  if (rows.length === 0) return false

  // The middle of the panel's symbol.
  const anchor = moved(at, dir, -(0.6 + PANEL_SYMBOL.depth / 2))
  const nearby = (layout: Layout): Place | null =>
    placeInside(field, anchor, layout) ??
    placeBehind(field, anchor, dir, layout) ??
    placeAnywhere(field, anchor, layout)
  const further = (layout: Layout): Place | null => placeAcross(field, anchor, layout)
  const layouts = [1, 2].map((columns) => layoutOf(rows, columns))
  for (const search of [nearby, further]) {
    for (const layout of layouts) {
      const place = search(layout)
      if (!place) continue
      drawColumn(field, rows, layout, place)
      return true
    }
  }
  return false
}

function layoutOf(rows: readonly ColumnRow[], columns: number): Layout {
  const columnWidth = Math.max(...rows.map(({ text }) => textWidth(text, CABLE_LABEL_H))) + 1.2
  const rowsPerColumn = Math.ceil(rows.length / columns)
  const width = columns * columnWidth + (columns - 1) * COLUMN_GAP
  return { rowsPerColumn, columnWidth, width, height: rowsPerColumn * ROW + 0.2 }
}

/** From the panel to the column: neither too flat nor too steep for a leader that starts at a symbol. */
const inside = lazy(() =>
  stepsAround({ step: 1.5, least: 6, most: 80 }).filter(([x, y]) => {
    const [dx, dy] = [Math.abs(x), Math.abs(y)]
    return dy >= 0.4 * dx && dx >= 0.25 * dy
  }),
)

function placeInside(field: LabelField, anchor: SheetPoint, layout: Layout): Place | null {
  const places = { room: field.roomAt(anchor), outside: false }
  return nearestPlace(field, anchor, inside(), layout, places, (end, box) => {
    return (
      isPlaceFree(field, box, 0.6) &&
      wallCrossings([anchor, end], field.rooms) === 0 &&
      mayLeave(field, anchor, anchor, end)
    )
  })
}

/** From where the leader bends to the column. */
const behind = lazy(() => stepsAround({ step: 0.5, least: 1, most: 15 }))
/** How far behind the panel's middle the leader may bend. */
const BENDS = Array.from({ length: 21 }, (_, i) => 2 + i / 2)

/** Outside of all rooms: the leader goes straight back through the wall and bends there. */
function placeBehind(
  field: LabelField,
  anchor: SheetPoint,
  dir: SheetPoint,
  layout: Layout,
): Place | null {
  const isBehindWall = (point: SheetPoint): boolean =>
    wallCrossings([anchor, point], field.rooms) > 0 && field.isFree(boxAround(...point, 0.6), 0.2)
  const bend = BENDS.map((by) => moved(anchor, dir, -by)).find(isBehindWall)
  if (!bend || !mayLeave(field, anchor, anchor, bend)) return null

  const places = { room: null, outside: true }
  const place = nearestPlace(field, bend, behind(), layout, places, (end, box) => {
    return (
      field.isOutside(box) &&
      isPlaceFree(field, box, 0.4) &&
      wallCrossings([bend, end], field.rooms) === 0 &&
      !field.isNearThinLine(bend, end) &&
      mayLeave(field, anchor, bend, end)
    )
  })
  return place && { ...place, path: [anchor, ...place.path] }
}

const anywhere = lazy(() => stepsAround({ step: 1.5, least: 6, most: 60 }))

/** In another room or outside, over walls and dimension lines. */
function placeAnywhere(field: LabelField, anchor: SheetPoint, layout: Layout): Place | null {
  const places = { room: 'any', outside: true } as const
  return nearestPlace(field, anchor, anywhere(), layout, places, (end, box) => {
    return (
      isSomewhere(field, box) &&
      isPlaceFree(field, box, 0.6) &&
      !field.isNearLeader(anchor, end) &&
      mayLeave(field, anchor, anchor, end)
    )
  })
}

const across = lazy(() =>
  stepsAround({ step: 2, least: 6, most: 110 }).filter(([x, y]) => {
    const [dx, dy] = [Math.abs(x), Math.abs(y)]
    return dy >= 0.25 * dx && dx >= 0.25 * dy
  }),
)
/** Each line that the leader crosses counts as so many millimetres more. */
const CROSSING_COST = 6

/** Wherever there is room, though the leader crosses cables: the fewer, the better. */
function placeAcross(field: LabelField, anchor: SheetPoint, layout: Layout): Place | null {
  const places = { room: 'any', outside: true } as const
  let best: { place: Place; cost: number } | null = null
  for (const step of across()) {
    const length = Math.hypot(...step)
    if (best && length >= best.cost) break

    const place = placeAt(field, anchor, step, layout, places)
    if (!place) continue
    const end = place.path[1]!
    const cost = length + CROSSING_COST * crossedBy(field, anchor, end)
    const isBetter = !best || cost < best.cost
    if (!isBetter || !isSomewhere(field, place.box) || !isPlaceFree(field, place.box, 0.6)) continue
    if (field.isNearLeader(anchor, end) || !passesNothing(field, anchor, anchor, end)) continue
    best = { place, cost }
  }
  return best?.place ?? null
}

/** Cables in a harness are one line. */
function crossedBy(field: LabelField, from: SheetPoint, to: SheetPoint): number {
  const cables = new Set(field.crossingsWith(from, to).map(({ at }) => at.map(Math.round).join()))
  return cables.size + field.thinCrossings(from, to) + wallCrossings([from, to], field.rooms)
}

const NO_CABLES: ReadonlySet<string> = new Set()

/** Whether the leader passes no cables and nothing else than the panel itself. */
function mayLeave(
  field: LabelField,
  anchor: SheetPoint,
  from: SheetPoint,
  to: SheetPoint,
): boolean {
  return !field.isForeign(from, to, NO_CABLES) && passesNothing(field, anchor, from, to)
}

function passesNothing(
  field: LabelField,
  anchor: SheetPoint,
  from: SheetPoint,
  to: SheetPoint,
): boolean {
  const panel = boxAround(...anchor, PANEL_SYMBOL.width / 2 + 0.4)
  return field.blockersOn(from, to).every((box) => boxesOverlap(box, panel))
}

/** In one room or outside of all. */
function isSomewhere(field: LabelField, box: SheetBox): boolean {
  return field.isOutside(box) || field.rooms.some((room) => boxInPoly(box, room))
}

function isPlaceFree(field: LabelField, box: SheetBox, margin: number): boolean {
  return field.isFree(box, margin) && !field.crosses(box) && !field.hasThinLine(inflate(box, 0.3))
}

/** The first place that passes. */
function nearestPlace(
  field: LabelField,
  from: SheetPoint,
  steps: readonly SheetPoint[],
  layout: Layout,
  places: Whereabouts,
  isPossible: (end: SheetPoint, box: SheetBox) => boolean,
): Place | null {
  for (const step of steps) {
    const place = placeAt(field, from, step, layout, places)
    if (place && isPossible(place.path[1]!, place.box)) return place
  }
  return null
}

/** With the nearest corner of the column at this step; null where it hardly fits. */
function placeAt(
  field: LabelField,
  from: SheetPoint,
  [dx, dy]: SheetPoint,
  { width, height }: Layout,
  places: Whereabouts,
): Place | null {
  const end: SheetPoint = [from[0] + dx, from[1] + dy]
  const isToRight = dx >= 0
  const x0 = isToRight ? end[0] : end[0] - width
  const y0 = dy >= 0 ? end[1] : end[1] - height
  const box = { x0, y0, x1: x0 + width, y1: y0 + height }
  return field.mayFit(box, places) ? { box, path: [from, end], isToRight } : null
}

/** Steps in all directions, the shortest first. */
function stepsAround({ step, least, most }: { step: number; least: number; most: number }) {
  const count = Math.floor(most / step)
  const along = Array.from({ length: 2 * count + 1 }, (_, i) => (i - count) * step)
  return along
    .flatMap((y) => along.map((x) => ({ point: [x, y] as SheetPoint, length: Math.hypot(x, y) })))
    .filter(({ length }) => length >= least && length <= most)
    .sort((a, b) => a.length - b.length)
    .map(({ point }) => point)
}

function lazy<T>(make: () => T): () => T {
  let made: T | undefined
  return () => {
    made ??= make()
    return made
  }
}

function drawColumn(
  field: LabelField,
  rows: readonly ColumnRow[],
  { rowsPerColumn, columnWidth }: Layout,
  { box, path, isToRight }: Place,
): void {
  const { sheet } = field
  const { x0, y0, x1 } = inflate(box, 0.3)
  sheet.rect(x0, y0, x1 - x0, inflate(box, 0.3).y1 - y0, { w: 0, fill: PAPER })
  if (path.length === 2) sheet.line(...path[0]!, ...path[1]!)
  else sheet.polyline(path)
  sheet.circle(...path[0]!, 0.3, { w: 0, fill: INK.black })

  const side = isToRight ? 1 : -1
  const spine = isToRight ? box.x0 : box.x1
  const lines: Segment[] = [
    [
      [spine, box.y0],
      [spine, box.y0 + Math.min(rowsPerColumn, rows.length) * ROW],
    ],
  ]
  rows.forEach(({ text, color }, i) => {
    const column = Math.floor(i / rowsPerColumn)
    const edge = spine + side * column * (columnWidth + COLUMN_GAP)
    const y = box.y0 + ((i % rowsPerColumn) + 1) * ROW
    const anchor = isToRight ? 'start' : 'end'
    sheet.text(edge + side * 0.6, y - 0.35, text, { h: CABLE_LABEL_H, color, anchor, free: true })
    lines.push([
      [spine, y],
      [edge + side * columnWidth, y],
    ])
  })
  for (const [from, to] of lines) sheet.line(...from, ...to)
  sheet.occupy(box)
  field.add({ box, path, lines })
}
