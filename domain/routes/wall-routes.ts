// Runs along the walls, or by shortest lines, from one source through a flat's doors.
// The graph is small: the source, both sides of each door and, for shortest lines, the corners
// that stick into a room. Millimetres on the flat's plan.

import {
  add,
  clamp,
  distance,
  isReflex,
  normalize,
  runsInside,
  type Vec2,
  wallPoint,
} from '../room/geometry.ts'
import type { ApartmentLayout } from '../room/layout.ts'
import { Perimeter } from '../room/perimeter.ts'
import type { PlacedRoom, PlacedWall } from '../room/placement.ts'
import type { PlanRoute, PlanRoutes, RoutePoint } from './plan-route.ts'

type Way = 'straight' | 'walls'

/**
 * A place a run can start from, pass or end at. The perimeter also tells which room it is in and
 * is compared by identity, so all nodes of a room must share one WallsRound.
 */
interface RouteNode {
  perimeter: WallsRound
  p: Vec2
  /** Just inside the room, from where lines of sight are tested. */
  test: Vec2
  /** Distance along the room's walls from its first corner. */
  position: number
}

/**
 * Null only when the source's wall is not found; a target that cannot be reached is null in its
 * own place in the points.
 */
export function routeByWalls(
  layout: ApartmentLayout,
  source: RoutePoint,
  targets: readonly RoutePoint[],
  way: Way,
): PlanRoutes | null {
  const perimeters = new Map(layout.placed.map((placed) => [placed.roomId, new WallsRound(placed)]))
  const anchor = ({ roomId, wallId, offset, distance }: Omit<RoutePoint, 'id'>): RouteNode | null =>
    perimeters.get(roomId)?.anchor(wallId, offset, distance) ?? null

  const start = anchor(source)
  if (!start) return null
  const graph = new RouteGraph(way, start)
  for (const { roomIds, wallIds, offsets } of layout.doors) {
    const from = anchor({ roomId: roomIds[0], wallId: wallIds[0], offset: offsets[0] })
    const to = anchor({ roomId: roomIds[1], wallId: wallIds[1], offset: offsets[1] })
    // A door with a side on no known wall joins nothing and is left out.
    if (from && to) graph.addDoor(from, to)
  }
  // Runs along the walls need no such nodes, because WallsRound.path puts in the corners they
  // pass.
  if (way === 'straight') {
    for (const perimeter of perimeters.values()) graph.addNodes(perimeter.reflexCorners())
  }
  // Has to follow the last added node and precede routeTo and roomEntry, which read the distances
  // found here.
  graph.measure()

  return {
    source: start.p,
    points: targets.map((target) => {
      // Targets stay out of the graph, so one measurement serves them all and no run is led
      // through another target.
      const node = anchor(target)
      return node && graph.routeTo(node)
    }),
    roomEntry: graph.roomEntry(),
  }
}

/** The walls of a room as the way round it. */
class WallsRound extends Perimeter {
  readonly placed: PlacedRoom

  constructor(placed: PlacedRoom) {
    super(placed.walls)
    this.placed = placed
  }

  anchor(wallId: string, offset: number, into = 0): RouteNode | null {
    const wall = this.placed.walls.find((other) => other.wallId === wallId)
    if (!wall) return null

    // An offset beyond the wall ends at its corner: 4200 on a wall of 4000 counts as 4000.
    const along = clamp(offset, 0, wall.length)
    // The test point below lies at least 1 mm off the wall even when the point itself is on it, so
    // that sight lines do not start on the outline.
    const away = Math.max(0, into)
    return {
      perimeter: this,
      p: wallPoint(wall, along, away),
      test: wallPoint(wall, along, Math.max(away, 1)),
      position: this.placeOf(wallId, along),
    }
  }

