// Fits a room's outline to its measurements and says whether the outline can be trusted.
// Millimetres; angles in records and results are degrees. Corner 0 is the origin and wall 0 runs
// along the x axis. Nothing throws: every trouble shows in the status and in the residuals.

import type { Diagonal, Room } from '../records/room.ts'
import {
  add,
  deg,
  distance,
  inwardNormal,
  normalize,
  type Polygon,
  rad,
  segmentsIntersect,
  signedArea,
  sub,
  type Vec2,
  type WallLine,
  wrapPi,
} from './geometry.ts'
import { median } from './lists.ts'
import { fitOutline, settlesOutline, type Term } from './outline-fit.ts'

export interface SolveOptions {
  /** The least tolerance for the gap of an outline that does not close. */
  closureTolMm: number
  /** The same as a share of the perimeter; the larger of the two holds. */
  closureTolRatio: number
  /** The largest accepted gap between a measured length and the fitted one. */
  inconsistencyTolMm: number
}

export const DEFAULT_SOLVE_OPTIONS: SolveOptions = {
  closureTolMm: 20,
  closureTolRatio: 0.002,
  inconsistencyTolMm: 25,
}

/**
 * ok: the outline holds. approximate: the measured walls leave a gap. inconsistent: measurements
 * contradict each other. underdetermined: too few of them. invalid: no outline, or a crossing one.
 */
export type SolveStatus = 'ok' | 'approximate' | 'inconsistent' | 'underdetermined' | 'invalid'

export interface SolvedWall extends WallLine {
  wallId: string
  index: number
  end: Vec2
  fittedLength: number
  /** As measured, else the fitted length in whole millimetres. */
  length: number
  measuredLength?: number
  /** How much longer the fitted wall is than the measured one. */
  lengthResidual?: number
  /** Not measured, but settled by the other measurements. */
  lengthDerived: boolean
  /** Fitted interior angle at the wall's end. */
  angleToNext: number
  /** The crew did not measure that angle. */
  angleAssumed: boolean
}

export interface DiagonalResidual {
  diagonalId: string
  /** How much longer the fitted diagonal is than the measured one. */
  residual: number
}

export interface SolvedRoom {
  roomId: string
  status: SolveStatus
  /** Corner i is the start of wall i. Empty for fewer than three walls, as are the walls. */
  corners: Polygon
  walls: readonly SolvedWall[]
  /** The gap that the measured walls leave, when all of them are measured. */
  closureError?: number
  closureTol: number
  /** Measured items alone settle the outline: no angle was assumed to be square. */
  shapeFromMeasurements: boolean
  /** By how much the interior angles miss their due sum; only when they do. */
  angleSumMismatch?: number
  selfIntersecting: boolean
  area: number
  perimeter: number
  /** One for each diagonal between two different corners of the room. */
  diagonalResiduals: readonly DiagonalResidual[]
}

/** The angle at a corner of which nothing is known. */
const ASSUMED_ANGLE = 90
const ANGLE_SUM_TOL = 0.5
/** The length of every wall in a room without a single measured one. */
const FALLBACK_LENGTH = 3000

/** How much a derived corner must count among the terms; real rooms reach ten times as much. */
const FIRM_HOLD = 1e-4

/** The miss of each kind of item that weighs as much as the others: mm, and radians for angles. */
const UNIT = { length: 5, diagonal: 8, measuredAngle: rad(0.5), assumedAngle: rad(1) }

export function solveRoom(room: Room, options: Partial<SolveOptions> = {}): SolvedRoom {
  const { closureTolMm, closureTolRatio, inconsistencyTolMm } = {
    ...DEFAULT_SOLVE_OPTIONS,
    ...options,
  }
  const count = room.walls.length
  if (count < 3) {
    return {
      roomId: room.id,
      status: 'invalid',
      corners: [],
      walls: [],
      closureTol: closureTolMm,
      shapeFromMeasurements: false,
      selfIntersecting: false,
      area: 0,
      perimeter: 0,
      diagonalResiduals: [],
    }
  }

  const walk = walkAlong(room)
  const diagonals = (room.diagonals ?? []).filter(
    ({ fromCorner, toCorner }) => fromCorner < count && toCorner < count && fromCorner !== toCorner,
  )
  const terms = termsOf(room, diagonals)
  const measured = terms.filter(({ hard }) => hard)
  const outlineAsMeasured = diagonals.length > 0 ? settledOutline(measured, walk) : null
  const outline = outlineAsMeasured ?? settledOutline(terms, walk)
  const shapeFromMeasurements = outlineAsMeasured !== null
  const settled = outline !== null
  const corners = outline ?? walk.corners

  const walls = room.walls.map((_, i) => solvedWall(room, corners, i, settled))
  const diagonalResiduals = diagonals.map(({ id, fromCorner, toCorner, length }) => ({
    diagonalId: id,
    residual: distance(corners[fromCorner]!, corners[toCorner]!) - length,
  }))
  const perimeter = walls.reduce((sum, { fittedLength }) => sum + fittedLength, 0)
  const closureTol = Math.max(closureTolMm, closureTolRatio * perimeter)
  const selfIntersecting = isSelfIntersecting(corners)
  const angleSumMismatch =
    room.walls.reduce((sum, { angleToNext = ASSUMED_ANGLE }) => sum + angleToNext, 0) -
    (count - 2) * 180
  const anglesMiss = Math.abs(angleSumMismatch) > ANGLE_SUM_TOL
  const largestMiss = Math.max(
    ...walls.map(({ lengthResidual = 0 }) => Math.abs(lengthResidual)),
    ...diagonalResiduals.map(({ residual }) => Math.abs(residual)),
  )

  const status = (): SolveStatus => {
    if (anglesMiss) return 'inconsistent'
    // Before the crossing: walls of a guessed length cross without anybody's fault.
    if (!settled) return 'underdetermined'
    if (selfIntersecting) return 'invalid'
    if (largestMiss > inconsistencyTolMm) return 'inconsistent'
    if (shapeFromMeasurements || walk.gap === undefined) return 'ok'
    return walk.gap > closureTol ? 'approximate' : 'ok'
  }

  return {
    roomId: room.id,
    status: status(),
    corners,
    walls,
    ...(walk.gap !== undefined && { closureError: walk.gap }),
    closureTol,
    shapeFromMeasurements,
    ...(anglesMiss && { angleSumMismatch }),
    selfIntersecting,
    area: Math.abs(signedArea(corners)),
    perimeter,
    diagonalResiduals,
  }
}

