// The walls of a room's plan: bands broken at openings, and outside them each wall's length
// and number. All of it lies on the outer side, −v in a wall's frame.
//
//            ②               number in a ring
//           1450              value
//   ╱──────────────────╱     dimension line
//   ████████░░░░████████     band, broken at an opening
//
// Where the room turns outward (a reflex corner) two dimension lines meet and have no tick.

import type { ResolvedElement } from '../room/elements.ts'
import {
  clamp,
  cross,
  distance,
  isReflex,
  type Vec2,
  wallFrame,
  wallPoint,
} from '../room/geometry.ts'
import { OPENING_TYPES } from '../room/kinds.ts'
import type { Box } from '../room/outlines.ts'
import type { SolvedRoom, SolvedWall } from '../room/solver.ts'
import { shapeBox, textBox, textWidth } from './boxes.ts'
import { tick } from './dimensions.ts'
import { lengthApprox } from './element-marks.ts'
import type { LabelPlacer } from './label-placer.ts'
import {
  circle,
  formatLength,
  line,
  polygon,
  readableAngle,
  type Shape,
  shapeMarks,
  type TextShape,
} from './shapes.ts'

/** What every piece of one plan is drawn with. */
export interface PlanSheet {
  solved: SolvedRoom
  textSize: number
  wallThickness: number
  placer: LabelPlacer
}

/** Closer than this to a wall's end counts as the end, mm. */
const END_SLACK = 1e-6

/** Solid stretches of every wall. Slanted ones reserve nothing: their boxes would be too wide. */
export function wallBands(sheet: PlanSheet, elements: readonly ResolvedElement[]): Shape[] {
  const { solved, placer } = sheet
  const bands: Shape[] = []
  for (const wall of solved.walls) {
    const openings = elements.filter(
      ({ element }) => element.wallId === wall.wallId && OPENING_TYPES.includes(element.type),
    )
    const alongAxis = Math.abs(wall.dir.x) < 1e-6 || Math.abs(wall.dir.y) < 1e-6
    for (const [from, to] of solidPieces(wall.fittedLength, openings)) {
      const band = polygon(bandOutline(sheet, wall, from, to), {
        role: 'wall',
        ...shapeMarks(wall.wallId, solved.status !== 'ok'),
      })
      if (alongAxis) placer.reserve(shapeBox(band))
      bands.push(band)
    }
  }
  return bands
}

/** The stretches of a wall between its openings. Empty ones stay at a corner, to fill it. */
function solidPieces(length: number, openings: readonly ResolvedElement[]): [number, number][] {
  const onWall = (u: number): number => clamp(u, 0, length)
  const gaps = openings
    .map(({ offset, width }): [number, number] => [onWall(offset), onWall(offset + width)])
    .filter(([from, to]) => to > from)
    .sort((a, b) => a[0] - b[0])

  const pieces: [number, number][] = []
  let solidFrom = 0
  for (const [from, to] of gaps) {
    if (pieces.length === 0 || from > solidFrom) pieces.push([solidFrom, from])
    solidFrom = Math.max(solidFrom, to)
  }
  pieces.push([solidFrom, length])

  return pieces.filter(
    ([from, to]) => to - from > END_SLACK || from <= END_SLACK || to >= length - END_SLACK,
  )
}

function bandOutline(sheet: PlanSheet, wall: SolvedWall, from: number, to: number): Vec2[] {
  const { solved, wallThickness } = sheet
  const at = wallFrame(wall)
  const reachesEnd = to >= wall.fittedLength - END_SLACK
  const reachesStart = from <= END_SLACK
  const nextCorner = (wall.index + 1) % solved.walls.length
  return [
    at(from, 0),
    at(to, 0),
    reachesEnd ? outerCorner(solved.walls, nextCorner, wallThickness) : at(to, -wallThickness),
    reachesStart ? outerCorner(solved.walls, wall.index, wallThickness) : at(from, -wallThickness),
  ]
}

/** Where the outer faces of two walls meet, `away` from their corner. */
function outerCorner(walls: readonly SolvedWall[], corner: number, away: number): Vec2 {
  const before = walls.at(corner - 1)!
  const after = walls[corner]!
  const point = after.start
  const onAfter = wallPoint(after, 0, -away)
  const turn = cross(before.dir, after.dir)
  if (Math.abs(turn) < 1e-6) return onAfter

  const onBefore = { x: point.x - before.normal.x * away, y: point.y - before.normal.y * away }
  const toAfter = { x: onAfter.x - onBefore.x, y: onAfter.y - onBefore.y }
  const run = cross(toAfter, after.dir) / turn
  const meeting = { x: onBefore.x + before.dir.x * run, y: onBefore.y + before.dir.y * run }
  return distance(meeting, point) > 4 * away ? onAfter : meeting
}

/** Distance of the dimension lines from the walls' inner faces. */
function dimensionDistance({ wallThickness, textSize }: PlanSheet): number {
  return wallThickness + 0.8 * textSize
}

