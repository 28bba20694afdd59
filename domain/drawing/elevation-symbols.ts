// What each wall element looks like face-on. x runs along the wall from its start corner,
// y down from the wall's top edge, so the floor line lies at y = wall height.

import type { ElementType } from '../records/room.ts'
import type { KindsWhere } from '../room/element-kinds.ts'
import type { ResolvedElement } from '../room/elements.ts'
import { clamp, type Vec2 } from '../room/geometry.ts'
import {
  INSTALLATION_FRAME_HEIGHT,
  INSTALLATION_FRAME_WIDTH,
  type OutletRole,
  plumbingOutlets,
} from '../room/plumbing.ts'
import { unionBox } from './boxes.ts'
import { doorHingeAtStart, elementApprox, hatchLines, riserRole } from './element-marks.ts'
import type { LabelPlacer } from './label-placer.ts'
import {
  circle,
  diagonals,
  line,
  MAX_REPEATS,
  polygon,
  rect,
  type Shape,
  type ShapeMarks,
  type ShapeRole,
  shapeMarks,
} from './shapes.ts'

/** The wall being drawn. */
export interface WallFace {
  length: number
  height: number
  textSize: number
  /**
   * Shared by all steps that draw this wall: what one of them reserves here is an obstacle for the
   * tags and words placed after it.
   */
  placer: LabelPlacer
}

/** An element's box on the face; `top` is the y of its upper edge. */
interface Site {
  face: WallFace
  resolved: ResolvedElement
  left: number
  top: number
  width: number
  height: number
  marks: ShapeMarks
}

/** Shapes of one element. A fixture's first one is the frame around its outlets. */
export function elevationElement(resolved: ResolvedElement, face: WallFace): Shape[] {
  const { element, offset, width, height, elevation } = resolved
  // Elevation counts up from the floor while y runs down, so the upper edge is the wall height
  // less elevation less height. A radiator 500 high hung 120 above the floor of a 2700 wall gets
  // top 2700 - 120 - 500 = 2080.
  return ELEMENT_SYMBOLS[element.type]({
    face,
    resolved,
    left: offset,
    top: face.height - elevation - height,
    width,
    height,
    marks: shapeMarks(element.id, elementApprox(resolved, 'elevation')),
  })
}

/**
 * The Record type demands an entry for each element type, so a new type without a symbol fails to
 * compile instead of failing while drawing.
 */
const ELEMENT_SYMBOLS: Record<ElementType, (site: Site) => Shape[]> = {
  window: windowSymbol,
  door: doorSymbol,
  opening: (site) => [outline(site, 'opening')],
  radiator: radiatorSymbol,
  riser: (site) => [outline(site, riserRole(site.resolved.element))],
  vent: (site) => boxingSymbol(site, 'vent'),
  box: (site) => boxingSymbol(site, 'box'),
  heating_pipe: (site) => [outline(site, 'heating_pipe')],
  led: ({ face, left, top, width, height, marks }) => {
    // A strip thinner than 0.3 of the text size is thickened about its own middle. With text size
    // 100 and a height of 10, the thickness is 30 and y moves up by 10.
    const thickness = Math.max(height, 0.3 * face.textSize)
    const y = top + (height - thickness) / 2
    return [rect(left, y, width, thickness, { role: 'led', ...marks })]
  },
  plumbing: outletSymbols,
  socket: (site) => scaledPoint(site, 'socket'),
  switch: (site) => scaledPoint(site, 'switch'),
  light: (site) => scaledPoint(site, 'light'),
  lowvoltage: (site) => scaledPoint(site, 'lowvoltage'),
}

function outline({ left, top, width, height, marks }: Site, role: ShapeRole): Shape {
  return rect(left, top, width, height, { role, ...marks })
}

