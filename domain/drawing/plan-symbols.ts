// The small symbols of a room's plan: wall elements and junction boxes.
// Symbols without a measured size follow the drawing's text size, so that they stay legible
// in large rooms. A wall's frame: u along the wall, v into the room, the wall at −T ≤ v ≤ 0.

import type { ElementType, PlumbingFixture, WallElement } from '../records/room.ts'
import type { ResolvedElement } from '../room/elements.ts'
import { clamp, cross, sub, type Vec2, wallFrame } from '../room/geometry.ts'
import { fixtureOf, RISER_MEDIA } from '../room/plumbing.ts'
import type { SolvedWall } from '../room/solver.ts'
import { doorHingeAtStart, elementApprox, hatchLines, riserRole } from './element-marks.ts'
import {
  circle,
  line,
  pathD,
  polygon,
  type Shape,
  type ShapeFields,
  shapeMarks,
  square,
} from './shapes.ts'

/** One element on its wall, as its symbol needs it. */
interface Site {
  resolved: ResolvedElement
  element: WallElement
  /** Edges and middle along the wall. */
  u0: number
  u1: number
  middle: number
  wallThickness: number
  textSize: number
  /**
   * Turns (u, v) into plan coordinates, so that a symbol can be written without regard to its
   * wall's direction.
   */
  at: (u: number, v: number) => Vec2
  /** Everything that a shape carries besides its role. */
  marks: Omit<ShapeFields, 'role'>
}

/** Shapes of one wall element. */
export function planElement(
  resolved: ResolvedElement,
  wallThickness: number,
  textSize: number,
): Shape[] {
  const { element, offset, width } = resolved
  return ELEMENT_SYMBOLS[element.type]({
    resolved,
    element,
    u0: offset,
    u1: offset + width,
    middle: offset + width / 2,
    wallThickness,
    textSize,
    at: wallFrame(resolved.wall),
    marks: shapeMarks(element.id, elementApprox(resolved, 'plan')),
  })
}

/**
 * The Record type makes the compiler demand an entry for each ElementType, so planElement needs no
 * fallback.
 */
const ELEMENT_SYMBOLS: Record<ElementType, (site: Site) => Shape[]> = {
  window: ({ u0, u1, wallThickness, at, marks }) => [
    polygon([at(u0, -wallThickness), at(u1, -wallThickness), at(u1, 0), at(u0, 0)], {
      role: 'window',
      ...marks,
    }),
    line(at(u0, -wallThickness / 2), at(u1, -wallThickness / 2), {
      role: 'window-glass',
      ...marks,
    }),
  ],
  door: doorSymbol,
  opening: ({ u0, u1, wallThickness, at, marks }) => [
    line(at(u0, 0), at(u1, 0), { role: 'opening', ...marks }),
    line(at(u0, -wallThickness), at(u1, -wallThickness), { role: 'opening', ...marks }),
  ],
  radiator: (site) => {
    const { depth } = site.resolved
    // The gap to the wall is 40 % of the depth but at most 40 mm: a depth of 80 leaves 32, a depth
    // of 200 leaves 40.
    const gap = Math.min(40, 0.4 * depth)
    return [block(site, gap, gap + depth, 'radiator')]
  },
  riser: riserSymbol,
  vent: (site) => boxingSymbol(site, 'vent'),
  box: (site) => boxingSymbol(site, 'box'),
  heating_pipe: ({ resolved, u0, u1, at, marks }) => {
    // The line marks the pipe's axis, with 50 mm between its near side and the wall: a depth of 20
    // puts it at 60.
    const v = 50 + resolved.depth / 2
    return [line(at(u0, v), at(u1, v), { role: 'heating_pipe', ...marks })]
  },
  led: (site) => {
    // The strip's height serves as its thickness on the plan, with a lower bound tied to the text
    // size. At text size 300 the gap is 30 and the strip at least 45 thick.
    const gap = Math.max(20, 0.1 * site.textSize)
    return [block(site, gap, gap + Math.max(site.resolved.height, 0.15 * site.textSize), 'led')]
  },
  plumbing: fixtureSymbol,
  socket: (site) => [
    circle(pointCenter(site), pointRadius(site), { role: 'socket', ...site.marks }),
  ],
  light: (site) => [circle(pointCenter(site), pointRadius(site), { role: 'light', ...site.marks })],
  switch: (site) => [
    square(pointCenter(site), pointRadius(site), { role: 'switch', ...site.marks }),
  ],
  lowvoltage: (site) => {
    const { middle, at, marks } = site
    // The base stands 0.6 r off the wall and the tip points into the room: with r = 55 they lie at
    // 33 and 143.
    const r = pointRadius(site)
    return [
      polygon([at(middle - r, 0.6 * r), at(middle + r, 0.6 * r), at(middle, 2.6 * r)], {
        role: 'lowvoltage',
        ...marks,
      }),
    ]
  },
}

