// The lane of one cable as a polyline: beside its way by the offset of each line, with corners where
// the moved lines meet. Where it leaves a harness, the corner is cut off, so that one sees from which side the
// cable comes:
//
//          │
//         ╱
//   ━━━━━━━━━━━

import { leastBy } from '../../../room/lists.ts'
import type { SheetPoint } from '../../base/boxes.ts'
import type { DrawnNetwork, LaneCable, LineRun } from './drawn-network.ts'
import { nearestOn } from './label-geometry.ts'
import { segmentsOf } from './polylines.ts'
import { between, cross, distance, dot, meets, moved, SAME_POINT, towards } from './vectors.ts'

/** The cable's way along one line. */
interface Leg {
  run: LineRun
  dir: SheetPoint
  /** From the line to the lane. */
  aside: SheetPoint
}

/** Legs that lean less towards each other meet too far away. */
const PARALLEL = 0.3
const UPRIGHT = 0.1

/** How much of a corner at a harness is cut off, and at most as a share of the lane's own leg. */
const CUT = { by: 1.2, share: 0.4 }

/** The straight part of a lane along one line. */
export interface LanePart {
  run: LineRun
  from: SheetPoint
  to: SheetPoint
  /** Less than 0 where the lane turns back, since those before and after it changed places. */
  length: number
}

type CornersIn = (part: LanePart) => readonly SheetPoint[]

export class LaneWay {
  readonly parts: readonly LanePart[]
  readonly #points: readonly SheetPoint[]
  /** The leg of each step. */
  readonly #legs: readonly Leg[]
  /** Where a child leaves its parent's lane, when that does not reach the child's. */
  readonly #joint: SheetPoint | null

