// Lays out the lanes of one line: in which order they lie side by side, and how far from the line.
//
//   ▪═════        where cables leave the panel: no wider than its symbol
//   ── wall ──    beside a wall: the first lane on the line, the others further into the room
//   ───○────○──   through lights: the cable that feeds them on the line, the others clear of the lights
//
// Elsewhere the lanes lie around the line. Walls and door jambs press them together if need be.

import { clamp } from '../../../room/geometry.ts'
import type { SheetPoint } from '../../base/boxes.ts'
import type { Segment } from '../../base/segments.ts'
import {
  type DrawnNetwork,
  endsAndStops,
  type LaneCable,
  type Line,
  type LineRun,
} from './drawn-network.ts'
import { type Band, clearObstacles, freeBand, type Obstacle, wallSide } from './lane-clearance.ts'
import { type LaneOrder, topoOrder } from './lane-order.ts'
import { distance } from './vectors.ts'

/** Between a light and the lanes that pass it. */
const LIGHT_AIR = 0.6
/** A cable feeds a light that it passes so closely with an end or a stop. */
export const AT_LIGHT = 0.3

/** A ceiling light. */
export interface Fixture {
  at: SheetPoint
  /** How far cables keep off that don't stop at it. */
  r: number
}

export interface Surroundings {
  /** The distance between neighbouring lanes. */
  spacing: number
  /** How wide the panel's cables leave it together; as any others when absent. */
  panelFront?: number | undefined
  fixtures: readonly Fixture[]
  /** The solid parts of walls. */
  walls: readonly Segment[]
  obstacles: readonly Obstacle[]
}

/** Runs that lie in one lane. */
interface Lane {
  runs: readonly LineRun[]
  offset: number
}

/** Gives every run of the line its offset. */
export function layLine(
  line: Line,
  network: DrawnNetwork,
  cables: readonly LaneCable[],
  order: LaneOrder,
  surroundings: Surroundings,
): void {
  if (line.isHarness) {
    const aside = asideOfWall(line, 0, network, cables, surroundings)
    for (const run of line.runs) run.offset = aside
    return
  }
  const { fixtures, panelFront = 0, spacing, walls } = surroundings
  const { pinned, keepOff } = pinnedRuns(line, network, cables, fixtures)
  const band = line.isPanelFront
    ? { below: panelFront / 2, above: panelFront / 2 }
    : freeBand(line, network, walls)
  const lanes =
    pinned.length > 0
      ? besideLights(line, pinned, { keepOff, spacing }, order, band)
      : pressedInto(band, besideWalls(line, network, cables, order, surroundings))
  for (const { runs, offset } of lanes) {
    for (const run of runs) {
      run.offset = offset
      run.pinned = runs === pinned
    }
  }
}

function besideWalls(
  line: Line,
  network: DrawnNetwork,
  cables: readonly LaneCable[],
  order: LaneOrder,
  surroundings: Surroundings,
): Lane[] {
  const runs = line.runs.map((run) => [run])
  const lanes = stacked(inOrder(runs, precedence(runs, order)), () => surroundings.spacing)
  const width = Math.max(...lanes.map(({ offset }) => offset))
  return movedBy(lanes, asideOfWall(line, width, network, cables, surroundings))
}

/** The least offset of lanes that are so wide together: around the line, or from the only wall into the room. */
function asideOfWall(
  line: Line,
  width: number,
  network: DrawnNetwork,
  cables: readonly LaneCable[],
  { walls, obstacles }: Surroundings,
): number {
  const wall = line.isPanelFront ? 0 : wallSide(line, network, walls)
  if (wall === 0) return -width / 2

  const away = clearObstacles(line, width, wall, network, cables, obstacles)
  return wall === 1 ? -width - away : away
}

/** Moves lanes that reach beyond the band into it, closer together if they are too many. */
function pressedInto({ below, above }: Band, lanes: readonly Lane[]): Lane[] {
  const offsets = lanes.map(({ offset }) => offset)
  const [lowest, highest] = [Math.min(...offsets), Math.max(...offsets)]
  const share = Math.min(1, (below + above) / (highest - lowest || 1))
  const start = clamp(lowest, -below, above - (highest - lowest) * share)
  return lanes.map(({ runs, offset }) => ({ runs, offset: start + (offset - lowest) * share }))
}

/**
 * The pinned runs on the line, and all others on one side of them: where most want to be, or on the other
 * side if only that has room, or where each wants to be if neither has.
 */
