// Dimension chains that tie the items of each wall to its corners. A wall to the street has its chain
// outside, a wall between rooms inside, beyond the symbols, where it crosses no other wall's symbols.

import { planToWall } from '../../../room/geometry.ts'
import { leastBy } from '../../../room/lists.ts'
import type { PlacedWall } from '../../../room/placement.ts'
import { boundsOf, boxesOverlap, type SheetBox } from '../../base/boxes.ts'
import { type DimChainOptions, SAME_TICK } from '../../base/dimensions.ts'
import { isLengthKnown, NOT_MEASURED } from '../../base/known-lengths.ts'
import { mmText } from '../../base/text.ts'
import { type BlockRoom, PLAN_WALL_MM } from '../block.ts'
import type { WallRun } from '../layers.ts'
import { type DrawContext, wallMap } from '../theme.ts'
import type { Facing } from '../walls/facings.ts'
import { chainLine } from './chain-places.ts'
import { type SideName, sideOf } from './sides.ts'

/** From the wall's outer face, or from the symbols, to the dimension line. */
const OUTSIDE_OFFSET = 4.5
const INSIDE_OFFSET = 4.4
const NEAREST_OFFSET = 1.5
const INSIDE_H = 2.2
/** The chain of a wall that lies no further in would stand in the way of the size chain on its side. */
const CLOSE_TO_SIDE = 3

export interface BindingChains {
  chains: readonly DimChainOptions[]
  /** The sides of the block outside which there is a chain. */
  sides: ReadonlySet<SideName>
}

/** `roomChains` are others inside the rooms from which these keep off. */
export function bindingChains(
  runs: readonly WallRun[],
  context: DrawContext,
  facings: readonly Facing[],
  roomChains: readonly DimChainOptions[] = [],
): BindingChains {
  const sides = new Set<SideName>()
  const inside = roomChains.map(chainLine)
  const chains = runs.flatMap((run): DimChainOptions[] => {
    const { room, wall, items } = run
    const bound = items.flatMap(({ item }) => (item.bindU === null ? [] : Math.round(item.bindU)))
    if (bound.length === 0) return []

    const spans = spansOf(run, bound, context.scale)
    const facesRoom = facings.some(
      ({ roomId, wallIndex }) => roomId === room.id && wallIndex === wall.index,
    )
    if (!facesRoom) {
      const side = sideOfBlock(wall, context)
      if (side) sides.add(side)
      return [outsideChain(wall, spans, context)]
    }

    const others = runs.filter((other) => other.room === room && other !== run)
    const symbols = [
      ...others.flatMap((other) => other.items.map(({ box }) => box)),
      ...context.obstacles,
    ]
    const offset = insideOffset(context, run, symbols, inside)
    inside.push(lineAt(context, wall, offset))
    return [insideChain(run, spans, offset, context)]
  })
  return { chains, sides }
}

/** What a chain measures along its wall. */
interface Spans {
  /** Plan millimetres from the wall's start, from corner to corner. */
  positions: readonly number[]
  /** None for spans that are as long as they are drawn. */
  labels: readonly (string | null)[]
}

/** The plan fits walls together; the last span is what the measured wall leaves, so that sizes add up. */
function spansOf({ room, wall }: WallRun, bound: readonly number[], scale: number): Spans {
  const positions = [0]
  for (const u of bound.toSorted((a, b) => a - b)) {
    if (u - positions.at(-1)! >= SAME_TICK * scale) positions.push(u)
  }
  const last = positions.at(-1)!
  const solved = room.solved.walls[wall.index]
  const rest = (solved?.length ?? wall.length) - last
  const restText = solved && !isLengthKnown(solved) ? NOT_MEASURED : mmText(rest)
  const labels = [...positions.slice(1).map(() => null), rest > 0 ? restText : null]
  return { positions: [...positions, wall.length], labels }
}

function sideOfBlock(wall: PlacedWall, { block, scale }: DrawContext): SideName | null {
  return sideOf(wall, block.bounds, CLOSE_TO_SIDE * scale)
}

