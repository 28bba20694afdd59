// Cable paths on a flat's lane network: how they run from one point to others, how far each
// room is, and how several paths are simplified without parting where they run together.
// Lengths are millimetres on the plan.

import { cross, distance, dot, sub, type Vec2 } from '../room/geometry.ts'
import type { OrthoNetwork } from './lane-network.ts'
import { type CostProfile, type LaneSearch, searchLanes } from './lane-search.ts'

/** Per millimetre; keeps paths off a kind of edge unless nothing else leads there. */
export const FORBIDDEN = 1e9

/** From the panel to rooms: along walls and down corridors, never across a room. */
export const TRUNK_PROFILE: CostProfile = {
  lane: 1,
  inner: 1.5,
  across: FORBIDDEN,
  axis: 1,
  offAxis: 6,
  stub: 1,
  door: 1,
  free: 2,
  bend: 200,
}

/** From socket to socket: along the walls. */
export const SOCKET_PROFILE: CostProfile = {
  lane: 1,
  inner: 3,
  across: FORBIDDEN,
  axis: 3,
  offAxis: 1,
  stub: 1,
  door: 1,
  free: 4,
  bend: 100,
}

/** To lights: straight over the ceiling, with few turns. */
export const LIGHT_PROFILE: CostProfile = {
  lane: 1,
  inner: 1,
  across: 1,
  axis: 1,
  offAxis: 1,
  stub: 1,
  door: 1,
  free: 2,
  bend: 400,
}

/** From a junction box to lights. */
export const BOX_LIGHT_PROFILE: CostProfile = { ...LIGHT_PROFILE, offAxis: 2 }

export interface OrthoPath {
  /** Network nodes from the source to the target. */
  nodes: number[]
  path: Vec2[]
  planLength: number
  /** From the source to the first node in the target's room. */
  entryLength: number
  /** Rooms passed, in order. */
  roomIds: string[]
}

/** Paths from one point to others, by the targets' ids; unreachable ones are absent. */
export function orthoPaths(
  network: OrthoNetwork,
  sourceId: string,
  profile: CostProfile,
  targetIds: Iterable<string> = network.pointNode.keys(),
): Map<string, OrthoPath> {
  const source = network.pointNode.get(sourceId)
  if (source === undefined) return new Map()

  const targets = new Map<string, number>()
  for (const id of targetIds) {
    const node = network.pointNode.get(id)
    if (node !== undefined) targets.set(id, node)
  }
  const traced = tracePaths(network, source, profile, targets)
  if (profile.offAxis > 1) {
    // The centre line is not worth a detour longer than the stretch that runs on it.
    const direct = tracePaths(network, source, { ...profile, offAxis: 1 }, targets)
    for (const [id, other] of direct) {
      const path = traced.get(id)
      const gain = path ? path.planLength - other.planLength : 0
      if (path && gain > 1 && gain > path.axisLength) traced.set(id, other)
    }
  }
  return new Map([...traced].map(([id, { axisLength: _, ...path }]) => [id, path]))
}

interface TracedPath extends OrthoPath {
  /** How much of the path runs on corridor centre lines. */
  axisLength: number
}

function tracePaths(
  network: OrthoNetwork,
  source: number,
  profile: CostProfile,
  targets: ReadonlyMap<string, number>,
): Map<string, TracedPath> {
  const search = searchLanes(network, source, profile, new Set(targets.values()))
  const paths = new Map<string, TracedPath>()
  for (const [id, node] of targets) {
    if (search.best[node]! >= 0) paths.set(id, tracePath(network, source, search, node))
  }
  return paths
}

function tracePath(
  network: OrthoNetwork,
  source: number,
  { best, previous, start }: LaneSearch,
  target: number,
): TracedPath {
  const arrivals: number[] = []
  for (let state = best[target]!; state !== start; state = previous[state]!) arrivals.push(state)
  arrivals.reverse()

  const nodes = [source, ...arrivals.map((arrival) => network.arrivals[arrival]!.node)]
  const rooms = nodes.map((node) => network.nodes[node]!.roomId)
  const path = nodes.map((node) => network.nodes[node]!.p)
  const entry = rooms.indexOf(network.nodes[target]!.roomId)
  const axisLength = arrivals.reduce((sum, arrival, i) => {
    const edge = network.edges[nodes[i]!]!.find((other) => other.arrival === arrival)
    return edge?.kind === 'axis' ? sum + edge.len : sum
  }, 0)
  return {
    nodes,
    path,
    planLength: runLength(path),
    entryLength: runLength(path.slice(0, entry + 1)),
    roomIds: rooms.filter((id, i) => id !== rooms[i - 1]),
    axisLength,
  }
}

function runLength(path: readonly Vec2[]): number {
  let sum = 0
  for (let i = 1; i < path.length; i++) sum += distance(path[i - 1]!, path[i]!)
  return sum
}

/** How far the cheapest paths from a point run before they first reach each room. */
export function orthoRoomEntry(
  network: OrthoNetwork,
  sourceId: string,
  profile: CostProfile,
): Map<string, number> {
  const source = network.pointNode.get(sourceId)
  const entries = new Map<string, number>()
  if (source === undefined) return entries

  const { best, planLength } = searchLanes(network, source, profile, null)
  network.nodes.forEach(({ roomId }, node) => {
    const state = best[node]!
    if (state < 0) return
    const length = planLength[state]!
    if (length < (entries.get(roomId) ?? Number.POSITIVE_INFINITY)) entries.set(roomId, length)
  })
  return entries
}

/**
 * The paths without the points that lie on straight runs. A point where any path turns, starts
 * or ends stays in all of them, so that paths which share a stretch keep matching corners.
 */
export function simplifyShared(
  paths: readonly (readonly Vec2[])[],
  keep: readonly Vec2[] = [],
): Vec2[][] {
  const kept = new Set(keep.map(pointKey))
  for (const path of paths) {
    path.forEach((point, i) => {
      const before = path[i - 1]
      const after = path[i + 1]
      if (!before || !after || isTurn(before, point, after)) kept.add(pointKey(point))
    })
  }
  return paths.map((path) => {
    const simplified: Vec2[] = []
    for (const point of path) {
      const last = simplified.at(-1)
      const repeated = last !== undefined && distance(last, point) <= 1e-9
      if (!repeated && kept.has(pointKey(point))) simplified.push(point)
    }
    return simplified
  })
}

function pointKey({ x, y }: Vec2): string {
  return `${Math.round(x)}:${Math.round(y)}`
}

function isTurn(a: Vec2, b: Vec2, c: Vec2): boolean {
  const before = distance(a, b)
  const after = distance(b, c)
  if (before <= 1e-9 || after <= 1e-9) return false

  const into = sub(b, a)
  const out = sub(c, b)
  return Math.abs(cross(into, out)) > 1e-6 * before * after || dot(into, out) < 0
}
