// Keeps labels off shapes and off each other, one placer for each drawing.
// It is greedy: a label takes the first free of its places, or the least covered one,
// and is itself an obstacle for every later label.
//
// A full wall has hundreds of boxes and a hundred labels with ten places each. So the boxes are also
// kept by upright strips of the drawing, and a label is compared only with what stands near it.

import type { Box } from '../room/outlines.ts'
import { boxesOverlap, mergeBoxes, shapeBox } from './boxes.ts'
import type { Shape } from './shapes.ts'

/** For whole drawings: a label can be read over a line or a symbol, but not over another label. */
export const LABEL_WEIGHT = 100

/** Width of a strip, mm: about that of a short label. */
const STRIP = 800

/** A box that reaches over more strips is compared with every label. */
const MAX_STRIPS = 12

/** How much farther than the gap a label looks around, mm. The exact comparison follows. */
const SLACK = 1

export class LabelPlacer {
  readonly boxes: Box[] = []
  /** Owner of the box at the same index. */
  readonly owners: (string | undefined)[] = []
  /** Clearance between boxes, mm. */
  readonly gap: number
  /** How many times more than anything else an earlier label counts when it gets covered. */
  readonly labelWeight: number
  /** The reserved boxes that hold labels. */
  readonly #labels = new Set<Box>()
  /** Indexes of the boxes that reach into each strip. */
  readonly #strips = new Map<number, number[]>()
  /** Indexes of the boxes that reach over too many strips. */
  readonly #wide: number[] = []

  constructor(gap = 0, labelWeight = 1) {
    this.gap = gap
    this.labelWeight = labelWeight
  }

  reserve(box: Box, owner?: string): void {
    const index = this.boxes.length
    this.boxes.push(box)
    this.owners.push(owner)

    const strips = stripsOf(box.minX, box.maxX)
    if (!strips) this.#wide.push(index)
    for (const strip of strips ?? []) {
      const members = this.#strips.get(strip)
      if (members) members.push(index)
      else this.#strips.set(strip, [index])
    }
  }

  reserveShapes(shapes: readonly Shape[], owner?: string): void {
    for (const shape of shapes) this.reserve(shapeBox(shape), owner)
  }

  /** Whether `box` is free. Boxes that `owner` itself reserved do not count. */
  fits(box: Box, owner?: string): boolean {
    return !this.#around(box).some((members) =>
      members.some(
        (index) =>
          boxesOverlap(this.boxes[index]!, box, this.gap) &&
          (owner === undefined || this.owners[index] !== owner),
      ),
    )
  }

  /** Index of the place taken; 0 when there were no candidates. */
  place<T>(candidates: readonly T[], boxOf: (candidate: T) => Box): number {
    if (candidates.length === 0) return 0

    const places = candidates.map(boxOf)
    const others = this.#near(mergeBoxes(places))
    const free = places.findIndex(
      (place) => !others.some((other) => boxesOverlap(other, place, this.gap)),
    )
    const taken = free >= 0 ? free : this.#leastCovered(places, others)
    this.#labels.add(places[taken]!)
    this.reserve(places[taken]!)
    return taken
  }

  /** All boxes that something inside `region` may touch, in the order of their reservation. */
  #near(region: Box): Box[] {
    const reach = this.gap + SLACK
    const left = region.minX - reach
    const right = region.maxX + reach
    const top = region.minY - reach
    const bottom = region.maxY + reach
    const near = new Set<number>()
    for (const members of this.#around(region)) {
      for (const index of members) {
        const { minX, maxX, minY, maxY } = this.boxes[index]!
        if (minY < bottom && maxY > top && minX < right && maxX > left) near.add(index)
      }
    }
    return [...near].sort((a, b) => a - b).map((index) => this.boxes[index]!)
  }

  /** Indexes of the boxes in the strips that `region` can touch. A box can be in several strips. */
  #around(region: Box): (readonly number[])[] {
    const reach = this.gap + SLACK
    const strips = stripsOf(region.minX - reach, region.maxX + reach)
    if (!strips) return [[...this.boxes.keys()]]
    return [this.#wide, ...strips.map((strip) => this.#strips.get(strip) ?? [])]
  }

  #leastCovered(places: readonly Box[], others: readonly Box[]): number {
    const covers = places.map((place) => this.#cover(place, others))
    return covers.indexOf(Math.min(...covers))
  }

  /** How much of `box` lies on the others, each grown by the gap. */
  #cover(box: Box, others: readonly Box[]): number {
    const { gap, labelWeight } = this
    let sum = 0
    for (const other of others) {
      const dx = Math.min(box.maxX, other.maxX + gap) - Math.max(box.minX, other.minX - gap)
      if (!(dx > 0)) continue
      const dy = Math.min(box.maxY, other.maxY + gap) - Math.max(box.minY, other.minY - gap)
      if (!(dy > 0)) continue

      const weight = this.#labels.has(other) ? labelWeight : 1
      sum += Math.max(dx, gap) * Math.max(dy, gap) * weight
    }
    return sum
  }
}

/** The strips between two positions, or null when they are too many. */
function stripsOf(from: number, to: number): number[] | null {
  const first = Math.floor(from / STRIP)
  const count = Math.floor(to / STRIP) - first + 1
  return count <= MAX_STRIPS ? Array.from({ length: count }, (_, i) => first + i) : null
}
