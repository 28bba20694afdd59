// Where everything stands in a cabinet over a toilet's installation. Cold water runs along the bottom,
// hot water above it, a backup heater above both. Millimetres.
//
//   straight                        riser_drop
//   ┌─────────────────────┐         ┌──┬──┬────────────┐
//   ├─▷◁─◌─▷─◫─┐          │         │ ─┤ ─┤            │    the first fittings hang on the pipes
//   ├─▷◁─◌─▷─◫─│┐         │         │ ─┤  └─◫───┐      │    from the risers
//   └──────────┴┴─────────┘         └──└─◫───┬──┴──────┘

import type { Water } from '../../../records/water-cabinet.ts'
import { sum } from '../../../room/lists.ts'
import type { WaterCabinet } from '../../cabinet-contents/cabinet.ts'
import { CABINET_DIMENSIONS } from '../dimensions.ts'
import { type ChainEntry, columnSequence, columnToken, DROP_TOKENS } from '../fitting-chain.ts'
import type { RowsVariant } from '../layout.ts'
import type { LayoutNeeds } from '../layout-needs.ts'
import {
  COLUMN_SIDES,
  type ColumnSlot,
  columnExtent,
  columnSlots,
  hangSlots,
  TOP_GAP,
} from './column-slots.ts'
import { MANIFOLD_VALVES } from './manifold-parts.ts'
import { ceilMm, round50 } from './niche.ts'
import { type RowSlot, rowSlots } from './row-slots.ts'
import { type HeaterAbove, heaterRise, rowsHeaterSize } from './rows-heater.ts'

/** The pipe from the riser above, with the first fittings. */
export interface Drop {
  x: number
  slots: readonly ColumnSlot[]
  len: number
  /** The right edge of its fittings. */
  right: number
}

export interface Row {
  water: Water
  /** It only brings hot water from the flat's own heater. */
  feedOnly: boolean
  drop: Drop | null
  slots: readonly RowSlot[]
  /** Where its fittings begin and end. */
  x0: number
  end: number
  y: number
  /** Reach above and below. */
  up: number
  down: number
}

export interface RowsMeasures {
  /** From the lowest. */
  rows: readonly Row[]
  /** Null when there is none, or when it hangs elsewhere. */
  heater: HeaterAbove | null
  height: number
}

const GAP = CABINET_DIMENSIONS.gap
/** From a drop to the first fitting of its row, or from the side of the niche. */
const AFTER_DROP = 30
const AFTER_SIDE = 40
/** Half of a manifold's body: the least reach of a row. */
const ROW_REACH = CABINET_DIMENSIONS.manifold.body / 2
const BETWEEN_ROWS = 40
const UNDER_ROWS = 50
/** The lowest row with a manifold, so that its valves hang above the floor. */
const MANIFOLD_ROW_Y = 180
const OVER_ROWS = 60
/** From the end of a row's fittings to a branch after them. */
const TEE_GAP = GAP + 30

export function measureRows(
  cabinet: WaterCabinet,
  needs: LayoutNeeds,
  rowsVariant: RowsVariant,
  heaterInside: boolean,
): RowsMeasures {
  const waters: readonly Water[] = needs.hotFeed ? ['cold', 'hot'] : needs.waters
  const rows: Row[] = []
  for (const water of waters) rows.push(measureRow(cabinet, needs, rowsVariant, water, rows.at(-1)))

  const top = Math.max(...rows.map(({ y, up }) => y + up))
  const heater = heaterInside ? placeHeater(rows, needs, top) : null
  const dropTops = rows.map((row) =>
    row.drop ? row.y + turnOf(row, row.drop) + row.drop.len + TOP_GAP : 0,
  )
  const heaterTop = heater ? heater.bottom + heater.size.h + OVER_ROWS : 0
  return { rows, heater, height: round50(Math.max(top + OVER_ROWS, heaterTop, ...dropTops)) }
}

