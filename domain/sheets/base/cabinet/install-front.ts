// The front view of a water cabinet over a toilet's installation: a cut through the drywall box from
// floor to ceiling, with the toilet below, the cabinet in its niche, and all sizes.

import type { CabinetLayout } from '../../../design/cabinet/layout.ts'
import type { SheetBox, SheetPoint } from '../boxes.ts'
import { type DimTick, dimChain } from '../dimensions.ts'
import { LW } from '../inks.ts'
import type { Sheet } from '../sheet.ts'
import {
  boxOnSheet,
  drawBox,
  drawLine,
  type FrontOptions,
  type FrontPlacement,
  type FrontResult,
  pipe,
  sidesOf,
  WATER_INK,
} from './front-pen.ts'
import { labelDrywallBox, labelFrame, labelPorts, labelRisers } from './install-labels.ts'
import { installLayout } from './install-layout.ts'
import { drawOutsideTags } from './install-outside.ts'
import { labelPipesDown } from './install-pipe-labels.ts'
import { BOX_FILL, type InstallScene, installScene } from './install-scene.ts'
import { drawMeasuredLimits, noteShortHeight, noteShortWidth } from './install-shortage.ts'
import { drawBowl, drawFlushPlate, drawInstallationFrame } from './install-toilet.ts'
import type { InstallView } from './install-view.ts'
import { CHAIN_H } from './letters.ts'
import { drawHatch, drawNode, drawPanel, drawWalls, remember } from './mounting.ts'
import { drawRails } from './rails.ts'
import { drawSticker, STICKER_HEIGHT, stickerWidth } from './stickers.ts'

/**
 * Works in passes over one shared scene: shapes first, then labels, then the signs outside and the
 * dimension chains. Each pass reads what earlier ones left in the scene, such as pipe ends, taken
 * places and written labels, so the calls can't be reordered freely.
 */
export function drawInstallFront(
  sheet: Sheet,
  plainLayout: CabinetLayout,
  view: InstallView,
  placement: FrontPlacement,
  options: FrontOptions,
): FrontResult {
  // Parts that the box's wall would cut are moved here. Everything below has to use this layout
  // and not `plainLayout`, or signs and labels would be placed around the old positions.
  const layout = installLayout(plainLayout, view)
  const scene = installScene(sheet, layout, view, placement, options)
  const { room, niche, geometry } = scene
  const boxes = new Map<string, SheetBox>()

  // The gray fill goes down first; drawn later, it would cover the pipes and the cabinet.
  drawDrywallBox(scene)
  drawRisers(scene)
  drawInstallationFrame(scene)
  drawNiche(scene)
  drawPanel(niche, layout)
  remember(boxes, 'node_frame', drawRails(niche, layout))
  for (const { points, d, water } of layout.pipes) pipe(niche, points, d, water)
  // Fills `stubEnds`, which `labelPorts` and `drawOutsideTags` read without a check for a missing
  // port.
  drawStubs(scene)
  if (layout.access) boxes.set('access', drawHatch(niche, layout.access.box))
  drawMeasuredLimits(scene)
  drawNode(niche, layout, options, boxes)
  if (options.stickers) remember(boxes, 'labels', drawStickers(scene))
  drawBowl(scene)
  drawFlushPlate(scene)

  // Riser labels go first because they join `keepOut`, which the labels after them avoid. Some
  // labels paint a patch of the box's gray under themselves, so shapes drawn after them could no
  // longer be hidden there.
  labelRisers(scene)
  labelPorts(scene)
  labelPipesDown(scene)
  labelFrame(scene)
  labelDrywallBox(scene)
  noteShortWidth(scene)
  noteShortHeight(scene)
  const dimsX = drawOutsideTags(scene, boxes)
  const { ceil, slab } = geometry
  // Sheet y grows downward, so this is 2 mm below the underside of the floor slab.
  const dimsY = room.Y(-slab) + 2
  drawChains(scene, placement.scale, dimsX, dimsY)
  return {
    boxes,
    bbox: { x0: scene.leftEdge, y0: room.Y(ceil + slab) - 6, x1: dimsX + 16, y1: dimsY + 14 },
    labelsBottom: dimsY,
    lines: [...room.lines, ...scene.dashes],
    dimsX,
    dimsY,
  }
}

/** The walls, the floor and the ceiling in a cut, and the gray inside of the box. */
function drawDrywallBox({
  sheet,
  room,
  geometry,
  leftFace,
  rightFace,
  ceilingY,
  floorY,
  leftEdge,
  rightEdge,
}: InstallScene): void {
  const { side, roomR, ceil, wall, slab } = geometry
  const inner = { x0: -side, x1: roomR, y0: 0, y1: ceil }
  const outer = { x0: -side - wall, x1: roomR + wall, y0: -slab, y1: ceil + slab }
  drawWalls(room, outer, inner)
  drawBox(room, inner, { fill: BOX_FILL, w: 0 })
  const thick = { w: LW.thick }
  sheet.polyline(
    [
      [leftFace, floorY],
      [leftFace, ceilingY],
      [rightFace, ceilingY],
      [rightFace, floorY],
    ],
    thick,
  )
  sheet.line(leftEdge, floorY, rightEdge, floorY, thick)
}

