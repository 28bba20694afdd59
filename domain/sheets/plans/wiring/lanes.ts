// Spreads cables that take the same way into lanes side by side, like the cables of a real run.
//
//   ───────╮      Cables that part don't cross. Beside a wall the bundle grows into the room, and past
//   ─────╮ │      symbols in its way. A cable runs through the middle of the light at which it stops,
//        │ │      and the others keep clear of that light.

import type { SheetPoint } from '../../base/boxes.ts'
import {
  type Edge,
  endsAndStops,
  type LaneCable,
  type LaneNetwork,
  laneNetwork,
} from './lane-network.ts'
import { LaneOrder } from './lane-order.ts'
import { separateLanes } from './lane-separation.ts'
import { laneWays } from './lane-ways.ts'
import { lightDetours } from './light-detours.ts'
import { AT_LIGHT, layLine, type Surroundings } from './line-layout.ts'
import { type LaidEdge, type Stretch, stretchesOf } from './stretches.ts'
import { distance } from './vectors.ts'

/** The distance between neighbouring lanes. */
export const LANE_SPACING = 0.9

export interface LaneOptions extends Partial<Surroundings> {
  /** Where the panel's cables begin. */
  root?: SheetPoint | undefined
}

export interface LaneLayout {
  /** By cable id, in the order of the cables. */
  lanes: ReadonlyMap<string, readonly SheetPoint[]>
  /** Where the cable's lane passes one of its points; null for any other point. */
  at: (id: string, point: SheetPoint) => SheetPoint | null
  edges: readonly LaidEdge[]
  stretches: readonly Stretch[]
}

export function laneLayout(cables: readonly LaneCable[], options: LaneOptions = {}): LaneLayout {
  const { root, ...surroundings } = options
  const all = { spacing: LANE_SPACING, fixtures: [], walls: [], obstacles: [], ...surroundings }
  const network = laneNetwork(cables, options.panelFront ? root : undefined)
  const order = new LaneOrder(network, cables, root)
  for (const line of network.lines) layLine(line, network, cables, order, all)
  separateLanes(network, cables, all)

  const edges = network.edges.map((edge) => laidEdge(edge, network, cables))
  const ways = laneWays(network, cables)
  const lanes = cables.map(({ id }, i): [string, readonly SheetPoint[]] => {
    const own = endsAndStops(i, network, cables)
    const foreign = all.fixtures.filter(
      ({ at }) => !own.some((point) => distance(point, at) < AT_LIGHT),
    )
    return [id, ways.get(id)!.lane((part) => lightDetours(part, foreign))]
  })
  return {
    lanes: new Map(lanes),
    at: (id, point) => ways.get(id)?.at(point) ?? null,
    edges,
    stretches: stretchesOf(edges),
  }
}

function laidEdge(
  { u, v, normal, runs }: Edge,
  { nodes }: LaneNetwork,
  cables: readonly LaneCable[],
): LaidEdge {
  const laid = runs.map(({ cable, offset, pinned }) => ({ id: cables[cable]!.id, offset, pinned }))
  return { a: nodes[u]!, b: nodes[v]!, normal, cables: laid.sort((a, b) => b.offset - a.offset) }
}
