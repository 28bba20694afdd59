// The water cabinet on the floor: each water comes down from its riser, passes its fittings and ends
// at its manifold or leaves through the floor. Millimetres; `floor-measures.ts` draws the whole.

import type { Water } from '../../../records/water-cabinet.ts'
import { clamp } from '../../../room/geometry.ts'
import { sum } from '../../../room/lists.ts'
import { fittedItem, type WaterCabinet } from '../../cabinet-contents/cabinet.ts'
import type {
  CabinetAccess,
  CabinetFrame,
  CabinetLayout,
  CabinetPipe,
  CabinetPort,
  LayoutPoint,
} from '../layout.ts'
import { type LayoutNeeds, type LayoutScheme, layoutNeeds } from '../layout-needs.ts'
import { type HungFitting, hangSlots, TOP_GAP } from './column-slots.ts'
import { floorHeater } from './floor-heater.ts'
import { type FloorColumn, type FloorMeasures, measureFloor } from './floor-measures.ts'
import { closeNiche, joinPieces, type LayoutPieces } from './layout-pieces.ts'
import { layManifold } from './manifold-parts.ts'

/**
 * Measures first, because every piece takes its place from the same `FloorMeasures`; then joins
 * the pieces, and closes the niche around them.
 */
export function floorLayout(cabinet: WaterCabinet, scheme: LayoutScheme): CabinetLayout {
  const needs = layoutNeeds(cabinet, scheme)
  const measures = measureFloor(cabinet, needs)
  // The order here is the order of `parts` in the result. Pieces that a cabinet doesn't need come
  // back as empty objects and add nothing.
  const pieces = joinPieces([
    ...measures.columns.map((column) => hangColumn(column, measures, needs)),
    feedPipes(measures, needs),
    manifold('cold', measures, needs),
    manifold('hot', measures, needs),
    floorHeater(measures, needs),
  ])
  // The width is known only from here on, since sensors can widen the niche. Their parts and the
  // controller's are appended after the joined ones, so the access below must use `closed`, not
  // `pieces`.
  const closed = closeNiche(cabinet, pieces, measures.height, measures.right)
  return {
    ...closed,
    waters: needs.waters,
    columns: measures.columns.map(({ water, x, side }) => ({ water, x, side })),
    frame: floorFrame(cabinet, measures),
    access: floorAccess(cabinet, measures, closed),
    pipeD: needs.pipeD,
    mount: 'floor',
    rowsVariant: null,
    rows: [],
    outside: [],
    fit: null,
    warnings: [],
  }
}

/** The pipe runs through the fittings; at a filter it goes round the outside into the filter's head. */
function hangColumn(
  { water, x, slots }: FloorColumn,
  { height, manifoldY }: FloorMeasures,
  { pipeD, manifolds }: LayoutNeeds,
): Partial<LayoutPieces> {
  const run = (points: readonly LayoutPoint[]): CabinetPipe => ({
    water,
    role: 'main',
    d: pipeD,
    points,
  })
  // Slots are hung from `TOP_GAP` under the niche's top, the same offset that `chainDepth`
  // includes, so the two must change together.
  const hung = hangSlots(slots, x, height - TOP_GAP)
  const pipes: CabinetPipe[] = []
  // The start of the run not yet drawn. Each filter closes one run and begins the next, so two
  // filters give three pipes, and a column without filters a single one.
  let from: LayoutPoint[] = [[x, height]]
  for (const fitting of hung) {
    const detour = filterDetour(fitting, x)
    if (!detour) continue
    pipes.push(run([...from, ...detour.into]))
    from = detour.outOf
  }
  // A manifold takes the pipe's end at its own line; otherwise the pipe goes down to the floor and
  // gets a second port there.
  const end = manifolds[water] ? manifoldY : 0
  pipes.push(run([...from, [x, end]]))

  const ports: CabinetPort[] = [{ water, x, y: height, dir: 'up', label: 'от стояка' }]
  if (!manifolds[water]) ports.unshift({ water, x, y: 0, dir: 'down', label: 'к магистрали' })
  return { parts: hung.map(({ part }) => part), pipes, ports }
}

/**
 * Null for a fitting that the pipe passes straight through. For a filter, `into` ends at the
 * head's outer edge and `outOf` starts at the inner one, so no pipe is drawn across the head.
 */
function filterDetour(
  { slot: { side, detour }, part, top }: HungFitting,
  x: number,
): { into: LayoutPoint[]; outOf: LayoutPoint[] } | null {
  if (!detour) return null

  // Signed by the side: for a head 104 wide on the left at 193 it is -52, so water enters at 141
  // and leaves at 245, towards the column.
  const half = side * (detour.headW / 2)
  const outer = x + detour.outerX
  return {
    into: [
      [x, top],
      [outer, top],
      [outer, part.y],
      [part.x + half, part.y],
    ],
    outOf: [
      [part.x - half, part.y],
      [x, part.y],
    ],
  }
}

