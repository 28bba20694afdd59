// Where on a room's walls a point may still stand, and the points proposed so far.
// Millimetres: `u` along a wall from its start to the middle of a point, `z` above the floor.
// Every proposal is an obstacle to the next ones at once, so the order of proposing decides who gets
// a contested spot, and its id. The room itself is not changed.

import { type Doorway, roomDoorways } from '../../design/doorways.ts'
import { normPointId } from '../../design/stable-ids.ts'
import type { PlumbingFixture, WallElement } from '../../records/room.ts'
import type { ProposalCategory } from '../../records/tech-plan-exchange.ts'
import type { RoomAnalysis } from '../../room/analysis.ts'
import { pointFrameWidth, type ResolvedElement } from '../../room/elements.ts'
import { distanceToBoundary, type Polygon, pointInPolygon, wallPoint } from '../../room/geometry.ts'
import { acceptedElement, FALLBACK_WALL_HEIGHT, wallHeight } from '../../room/kinds.ts'
import { fixtureOf } from '../../room/plumbing.ts'
import { GAS_POINT_CLEARANCE_MM, type GasSpot, gasDistance, gasSpots } from '../gas-clearance.ts'
import { isInTheWay, type Obstacle, type PointGroup, type WallBox } from './clearances.ts'
import {
  boxOf,
  ELEMENT_OBSTACLES,
  fixtureObstacles,
  type PlacerWall,
  wetZone,
} from './obstacles.ts'
import { elementAt, type Place, type PointProposal, type PointSpec, type Spot } from './points.ts'

export interface PlacerFixture {
  fixture: PlumbingFixture
  wallId: string
  /** Its middle. */
  u: number
}

const SEARCH_STEP = 50
const SEARCH_REACH = 600

const HALF_POINT = 40
const PLUMBING_FRAME = { half: 300, top: 850 }
export const STRIP_HEIGHT = 20

/** Points that share a height share a place only this far apart. */
const NEAR_ALONG = 400
const NEAR_HEIGHT = 400

/** What stays free at the ends and at the top of a wall. */
const EDGES = { point: { side: 150, top: 50 }, strip: { side: 30, top: 0 } }
export const POINT_FROM_CORNER = EDGES.point.side
export const STRIP_FROM_CORNER = EDGES.strip.side

/** From a bath or a shower (ГОСТ Р 50571.7.701). */
const FROM_WATER = 600
/** A light may hang over water from this height on. */
const LIGHT_OVER_WATER = 2250
/** On the wall behind the bath. */
const IN_WATER = 1
/** Of fitted outlines. */
const NOISE = 1e-6

const KEPT_OFF_GAS: readonly PointSpec['category'][] = ['socket', 'switch', 'line']

export class RoomPlacer {
  readonly walls: readonly PlacerWall[]
  /** In the order in which they came. */
  readonly obstacles: Obstacle[] = []
  readonly doors: readonly Doorway[]
  readonly windows: WallBox[] = []
  readonly fixtures: PlacerFixture[] = []
  readonly wetZones: Polygon[] = []
  readonly proposals: PointProposal[] = []
  readonly warnings: string[] = []
  readonly #roomId: string
  readonly #allowed: ReadonlySet<ProposalCategory>
  readonly #elements: readonly ResolvedElement[]
  readonly #byId: ReadonlyMap<string, PlacerWall>
  readonly #obstaclesOn: ReadonlyMap<string, Obstacle[]>
  readonly #gas: readonly GasSpot[]
  readonly #ids: Set<string>