function windowSymbol(site: Site): Shape[] {
  const { left, top, width, height, marks } = site
  // The frame is 6% of the shorter side, held between 30 and 80 mm: 72 for a window of 1200 by
  // 1400, but 30 for one of 400 by 400, where 6% is only 24.
  const frame = clamp(0.06 * Math.min(width, height), 30, 80)
  // A window narrower than two frames would give the glass a negative size, so both sides stop at
  // 0.
  const glass = [Math.max(0, width - 2 * frame), Math.max(0, height - 2 * frame)] as const
  // The sill juts out on both sides by 5% of the width, at most 50 mm, a limit reached at a width
  // of 1000.
  const beyond = Math.min(50, 0.05 * width)
  return [
    outline(site, 'window'),
    rect(left + frame, top + frame, ...glass, { role: 'window-glass', ...marks }),
    rect(left - beyond, top + height, width + 2 * beyond, 40, { role: 'window-sill', ...marks }),
  ]
}

/** The two lines meet at the hinges. */
function doorSymbol(site: Site): Shape[] {
  const { face, resolved, left, top, width, height, marks } = site
  const atStart = doorHingeAtStart(resolved)
  const free = atStart ? left + width : left
  const hinge = { x: atStart ? left : left + width, y: top + height / 2 }
  // The handle sits 70 mm in from the free edge and 1000 above the floor, yet at least 60 below
  // the door's top. A door 2050 high in a 2700 wall has its top at 650, so y is max(710, 1700) =
  // 1700; only a very low door uses the first value.
  const handle = {
    x: atStart ? free - 70 : free + 70,
    y: Math.max(top + 60, face.height - 1000),
  }
  return [
    outline(site, 'door'),
    line({ x: free, y: top }, hinge, { role: 'door-swing', ...marks }),
    line({ x: free, y: top + height }, hinge, { role: 'door-swing', ...marks }),
    circle(handle, 25, { role: 'door', ...marks }),
  ]
}

function radiatorSymbol(site: Site): Shape[] {
  const { face, left, top, width, height, marks } = site
  const pitch = Math.max(80, 0.6 * face.textSize)
  // With text size 100 the pitch is 80, so a width of 1600 gives 20 sections and 19 fins between
  // them. The cap keeps the number of shapes bounded for a radiator of absurd width.
  const sections = Math.min(Math.floor(width / pitch), MAX_REPEATS)
  const shapes = [outline(site, 'radiator')]
  // Starting at 1 leaves the outer edges to the outline. With 0 or 1 sections the loop does not
  // run, so a narrow radiator has no fins and the division by `sections` never meets zero.
  for (let i = 1; i < sections; i++) {
    const x = left + (width * i) / sections
    const from = { x, y: top + 0.1 * height }
    shapes.push(line(from, { x, y: top + 0.9 * height }, { role: 'radiator-fin', ...marks }))
  }
  return shapes
}

function boxingSymbol(site: Site, role: 'vent' | 'box'): Shape[] {
  const { face, left, top, width, height, marks } = site
  const step = Math.max(0.6 * face.textSize, 60)
  // Face coordinates already are drawing coordinates, so the points for the hatch pass through
  // unchanged.
  const at = (x: number, y: number): Vec2 => ({ x, y })
  return [
    outline(site, role),
    ...hatchLines(left, left + width, top, top + height, step, at, marks),
  ]
}

const OUTLET_ROLES: Record<OutletRole, ShapeRole> = {
  cold: 'water-cold',
  hot: 'water-hot',
  sewer: 'sewer',
}

/** Thin pipes are drawn larger than they are, in shares of the text size. */
function outletRadius(diameter: number, textSize: number): number {
  // The thresholds must rise, since a later line overrides an earlier one. At text size 100 a pipe
  // of 15 gets max(7.5, 22) = 22, and one of 110 keeps its true radius, max(55, 38) = 55.
  let least = 0.22
  if (diameter >= 50) least = 0.28
  if (diameter >= 110) least = 0.38
  return Math.max(diameter / 2, least * textSize)
}

