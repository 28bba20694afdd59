// Keeps labels off shapes and off each other, one placer for each drawing.
// It is greedy: a label takes the first free of its places, or the least covered one,
// and is itself an obstacle for every later label.

import type { Box } from '../room/outlines.ts'
import { boxesOverlap, shapeBox } from './boxes.ts'
import type { Shape } from './shapes.ts'

/** A label can be read over a line or a symbol, but not over another label. */
const LABEL_WEIGHT = 100

export class LabelPlacer {
  readonly boxes: Box[] = []
  /** Owner of the box at the same index. */
  readonly owners: (string | undefined)[] = []
  /** Clearance between boxes, mm. */
  readonly gap: number
  /** The reserved boxes that hold labels. */
  readonly #labels = new Set<Box>()

  constructor(gap = 0) {
    this.gap = gap
  }

  reserve(box: Box, owner?: string): void {
    this.boxes.push(box)
    this.owners.push(owner)
  }

  reserveShapes(shapes: readonly Shape[], owner?: string): void {
    for (const shape of shapes) this.reserve(shapeBox(shape), owner)
  }

  /** Whether `box` is free. Boxes that `owner` itself reserved do not count. */
  fits(box: Box, owner?: string): boolean {
    for (let i = 0; i < this.boxes.length; i++) {
      if (owner !== undefined && this.owners[i] === owner) continue
      if (boxesOverlap(this.boxes[i]!, box, this.gap)) return false
    }
    return true
  }

  /** Index of the place taken; 0 when there were no candidates. */
  place<T>(candidates: readonly T[], boxOf: (candidate: T) => Box): number {
    let best = 0
    let bestBox: Box | null = null
    let bestCover = Number.POSITIVE_INFINITY
    for (const [index, candidate] of candidates.entries()) {
      const box = boxOf(candidate)
      if (this.fits(box)) {
        this.#reserveLabel(box)
        return index
      }

      const cover = this.#cover(box)
      if (bestBox === null || cover < bestCover) {
        best = index
        bestBox = box
        bestCover = cover
      }
    }
    if (bestBox !== null) this.#reserveLabel(bestBox)
    return best
  }

  #reserveLabel(box: Box): void {
    this.reserve(box)
    this.#labels.add(box)
  }

  /** How much of `box` lies on reserved boxes, each grown by the gap; labels count most. */
  #cover(box: Box): number {
    let sum = 0
    for (const other of this.boxes) {
      const dx =
        Math.min(box.maxX, other.maxX + this.gap) - Math.max(box.minX, other.minX - this.gap)
      const dy =
        Math.min(box.maxY, other.maxY + this.gap) - Math.max(box.minY, other.minY - this.gap)
      if (dx <= 0 || dy <= 0) continue

      const weight = this.#labels.has(other) ? LABEL_WEIGHT : 1
      sum += Math.max(dx, this.gap) * Math.max(dy, this.gap) * weight
    }
    return sum
  }
}