/** The risers that feed the rows from floor to ceiling; a heater's pipe only comes from above. */
function drawRisers({ layout, room, geometry: { ceil, B, H } }: InstallScene): void {
  // The x of each riser that runs down to the floor. Ports are matched to it below by exact
  // equality, so a port has to carry the very same number as its row's `drop.x`.
  const risers = layout.rows.flatMap(({ drop, feedOnly }) => (drop && !feedOnly ? drop.x : []))
  for (const { water, x, dir } of layout.ports) {
    if (dir !== 'up') continue
    const bottom = risers.includes(x) ? 0 : B + H
    const style = { w: LW.thin, color: WATER_INK[water], dash: '3 0.8 0.6 0.8' }
    drawLine(room, [x, bottom], [x, ceil], style)
    // A box without width stands for the line. `room` and `niche` share one `lines` array, so
    // labels placed in either system see it.
    room.lines.push(boxOnSheet(room, { x0: x, x1: x, y0: bottom, y1: ceil }))
  }
}

/** On the shelf over the toilet. */
function drawNiche({ sheet, room, geometry: { side, roomR, W, H, B } }: InstallScene): void {
  drawLine(room, [-side, B], [roomR, B], { w: LW.main })
  const edges = sidesOf(drawBox(room, { x0: 0, x1: W, y0: B, y1: B + H }, { w: LW.thick }))
  const shelf = boxOnSheet(room, { x0: -side, x1: roomR, y0: B, y1: B })
  for (const line of [...edges, shelf]) sheet.occupy(line)
}

/** The ends of pipes through the walls, the ceiling and the shelf. */
function drawStubs({ layout, niche, geometry, stubEnds }: InstallScene): void {
  const { side, wall, slab, stub, ceil, B, H } = geometry
  for (const port of layout.ports) {
    const { water, x, y, dir } = port
    // In the niche's own heights, where 0 is the shelf and the ceiling is at `ceil - B`. An upward
    // stub stops in the middle of the slab or `stub` above the niche, whichever is lower: with
    // ceil 2700, B 1200, slab 100, H 600 and stub 150 that is min(1550, 750) = 750.
    const end = {
      left: [-side - wall / 2, y],
      up: [x, Math.min(ceil - B + slab / 2, H + stub)],
      down: [x, -stub / 2],
    } as const
    // A pipe going down is drawn from the shelf, not from its port's own y.
    const start = dir === 'down' ? ([x, 0] as const) : ([x, y] as const)
    pipe(niche, [start, end[dir]], layout.pipeD, water)
    stubEnds.set(port, [niche.X(end[dir][0]), niche.Y(end[dir][1])])
  }
}

/** Under the beginning of each row or else over it; returns the first one's place. */
function drawStickers({ layout, niche }: InstallScene): SheetBox | undefined {
  const { pipeD, rows } = layout
  const places = rows.map(({ water, x0, y }) => {
    const start = niche.X(x0) + 1 + stickerWidth(water) / 2
    const aside = (pipeD / 2) * niche.k + 0.6 + STICKER_HEIGHT / 2
    // Tries 15 places along the row, 2 mm apart, then repeats them 1 mm further from the pipe,
    // four distances in all. Each place is offered below the pipe and then above it: i = 16 gives
    // start + 2 and aside + 1.
    const free = Array.from({ length: 60 }, (_, i): SheetPoint[] => {
      const x = start + 2 * (i % 15)
      const further = aside + Math.floor(i / 15)
      return [
        [x, niche.Y(y) + further],
        [x, niche.Y(y) - further],
      ]
    })
    return drawSticker(niche, water, free.flat())
  })
  return places[0]
}

/**
 * Two chains run below the floor and two to the right of the box, the detailed one nearer to the
 * drawing. Signs outside push the vertical pair further right through `dimsX`.
 */
function drawChains(
  { sheet, geometry, room, rightFace, floorY }: InstallScene,
  scale: number,
  dimsX: number,
  dimsY: number,
): void {
  const { side, W, H, B, F, roomR, ceil, slab } = geometry
  const { k } = room
  const below = dimsY - floorY
  const beside = dimsX - rightFace + 4
  // Sizes become sheet distances from the origin, which is the niche's left edge for widths, so
  // `-side` gives a negative tick. `from` counts like `offset`: the outer chain's ticks begin at
  // the inner chain's offset.
  const ticks = (mm: readonly number[], from: number): DimTick[] =>
    mm.map((one) => ({ t: one * k, from }))
  const along = { origin: [room.X(0), floorY], dir: [1, 0], side: [0, 1] } as const
  const up = { origin: [rightFace, floorY], dir: [0, -1], side: [1, 0] } as const
  const chain = { scale, h: CHAIN_H }

  const widths = ticks([-side, 0, W, roomR], slab * k)
  dimChain(sheet, { ...chain, ...along, ticks: widths, offset: below + 4, slide: true })
  const width = ticks([-side, roomR], below + 4)
  dimChain(sheet, { ...chain, ...along, ticks: width, offset: below + 11 })
  const heights = ticks([0, F, B, B + H, ceil], beside - 3)
  dimChain(sheet, { ...chain, ...up, ticks: heights, offset: beside + 2 })
  // Only the shelf divides this chain; the niche's top and the frame's height stay in the inner
  // one.
  const cabinet = ticks([0, B, ceil], beside + 2)
  dimChain(sheet, { ...chain, ...up, ticks: cabinet, offset: beside + 9 })
}
