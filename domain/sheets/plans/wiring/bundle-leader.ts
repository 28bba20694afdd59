// Finds places for the label of cables that run side by side: a leader that crosses each of them once, with
// a tick, and a shelf at its end. Nothing is drawn before one of the places is chosen.
//
//       ╱────────        ╷────────
//   ───╱────             │             straight, or with a bend into an upright leg
//   ──╱─────         ───╱────
//                    ──╱─────

import { boxAround, inflate, type SheetBox, type SheetPoint } from '../../base/boxes.ts'
import { segmentHitsBox } from '../../base/segments.ts'
import type { LabelField } from './label-field.ts'
import type { SoundRay } from './leader-rays.ts'
import { type LeaderRequest, LeaderRules } from './leader-rules.ts'
import { type Leader, Shelf } from './leader-shelf.ts'
import { wallCrossings } from './polygons.ts'
import { distance } from './vectors.ts'

export interface LeaderCandidate extends Leader {
  /** How long the leader is, with a penalty for what makes it harder to follow. */
  cost: number
}

export interface LeaderSearch extends LeaderRequest {
  /** Straight only, also with a bend, or far away over walls and thin lines. */
  reach: 'straight' | 'bent' | 'far'
  /** How many places to find. */
  keep: number
}

/** The cheapest leaders along these rays first. */
export function bundleLeader(
  field: LabelField,
  rays: readonly SoundRay[],
  rows: readonly string[],
  search: LeaderSearch,
): LeaderCandidate[] {
  if (rows.length === 0) return []

  const rules = new LeaderRules(field, search)
  const found = new Cheapest(search.keep)
  const shelf = new Shelf(rows)
  for (const ray of rays) {
    const way = { ray, field, search, rules, shelf, found }
    if (search.reach === 'far') addFar(way)
    else addStraight(way)
    if (search.reach === 'bent') addBent(way)
  }
  return found.leaders
}

/** What is needed to look along one ray. */
interface Way {
  ray: SoundRay
  field: LabelField
  search: LeaderSearch
  rules: LeaderRules
  shelf: Shelf
  found: Cheapest
}

/** Offsets of the leader's end from where it has passed its cables. */
const ENDS = sequence(1.7, 34.7, 1.5)
const ENDS_IN_ROOM = sequence(1.7, 22.7, 1.5)
const TIGHT_ENDS = [0.7, 1.2]
const FAR_ENDS = sequence(0.7, 50.2, 1.5)

function addStraight(way: Way): void {
  const { ray, search } = way
  const beyond = search.walls > 0 ? ENDS : ENDS_IN_ROOM
  const ends = search.isRelaxed ? [...TIGHT_ENDS, ...beyond] : beyond
  addAlong(way, [ray.across(ray.start)], ray.across(ray.past), straightShelves(way, ends))
}

/** Offset of the bend from where the leader has passed its cables. */
const BEND = 0.4
const LEGS = sequence(3, 30, 1.5)
/** A bent leader counts as so many millimetres more. */
const BENT_COST = 3
/** Runs that lean less are level. */
const LEVEL = 0.95

function addBent(way: Way): void {
  const { ray, field, search, rules } = way
  const isLevel = Math.abs(ray.normal[1]) >= LEVEL
  if (!isLevel && !search.isRelaxed) return

  const start = ray.across(ray.start)
  const bend = ray.across(ray.past + ray.side * BEND)
  if (!field.mayBend(bend)) return
  const down = isLevel ? ray.normal[1] * ray.side : Math.sign(bend[1] - start[1]) || 1
  const shelves = shelvesOverLeg(way, bend, down)
  if (shelves.length === 0 || !rules.mayPass(ray.across(ray.past), bend)) return
  if (!field.isFree(boxAround(...bend, 0.3), 0.2)) return
  addAlong(way, [start, bend], bend, shelves, isLevel ? 0 : 1)
}

/** A place at which a shelf may fit; the leader to it is still to be tested. */
interface ShelfPlace {
  end: SheetPoint
  box: SheetBox
  cost: number
}

/** Along the ray itself. */
function straightShelves(
  { ray, field, shelf, found, rules }: Way,
  beyond: readonly number[],
): ShelfPlace[] {
  const start = ray.across(ray.start)
  const places = rules.placesFrom(ray.anchor)
  const shelves: ShelfPlace[] = []
  for (const by of beyond) {
    const end = ray.across(ray.past + ray.side * by)
    const cost = distance(start, end)
    if (cost >= found.limit) break
    const box = shelf.boxAt(end, end[0] >= start[0])
    if (field.mayFit(box, places)) shelves.push({ end, box, cost })
  }
  return shelves
}

