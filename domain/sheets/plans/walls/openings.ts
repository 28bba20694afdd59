// Draws windows, doors and openings on a plan: each cuts through its wall.
//
//     ────────┤═══════├────────   far face of the wall
//     ▨▨▨▨▨▨▨▨│═══════│▨▨▨▨▨▨▨▨   a window's panes, or nothing
//     ────────┤═══════├────────   room side
//             └───────┘           a window's sill

import { doorHingeAtStart } from '../../../drawing/element-marks.ts'
import type { ResolvedElement } from '../../../room/elements.ts'
import { cross, distance } from '../../../room/geometry.ts'
import { OPENING_TYPES } from '../../../room/kinds.ts'
import type { PlacedWall } from '../../../room/placement.ts'
import { boxAround, type SheetPoint } from '../../base/boxes.ts'
import { LW, PAPER } from '../../base/inks.ts'
import type { Sheet } from '../../base/sheet.ts'
import type { WallMap } from '../../base/wall-pen.ts'
import { type BlockRoom, PLAN_WALL_MM, wallAt } from '../block.ts'
import { type DrawContext, wallMap } from '../theme.ts'
import { type Facing, facingAt } from './facings.ts'

export interface PlacedOpening extends ResolvedElement {
  /** As the block has it. */
  placedWall: PlacedWall
}

export function openingsOf(room: BlockRoom): PlacedOpening[] {
  return room.elements.flatMap((resolved) => {
    const placedWall = wallAt(room, resolved.wall.index)
    const isOpening = OPENING_TYPES.includes(resolved.element.type)
    return isOpening && placedWall ? [{ ...resolved, placedWall }] : []
  })
}

/** Cuts a little past both faces, so that nothing of their lines is left. Sheet millimetres. */
const PAST_FACE = 0.35

/** Needs the walls' bodies on the sheet, and comes before the inner faces. */
export function drawOpenings(sheet: Sheet, context: DrawContext, facings: readonly Facing[]): void {
  const { block, scale } = context
  for (const room of block.rooms) {
    for (const opening of openingsOf(room)) {
      const { element, offset, width, placedWall } = opening
      const map = wallMap(context, placedWall)
      const link = block.doors.find(({ elementIds }) => elementIds.includes(element.id))
      const middle = offset + width / 2
      const facing = facingAt(facings, room.id, placedWall.index, middle)
      const depth = link ? distance(...link.points) : (facing?.gap ?? PLAN_WALL_MM)

      drawCut(sheet, map, opening, depth, PAST_FACE * scale)
      if (element.type === 'window') drawWindow(sheet, map, opening, depth)
      // A door that was measured from both of its rooms is drawn once.
      const isFirst = !link || link.elementIds[0] === element.id
      if (element.type === 'door' && isFirst) drawDoor(sheet, map, opening, scale)
    }
  }
}

function drawCut(
  sheet: Sheet,
  map: WallMap,
  { offset, width }: PlacedOpening,
  depth: number,
  past: number,
): void {
  const end = offset + width
  const hole = [
    map(offset, past),
    map(end, past),
    map(end, -depth - past),
    map(offset, -depth - past),
  ]
  sheet.polyline(hole, { w: 0, fill: PAPER, close: true })
  if (depth <= 5) return

  for (const u of [offset, end]) sheet.line(...map(u, 0), ...map(u, -depth), { w: LW.thick })
}

/** Where the lines of a window lie, as shares of the wall's thickness. */
const PANES = [
  [0, LW.thin],
  [0.42, LW.main],
  [0.58, LW.main],
  [1, LW.thin],
] as const

function drawWindow(
  sheet: Sheet,
  map: WallMap,
  { offset, width }: PlacedOpening,
  depth: number,
): void {
  const end = offset + width
  for (const [share, w] of PANES) {
    sheet.line(...map(offset, -share * depth), ...map(end, -share * depth), { w })
  }
  const sill = [map(offset - 30, 0), map(offset - 30, 60), map(end + 30, 60), map(end + 30, 0)]
  sheet.polyline(sill, { broken: true })
}

/** The open leaf, the arc of its edge, and their places. */
function drawDoor(sheet: Sheet, map: WallMap, opening: PlacedOpening, scale: number): void {
  const { offset, width, placedWall } = opening
  const atStart = doorHingeAtStart(opening)
  const hinge = atStart ? offset : offset + width
  const towards = atStart ? 1 : -1
  const leafEnd = map(hinge, width)
  sheet.line(...map(hinge, 0), ...leafEnd, { w: LW.main })

  const { dir, normal } = placedWall
  const isLeftTurn = cross(dir, normal) > 0
  const sweep = atStart === isLeftTurn ? 0 : 1
  const r = (width / scale).toFixed(2)
  const closed = map(hinge + towards * width, 0)
  const arc = `M${pathPoint(leafEnd)} A${r},${r} 0 0 ${sweep} ${pathPoint(closed)}`
  sheet.path(arc, { w: LW.hair })

  for (let k = 0; k <= SWING_STEPS; k++) {
    const angle = (k / SWING_STEPS) * (Math.PI / 2)
    const [along, into] = [Math.sin(angle) * width, Math.cos(angle) * width]
    sheet.occupy(boxAround(...map(hinge + towards * along, into), 0.6))
    sheet.occupy(boxAround(...map(hinge, (width * k) / SWING_STEPS), 0.6))
  }
}

const SWING_STEPS = 16

function pathPoint([x, y]: SheetPoint): string {
  return `${x.toFixed(2)},${y.toFixed(2)}`
}
