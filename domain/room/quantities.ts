// What an estimate takes from a measured room: areas, lengths and counts.
// Computed in millimetres, given in metres and square metres. No value is below 0; one that had to
// be held there is approximate. A value that can't be computed is null and says why, in Russian.

import type { QuantityFormula } from '../records/estimates.ts'
import type { ElementType } from '../records/room.ts'
import type { RoomAnalysis } from './analysis.ts'
import { protrusions, type ResolvedElement } from './elements.ts'
import { acceptedElement, DOORWAY_TYPES, OPENING_TYPES, wallHeight } from './kinds.ts'
import type { SolvedWall } from './solver.ts'

export type QuantityUnit = 'm2' | 'm' | 'pcs'

export const FORMULA_UNITS: Record<QuantityFormula, QuantityUnit> = {
  floor_area: 'm2',
  ceiling_area: 'm2',
  wall_area_gross: 'm2',
  wall_area_net: 'm2',
  perimeter: 'm',
  plinth_length: 'm',
  opening_slopes_length: 'm',
  element_count: 'pcs',
}

/** How many square millimetres, millimetres or pieces make one unit. */
const UNIT_SIZE: Record<QuantityUnit, number> = { m2: 1_000_000, m: 1000, pcs: 1 }

/** Boxes this close to a corner or to the ceiling stand in it. */
const TOUCHING_MM = 20

export interface QuantityQuery {
  formula: QuantityFormula
  roomId: string
  /** Only this wall. */
  wallId?: string | null
  /** The opening whose slopes are wanted. */
  elementId?: string | null
  /** The kind to count; all kinds without it. */
  elementType?: ElementType | '' | null
}

export interface QuantityResult {
  value: number | null
  unit: QuantityUnit
  /** Rests on a doubtful outline or on a typical size. */
  approximate: boolean
  /** Why there is no value. */
  missing: readonly string[]
}

export interface RoomQuantities {
  floorArea: QuantityResult
  ceilingArea: QuantityResult
  wallAreaGross: QuantityResult
  wallAreaNet: QuantityResult
  perimeter: QuantityResult
  plinthLength: QuantityResult
}

/** A sum in millimetres, square millimetres or pieces, or the reason why there is none. */
type Sum = { readonly total: number; readonly approximate: boolean } | string

export function roomSummary(analysis: RoomAnalysis): RoomQuantities {
  const whole = (formula: QuantityFormula) =>
    computeQuantity(analysis, { formula, roomId: analysis.room.id })
  return {
    floorArea: whole('floor_area'),
    ceilingArea: whole('ceiling_area'),
    wallAreaGross: whole('wall_area_gross'),
    wallAreaNet: whole('wall_area_net'),
    perimeter: whole('perimeter'),
    plinthLength: whole('plinth_length'),
  }
}

export function computeQuantity(analysis: RoomAnalysis, query: QuantityQuery): QuantityResult {
  const unit = FORMULA_UNITS[query.formula]
  const sum = sumOf(analysis, query)
  if (typeof sum === 'string') {
    return { value: null, unit, approximate: false, missing: [`${analysis.room.name}: ${sum}`] }
  }
  return {
    value: Math.max(0, sum.total) / UNIT_SIZE[unit],
    unit,
    approximate: sum.approximate || sum.total < 0,
    missing: [],
  }
}

function sumOf(analysis: RoomAnalysis, query: QuantityQuery): Sum {
  const { formula, wallId, elementId, elementType } = query
  if (formula === 'element_count') return elementCount(analysis, elementType || null)

  const { status } = analysis.solved
  if (status === 'invalid' || status === 'underdetermined') {
    return 'контур не построен — не хватает замеров.'
  }
  const walls = analysis.solved.walls.filter((wall) => !wallId || wall.wallId === wallId)
  if (walls.length === 0) return 'нет такой стены.'

  const sum = sumOnOutline(analysis, formula, walls, elementId)
  if (typeof sum === 'string') return sum
  const doubtful = status !== 'ok' || walls.some(({ lengthDerived }) => lengthDerived)
  return { total: sum.total, approximate: sum.approximate || doubtful }
}

function sumOnOutline(
  analysis: RoomAnalysis,
  formula: Exclude<QuantityFormula, 'element_count'>,
  walls: readonly SolvedWall[],
  elementId: string | null | undefined,
): Sum {
  switch (formula) {
    case 'floor_area':
      return areaWithout(analysis, protrusions(analysis.elements))
    case 'ceiling_area':
      return areaWithout(
        analysis,
        protrusions(analysis.elements).filter((box) => reachesCeiling(analysis, box)),
      )
    case 'perimeter':
      return runOf(analysis, walls, [])
    case 'plinth_length':
      return runOf(analysis, walls, DOORWAY_TYPES)
    case 'wall_area_gross':
      return wallArea(analysis, walls, false)
    case 'wall_area_net':
      return wallArea(analysis, walls, true)
    case 'opening_slopes_length':
      return slopesOf(analysis, elementId)
  }
}

