// Spreads cables that take the same way into lanes side by side, like the cables of a real run.
//
//   ───────╮      Cables that part don't cross. Beside a wall the bundle grows into the room, and past
//   ─────╮ │      symbols in its way. A cable runs through the middle of the light at which it stops,
//        │ │      and the others keep clear of that light.
//
// Where more cables run together than an eye can follow, they lie in one lane: a harness.

import { groupBy } from '../../../room/lists.ts'
import type { SheetPoint } from '../../base/boxes.ts'
import type { Segment } from '../../base/segments.ts'
import {
  type DrawnNetwork,
  drawnNetwork,
  type Edge,
  endsAndStops,
  type LaneCable,
} from './drawn-network.ts'
import { laneDetours } from './lane-detours.ts'
import { LaneOrder } from './lane-order.ts'
import { separateLanes } from './lane-separation.ts'
import { type LanePart, laneWays } from './lane-ways.ts'
import { AT_LIGHT, type Fixture, layLine, type Surroundings } from './line-layout.ts'
import { type LaidEdge, type Stretch, stretchesOf } from './stretches.ts'
import { distance, dot } from './vectors.ts'

/** The distance between neighbouring lanes. */
export const LANE_SPACING = 0.9

export interface LaneOptions extends Partial<Surroundings> {
  /** Where the panel's cables begin. */
  root?: SheetPoint | undefined
  /** Junction boxes, around which cables of others lead. */
  boxes?: readonly Fixture[]
  /** More cables side by side make a harness; as many as there are when absent. */
  mostLanes?: number | undefined
}

export interface LaneLayout {
  /** By cable id, in the order of the cables. */
  lanes: ReadonlyMap<string, readonly SheetPoint[]>
  /** By cable id, the pieces of its lane outside of harnesses. */
  strands: ReadonlyMap<string, readonly (readonly SheetPoint[])[]>
  harnesses: readonly Segment[]
  /** Where the cable's lane passes one of its points; null for any other point. */
  at: (id: string, point: SheetPoint) => SheetPoint | null
  edges: readonly LaidEdge[]
  stretches: readonly Stretch[]
}

export function laneLayout(cables: readonly LaneCable[], options: LaneOptions = {}): LaneLayout {
  const { boxes = [], root, mostLanes, ...surroundings } = options
  const all = { spacing: LANE_SPACING, fixtures: [], walls: [], obstacles: [], ...surroundings }
  const network = drawnNetwork(cables, {
    panel: options.panelFront ? root : undefined,
    mostLanes,
  })
  const order = new LaneOrder(network, cables, root)
  for (const line of network.lines) layLine(line, network, cables, order, all)
  separateLanes(network, cables, all)

  const edges = network.edges.map((edge) => laidEdge(edge, network, cables))
  const ways = laneWays(network, cables)
  const drawn = cables.map(({ id }, i) => {
    const own = endsAndStops(i, network, cables)
    const foreign = [...all.fixtures, ...boxes].filter(
      ({ at }) => !own.some((point) => distance(point, at) < AT_LIGHT),
    )
    const detours = (part: LanePart): SheetPoint[] => laneDetours(part, foreign, all.walls)
    const way = ways.get(id)!
    return { id, lane: way.lane(detours), strands: way.strands(detours) }
  })
  return {
    lanes: new Map(drawn.map(({ id, lane }) => [id, lane])),
    strands: new Map(drawn.map(({ id, strands }) => [id, strands])),
    harnesses: harnessesOf([...ways.values()].flatMap(({ parts }) => parts)),
    at: (id, point) => ways.get(id)?.at(point) ?? null,
    edges,
    stretches: stretchesOf(edges),
  }
}

function laidEdge(
  { u, v, normal, runs, line }: Edge,
  { nodes }: DrawnNetwork,
  cables: readonly LaneCable[],
): LaidEdge {
  const laid = runs.map(({ cable, offset, pinned }) => ({ id: cables[cable]!.id, offset, pinned }))
  return {
    a: nodes[u]!,
    b: nodes[v]!,
    normal,
    cables: laid.sort((a, b) => b.offset - a.offset),
    isHarness: line.isHarness,
  }
}

/** Each from the first cable that joins it to the last one that leaves. */
function harnessesOf(parts: readonly LanePart[]): Segment[] {
  const inHarnesses = parts.filter(({ run }) => run.line.isHarness)
  return [...groupBy(inHarnesses, ({ run }) => run.line)].map(([{ edges }, own]): Segment => {
    const { dir } = edges[0]!
    const ends = own.flatMap(({ from, to }) => [from, to])
    ends.sort((a, b) => dot(a, dir) - dot(b, dir))
    return [ends[0]!, ends.at(-1)!]
  })
}