/** Up or down the sheet from the bend, on both sides of the leg. */
function shelvesOverLeg(
  { ray, field, shelf, found, rules }: Way,
  bend: SheetPoint,
  down: number,
): ShelfPlace[] {
  const start = ray.across(ray.start)
  const first = distance(start, bend) + BENT_COST
  const places = rules.placesFrom(ray.anchor)
  const sides = bend[0] < start[0] ? [true, false] : [false, true]
  const shelves: ShelfPlace[] = []
  for (const leg of LEGS) {
    const cost = first + leg
    if (cost >= found.limit) break
    const end: SheetPoint = [bend[0], bend[1] + down * leg]
    for (const isToRight of sides) {
      const box = shelf.boxAt(end, isToRight)
      if (!field.mayFit(box, places) || segmentHitsBox(start, bend, inflate(box, 0.3))) continue
      shelves.push({ end, box, cost })
    }
  }
  return shelves
}

/**
 * Lets the leader, which has these corners, grow on from shelf to shelf as long as it may pass; `pad` further
 * off cables than usual.
 */
function addAlong(
  { ray, field, search, rules, found }: Way,
  corners: readonly [SheetPoint, ...SheetPoint[]],
  turn: SheetPoint,
  shelves: readonly ShelfPlace[],
  pad = 0,
): void {
  if (shelves.length === 0) return

  const places = rules.placesFrom(ray.anchor)
  let from = turn
  let walls = wallCrossings([corners[0], turn], field.rooms)
  for (const { end, box, cost } of shelves) {
    if (cost >= found.limit) return

    walls += wallCrossings([from, end], field.rooms)
    if (walls > search.walls || !rules.mayPass(from, end, pad)) return
    from = end
    if (!rules.isShelfFree(box, places)) continue
    found.add(ray, [...corners, end], box, cost)
    if (found.isOne) return
  }
}

/** A far leader pays for each wall or line that it crosses. */
const CROSSING_COST = 6

function addFar(way: Way): void {
  const { ray, field, rules, found } = way
  const start = ray.across(ray.start)
  const places = rules.placesFrom(ray.anchor)
  let from = ray.across(ray.past)
  let penalty = 0
  for (const { end, box, cost: length } of straightShelves(way, FAR_ENDS)) {
    if (!rules.mayReach(from, end)) return
    penalty +=
      wallCrossings([from, end], field.rooms) +
      field.thinCrossings(from, end) +
      field.crossingsWith(from, end).length
    from = end

    const cost = length + CROSSING_COST * penalty
    if (cost >= found.limit) return
    if (!rules.isShelfFree(box, places)) continue
    found.add(ray, [start, end], box, cost)
    if (found.isOne) return
  }
}

/** The cheapest leaders found so far. */
class Cheapest {
  readonly leaders: LeaderCandidate[] = []
  readonly #keep: number

  constructor(keep: number) {
    this.#keep = keep
  }

  get isOne(): boolean {
    return this.#keep === 1
  }

  /** Only cheaper leaders are of use. */
  get limit(): number {
    return this.leaders[this.#keep - 1]?.cost ?? Infinity
  }

  /** Of leaders of one shape to almost one place, the cheapest stays. */
  add({ crossings }: SoundRay, path: readonly SheetPoint[], box: SheetBox, cost: number): void {
    const known = this.leaders.findIndex(
      (other) => other.path.length === path.length && placeOf(other.box) === placeOf(box),
    )
    if (known >= 0) {
      if (this.leaders[known]!.cost <= cost) return
      this.leaders.splice(known, 1)
    }
    const dearer = this.leaders.findIndex((other) => other.cost > cost)
    this.leaders.splice(dearer < 0 ? this.leaders.length : dearer, 0, {
      path,
      crossings,
      box,
      cost,
    })
    this.leaders.length = Math.min(this.leaders.length, this.#keep)
  }
}

function placeOf({ x0, y0, x1 }: SheetBox): string {
  return [x0, y0, x1].map(Math.round).join()
}

function sequence(from: number, to: number, step: number): number[] {
  return Array.from(
    { length: Math.floor((to - from) / step + 1e-9) + 1 },
    (_, i) => from + i * step,
  )
}
