// A manifold lying in the cabinet, with its outputs hanging down through the floor and a hammer
// arrestor at its far end. Millimetres.

import type { Water } from '../../../records/water-cabinet.ts'
import { CABINET_DIMENSIONS } from '../dimensions.ts'
import type { CabinetManifold, CabinetPart } from '../layout.ts'
import type { ManifoldNeed } from '../layout-needs.ts'
import { arrestorPart } from './fittings.ts'

const SIZES = CABINET_DIMENSIONS.manifold
/** Its outputs' pipes are drawn down to here. */
const ABOVE_FLOOR = 30
/** How far a manifold stands in front of the one behind it. */
const FRONT_MM = 30
/** Valves of its outputs, with room for the hand. */
export const MANIFOLD_VALVES = SIZES.body / 2 + SIZES.valve + 10

/** A manifold whose fed end lies at (x, y). */
export function layManifold(
  water: Water,
  { size, outputs, labels, length, arrestor }: ManifoldNeed,
  x: number,
  y: number,
  inFront = false,
): { manifold: CabinetManifold; parts: CabinetPart[] } {
  const x1 = x + length
  const top = y + SIZES.body / 2
  const manifold: CabinetPart = {
    id: `manifold:${water}`,
    kind: 'manifold',
    spec: `manifold:${water}`,
    water,
    variant: null,
    x: (x + x1) / 2,
    y,
    axis: 'h',
    side: 1,
    box: { x0: x, y0: inFront ? y - MANIFOLD_VALVES : ABOVE_FLOOR, x1, y1: top },
    dims: {
      ...SIZES,
      size,
      ...(inFront && { depth: SIZES.depth + FRONT_MM, front: FRONT_MM }),
    },
  }
  return {
    manifold: {
      water,
      size,
      outputs: Array.from({ length: size }, (_, i) => ({
        n: i + 1,
        x: x + SIZES.end + SIZES.pitch * i,
        used: i < outputs,
        label: labels[i] ?? null,
      })),
      y,
      x0: x,
      x1,
      feedX: x,
      feedSide: -1,
      ...(inFront && { front: true }),
    },
    parts: arrestor ? [manifold, endArrestor(water, x1, y)] : [manifold],
  }
}

function endArrestor(water: Water, x: number, y: number): CabinetPart {
  const { h, d } = CABINET_DIMENSIONS.hammer_arrestor
  const box = { x0: x, y0: y - d / 2, x1: x + h, y1: y + d / 2 }
  return { ...arrestorPart(water, 1), x, y, axis: 'h', side: 1, box }
}
