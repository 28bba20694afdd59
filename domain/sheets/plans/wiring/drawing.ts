// Draws the cables of one sheet's circuit groups over the plan of a block, each as a line in its group's
// colour, and answers all that their labels need.
// Lanes keep off the symbols on walls, which are drawn later; labels come last of all.

import { wallPoint } from '../../../room/geometry.ts'
import { groupBy } from '../../../room/lists.ts'
import { boundsOf, boxAround, inflate, type SheetBox, type SheetPoint } from '../../base/boxes.ts'
import { PANEL_SYMBOL } from '../../base/plan-symbols.ts'
import type { Segment } from '../../base/segments.ts'
import type { Sheet } from '../../base/sheet.ts'
import { wallAt } from '../block.ts'
import { sheetLights } from '../ceiling-lights.ts'
import { BOX_SYMBOL, ceilingReach, drawJunctionBox } from '../ceiling-symbols.ts'
import type { DrawContext } from '../theme.ts'
import type { WiringBox } from './box-places.ts'
import { type Cable, leavesPanel, pieceKey, sheetCables } from './cables.ts'
import { drawCombs, type PanelStart } from './combs.ts'
import { type LaneLayout, laneLayout } from './lanes.ts'
import type { Fixture } from './line-layout.ts'
import { groupInk, HARNESS_WIRE, MOST_LANES, type Net, netGroups, WIRE } from './net-groups.ts'
import type { BundleLabel } from './placed-labels.ts'
import { segmentsOf } from './polylines.ts'
import { type SheetRun, sheetRuns, type WiringPlan } from './runs.ts'
import { between, distance, meets, moved, SAME_POINT, towards } from './vectors.ts'
import type { WallSymbols } from './wall-symbols.ts'

export interface WiringDrawing {
  runs: readonly SheetRun[]
  cables: readonly Cable[]
  layout: LaneLayout
  boxes: readonly WiringBox[]
  /** Null when no cable of the block begins at the panel. */
  panel: PanelStart | null
  /** Where the symbols on walls stand. */
  symbols: readonly SheetBox[]
  /** Labels of cables that run side by side. */
  leaders: BundleLabel[]
}

/**
 * `symbols` are the places of the theme's items in this block. `wallSymbols` says which are which, so that
 * cables end in front of theirs and pass the others.
 */
export function drawWiring(
  sheet: Sheet,
  plan: WiringPlan,
  context: DrawContext,
  net: Net,
  symbols: readonly SheetBox[] = [],
  wallSymbols?: WallSymbols,
): WiringDrawing {
  const groups = netGroups(plan, net)
  const groupKeys = new Set(groups.map(({ key }) => key))
  const { runs, boxes } = sheetRuns(plan, context, groupKeys, wallSymbols)
  const cables = sheetCables(runs, plan)
  const fixtures = net === 'light' ? fixturesOf(context) : []
  const root = cables.find(leavesPanel)?.pts[0]
  const layout = laneLayout(cables.map(withFront), {
    fixtures,
    walls: solidWalls(context),
    obstacles: [
      ...[...symbols, ...ductBoxes(context)].map((box) => ({ box })),
      ...boxes.map(({ at }) => ({ box: boxAround(...at, BOX_SYMBOL), soft: true })),
    ],
    boxes: boxes.map(({ at }) => ({ at, r: BOX_SYMBOL })),
    root,
    panelFront: PANEL_SYMBOL.width - 1,
    mostLanes: MOST_LANES[net],
  })

  drawFixtureLeads(sheet, cables, layout, fixtures)
  drawLanes(sheet, context, cables, layout)
  drawHarnesses(sheet, context, layout)
  const panel = drawCombs(sheet, cables, layout, boxes)
  drawDrops(sheet, context, runs, boxes, attachPoints(cables, layout))
  drawBoxes(sheet, context, plan, boxes)
  return { runs, cables, layout, boxes, panel, symbols, leaders: [] }
}

/** The panel's cables leave it close together, and spread where they go straight on. */
const FRONT = 1.5
const LEAST_SPREAD = 10

function withFront(cable: Cable): Cable {
  const [root, next, ...others] = cable.pts
  const isLong = root && next && distance(root, next) >= LEAST_SPREAD
  if (!isLong || !leavesPanel(cable)) return cable
  return { ...cable, pts: [root, moved(root, towards(root, next), FRONT), next, ...others] }
}

function fixturesOf({ block, S }: DrawContext): Fixture[] {
  return block.rooms.flatMap((room) =>
    sheetLights(room).map(({ light, at }) => ({ at: S(at), r: ceilingReach(light.kind) })),
  )
}

/** The inner faces of the walls, without doorways. */
function solidWalls({ block, S }: DrawContext): Segment[] {
  return block.rooms.flatMap((room) =>
    room.placed.walls.flatMap((wall) => {
      const open = block.doors.flatMap(({ roomIds, wallIds, offsets, width }) =>
        ([0, 1] as const).flatMap((side) =>
          roomIds[side] === room.room.id && wallIds[side] === wall.wallId
            ? [{ from: offsets[side] - width / 2, to: offsets[side] + width / 2 }]
            : [],
        ),
      )
      const parts: Segment[] = []
      let reached = 0
      for (const { from, to } of open.sort((a, b) => a.from - b.from)) {
        if (from > reached) parts.push([S(wallPoint(wall, reached)), S(wallPoint(wall, from))])
        reached = Math.max(reached, to)
      }
      if (reached < wall.length) parts.push([S(wallPoint(wall, reached)), S(wall.end)])
      return parts
    }),
  )
}