function outletSymbols({ face, resolved, marks }: Site): Shape[] {
  const { textSize } = face
  const center = resolved.center ?? resolved.offset + resolved.width / 2
  const outlets = plumbingOutlets(resolved.element, center, face.length).map(
    ({ role, diameter, x, z }) =>
      circle({ x, y: face.height - z }, outletRadius(diameter, textSize), {
        role: OUTLET_ROLES[role],
        ...marks,
      }),
  )
  const box = unionBox(outlets)
  const grow = 0.12 * textSize
  const left = box.minX - grow
  const top = box.minY - grow
  // The margin around low outlets must not push the frame through the floor line, so its bottom
  // stops at the wall height.
  const bottom = Math.min(box.maxY + grow, face.height)
  // The frame must stay first: `drawLabels` in elevation.ts takes `shapes[0]` as the box beside
  // which the fixture's name is written.
  return [
    rect(left, top, box.maxX + grow - left, bottom - top, { role: 'plumbing', ...marks }),
    ...outlets,
  ]
}

/** Points are small: they grow with the text size about their middle. */
function scaledPoint({ face, resolved, left, top, width, height, marks }: Site, type: PointType) {
  // One factor for both sides keeps the proportions. At text size 100 a point 80 high grows by 120
  // / 80 = 1.5; at text size 50 the ratio is 0.75, so the point keeps its real size.
  const factor = Math.max(1, (1.2 * face.textSize) / height)
  const w = width * factor
  const h = height * factor
  const x = left + (width - w) / 2
  const y = top + (height - h) / 2
  return pointSymbol(type, x, y, w, h, resolved.element.gang ?? 1, marks)
}

export type PointType = KindsWhere<'point'>

/** A wall point drawn into the box (x, y, width, height). */
export function pointSymbol(
  type: PointType,
  x: number,
  y: number,
  width: number,
  height: number,
  gang: number,
  marks: ShapeMarks = {},
): Shape[] {
  const fields = { role: type, ...marks }
  const posts = Math.max(1, gang)
  const cell = width / posts
  const middle = { x: x + width / 2, y: y + height / 2 }
  // A light has neither frame nor posts: a crossed circle that fits the shorter side of the box.
  // `gang` has no effect here, nor on the low-voltage triangle below.
  if (type === 'light') {
    const r = Math.min(width, height) / 2
    return [circle(middle, r, fields), ...diagonals(middle, r, fields)]
  }

  const frame = rect(x, y, width, height, fields)
  if (type === 'lowvoltage') {
    const triangle = [
      { x: x + 0.2 * width, y: y + 0.78 * height },
      { x: x + 0.8 * width, y: y + 0.78 * height },
      { x: middle.x, y: y + 0.22 * height },
    ]
    return [frame, polygon(triangle, fields)]
  }

  // A single key takes 0.4 of its cell, several take 0.6 each. A box 80 wide with one post has a
  // key of 32; a box 160 wide with two posts has cells of 80 and keys of 48.
  const key = (posts === 1 ? 0.4 : 0.6) * cell
  const postShapes = Array.from({ length: posts }, (_, i) => {
    const center = x + cell * (i + 0.5)
    return type === 'socket'
      ? circle({ x: center, y: middle.y }, 0.3 * Math.min(cell, height), fields)
      : rect(center - key / 2, y + 0.2 * height, key, 0.6 * height, fields)
  })
  return [frame, ...postShapes]
}

/** The frame in the wall behind a wall-hung toilet; its size is always a guess. */
export function installationFrame(resolved: ResolvedElement, face: WallFace): Shape {
  const center = resolved.center ?? resolved.offset + resolved.width / 2
  const half = (INSTALLATION_FRAME_WIDTH + 100) / 2
  // Both sides are cut at the wall's ends, so near a corner the frame becomes narrower instead of
  // moving. The width of at least 1 below covers a center so far off the wall that nothing remains
  // between the two cuts.
  const left = Math.max(0, center - half)
  const right = Math.min(face.length, center + half)
  const height = Math.min(face.height, INSTALLATION_FRAME_HEIGHT)
  return rect(left, face.height - height, Math.max(1, right - left), height, {
    role: 'box',
    ...shapeMarks(resolved.element.id, true),
  })
}
