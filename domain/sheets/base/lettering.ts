// One text as SVG: a text element, or a group when it holds a sign that the typeface lacks.
// "Ø" and "±" are drawn as strokes, between runs of letters that start at measured places.

import type { SheetPoint } from './boxes.ts'
import { svgNumber } from './svg-number.ts'
import { advanceOf, esc, fontSizeOf } from './text.ts'

export interface Lettering {
  /** Letter height. */
  h: number
  anchor: 'start' | 'middle' | 'end'
  /** Degrees about the anchor point; −90 reads upward. */
  rotate: number
  color: string
  bold: boolean
}

/** Letters lean to the right by 15 degrees, about half their height. */
const SLANT = Math.tan(Math.PI / 12)

/** `dx` is where the text begins, counted from its anchor point. */
export function textElement(
  x: number,
  y: number,
  text: string,
  dx: number,
  lettering: Lettering,
): string {
  const { h, anchor, rotate, color, bold } = lettering
  const look = [
    `y="${svgNumber(y)}" font-size="${svgNumber(fontSizeOf(h))}" fill="${color}"`,
    anchor !== 'start' && `text-anchor="${anchor}"`,
    bold && `stroke="${color}" stroke-width="${svgNumber(h * 0.06)}"`,
  ]
  const turn = rotate !== 0 && `transform="rotate(${rotate} ${svgNumber(x)} ${svgNumber(y)})"`
  if (!/[Ø±]/.test(text)) {
    return `<text ${joined([`x="${svgNumber(x)}"`, ...look, turn])}>${esc(text)}</text>`
  }

  const [place, , boldStroke] = look
  const runLook = joined([place, boldStroke])
  return `${turn ? `<g ${turn}>` : '<g>'}${runsAndSigns(x + dx, y, text, lettering, runLook)}</g>`
}

function joined(attributes: readonly (string | false | undefined)[]): string {
  return attributes.filter(Boolean).join(' ')
}

function runsAndSigns(
  start: number,
  y: number,
  text: string,
  { h, color }: Lettering,
  runLook: string,
): string {
  let svg = ''
  let pen = start
  let run = ''
  let runStart = start
  const endRun = () => {
    if (run) svg += `<text x="${svgNumber(runStart)}" ${runLook}>${esc(run)}</text>`
    run = ''
  }
  for (const character of text) {
    const advance = (advanceOf(character) / 1000) * fontSizeOf(h)
    const draw = SIGNS[character]
    if (draw) {
      endRun()
      svg += draw(signPen(pen, y, h, color), advance / 2, h)
    } else if (run || character.trim()) {
      // A run never begins with a space: SVG would drop it and move the run to the left.
      if (!run) runStart = pen
      run += character
    }
    pen += advance
  }
  endRun()
  return svg
}

/** Draws strokes of a sign; `u` runs right from the pen, `v` up from the baseline. */
interface SignPen {
  line(from: SheetPoint, to: SheetPoint): string
  outline(points: readonly SheetPoint[]): string
}

function signPen(pen: number, baseline: number, h: number, color: string): SignPen {
  const place = ([u, v]: SheetPoint) => [
    svgNumber(pen + u + (v - h / 2) * SLANT),
    svgNumber(baseline - v),
  ]
  const stroke = `stroke="${color}" stroke-width="${svgNumber(Math.max(0.12, 0.1 * h))}"`
  return {
    line(from, to) {
      const [x1, y1] = place(from)
      const [x2, y2] = place(to)
      return `<line x1="${x1}" y1="${y1}" x2="${x2}" y2="${y2}" ${stroke}/>`
    },
    outline(points) {
      const list = points.map((point) => place(point).join(',')).join(' ')
      return `<polyline points="${list}" fill="none" ${stroke}/>`
    },
  }
}

/** `middle` is half the sign's advance. The signs are as narrow as the letters beside them. */
const SIGNS: Record<string, (pen: SignPen, middle: number, h: number) => string> = {
  '±': (pen, middle, h) => {
    const left = middle - 0.24 * h
    const right = middle + 0.24 * h
    const plusBar = pen.line([left, 0.58 * h], [right, 0.58 * h])
    const plusStem = pen.line([middle, 0.26 * h], [middle, 0.9 * h])
    const minusBar = pen.line([left, 0.03 * h], [right, 0.03 * h])
    return plusBar + plusStem + minusBar
  },
  Ø: (pen, middle, h) => {
    const ring = Array.from({ length: 25 }, (_, k): SheetPoint => {
      const angle = (k * Math.PI) / 12
      return [middle + 0.27 * h * Math.cos(angle), 0.5 * h + 0.36 * h * Math.sin(angle)]
    })
    const low: SheetPoint = [middle - 0.29 * h, 0.03 * h]
    const high: SheetPoint = [middle + 0.29 * h, 0.97 * h]
    return pen.outline(ring) + pen.line(low, high)
  },
}