  /** The lane of a child begins on that of the cable from which it leads aside. */
  constructor({ nodes, sequences, runs }: DrawnNetwork, cable: number, parent?: LaneWay) {
    this.#points = sequences[cable]!.map((node) => nodes[node]!)
    this.#legs = runs[cable]!.flatMap((run) => {
      const leg = legOf(run)
      return run.edges.map(() => leg)
    })
    const first = this.#points[0]!
    const [leg] = this.#legs
    const stem = leg && parent?.legBeside(first, leg)
    let reached = stem ? corner(first, stem, leg) : this.#pointAt(0)
    const joint = parent ? parent.#nearestTo(reached) : null
    this.#joint = joint && distance(joint, reached) > SAME_POINT ? joint : null
    this.parts = runs[cable]!.map((run) => {
      const last = run.first + run.edges.length
      const ends = this.#pointsAt(last)
      const way = towards(this.#points[run.first]!, this.#points[last]!)
      const length = dot(between(reached, ends[0]!), way)
      const part = { run, from: reached, to: ends[0]!, length }
      reached = ends.at(-1)!
      return part
    })
  }

  /** The whole lane, with these corners within its parts. */
  lane(cornersIn: CornersIn): SheetPoint[] {
    return this.parts.length === 0 ? [...this.#points] : this.#joined(this.parts, cornersIn)
  }

  /** The pieces of the lane outside of harnesses, with the ends at which they join those. */
  strands(cornersIn: CornersIn): SheetPoint[][] {
    const isInHarness = ({ run }: LanePart): boolean => run.line.isHarness
    return this.parts.flatMap((part, i) => {
      const before = this.parts[i - 1]
      if (isInHarness(part) || (before && !isInHarness(before))) return []
      const end = this.parts.findIndex((other, k) => k > i && isInHarness(other))
      const pieces = this.parts.slice(i, end < 0 ? undefined : end)
      return [[...(before ? [before.to] : []), ...this.#joined(pieces, cornersIn)]]
    })
  }

  /** Parts that follow each other, up to where the next one begins. */
  #joined(parts: readonly LanePart[], cornersIn: CornersIn): SheetPoint[] {
    const bends = parts.flatMap((part) => {
      const next = this.parts[this.parts.indexOf(part) + 1]?.from ?? part.to
      return [...cornersIn(part), part.to, ...(next === part.to ? [] : [next])]
    })
    const joint = parts[0] === this.parts[0] && this.#joint ? [this.#joint] : []
    return [...joint, parts[0]!.from, ...bends]
  }

  #nearestTo(point: SheetPoint): SheetPoint | null {
    const ends = this.parts.flatMap(({ from, to }) => [from, to])
    const nearest = segmentsOf(ends).map((line) => nearestOn(point, ...line))
    return leastBy(nearest, (own) => distance(own, point))
  }

  /** Where the lane passes a point of the cable; null for any other point. */
  at(point: SheetPoint): SheetPoint | null {
    const i = this.#points.findIndex((own) => meets(own, point))
    if (i < 0) return null
    // Next to corners the lane may bend before it gets there.
    const usual = this.#pointAt(i)
    return this.#nearestTo(usual) ?? usual
  }

  #pointAt(i: number): SheetPoint {
    return this.#pointsAt(i)[0]!
  }

  /** Two where the lane changes at half a right angle: straight on, or at a harness. */
  #pointsAt(i: number): SheetPoint[] {
    const point = this.#points[i]!
    const [before, after] = [this.#legs[i - 1], this.#legs[i]]
    if (!before || !after || before === after) {
      const leg = before ?? after
      return [leg ? moved(point, leg.aside, 1) : point]
    }
    const onward = towards(point, this.#points[i + 1]!)
    const change = distance(before.aside, after.aside)
    const isStraight = Math.abs(cross(before.dir, after.dir)) < PARALLEL && change > SAME_POINT
    if (!isStraight) {
      const bend = corner(point, before, after)
      if (before.run.line.isHarness === after.run.line.isHarness) return [bend]
      const lane = before.run.line.isHarness ? after : before
      const by = Math.min(CUT.by, CUT.share * this.#lengthOf(lane.run))
      return [moved(bend, towards(point, this.#points[i - 1]!), by), moved(bend, onward, by)]
    }
    const ends = [moved(point, before.aside, 1), moved(point, after.aside, 1)] as const
    // Lanes spread where the harness ends, the outer ones first: on it, none lies upon another.
    return after.run.line.isHarness || !before.run.line.isHarness
      ? [ends[0], moved(ends[1], onward, Math.min(change, this.#lengthOf(after.run) / 2))]
      : [moved(ends[0], onward, -change), ends[1]]
  }

  #lengthOf({ first, edges }: LineRun): number {
    return distance(this.#points[first]!, this.#points[first + edges.length]!)
  }

  /** The leg on which the child's lane begins: the first that its own leg meets at a right angle. */
  legBeside(point: SheetPoint, child: Leg): Leg | undefined {
    const legs = this.#points.flatMap((own, i) =>
      meets(own, point) ? [this.#legs[i - 1], this.#legs[i]].flatMap((leg) => leg ?? []) : [],
    )
    return legs.find(({ dir }) => Math.abs(dot(dir, child.dir)) < UPRIGHT) ?? legs[0]
  }
}

/** By cable id. Children follow the cables from which they lead aside. */
export function laneWays(
  network: DrawnNetwork,
  cables: readonly LaneCable[],
): ReadonlyMap<string, LaneWay> {
  const ways = new Map<string, LaneWay>()
  cables.forEach(({ id, parent }, i) => {
    ways.set(id, new LaneWay(network, i, ways.get(parent ?? '')))
  })
  return ways
}

function legOf(run: LineRun): Leg {
  const { edges, offset } = run
  const { dir, normal } = edges[0]!
  return { run, dir, aside: [normal[0] * offset, normal[1] * offset] }
}

/** Where two legs meet beside the point at which their lines do. */
function corner(point: SheetPoint, a: Leg, b: Leg): SheetPoint {
  const turn = cross(a.dir, b.dir)
  if (Math.abs(turn) < PARALLEL) {
    return [point[0] + (a.aside[0] + b.aside[0]) / 2, point[1] + (a.aside[1] + b.aside[1]) / 2]
  }
  const by = cross(between(a.aside, b.aside), b.dir) / turn
  return moved(moved(point, a.aside, 1), a.dir, by)
}