interface Walk {
  corners: Polygon
  /** Between the walk's end and its start; only when every wall is measured. */
  gap?: number
}

/** The corners met when walking the walls as measured. */
function walkAlong({ walls }: Room): Walk {
  const lengths = walls.flatMap(({ length }) => length ?? [])
  const fallback = median(lengths) ?? FALLBACK_LENGTH
  const corners: Vec2[] = []
  let at: Vec2 = { x: 0, y: 0 }
  let heading = 0
  for (const { length = fallback, angleToNext = ASSUMED_ANGLE } of walls) {
    corners.push(at)
    at = add(at, { x: length * Math.cos(heading), y: length * Math.sin(heading) })
    heading += rad(180 - angleToNext)
  }
  return lengths.length === walls.length ? { corners, gap: distance(at, corners[0]!) } : { corners }
}

/**
 * The outline that agrees best with the terms, or null when they leave a wall's length open.
 *
 * Opposite walls of 4598 and 4594 mm seem to settle the other two: the longer these are, the closer
 * to square are the corners. The fit then draws the room out to 45 metres, where next to nothing
 * holds its corners any more. So a room with unmeasured walls is judged again once it is fitted.
 */
function settledOutline(terms: readonly Term[], walk: Walk): Polygon | null {
  if (!settlesOutline(terms, walk.corners)) return null

  const corners = fitOutline(terms, walk.corners)
  const allMeasured = walk.gap !== undefined
  return allMeasured || settlesOutline(terms, corners, FIRM_HOLD) ? corners : null
}

/** All that the outline should agree with: lengths, then diagonals, then angles. */
function termsOf({ walls }: Room, diagonals: readonly Diagonal[]): Term[] {
  const corner = (i: number) => i % walls.length
  return [
    ...walls.flatMap(({ length }, i): Term[] =>
      length === undefined
        ? []
        : [{ corners: [i, corner(i + 1)], target: length, unit: UNIT.length, hard: true }],
    ),
    ...diagonals.map(
      ({ fromCorner, toCorner, length }): Term => ({
        corners: [fromCorner, toCorner],
        target: length,
        unit: UNIT.diagonal,
        hard: true,
      }),
    ),
    ...walls.map(
      ({ angleToNext }, i): Term => ({
        corners: [i, corner(i + 1), corner(i + 2)],
        target: rad(angleToNext ?? ASSUMED_ANGLE),
        unit: angleToNext === undefined ? UNIT.assumedAngle : UNIT.measuredAngle,
        hard: angleToNext !== undefined,
      }),
    ),
  ]
}

function solvedWall(room: Room, corners: Polygon, index: number, settled: boolean): SolvedWall {
  const { id, length: measured, angleToNext } = room.walls[index]!
  const next = (index + 1) % corners.length
  const start = corners[index]!
  const end = corners[next]!
  const dir = normalize(sub(end, start))
  const fittedLength = distance(start, end)

  return {
    wallId: id,
    index,
    start,
    end,
    dir,
    normal: inwardNormal(dir),
    fittedLength,
    length: measured ?? Math.round(fittedLength),
    ...(measured !== undefined && {
      measuredLength: measured,
      lengthResidual: fittedLength - measured,
    }),
    lengthDerived: measured === undefined && settled,
    angleToNext: deg(interiorAngle(corners, next)),
    angleAssumed: angleToNext === undefined,
  }
}

/** The interior angle in radians at corner `i` of a counter-clockwise outline. */
export function interiorAngle(corners: Polygon, i: number): number {
  const count = corners.length
  const before = sub(corners[i]!, corners[(i + count - 1) % count]!)
  const after = sub(corners[(i + 1) % count]!, corners[i]!)
  return Math.PI - wrapPi(Math.atan2(after.y, after.x) - Math.atan2(before.y, before.x))
}

/** Whether two walls cross. Walls that only touch do not. */
function isSelfIntersecting(corners: Polygon): boolean {
  const count = corners.length
  for (let i = 0; i < count; i++) {
    for (let j = i + 2; j < count; j++) {
      if (i === 0 && j === count - 1) continue
      if (segmentsIntersect(corners[i]!, corners[i + 1]!, corners[j]!, corners[(j + 1) % count]!)) {
        return true
      }
    }
  }
  return false
}
