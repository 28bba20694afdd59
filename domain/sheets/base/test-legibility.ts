// Finds what a builder could not read on a sheet: texts on each other, texts crossed by lines or by the
// frame, texts outside the frame.

import {
  boundsOf,
  boxesOverlap,
  inflate,
  type SheetBox,
  type SheetPoint,
  unionOf,
} from './boxes.ts'
import { FRAME } from './frames.ts'
import { INK, LW, PAPER } from './inks.ts'
import { type Segment, segmentHitsBox } from './segments.ts'
import type { Sheet, SheetText } from './sheet.ts'

/** Texts may touch by this much: letters rarely fill the corners of their box. */
const SLACK = 0.1

/** One line for each trouble. Lines thinner than `weight` may cross texts. */
export function legibilityFaults(sheet: Sheet, weight: number = LW.thick): string[] {
  const texts = sheet.texts
    .filter(({ text }) => text.trim() !== '')
    .map((text) => ({ text: text.text, box: inflate(lettersOf(text), -SLACK) }))
  const lines = linesOf(sheet, weight)
  const plates = opaqueBoxes(sheet)
  return texts.flatMap(({ text, box }, i) => {
    const onOthers = texts
      .slice(i + 1)
      .filter((other) => boxesOverlap(box, other.box))
      .map((other) => `«${text}» on «${other.text}»`)
    const plate = plates.findLast((one) => isInside(box, one.box))
    const isCrossed = lines.some(
      ({ order, line }) => order > (plate?.order ?? -1) && segmentHitsBox(...line, box),
    )
    const isOutside = box.y0 < FRAME.y0 || box.x1 > FRAME.x1 || box.y1 > FRAME.y1
    return [
      ...onOthers,
      ...(isCrossed ? [`«${text}» is crossed by a line`] : []),
      ...(isOutside ? [`«${text}» leaves the frame`] : []),
    ]
  })
}

/** The straight lines that stop for letters: of dimensions, leaders and axes. */
const FINE_LINE = new RegExp(
  `^<line .* stroke="(${INK.black}|${INK.gray})" stroke-width="(${LW.hair}|${LW.thin})"`,
)

/** Texts that a dimension line, a leader or an axis runs through. */
export function struckTexts(sheet: Sheet): string[] {
  const lines = sheet
    .elements()
    .filter((element) => FINE_LINE.test(element))
    .map(pointsOf)
  return sheet.texts.flatMap((text) => {
    const letters = inflate(lettersOf(text), -SLACK)
    const isStruck = lines.some(([start, end]) => segmentHitsBox(start!, end!, letters))
    return isStruck ? [`a line runs through «${text.text}»`] : []
  })
}

/** A space within a number is 0.43 letter heights wide. */
const LEAST_SPACE = 0.65

/** Figures that stand so close on one line that they read as one number, with no line between them. */
export function joinedFigures(sheet: Sheet): string[] {
  const figures = sheet.texts.filter(({ text }) => /^\(?\d[\d ]*\)?$/.test(text))
  const lines = linesOf(sheet, LW.hair)
  return figures.flatMap((a) =>
    figures.flatMap((b): string[] => {
      const along = isLevel(a) ? 'x' : 'y'
      const isOneLine =
        isLevel(a) === isLevel(b) &&
        (isLevel(a)
          ? Math.abs(a.box.y1 - b.box.y1) < 0.5 * a.h
          : Math.abs(a.box.x1 - b.box.x1) < 0.5 * a.h)
      const gap = b.box[`${along}0`] - a.box[`${along}1`]
      if (!isOneLine || gap < 0 || gap > LEAST_SPACE * a.h) return []

      const both = inflate(lettersOf({ ...a, box: unionOf([a.box, b.box]) }), -0.6)
      const isParted = lines.some(({ line }) => segmentHitsBox(...line, both))
      return isParted ? [] : [`«${a.text}» and «${b.text}»`]
    }),
  )
}

function isLevel({ box, h }: SheetText): boolean {
  return Math.abs(box.y1 - box.y0 - 1.3 * h) < 1e-6
}

/** The text's box without the room under its baseline, which few letters use. */
function lettersOf(text: SheetText): SheetBox {
  const { box, h } = text
  return isLevel(text) ? { ...box, y1: box.y1 - 0.3 * h } : { ...box, x1: box.x1 - 0.3 * h }
}

/** A stroke and its turn in drawing order: what is filled later covers it. */
interface Stroke {
  order: number
  line: Segment
}

/** The strokes of at least this weight: lines, outlines, pipes. */
function linesOf(sheet: Sheet, weight: number): Stroke[] {
  return sheet.elements().flatMap((part, order): Stroke[] => {
    const width = Number(/ stroke-width="([\d.]+)"/.exec(part)?.[1] ?? 0)
    if (width < weight || part.includes(`stroke="${PAPER}"`)) return []

    const points = part.startsWith('<rect') ? cornersOf(part) : pointsOf(part)
    return points.slice(1).map((point, i) => ({ order, line: [points[i]!, point] }))
  })
}

/** Filled rectangles and upright polygons of four corners. */
function opaqueBoxes(sheet: Sheet): { order: number; box: SheetBox }[] {
  return sheet.elements().flatMap((part, order) => {
    if (!part.includes('fill="#')) return []
    if (part.startsWith('<rect')) return [{ order, box: boundsOf(cornersOf(part)) }]
    const points = part.startsWith('<polygon') ? pointsOf(part) : []
    const isUpright = new Set(points.map(([x]) => x)).size === 2 && points.length === 4
    return isUpright ? [{ order, box: boundsOf(points) }] : []
  })
}

function isInside(inner: SheetBox, outer: SheetBox): boolean {
  const { x0, y0, x1, y1 } = outer
  return inner.x0 >= x0 && inner.y0 >= y0 && inner.x1 <= x1 && inner.y1 <= y1
}

function cornersOf(rect: string): SheetPoint[] {
  const [x, y, width, height] = [...rect.matchAll(/ (?:x|y|width|height)="([-\d.]+)"/g)].map(
    ([, number]) => Number(number),
  ) as [number, number, number, number]
  return [
    [x, y],
    [x + width, y],
    [x + width, y + height],
    [x, y + height],
    [x, y],
  ]
}

/**
 * Of a line, a polyline or a path; curves count as the lines between their points. None of a path with
 * arcs or relative steps, which only small signs have.
 */
function pointsOf(part: string): SheetPoint[] {
  const data = / (?:points|d)="([^"]*)"/.exec(part)?.[1]
  if (data && /[a-zA]/.test(data)) return []

  const ends = [...part.matchAll(/ [xy][12]="([-\d.]+)"/g)].map(([, number]) => Number(number))
  const numbers = data === undefined ? ends : (data.match(/-?[\d.]+/g) ?? []).map(Number)
  return Array.from({ length: Math.floor(numbers.length / 2) }, (_, i) => [
    numbers[2 * i]!,
    numbers[2 * i + 1]!,
  ])
}
