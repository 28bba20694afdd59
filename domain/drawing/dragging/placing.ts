// Finds a free place for an element on its wall: rounded to the grid, snapped to guides,
// pushed out of doors, windows, radiators and boxes. Millimetres on the wall.
// Snapping along the wall outranks snapping in height; other sockets and pipes are no obstacles.

import type { Room, WallElement } from '../../records/room.ts'
import { solveRoom } from '../../room/solver.ts'
import {
  type Guide,
  guidesU,
  guidesZ,
  nearestGuides,
  neighbours,
  type PlaceOptions,
  type Snap,
  type WallSite,
} from './snap-guides.ts'
import {
  elementBox,
  type WallBox,
  type WallObstacle,
  type WallSpot,
  wallObstacles,
  wallSize,
} from './wall-coordinates.ts'

/** An element's new handle point, in the record's own terms. */
export interface WallPlacement {
  offset: number
  elevation: number
  /** LED strips only. */
  width?: number
  /** The guides used, the one along the wall first. */
  snaps: Snap[]
  /** Moved out of an obstacle instead of being put where asked. */
  pushed: boolean
  /** No free place was found: the element stays where it was. */
  blocked: boolean
}

/** Length of a strip that has none. */
export const LED_NEW_LENGTH = 1000

const DEFAULT_STEP = 10

/** Overlaps and overhangs up to this are none. */
const SLACK = 0.5

/** Guides tried on each axis. */
const MAX_GUIDES = 3

export function wallSite(room: Room, wallId: string, options: PlaceOptions): WallSite | null {
  const solved = options.solved ?? solveRoom(room)
  const size = wallSize(room, solved, wallId)
  if (!size) return null
  return { room, solved, wallId, size, obstacles: wallObstacles(room, solved, wallId), options }
}

/** To the nearest multiple of `step`, then to whole millimetres. */
export function toStep(value: number, step = DEFAULT_STEP): number {
  return Math.round(step > 0 ? Math.round(value / step) * step : value)
}

export interface PlaceRequest {
  wanted: WallSpot
  /** Where the element is now, on this wall; it stays there when nothing is free. */
  previous?: WallSpot | null
  /** Moves along the wall only; the height stays as asked. */
  heightLocked?: boolean
}

export function place(site: WallSite, element: WallElement, request: PlaceRequest): WallPlacement {
  const { wanted, previous, heightLocked = false } = request
  const { step } = site.options
  const item =
    element.type === 'led' ? { ...element, width: element.width ?? LED_NEW_LENGTH } : element

  const asked = clampToWall(site, item, wanted)
  const base = roundPoint(
    clampToWall(site, item, {
      u: toStep(asked.u, step),
      z: heightLocked ? Math.round(wanted.z) : Math.max(0, toStep(asked.z, step)),
    }),
  )
  const result = (
    point: WallSpot,
    outcome: Partial<Pick<WallPlacement, 'snaps' | 'pushed' | 'blocked'>>,
  ): WallPlacement => ({
    offset: Math.max(0, Math.round(point.u)),
    elevation: Math.max(0, Math.round(heightLocked ? wanted.z : point.z)),
    ...(item.type === 'led' && { width: item.width }),
    snaps: [],
    pushed: false,
    blocked: false,
    ...outcome,
  })

  for (const { point, snaps } of snappedPoints(site, item, asked, base, heightLocked)) {
    if (isFree(site, item, point)) return result(point, { snaps })
  }
  const pushed = pushOut(site, item, base, heightLocked)
  return pushed ? result(pushed, { pushed: true }) : result(previous ?? base, { blocked: true })
}

/** The base point snapped to the nearest guides of both axes, to one, and last to none. */
function* snappedPoints(
  site: WallSite,
  element: WallElement,
  asked: WallSpot,
  base: WallSpot,
  heightLocked: boolean,
): Generator<{ point: WallSpot; snaps: Snap[] }> {
  const reach = Math.max(0, site.options.tolerance ?? 0)
  const box = reach > 0 ? boxAt(site, element, base) : null
  let along: Guide[] = []
  let upward: Guide[] = []
  if (box) {
    const others = neighbours(site, element.id)
    along = nearestGuides(guidesU(site, element, box, others), asked.u, reach)
    if (!heightLocked) upward = nearestGuides(guidesZ(site, element, others), asked.z, reach)
  }

  for (const u of [...along.slice(0, MAX_GUIDES), null]) {
    for (const z of [...upward.slice(0, MAX_GUIDES), null]) {
      yield {
        point: roundPoint({ u: u?.value ?? base.u, z: z?.value ?? base.z }),
        snaps: [u, z].flatMap((guide) => guide?.snap ?? []),
      }
    }
  }
}

