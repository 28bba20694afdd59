// The cables of a sheet as ways over shared nodes and edges. Edges on one straight line that touch each
// other make a line, on which lanes are laid out side by side; a run is one cable's way along one line.
//
//   node ──edge── node ──edge── node     one line
//                  │                     another one
//
// Where more cables run together than an eye can follow, they make a harness: a line of its own, on which
// all lie in one lane.

import type { SheetPoint } from '../../base/boxes.ts'
import { harnessSteps, stepKey } from './harnesses.ts'
import { turnsBack } from './polylines.ts'
import { between, cross, dot, meets, SAME_POINT, towards } from './vectors.ts'

/** A cable as its lanes are laid out. */
export interface LaneCable {
  id: string
  pts: readonly SheetPoint[]
  /** Where it passes a point or a light. */
  stops?: readonly SheetPoint[]
  /** The id of the cable from which this one leads aside; that cable comes first. */
  parent?: string | undefined
}

export interface Edge {
  /** Its nodes, in its own direction. */
  u: number
  v: number
  /** Unit direction: to the right, or down when it is upright. */
  dir: SheetPoint
  /** Lanes lie at offsets along it. */
  normal: SheetPoint
  line: Line
  /** In the order in which cables pass. */
  runs: LineRun[]
}

export interface Line {
  edges: Edge[]
  runs: LineRun[]
  /** The panel's cables leave it here: a line of its own, whatever goes straight on. */
  isPanelFront: boolean
  /** Its cables are drawn as one thick line. */
  isHarness: boolean
}

export interface LineRun {
  /** Index of its cable. */
  cable: number
  line: Line
  /** The edges that it passes, step by step. */
  edges: Edge[]
  /** Index of its first step in the cable's sequence: step i leads from node i to node i + 1. */
  first: number
  /** Of its lane from the line. */
  offset: number
  /** Whether its lane must run through the middle of the lights at which its cable stops. */
  pinned: boolean
}

export interface DrawnNetwork {
  nodes: readonly SheetPoint[]
  /** The nodes of each cable. */
  sequences: readonly (readonly number[])[]
  /** The edges of each cable: edge i leads from node i to node i + 1. */
  steps: readonly (readonly Edge[])[]
  /** The runs of each cable, in its direction. */
  runs: readonly (readonly LineRun[])[]
  edges: readonly Edge[]
  lines: readonly Line[]
}

/** Directions that differ by less are one, and an edge that leans by less is upright. */
export const SAME_DIRECTION = 0.03

export interface NetworkOptions {
  /** Where the panel's cables begin, when they leave it on a line of their own. */
  panel?: SheetPoint | undefined
  /** More cables make a harness. */
  mostLanes?: number | undefined
}

export function drawnNetwork(
  cables: readonly LaneCable[],
  { panel, mostLanes = Infinity }: NetworkOptions = {},
): DrawnNetwork {
  const nodes: SheetPoint[] = []
  const corners = cables.map(({ pts }) => pts.map((point) => nodeAt(nodes, point)))
  const sequences = corners.map((sequence) => cleanSeq(withNodesBetween(sequence, nodes), nodes))

  const harnesses = harnessSteps(sequences, nodes, mostLanes, panel)
  const edges = new Map<string, Edge>()
  const edgesAt: Edge[][] = nodes.map(() => [])
  const steps = sequences.map((sequence) =>
    sequence.slice(1).map((to, i) => {
      const ends = [sequence[i]!, to] as const
      const key = stepKey(...ends)
      const isHarness = harnesses.has(key)
      const isPanelFront =
        !isHarness && panel !== undefined && ends.some((node) => meets(nodes[node]!, panel))
      const edge = edges.get(key) ?? newEdge(ends, nodes, edgesAt, { isPanelFront, isHarness })
      edges.set(key, edge)
      return edge
    }),
  )
  const runs = steps.map(runsOf)
  const all = [...edges.values()]
  const lines = [...new Set(all.map(({ line }) => line))]
  return { nodes, sequences, steps, runs, edges: all, lines }
}

function nodeAt(nodes: SheetPoint[], point: SheetPoint): number {
  const known = nodes.findIndex((node) => meets(node, point))
  return known < 0 ? nodes.push(point) - 1 : known
}