function measureRow(
  cabinet: WaterCabinet,
  { hotFeed, heater, manifolds, pipeD }: LayoutNeeds,
  rowsVariant: RowsVariant,
  water: Water,
  below: Row | undefined,
): Row {
  const feedOnly = hotFeed !== null && water === 'hot'
  const chain = feedOnly ? [] : columnSequence(cabinet, water)
  const onDrop = rowsVariant === 'riser_drop' ? beginningOnDrop(chain) : []
  const drop =
    rowsVariant === 'riser_drop' ? placeDrop(cabinet, water, onDrop, below?.drop, pipeD) : null
  const slots = rowSlots(
    cabinet,
    water,
    pipeD,
    !manifolds[water],
    water === 'hot' && heater !== null,
    chain.slice(onDrop.length),
    onDrop.filter(({ key }) => key === 'pressure_gauge').length,
  )

  const x0 = drop ? drop.x + AFTER_DROP : AFTER_SIDE
  const length = sum(slots.map(({ len }) => len)) + GAP * Math.max(0, slots.length - 1)
  // The valves of an upper manifold hang in front of the row below it.
  const own = below && manifolds[water] ? MANIFOLD_VALVES : ROW_REACH
  const down = Math.max(own, ...slots.map((slot) => slot.down))
  const y = below
    ? below.y + below.up + BETWEEN_ROWS + down
    : Math.max(UNDER_ROWS + down, manifolds[water] ? MANIFOLD_ROW_Y : 0)
  return {
    water,
    feedOnly,
    drop,
    slots,
    x0,
    end: x0 + length,
    y: ceilMm(y),
    up: Math.max(ROW_REACH, ...slots.map((slot) => slot.up)),
    down,
  }
}

/** The fittings that hang on the drop, up to the first one that has to stand on the row. */
function beginningOnDrop(chain: readonly ChainEntry[]): readonly ChainEntry[] {
  const onRow = chain.findIndex((entry) => !DROP_TOKENS.includes(columnToken(entry)))
  return onRow < 0 ? chain : chain.slice(0, onRow)
}

function placeDrop(
  cabinet: WaterCabinet,
  water: Water,
  chain: readonly ChainEntry[],
  before: Drop | null | undefined,
  pipeD: number,
): Drop {
  const side = COLUMN_SIDES[water]
  const slots = columnSlots(cabinet, water, side, false, false, chain)
  const bare = { len: 0, out: pipeD / 2, inn: pipeD / 2 }
  const { len, out, inn } = slots.length > 0 ? columnExtent(slots) : bare
  const [left, right] = side < 0 ? [out, inn] : [inn, out]
  const x = ceilMm((before ? before.right + GAP : 5) + left)
  return { x, slots, len, right: x + right }
}

/** How far the lowest fitting on the drop must stay above the row, clear of the row's own fittings. */
function turnOf({ slots, x0 }: Row, drop: Drop): number {
  const hanging = hangSlots(drop.slots, drop.x, drop.len).map(({ part }) => part.box)
  let turn = 30
  let x = x0
  for (const { len, boxW = len, up } of slots) {
    const middle = x + len / 2
    for (const box of hanging) {
      const overlaps = box.x0 < middle + boxW / 2 && box.x1 > middle - boxW / 2
      if (overlaps) turn = Math.max(turn, up + GAP - box.y0)
    }
    x += len + GAP
  }
  return ceilMm(turn)
}

/** Where a branch leaves a row behind its fittings. */
export function teeAfter({ end }: Row): number {
  return ceilMm(end + TEE_GAP)
}

/** Above all rows, and far enough right for both branches. */
function placeHeater(
  rows: readonly Row[],
  { heater }: LayoutNeeds,
  top: number,
): HeaterAbove | null {
  const [cold, hot] = rows
  if (!heater || !cold || !hot) return null

  const size = rowsHeaterSize(heater)
  const bypassY = ceilMm(top + 30)
  const coldTeeX = teeAfter(cold)
  const x = Math.max(
    coldTeeX + size.port,
    teeAfter(hot) - size.port,
    60 + size.w / 2,
    hot.drop ? hot.drop.right + GAP + size.w / 2 : 0,
  )
  return { heater, size, x, bottom: bypassY + heaterRise(heater), bypassY, coldTeeX }
}
