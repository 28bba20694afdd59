// Which lights a room's ceiling lacks, by what the room is for, its quality class and the illuminance
// of СП 52.13330. Millimetres of the room's outline.

import { SEGMENT_LABELS, segmentRank } from '../../estimate/segments.ts'
import { formatNumberRu } from '../../language/words.ts'
import type { CeilingLightKind, Room, RoomKind } from '../../records/room.ts'
import type { Segment } from '../../records/segments.ts'
import { ceilingLightPoint, ceilingLights } from '../../room/ceiling.ts'
import {
  clamp,
  distance,
  type Polygon,
  signedArea,
  type Vec2,
  wallPoint,
} from '../../room/geometry.ts'
import { sum } from '../../room/lists.ts'
import type { SolvedRoom } from '../../room/solver.ts'
import { shortSide } from '../../routes/room-legs.ts'
import { type CeilingProposal, CeilingSpots } from './ceiling-spots.ts'
import { CEILING_LUMENS, CEILING_LUX, lightsByLux, lightsFor, lumensByLux } from './lux.ts'
import { spotGrid } from './spot-grid.ts'
import { centerOf, type UsableRect, usableRects } from './usable-rects.ts'

export interface CeilingPlacementInput {
  /** Ids of the proposals follow from it. */
  roomId: string
  room: Room
  solved: SolvedRoom
  kind: RoomKind
  segment: Segment
  /** A kitchen's worktop, along its wall. */
  counter?: { wallId: string; u0: number; u1: number } | null
  /** In front of baths and showers; no light hangs over them. */
  wetZones?: readonly Polygon[]
}

export interface CeilingPlacement {
  proposals: readonly CeilingProposal[]
  warnings: readonly string[]
}

/** What the rules of all kinds of rooms read. */
interface Ceiling extends CeilingPlacementInput {
  spots: CeilingSpots
  rects: readonly UsableRect[]
  rank: number
  lux: number
  areaM2: number
  /** The first light that lights the room as a whole. */
  mainLight: Vec2 | null
  hasMainLight: boolean
  hasSpots: boolean
  classText: string
  luxText: string
}

const MAIN_LIGHTS: readonly CeilingLightKind[] = ['chandelier', 'pendant', 'panel']
const ACCENT_LIGHTS: readonly CeilingLightKind[] = ['spot', 'track']

const COMFORT = segmentRank('comfort')
const STANDARD = segmentRank('standard')

const FROM_CHANDELIER = 700

/** The fewest and the most spots, whatever the area asks for. */
const WET_SPOTS = { bathroom: [2, 4], toilet: [1, 2] } as const
/** How much denser a grid may get until enough of its spots are free. */
const DENSER_GRIDS = 4

const APRON_STEP = 700
const APRON_FROM_WALL = 600

const MIN_CORRIDOR_WIDTH = 600
const MAX_CORRIDOR_STEP = 1500

const BY_KIND: Record<RoomKind, (ceiling: Ceiling) => void> = {
  living: lightLivingRoom,
  bedroom: lightLivingRoom,
  other: lightLivingRoom,
  kitchen: lightKitchen,
  bathroom: (ceiling) => lightWetRoom(ceiling, WET_SPOTS.bathroom),
  toilet: (ceiling) => lightWetRoom(ceiling, WET_SPOTS.toilet),
  balcony: (ceiling) => putCenter(ceiling, 'panel', 'Светильник по центру балкона'),
  corridor: lightCorridor,
  hall: lightCorridor,
}

export function autoPlaceCeiling(input: CeilingPlacementInput): CeilingPlacement {
  const { room, solved, kind } = input
  if (solved.corners.length < 3 || solved.walls.length !== solved.corners.length) {
    return { proposals: [], warnings: [] }
  }
  const ceiling = ceilingOf(input)
  BY_KIND[kind](ceiling)

  const { proposals } = ceiling.spots
  const nothingToAdd = proposals.length === 0 && ceilingLights(room).length > 0
  return {
    proposals,
    warnings: nothingToAdd
      ? [`${room.name}: свет на потолке уже стоит — по нормам не добавляем`]
      : [],
  }
}

function ceilingOf(input: CeilingPlacementInput): Ceiling {
  const { roomId, room, solved, kind, segment, wetZones = [] } = input
  const lights = ceilingLights(room)
  const main = lights.filter((light) => MAIN_LIGHTS.includes(light.kind))
  return {
    ...input,
    spots: new CeilingSpots(roomId, room, solved, wetZones),
    rects: usableRects(solved.corners),
    rank: segmentRank(segment),
    lux: CEILING_LUX[kind],
    areaM2: Math.abs(signedArea(solved.corners)) / 1e6,
    mainLight: main[0] ? ceilingLightPoint(solved, main[0]) : null,
    hasMainLight: main.length > 0,
    hasSpots: lights.some((light) => ACCENT_LIGHTS.includes(light.kind)),
    classText: `класс «${SEGMENT_LABELS[segment]}»`,
    luxText: `${CEILING_LUX[kind]} лк по СП 52.13330`,
  }
}

