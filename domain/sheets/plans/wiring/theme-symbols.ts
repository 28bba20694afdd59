// Where the symbols of a theme will stand in a block, for cables and junction boxes that are drawn before them.

import type { SheetBox } from '../../base/boxes.ts'
import { A3 } from '../../base/frames.ts'
import { Sheet } from '../../base/sheet.ts'
import { wallAt } from '../block.ts'
import { themeItemBoxes } from '../layers.ts'
import type { DrawContext, PlanTheme } from '../theme.ts'
import type { WallSymbol, WallSymbols } from './wall-symbols.ts'

export interface ThemeSymbols {
  boxes: readonly SheetBox[]
  /** Those at walls of their rooms. */
  symbols: WallSymbols
}

export function themeSymbols(
  { items }: Pick<PlanTheme, 'items'>,
  context: DrawContext,
): ThemeSymbols {
  const symbols = new Map<string, WallSymbol>()
  const recording: PlanTheme['items'] = (room, roomContext) =>
    items(room, roomContext).map((item) => ({
      ...item,
      draw: (sheet, map) => {
        const box = item.draw(sheet, map)
        const wall = wallAt(room, item.wallIndex)
        if (wall) symbols.set(item.id, { box, wall })
        return box
      },
    }))
  const scratch = new Sheet(A3.width, A3.height)
  return { boxes: themeItemBoxes({ items: recording }, context, scratch), symbols }
}
