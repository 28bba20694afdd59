// The longest ways over which the same cables run side by side: what one label names.
//
//   ═══════╗         one stretch, around the bend
//          ║
//   ───────╨───      it ends where its cables part

import type { SheetPoint } from '../../base/boxes.ts'
import { between, distance, dot, SAME_POINT, towards } from './vectors.ts'

/** One straight piece of the way of one or more cables. */
export interface LaidEdge {
  a: SheetPoint
  b: SheetPoint
  /** Unit direction across it, along which offsets count. */
  normal: SheetPoint
  /** The furthest along the normal first. */
  cables: readonly LaidCable[]
  /** They are drawn as one line. */
  isHarness: boolean
}

export interface LaidCable {
  id: string
  offset: number
  /** It runs through the lights at which it stops. */
  pinned: boolean
}

export interface Stretch {
  /** Its cables, two or more; one that goes out and back is named twice. */
  ids: readonly string[]
  runs: readonly StretchRun[]
  length: number
  /** Its cables are drawn as one line. */
  isHarness: boolean
}

/** A straight part of a stretch. */
export interface StretchRun {
  a: SheetPoint
  b: SheetPoint
  /** Unit direction from a to b. */
  dir: SheetPoint
  /** Unit direction across, along which offsets count. */
  normal: SheetPoint
  /** The furthest along the normal first. A cable that goes out and back has two lanes. */
  cables: readonly LaidCable[]
}

/** A direction that turns by less goes straight on. */
const STRAIGHT = 0.999

/** In the order of their first edges. */
export function stretchesOf(edges: readonly LaidEdge[]): Stretch[] {
  const shared = edges.filter(({ cables }) => cables.length >= 2)
  const keys = new Map(shared.map((edge) => [edge, keyOf(edge)]))
  // Edges that touch share the point itself.
  const touching = new Map<SheetPoint, LaidEdge[]>()
  for (const edge of shared) {
    for (const end of [edge.a, edge.b]) touching.set(end, [...(touching.get(end) ?? []), edge])
  }

  const pending = new Set(shared)
  /** The edges that carry on from the end of this one. */
  const follow = (edge: LaidEdge, end: SheetPoint): LaidEdge[] => {
    const same = touching.get(end)!.filter((other) => keys.get(other) === keys.get(edge))
    const next = same.find((other) => other !== edge)
    if (same.length !== 2 || !next || !pending.delete(next)) return []
    return [next, ...follow(next, next.a === end ? next.b : next.a)]
  }
  return shared.flatMap((edge) => {
    if (!pending.delete(edge)) return []
    const after = follow(edge, edge.b)
    return stretchOf([...follow(edge, edge.a).reverse(), edge, ...after], edge)
  })
}

function keyOf({ cables }: LaidEdge): string {
  return JSON.stringify(cables.map(({ id }) => id).sort())
}

function stretchOf(edges: readonly LaidEdge[], { cables, isHarness }: LaidEdge): Stretch {
  const straight: LaidEdge[][] = []
  for (const edge of edges) {
    const last = straight.at(-1)
    if (last && goesOn(last[0]!, edge)) last.push(edge)
    else straight.push([edge])
  }
  return {
    ids: cables.map(({ id }) => id),
    runs: straight.map(runOf),
    length: edges.reduce((length, { a, b }) => length + distance(a, b), 0),
    isHarness,
  }
}

function goesOn(first: LaidEdge, next: LaidEdge): boolean {
  const isParallel = dot(towards(first.a, first.b), towards(next.a, next.b)) > STRAIGHT
  return isParallel && Math.abs(dot(between(first.a, next.a), first.normal)) < SAME_POINT
}

function runOf(edges: readonly LaidEdge[]): StretchRun {
  const { a, b, normal, cables } = edges[0]!
  const dir = towards(a, b)
  const ends = edges.flatMap((edge) => [edge.a, edge.b])
  ends.sort((one, other) => dot(one, dir) - dot(other, dir))
  return {
    a: ends[0]!,
    b: ends.at(-1)!,
    dir,
    normal,
    cables,
  }
}