  /**
   * Proposes only points of the allowed categories, and makes their ids from the room's. On the flat's
   * plan it can have more `doors` than its record.
   */
  constructor(
    roomId: string,
    { room, solved, elements }: RoomAnalysis,
    allowed: ReadonlySet<ProposalCategory>,
    doors: readonly Doorway[] = roomDoorways({ elements }),
  ) {
    this.walls = solved.walls.map(({ wallId, index, start, dir, normal, length }) => {
      const height = wallHeight(room, room.walls[index]!) ?? FALLBACK_WALL_HEIGHT
      return { id: wallId, start, dir, normal, length, height }
    })
    this.#roomId = roomId
    this.#allowed = allowed
    this.#elements = elements
    this.#byId = new Map(this.walls.map((wall) => [wall.id, wall]))
    this.#obstaclesOn = new Map(this.walls.map(({ id }) => [id, []]))
    this.#gas = gasSpots(elements)
    this.#ids = new Set(room.elements?.map(({ id }) => id))
    this.doors = doors
    for (const { wallId, u0, u1, z0, z1 } of doors) {
      this.addObstacle({ kind: 'door', wallId, u0, u1, z0, z1 })
    }
    for (const element of elements) this.#addExisting(element)
  }

  allows(category: ProposalCategory): boolean {
    return this.#allowed.has(category)
  }

  wall(id: string): PlacerWall | undefined {
    return this.#byId.get(id)
  }

  obstaclesOn(wallId: string): readonly Obstacle[] {
    return this.#obstaclesOn.get(wallId) ?? []
  }

  addObstacle(obstacle: Obstacle): void {
    this.obstacles.push(obstacle)
    this.#obstaclesOn.get(obstacle.wallId)?.push(obstacle)
  }

  /** What a point takes of its wall. */
  frame({ type, gang }: PointSpec, { wallId, u, z }: Spot): WallBox {
    if (type === 'plumbing') {
      const { half, top } = PLUMBING_FRAME
      return { wallId, u0: u - half, u1: u + half, z0: 0, z1: top }
    }
    const isFramed = type === 'socket' || type === 'lowvoltage'
    const half = isFramed ? pointFrameWidth(gang) / 2 : HALF_POINT
    return { wallId, u0: u - half, u1: u + half, z0: z - HALF_POINT, z1: z + HALF_POINT }
  }

  isFree(spec: PointSpec, spot: Spot): boolean {
    return !this.blocked(spec, this.frame(spec, spot))
  }

  blocked(spec: PointSpec, box: WallBox): boolean {
    const wall = this.wall(box.wallId)
    if (!wall) return true

    const { side, top } = spec.category === 'led' ? EDGES.strip : EDGES.point
    if (box.u0 < side || box.u1 > wall.length - side) return true
    if (box.z0 < 0 || box.z1 > wall.height - top) return true

    const group = groupOf(spec)
    return (
      this.obstaclesOn(box.wallId).some((obstacle) => isInTheWay(obstacle, group, box)) ||
      this.#nearGas(spec, wall, box) ||
      this.#nearWater(spec, group, wall, box)
    )
  }

  #nearGas({ category }: PointSpec, wall: PlacerWall, { u0, u1, z0, z1 }: WallBox): boolean {
    if (!KEPT_OFF_GAS.includes(category)) return false
    const gap = gasDistance(this.#gas, wall, (u0 + u1) / 2, (u1 - u0) / 2, z0, z1)
    return gap !== null && gap < GAS_POINT_CLEARANCE_MM
  }

