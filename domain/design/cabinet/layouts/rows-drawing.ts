// One row of a cabinet over an installation: water comes in from the left or down from its riser, passes
// the fittings, and ends at its manifold or leaves through the floor. Millimetres.

import { CABINET_DIMENSIONS } from '../dimensions.ts'
import type { CabinetPart, CabinetPipe, CabinetRow, LayoutPoint } from '../layout.ts'
import type { LayoutNeeds } from '../layout-needs.ts'
import { COLUMN_SIDES, hangSlots, TOP_GAP } from './column-slots.ts'
import { joinPieces, type LayoutPieces } from './layout-pieces.ts'
import { layManifold } from './manifold-parts.ts'
import { ceilMm } from './niche.ts'
import { LOOP_ARM, LOOP_EDGE, type RowSlot } from './row-slots.ts'
import { type Row, type RowsMeasures, teeAfter } from './rows-measures.ts'

export interface DrawnRow {
  row: CabinetRow
  pieces: LayoutPieces
  /** How far everything up to this row reaches to the right. */
  right: number
}

type Pieces = Partial<LayoutPieces>

const GAP = CABINET_DIMENSIONS.gap
/** Past the tee of a branch. */
const AFTER_TEE = 30
/** From the end of the lower row to where the upper one goes down. */
const AFTER_LOWER_ROW = 60

/** `below` is the row under this one, drawn already. */
export function drawRow(
  row: Row,
  measures: RowsMeasures,
  needs: LayoutNeeds,
  below: DrawnRow | undefined,
): DrawnRow {
  const { water, feedOnly, drop, slots, end, y } = row
  const { height } = measures
  const run = (points: readonly LayoutPoint[]): CabinetPipe => {
    return { water, role: feedOnly ? 'feed' : 'main', d: needs.pipeD, points }
  }
  const from: LayoutPoint[] = drop
    ? [
        [drop.x, height],
        [drop.x, y],
      ]
    : [[0, y]]
  const way = passFittings(row, from)
  const tee = branchOff(row, measures, needs, below !== undefined)

  const right = below?.right ?? Math.max(0, ...measures.rows.map((one) => one.drop?.right ?? 0))
  const free = ceilMm((tee ? tee.x + AFTER_TEE : end) + GAP)
  const need = needs.manifolds[water]
  const lowerManifold = below?.pieces.manifolds[0]
  const inFront = need !== undefined && lowerManifold !== undefined
  const start = Math.max(free, inFront ? lowerManifold.x0 : below ? right + AFTER_LOWER_ROW : 0)
  const exit = start + GAP
  const manifold = need && layManifold(water, need, start, y, inFront)
  const last: Pieces = manifold
    ? {
        pipes: [run([...way.open, [start, y]])],
        parts: manifold.parts,
        manifolds: [manifold.manifold],
      }
    : {
        pipes: [run([...way.open, [exit, y], [exit, 0]])],
        ports: [{ water, x: exit, y: 0, dir: 'down', label: 'к магистрали' }],
      }
  return {
    row: {
      water,
      y,
      x0: drop?.x ?? 0,
      x1: manifold ? start : exit,
      feedOnly,
      ...(drop && { drop: { x: drop.x, y0: y, y1: height, side: COLUMN_SIDES[water] } }),
    },
    pieces: joinPieces([
      enter(row, measures, needs),
      { parts: way.parts, pipes: way.closed.map(run) },
      tee?.pieces ?? {},
      last,
      slots.length > 0 && end + 40 < start ? { clamps: [[end + GAP, y]] } : {},
    ]),
    right: Math.max(right, need ? start + need.reach : start + 50),
  }
}

