// Cable paths on a flat's lane network: how they run from one point to others, how far each
// room is, and how several paths are simplified without parting where they run together.
// Lengths are millimetres on the plan.

import { cross, distance, dot, sub, type Vec2 } from '../room/geometry.ts'
import type { OrthoNetwork } from './lane-network.ts'
import { type CostProfile, LaneSearch } from './lane-search.ts'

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
  const paths = new PathsFrom(network, sourceId, profile)
  const found = new Map<string, OrthoPath>()
  for (const id of targetIds) {
    const path = paths.to(id)
    if (path) found.set(id, path)
  }
  return found
}

/** The cheapest paths from one point of a network, for who asks more than once. */
export class PathsFrom {
  readonly #network: OrthoNetwork
  readonly #source: number | undefined
  readonly #profile: CostProfile
  #search: LaneSearch | null = null
  /** The same search without the pull toward centre lines. */
  #direct: LaneSearch | null = null

  constructor(network: OrthoNetwork, sourceId: string, profile: CostProfile) {
    this.#network = network
    this.#source = network.pointNode.get(sourceId)
    this.#profile = profile
  }

  /** Millimetres on the plan; infinite where no path leads. */
  lengthTo(targetId: string): number {
    const end = this.#endAt(targetId)
    return end ? planMm(end.search.planLengthTo(end.arrival)) : Number.POSITIVE_INFINITY
  }

  /** Null where no path leads. */
  to(targetId: string): OrthoPath | null {
    const end = this.#endAt(targetId)
    if (!end) return null

    const { search, arrival } = end
    const way = search.wayTo(arrival)
    const nodes = [this.#source!, ...way.map((state) => this.#network.table.node[state]!)]
    const rooms = nodes.map((node) => this.#network.nodes[node]!.roomId)
    const entry = rooms.indexOf(rooms.at(-1)!)
    return {
      nodes,
      path: nodes.map((node) => this.#network.nodes[node]!.p),
      planLength: planMm(search.planLengthTo(arrival)),
      entryLength: entry === 0 ? 0 : planMm(search.planLengthTo(way[entry - 1]!)),
      roomIds: rooms.filter((id, i) => id !== rooms[i - 1]),
    }
  }

  #endAt(targetId: string): { search: LaneSearch; arrival: number } | null {
    const { nodes, pointNode, table } = this.#network
    const source = this.#source
    const target = pointNode.get(targetId)
    if (source === undefined || target === undefined) return null

    this.#search ??= new LaneSearch(table, source, this.#profile)
    const search = this.#search
    const arrival = search.reach(target)
    if (arrival < 0) return null
    if (this.#profile.offAxis <= 1) return { search, arrival }

    // The centre line is not worth a detour longer than the stretch that runs on it.
    const worth = Math.max(1, planMm(search.axisLengthTo(arrival)))
    const isWorthIt = (directLength: number): boolean =>
      planMm(search.planLengthTo(arrival) - directLength) <= worth
    if (isWorthIt(distance(nodes[source]!.p, nodes[target]!.p))) return { search, arrival }

    this.#direct ??= new LaneSearch(table, source, { ...this.#profile, offAxis: 1 })
    const direct = { search: this.#direct, arrival: this.#direct.reach(target) }
    const isKept = isWorthIt(direct.search.planLengthTo(direct.arrival))
    return isKept ? { search, arrival } : direct
  }
}

/** Without the noise of sums, which would choose between equally long paths. */
function planMm(length: number): number {
  return Math.round(length * 1000) / 1000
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

  const search = new LaneSearch(network.table, source, profile)
  network.nodes.forEach(({ roomId }, node) => {
    const arrival = search.reach(node)
    if (arrival < 0) return
    const length = planMm(search.planLengthTo(arrival))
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
