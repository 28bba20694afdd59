// Measured lines with ticks and values, and the short tags beside tagged items.
// Every text takes the place where it covers least of what the drawing's placer already holds.
//
//   extension line
//   │                  │
//   ╱───── 1200 ───────╱     a chain of two ticks and one value
//
// The chain does not reserve its own lines: callers that need that do it.

import { add, scale, type Vec2 } from '../room/geometry.ts'
import type { Box } from '../room/outlines.ts'
import { textBox, textWidth } from './boxes.ts'
import type { LabelPlacer } from './label-placer.ts'
import {
  formatLength,
  type LineShape,
  line,
  readableAngle,
  type Shape,
  shapeMarks,
  type TextShape,
} from './shapes.ts'

/** Size of a tag as a share of the drawing's text size. */
export const TAG_SIZE = 0.72

export interface ChainOptions {
  /** Where chain position 0 lies. */
  origin: Vec2
  /** Unit vector along the chain. */
  dir: Vec2
  /** Unit vector across the chain, toward the side that values take first. */
  textSide: Vec2
  /** Ticks along the chain, ascending. */
  positions: readonly number[]
  textSize: number
  refId?: string
  /** Lines that reach `length` toward the measured object. */
  extension?: { toward: Vec2; length: number }
  /** One flag a segment. */
  approx?: readonly boolean[]
  /** One text a segment, instead of its length. */
  labels?: readonly string[]
  placer: LabelPlacer
}

export interface DimensionChain {
  shapes: Shape[]
  /** Whether a value had to go to the other side of the line. */
  secondRow: boolean
}

/** A slanted stroke of length `size` across the chain; it rises to the right on a level one. */
export function tick(at: Vec2, dir: Vec2, size: number, refId?: string): LineShape {
  const half = scale({ x: dir.x + dir.y, y: dir.y - dir.x }, size / (2 * Math.SQRT2))
  return line({ x: at.x - half.x, y: at.y - half.y }, add(at, half), {
    role: 'dimension',
    ...shapeMarks(refId),
  })
}

export function dimensionChain(options: ChainOptions): DimensionChain {
  const { origin, dir, positions, textSize, refId, extension } = options
  const at = (position: number): Vec2 => add(origin, scale(dir, position))
  const fields = { role: 'dimension', ...shapeMarks(refId) } as const

  const shapes: Shape[] = [line(at(positions[0] ?? 0), at(positions.at(-1) ?? 0), fields)]
  for (const position of positions) {
    const point = at(position)
    shapes.push(tick(point, dir, 0.5 * textSize, refId))
    if (extension) {
      const end = add(point, scale(extension.toward, extension.length))
      const overshoot = add(point, scale(extension.toward, -0.35 * textSize))
      shapes.push(line(end, overshoot, fields))
    }
  }

  let secondRow = false
  for (let i = 0; i + 1 < positions.length; i++) {
    const value = placeValue(options, i)
    shapes.push(value.text)
    if (value.side < 0) secondRow = true
  }
  return { shapes, secondRow }
}

interface ValuePlace {
  position: number
  side: 1 | -1
  /** Stays level beside a steep chain. */
  flat?: true
}

function placeValue(options: ChainOptions, index: number): { text: TextShape; side: 1 | -1 } {
  const { origin, dir, textSide, positions, textSize, refId, placer } = options
  const from = positions[index]!
  const to = positions[index + 1]!
  const approx = options.approx?.[index] ?? false
  const text = options.labels?.[index] ?? formatLength(to - from, approx)
  const width = textWidth(text, textSize)
  const gap = 0.2 * textSize
  const rotate = readableAngle(dir)

  const look = {
    kind: 'text',
    role: 'dimension-text',
    text,
    size: textSize,
    anchor: 'middle',
    ...shapeMarks(refId, approx),
  } as const
  const textAt = ({ position, side, flat }: ValuePlace): TextShape => {
    const away = side * (flat ? gap + width / 2 : gap + 0.5 * textSize)
    const x = origin.x + dir.x * position + textSide.x * away
    const y = origin.y + dir.y * position + textSide.y * away
    return rotate !== 0 && !flat ? { ...look, x, y, rotate } : { ...look, x, y }
  }

  const steep = Math.abs(dir.y) > Math.abs(dir.x)
  const places = valuePlaces(from, to, width, gap, steep)
  const place = places[placer.place(places, (candidate) => textBox(textAt(candidate)))]!
  return { text: textAt(place), side: place.side }
}

/** Where the value of the segment may stand, best place first. */
function valuePlaces(
  from: number,
  to: number,
  width: number,
  gap: number,
  steep: boolean,
): ValuePlace[] {
  const middle = (from + to) / 2
  const fitsBetweenTicks = width + gap <= to - from
  const beyond = (to - from) / 2 + width / 2 + gap
  const quarter = (to - from) / 4

  const places: ValuePlace[] = []
  if (!fitsBetweenTicks && steep) {
    places.push(
      { position: middle, side: 1, flat: true },
      { position: middle, side: -1, flat: true },
    )
  }
  places.push({ position: middle, side: 1 }, { position: middle, side: -1 })
  if (!fitsBetweenTicks) {
    places.push(
      { position: middle + beyond, side: 1 },
      { position: middle + beyond, side: -1 },
      { position: middle - beyond, side: 1 },
      { position: middle - beyond, side: -1 },
    )
  }
  if (width / 2 + gap <= quarter) {
    places.push(
      { position: from + quarter, side: 1 },
      { position: to - quarter, side: 1 },
      { position: from + quarter, side: -1 },
      { position: to - quarter, side: -1 },
    )
  }
  return places
}

/** A bold text beside every item that has a tag, in the order of the entries. */
export function pointTags(
  entries: Iterable<readonly [id: string, box: Box]>,
  tags: ReadonlyMap<string, string>,
  textSize: number,
  placer: LabelPlacer,
): TextShape[] {
  const shapes: TextShape[] = []
  for (const [id, box] of entries) {
    const text = tags.get(id)
    if (!text || !Number.isFinite(box.minX)) continue

    const candidates = tagPlaces(box, textSize).map(
      (place): TextShape => ({
        kind: 'text',
        role: 'dimension-text',
        ...place,
        text,
        size: TAG_SIZE * textSize,
        bold: true,
        refId: id,
      }),
    )
    shapes.push(candidates[placer.place(candidates, textBox)]!)
  }
  return shapes
}

/** Beside, above and below the box, then at its corners. */
function tagPlaces(box: Box, textSize: number): Pick<TextShape, 'x' | 'y' | 'anchor'>[] {
  const size = TAG_SIZE * textSize
  const gap = 0.18 * textSize
  const cx = (box.minX + box.maxX) / 2
  const cy = (box.minY + box.maxY) / 2
  const right = box.maxX + gap
  const left = box.minX - gap
  return [
    { x: right, y: cy, anchor: 'start' },
    { x: left, y: cy, anchor: 'end' },
    { x: cx, y: box.minY - gap - 0.45 * size, anchor: 'middle' },
    { x: cx, y: box.maxY + gap + 0.45 * size, anchor: 'middle' },
    { x: right, y: box.minY - 0.3 * size, anchor: 'start' },
    { x: left, y: box.minY - 0.3 * size, anchor: 'end' },
    { x: right, y: box.maxY + 0.3 * size, anchor: 'start' },
    { x: left, y: box.maxY + 0.3 * size, anchor: 'end' },
  ]
}