/** The sequence with all nodes over which it passes. */
function withNodesBetween(corners: readonly number[], nodes: readonly SheetPoint[]): number[] {
  return corners.flatMap((to, i) => {
    const from = corners[i - 1]
    if (from === undefined) return to
    const passed = nodesOn(nodes[from]!, nodes[to]!, nodes)
    return [...passed.filter((node) => node !== from && node !== to), to]
  })
}

/** The nodes on the segment, in its direction. */
function nodesOn(a: SheetPoint, b: SheetPoint, nodes: readonly SheetPoint[]): number[] {
  const [dx, dy] = between(a, b)
  const squared = dx * dx + dy * dy
  if (squared < 1e-9) return []

  const reach = SAME_POINT * Math.sqrt(squared)
  const found: { node: number; at: number }[] = []
  nodes.forEach(([x, y], node) => {
    const px = x - a[0]
    const py = y - a[1]
    if (Math.abs(dx * py - dy * px) >= reach) return
    const at = (px * dx + py * dy) / squared
    if (at > 1e-6 && at < 1 - 1e-6) found.push({ node, at })
  })
  return found.sort((one, other) => one.at - other.at).map(({ node }) => node)
}

/** The sequence without repeated nodes and without ways straight back. */
export function cleanSeq(sequence: readonly number[], nodes: readonly SheetPoint[]): number[] {
  const kept: number[] = []
  for (const node of sequence) {
    while (kept.length >= 2 && (kept.at(-2) === node || turnsBackAt(kept, node, nodes))) kept.pop()
    if (kept.at(-1) !== node) kept.push(node)
  }
  return kept
}

function turnsBackAt(kept: readonly number[], to: number, nodes: readonly SheetPoint[]): boolean {
  return turnsBack(nodes[kept.at(-2)!]!, nodes[kept.at(-1)!]!, nodes[to]!)
}

/** A new edge, on the line of a touching edge that lies in the same direction. */
function newEdge(
  [a, b]: readonly [number, number],
  nodes: readonly SheetPoint[],
  edgesAt: Edge[][],
  { isPanelFront, isHarness }: Pick<Line, 'isPanelFront' | 'isHarness'>,
): Edge {
  const way = towards(nodes[a]!, nodes[b]!)
  const isForward = Math.abs(way[0]) > SAME_DIRECTION ? way[0] > 0 : way[1] > 0
  const [u, v] = isForward ? [a, b] : [b, a]
  const dir: SheetPoint = isForward ? way : [0 - way[0], 0 - way[1]]

  const goesOn = (other: Edge): boolean =>
    Math.abs(cross(other.dir, dir)) < SAME_DIRECTION && dot(other.dir, dir) > 0
  const touching = isPanelFront ? [] : [...edgesAt[u]!, ...edgesAt[v]!].filter(goesOn)
  const lines = new Set(
    touching
      .map((other) => other.line)
      .filter((other) => !other.isPanelFront && other.isHarness === isHarness),
  )
  const [line = { edges: [], runs: [], isPanelFront, isHarness }, ...others] = lines
  for (const other of others) joinLines(line, other)

  const edge: Edge = { u, v, dir, normal: [dir[1], 0 - dir[0]], line, runs: [] }
  line.edges.push(edge)
  edgesAt[u]!.push(edge)
  edgesAt[v]!.push(edge)
  return edge
}

function joinLines(line: Line, other: Line): void {
  for (const edge of other.edges) edge.line = line
  line.edges.push(...other.edges)
}

function runsOf(steps: readonly Edge[], cable: number): LineRun[] {
  const runs: LineRun[] = []
  steps.forEach((edge, step) => {
    const last = runs.at(-1)
    if (last?.line === edge.line) {
      last.edges.push(edge)
      return
    }
    runs.push({ cable, line: edge.line, edges: [edge], first: step, offset: 0, pinned: false })
  })
  for (const run of runs) {
    run.line.runs.push(run)
    for (const edge of new Set(run.edges)) edge.runs.push(run)
  }
  return runs
}

/** Where the cable begins, ends and stops. */
export function endsAndStops(
  cable: number,
  { nodes, sequences }: DrawnNetwork,
  cables: readonly LaneCable[],
): SheetPoint[] {
  const sequence = sequences[cable]!
  const ends = [sequence[0]!, sequence.at(-1)!].map((node) => nodes[node]!)
  return [...ends, ...(cables[cable]!.stops ?? [])]
}
