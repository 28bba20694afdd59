// Where a kitchen's worktop runs and where its appliances stand along it. Millimetres from the start of
// the wall to the middle of each appliance.
//
//   │ fridge │      │ stove │        │ sink │ dishwasher │
//   a        ca                                           b = cb

import type { RoomFinish, TileZone } from '../../records/finishes.ts'
import type { PlumbingFixture } from '../../records/room.ts'
import type { PlacerWall } from './obstacles.ts'
import type { RoomPlacer } from './placer.ts'
import { freeSpan, quietWalls } from './wall-choice.ts'

export interface KitchenLayout {
  wall: PlacerWall
  /** Height of the sockets over the worktop. */
  counterZ: number
  apronTop: number
  /** Null when the sink stands elsewhere. */
  sinkU: number | null
  stoveU: number
  fridgeU: number
  dishwasherU: number | null
  /** The worktop: the free wall without the fridge. */
  ca: number
  cb: number
}

/** Tiles that start lower are no apron but a panel of the whole wall. */
const MIN_APRON_BOTTOM = 600
const APRON_TOP = 1450

const WORKTOP_Z = 900
const MIN_WORKTOP = 1200

const SOCKETS_Z = 1100
const OVER_APRON_BOTTOM = 250
const MIN_SOCKETS_Z = 1000
const MAX_SOCKETS_Z = 1200

/** Every appliance takes this much to both sides of its middle. */
const HALF = 300
/** Slots may touch, but for the noise of measured lengths. */
const SLACK = 1

/** From the sink to the stove, best first. */
const SINK_TO_STOVE = [1000, 1200, 1500, 900, 1800, 2100]
const SEARCH_STEP = 50

type Span = readonly [number, number]

/** Null when no wall is free for a worktop. `wantDishwasher` looks for a place for a new one. */
export function kitchenLayout(
  placer: RoomPlacer,
  finish: RoomFinish,
  wantDishwasher: boolean,
): KitchenLayout | null {
  const wall = worktopWall(placer, finish)
  const span = wall && freeSpan(placer, wall, WORKTOP_Z)
  if (!span || span[1] - span[0] < MIN_WORKTOP) return null

  const [a, b] = span
  const apron = apronOf(finish, wall)
  const onWall = (fixture: PlumbingFixture): number | null =>
    placer.fixtures.find((placed) => placed.fixture === fixture && placed.wallId === wall.id)?.u ??
    null
  const sink = placer.fixtures.find(({ fixture }) => fixture === 'kitchen_sink')
  const sinkU = sink?.wallId === wall.id ? sink.u : null

  const fridgeFirst = sinkU === null || sinkU - a > b - sinkU
  const fridgeU = fridgeFirst ? a + HALF : b - HALF
  const standing = onWall('dishwasher')
  const appliances = [fridgeU, sinkU, standing].filter((u) => u !== null)

  const stoveU = stovePlace(span, appliances, sinkU)
  const dishwasherU =
    standing === null && wantDishwasher && sinkU !== null
      ? besideSink(span, [...appliances, stoveU], sinkU, 2 * HALF)
      : standing
  return {
    wall,
    counterZ: apron ? socketsOver(apron) : SOCKETS_Z,
    apronTop: apron?.topMm ?? APRON_TOP,
    sinkU,
    stoveU,
    fridgeU,
    dishwasherU,
    ca: fridgeFirst ? a + 2 * HALF : a,
    cb: fridgeFirst ? b : b - 2 * HALF,
  }
}

/** At a good distance from the sink, else as near to the middle as it fits. */
function stovePlace(span: Span, appliances: readonly number[], sinkU: number | null): number {
  const [a, b] = span
  const center = (a + b) / 2
  if (sinkU !== null) {
    for (const distance of SINK_TO_STOVE) {
      const u = besideSink(span, appliances, sinkU, distance)
      if (u !== null) return u
    }
  } else {
    for (let shift = 0; shift <= b - a; shift += SEARCH_STEP) {
      const u = [center + shift, center - shift].find((one) => fits(span, appliances, one))
      if (u !== undefined) return u
    }
  }
  return Math.min(b - HALF, Math.max(a + HALF, center))
}

/** On the longer side of the sink if it fits there, else on the other. */
function besideSink(
  span: Span,
  appliances: readonly number[],
  sinkU: number,
  distance: number,
): number | null {
  const [a, b] = span
  const places = [sinkU + distance, sinkU - distance]
  if (b - sinkU < sinkU - a) places.reverse()
  return places.find((u) => fits(span, appliances, u)) ?? null
}

function fits([a, b]: Span, appliances: readonly number[], u: number): boolean {
  return (
    u - HALF >= a - SLACK &&
    u + HALF <= b + SLACK &&
    appliances.every((other) => Math.abs(u - other) >= 2 * HALF - SLACK)
  )
}

/** The wall with an apron, else with the sink, else with the riser, else one without doors and windows. */
function worktopWall(placer: RoomPlacer, finish: RoomFinish): PlacerWall | null {
  const sink = placer.fixtures.find(({ fixture }) => fixture === 'kitchen_sink')
  const riser = placer.obstacles.find(({ kind }) => kind === 'riser')
  return (
    placer.walls.find((wall) => apronOf(finish, wall)) ??
    (sink && placer.wall(sink.wallId)) ??
    (riser && placer.wall(riser.wallId)) ??
    quietWalls(placer)[0] ??
    null
  )
}

function apronOf({ wallOverrides }: RoomFinish, { id }: PlacerWall): TileZone | null {
  const zone =
    wallOverrides && Object.hasOwn(wallOverrides, id) ? wallOverrides[id]?.tileZone : undefined
  return zone && zone.bottomMm >= MIN_APRON_BOTTOM ? zone : null
}

function socketsOver({ bottomMm }: TileZone): number {
  return Math.min(MAX_SOCKETS_Z, Math.max(MIN_SOCKETS_Z, bottomMm + OVER_APRON_BOTTOM))
}
