// The front view of a water cabinet on the floor: its niche in the wall, all pipes and fittings at their
// natural sizes, where each pipe leads, and dimension chains under and beside it.

import type { CabinetLayout } from '../../../design/cabinet/layout.ts'
import type { SheetBox, SheetPoint } from '../boxes.ts'
import { type DimTick, dimChain } from '../dimensions.ts'
import { INK, LW } from '../inks.ts'
import type { Sheet } from '../sheet.ts'
import {
  boxOnSheet,
  drawLine,
  type FrontContext,
  type FrontOptions,
  type FrontPlacement,
  type FrontResult,
  frontContext,
  pipe,
  WATER_INK,
  wallBands,
} from './front-pen.ts'
import { CHAIN_H, HALF_SMALL, SMALL_H } from './letters.ts'
import { outputText } from './manifolds.ts'
import {
  CLAMP_REACH,
  drawHatch,
  drawNode,
  drawPanel,
  drawPanelRibs,
  drawWalls,
  remember,
} from './mounting.ts'
import { drawUpperPortLabels } from './port-labels.ts'
import { drawRails } from './rails.ts'
import { drawSticker, stickerWidth } from './stickers.ts'

/** What a view has to show at least, in the niche's millimetres; the controller hangs beside the niche. */
export function frontNaturalBox({ niche, parts }: CabinetLayout) {
  const right = Math.max(niche.widthMm, ...parts.map(({ box }) => box.x1))
  return { x0: 0, y0: 0, x1: right, y1: niche.heightMm }
}

export function drawFront(
  sheet: Sheet,
  layout: CabinetLayout,
  placement: FrontPlacement,
  options: FrontOptions,
): FrontResult {
  const { scale } = placement
  const { wall, slab, stub } = wallBands(scale)
  const { widthMm: W, heightMm: H } = layout.niche
  const boxes = new Map<string, SheetBox>()
  const lines: SheetBox[] = []
  const context = frontContext(sheet, placement, lines)
  const { X, Y } = context

  const niche = { x0: 0, y0: 0, x1: W, y1: H }
  drawWalls(context, { x0: -wall, y0: -slab, x1: W + wall, y1: H + wall }, niche)
  drawPanel(context, layout)
  drawPanelRibs(context, layout)
  remember(boxes, 'node_frame', drawRails(context, layout))
  drawNicheEdge(context, W, H, wall)
  drawPipes(context, layout, H + wall + stub, -slab - stub)
  remember(boxes, 'access', drawAccess(context, layout))
  drawNode(context, layout, options, boxes)
  if (options.stickers) remember(boxes, 'labels', drawStickers(context, layout))

  drawUpperPortLabels(context, layout.ports, Y(H + wall + stub) - 1)
  const labelsBottom = drawFloorLabels(context, layout, options, Y(-slab), Y(-slab - stub))

  const dimsY = labelsBottom + 2
  const dimsX = Math.max(X(W + wall), ...layout.parts.map(({ box }) => X(box.x1)))
  drawChainsBelow(context, layout, scale, dimsY)
  drawChainsBeside(context, layout, scale, dimsX)
  return {
    boxes,
    bbox: { x0: X(-wall), y0: Y(H + wall + stub) - 4, x1: dimsX + 16, y1: dimsY + 14 },
    labelsBottom,
    lines,
    dimsX,
    dimsY,
  }
}

function drawNicheEdge({ sheet, X, Y }: FrontContext, W: number, H: number, wall: number): void {
  const thick = { w: LW.thick }
  sheet.polyline(
    [
      [X(0), Y(0)],
      [X(0), Y(H)],
      [X(W), Y(H)],
      [X(W), Y(0)],
    ],
    thick,
  )
  sheet.line(X(-wall), Y(0), X(W + wall), Y(0), thick)
}

/** The pipes, and their ends through the ceiling of the niche and through the floor. */
function drawPipes(
  context: FrontContext,
  { pipes, ports, pipeD }: CabinetLayout,
  top: number,
  bottom: number,
): void {
  for (const { points, d, water } of pipes) pipe(context, points, d, water)
  for (const { x, y, dir, water } of ports) {
    const [start, end] = dir === 'up' ? [y, top] : [0, bottom]
    const way = [
      [x, start],
      [x, end],
    ] as const
    pipe(context, way, pipeD, water)
  }
}