/** The element's width along the wall, from v0 to v1 into the room. */
function block({ u0, u1, at, marks }: Site, v0: number, v1: number, role: ShapeFields['role']) {
  return polygon([at(u0, v0), at(u1, v0), at(u1, v1), at(u0, v1)], { role, ...marks })
}

/** The open leaf and the quarter circle that it draws. */
function doorSymbol({ resolved, u0, u1, at, marks }: Site): Shape[] {
  const { width } = resolved
  // The free end is the edge opposite the hinge. The leaf is as long as the opening is wide, so
  // the arc about the hinge meets both the leaf's end and the closed position.
  const [hinge, free] = doorHingeAtStart(resolved) ? [u0, u1] : [u1, u0]
  const foot = at(hinge, 0)
  const leafEnd = at(hinge, width)
  const closed = at(free, 0)
  // The arc's sweep flag depends on which way the closed position lies from the open leaf. Taking
  // it from mapped points keeps it right for either hinge and for walls of any direction.
  const sweep = cross(sub(leafEnd, foot), sub(closed, foot)) > 0 ? 1 : 0
  return [
    {
      kind: 'path',
      role: 'door-swing',
      d: `${pathD.move(leafEnd)} ${pathD.arc(width, closed, sweep)}`,
      ...marks,
    },
    line(foot, leafEnd, { role: 'door', ...marks }),
  ]
}

function riserSymbol({ resolved, element, middle, textSize, at, marks }: Site): Shape[] {
  const { depth } = resolved
  const fields = { role: riserRole(element), ...marks }
  // Centre and radius are both half the depth, so the circle touches the wall's inner face.
  const pipe = circle(at(middle, depth / 2), depth / 2, fields)
  // Without a medium there is no text to look up, and the pipe stands alone.
  if (!element.medium) return [pipe]

  return [
    pipe,
    {
      kind: 'text',
      ...at(middle, depth + 0.54 * textSize),
      text: RISER_MEDIA[element.medium].short,
      size: 0.6 * textSize,
      anchor: 'middle',
      ...fields,
    },
  ]
}

function boxingSymbol(site: Site, role: 'vent' | 'box'): Shape[] {
  const { resolved, u0, u1, textSize, at, marks } = site
  // The hatch follows the text size but keeps at least 30 mm between lines, which takes effect
  // below text size 75; at 100 the step is 40.
  const step = Math.max(0.4 * textSize, 30)
  return [
    block(site, 0, resolved.depth, role),
    ...hatchLines(u0, u1, 0, resolved.depth, step, at, marks),
  ]
}

/**
 * The minimum of 55 holds up to a text size of about 157; at 200 the radius is 70.
 */
function pointRadius({ textSize }: Site): number {
  return Math.max(55, 0.35 * textSize)
}

/**
 * At 1.6 radii the symbol clears the wall by 0.6 of its radius: r = 55 gives a centre at 88 and a
 * gap of 33.
 */
