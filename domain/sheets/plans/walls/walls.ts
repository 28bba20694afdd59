// Draws the walls of a block: hatched bands around the rooms and between them, one thick outline around
// all of it, and the inner faces of the rooms, broken where openings are.

import { type Polygon, signedArea, wallPoint } from '../../../room/geometry.ts'
import { groupBy } from '../../../room/lists.ts'
import { insetPolygon } from '../../../room/outlines.ts'
import type { PlacedWall } from '../../../room/placement.ts'
import { bandBoxes, boundsOf, type SheetBox, type SheetPoint } from '../../base/boxes.ts'
import { INK, LW, PAPER } from '../../base/inks.ts'
import type { Sheet } from '../../base/sheet.ts'
import { PLAN_WALL_MM, type PlanBlock } from '../block.ts'
import type { DrawContext } from '../theme.ts'
import { type Facing, wallGaps } from './facings.ts'
import { drawOpenings, openingsOf } from './openings.ts'
import { unionOutline } from './union-outline.ts'

export interface DrawnWalls {
  facings: readonly Facing[]
  /** Around the outer faces of all walls. */
  box: SheetBox
}

const THICK = { w: LW.thick, cap: 'square' } as const

/** The hatch of solid walls and of ventilation ducts in them. */
export function wallHatch(sheet: Sheet): string {
  return sheet.hatchPattern('wall-hatch', 0.9, INK.gray, LW.hair)
}

export function drawWalls(sheet: Sheet, context: DrawContext): DrawnWalls {
  const { block, S } = context
  const { facings, quads } = wallGaps(block)
  const outlines = block.rooms.map(({ placed }) => placed.outline)
  const bodies = [...outlines.map((outline) => insetPolygon(outline, -PLAN_WALL_MM)), ...quads]

  // Bodies overlap: as one shape whose rings all turn the same way they are hatched once.
  drawShape(sheet, context, bodies.map(counterClockwise), wallHatch(sheet))
  for (const outline of outlines) drawShape(sheet, context, [outline], PAPER)
  for (const [from, to] of unionOutline(bodies)) sheet.line(...S(from), ...S(to), THICK)

  takePlaces(sheet, context, quads)
  drawOpenings(sheet, context, facings)
  drawInnerFaces(sheet, context)
  return { facings, box: boundsOf(bodies.flat().map(S)) }
}

function counterClockwise(ring: Polygon): Polygon {
  return signedArea(ring) < 0 ? ring.toReversed() : ring
}

function drawShape(
  sheet: Sheet,
  { S }: DrawContext,
  rings: readonly Polygon[],
  fill: string,
): void {
  const data = rings.map((ring) => {
    const corners = ring.map((corner) => {
      const [x, y] = S(corner)
      return `${x.toFixed(2)},${y.toFixed(2)}`
    })
    return `M${corners.join('L')}Z`
  })
  sheet.raw(`<path d="${data.join('')}" fill="${fill}" stroke="none"/>`)
}

function takePlaces(sheet: Sheet, { block, S, wallBoxes }: DrawContext, gaps: readonly Polygon[]) {
  for (const wall of block.rooms.flatMap(({ placed }) => placed.walls)) {
    const lineAt = (into: number) =>
      [S(wallPoint(wall, 0, into)), S(wallPoint(wall, wall.length, into))] as const
    for (const box of bandBoxes(lineAt(0), lineAt(-PLAN_WALL_MM))) {
      sheet.occupy(box)
      wallBoxes.push(box)
    }
  }
  for (const gap of gaps) {
    const [a, b, c, d] = gap.map(S) as [SheetPoint, SheetPoint, SheetPoint, SheetPoint]
    for (const box of bandBoxes([a, b], [d, c])) sheet.occupy(box)
  }
}

/** An open part of a wall's inner face. */
interface OpenPart {
  wall: PlacedWall
  from: number
  to: number
}

function drawInnerFaces(sheet: Sheet, { block, S }: DrawContext): void {
  const parts = groupBy(openParts(block), ({ wall }) => wall)
  for (const wall of block.rooms.flatMap(({ placed }) => placed.walls)) {
    for (const [from, to] of solidParts(wall.length, parts.get(wall) ?? [])) {
      sheet.line(...S(wallPoint(wall, from)), ...S(wallPoint(wall, to)), THICK)
    }
  }
}

export function openParts(block: PlanBlock): OpenPart[] {
  return [...partsBehindDoors(block), ...partsOfOpenings(block)]
}

function partsOfOpenings({ rooms }: PlanBlock): OpenPart[] {
  return rooms.flatMap((room) =>
    openingsOf(room).map(({ placedWall: wall, offset, width }) => {
      return { wall, from: offset, to: offset + width }
    }),
  )
}

/** A door is an element of one room only, but opens the wall of both. */
function partsBehindDoors({ rooms, doors }: PlanBlock): OpenPart[] {
  return doors.flatMap(({ roomIds, wallIds, offsets, width }) => {
    const behind = rooms.find(({ room }) => room.id === roomIds[1])
    const wall = behind?.placed.walls.find(({ wallId }) => wallId === wallIds[1])
    return wall ? [{ wall, from: offsets[1] - width / 2, to: offsets[1] + width / 2 }] : []
  })
}

function solidParts(length: number, open: readonly OpenPart[]): [from: number, to: number][] {
  const parts: [number, number][] = []
  let reached = 0
  for (const { from, to } of open.toSorted((a, b) => a.from - b.from)) {
    if (from > reached) parts.push([reached, from])
    reached = Math.max(reached, to)
  }
  if (reached < length) parts.push([reached, length])
  return parts
}
