// The thin black lines that a sheet has already: dimensions, leaders, swings of doors. Labels and their
// leaders keep off them. They are read from the drawn elements, whoever drew them, by their attributes in
// the order in which the sheet writes them.

import type { SheetPoint } from '../../base/boxes.ts'
import { INK, LW } from '../../base/inks.ts'
import type { Segment } from '../../base/segments.ts'
import type { Sheet } from '../../base/sheet.ts'
import { segmentsOf } from './polylines.ts'
import { distance, dot } from './vectors.ts'

const NUMBER = '(-?[\\d.]+)'
const FINE = `(?:${LW.hair}|${LW.thin})`
const LINE = new RegExp(
  `^<line x1="${NUMBER}" y1="${NUMBER}" x2="${NUMBER}" y2="${NUMBER}" stroke="${INK.black}" stroke-width="(?:${LW.hair}|${LW.thin}|${LW.main})"/>`,
)
const POLYLINE = new RegExp(
  `^<polyline points="([^"]*)" fill="none" stroke="${INK.black}" stroke-width="${FINE}"`,
)
const ARC = new RegExp(
  `^<path d="M${NUMBER},${NUMBER} A([\\d.]+),[\\d.]+ 0 ([01]) ([01]) ${NUMBER},${NUMBER}" fill="none" stroke="${INK.black}" stroke-width="${FINE}"`,
)

/** Of the elements from number `from` on. */
export function thinLines({ parts }: Pick<Sheet, 'parts'>, from = 0): Segment[] {
  return parts.slice(from).flatMap(linesOf)
}

function linesOf(element: string): Segment[] {
  if (element.startsWith('<line')) {
    const [x1, y1, x2, y2] = numbersOf(LINE, element)
    return y2 === undefined
      ? []
      : [
          [
            [x1!, y1!],
            [x2!, y2],
          ],
        ]
  }
  if (element.startsWith('<polyline')) {
    const points = POLYLINE.exec(element)?.[1]?.split(' ') ?? []
    return segmentsOf(points.map((point) => point.split(',').map(Number) as [number, number]))
  }
  if (element.startsWith('<path')) {
    const [x1, y1, r, large, sweep, x2, y2] = numbersOf(ARC, element)
    if (y2 === undefined) return []
    return arcSegments([x1!, y1!], [x2!, y2], r!, large === sweep ? -1 : 1, sweep === 1)
  }
  return []
}

function numbersOf(pattern: RegExp, element: string): number[] {
  return (pattern.exec(element) ?? []).slice(1).map(Number)
}

const ARC_PARTS = 12

/** An arc of an SVG path as short lines; `sign` is 1 when its flags differ, else −1. */
export function arcSegments(
  from: SheetPoint,
  to: SheetPoint,
  r: number,
  sign: 1 | -1,
  sweep: boolean,
): Segment[] {
  const half: SheetPoint = [(from[0] - to[0]) / 2, (from[1] - to[1]) / 2]
  const squared = dot(half, half)
  if (squared < 1e-9) return []

  const aside = sign * Math.sqrt(Math.max(0, (r * r - squared) / squared))
  const centre: SheetPoint = [
    (from[0] + to[0]) / 2 + aside * half[1],
    (from[1] + to[1]) / 2 - aside * half[0],
  ]
  const angleTo = ([x, y]: SheetPoint): number => Math.atan2(y - centre[1], x - centre[0])
  const start = angleTo(from)
  let turn = angleTo(to) - start
  if (sweep && turn < 0) turn += 2 * Math.PI
  if (!sweep && turn > 0) turn -= 2 * Math.PI

  const radius = distance(centre, from)
  const points = Array.from({ length: ARC_PARTS + 1 }, (_, i): SheetPoint => {
    const angle = start + (turn * i) / ARC_PARTS
    return [centre[0] + radius * Math.cos(angle), centre[1] + radius * Math.sin(angle)]
  })
  return segmentsOf(points)
}
