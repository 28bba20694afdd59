// The points of a wall at their natural size: water and sewer outlets, LED strips, frames of sockets and
// switches, wall lights. Each keeps later texts off it and asks for the label that it needs.

import type { ResolvedElement } from '../../../room/elements.ts'
import { plumbingOutlets } from '../../../room/plumbing.ts'
import { boxAround, inflate, type SheetBox } from '../boxes.ts'
import { LW, PAPER } from '../inks.ts'
import { OUTLET_COLOR } from '../plan-symbols.ts'
import { LV_LETTERS, type PlanSymbolKind, SYMBOL_COLOR } from '../point-symbols.ts'
import { mmText } from '../text.ts'
import { type LabelRequest, type PointMark, plumbingLabels, symbolTexts } from './label-texts.ts'
import { CABLE_WAVE } from './legend.ts'
import { axisOf } from './ticks.ts'
import { assumedSizes, elevationKindOf, LED_COLOR } from './wall-data.ts'
import type { WallView } from './wall-view.ts'

/** A wish for a chain over the upper outlets of a fixture. Positions are plan mm along the wall. */
export interface TopChainRequest {
  /** The outlets and the fixture's axis, ascending. */
  ticks: readonly number[]
  /** The sheet's y of the highest outlet's top. */
  top: number
  /** The same for each outlet position. */
  tops: ReadonlyMap<number, number>
}

/** What the steps after the points need to know of them. */
export interface DrawnPoints {
  marks: PointMark[]
  /** What leaders to other points go round. */
  places: SheetBox[]
  labels: LabelRequest[]
  topChains: TopChainRequest[]
}

/** Draws the points in the room's order; adds their ids to `drawn`. */
export function drawPoints(view: WallView, drawn?: Set<string>): DrawnPoints {
  const points: DrawnPoints = { marks: [], places: [], labels: [], topChains: [] }
  for (const resolved of view.elevation.elements) {
    const kind = elevationKindOf(resolved, view.elevation.wet)
    if (kind === null) continue

    if (kind === 'plumbing') drawOutlets(view, resolved, points)
    else if (kind === 'led') drawLedStrip(view, resolved, points)
    else drawSymbol(view, resolved, kind, points)
    drawn?.add(resolved.element.id)
  }
  return points
}

/** Outlets this far under the highest one get no place in the chain over them. */
const TOP_CHAIN_DEPTH_MM = 250

function drawOutlets(view: WallView, resolved: ResolvedElement, points: DrawnPoints): void {
  const { sheet, elevation, scale, atU, atZ } = view
  const { id } = resolved.element
  const axis = axisOf(resolved)
  const outlets = plumbingOutlets(resolved.element, axis, elevation.wall.length)
  const boxes = outlets.map(({ role, diameter, x, z }) => {
    const [cx, cy] = [atU(x), atZ(z)]
    const r = Math.max(0.75, diameter / 2 / scale)
    const color = OUTLET_COLOR[role]
    if (role === 'sewer') {
      sheet.circle(cx, cy, r, { w: LW.main, color, fill: PAPER })
      sheet.circle(cx, cy, 0.35 * r, { w: 0, fill: color })
    } else {
      sheet.circle(cx, cy, r, { color, fill: color })
    }
    const box = boxAround(cx, cy, r)
    sheet.occupy(inflate(box, 0.3))
    points.marks.push({ u: x, z, box, fixture: id })
    points.places.push(box)
    return box
  })
  points.labels.push(...plumbingLabels(resolved, outlets, boxes))

  const highest = Math.max(...outlets.map(({ z }) => z))
  const tops = new Map<number, number>()
  outlets.forEach(({ x, z }, i) => {
    if (z < highest - TOP_CHAIN_DEPTH_MM) return
    const u = Math.round(x)
    tops.set(u, Math.min(tops.get(u) ?? Infinity, boxes[i]!.y0))
  })
  const ticks = [...new Set([...tops.keys(), Math.round(axis)])].sort((a, b) => a - b)
  if (ticks.length > 1) points.topChains.push({ ticks, tops, top: Math.min(...tops.values()) })
}