/** A frame of sockets counts as many as it holds. Needs no outline. */
function elementCount({ room }: RoomAnalysis, type: ElementType | null): Sum {
  const counted = (room.elements ?? []).filter(
    (element) => acceptedElement(element) && (type === null || element.type === type),
  )
  const pieces = counted.map((element) => (element.type === 'socket' ? (element.gang ?? 1) : 1))
  return { total: pieces.reduce((sum, count) => sum + count, 0), approximate: false }
}

function areaWithout({ solved }: RoomAnalysis, boxes: readonly ResolvedElement[]): Sum {
  return {
    total: boxes.reduce((area, { width, depth }) => area - width * depth, solved.area),
    approximate: boxes.some(({ assumed }) => assumed.length > 0),
  }
}

function reachesCeiling({ room }: RoomAnalysis, box: ResolvedElement): boolean {
  const ceiling = wallHeight(room, room.walls[box.wall.index]!)
  return ceiling === undefined || box.elevation + box.height >= ceiling - TOUCHING_MM
}

/** The length along the walls around all protrusions, less the given elements on the floor. */
function runOf(
  analysis: RoomAnalysis,
  walls: readonly SolvedWall[],
  gaps: readonly ElementType[],
): Sum {
  let total = 0
  let approximate = false
  for (const wall of walls) {
    const detour = protrusionAdjustment(analysis, wall)
    total += wall.length + detour.length
    approximate ||= detour.approximate
    for (const { element, elevation, width, assumed } of elementsOn(analysis, wall)) {
      if (elevation > 0 || !gaps.includes(element.type)) continue
      total -= width
      approximate ||= assumed.includes('width')
    }
  }
  return { total, approximate }
}

/** The walls' faces; the net area is without openings and with the sides of protrusions. */
function wallArea(analysis: RoomAnalysis, walls: readonly SolvedWall[], net: boolean): Sum {
  let total = 0
  let approximate = false
  for (const wall of walls) {
    const height = wallHeight(analysis.room, analysis.room.walls[wall.index]!)
    if (height === undefined) return 'нет высоты потолка.'

    total += wall.length * height
    if (!net) continue
    for (const resolved of elementsOn(analysis, wall)) {
      if (!OPENING_TYPES.includes(resolved.element.type)) continue
      total -= clippedArea(resolved, wall.length, height)
      approximate ||= resolved.assumed.length > 0
    }
    const sides = protrusionAdjustment(analysis, wall)
    total += sides.areaForHeight
    approximate ||= sides.approximate
  }
  return { total, approximate }
}

/** Both sides and the head of one window, door or opening. */
function slopesOf(analysis: RoomAnalysis, elementId: string | null | undefined): Sum {
  const opening = analysis.elements.find(
    ({ element }) => element.id === elementId && acceptedElement(element),
  )
  if (!opening || !OPENING_TYPES.includes(opening.element.type)) {
    return 'укажите окно, дверь или проём.'
  }
  return {
    total: 2 * opening.height + opening.width,
    approximate: opening.assumed.includes('height') || opening.assumed.includes('width'),
  }
}

/**
 * What protrusions add to one wall's run and face. A box adds the sides that stand free; one in a
 * corner also hides its depth of the neighbouring wall, so that the whole perimeter stays the same:
 *
 *   ──┐  ┌──      ──┐ │
 *     └──┘          └─┤     the neighbour loses what the box's side adds
 *    + 2 sides        │
 */
export function protrusionAdjustment(
  analysis: RoomAnalysis,
  wall: SolvedWall,
): { length: number; areaForHeight: number; approximate: boolean } {
  const count = analysis.solved.walls.length
  const next = (wall.index + 1) % count
  const previous = (wall.index + count - 1) % count

  let length = 0
  let areaForHeight = 0
  let approximate = false
  for (const box of protrusions(analysis.elements)) {
    const atStart = box.offset <= TOUCHING_MM
    const atEnd = box.offset + box.width >= box.wall.length - TOUCHING_MM

    let sides = 0
    if (box.wall.index === wall.index) sides = 2 - Number(atStart) - Number(atEnd)
    else if (box.wall.index === next && atStart) sides = -1
    else if (box.wall.index === previous && atEnd) sides = -1
    else continue

    length += sides * box.depth
    areaForHeight += sides * box.depth * box.height
    approximate ||= box.assumed.length > 0
  }
  return { length, areaForHeight, approximate }
}

function elementsOn({ elements }: RoomAnalysis, wall: SolvedWall): ResolvedElement[] {
  return elements.filter(
    (resolved) => resolved.wall.index === wall.index && acceptedElement(resolved.element),
  )
}

/** The part of a box that lies on the wall's face. */
function clippedArea(box: ResolvedElement, wallLength: number, height: number): number {
  const along = Math.min(box.offset + box.width, wallLength) - Math.max(box.offset, 0)
  const up = Math.min(box.elevation + box.height, height) - Math.max(box.elevation, 0)
  return Math.max(0, along) * Math.max(0, up)
}
