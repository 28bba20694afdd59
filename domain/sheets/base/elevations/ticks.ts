// The measured positions of a wall's two chains under the floor, in whole plan millimetres from the
// wall's start: one binds its points, the other its openings. Figures that rest on a typical size stand
// in brackets.

import type { ResolvedElement } from '../../../room/elements.ts'
import { clamp } from '../../../room/geometry.ts'
import { SAME_TICK } from '../dimensions.ts'
import { mmText } from '../text.ts'
import { assumedSizes, elevationKindOf, type WallElevation } from './wall-data.ts'

/** "bind" measures points, "open" openings and what stands out of the wall. */
export type TickMode = 'bind' | 'open'

interface Position {
  u: number
  assumed: boolean
}

/** Ascending, without repeats. */
export function bindingTicks(elevation: WallElevation): number[] {
  return ticksOf(positionsOf(elevation, 'bind'))
}

/** Ascending, without repeats. */
export function openingTicks(elevation: WallElevation): number[] {
  return ticksOf(positionsOf(elevation, 'open'))
}

/** The positions of that chain that rest on a typical size. */
export function assumedTicks(elevation: WallElevation, mode: TickMode): Set<number> {
  return new Set(ticksOf(positionsOf(elevation, mode).filter(({ assumed }) => assumed)))
}

/** The ticks between the wall's ends. */
export function innerTicks({ wall }: WallElevation, ticks: readonly number[]): number[] {
  return ticks.filter((tick) => tick > 0 && tick < wall.length)
}

function ticksOf(positions: readonly Position[]): number[] {
  return [...new Set(positions.map(({ u }) => u))].sort((a, b) => a - b)
}

function positionsOf(elevation: WallElevation, mode: TickMode): Position[] {
  const { wall, wet, elements } = elevation
  return elements
    .flatMap((element) =>
      mode === 'bind' ? pointPositions(element, wet) : openingPositions(element),
    )
    .map(({ u, assumed }) => ({ u: Math.round(clamp(u, 0, wall.length)), assumed }))
}

function pointPositions(resolved: ResolvedElement, wet: boolean): Position[] {
  const kind = elevationKindOf(resolved, wet)
  if (kind === null) return []
  if (kind === 'led') return bothEdges(resolved)
  return [{ u: axisOf(resolved), assumed: assumedSizes(resolved).includes('offset') }]
}

/** The middle of a fixture's outlets, or of a point's frame. */
export function axisOf({ center, offset, width }: ResolvedElement): number {
  return center ?? offset + width / 2
}

function openingPositions(resolved: ResolvedElement): Position[] {
  switch (resolved.element.type) {
    case 'window':
    case 'door':
    case 'opening':
    case 'riser':
    case 'vent':
    case 'box':
      return bothEdges(resolved)
    default:
      return []
  }
}

function bothEdges(resolved: ResolvedElement): Position[] {
  const { offset, width } = resolved
  const sizes = assumedSizes(resolved)
  const isStartAssumed = sizes.includes('offset')
  return [
    { u: offset, assumed: isStartAssumed },
    { u: offset + width, assumed: isStartAssumed || sizes.includes('width') },
  ]
}

/**
 * Texts for the segments of a chain at scale 1:N; null leaves a segment to its plain length.
 * `lastLabel` may name the last segment by its length. `measured` are pairs of positions whose distance
 * was measured although one of them rests on a typical size.
 */
export function chainLabels(
  ticks: readonly number[],
  assumed: ReadonlySet<number>,
  scale: number,
  lastLabel?: (length: number) => string | null,
  measured: readonly (readonly [from: number, to: number])[] = [],
): (string | null)[] {
  const kept = mergedTicks(ticks, assumed, scale)
  return kept.slice(1).map((to, i) => {
    const from = kept[i]!
    const length = to.u - from.u
    const last = i === kept.length - 2 ? (lastLabel?.(length) ?? null) : null
    if (last !== null) return last

    const isMeasured = measured.some(
      ([p, q]) => Math.abs(p - from.u) < 0.5 && Math.abs(q - to.u) < 0.5,
    )
    return !isMeasured && (from.assumed || to.assumed) ? `(${mmText(length)})` : null
  })
}

function mergedTicks(
  ticks: readonly number[],
  assumed: ReadonlySet<number>,
  scale: number,
): Position[] {
  const kept: Position[] = []
  for (const u of ticks.toSorted((a, b) => a - b)) {
    const last = kept.at(-1)
    if (!last || u - last.u >= SAME_TICK * scale) kept.push({ u, assumed: assumed.has(u) })
    else last.assumed ||= assumed.has(u)
  }
  return kept
}