/** The port that brings the water, and what hangs on the pipe coming down from it. */
function enter(
  { water, feedOnly, drop, slots, y }: Row,
  { height }: RowsMeasures,
  { hotFeed }: LayoutNeeds,
): Pieces {
  const label = feedOnly && hotFeed ? hotFeed.from : 'от стояка'
  if (!drop) {
    return {
      ports: [{ water, x: 0, y, dir: 'left', label }],
      clamps: slots.length > 0 ? [[20, y]] : [],
    }
  }
  return {
    ports: [{ water, x: drop.x, y: height, dir: 'up', label }],
    parts: hangSlots(drop.slots, drop.x, height - TOP_GAP).map(({ part }) => part),
    clamps: [[drop.x, height - 40]],
  }
}

/**
 * The fittings on the row, and the pipe through them: `closed` are the runs that end at a filter,
 * `open` is the one that goes on behind the last fitting.
 */
function passFittings(
  { slots, x0, y }: Row,
  from: readonly LayoutPoint[],
): { parts: CabinetPart[]; closed: LayoutPoint[][]; open: readonly LayoutPoint[] } {
  const parts: CabinetPart[] = []
  const closed: LayoutPoint[][] = []
  let open = from
  let x = x0
  for (const slot of slots) {
    const loop = filterLoop(slot, x, y)
    parts.push(loop?.part ?? fittingOnRow(slot, x, y))
    if (loop) {
      closed.push([...open, ...loop.into])
      open = loop.outOf
    }
    x += slot.len + GAP
  }
  return { parts, closed, open }
}

function fittingOnRow(
  { part, side, len, boxW = len, up, down }: RowSlot,
  x: number,
  y: number,
): CabinetPart {
  const middle = x + len / 2
  const box = { x0: middle - boxW / 2, y0: y - down, x1: middle + boxW / 2, y1: y + up }
  return { ...part, x: middle, y, axis: 'h', side, box }
}

/** Up to the filter's head, through it and down again; the bowl hangs above the row's pipe. */
function filterLoop(
  { part, side, loop, up, down }: RowSlot,
  x: number,
  y: number,
): { part: CabinetPart; into: LayoutPoint[]; outOf: LayoutPoint[] } | null {
  if (!loop) return null

  const rising = x + LOOP_EDGE
  const headLeft = rising + LOOP_ARM
  const headRight = headLeft + loop.headW
  const falling = headRight + LOOP_ARM
  const headY = y + loop.rise
  const box = { x0: rising - LOOP_EDGE, y0: y - down, x1: falling + LOOP_EDGE, y1: y + up }
  return {
    part: { ...part, x: (headLeft + headRight) / 2, y: headY, axis: 'h', side, box },
    into: [
      [rising, y],
      [rising, headY],
      [headLeft, headY],
    ],
    outOf: [
      [headRight, headY],
      [falling, headY],
      [falling, y],
    ],
  }
}

/** The tee for a heater; its pipe leaves the cabinet here unless the heater hangs above the rows. */
function branchOff(
  row: Row,
  { rows, heater, height }: RowsMeasures,
  needs: LayoutNeeds,
  isUpper: boolean,
): { x: number; pieces: Pieces } | null {
  const { water, y } = row
  const label = branchLabel(row, needs)
  if (!label) return null

  const afterFittings = teeAfter(row)
  if (heater) {
    const underOutlet = heater.x + heater.size.port
    return { x: water === 'hot' ? underOutlet : afterFittings, pieces: {} }
  }

  const x = afterFittings
  const down = !isUpper && rows.length > 1
  const end = down ? 0 : height
  return {
    x,
    pieces: {
      pipes: [
        {
          water,
          role: 'bypass',
          d: needs.pipeD,
          points: [
            [x, y],
            [x, end],
          ],
        },
      ],
      ports: [{ water, x, y: end, dir: down ? 'down' : 'up', label }],
    },
  }
}

function branchLabel({ water }: Row, { heater, hotFeed }: LayoutNeeds): string | null {
  if (water === 'cold' && hotFeed) return hotFeed.to
  if (!heater) return null
  return water === 'cold' ? 'к резервному бойлеру' : 'от резервного бойлера'
}
