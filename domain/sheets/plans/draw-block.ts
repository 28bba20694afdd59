// Draws one block with what its theme adds. Each step takes the places of what it drew, and later ones
// look for room among them: the order of the steps is the picture.

import type { Polygon } from '../../room/geometry.ts'
import type { SheetBox } from '../base/boxes.ts'
import type { DimChainOptions } from '../base/dimensions.ts'
import type { Sheet } from '../base/sheet.ts'
import type { PlanBlock } from './block.ts'
import { drawCallouts } from './callouts/item-callouts.ts'
import { bindingChains } from './chains/binding-chains.ts'
import { chainFootprint, drawChains } from './chains/chain-places.ts'
import type { SideName } from './chains/sides.ts'
import { flatSizeChains, roomSizeChains } from './chains/size-chains.ts'
import { drawRoomItems, type WallRun } from './layers.ts'
import { drawRoomMarks, drawRoomNumber } from './room-numbers.ts'
import { type BlockPlacement, type DrawContext, drawContext, type PlanTheme } from './theme.ts'
import type { Facing } from './walls/facings.ts'
import { drawWallFixtures } from './walls/wall-fixtures.ts'
import { drawWallMarkers } from './walls/wall-markers.ts'
import { drawWalls } from './walls/walls.ts'

/** Returns the place of the walls. */
export function drawBlock(
  sheet: Sheet,
  block: PlanBlock,
  theme: PlanTheme | null,
  placement: BlockPlacement,
): SheetBox {
  const context = drawContext(block, placement)
  const outlines = block.rooms.map(({ placed }) =>
    placed.outline.map((corner) => {
      const [x, y] = context.S(corner)
      return { x, y }
    }),
  )
  const { facings, box } = drawWalls(sheet, context)
  drawWallFixtures(sheet, context)
  theme?.overlay?.(sheet, context)
  for (const room of block.rooms) theme?.background?.(sheet, room, context)
  if (!theme || placement.key) {
    drawNumbers(sheet, context, outlines, [], theme?.mask ?? false)
    if (placement.key) drawWallMarkers(sheet, context)
    return box
  }

  const itemBoxes: SheetBox[] = []
  const runs = block.rooms.flatMap((room) =>
    drawRoomItems(sheet, context, room, theme.items(room, context), itemBoxes),
  )
  const chains = chainsOf(theme, context, runs, facings)
  const mask = theme.mask ?? false
  const keepOff = chains.flatMap(chainFootprint)
  const numbers = drawNumbers(sheet, context, outlines, keepOff, mask)
  block.rooms.forEach((room, i) => {
    const marks = theme.marks?.(room, context) ?? []
    drawRoomMarks(sheet, marks, numbers[i]!, outlines[i]!, { mask, keepOff, used: context.used })
  })
  drawChains(sheet, chains, [...context.wallBoxes, ...context.obstacles, ...itemBoxes, ...numbers])
  for (const run of runs) drawCallouts(sheet, run, theme, context, outlines, itemBoxes)
  theme.late?.(sheet, context)
  return box
}

function drawNumbers(
  sheet: Sheet,
  context: DrawContext,
  outlines: readonly Polygon[],
  keepOff: readonly SheetBox[],
  mask: boolean,
): SheetBox[] {
  return context.block.rooms.map((room, i) =>
    drawRoomNumber(sheet, room, context, outlines[i]!, { mask, keepOff }),
  )
}

function chainsOf(
  theme: PlanTheme,
  context: DrawContext,
  runs: readonly WallRun[],
  facings: readonly Facing[],
): DimChainOptions[] {
  const { block } = context
  const own = block.rooms.flatMap((room) => theme.chains?.(room, context) ?? [])
  const { chains: bindings, sides } = theme.bindings
    ? bindingChains(runs, context, facings, own)
    : { chains: [], sides: new Set<SideName>() }
  const sizes = block.apartment
    ? flatSizeChains(context, sides)
    : block.rooms.flatMap((room) => roomSizeChains(room, context, sides))
  return [...bindings, ...own, ...sizes]
}