export function wallDimensionLines(sheet: PlanSheet): Shape[] {
  const { solved, textSize, wallThickness, placer } = sheet
  const { walls } = solved
  const away = dimensionDistance(sheet)

  const shapes = walls.flatMap((wall) => {
    const fields = { role: 'dimension', refId: wall.wallId } as const
    const ends = [
      { u: 0, corner: wall.index },
      { u: wall.fittedLength, corner: (wall.index + 1) % walls.length },
    ].map(({ u, corner }) => {
      const reflex = isReflex(walls, corner)
      const at = reflex ? outerCorner(walls, corner, away) : wallPoint(wall, u, -away)
      return { u, at, reflex }
    })

    const pieces: Shape[] = [line(ends[0]!.at, ends[1]!.at, fields)]
    for (const { u, at, reflex } of ends) {
      if (reflex) continue
      pieces.push(
        tick(at, wall.dir, 0.45 * textSize, wall.wallId),
        line(
          wallPoint(wall, u, -(wallThickness + 0.15 * textSize)),
          wallPoint(wall, u, -(away + 0.3 * textSize)),
          fields,
        ),
      )
    }
    return pieces
  })

  for (const box of shapes.map(shapeBox)) {
    const thin = Math.min(box.maxX - box.minX, box.maxY - box.minY) < 0.1 * textSize
    if (thin) placer.reserve(box)
  }
  return shapes
}

/** A wall's length and number, each in the walls' order. */
export interface WallLabels {
  values: Shape[]
  numbers: Shape[]
}

/** Short walls choose first: they have the fewest places. */
export function wallLabels(sheet: PlanSheet): WallLabels {
  const { walls } = sheet.solved
  const shortestFirst = [...walls].sort((a, b) => a.fittedLength - b.fittedLength)

  const values = new Map(shortestFirst.map((wall) => [wall, placeValue(sheet, wall)]))
  const numbers = new Map(
    shortestFirst.map((wall) => [wall, placeNumber(sheet, wall, values.get(wall)!)]),
  )
  return {
    values: walls.map((wall) => values.get(wall)!.text),
    numbers: walls.flatMap((wall) => numbers.get(wall)!),
  }
}

interface PlacedValue {
  text: TextShape
  /** How far the value moved along the wall from its middle. */
  shift: number
}

function valueSize(sheet: PlanSheet): number {
  return 0.9 * sheet.textSize
}

/** Shares of its own width by which a value may move along its wall, in order. */
const VALUE_SHIFTS = [0, 0.25, -0.25, 0.5, -0.5, 0.75, -0.75, 1, -1]

function placeValue(sheet: PlanSheet, wall: SolvedWall): PlacedValue {
  const { textSize, placer } = sheet
  const approx = lengthApprox(wall)
  const text = formatLength(wall.length, approx)
  const size = valueSize(sheet)
  const width = textWidth(text, size)
  const away = dimensionDistance(sheet) + 0.2 * textSize + size / 2
  const rotate = readableAngle(wall.dir)
  const furthest = Math.max(0, (wall.fittedLength - width) / 2) + 0.25 * width

  const candidates = VALUE_SHIFTS.map((share) => share * width)
    .filter((shift) => Math.abs(shift) <= furthest)
    .map((shift): PlacedValue => {
      const shape: TextShape = {
        kind: 'text',
        role: 'dimension-text',
        ...wallPoint(wall, wall.fittedLength / 2 + shift, -away),
        text,
        size,
        anchor: 'middle',
        ...(rotate !== 0 && { rotate }),
        ...shapeMarks(wall.wallId, approx),
      }
      return { text: shape, shift }
    })
  return candidates[placer.place(candidates, (candidate) => textBox(candidate.text))]!
}

/** The wall's number in a ring, beyond its value or beside it. */
function placeNumber(sheet: PlanSheet, wall: SolvedWall, { text, shift }: PlacedValue): Shape[] {
  const { solved, textSize, placer } = sheet
  const r = 0.62 * textSize
  const line = dimensionDistance(sheet)
  const beyond = line + 0.2 * textSize + valueSize(sheet) + 0.25 * textSize + r
  const beside = Math.max(line + 0.2 * textSize + valueSize(sheet) / 2, line + 0.15 * textSize + r)
  const aside = textWidth(text.text, text.size) / 2 + 0.3 * textSize + r

  const at = (along: number, away: number): Vec2 =>
    wallPoint(wall, wall.fittedLength / 2 + along, -away)
  const over = at(shift, beyond)
  const others = [
    at(shift + 2.5 * r, beyond),
    at(shift - 2.5 * r, beyond),
    at(shift, beyond + 2.4 * r),
  ]
  const towardEnd = at(shift + aside, beside)
  const towardStart = at(shift - aside, beside)

  // Beside a reflex corner the next wall's labels are near, so the ring keeps to the other side.
  const startReflex = isReflex(solved.walls, wall.index)
  const endReflex = isReflex(solved.walls, (wall.index + 1) % solved.walls.length)
  let places = [over, towardEnd, towardStart, ...others]
  if (endReflex && !startReflex) places = [towardStart, over, ...others, towardEnd]
  if (startReflex && !endReflex) places = [towardEnd, over, ...others, towardStart]

  const center = places[placer.place(places, (place) => boxAround(place, r))]!
  const fields = { role: 'label', refId: wall.wallId } as const
  return [
    circle(center, r, fields),
    {
      kind: 'text',
      ...center,
      text: String(wall.index + 1),
      size: 0.8 * textSize,
      anchor: 'middle',
      bold: true,
      ...fields,
    },
  ]
}

function boxAround({ x, y }: Vec2, r: number): Box {
  return { minX: x - r, minY: y - r, maxX: x + r, maxY: y + r }
}
