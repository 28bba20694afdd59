// The lanes of one room: a grid of lines at the lane distance from its walls, along the centre
// lines of a corridor, and through every point that is to be joined.
//
//   ┌───┬─────────┬──┐
//   │ ┌─┼─────────┼┐ │      ┼ lane point of a socket
//   │ │ ┆         ┆│ │      ┆ across the floor
//   │ └─┴─────────┴┘ │      ─ lane along the wall
//   └────────────────┘

import {
  distance,
  distanceToBoundary,
  dot,
  isReflex,
  midpoint,
  type Polygon,
  planToWall,
  pointInPolygon,
  runsInside,
  sub,
  type Vec2,
} from '../room/geometry.ts'
import type { PlacedRoom, PlacedWall } from '../room/placement.ts'
import type { LaneGraph } from './lane-graph.ts'
import type { LaneKind } from './lane-table.ts'
import {
  frameOf,
  isLevel,
  type Leg,
  legs,
  type RoomFrame,
  runsAcross,
  runsAlong,
  SAME_LINE_MM,
  toFrame,
  uniqueSorted,
} from './room-legs.ts'

/** Lanes keep this far from the outline, the cells of points excepted, mm. */
export const WALL_GAP_MM = 40

/** A point to be joined, on the plan. */
export interface LanePoint {
  id: string
  at: Vec2
  /** Where its cable reaches the lanes: beside the wall, or the point itself on the ceiling. */
  lane: Vec2 | null
  ceiling: boolean
}

export interface RoomLanes {
  graph: LaneGraph
  placed: PlacedRoom
  /** Distance of the lanes from the walls, mm. */
  lane: number
  /** Cables may cross this room freely. */
  transit: boolean
}

export interface GridResult {
  frame: RoomFrame
  /** Nodes of the points that got one, in the order in which they are registered. */
  pointNodes: [LanePoint, number][]
}

/** Adds the room's lanes to the graph and joins its points to them. */
export function addRoomGrid(lanes: RoomLanes, points: readonly LanePoint[]): GridResult {
  const { graph, placed } = lanes
  const frame = frameOf(placed.walls)
  const wallPoints = points.filter(({ ceiling }) => !ceiling)
  const ceilingPoints = points.filter(({ ceiling }) => ceiling)
  const onLanes = [...wallPoints, ...ceilingPoints].flatMap(({ lane }) => lane ?? [])

  const axes = new CorridorAxes(frame.orthogonal && lanes.transit ? framedLegs(placed, frame) : [])
  const grid = new Grid(lanes, frame, axes, onLanes)

  const pointNodes: [LanePoint, number][] = []
  for (const point of wallPoints) {
    const node = graph.addNode(point.at, placed.roomId)
    const laneNode = point.lane && grid.nodeAt(point.lane)
    if (laneNode !== null) graph.link(node, laneNode, 'stub')
    pointNodes.push([point, node])
  }
  for (const point of ceilingPoints) {
    const node = grid.nodeAt(point.at)
    if (node !== null) pointNodes.push([point, node])
  }
  if (!frame.orthogonal) joinFreely(graph, placed.outline, grid, onLanes)
  return { frame, pointNodes }
}

function framedLegs(placed: PlacedRoom, frame: RoomFrame): Leg[] {
  return legs(placed.outline.map((corner) => toFrame(frame, corner)))
}

/** A slanted room has no tidy grid, so its points are also joined by straight lines. */
function joinFreely(
  graph: LaneGraph,
  outline: Polygon,
  grid: Grid,
  onLanes: readonly Vec2[],
): void {
  const nodes = [...new Set(onLanes.flatMap((point) => grid.nodeAt(point) ?? []))]
  nodes.forEach((a, i) => {
    for (const b of nodes.slice(i + 1)) {
      if (runsInside(graph.nodes[a]!.p, graph.nodes[b]!.p, outline)) graph.link(a, b, 'free')
    }
  })
}

/** The centre lines of a corridor's legs, in the room's frame. */
class CorridorAxes {
  readonly legs: readonly Leg[]
  /** x of upright centre lines. */
  readonly xs: number[]
  /** y of level centre lines. */
  readonly ys: number[]

  constructor(corridorLegs: readonly Leg[]) {
    this.legs = corridorLegs
    this.xs = corridorLegs.filter((leg) => !isLevel(leg)).map(({ x0, x1 }) => (x0 + x1) / 2)
    this.ys = corridorLegs.filter(isLevel).map(({ y0, y1 }) => (y0 + y1) / 2)
  }

  /** Whether the stretch a–b runs on a centre line. */
  carries(a: Vec2, b: Vec2): boolean {
    const onLine = (lines: readonly number[], value: number): boolean =>
      lines.some((line) => Math.abs(line - value) <= SAME_LINE_MM)
    if (Math.abs(a.x - b.x) < SAME_LINE_MM) return onLine(this.xs, a.x)
    return Math.abs(a.y - b.y) < SAME_LINE_MM && onLine(this.ys, a.y)
  }

  /** Whether a–b runs along a leg, and so could have followed its centre line. */
  couldCarry(a: Vec2, b: Vec2): boolean {
    const level = Math.abs(a.y - b.y) < SAME_LINE_MM
    const { x, y } = midpoint(a, b)
    return this.legs.some(
      (leg) =>
        isLevel(leg) === level &&
        x >= leg.x0 - 1 &&
        x <= leg.x1 + 1 &&
        y >= leg.y0 - 1 &&
        y <= leg.y1 + 1,
    )
  }
}