/** The place of ventilation ducts and boxes. */
function ductBoxes({ block, S }: DrawContext): SheetBox[] {
  return block.rooms.flatMap((room) =>
    room.elements.flatMap(({ element, wall: { index }, offset, width, depth }) => {
      const wall = wallAt(room, index)
      if (!wall || (element.type !== 'vent' && element.type !== 'box')) return []
      const corners = [offset, offset + width].flatMap((u) => [
        wallPoint(wall, u),
        wallPoint(wall, u, depth),
      ])
      return boundsOf(corners.map(S))
    }),
  )
}

/** Joins lanes that run beside a light to its middle, when their cable feeds it. */
function drawFixtureLeads(
  sheet: Sheet,
  cables: readonly Cable[],
  layout: LaneLayout,
  fixtures: readonly Fixture[],
): void {
  for (const { id, number, stops, pts } of cables) {
    for (const point of [...stops, pts[0]!, pts.at(-1)!]) {
      if (!fixtures.some(({ at }) => meets(at, point))) continue
      const lane = layout.at(id, point)
      if (lane && distance(lane, point) >= 0.4) {
        sheet.line(...lane, ...point, { w: WIRE, color: groupInk(number) })
      }
    }
  }
}

function drawHarnesses(sheet: Sheet, context: DrawContext, { harnesses }: LaneLayout): void {
  for (const [a, b] of harnesses) {
    sheet.line(...a, ...b, { w: HARNESS_WIRE, cap: 'square' })
    takePlace(sheet, context, inflate(boundsOf([a, b]), HARNESS_WIRE / 2 + 0.1))
    context.used.add('wire-harness')
  }
}

function takePlace(sheet: Sheet, { cables }: DrawContext, place: SheetBox): void {
  sheet.occupy(place)
  cables.push(place)
}

function drawLanes(
  sheet: Sheet,
  context: DrawContext,
  cables: readonly Cable[],
  { strands }: LaneLayout,
): void {
  for (const { id, number } of cables) {
    for (const strand of strands.get(id)!) {
      sheet.polyline(strand, { w: WIRE, color: groupInk(number) })
      context.used.add('wire')
      for (const piece of segmentsOf(strand).flatMap(inPieces)) {
        takePlace(sheet, context, inflate(boundsOf(piece), 0.2))
      }
    }
  }
}

/** A slanted line in pieces whose boxes take little more than the line itself. */
function inPieces([a, b]: Segment): Segment[] {
  const across = Math.min(Math.abs(b[0] - a[0]), Math.abs(b[1] - a[1]))
  if (across <= SAME_POINT) return [[a, b]]

  const count = Math.ceil(across)
  const pointAt = (i: number): SheetPoint => moved(a, between(a, b), i / count)
  return Array.from({ length: count }, (_, i): Segment => [pointAt(i), pointAt(i + 1)])
}

/** By piece key, where the cable's lane ends at the point to which the piece leads. */
function attachPoints(cables: readonly Cable[], layout: LaneLayout): Map<string, SheetPoint> {
  // A point may also lie at the end of what leads aside from its cable, or on the way there.
  const byId = new Map(cables.map((cable) => [cable.id, cable]))
  const stemOf = (cable: Cable): Cable => {
    const parent = cable.parent === undefined ? undefined : byId.get(cable.parent)
    return parent ? stemOf(parent) : cable
  }
  const families = groupBy(cables, stemOf)
  return new Map(
    cables.flatMap((cable) => {
      const family = families.get(cable) ?? []
      return cable.pieces.flatMap(({ key, at }): [string, SheetPoint][] => {
        const child = family.find(({ parent, pts }) => parent && meets(pts.at(-1)!, at))
        if (child) return [[key, layout.lanes.get(child.id)!.at(-1)!]]
        const passing = family.find(({ id }) => layout.at(id, at))
        return passing ? [[key, layout.at(passing.id, at)!]] : []
      })
    }),
  )
}

/** A dot where a cable goes down the wall to its point; joined to the box right over it. */
function drawDrops(
  sheet: Sheet,
  { used }: DrawContext,
  runs: readonly SheetRun[],
  boxes: readonly WiringBox[],
  attached: ReadonlyMap<string, SheetPoint>,
): void {
  for (const { run, pts, number } of runs) {
    const joint = attached.get(pieceKey(run))
    const at = joint ?? pts[0]
    if (run.role !== 'drop' || !at) continue

    const color = groupInk(number)
    const over = joint ? undefined : boxes.find(({ box }) => box.id === run.from)
    if (over) sheet.line(...over.at, ...at, { w: WIRE, color })
    sheet.circle(...at, 0.4, { w: 0, fill: color })
    used.add('wire-drop')
  }
}

function drawBoxes(
  sheet: Sheet,
  { obstacles, used }: DrawContext,
  { groups }: WiringPlan,
  boxes: readonly WiringBox[],
): void {
  for (const { box, at } of boxes) {
    const group = groups.find(({ key }) => key === box.groupKey)
    const place = drawJunctionBox(sheet, ...at, groupInk(group?.number))
    sheet.occupy(place)
    obstacles.push(place)
    used.add('jbox')
    if (box.branch) used.add('jbox-branch')
  }
}
