// What makes the same plan into the sheet of one trade. The drawing of a block asks its theme for wall
// items, marks and chains, and lets it draw freely at three moments; each gets the same context.
// Items and texts are sized in sheet millimetres, positions along walls in plan millimetres.

import { type Vec2, type WallLine, wallPoint } from '../../room/geometry.ts'
import type { SheetBox, SheetPoint } from '../base/boxes.ts'
import type { DimChainOptions } from '../base/dimensions.ts'
import type { Sheet } from '../base/sheet.ts'
import type { WallMap } from '../base/wall-pen.ts'
import { type BlockRoom, fromFlat, type PlanBlock } from './block.ts'

/** One thing on a wall, drawn in front of it. */
export interface ThemeItem {
  /** Names the item's group in the SVG. */
  id: string
  wallIndex: number
  /** Its middle, from the wall's start. */
  u: number
  /** Its height: the lower of two items in one place stands nearer to the wall. */
  z: number
  /** Its extent along the wall on the sheet. */
  width: number
  /** Its extent into the room on the sheet; `SYMBOL_DEPTH` by default. */
  depth?: number
  /** Draws the item with (along the wall from its middle, into the room); returns how far it reaches. */
  draw: (sheet: Sheet, map: WallMap) => SheetBox
  /** Its callout. */
  lines: readonly string[]
  /** Its callout beside neighbours with callouts, when it has no lines of its own. */
  stackLine?: string
  /** Where a binding chain measures it; null for nowhere. */
  bindU: number | null
  /** The legend row that explains it. */
  legend?: string
  /** The item was drawn already: it only has a callout and a binding. */
  noLayer?: boolean
  /** Drawn to scale: it stays in its place where others would be kept from reaching past their wall. */
  toScale?: boolean
  /** Lies along the wall under the other items, which don't keep off it. */
  under?: boolean
  /** Stands over its neighbours, not between them and the wall. */
  over?: boolean
}

/** A small sign with a text under a room's number. */
export interface RoomMark {
  /** Names the sign's group in the SVG. */
  id: string
  text: string
  draw: (sheet: Sheet, x: number, y: number) => void
  legend?: string
}

/** From one sheet point to another. */
export type LeaderLine = readonly [from: SheetPoint, to: SheetPoint]

/** One block while it is drawn. */
export interface DrawContext {
  /** Plan millimetres in one of the sheet. */
  readonly scale: number
  readonly block: PlanBlock
  /** The keys of what was drawn, by which the sheet knows its legend rows and notes. */
  readonly used: Set<string>
  /** From the block's frame to the sheet. */
  readonly S: (point: Vec2) => SheetPoint
  /** From the flat's plan, on which cables are routed, to the block's frame. */
  readonly fromFlat: (point: Vec2) => Vec2
  /** What leaders of callouts keep off, besides the wall items. */
  readonly obstacles: SheetBox[]
  /** The places of drawn cables, which no callout should hide. */
  readonly cables: SheetBox[]
  /** What was placed already. */
  readonly callouts: { readonly boxes: SheetBox[]; readonly leaders: LeaderLine[] }
  /** The place of every wall. */
  readonly wallBoxes: SheetBox[]
}

export interface PlanTheme {
  /** Must answer the same each time: some themes look at their own items before they are drawn. */
  items: (room: BlockRoom, context: DrawContext) => readonly ThemeItem[]
  /** Ties the items of each wall to its corners with a dimension chain. */
  bindings?: boolean
  chains?: (room: BlockRoom, context: DrawContext) => readonly DimChainOptions[]
  /** Draws once, over walls and fixtures. */
  overlay?: (sheet: Sheet, context: DrawContext) => void
  /** Draws inside each room, after the overlay. */
  background?: (sheet: Sheet, room: BlockRoom, context: DrawContext) => void
  marks?: (room: BlockRoom, context: DrawContext) => readonly RoomMark[]
  /** Draws once, after everything else. */
  late?: (sheet: Sheet, context: DrawContext) => void
  /** Puts numbers, marks and callouts on white. */
  mask?: boolean
  /** Items with equal callouts share one only when they follow each other. */
  mergeAdjacentOnly?: boolean
  /** Tries callouts inside the room before outside, if need be one by one. */
  calloutsInside?: boolean
}

/** How a block lies on the sheet. */
export interface BlockPlacement {
  scale: number
  /** The sheet point of the least corner of its bounds. */
  x: number
  y: number
  /** Shared by all blocks of a sheet; an own set by default. */
  used?: Set<string>
  /** Draws walls with their numbers, and no items. */
  key?: boolean
}

export function drawContext(block: PlanBlock, { scale, x, y, used }: BlockPlacement): DrawContext {
  const { minX, minY } = block.bounds
  return {
    scale,
    block,
    used: used ?? new Set(),
    S: (point) => [x + (point.x - minX) / scale, y + (point.y - minY) / scale],
    fromFlat: (point) => fromFlat(block, point),
    obstacles: [],
    cables: [],
    callouts: { boxes: [], leaders: [] },
    wallBoxes: [],
  }
}

/** From (along the wall from its start, into the room) in plan millimetres to the sheet. */
export function wallMap({ S }: Pick<DrawContext, 'S'>, wall: WallLine): WallMap {
  return (along, into) => S(wallPoint(wall, along, into))
}