function outsideChain(
  { start, dir, normal }: PlacedWall,
  { positions, labels }: Spans,
  { S, scale }: DrawContext,
): DimChainOptions {
  const from = PLAN_WALL_MM / scale
  return {
    origin: S(start),
    dir: [dir.x, dir.y],
    side: [0 - normal.x, 0 - normal.y],
    ticks: positions.map((u) => ({ t: u / scale, from })),
    labels,
    offset: from + OUTSIDE_OFFSET,
    scale,
  }
}

function insideChain(
  { room, wall: { start, dir, normal }, depth }: WallRun,
  { positions, labels }: Spans,
  offset: number,
  { S, scale }: DrawContext,
): DimChainOptions {
  return {
    origin: S(start),
    dir: [dir.x, dir.y],
    side: [normal.x, normal.y],
    ticks: positions.map((u) => ({ t: u / scale, from: depth + 0.6 })),
    labels,
    offset,
    scale,
    h: INSIDE_H,
    // A length in another room would be read as that room's.
    field: boundsOf(room.placed.outline.map(S)),
  }
}

/** How far from its usual place a chain may stand, the nearest first. */
const MOVES = [0, 0.5, -0.5, 1, -1, 1.5, -1.5, 2, -2, 2.5, -2.5, 3, 3.5, 4, 4.5, 5, 5.5, 6, 7, 8]
/** What the labels between two chains need. */
const LABEL_ROOM = INSIDE_H + 1.9
/** Of a symbol that the line runs through, in millimetres that labels lack. */
const CROSSED_SYMBOL = 3
/** Of a line that lies in the opposite wall, likewise. */
const IN_WALL = 10

/** Near its own symbols, through no other wall's, and with room for labels beside other chains. */
function insideOffset(
  context: DrawContext,
  { room, wall, depth }: WallRun,
  symbols: readonly SheetBox[],
  lines: readonly SheetBox[],
): number {
  // In a narrow room the chains of opposite walls share the room between them.
  const width = widthBefore(room, wall) / context.scale
  const half = (width - LABEL_ROOM) / 2
  const usual = Math.max(depth + NEAREST_OFFSET, Math.min(depth + INSIDE_OFFSET, half))
  const trouble = (move: number): number => {
    const line = lineAt(context, wall, usual + move)
    const crossed = symbols.filter((symbol) => boxesOverlap(symbol, line, 0.3)).length
    const lacking = lines.map((other) => LABEL_ROOM - distanceBeside(line, other))
    const isTooNear = usual + move < depth + NEAREST_OFFSET
    const inWall = usual + move > width - 0.8 ? IN_WALL : 0
    return CROSSED_SYMBOL * (crossed + Number(isTooNear)) + inWall + Math.max(0, ...lacking)
  }
  return usual + (leastBy(MOVES, trouble, 0.01) ?? 0)
}

/** Plan millimetres from a wall to the next one that it faces across the room. */
function widthBefore({ placed }: BlockRoom, wall: PlacedWall): number {
  const widths = placed.walls.flatMap(({ start, end }) => {
    const [a, b] = [planToWall(wall, start), planToWall(wall, end)]
    const isBefore = Math.min(a.u, b.u) < wall.length && Math.max(a.u, b.u) > 0
    const isParallel = Math.abs(a.v - b.v) < 1
    return isBefore && isParallel && a.v > 1 ? [a.v] : []
  })
  return Math.min(...widths)
}

/** Infinite for lines that don't run beside each other. */
function distanceBeside(a: SheetBox, b: SheetBox): number {
  const isLevel = ({ x0, y0, x1, y1 }: SheetBox) => x1 - x0 > y1 - y0
  if (isLevel(a) !== isLevel(b)) return Infinity
  if (isLevel(a)) return a.x0 < b.x1 && b.x0 < a.x1 ? Math.abs(a.y0 - b.y0) : Infinity
  return a.y0 < b.y1 && b.y0 < a.y1 ? Math.abs(a.x0 - b.x0) : Infinity
}

function lineAt(context: DrawContext, wall: PlacedWall, offset: number): SheetBox {
  const map = wallMap(context, wall)
  const into = offset * context.scale
  return boundsOf([map(0, into), map(wall.length, into)])
}