function besideLights(
  line: Line,
  pinned: readonly LineRun[],
  { keepOff, spacing }: { keepOff: number; spacing: number },
  order: LaneOrder,
  { below, above }: Band,
): Lane[] {
  const groups = [pinned, ...line.runs.filter((run) => !pinned.includes(run)).map((run) => [run])]
  const precedes = precedence(groups, order)
  const beside = groups.flatMap((_, i) => (precedes[0]![i] || precedes[i]![0] ? [i] : []))
  const wantBelow = new Set(beside.filter((i) => precedes[0]![i]))
  const gap = (a: readonly LineRun[], b: readonly LineRun[]): number =>
    a === pinned || b === pinned ? keepOff : spacing
  const withBelow = (lower: ReadonlySet<number>): Lane[] => {
    for (const i of beside) {
      precedes[0]![i] = lower.has(i)
      precedes[i]![0] = !lower.has(i)
    }
    const lanes = stacked(inOrder(groups, precedes), gap)
    return movedBy(lanes, -lanes.find(({ runs }) => runs === pinned)!.offset)
  }

  const onOneSide = [new Set(beside), new Set<number>()]
  if (wantBelow.size * 2 <= beside.length) onOneSide.reverse()
  const fits = (lanes: readonly Lane[]): boolean =>
    lanes.every(({ offset }) => offset <= above && offset >= -below)
  const lanes = onOneSide.map(withBelow).find(fits) ?? withBelow(wantBelow)

  const offsets = lanes.map(({ offset }) => offset)
  const shares = {
    above: Math.min(1, above / Math.max(1e-9, ...offsets)),
    below: Math.min(1, below / Math.max(1e-9, ...offsets.map((offset) => -offset))),
  }
  return lanes.map(({ runs, offset }) => {
    return { runs, offset: offset * (offset > 0 ? shares.above : shares.below) }
  })
}

/** Which groups lie further along the normal than which others, as far as they share an edge. */
function precedence(groups: readonly (readonly LineRun[])[], order: LaneOrder): boolean[][] {
  const precedes = groups.map(() => groups.map(() => false))
  for (let i = 0; i < groups.length; i++) {
    for (let j = i + 1; j < groups.length; j++) {
      if (!shareEdge(groups[i]!, groups[j]!)) continue
      const isAbove = order.isAbove(groups[i]!, groups[j]!)
      precedes[i]![j] = isAbove
      precedes[j]![i] = !isAbove
    }
  }
  return precedes
}

/** From the furthest along the normal. */
function inOrder<Group>(
  groups: readonly Group[],
  precedes: readonly (readonly boolean[])[],
): Group[] {
  return topoOrder(groups.length, precedes).map((i) => groups[i]!)
}

/** Each lane just clear of those behind it that run beside it; the last ones have offset 0. */
function stacked(
  groups: readonly (readonly LineRun[])[],
  gap: (a: readonly LineRun[], b: readonly LineRun[]) => number,
): Lane[] {
  const lanes: Lane[] = []
  for (const runs of groups.toReversed()) {
    const beside = lanes.filter((other) => shareEdge(runs, other.runs))
    const steps = beside.map((other) => other.offset + gap(runs, other.runs))
    lanes.unshift({ runs, offset: Math.max(0, ...steps) })
  }
  return lanes
}

function movedBy(lanes: readonly Lane[], by: number): Lane[] {
  return lanes.map(({ runs, offset }) => ({ runs, offset: offset + by }))
}

function shareEdge(runs: readonly LineRun[], others: readonly LineRun[]): boolean {
  return runs.some(({ edges }) =>
    others.some((other) => edges.some((edge) => other.edges.includes(edge))),
  )
}

/**
 * The runs that lead through the middle of the lights at which their cables stop, and how far all others
 * keep off them. Of two on one edge, the one with more lights.
 */
function pinnedRuns(
  line: Line,
  network: DrawnNetwork,
  cables: readonly LaneCable[],
  fixtures: readonly Fixture[],
): { pinned: readonly LineRun[]; keepOff: number } {
  const candidates = line.runs
    .map((run) => ({ run, lights: lightsOn(run, network, cables, fixtures) }))
    .filter(({ lights }) => lights.length > 0)
    .sort((a, b) => b.lights.length - a.lights.length)
  const kept: typeof candidates = []
  for (const candidate of candidates) {
    if (!kept.some(({ run }) => shareEdge([run], [candidate.run]))) kept.push(candidate)
  }
  const radii = kept.flatMap(({ lights }) => lights.map(({ r }) => r))
  return { pinned: kept.map(({ run }) => run), keepOff: Math.max(...radii) + LIGHT_AIR }
}

function lightsOn(
  { cable, first, edges }: LineRun,
  network: DrawnNetwork,
  cables: readonly LaneCable[],
  fixtures: readonly Fixture[],
): Fixture[] {
  if (fixtures.length === 0) return []

  const sequence = network.sequences[cable]!
  const stops = endsAndStops(cable, network, cables)
  const isAt = (a: SheetPoint) => (b: SheetPoint) => distance(a, b) < AT_LIGHT
  return sequence.slice(first, first + edges.length + 1).flatMap((index) => {
    const node = network.nodes[index]!
    if (!stops.some(isAt(node))) return []
    return fixtures.find(({ at }) => isAt(node)(at)) ?? []
  })
}
