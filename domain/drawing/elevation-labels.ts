// Words on a wall elevation: fixture names, riser letters, "радиатор".
// Unlike sizes, a word that finds no free place is left out. It tries its places in order and
// keeps inside the wall's face.

import type { ResolvedElement } from '../room/elements.ts'
import type { Vec2 } from '../room/geometry.ts'
import type { Box } from '../room/outlines.ts'
import { fixtureOf, PLUMBING_FIXTURES, RISER_MEDIA } from '../room/plumbing.ts'
import { textBox, textWidth } from './boxes.ts'
import { riserRole } from './element-marks.ts'
import type { WallFace } from './elevation-symbols.ts'
import { MAX_REPEATS, type Shape, type TextShape } from './shapes.ts'

/** Size of these words as a share of the drawing's text size. */
const LABEL_SIZE = 0.6

/** The box that such a word needs: as wide as the text, a little taller. */
export function plumbingLabelBox(shape: TextShape): Box {
  const { minX, maxX } = textBox(shape)
  const half = 0.6 * shape.size
  return { minX, maxX, minY: shape.y - half, maxY: shape.y + half }
}

/** The name of a fixture beside the frame of its outlets, shortened when it must be. */
export function fixtureLabel(
  resolved: ResolvedElement,
  frame: Box,
  face: WallFace,
): TextShape | null {
  const { textSize } = face
  const size = LABEL_SIZE * textSize
  const { name, short } = PLUMBING_FIXTURES[fixtureOf(resolved.element)]
  const center = (frame.minX + frame.maxX) / 2
  const middle = frame.minY + Math.min((frame.maxY - frame.minY) / 2, 0.8 * size)

  for (const text of short === undefined ? [name] : [name, short]) {
    const half = textWidth(text, size) / 2
    const offsets = [...offsetsAside(half, 0.25 * textSize), -half, half]
    const label = takePlace(
      face,
      [
        ...offsets.map((offset) => ({ x: center + offset, y: frame.minY - 1.1 * size })),
        ...offsets.map((offset) => ({ x: center + offset, y: frame.maxY + 0.9 * size })),
        { x: frame.maxX + 0.25 * textSize + half, y: middle },
        { x: frame.minX - 0.25 * textSize - half, y: middle },
      ],
      (place) => word(text, place, size, 'plumbing', resolved),
    )
    if (label) return label
  }
  return null
}

/** The letters of a riser's medium, beside its upper end. */
export function riserLabel(resolved: ResolvedElement, face: WallFace): TextShape | null {
  const { element, offset, width, elevation, height } = resolved
  if (!element.medium) return null

  const size = LABEL_SIZE * face.textSize
  const text = RISER_MEDIA[element.medium].short
  const away = 0.2 * face.textSize + textWidth(text, size) / 2
  const top = face.height - elevation - height
  const places = [1.2, 2.6].flatMap((lines) => [
    { x: offset + width + away, y: top + lines * size },
    { x: offset - away, y: top + lines * size },
  ])
  return takePlace(face, places, (place) => word(text, place, size, riserRole(element), resolved))
}

/** "радиатор" on the radiator when it is large enough, else around it. */
export function radiatorLabel(resolved: ResolvedElement, face: WallFace): TextShape | null {
  return wordOnRadiator(resolved, face) ?? wordAroundRadiator(resolved, face)
}

const RADIATOR_WORD = 'радиатор'

function wordOnRadiator(resolved: ResolvedElement, face: WallFace): TextShape | null {
  const { element, offset, width, elevation, height } = resolved
  const { textSize, placer } = face
  const top = face.height - elevation - height
  const radiator = { minX: offset, maxX: offset + width, minY: top, maxY: top + height }
  const center = { x: offset + width / 2, y: top + height / 2 }

  for (const share of [0.85, LABEL_SIZE]) {
    const label = word(RADIATOR_WORD, center, share * textSize, 'radiator', resolved)
    const box = plumbingLabelBox(label)
    const free =
      isInside(box, radiator, 0.08 * textSize) &&
      isOnFace(box, face) &&
      placer.fits(box, element.id)
    if (free) {
      placer.reserve(box)
      return label
    }
  }
  return null
}

function wordAroundRadiator(resolved: ResolvedElement, face: WallFace): TextShape | null {
  const { offset, width, elevation, height } = resolved
  const { textSize } = face
  const size = LABEL_SIZE * textSize
  const half = textWidth(RADIATOR_WORD, size) / 2
  const top = face.height - elevation - height
  const center = offset + width / 2
  const middle = top + height / 2

  const offsets = offsetsAside(half + width / 2, 0.25 * textSize)
  const rows = [top - 1.1 * size, top + height + 0.9 * size].flatMap((y) =>
    offsets
      .map((aside) => ({ x: center + aside, y }))
      .filter(({ x }) => {
        // A word above or below that lies wholly beside the radiator would name its neighbour.
        const beside = x + half < offset || x - half > offset + width
        return !beside || Math.abs(y - middle) <= 0.6 * size
      }),
  )
  const places = [
    ...rows,
    { x: offset + width + 0.25 * textSize + half, y: middle },
    { x: offset - 0.25 * textSize - half, y: middle },
  ]
  return takePlace(face, places, (place) => word(RADIATOR_WORD, place, size, 'radiator', resolved))
}

/** Fins would run through a word written on the radiator. */
export function withoutFinsUnder(
  label: TextShape,
  shapes: readonly Shape[],
  textSize: number,
): Shape[] {
  const { minX, maxX, minY, maxY } = plumbingLabelBox(label)
  const grow = 0.1 * textSize
  return shapes.filter((shape) => {
    if (shape.kind !== 'line' || shape.role !== 'radiator-fin') return true
    const under = shape.x1 > minX - grow && shape.x1 < maxX + grow
    return !(under && shape.y1 < maxY && shape.y2 > minY)
  })
}

/** 0, then ever farther to both sides, at most `reach` away. */
function offsetsAside(reach: number, step: number): number[] {
  const stride = Math.max(step, reach / MAX_REPEATS)
  const offsets = [0]
  for (let k = 1; k * stride <= reach; k++) offsets.push(-k * stride, k * stride)
  return offsets
}

function word(
  text: string,
  place: Vec2,
  size: number,
  role: TextShape['role'],
  { element }: ResolvedElement,
): TextShape {
  return { kind: 'text', role, refId: element.id, ...place, text, size, anchor: 'middle' }
}

/** The word at the first place that is free and on the wall, now reserved. */
function takePlace(
  face: WallFace,
  places: readonly Vec2[],
  wordAt: (place: Vec2) => TextShape,
): TextShape | null {
  for (const place of places) {
    const candidate = wordAt(place)
    const box = plumbingLabelBox(candidate)
    if (isOnFace(box, face) && face.placer.fits(box)) {
      face.placer.reserve(box)
      return candidate
    }
  }
  return null
}

function isOnFace(box: Box, { length, height, textSize }: WallFace): boolean {
  return isInside(box, { minX: 0, minY: 0, maxX: length, maxY: height }, 0.1 * textSize)
}

function isInside(box: Box, outer: Box, margin: number): boolean {
  return (
    box.minX >= outer.minX + margin &&
    box.maxX <= outer.maxX - margin &&
    box.minY >= outer.minY + margin &&
    box.maxY <= outer.maxY - margin
  )
}
