// Ties the ceiling lights of a room to its walls: an axis through each row of lights, a dimension chain
// along it, and one across the rows. A row that this one doesn't reach gets a short chain from its wall.
//
//      │300│ 1 200 │ 300│
//   ┌──┼───┼───────┼────┤
//   │ ─·─⊗─·─·─·─⊗─·─·─ │ ┬     ·─·  axis
//   │    │               │ │ 900
//   │ ─·─⊗─·─·─·─⊗─·─·─ │ ┼
//
// a runs along the room's longest wall, b across it. Plan millimetres, besides what is drawn.

import {
  add,
  distanceToSegment,
  dot,
  midpoint,
  type Polygon,
  pointInPolygon,
  scale as times,
  type Vec2,
} from '../../../room/geometry.ts'
import { leastBy, sum } from '../../../room/lists.ts'
import { boundsOf, inflate, type SheetPoint } from '../../base/boxes.ts'
import type { DimChainOptions } from '../../base/dimensions.ts'
import { INK, LW } from '../../base/inks.ts'
import type { Sheet } from '../../base/sheet.ts'
import type { BlockRoom } from '../block.ts'
import type { SheetLight } from '../ceiling-lights.ts'
import { CEILING_SYMBOL_R } from '../ceiling-symbols.ts'
import type { DrawContext } from '../theme.ts'
import {
  clusters,
  type Interval,
  isWithin,
  type RoomAxes,
  roomAxes,
  scanline,
} from './room-frame.ts'

export interface CeilingBindings {
  chains: readonly DimChainOptions[]
  /** Lines on the sheet. */
  axes: readonly (readonly [SheetPoint, SheetPoint])[]
}

/** What a chain measures: a light, or either end of a track. */
interface BindingPoint {
  a: number
  b: number
  /** On the sheet. */
  at: Vec2
  /** How far lines keep off it on the sheet. */
  r: number
}

/** Lights that differ by no more stand in one row. */
export const ROW_TOLERANCE_MM = 40

const CHAIN_OFFSET = 2.6
const CHAIN_H = 2
/** A dimension line stays on its usual side while it has this much room there. */
const ENOUGH_ROOM = 1.2

/** The room with all that chains are laid by. */
interface Frame extends RoomAxes {
  /** On the plan, and on the sheet. */
  outline: Polygon
  onSheet: Polygon
  points: readonly BindingPoint[]
  context: DrawContext
}

/** Lights in one line along the room; `at` is the line's b. */
interface Row {
  at: number
  points: readonly [BindingPoint, ...BindingPoint[]]
}

export function ceilingBindings(
  room: BlockRoom,
  lights: readonly SheetLight[],
  context: DrawContext,
): CeilingBindings {
  const frame = frameOf(room, lights, context)
  const rows = clusters(frame.points, ({ b }) => b, ROW_TOLERANCE_MM).map(
    (points): Row => ({ points, at: mean(points.map(({ b }) => b)) }),
  )
  const alongRows = rows.flatMap((row) => rowLines(frame, row))
  const cross = crossChain(frame, rows)
  const others = rows.filter((row) => !cross?.rows.includes(row))
  return {
    chains: [
      ...alongRows.map(({ chain }) => chain),
      ...(cross ? [cross.chain] : []),
      ...others.flatMap((row) => wallChains(frame, row)),
    ],
    axes: alongRows.map(({ axis }) => axis),
  }
}

function frameOf(room: BlockRoom, lights: readonly SheetLight[], context: DrawContext): Frame {
  const { S } = context
  const { e1, e2 } = roomAxes(room)
  const sheetPoint = (point: Vec2): Vec2 => {
    const [x, y] = S(point)
    return { x, y }
  }
  const pointAt = (at: Vec2, r: number): BindingPoint => {
    return { a: dot(at, e1), b: dot(at, e2), at: sheetPoint(at), r }
  }
  const { outline } = room.placed
  return {
    e1,
    e2,
    outline,
    onSheet: outline.map(sheetPoint),
    points: lights.flatMap(({ light: { kind }, at, end }) =>
      end ? [pointAt(at, 0.6), pointAt(end, 0.3)] : [pointAt(at, CEILING_SYMBOL_R[kind] + 0.3)],
    ),
    context,
  }
}

function mean(values: readonly number[]): number {
  return sum(values) / values.length
}

/** The axis of a row from wall to wall, and the chain along it. */
function rowLines(frame: Frame, { at, points }: Row) {
  const { e1, e2, outline, context } = frame
  return scanline(outline, e1, e2, at).flatMap((interval) => {
    const own = points.filter(({ a }) => isWithin(interval, a))
    if (own.length === 0) return []

    const [from, to] = interval.map((a) => context.S(add(times(e1, a), times(e2, at))))
    const ticks = own.map(({ a, r }) => ({ at: a, from: r }))
    const chain = chainOf(frame, { along: e1, side: e2, c: at, interval, ticks, own })
    return [{ axis: [from!, to!] as const, chain }]
  })
}

