// Where everything stands in a cabinet on the floor. From the top down: the waters' columns, the backup
// heater between them, the line of its bypass, the manifolds. Millimetres.
//
//        cold      hot
//     ┌───┬─────────┬───┐
//     │ ──┤         ├── │    chain of fittings
//     │ ──┤┌───────┐├── │
//     │   ││heater ││   │
//     │   │└─┬───┬─┘│   │
//     │   ├──┘   └──┤   │    bypass line
//     │   ╞═════╡   ╞═══│    manifolds
//     └───┴┴┴┴┴┴┴───┴┴┴┴┘

import type { Water } from '../../../records/water-cabinet.ts'
import type { WaterCabinet } from '../../cabinet-contents/cabinet.ts'
import { CABINET_DIMENSIONS } from '../dimensions.ts'
import type { Side } from '../layout.ts'
import type { LayoutNeeds } from '../layout-needs.ts'
import {
  COLUMN_SIDES,
  type ColumnExtent,
  type ColumnSlot,
  columnExtent,
  columnSlots,
  TOP_GAP,
} from './column-slots.ts'
import { round50 } from './niche.ts'

export interface FloorColumn {
  water: Water
  side: Side
  x: number
  slots: readonly ColumnSlot[]
  extent: ColumnExtent
}

export interface FloorMeasures {
  columns: readonly FloorColumn[]
  /** The pipe of each water; both are the same where there is only one. */
  x: Record<Water, number>
  /** How far each water's fittings reach towards the other water. */
  inward: Record<Water, number>
  height: number
  /** From the niche's top to the end of the longest column. */
  chainDepth: number
  /** 0 without manifolds. */
  manifoldY: number
  /** Of the line that joins a heater; null without one. */
  bypassY: number | null
  heaterBottom: number
  /** How far everything reaches to the right. */
  right: number
}

const SIDE_GAP = 60
const EMPTY_COLUMN = columnExtent([])

const { gap, ball_valve, check_valve } = CABINET_DIMENSIONS
/** What the valve and the check valve on the way to the heater take, with the gaps around them. */
const BYPASS_FITTINGS = 2 * gap + ball_valve.standard.len + check_valve.len

export function measureFloor(cabinet: WaterCabinet, needs: LayoutNeeds): FloorMeasures {
  const { waters, manifolds, hotFeed } = needs
  const heater = needs.heater && CABINET_DIMENSIONS.backup_heater[needs.heater.kind]
  const loose = waters.map((water) => {
    const side = COLUMN_SIDES[water]
    const bypassSwitch = water === 'hot' && heater !== null
    const slots = columnSlots(cabinet, water, side, !manifolds[water], bypassSwitch)
    return { water, side, slots, extent: columnExtent(slots) }
  })
  const extentOf = (water: Water) =>
    loose.find((column) => column.water === water)?.extent ?? EMPTY_COLUMN
  const [cold, hot] = [extentOf('cold'), extentOf('hot')]

  const twoPipes = waters.includes('hot') || hotFeed !== null
  const coldX = SIDE_GAP + cold.out
  const x = { cold: coldX, hot: coldX + (twoPipes ? pipeSpacing(needs, cold, hot) : 0) }
  const right = twoPipes
    ? Math.max(x.hot + hot.out, x.hot + (manifolds.hot?.reach ?? 0))
    : Math.max(x.cold + cold.inn, x.cold + (manifolds.cold?.reach ?? 0))

  const hasManifold = Boolean(manifolds.cold || manifolds.hot)
  const manifoldY = hasManifold ? 230 : 0
  const bypassY = heater || hotFeed ? (hasManifold ? manifoldY + 100 : 200) : null
  const heaterBottom = (bypassY ?? 0) + 140
  const lowZone = bypassY === null ? manifoldY + 130 : bypassY + 50
  const chainDepth = TOP_GAP + Math.max(...loose.map(({ extent }) => extent.len))
  const height = Math.max(chainDepth + 40 + lowZone, heater ? heaterBottom + heater.h + 90 : 0)
  return {
    columns: loose.map((column) => ({ ...column, x: x[column.water] })),
    x,
    inward: { cold: cold.inn, hot: hot.inn },
    height: round50(height),
    chainDepth,
    manifoldY,
    bypassY,
    heaterBottom,
    right,
  }
}

/** From the cold pipe to the hot one. */
function pipeSpacing(needs: LayoutNeeds, cold: ColumnExtent, hot: ColumnExtent): number {
  const heater = needs.heater && CABINET_DIMENSIONS.backup_heater[needs.heater.kind]
  const coldManifold = needs.manifolds.cold
  return Math.max(
    cold.inn + hot.inn + 70,
    heater ? cold.inn + hot.inn + heater.w + 100 : 0,
    heater ? 2 * (BYPASS_FITTINGS + 40 + heater.port) : 0,
    needs.hotFeed ? 200 : 0,
    coldManifold ? coldManifold.reach + 60 : 0,
  )
}