class Grid {
  readonly #frame: RoomFrame
  readonly #xs: number[]
  readonly #ys: number[]
  /** Node of each cell, column by column; −1 where the cell has none. */
  readonly #cells: Int32Array
  /** No line between two points of the room leaves it. */
  readonly #isConvex: boolean

  constructor(lanes: RoomLanes, frame: RoomFrame, axes: CorridorAxes, points: readonly Vec2[]) {
    const { graph, placed, lane } = lanes
    const { e1, e2 } = frame
    const framed = points.map((point) => toFrame(frame, point))
    const wallLines = (across: PlacedWall[], axis: Vec2): number[] =>
      across.map(({ start, normal }) => dot(start, axis) + lane * Math.sign(dot(normal, axis)))
    const upright = placed.walls.filter(({ dir }) => runsAcross(dir, e1))
    const level = placed.walls.filter(({ dir }) => runsAlong(dir, e1))
    this.#frame = frame
    this.#isConvex = placed.walls.every((_, corner) => !isReflex(placed.walls, corner))
    this.#xs = uniqueSorted([...wallLines(upright, e1), ...axes.xs, ...framed.map(({ x }) => x)])
    this.#ys = uniqueSorted([...wallLines(level, e2), ...axes.ys, ...framed.map(({ y }) => y)])
    this.#cells = new Int32Array(this.#xs.length * this.#ys.length).fill(-1)

    const pointCells = new Set(framed.map((point) => this.#cellAt(point)))
    this.#xs.forEach((x, i) => {
      this.#ys.forEach((y, j) => {
        const p = { x: e1.x * x + e2.x * y, y: e1.y * x + e2.y * y }
        const cell = i * this.#ys.length + j
        const clear =
          pointInPolygon(p, placed.outline) &&
          (pointCells.has(cell) || distanceToBoundary(p, placed.outline) >= WALL_GAP_MM - 1e-6)
        if (clear) this.#cells[cell] = graph.addNode(p, placed.roomId)
      })
    })
    this.#link(lanes, axes)
  }

  /** The node of the cell at a plan point, or null. */
  nodeAt(point: Vec2): number | null {
    const node = this.#cells[this.#cellAt(toFrame(this.#frame, point))] ?? -1
    return node < 0 ? null : node
  }

  #cellAt({ x, y }: Vec2): number {
    const i = findLine(this.#xs, x)
    const j = findLine(this.#ys, y)
    return i < 0 || j < 0 ? -1 : i * this.#ys.length + j
  }

  /** Joins each node to the next one of its column, then of its row. */
  #link(lanes: RoomLanes, axes: CorridorAxes): void {
    const columns = this.#xs.length
    const rows = this.#ys.length
    const joinLine = (count: number, cellOf: (k: number) => number): void => {
      let previous = -1
      for (let k = 0; k < count; k++) {
        const node = this.#cells[cellOf(k)]!
        if (node < 0) continue
        if (previous >= 0) this.#connect(lanes, axes, previous, node)
        previous = node
      }
    }
    for (let i = 0; i < columns; i++) joinLine(rows, (j) => i * rows + j)
    for (let j = 0; j < rows; j++) joinLine(columns, (i) => i * rows + j)
  }

  #connect(lanes: RoomLanes, axes: CorridorAxes, a: number, b: number): void {
    const { graph, placed } = lanes
    const from = graph.nodes[a]!.p
    const to = graph.nodes[b]!.p
    if (!this.#isConvex && !runsInside(from, to, placed.outline)) return

    const framedFrom = toFrame(this.#frame, from)
    const framedTo = toFrame(this.#frame, to)
    if (axes.carries(framedFrom, framedTo)) {
      graph.link(a, b, 'axis')
      return
    }
    const kind = kindOf(lanes, from, to)
    graph.link(a, b, kind, axes.couldCarry(framedFrom, framedTo))
  }
}

function kindOf({ placed, lane, transit }: RoomLanes, from: Vec2, to: Vec2): LaneKind {
  const followsWall = placed.walls.some((wall) => isLaneOf(wall, lane, from, to))
  if (followsWall) return 'lane'
  return transit ? 'inner' : 'across'
}

/** Whether from–to runs parallel to the wall at the lane distance, corners included. */
function isLaneOf(wall: PlacedWall, lane: number, from: Vec2, to: Vec2): boolean {
  const run = sub(to, from)
  const parallel = Math.abs(Math.abs(dot(wall.dir, run)) - distance(from, to)) <= 0.001
  if (!parallel) return false

  const { u: along, v: away } = planToWall(wall, midpoint(from, to))
  return Math.abs(away - lane) < 1 && along > -lane - 1 && along < wall.length + lane + 1
}

/** Index of the grid line at `value`, or −1. */
function findLine(lines: readonly number[], value: number): number {
  let low = 0
  let high = lines.length - 1
  while (low <= high) {
    const mid = (low + high) >> 1
    const line = lines[mid]!
    if (Math.abs(line - value) <= SAME_LINE_MM) return mid
    if (line < value) low = mid + 1
    else high = mid - 1
  }
  return -1
}
