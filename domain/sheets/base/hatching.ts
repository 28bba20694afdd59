// Hatched shapes. Viewers and printers disagree about SVG patterns, so a shape with a hatch for its
// fill becomes lines at 45 degrees, clipped to the shape, with its outline over them.
// Works on the element's text, whoever wrote it. Lines start at each shape's own corner.

import { boundsOf, type SheetBox, type SheetPoint } from './boxes.ts'
import { svgNumber } from './svg-number.ts'

export interface Hatch {
  /** Distance between neighbouring lines. */
  step: number
  color: string
  /** Weight of the lines. */
  w: number
}

const HATCH_FILL = /fill="url\(#([^)"]*)\)"/

/** The pattern itself, for shapes whose bounds can't be read. */
export function hatchPatternDef(id: string, { step, color, w }: Hatch): string {
  const line = `<line x1="0" y1="0" x2="0" y2="${svgNumber(step)}" stroke="${color}" stroke-width="${svgNumber(w)}"/>`
  const size = svgNumber(step)
  return `<pattern id="${id}" patternUnits="userSpaceOnUse" width="${size}" height="${size}" patternTransform="rotate(45)">${line}</pattern>`
}

export interface HatchedShape {
  hatch: Hatch
  fill: string
  bounds: SheetBox
}

/** What to hatch in an element's text; null when it has no known hatch or no bounds. */
export function hatchedShape(
  element: string,
  hatches: ReadonlyMap<string, Hatch>,
): HatchedShape | null {
  const [fill, id] = HATCH_FILL.exec(element) ?? []
  const hatch = id === undefined ? undefined : hatches.get(id)
  if (!fill || !hatch) return null

  const bounds = element.startsWith('<rect') ? rectBounds(element) : pointBounds(element)
  return bounds && { hatch, fill, bounds }
}

function rectBounds(element: string): SheetBox | null {
  const [x, y, width, height] = ['x', 'y', 'width', 'height'].map((name) =>
    Number(new RegExp(`\\s${name}="([-\\d.]+)"`).exec(element)?.[1] ?? Number.NaN),
  ) as [number, number, number, number]
  const bounds = { x0: x, y0: y, x1: x + width, y1: y + height }
  return Object.values(bounds).every(Number.isFinite) ? bounds : null
}

/** Takes every number of the points or path data for a coordinate, x and y in turn. */
function pointBounds(element: string): SheetBox | null {
  const data = /\spoints="([^"]*)"/.exec(element) ?? /\sd="([^"]*)"/.exec(element)
  const numbers = (data?.[1]?.match(/-?\d+(?:\.\d+)?/g) ?? []).map(Number)
  if (numbers.length < 4) return null

  const points: SheetPoint[] = []
  for (let i = 0; i + 1 < numbers.length; i += 2) points.push([numbers[i]!, numbers[i + 1]!])
  return boundsOf(points)
}

/** The definition that clips the hatch lines to the element's shape. */
export function clipPathDef(id: string, element: string, { fill }: HatchedShape): string {
  const shape = element
    .replace(fill, 'fill="#000"')
    .replace(/stroke="[^"]*"/, 'stroke="none"')
    .replace('fill-rule="evenodd"', 'clip-rule="evenodd"')
  return `<clipPath id="${id}">${shape}</clipPath>`
}

/** The lines, and over them the element's outline when it has one. */
export function hatchElements(clipId: string, element: string, shape: HatchedShape): string[] {
  const { color, w } = shape.hatch
  const lines = `<path d="${hatchLines(shape)}" clip-path="url(#${clipId})" fill="none" stroke="${color}" stroke-width="${svgNumber(w)}"/>`
  if (element.includes('stroke="none"')) return [lines]

  return [lines, element.replace(shape.fill, 'fill="none"')]
}

/** Each line rises to the right over the shape's bounds: all its points have the same x + y. */
function hatchLines({ bounds: { x0, y0, x1, y1 }, hatch: { step } }: HatchedShape): string {
  const stride = step * Math.SQRT2
  let data = ''
  for (let sum = x0 + y0 + stride / 2; sum < x1 + y1; sum += stride) {
    const left = Math.max(x0, sum - y1)
    const right = Math.min(x1, sum - y0)
    if (right - left < 0.001) continue

    data += `M${svgNumber(left)},${svgNumber(sum - left)}L${svgNumber(right)},${svgNumber(sum - right)}`
  }
  return data
}
