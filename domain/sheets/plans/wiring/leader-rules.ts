// What the leader of a label and its shelf must keep to, so that nobody takes them for another cable's.

import { boundsOf, inflate, type SheetBox, type SheetPoint } from '../../base/boxes.ts'
import type { LabelField, Whereabouts } from './label-field.ts'
import { isInLabelArea, SHELF_AIR } from './label-geometry.ts'
import type { Ray } from './leader-rays.ts'
import { TICK } from './leader-shelf.ts'
import { boxInPoly } from './polygons.ts'

/** A place that only lacked room, and what took it. */
export interface Miss {
  box: SheetBox
  by: readonly SheetBox[]
}

const MOST_MISSES = 4000
/** Between a shelf and thin lines, and in tight places between it and the walls of its room. */
const THIN_AIR = 0.3
const ROOM_AIR = 0.4
/** Leaders cross cables so far from their bends and ends. */
const FROM_BEND = 1
const NO_CABLES: ReadonlySet<string> = new Set()

export interface LeaderRequest {
  /** Tight places will do. */
  isRelaxed: boolean
  /** How many walls the leader may cross. */
  walls: number
  /** Collects the places that only lacked room. */
  misses?: Miss[] | undefined
}

/**
 * Where a leader along the ray crosses the bundle; null when it may not. It must cross each cable that it names
 * once, straight on and with room for a tick, and nothing else. `own` are the cables of the bundle.
 */
export function crossingsAlong(
  field: LabelField,
  own: ReadonlySet<string>,
  { across, start, past, named }: Ray,
): SheetPoint[] | null {
  const [from, to] = [across(start), across(past)]
  const crossings = field.crossingsWith(from, to, own)
  if (crossings.length !== named.length) return null

  const countOf = (lanes: readonly { id: string }[], id: string): number =>
    lanes.filter((lane) => lane.id === id).length
  const mayCross =
    crossings.every(({ fromBend }) => fromBend >= FROM_BEND) &&
    named.every(({ id }) => countOf(crossings, id) === countOf(named, id)) &&
    !field.isForeign(from, to, own, TICK) &&
    !field.isNearLeader(from, to) &&
    !field.isNearThinLine(from, to, TICK) &&
    !field.isBlocked(from, to, TICK)
  return mayCross ? crossings.map(({ at }) => at) : null
}

export class LeaderRules {
  readonly #field: LabelField
  readonly #request: LeaderRequest

  constructor(field: LabelField, request: LeaderRequest) {
    this.#field = field
    this.#request = request
  }

  /** Whether a far leader may pass there: it may cross walls, thin lines and cables. */
  mayReach(a: SheetPoint, b: SheetPoint): boolean {
    return !this.#field.isNearLeader(a, b) && !this.#field.isBlocked(a, b)
  }

  /** Whether the leader may pass there on its way to the shelf, `pad` further off cables than usual. */
  mayPass(a: SheetPoint, b: SheetPoint, pad = 0): boolean {
    const field = this.#field
    if (field.isForeign(a, b, NO_CABLES, pad)) return false
    if (field.isNearLeader(a, b) || field.isNearThinLine(a, b)) return false
    if (!field.isBlocked(a, b)) return true
    this.#miss(boundsOf([a, b]), () => field.blockersOn(a, b))
    return false
  }

  /** Whether the shelf may stand there. */
  isShelfFree(box: SheetBox, { room, outside }: Whereabouts): boolean {
    const { isRelaxed } = this.#request
    const field = this.#field
    if (!isInLabelArea(box) || field.isOnRoomNumber(box)) return false

    // In tight places the boxes of walls don't count, but the walls themselves.
    const around = isRelaxed ? inflate(box, ROOM_AIR) : box
    const isInRoom = field.rooms.some(
      (outline) => (room === 'any' || room === outline) && boxInPoly(around, outline),
    )
    if (!isInRoom && (!outside || !field.isOutside(box))) return false
    if (field.crosses(box) || field.hasThinLine(inflate(box, THIN_AIR))) return false

    const besideWalls = isInRoom && isRelaxed
    if (field.isFree(box, SHELF_AIR, besideWalls)) return true
    this.#miss(box, () => field.takenBy(box, SHELF_AIR, besideWalls))
    return false
  }

  /** Where the shelf of a leader from this point may stand. */
  placesFrom(point: SheetPoint): Whereabouts {
    const { isRelaxed, walls } = this.#request
    const mayLeave = walls > 0
    const room = mayLeave && isRelaxed ? 'any' : this.#field.roomAt(point)
    return { room, outside: mayLeave }
  }

  #miss(box: SheetBox, by: () => SheetBox[]): void {
    const { misses } = this.#request
    if (misses && misses.length < MOST_MISSES) misses.push({ box, by: by() })
  }
}
