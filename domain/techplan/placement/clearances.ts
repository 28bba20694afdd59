// How far a proposed point keeps from what is on its wall already. Millimetres.
//
// Things reach down to the floor for those who use them, so a door, a window or a radiator refuses
// every point that starts below its top and a margin; a pipe refuses only what overlaps its height.

/** A stretch of a wall: `u` along it from its start, `z` above the floor. */
export interface WallBox {
  wallId: string
  u0: number
  u1: number
  z0: number
  z1: number
}

export type ObstacleKind =
  | 'door'
  | 'window'
  | 'radiator'
  | 'box'
  | 'riser'
  | 'pipe'
  | 'point'
  | 'led'
  | 'outlet'
  /** Under or around a plumbing fixture. */
  | 'fixture'
  | 'hob'
  /** In front of the plate that flushes a wall-hung toilet. */
  | 'flush'

export interface Obstacle extends WallBox {
  kind: ObstacleKind
}

/** Points that keep the same distances; "wired" are sockets and low-voltage points. */
export type PointGroup = 'strip' | 'leakSensor' | 'wired' | 'fitting' | 'plumbing'

interface Clearance {
  along: number
  /** Refused at every height, below the obstacle's top, or where the heights overlap. */
  heights: 'all' | 'below' | 'overlapping'
  /** Beyond the obstacle's own height. */
  margin: number
}

const atAllHeights = (along: number): Clearance => ({ along, heights: 'all', margin: 0 })
const below = (along: number, margin: number): Clearance => ({ along, heights: 'below', margin })
const beside = (along: number, margin: number): Clearance => ({
  along,
  heights: 'overlapping',
  margin,
})

/** What holds for all points, and for some groups instead; null lets them stand there. */
type ClearanceRow = { all: Clearance | null } & Partial<Record<PointGroup, Clearance | null>>

const CLEARANCES: Record<ObstacleKind, ClearanceRow> = {
  door: { all: below(100, 50), wired: below(300, 50), strip: below(0, 50) },
  window: { all: below(100, 100), strip: beside(0, 50) },
  radiator: { all: below(150, 300), strip: beside(0, 0) },
  box: { all: atAllHeights(50) },
  riser: { all: atAllHeights(150), strip: atAllHeights(0) },
  pipe: { all: beside(0, 150) },
  point: { all: beside(40, 40) },
  led: { all: beside(0, 60) },
  outlet: { all: beside(100, 100), leakSensor: null },
  fixture: { all: null, wired: below(0, 0), plumbing: below(0, 0) },
  hob: { all: null, wired: beside(0, 0) },
  flush: { all: below(0, 0), strip: null, leakSensor: null, plumbing: null },
}

/** Whether the obstacle, on the same wall, refuses a point of this group in the box. */
export function isInTheWay(obstacle: Obstacle, group: PointGroup, box: WallBox): boolean {
  const clearance = clearanceOf(obstacle.kind, group)
  if (!clearance) return false

  const { along, heights, margin } = clearance
  if (box.u0 >= obstacle.u1 + along || box.u1 <= obstacle.u0 - along) return false
  if (heights === 'all') return true
  const underTop = box.z0 < obstacle.z1 + margin
  return heights === 'below' ? underTop : underTop && box.z1 > obstacle.z0 - margin
}

/** The stretch of wall that the obstacle refuses to a point of this group, where it is in its way. */
export function refusedSpan(
  { kind, u0, u1 }: Obstacle,
  group: PointGroup,
): readonly [number, number] {
  const along = clearanceOf(kind, group)?.along ?? 0
  return [u0 - along, u1 + along]
}

function clearanceOf(kind: ObstacleKind, group: PointGroup): Clearance | null {
  const { all, [group]: own = all } = CLEARANCES[kind]
  return own
}