function pointCenter(site: Site): Vec2 {
  return site.at(site.middle, 1.6 * pointRadius(site))
}

/** A fixture from above, in shares of the symbol size R; v is measured from the set-off. */
interface FixtureLook {
  /** Half-width and depth of the outline. */
  outline?: [halfWidth: number, depth: number]
  /** Bowl, drain or drum. */
  round?: { r: number; v: number }
  /**
   * Diagonals across the outline; they take effect only together with `outline`, whose corners
   * they join.
   */
  crossed?: true
}

/**
 * At the smallest symbol size, 60, a basin is 132 wide and 84 deep, with a round of radius 15
 * whose centre is 42 beyond the set-off.
 */
const BASIN: FixtureLook = { outline: [1.1, 1.4], round: { r: 0.25, v: 0.7 } }
const MACHINE: FixtureLook = { outline: [1.1, 2.2], round: { r: 0.7, v: 1.1 } }

const FIXTURE_LOOKS: Record<PlumbingFixture, FixtureLook> = {
  sink: BASIN,
  kitchen_sink: BASIN,
  hygienic_shower: BASIN,
  toilet: { outline: [1, 0.6], round: { r: 0.85, v: 1.45 } },
  bath: { outline: [2.4, 2.2], round: { r: 0.3, v: 0.6 } },
  shower: { outline: [1.2, 2.4], crossed: true },
  washer: MACHINE,
  dishwasher: MACHINE,
  boiler: { round: { r: 1, v: 1 } },
  towel_rail: { outline: [1.1, 0.4] },
}

function fixtureSymbol({ resolved, element, middle, textSize, at, marks }: Site): Shape[] {
  const { outline, round, crossed } = FIXTURE_LOOKS[fixtureOf(element)]
  // A resolved centre takes precedence over the middle of the element's width. The width does not
  // scale the symbol, whose size follows the text alone.
  const center = resolved.center ?? middle
  const size = Math.max(60, 0.35 * textSize)
  const gap = 0.25 * size
  const fields = { role: 'plumbing', ...marks } as const

  const shapes: Shape[] = []
  if (outline) {
    const [halfWidth, depth] = outline
    // The corners go round the outline in order, so 0–2 and 1–3 are its diagonals.
    const corners = [
      at(center - halfWidth * size, gap),
      at(center + halfWidth * size, gap),
      at(center + halfWidth * size, gap + depth * size),
      at(center - halfWidth * size, gap + depth * size),
    ] as const
    shapes.push(polygon([...corners], fields))
    if (crossed) {
      shapes.push(line(corners[0], corners[2], fields), line(corners[1], corners[3], fields))
    }
  }
  if (round) shapes.push(circle(at(center, gap + round.v * size), round.r * size, fields))
  return shapes
}

/** A box in which cables are joined, `offset` mm along its wall. */
export interface JunctionBoxMark {
  id: string
  wallId: string
  offset: number
}

export function junctionBoxSymbol(
  box: JunctionBoxMark,
  wall: SolvedWall,
  textSize: number,
  symbolScale = 1,
): Shape[] {
  const at = wallFrame(wall)
  // The scale applies after the minimum, so a factor below 1 can go under 45: 0.5 at text size 100
  // gives 22.5.
  const size = Math.max(45, 0.3 * textSize) * symbolScale
  // Only the box's middle is held on the wall; at an end, half of the symbol reaches past it.
  const u = clamp(box.offset, 0, wall.fittedLength)
  const fields = { role: 'junction-box', refId: box.id } as const
  return [
    polygon(
      [
        at(u - size, 0.4 * size),
        at(u + size, 0.4 * size),
        at(u + size, 2.4 * size),
        at(u - size, 2.4 * size),
      ],
      fields,
    ),
    circle(at(u, 1.4 * size), 0.3 * size, fields),
  ]
}
