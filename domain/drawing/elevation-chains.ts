// Dimension chains of a wall elevation: heights beside windows, doors and radiators, rows of
// positions under the floor line, the wall's whole length and height.
//
//   2700 ┤ ┌────────────────┐
//        │ │  ┌───┐ ┤1450   │
//        │ │  └───┘ ┤850    │
//        ┤ └────────────────┘
//          ├──┼───┼─────────┤    openings
//          ├────────────────┤    whole length

import { ELEMENT_KINDS } from '../room/element-kinds.ts'
import type { ResolvedElement } from '../room/elements.ts'
import { isCenteredType, OPENING_TYPES } from '../room/kinds.ts'
import { unionBox } from './boxes.ts'
import { dimensionChain } from './dimensions.ts'
import type { WallFace } from './elevation-symbols.ts'
import { formatLength, type Shape } from './shapes.ts'

/** Heights of each opening and radiator, in the order given: earlier ones choose first. */
export function heightChains(elements: readonly ResolvedElement[], face: WallFace): Shape[] {
  const { textSize, placer } = face
  // Positions of the chains placed so far. Each element adds its own, so the order of `elements`
  // decides who gets the near place.
  const taken: number[] = []
  return elements
    .filter(({ element }) => ELEMENT_KINDS[element.type].ownHeightChain)
    .flatMap((resolved) => {
      const { element, elevation, height, assumed } = resolved
      const top = elevation + height
      // One flag per segment: floor to bottom, then bottom to top. An element standing on the
      // floor has no first segment, so its flag is sliced off below to keep both arrays in step.
      const flags = [assumed.includes('elevation'), assumed.includes('height')]
      const { x, side } = chainPlace(resolved, elements, taken, face)
      taken.push(x)

      const { shapes } = dimensionChain({
        origin: { x, y: face.height },
        dir: { x: 0, y: -1 },
        textSide: { x: side, y: 0 },
        positions: elevation > 0 ? [0, elevation, top] : [0, top],
        textSize: 0.8 * textSize,
        approx: elevation > 0 ? flags : flags.slice(1),
        placer,
        refId: element.id,
      })
      // Reserved before the next element's chain is built, since that one works with the same
      // placer.
      placer.reserveShapes(shapes.filter(({ kind }) => kind === 'line'))
      return shapes
    })
}

interface ChainPlace {
  x: number
  /** Where its values stand: 1 right of it, −1 left. */
  side: 1 | -1
}

/**
 * Tries four places: near on the preferred side, near on the other, then both again 1.8 text sizes
 * further out. With text 100 and a window from 1000 to 1800 these are 1860, 940, 2040 and 760. If
 * none is free the first is used anyway, so every element gets a chain.
 */
function chainPlace(
  resolved: ResolvedElement,
  elements: readonly ResolvedElement[],
  taken: readonly number[],
  face: WallFace,
): ChainPlace {
  const { offset, width, elevation, height } = resolved
  const { length, textSize } = face
  const top = elevation + height

  const candidates = [0, 1.8 * textSize].flatMap((extra): ChainPlace[] => {
    const right: ChainPlace = { x: offset + width + 0.6 * textSize + extra, side: 1 }
    const left: ChainPlace = { x: offset - 0.6 * textSize - extra, side: -1 }
    return prefersRight(resolved, length) ? [right, left] : [left, right]
  })
  const isFree = ({ x, side }: ChainPlace): boolean => {
    // Room for the value beside the line, needed only on the side where the text stands.
    const valueWidth = 1.1 * textSize
    const fromLeft = side < 0 ? x - valueWidth : x
    const toRight = side > 0 ? x + valueWidth : x
    if (fromLeft <= 0.3 * textSize || toRight >= length - 0.3 * textSize) return false
    // The outer place lies 1.8 text sizes from the inner one, more than this 1.6, so a chain
    // already at the inner place doesn't block it.
    if (taken.some((other) => Math.abs(other - x) < 1.6 * textSize)) return false

    // The chain runs from the floor up to `top`, so an element below the opening blocks it too,
    // while one wholly above `top` does not. The element itself is skipped by identity, so
    // `resolved` must be the same object as in `elements`.
    return !elements.some((other) => {
      if (other === resolved || ELEMENT_KINDS[other.element.type].underTexts) return false
      const beside = 0.1 * textSize
      const crossesX = x > other.offset - beside && x < other.offset + other.width + beside
      return crossesX && other.elevation < top && other.elevation + other.height > 0
    })
  }
  return candidates.find(isFree) ?? candidates[0]!
}

/**
 * Windows go right and radiators left, which parts the chains of a radiator under its window.
 * Others take the side with more wall, right on a tie.
 */
function prefersRight({ element, offset, width }: ResolvedElement, wallLength: number): boolean {
  if (element.type === 'window') return true
  return element.type !== 'radiator' && wallLength - (offset + width) >= offset
}

interface Mark {
  position: number
  approx: boolean
}