/** Beside each column under the niche's ceiling, on its inner side; returns the first one's place. */
function drawStickers(
  context: FrontContext,
  { columns, niche }: CabinetLayout,
): SheetBox | undefined {
  const { k, X, Y } = context
  const places = columns.map(({ water, x, side }) => {
    const aside = Math.max(1.4, CLAMP_REACH * k + 0.6) + stickerWidth(water) / 2
    const heights = [40, 90, 140, 190, 240, 290].map((below) => Y(niche.heightMm - below))
    const [inner, outer] = [X(x) - side * aside, X(x) + side * aside]
    const free = heights.flatMap((y): SheetPoint[] => [
      [inner, y],
      [outer, y],
    ])
    return drawSticker(context, water, free)
  })
  return places[0]
}

/** Turned labels under the floor, one for each pipe that goes down; returns where the lowest ends. */
function drawFloorLabels(
  { sheet, X }: FrontContext,
  layout: CabinetLayout,
  { tags }: FrontOptions,
  slabBottom: number,
  stubBottom: number,
): number {
  const turned = (x: number, y: number, text: string, color: string) =>
    sheet.text(X(x) + HALF_SMALL, y, text, { h: SMALL_H, rotate: -90, anchor: 'end', color })
  const outputs = layout.manifolds.flatMap(({ water, outputs }) =>
    outputs.map(({ n, x, used }) => {
      const text = outputText(layout, water, n, tags) ?? ''
      return turned(x, slabBottom + 1.5, text, used ? INK.black : INK.gray)
    }),
  )
  const ports = layout.ports
    .filter(({ dir }) => dir === 'down')
    .map(({ x, label, water }) => turned(x, stubBottom + 1, label, WATER_INK[water]))
  return Math.max(slabBottom + 1, ...[...outputs, ...ports].map(({ y1 }) => y1))
}

/** The opening in front of the node, under its parts; a door shows by the lines to its hinges. */
function drawAccess(context: FrontContext, { access }: CabinetLayout): SheetBox | undefined {
  if (!access) return undefined
  const { box, variant } = access
  if (variant !== 'door') return drawHatch(context, box)

  const middle = (box.y0 + box.y1) / 2
  for (const corner of [box.y1, box.y0]) {
    drawLine(context, [box.x1, corner], [box.x0, middle], { color: INK.light, dash: '3 1.5' })
  }
  return boxOnSheet(context, box)
}

/** From the left wall to each column, and the whole width. */
function drawChainsBelow(
  { sheet, k, X, Y }: FrontContext,
  { niche, columns }: CabinetLayout,
  scale: number,
  dimsY: number,
): void {
  const top = dimsY - Y(0)
  const chain = {
    origin: [X(0), Y(0)],
    dir: [1, 0],
    side: [0, 1],
    scale,
    h: CHAIN_H,
  } as const
  const ticks = (xs: readonly number[], from: number): DimTick[] =>
    xs.map((x) => ({ t: x * k, from }))
  const columnTicks = ticks([0, ...columns.map(({ x }) => x), niche.widthMm], top - 2)
  dimChain(sheet, { ...chain, ticks: columnTicks, offset: top + 4, slide: true })
  dimChain(sheet, { ...chain, ticks: ticks([0, niche.widthMm], top + 4), offset: top + 11 })
}

/** From the floor to the manifolds, and the whole height. */
function drawChainsBeside(
  { sheet, k, X, Y }: FrontContext,
  { niche, manifolds }: CabinetLayout,
  scale: number,
  dimsX: number,
): void {
  const { widthMm: W, heightMm: H } = niche
  const start = dimsX - X(W) + 4
  const chain = {
    origin: [X(W), Y(0)],
    dir: [0, -1],
    side: [1, 0],
    scale,
    h: CHAIN_H,
  } as const
  const ticks = (ys: readonly number[], from: number): DimTick[] =>
    ys.map((y) => ({ t: y * k, from }))
  const [manifold] = manifolds
  if (!manifold) {
    dimChain(sheet, { ...chain, ticks: ticks([0, H], start - 3), offset: start + 2 })
    return
  }
  dimChain(sheet, { ...chain, ticks: ticks([0, manifold.y, H], start - 3), offset: start + 2 })
  dimChain(sheet, { ...chain, ticks: ticks([0, H], start + 2), offset: start + 9 })
}
