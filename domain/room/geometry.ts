// Points, vectors and polygons of a room's plan, in millimetres with the y axis up.
// Rooms run counter-clockwise, so a direction turned a quarter turn left points into the room.
// Angles are radians here and degrees in the records.

export interface Vec2 {
  x: number
  y: number
}

/** A wall, solved or placed: where it starts, where it runs and where the room lies. */
export interface WallLine {
  start: Vec2
  /** Unit vector along the wall. */
  dir: Vec2
  /** Unit vector into the room. */
  normal: Vec2
}

/** A closed outline; the last point joins the first. */
export type Polygon = readonly Vec2[]

export function add(a: Vec2, b: Vec2): Vec2 {
  return { x: a.x + b.x, y: a.y + b.y }
}

export function sub(a: Vec2, b: Vec2): Vec2 {
  return { x: a.x - b.x, y: a.y - b.y }
}

export function scale(a: Vec2, factor: number): Vec2 {
  return { x: a.x * factor, y: a.y * factor }
}

export function dot(a: Vec2, b: Vec2): number {
  return a.x * b.x + a.y * b.y
}

/** Positive when b lies to the left of a. */
export function cross(a: Vec2, b: Vec2): number {
  return a.x * b.y - a.y * b.x
}

export function length(a: Vec2): number {
  return Math.hypot(a.x, a.y)
}

export function distance(a: Vec2, b: Vec2): number {
  return Math.hypot(a.x - b.x, a.y - b.y)
}

export function midpoint(a: Vec2, b: Vec2): Vec2 {
  return { x: (a.x + b.x) / 2, y: (a.y + b.y) / 2 }
}

/** The unit vector along `a`; the zero vector stays as it is. */
export function normalize(a: Vec2): Vec2 {
  const size = length(a)
  return size === 0 ? { x: 0, y: 0 } : { x: a.x / size, y: a.y / size }
}

/** A wall's direction turned into its room. */
export function inwardNormal(dir: Vec2): Vec2 {
  // 0 - y, so that a wall along the x axis gets a plain 0 and not a negative one.
  return { x: 0 - dir.y, y: dir.x }
}

/** The value, or the limit that it passes; `max` wins where the limits cross. */
export function clamp(value: number, min: number, max: number): number {
  return Math.min(Math.max(value, min), max)
}

export function deg(radians: number): number {
  return (radians * 180) / Math.PI
}

export function rad(degrees: number): number {
  return (degrees * Math.PI) / 180
}

/** The same angle in (−π, π]. Meant for differences of directions, a few turns from zero at most. */
export function wrapPi(radians: number): number {
  let angle = radians
  while (angle <= -Math.PI) angle += 2 * Math.PI
  while (angle > Math.PI) angle -= 2 * Math.PI
  return angle
}

/** The plan point `along` a wall and `into` its room. */
export function wallPoint(wall: WallLine, along: number, into = 0): Vec2 {
  return {
    x: wall.start.x + wall.dir.x * along + wall.normal.x * into,
    y: wall.start.y + wall.dir.y * along + wall.normal.y * into,
  }
}

/** The inverse of `wallPoint`: `u` along the wall, `v` into its room. */
export function planToWall(wall: WallLine, point: Vec2): { u: number; v: number } {
  const fromStart = sub(point, wall.start)
  return { u: dot(fromStart, wall.dir), v: dot(fromStart, wall.normal) }
}

/** `wallPoint` by the name that goes with `planToWall`. */
export function wallToPlan(wall: WallLine, u: number, v = 0): Vec2 {
  return wallPoint(wall, u, v)
}

/** `wallPoint` of one wall, for drawing many points of it. */
export function wallFrame(wall: WallLine): (along: number, into: number) => Vec2 {
  return (along, into) => wallPoint(wall, along, into)
}

/** Whether the room turns outward at this corner, the start of the wall with its index. */
export function isReflex(walls: readonly WallLine[], corner: number): boolean {
  return cross(walls.at(corner - 1)!.dir, walls[corner]!.dir) < -1e-9
}

/** Positive for a counter-clockwise polygon. */
export function signedArea(polygon: Polygon): number {
  let doubled = 0
  eachEdge(polygon, (a, b) => {
    doubled += cross(a, b)
  })
  return doubled / 2
}

/** The centre of the area, or the mean of the corners where there is no area. */
export function polygonCentroid(polygon: Polygon): Vec2 {
  let doubledArea = 0
  let x = 0
  let y = 0
  eachEdge(polygon, (a, b) => {
    const part = cross(a, b)
    doubledArea += part
    x += (a.x + b.x) * part
    y += (a.y + b.y) * part
  })
  if (Math.abs(doubledArea) < 1e-9) {
    return scale(polygon.reduce(add, { x: 0, y: 0 }), 1 / Math.max(1, polygon.length))
  }
  return { x: x / (3 * doubledArea), y: y / (3 * doubledArea) }
}

/** Whether two segments cross. Touching or lying on one another is no crossing. */
export function segmentsIntersect(a: Vec2, b: Vec2, c: Vec2, d: Vec2): boolean {
  const ab = sub(b, a)
  const cd = sub(d, c)
  return (
    cross(ab, sub(c, a)) * cross(ab, sub(d, a)) < 0 &&
    cross(cd, sub(a, c)) * cross(cd, sub(b, c)) < 0
  )
}

// The next functions run hundreds of times for each drawing, on phones whose engine compiles nothing:
// they make no objects and no calls that they can do without.

/** Whether the point lies inside. A point exactly on an edge may come out either way. */
export function pointInPolygon({ x, y }: Vec2, polygon: Polygon): boolean {
  let inside = false
  let b = polygon.at(-1)!
  for (const a of polygon) {
    const spans = a.y > y !== b.y > y
    if (spans && x < ((b.x - a.x) * (y - a.y)) / (b.y - a.y) + a.x) inside = !inside
    b = a
  }
  return inside
}

export function distanceToSegment({ x, y }: Vec2, a: Vec2, b: Vec2): number {
  const dx = b.x - a.x
  const dy = b.y - a.y
  const squared = dx * dx + dy * dy
  const along = (x - a.x) * dx + (y - a.y) * dy
  const t = along <= 0 ? 0 : along >= squared ? 1 : along / squared
  const awayX = x - (a.x + dx * t)
  const awayY = y - (a.y + dy * t)
  return Math.sqrt(awayX * awayX + awayY * awayY)
}

/**
 * Distance to the nearest edge; infinite without edges. Who looks only for more than `enough` gets
 * some distance up to it as soon as one is found.
 */
export function distanceToBoundary(p: Vec2, polygon: Polygon, enough = -1): number {
  let nearest = Number.POSITIVE_INFINITY
  let a = polygon.at(-1)!
  for (const b of polygon) {
    const distance = distanceToSegment(p, a, b)
    if (distance < nearest) nearest = distance
    if (nearest <= enough) break
    a = b
  }
  return nearest
}

/** Whether the straight line between two points of a polygon leaves it nowhere. */
export function runsInside(a: Vec2, b: Vec2, polygon: Polygon): boolean {
  const crosses = polygon.some((corner, i) =>
    segmentsIntersect(a, b, corner, polygon[(i + 1) % polygon.length]!),
  )
  return !crosses && pointInPolygon(midpoint(a, b), polygon)
}

/** Calls `visit` with the ends of each edge, the closing edge last. */
export function eachEdge(polygon: Polygon, visit: (a: Vec2, b: Vec2) => void): void {
  for (let i = 0; i < polygon.length; i++) {
    visit(polygon[i]!, polygon[(i + 1) % polygon.length]!)
  }
}
