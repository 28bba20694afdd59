// One room alone, with its sockets or as a key plan with the numbers of its walls. `roomPlanExtent` tells
// how much of the sheet it takes.

import type { Room } from '../../records/room.ts'
import type { ResolvedElement } from '../../room/elements.ts'
import type { SolvedRoom } from '../../room/solver.ts'
import type { SheetBox } from '../base/boxes.ts'
import type { PlanSymbolKind } from '../base/point-symbols.ts'
import type { Sheet } from '../base/sheet.ts'
import { blockOf, placedInPlace } from './block.ts'
import { drawBlock } from './draw-block.ts'
import { SOCKET_KINDS } from './legend.ts'
import { socketTheme } from './sockets.ts'
import type { BlockPlacement } from './theme.ts'

export interface RoomPlanOptions extends BlockPlacement {
  /** Shown in the room. */
  number: number
  /** A bathroom or a toilet. */
  wet: boolean
  /** Which points are shown; all sockets by default. */
  kinds?: ReadonlySet<PlanSymbolKind>
  /** The height that callouts leave out. */
  defaultSocketZ?: number
}

/** Returns the place of the walls. */
export function drawRoomPlan(
  sheet: Sheet,
  room: Room,
  solved: SolvedRoom,
  elements: readonly ResolvedElement[],
  { number, wet, kinds = new Set(SOCKET_KINDS), defaultSocketZ, ...placement }: RoomPlanOptions,
): SheetBox {
  const placed = placedInPlace(room, solved)
  const block = blockOf([{ id: room.id, room, number, wet, solved, elements, placed }], false)
  const heights = defaultSocketZ === undefined ? {} : { defaultSocketZ }
  const theme = placement.key ? null : socketTheme({ kinds, ...heights })
  return drawBlock(sheet, block, theme, placement)
}