/** The chain across as many rows as one line meets, through a column of lights. */
function crossChain(
  frame: Frame,
  rows: readonly Row[],
): { chain: DimChainOptions; rows: readonly Row[] } | null {
  const { e1, e2, outline, points } = frame
  const side = times(e1, -1)
  const candidates = clusters(points, ({ a }) => a, ROW_TOLERANCE_MM).flatMap((column) => {
    const c = -mean(column.map(({ a }) => a))
    return scanline(outline, e2, side, c).map((interval) => {
      return { column, c, interval, met: rows.filter(({ at }) => isWithin(interval, at)) }
    })
  })
  const best = leastBy(
    candidates.filter(({ met }) => met.length > 0),
    ({ met, column }) => -met.length * points.length - column.length,
  )
  if (!best) return null

  const { column, c, interval, met } = best
  const ticks = met.map(({ at, points }) => {
    const light = points.find((point) => column.includes(point))
    return { at, from: light?.r ?? 0 }
  })
  const chain = chainOf(frame, { along: e2, side, c, interval, ticks, own: column })
  return { chain, rows: met }
}

/** The chain from the nearer wall to a row that the cross chain doesn't reach. */
function wallChains(frame: Frame, { at, points: [light] }: Row): DimChainOptions[] {
  const { e1, e2, outline } = frame
  const side = times(e1, -1)
  return scanline(outline, e2, side, -light.a)
    .filter((interval) => isWithin(interval, at))
    .map(([lo, hi]) => {
      const isFromLow = at - lo <= hi - at
      const interval = isFromLow ? ([lo, at] as const) : ([at, hi] as const)
      const ends = isFromLow ? ([0, light.r] as const) : ([light.r, 0] as const)
      return chainOf(frame, {
        along: e2,
        side,
        c: -light.a,
        interval,
        ticks: [],
        own: [light],
        ends,
      })
    })
}

/** Where a chain measures, on the plan. */
interface ChainPlan {
  along: Vec2
  /** Towards one of its two sides. */
  side: Vec2
  interval: Interval
  /** The chain's place along `side`. */
  c: number
  ticks: readonly { at: number; from: number }[]
  /** Lights that the chain may run close to. */
  own: readonly BindingPoint[]
  /** Where the extension lines of the interval's ends begin. */
  ends?: readonly [number, number]
}

function chainOf(frame: Frame, plan: ChainPlan): DimChainOptions {
  const { S, scale } = frame.context
  const { along, side, interval, c, ticks, own, ends = [0, 0] } = plan
  const [lo, hi] = interval
  const [from, to] = interval.map((t) => S(add(times(along, t), times(side, c)))) as [
    SheetPoint,
    SheetPoint,
  ]
  const roomBeside = (offset: number): number => {
    const shifted = ([x, y]: SheetPoint) => ({ x: x + side.x * offset, y: y + side.y * offset })
    return clearance(frame, shifted(from), shifted(to), own)
  }
  const isUsual = roomBeside(-CHAIN_OFFSET) >= Math.min(roomBeside(CHAIN_OFFSET), ENOUGH_ROOM)
  const towards = times(side, isUsual ? -1 : 1)
  return {
    origin: from,
    dir: [along.x, along.y],
    side: [0 + towards.x, 0 + towards.y],
    scale,
    offset: CHAIN_OFFSET,
    h: CHAIN_H,
    slide: true,
    field: boundsOf(frame.onSheet.map(({ x, y }) => [x, y])),
    ticks: [
      { t: 0, from: ends[0] },
      ...ticks.map(({ at, from }) => ({ t: (at - lo) / scale, from })),
      { t: (hi - lo) / scale, from: ends[1] },
    ],
  }
}

/** How far a line on the sheet keeps off all lights but its own; very little outside the room. */
function clearance(
  { points, onSheet }: Frame,
  from: Vec2,
  to: Vec2,
  own: readonly BindingPoint[],
): number {
  const others = points.filter((point) => !own.includes(point))
  const least = Math.min(...others.map(({ at, r }) => distanceToSegment(at, from, to) - r))
  return pointInPolygon(midpoint(from, to), onSheet) ? least : Math.min(least, -10)
}

/** The axis of a row of lights. A slanted one takes no place. */
export function drawAxis(sheet: Sheet, p: SheetPoint, q: SheetPoint, takesPlace = true): void {
  const dash = '3 0.8 0.4 0.8'
  sheet.line(...p, ...q, { w: LW.hair, color: INK.gray, dash, broken: true })
  const isSquare = Math.abs(p[0] - q[0]) < 0.05 || Math.abs(p[1] - q[1]) < 0.05
  if (takesPlace && isSquare) sheet.occupy(inflate(boundsOf([p, q]), 0.15))
}