function drawLedStrip(view: WallView, resolved: ResolvedElement, points: DrawnPoints): void {
  const { sheet, scale, atU, atZ } = view
  const { offset, width, height, elevation } = resolved
  const band = Math.max(0.7, height / scale)
  const box = {
    x0: atU(offset),
    y0: atZ(elevation) - band,
    x1: atU(offset + width),
    y1: atZ(elevation),
  }
  const middle = (box.y0 + box.y1) / 2
  sheet.rect(box.x0, box.y0, box.x1 - box.x0, band, { color: LED_COLOR, fill: PAPER })
  sheet.line(box.x0, middle, box.x1, middle, {
    color: LED_COLOR,
    w: Math.min(0.5, 0.6 * band),
    dash: '1.4 0.7',
  })
  sheet.occupy(inflate(box, 0.3))

  const start = { x0: box.x0, y0: box.y1 - 0.01, x1: box.x0 + 1.2, y1: box.y1 }
  const sizes = assumedSizes(resolved)
  const length = sizes.includes('width') ? `(${mmText(width)})` : mmText(width)
  const heightAssumed = sizes.includes('elevation')
  points.marks.push({ u: offset, z: elevation, box: start, heightAssumed })
  points.labels.push({ texts: [`LED-лента, L=${length}`, `LED, L=${length}`], target: box })
}

function drawSymbol(
  view: WallView,
  resolved: ResolvedElement,
  kind: PlanSymbolKind,
  points: DrawnPoints,
): void {
  const { offset, width, elevation, height } = resolved
  const { atU, atZ } = view
  const frame = {
    x0: atU(offset),
    y0: atZ(elevation + height),
    x1: atU(offset + width),
    y1: atZ(elevation),
  }
  const box = drawPointSymbol(view, resolved, kind, frame)
  view.sheet.occupy(inflate(box, 0.3))
  points.marks.push({ u: offset + width / 2, z: elevation + height / 2, box })

  const target = kind === 'cable_out' ? cableEnd(frame) : box
  points.places.push(target)
  const texts = symbolTexts(resolved.element)
  if (texts.length > 0) points.labels.push({ texts, target })
}

const CABLE_END = 0.9

/** The dot of a bare cable, without its wave. */
function cableEnd({ x0, y0, x1, y1 }: SheetBox): SheetBox {
  return boxAround((x0 + x1) / 2, (y0 + y1) / 2, CABLE_END)
}

/** From a frame's left edge to its first post, and from post to post. */
const FIRST_POST_MM = 40
const POST_STEP_MM = 71

/** Returns the place of the symbol: for most kinds the frame itself. */
function drawPointSymbol(
  view: WallView,
  { element, offset }: ResolvedElement,
  kind: PlanSymbolKind,
  frame: SheetBox,
): SheetBox {
  const { sheet, scale, atU } = view
  const color = SYMBOL_COLOR[kind]
  const cx = (frame.x0 + frame.x1) / 2
  const cy = (frame.y0 + frame.y1) / 2
  const width = frame.x1 - frame.x0
  const height = frame.y1 - frame.y0
  const gangs = Math.max(1, element.gang ?? 1)
  const posts = Array.from({ length: gangs }, (_, i) =>
    atU(offset + FIRST_POST_MM + POST_STEP_MM * i),
  )
  const drawFrame = () => {
    sheet.rect(frame.x0, frame.y0, width, height, { w: LW.main, color, fill: PAPER })
  }

  switch (kind) {
    case 'light': {
      const r = Math.max(1.4, 60 / scale)
      const d = r * Math.SQRT1_2
      sheet.circle(cx, cy, r, { w: LW.main, color, fill: PAPER })
      sheet.line(cx - d, cy - d, cx + d, cy + d, { color })
      sheet.line(cx - d, cy + d, cx + d, cy - d, { color })
      return boxAround(cx, cy, r)
    }
    case 'cable_out': {
      sheet.circle(cx, cy, CABLE_END, { w: 0, fill: color })
      sheet.path(`M${(cx + 0.6).toFixed(2)},${cy.toFixed(2)}${CABLE_WAVE}`, { color })
      return { x0: cx - 1, y0: cy - 1, x1: cx + 4.6, y1: cy + 1 }
    }
    case 'switch':
      drawFrame()
      for (let i = 1; i < gangs; i++) {
        const x = frame.x0 + (width * i) / gangs
        sheet.line(x, frame.y0 + 0.4, x, frame.y1 - 0.4, { w: LW.hair, color })
      }
      return frame
    case 'internet':
    case 'tv':
    case 'intercom':
    case 'lv_other': {
      const h = Math.min(1.2, 0.45 * height)
      drawFrame()
      for (const x of posts) {
        const lettering = { h, color, anchor: 'middle', free: true } as const
        sheet.text(x, cy + h / 2, LV_LETTERS[kind], lettering)
      }
      return frame
    }
    default:
      drawFrame()
      for (const x of posts) {
        sheet.circle(x, cy, 22 / scale, { color, fill: kind === 'socket' ? 'none' : color })
      }
      return frame
  }
}