  /** Corners around which a shortest line bends. */
  reflexCorners(): RouteNode[] {
    const { walls } = this.placed
    return walls.flatMap((wall, i): RouteNode[] => {
      if (!isReflex(walls, i)) return []

      // The two inward normals add up to a direction that points into the room between both walls;
      // at unit length it moves the test point 1 mm off the corner. For the first wall, at(-1)
      // takes the last one as its neighbour.
      const inward = normalize(add(walls.at(i - 1)!.normal, wall.normal))
      const test = add(wall.start, inward)
      return [{ perimeter: this, p: wall.start, test, position: this.#cornerPlace(wall) }]
    })
  }

  /** The shorter way round as points: both ends and the corners passed. */
  path(from: number, to: number): Vec2[] {
    // With 14000 all round, from 1000 to 8000 is 7000 either way, and the tie goes forward. From
    // 1000 to 13000 is 12000 ahead, so the path goes back over 2000.
    const ahead = this.ahead(from, to)
    const forward = ahead <= this.total - ahead
    const span = forward ? ahead : this.total - ahead
    // Each corner is measured from the start in the chosen direction, and those short of the end
    // are kept in the order passed. Corners that coincide with either end are left out, since both
    // ends are added anyway.
    const corners = this.placed.walls
      .map((wall) => this.#cornerPlace(wall))
      .map((place) => ({ place, run: forward ? this.ahead(from, place) : this.ahead(place, from) }))
      .filter(({ run }) => run > 1e-6 && run < span - 1e-6)
      .sort((a, b) => a.run - b.run)
    return [from, ...corners.map(({ place }) => place), to].map((place) => this.#pointAt(place))
  }

  /** Where the wall starts. */
  #cornerPlace({ wallId }: PlacedWall): number {
    return this.placeOf(wallId, 0)
  }

  #pointAt(place: number): Vec2 {
    const onLine = this.ahead(0, place)
    const { walls } = this.placed
    // The last wall that starts at or before the place, which relies on the walls standing in
    // order round the room. The slack lets a corner that rounding left a hair short still count as
    // the start of its own wall.
    const wall = walls.filter((other) => this.#cornerPlace(other) <= onLine + 1e-9).at(-1)!
    return wallPoint(wall, onLine - this.#cornerPlace(wall))
  }
}

/** Nodes with their distances from the source, node 0. */
class RouteGraph {
  readonly #way: Way
  readonly #nodes: RouteNode[]
  /**
   * Kept apart from the lengths within rooms, because these are the only links between nodes of
   * different perimeters.
   */
  readonly #doors: [from: number, to: number, length: number][] = []
  #distances: number[] = []
  #previous: number[] = []

  constructor(way: Way, source: RouteNode) {
    this.#way = way
    this.#nodes = [source]
  }

  addNodes(nodes: readonly RouteNode[]): void {
    this.#nodes.push(...nodes)
  }

  addDoor(from: RouteNode, to: RouteNode): void {
    // The indices are those the two nodes get from the push that follows, so both steps must stay
    // together and in this order.
    this.#doors.push([this.#nodes.length, this.#nodes.length + 1, distance(from.p, to.p)])
    this.#nodes.push(from, to)
  }

  /** Length of the run between two nodes of one room; infinite when nothing leads straight. */
  #inRoom(a: RouteNode, b: RouteNode): number {
    if (a.perimeter !== b.perimeter) return Number.POSITIVE_INFINITY
    if (this.#way === 'walls') return a.perimeter.apart(a.position, b.position)
    // Sight is tested between the points just inside the room, but the length is taken between the
    // real ones.
    return runsInside(a.test, b.test, a.perimeter.placed.outline)
      ? distance(a.p, b.p)
      : Number.POSITIVE_INFINITY
  }

  #edges(): [to: number, length: number][][] {
    const edges = this.#nodes.map((): [number, number][] => [])
    const join = (a: number, b: number, length: number): void => {
      edges[a]!.push([b, length])
      edges[b]!.push([a, length])
    }
    for (const [from, to, length] of this.#doors) join(from, to, length)
    this.#nodes.forEach((node, a) => {
      // Starting after a looks at each pair once; join then records it in both directions.
      for (let b = a + 1; b < this.#nodes.length; b++) {
        const length = this.#inRoom(node, this.#nodes[b]!)
        if (Number.isFinite(length)) join(a, b, length)
      }
    })
    return edges
  }

  /** Finds the shortest way from the source to every node. */
  measure(): void {
    // Dijkstra's algorithm with a plain scan for the nearest open node. No length is negative, so
    // a node's distance is final once it leaves the open set.
    const edges = this.#edges()
    this.#distances = this.#nodes.map(() => Number.POSITIVE_INFINITY)
    this.#previous = this.#nodes.map(() => -1)
    this.#distances[0] = 0
    const open = new Set(this.#nodes.keys())
    while (open.size > 0) {
      let nearest = -1
      for (const node of open) {
        if (nearest < 0 || this.#distances[node]! < this.#distances[nearest]!) nearest = node
      }
      // If even the nearest is infinitely far, the rest cannot be reached; they keep their
      // infinite distance.
      if (!Number.isFinite(this.#distances[nearest]!)) break

      open.delete(nearest)
      for (const [to, length] of edges[nearest]!) {
        const run = this.#distances[nearest]! + length
        // The margin keeps rounding noise from replacing a way with another of the same length.
        if (run < this.#distances[to]! - 1e-9) {
          this.#distances[to] = run
          this.#previous[to] = nearest
        }
      }
    }
  }

  roomEntry(): Map<string, number> {
    const entries = new Map<string, number>()
    this.#nodes.forEach(({ perimeter }, i) => {
      const { roomId } = perimeter.placed
      const run = this.#distances[i]!
      // Infinity is not less than Infinity, so rooms that no run reaches get no entry. The
      // source's own room gets 0.
      if (run < (entries.get(roomId) ?? Number.POSITIVE_INFINITY)) entries.set(roomId, run)
    })
    return entries
  }

  /** The shortest run to a point that is no node itself; null when nothing leads there. */
  routeTo(target: RouteNode): PlanRoute | null {
    let planLength = Number.POSITIVE_INFINITY
    let wayIn = -1
    this.#nodes.forEach((node, i) => {
      // Nodes in other rooms, out of sight or never reached make the sum infinite and so cannot
      // win. Of equal runs the first node's is kept.
      const run = this.#distances[i]! + this.#inRoom(node, target)
      if (run < planLength) {
        planLength = run
        wayIn = i
      }
    })
    if (wayIn < 0) return null

    const chain: number[] = []
    // Walks back from the last node to the source, whose previous is -1, and puts each in front,
    // so the chain reads from the source on.
    for (let i = wayIn; i >= 0; i = this.#previous[i]!) chain.unshift(i)
    const run = [...chain.map((i) => this.#nodes[i]!), target]
    // Found in every case, as the way in shares the target's room. When the source is in that room
    // too, it is the entry and the entry length is 0.
    const entry = chain.find((i) => this.#nodes[i]!.perimeter === target.perimeter)!
    // Several nodes in a row can lie in one room; the filter below merges only such neighbours, so
    // a room entered twice is listed twice.
    const roomIds = run.map(({ perimeter }) => perimeter.placed.roomId)
    return {
      planLength,
      entryLength: this.#distances[entry]!,
      path: this.#pathThrough(run),
      roomIds: roomIds.filter((id, i) => id !== roomIds[i - 1]),
    }
  }

  #pathThrough(run: readonly RouteNode[]): Vec2[] {
    const path: Vec2[] = []
    run.forEach((node, i) => {
      const before = run[i - 1]
      // Only two nodes of one room are joined along its walls; the step through a door goes
      // straight from side to side.
      const alongWalls = this.#way === 'walls' && before?.perimeter === node.perimeter
      const points = alongWalls
        ? node.perimeter.path(before.position, node.position).slice(1)
        : [node.p]
      for (const point of points) {
        const last = path.at(-1)
        // Drops points that coincide, such as the two sides of a door between rooms that touch.
        if (!last || distance(last, point) > 1e-6) path.push(point)
      }
    })
    return path
  }
}