function roundPoint({ u, z }: WallSpot): WallSpot {
  return { u: Math.round(u), z: Math.round(z) }
}

function boxAt({ room, solved, wallId }: WallSite, element: WallElement, point: WallSpot) {
  return elementBox(room, solved, { ...element, wallId }, point)
}

/** The point moved as little as the element's box needs to lie on the wall. */
function clampToWall(site: WallSite, element: WallElement, point: WallSpot): WallSpot {
  const { length, height } = site.size
  let u = Math.max(0, point.u)
  let z = Math.max(0, point.z)
  // Twice, since a fixture near a corner turns its outlets round and so gets another box.
  for (let pass = 0; pass < 2; pass++) {
    const box = boxAt(site, element, { u, z })
    if (!box) break
    if (box.u0 < 0) u -= box.u0
    else if (box.u1 > length) u = Math.max(0, u - (box.u1 - length))
    if (box.z1 > height) z = Math.max(0, z - (box.z1 - height))
  }
  return { u, z }
}

function isFree(site: WallSite, element: WallElement, point: WallSpot): boolean {
  const { length, height } = site.size
  const box = boxAt(site, element, point)
  if (!box) return false

  const onWall =
    box.u0 >= -SLACK && box.u1 <= length + SLACK && box.z0 >= -SLACK && box.z1 <= height + SLACK
  return (
    onWall &&
    !site.obstacles.some((obstacle) => sharesWidth(box, obstacle) && sharesHeight(box, obstacle))
  )
}

export function sharesWidth(a: WallBox, b: WallBox): boolean {
  return Math.min(a.u1, b.u1) - Math.max(a.u0, b.u0) > SLACK
}

export function sharesHeight(a: WallBox, b: WallBox): boolean {
  return Math.min(a.z1, b.z1) - Math.max(a.z0, b.z0) > SLACK
}

/** The nearest free place at the same height: against a wall's end or beside an obstacle. */
function slideAlong(site: WallSite, element: WallElement, point: WallSpot): WallSpot | null {
  const box = boxAt(site, element, point)
  if (!box) return null

  const left = point.u - box.u0
  const right = box.u1 - point.u
  const places = new Set([Math.ceil(left), Math.floor(site.size.length - right)])
  for (const obstacle of site.obstacles) {
    if (!sharesHeight(box, obstacle)) continue
    places.add(Math.floor(obstacle.u0 - right)).add(Math.ceil(obstacle.u1 + left))
  }
  const nearestFirst = [...places]
    .filter((u) => u >= 0)
    .sort((a, b) => Math.abs(a - point.u) - Math.abs(b - point.u))
  const free = nearestFirst.find((u) => isFree(site, element, { u, z: point.z }))
  return free === undefined ? null : { u: free, z: point.z }
}

/** Sideways if possible, else over or under a window or radiator. */
function pushOut(
  site: WallSite,
  element: WallElement,
  point: WallSpot,
  heightLocked: boolean,
): WallSpot | null {
  const aside = slideAlong(site, element, point)
  if (aside || heightLocked) return aside

  const box = boxAt(site, element, point)
  if (!box) return null
  const found = site.obstacles
    .filter((obstacle) => sharesWidth(box, obstacle) && sharesHeight(box, obstacle))
    .flatMap((obstacle) => heightsBeside(box, obstacle, point.z))
    .flatMap((z) => {
      const moved = { u: point.u, z }
      return isFree(site, element, moved) ? moved : (slideAlong(site, element, moved) ?? [])
    })
  const away = ({ u, z }: WallSpot): number => Math.hypot(u - point.u, z - point.z)
  return found.sort((a, b) => away(a) - away(b))[0] ?? null
}

/** Heights of the handle just under and just over the obstacle. */
function heightsBeside(box: WallBox, obstacle: WallObstacle, z: number): number[] {
  if (obstacle.kind !== 'window' && obstacle.kind !== 'radiator') return []
  const under = Math.floor(z - (box.z1 - obstacle.z0))
  const over = Math.ceil(z + (obstacle.z1 - box.z0))
  return [under, over].filter((height) => height >= 0)
}