/** To the flat's own heater and back from it. */
function feedPipes(
  { x, height, manifoldY, bypassY }: FloorMeasures,
  { hotFeed, pipeD }: LayoutNeeds,
): Partial<LayoutPieces> {
  // A backup heater sets `bypassY` as well, so `hotFeed` has to be tested on its own.
  if (!hotFeed || bypassY === null) return {}

  // With a feed `pipeSpacing` keeps the pipes at least 200 apart, so this riser stays at least 110
  // to the right of the cold pipe.
  const toHeater = x.hot - 90
  return {
    pipes: [
      {
        water: 'hot',
        role: 'feed',
        d: pipeD,
        points: [
          [x.hot, height],
          [x.hot, manifoldY],
        ],
      },
      {
        water: 'cold',
        role: 'feed',
        d: pipeD,
        points: [
          [x.cold, bypassY],
          [toHeater, bypassY],
          [toHeater, height],
        ],
      },
    ],
    ports: [
      { water: 'hot', x: x.hot, y: height, dir: 'up', label: hotFeed.from },
      { water: 'cold', x: toHeater, y: height, dir: 'up', label: hotFeed.to },
    ],
  }
}

/**
 * Starts at the water's pipe. A hot manifold fed by the flat's own heater has no column above it,
 * but `x.hot` is still set for it.
 */
function manifold(
  water: Water,
  { x, manifoldY }: FloorMeasures,
  { manifolds }: LayoutNeeds,
): Partial<LayoutPieces> {
  const need = manifolds[water]
  if (!need) return {}

  const { manifold, parts } = layManifold(water, need, x[water], manifoldY)
  return { manifolds: [manifold], parts }
}

function floorFrame(
  cabinet: WaterCabinet,
  { columns, height, chainDepth, manifoldY, bypassY }: FloorMeasures,
): CabinetFrame | null {
  const item = fittedItem(cabinet, 'node_frame')
  if (!item) return null

  // Any other variant, null included, is treated as clamps.
  if (item.variant !== 'profile' && item.variant !== 'panel') {
    // The bypass line is the higher of the two where both exist, so a lower clamp has to clear it
    // by more than 40.
    const lowest = (bypassY ?? manifoldY) + 40
    const clamps = columns.flatMap(({ x, extent }): LayoutPoint[] => {
      // 18 under the last fitting. A column whose chain ends too near the level pipes keeps only
      // its upper clamp.
      const below = height - TOP_GAP - extent.len - 18
      return [[x, height - 40], ...(below > lowest ? [[x, below] as const] : [])]
    })
    return { variant: 'clamps', rails: [], clamps }
  }

  // From the top down: one near the top, one halfway along a chain deeper than 900, one 20 under
  // the chain's end but at least 80 above the manifolds.
  const rails = [
    height - 50,
    ...(chainDepth > 900 ? [height - (TOP_GAP + chainDepth) / 2] : []),
    Math.max(manifoldY + 80, height - chainDepth - 20),
  ]
  return { variant: item.variant, rails, clamps: [] }
}

/** The opening in front of the meters. */
function floorAccess(
  cabinet: WaterCabinet,
  { x }: FloorMeasures,
  { niche, parts }: Pick<CabinetLayout, 'niche' | 'parts'>,
): CabinetAccess | null {
  const item = fittedItem(cabinet, 'access')
  if (!item) return null

  const { widthMm, heightMm } = niche
  const variant = item.variant ?? 'hatch'
  if (variant === 'door') {
    const box = { x0: 0, y0: 0, x1: widthMm, y1: heightMm }
    return { variant, box, label: 'Дверь на всю высоту шкафа' }
  }

  const meters = parts.filter(({ kind }) => kind === 'water_meter').map(({ y }) => y)
  // The mean height of all meters, or the niche's middle without any.
  const middleY = meters.length > 0 ? sum(meters) / meters.length : heightMm / 2
  const [width, height] = hatchFor(variant, widthMm, heightMm)
  // The box is cut to the niche, while the label keeps the size from `hatchFor`.
  const [w, h] = [Math.min(width, widthMm), Math.min(height, heightMm)]
  // Centred between the pipes, then pushed inside: pipes at 171 and 307 with a 300 hatch give 239
  // - 150 = 89. The cut above keeps the upper limit from going below 0.
  const x0 = clamp((x.cold + x.hot) / 2 - w / 2, 0, widthMm - w)
  const y0 = clamp(middleY - h / 2, 0, heightMm - h)
  const size = `${width}×${height}`
  return {
    variant,
    box: { x0, y0, x1: x0 + w, y1: y0 + h },
    label: variant === 'hidden_hatch' ? `Невидимый люк ${size} под плитку` : `Люк ${size}`,
  }
}

/**
 * A hidden hatch follows the niche: 200 less than its height, within 600 and 1200, but never
 * larger than the niche. A height of 900 gives 700; a height of 500 gives 500, not 600.
 */
function hatchFor(variant: string, widthMm: number, heightMm: number): readonly [number, number] {
  if (variant === 'hidden_hatch') {
    const tall = Math.max(600, Math.min(1200, heightMm - 200))
    return [Math.min(widthMm, 600), Math.min(heightMm, tall)]
  }
  return variant === 'hatch_large' ? [400, 600] : [300, 300]
}
