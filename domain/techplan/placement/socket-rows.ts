// Sockets spread along a worktop and around a room, each as far from the others as it can be.
// Millimetres. Each returns how many sockets it placed, counting a double one twice.

import { pointFrameWidth } from '../../room/elements.ts'
import { leastBy, sum } from '../../room/lists.ts'
import { Perimeter } from '../../room/perimeter.ts'
import { refusedSpan } from './clearances.ts'
import type { PlacerWall } from './obstacles.ts'
import type { RoomPlacer } from './placer.ts'
import { plainSocket, type Spot } from './points.ts'

const STEP = 50
const NOISE = 1e-6

/** Points that far above or below don't count as neighbours of a worktop's sockets. */
const SAME_BAND = 300
const MIN_ALONG_SPAN = 400

const FROM_CORNER = 250
/** Higher points don't count as neighbours around the room. */
const LOW_POINT = 1300
const MIN_AROUND_ROOM = 300

const NO_PLACE = 'Розеток по периметру поставили меньше нормы — свободного места нет'

interface Span {
  wall: PlacerWall
  from: number
  to: number
  z: number
  /** The first socket stands nearest to it. */
  target: number
}

/** A post of each size in turn, until there is no place. */
export function fillSpan(
  placer: RoomPlacer,
  gangs: readonly number[],
  { wall, from, to, z, target }: Span,
  reason: string,
): number {
  if (!placer.allows('socket')) return 0

  let placed = 0
  for (const gang of gangs) {
    const spec = plainSocket(gang)
    const neighbours = placer
      .obstaclesOn(wall.id)
      .filter(({ kind, z0, z1 }) => kind === 'point' && Math.abs((z0 + z1) / 2 - z) < SAME_BAND)
      .map(({ u0, u1 }) => (u0 + u1) / 2)
      .filter((u) => u >= from - SAME_BAND && u <= to + SAME_BAND)
    const apart = (u: number): number => Math.min(...neighbours.map((other) => Math.abs(other - u)))

    const free = steps(Math.ceil(from / STEP) * STEP, to).filter((u) =>
      placer.isFree(spec, { wallId: wall.id, u, z }),
    )
    const best = leastBy(
      free,
      (u) => (neighbours.length > 0 ? -apart(u) : Math.abs(u - target)),
      NOISE,
    )
    if (best === null || apart(best) < MIN_ALONG_SPAN) break

    placer.add(spec, { wallId: wall.id, u: best, z }, reason)
    placed += gang
  }
  return placed
}

interface Place extends Spot {
  /** On the room's perimeter. */
  at: number
  /** From the nearest point around the room. */
  apart: number
}

/** A post of each size in turn, until there is no place: then the placer gets a warning. */
export function fillPerimeter(
  placer: RoomPlacer,
  gangs: readonly number[],
  z: number,
  reason: string,
): number {
  if (!placer.allows('socket')) return 0

  const perimeter = new Perimeter(placer.walls.map(({ id, length }) => ({ wallId: id, length })))
  const low = placer.obstacles.filter(({ kind, z0 }) => kind === 'point' && z0 <= LOW_POINT)
  // In a room without points the first one keeps off the doors.
  let fromDoors = low.length === 0
  const places = placesAround(placer, perimeter, fromDoors ? placer.doors : low, z)
  // Posts of one size are free in the same places, but for what was placed since.
  const freeBySize = new Map<number, Place[]>()

  let placed = 0
  for (const gang of gangs) {
    const spec = plainSocket(gang)
    const free = freeBySize.get(gang) ?? places.filter((place) => placer.isFree(spec, place))
    freeBySize.set(gang, free)
    const best = farthest(free)
    if (!best) {
      placer.warnings.push(NO_PLACE)
      break
    }
    placer.add(spec, best, reason)
    placed += gang

    const taken = refusedSpan({ kind: 'point', ...placer.frame(spec, best) }, 'wired')
    for (const [size, left] of freeBySize) {
      const half = pointFrameWidth(size) / 2
      const isClear = ({ wallId, u }: Place): boolean =>
        wallId !== best.wallId || u + half <= taken[0] || u - half >= taken[1]
      freeBySize.set(size, left.filter(isClear))
    }
    for (const place of places) {
      const apart = perimeter.apart(place.at, best.at)
      place.apart = fromDoors ? apart : Math.min(place.apart, apart)
    }
    fromDoors = false
  }
  return placed
}

function farthest(places: readonly Place[]): Place | null {
  const best = leastBy(places, ({ apart }) => -apart, NOISE)
  return best && best.apart >= MIN_AROUND_ROOM ? best : null
}

function placesAround(
  placer: RoomPlacer,
  perimeter: Perimeter,
  neighbours: readonly { wallId: string; u0: number; u1: number }[],
  z: number,
): Place[] {
  const anchors = neighbours.map(({ wallId, u0, u1 }) => perimeter.placeOf(wallId, (u0 + u1) / 2))
  return placer.walls.flatMap(({ id: wallId, length }) => {
    const start = perimeter.placeOf(wallId, 0)
    return steps(FROM_CORNER, length - FROM_CORNER).map((u): Place => {
      const at = start + u
      const apart = anchors.reduce(
        (least, anchor) => Math.min(least, perimeter.apart(at, anchor)),
        Number.POSITIVE_INFINITY,
      )
      return { wallId, u, z, at, apart }
    })
  })
}

/** From the first place to the last in even steps; none when the last lies before the first. */
export function steps(first: number, last: number): number[] {
  const count = Math.floor((last - first) / STEP) + 1
  return Array.from({ length: Math.max(0, count) }, (_, i) => first + i * STEP)
}

/** How many sockets each post holds: from the standard class on two, unless that gives too few posts. */
export function postGangs(total: number, rank: number, minPosts: number): number[] {
  const perPost = rank >= 1 ? 2 : 1
  const posts = Math.min(total, Math.max(Math.ceil(total / perPost), minPosts))
  const gangs: number[] = []
  while (gangs.length < posts) {
    gangs.push(Math.ceil((total - sum(gangs)) / (posts - gangs.length)))
  }
  return gangs
}