  #nearWater(
    { category }: PointSpec,
    group: PointGroup,
    wall: PlacerWall,
    { u0, u1, z0 }: WallBox,
  ): boolean {
    if (this.wetZones.length === 0 || group === 'strip' || group === 'leakSensor') return false
    const isWithin = (reach: number, u = (u0 + u1) / 2): boolean => {
      const point = wallPoint(wall, u)
      return this.wetZones.some(
        (zone) => pointInPolygon(point, zone) || distanceToBoundary(point, zone) < reach - NOISE,
      )
    }
    if (category === 'light') return z0 < LIGHT_OVER_WATER && isWithin(IN_WATER)
    if (category === 'plumbing') {
      return isWithin(IN_WATER) || isWithin(IN_WATER, u0 + 1) || isWithin(IN_WATER, u1 - 1)
    }
    return isWithin(FROM_WATER)
  }

  /** The free `u` nearest to the wanted one, in steps; null when there is none within reach. */
  find(spec: PointSpec, { wallId, u, z, maxShift = SEARCH_REACH, dir }: Place): number | null {
    const sides = dir ? [dir] : [1, -1]
    for (let shift = 0; shift <= maxShift; shift += SEARCH_STEP) {
      for (const side of shift === 0 ? [1] : sides) {
        const tried = Math.round(u + side * shift)
        if (this.isFree(spec, { wallId, u: tried, z })) return tried
      }
    }
    return null
  }

  /** Proposes the point at the nearest free `u` and tells which; null when there is none. */
  place(spec: PointSpec, place: Place, reason: string): number | null {
    if (!this.allows(spec.category)) return null

    const u = this.find(spec, place)
    if (u !== null) this.add(spec, { ...place, u }, reason)
    return u
  }

  /** Whether such an element or proposal stands near the spot. */
  near(matches: (element: WallElement) => boolean, spot: Spot, reach = NEAR_ALONG): boolean {
    return (
      this.#elements.some(
        ({ element, wall, offset, width, center, elevation, height }) =>
          matches(element) &&
          wall.wallId === spot.wallId &&
          isNear(spot, reach, center ?? offset + width / 2, elevation + height / 2),
      ) ||
      this.proposals.some(
        ({ element }) =>
          matches(element) &&
          element.wallId === spot.wallId &&
          isNear(spot, reach, element.offset ?? 0, element.elevation ?? 0),
      )
    )
  }

  /** Proposes the point right there. An LED strip starts at `u` and has a length. */
  add(spec: PointSpec, spot: Spot, reason: string, length?: number): void {
    const id = this.#newId(spec, spot)
    const element = elementAt(spec, spot, id, length)
    this.proposals.push({ id, category: spec.category, element, reason })

    if (spec.fixture) {
      this.#addFixture(spec.fixture, element, spot.u)
    } else if (length === undefined) {
      this.addObstacle({ kind: 'point', ...this.frame(spec, spot) })
    } else {
      const { wallId, u, z } = spot
      this.addObstacle({ kind: 'led', wallId, u0: u, u1: u + length, z0: z, z1: z + STRIP_HEIGHT })
    }
  }

  /** From the place before it is rounded. A taken id is that of a point that was moved since. */
  #newId({ id, type, dedicatedLine, lowVoltage, fixture }: PointSpec, spot: Spot): string {
    const what = dedicatedLine ?? lowVoltage ?? fixture ?? ''
    const text = [this.#roomId, type, what, spot.wallId, spot.u, spot.z].join('|')
    let free = id ?? normPointId(text)
    for (let attempt = 2; this.#ids.has(free); attempt++) free = normPointId(`${text}|${attempt}`)
    this.#ids.add(free)
    return free
  }

  /** Besides doors. */
  #addExisting(resolved: ResolvedElement): void {
    const { element, offset, width, center } = resolved
    if (!acceptedElement(element)) return
    if (element.type === 'plumbing') {
      this.#addFixture(fixtureOf(element), element, center ?? offset + width / 2)
      return
    }
    const box = boxOf(resolved)
    const kind = ELEMENT_OBSTACLES[element.type]
    if (kind === 'window') this.windows.push(box)
    if (kind !== 'door') this.addObstacle({ kind, ...box })
  }

  #addFixture(fixture: PlumbingFixture, element: WallElement, u: number): void {
    const wall = this.wall(element.wallId)
    if (!wall) return

    this.fixtures.push({ fixture, wallId: wall.id, u })
    for (const obstacle of fixtureObstacles(fixture, element, wall, u)) this.addObstacle(obstacle)
    const zone = wetZone(fixture, wall, u)
    if (zone) this.wetZones.push(zone)
  }
}

function isNear(spot: Spot, reach: number, u: number, z: number): boolean {
  return Math.abs(u - spot.u) <= reach && Math.abs(z - spot.z) <= NEAR_HEIGHT
}

function groupOf({ category, lowVoltage }: PointSpec): PointGroup {
  if (lowVoltage === 'leak_sensor') return 'leakSensor'
  switch (category) {
    case 'led':
      return 'strip'
    case 'plumbing':
      return 'plumbing'
    case 'switch':
    case 'light':
      return 'fitting'
    default:
      return 'wired'
  }
}
