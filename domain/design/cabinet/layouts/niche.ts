// The size of the cabinet's niche, rounded up so that a crew can build it. Millimetres.

import { HATCH_SIZES } from '../dimensions.ts'
import type { CabinetPart, PartKind } from '../layout.ts'

/** Behind the deepest part and in front of it. */
const BEHIND = 60
const IN_FRONT = 40
const MIN_DEPTH = 150
/** These hang beside the niche. */
const OUTSIDE_KINDS: readonly PartKind[] = ['leak_controller', 'leak_ups']

/** Up to whole millimetres; the noise of floating-point sums adds none. */
export function ceilMm(value: number): number {
  return Math.ceil(value - 1e-6)
}

/** Up to the next multiple of 50, in the same way. */
export function round50(value: number): number {
  return Math.ceil(value / 50 - 1e-9) * 50
}

export function nicheDepth(parts: readonly CabinetPart[]): number {
  const inside = parts.filter(({ kind }) => !OUTSIDE_KINDS.includes(kind))
  const deepest = Math.max(0, ...inside.map(({ dims }) => dims.depth))
  return round50(Math.max(MIN_DEPTH, depthNeed(deepest)))
}

/** The depth that a part of this depth takes with its pipes. */
export function depthNeed(partDepth: number): number {
  return partDepth + BEHIND + IN_FRONT
}

/** A hatch may be smaller than its niche by this much and still open all of it. */
const HATCH_EDGE = 40

/** Width and height of the hidden hatch for a niche of this size. */
export function hatchSize(widthMm: number, heightMm: number): readonly [number, number] {
  const landscape = widthMm > heightMm
  // From the smallest; of the two ways to turn a size, the niche's own way comes second.
  const fitting = HATCH_SIZES.flatMap(([short, long]): [number, number][] => {
    const upright: [number, number] = [short, long]
    const lying: [number, number] = [long, short]
    return landscape ? [upright, lying] : [lying, upright]
  }).filter(([width, height]) => width <= widthMm && height <= heightMm)
  const covering = fitting.find(
    ([width, height]) => width >= widthMm - HATCH_EDGE && height >= heightMm - HATCH_EDGE,
  )
  return covering ?? fitting.at(-1) ?? [ownHatch(widthMm), ownHatch(heightMm)]
}

/** No hatch that is sold fits. */
function ownHatch(side: number): number {
  return Math.max(50, Math.floor(side / 50) * 50)
}