/** A chandelier, and around it the spots that the norm asks for beyond its light. */
function lightLivingRoom(ceiling: Ceiling): void {
  const { rank, lux, areaM2, luxText, classText } = ceiling
  const chandelier = putCenter(ceiling, 'chandelier', `Люстра по центру комнаты — ${classText}`)
  if (rank < COMFORT) return

  const given = ceiling.hasMainLight || chandelier ? CEILING_LUMENS.chandelier : 0
  putGrid(
    ceiling,
    lightsFor(lumensByLux(lux, areaM2) - given, CEILING_LUMENS.spot),
    (size) => `Споты сеткой ${size} вокруг люстры — ${luxText}, ${classText}`,
    chandelier ?? ceiling.mainLight,
  )
}

function lightKitchen(ceiling: Ceiling): void {
  const { rank, lux, areaM2, luxText, classText } = ceiling
  if (rank >= COMFORT) {
    putGrid(
      ceiling,
      lightsByLux(lux, areaM2, CEILING_LUMENS.spot),
      (size) => `Споты сеткой ${size} — ${luxText}, ${classText}`,
    )
    return
  }
  putCenter(ceiling, 'panel', `Светильник по центру кухни — ${classText}`)
  if (rank === STANDARD && !ceiling.hasSpots) lightWorktop(ceiling)
}

function lightWorktop({ spots, solved, counter, classText }: Ceiling): void {
  const wall = solved.walls.find(({ wallId }) => wallId === counter?.wallId)
  if (!counter || !wall) return
  const length = counter.u1 - counter.u0
  if (length < APRON_STEP) return

  const count = Math.max(2, Math.round(length / APRON_STEP))
  const reason = `Споты над рабочей зоной — вдоль фартука, ${APRON_FROM_WALL} мм от стены, ${classText}`
  for (let i = 0; i < count; i++) {
    const point = wallPoint(wall, counter.u0 + (length * (i + 0.5)) / count, APRON_FROM_WALL)
    if (spots.isFree(point)) spots.add('spot', point, reason)
  }
}

function lightWetRoom(ceiling: Ceiling, [least, most]: readonly [number, number]): void {
  const { spots, rects, solved, lux, areaM2, luxText, hasSpots } = ceiling
  if (hasSpots) return

  const wanted = clamp(lightsByLux(lux, areaM2, CEILING_LUMENS.spot), least, most)
  let places: readonly Vec2[] = []
  for (let count = wanted; count <= wanted + DENSER_GRIDS && places.length < wanted; count++) {
    const grid = spotGrid(rects, solved.corners, count, (point) => spots.isFree(point))
    places = grid.points.slice(0, wanted)
  }
  for (const place of places) {
    const reason = `Споты IP44 вне зон 0–1 над ванной и душем — ${luxText}`
    spots.add('spot', place, reason, 'IP44 — влажное помещение')
  }
}

/** Spots down the middle of each leg. */
function lightCorridor({ spots, rects, lux, areaM2, luxText, hasSpots }: Ceiling): void {
  const legs = rects.filter((rect) => shortSide(rect) >= MIN_CORRIDOR_WIDTH)
  const total = sum(legs.map(longSide))
  if (hasSpots || total === 0) return

  const count = lightsByLux(lux, areaM2, CEILING_LUMENS.spot)
  const step = Math.min(MAX_CORRIDOR_STEP, total / count)
  const stepText = formatNumberRu(Math.round(step / 100) / 10)
  const reason = `Споты по оси коридора, шаг ~${stepText} м — ${luxText}`
  for (const leg of legs) {
    const inLeg = Math.max(1, Math.round(longSide(leg) / step))
    for (let i = 0; i < inLeg; i++) {
      const point = pointAlong(leg, (i + 0.5) / inLeg)
      if (spots.isFree(point)) spots.add('spot', point, reason)
    }
  }
}

function longSide({ x0, y0, x1, y1 }: UsableRect): number {
  return Math.max(x1 - x0, y1 - y0)
}

/** On the middle line, at a share of its length. */
function pointAlong({ x0, y0, x1, y1 }: UsableRect, share: number): Vec2 {
  return x1 - x0 >= y1 - y0
    ? { x: x0 + (x1 - x0) * share, y: (y0 + y1) / 2 }
    : { x: (x0 + x1) / 2, y: y0 + (y1 - y0) * share }
}

/** The light's place; null when the room needs none or its centre is taken. */
function putCenter(
  { spots, rects, solved, hasMainLight }: Ceiling,
  kind: CeilingLightKind,
  reason: string,
): Vec2 | null {
  const center = hasMainLight ? null : centerOf(rects, solved.corners)
  if (!center || !spots.isFree(center)) return null

  spots.add(kind, center, reason)
  return center
}

/** `reasonFor` takes the grid's size: "2 × 3". */
function putGrid(
  { spots, rects, solved, hasSpots }: Ceiling,
  count: number,
  reasonFor: (size: string) => string,
  avoid: Vec2 | null = null,
): void {
  if (hasSpots) return

  const accept = (point: Vec2): boolean =>
    spots.isFree(point) && (!avoid || distance(avoid, point) >= FROM_CHANDELIER)
  const { points, rows, columns } = spotGrid(rects, solved.corners, count, accept)
  for (const point of points) spots.add('spot', point, reasonFor(`${rows} × ${columns}`))
}