/** The rows under the wall and under its `heights`, then the whole length in the last one. */
export function lengthChains(
  elements: readonly ResolvedElement[],
  face: WallFace,
  wallId: string,
  lengthApprox: boolean,
  heights: readonly Shape[],
): Shape[] {
  const { length, height, textSize, placer } = face
  const shapes: Shape[] = []
  // Where the previous row lies, or the floor line at first. Extension lines reach back to it,
  // stopping 0.15 text sizes short.
  let above = height
  // The height of a low radiator's bottom often hangs below the floor line: the rows make way.
  const lowestHeight = unionBox(heights.filter(({ kind }) => kind === 'text')).maxY
  let y = Math.max(height + 1.3 * textSize, lowestHeight + 1.1 * textSize)

  // Draws a row at the current `y`, then moves `above` and `y` on, so the order of calls is the
  // order of rows downwards. A chain that needed a second row of values pushes the next one 2.5
  // text sizes away instead of 1.4.
  const addRow = (marks: readonly Mark[], labels?: string[]): void => {
    // A segment is approximate when either of its two marks is. After `slice(1)` the index i
    // points at the mark before, giving one flag fewer than there are marks.
    const chain = dimensionChain({
      origin: { x: 0, y },
      dir: { x: 1, y: 0 },
      textSide: { x: 0, y: -1 },
      positions: marks.map(({ position }) => position),
      textSize: 0.85 * textSize,
      approx: marks.slice(1).map((mark, i) => mark.approx || marks[i]!.approx),
      ...(labels && { labels }),
      extension: { toward: { x: 0, y: -1 }, length: y - above - 0.15 * textSize },
      placer,
      refId: wallId,
    })
    shapes.push(...chain.shapes)
    above = y
    y += (chain.secondRow ? 2.5 : 1.4) * textSize
  }

  const ends: Mark[] = [
    { position: 0, approx: false },
    { position: length, approx: lengthApprox },
  ]
  for (const group of chainGroups(elements)) {
    const marks = mergeMarks([
      ...ends,
      ...group.flatMap((resolved) => elementMarks(resolved, length)),
    ])
    // With nothing but the two wall ends the row would only repeat the whole length drawn last.
    if (marks.length > 2) addRow(marks)
  }
  addRow(ends, [formatLength(length, lengthApprox)])
  return shapes
}

/** Openings, then what else has two edges, then what is measured to its middle. */
function chainGroups(elements: readonly ResolvedElement[]): ResolvedElement[][] {
  // The order here is the order of the rows, nearest to the wall first.
  const groups: [ResolvedElement[], ResolvedElement[], ResolvedElement[]] = [[], [], []]
  for (const resolved of elements) {
    const { type } = resolved.element
    if (OPENING_TYPES.includes(type)) groups[0].push(resolved)
    else if (isCenteredType(type)) groups[2].push(resolved)
    else groups[1].push(resolved)
  }
  return groups
}

function elementMarks(resolved: ResolvedElement, wallLength: number): Mark[] {
  const { element, offset, width, center, assumed } = resolved
  const approx = assumed.includes('offset') || assumed.includes('width')
  const positions = isCenteredType(element.type)
    ? [Math.round(center ?? offset + width / 2)]
    : [offset, offset + width]
  // Parts beyond the wall get no mark, so the wall's ends stay the outermost positions of the row.
  return positions
    .filter((position) => position >= 0 && position <= wallLength)
    .map((position) => ({ position, approx }))
}

/** Sorted, with marks less than 1 mm apart as one. */
function mergeMarks(marks: readonly Mark[]): Mark[] {
  // Works on copies because `ends` is shared by all rows: without them, an approximate element
  // touching a corner would mark the wall's end as approximate in later rows too.
  const merged: Mark[] = []
  for (const mark of [...marks].sort((a, b) => a.position - b.position)) {
    const last = merged.at(-1)
    // The distance is taken from the first mark of a cluster, whose position stays. Of 0, 0.6 and
    // 1.2 the second joins the first, and the third stands alone.
    if (last && mark.position - last.position < 1) last.approx ||= mark.approx
    else merged.push({ ...mark })
  }
  return merged
}

/** The wall's whole height, left of it. */
export function wallHeightChain(face: WallFace, wallId: string, heightApprox: boolean): Shape[] {
  const { height, textSize, placer } = face
  // The chain stands 1.1 text sizes left of the wall and its extension lines are 0.95 long, which
  // leaves a gap of 0.15 before the wall.
  return dimensionChain({
    origin: { x: -1.1 * textSize, y: height },
    dir: { x: 0, y: -1 },
    textSide: { x: -1, y: 0 },
    positions: [0, height],
    textSize: 0.85 * textSize,
    labels: [formatLength(height, heightApprox)],
    approx: [heightApprox],
    extension: { toward: { x: 1, y: 0 }, length: 0.95 * textSize },
    placer,
    refId: wallId,
  }).shapes
}
