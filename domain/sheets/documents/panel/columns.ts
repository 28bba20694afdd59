// The outgoing lines of the panel's diagram: a column for each circuit group, with its device and its
// cable, and the residual-current devices above those that share one. Two places stay in reserve.
//
//   ═╤═══════════╤════ L         QD  residual-current device of several groups
//    QD           \              \   breaker
//   ─┴───┬───┐     \
//    \   \   \      \
//    ↓   ↓   ↓      ↓

import type { CircuitGroup } from '../../../design/groups/circuit-group.ts'
import { breakerText, type PanelRcd, rcboText } from '../../../design/power-panel.ts'
import { CABLE_SECTION_LABELS } from '../../../records/tech-plan.ts'
import { groupBy } from '../../../room/lists.ts'
import { INK, LW } from '../../base/inks.ts'
import { breakerSymbol, junction, rcboSymbol, rcdSymbol } from '../../base/schematic-symbols.ts'
import type { Sheet } from '../../base/sheet.ts'
import { rcdNumbers } from './devices.ts'
import { L_BUS_Y } from './input-devices.ts'

export const RESERVE_PLACES = 2

const LEFT = 115
const MAX_RIGHT = 409
const MAX_WIDTH = 28
/** In narrower columns a device's label would lie on the neighbour's device. */
const ROOMY_WIDTH = 9.5

const RCD_BUS_Y = 118
const DEVICE = { top: 122, bottom: 152 }
const LINE_END = 186

const MAIN = { w: LW.main }

export interface ColumnGrid {
  left: number
  width: number
  right: number
  /** The middle of a column, counted from 0. */
  middle: (index: number) => number
}

export function columnGrid(groups: number): ColumnGrid {
  const count = groups + RESERVE_PLACES
  const width = Math.min(MAX_WIDTH, (MAX_RIGHT - LEFT) / count)
  return {
    left: LEFT,
    width,
    right: LEFT + count * width,
    middle: (index) => LEFT + (index + 0.5) * width,
  }
}

type Columns = readonly CircuitGroup[]

/** From the L bus down to the arrows; `columns` in the panel's order. */
export function drawColumns(
  sheet: Sheet,
  grid: ColumnGrid,
  columns: Columns,
  rcds: readonly PanelRcd[],
): void {
  drawRcds(sheet, grid, columns, rcds)
  columns.forEach((group, i) => {
    drawGroup(sheet, grid, grid.middle(i), group)
  })
  for (let i = columns.length; i < columns.length + RESERVE_PLACES; i++) {
    const x = grid.middle(i)
    sheet.line(x, L_BUS_Y, x, L_BUS_Y + 6, { dash: '1.2 0.8' })
    upright(sheet, x - 1.2, 150, 'место в резерве', INK.gray)
  }
}

function upright(sheet: Sheet, x: number, y: number, text: string, color?: string): void {
  sheet.text(x, y, text, { h: 2, rotate: -90, color })
}

function drawRcds(
  sheet: Sheet,
  { width, middle }: ColumnGrid,
  columns: Columns,
  rcds: readonly PanelRcd[],
): void {
  const numbers = rcdNumbers(columns, rcds)
  const guarded = columns.map(({ rcdId }, i) => ({ rcdId, x: middle(i) }))
  for (const [id, places] of groupBy(guarded, ({ rcdId }) => rcdId)) {
    if (id === null) continue

    const [first, last] = [places[0].x, places.at(-1)!.x]
    const { amps = 40, ma = 30 } = rcds.find((rcd) => rcd.id === id) ?? {}
    const label = `QD${numbers.get(id)} УЗО ${amps} А, ${ma} мА, тип A`
    const isRoomy = width >= ROOMY_WIDTH
    const x = isRoomy ? first - width / 4 : (first + last) / 2
    junction(sheet, x, L_BUS_Y)
    rcdSymbol(sheet, x, L_BUS_Y, RCD_BUS_Y)
    sheet.line(Math.min(first, x), RCD_BUS_Y, last, RCD_BUS_Y, MAIN)
    junction(sheet, x, RCD_BUS_Y, INK.black, 0.45)
    // Reads upward, and ends below the buses. Where the columns are narrow, nothing else hangs
    // between the first and the last one.
    if (isRoomy) sheet.text(x - 4.6, 97, label, { h: 2, rotate: -90, anchor: 'end' })
    else sheet.text(x - 4.6, RCD_BUS_Y - 0.8, label, { h: 1.7, rotate: -90 })
  }
}

function drawGroup(sheet: Sheet, { width }: ColumnGrid, x: number, group: CircuitGroup): void {
  const { number, breaker, protection, rcdId, cable } = group
  const isRcbo = protection === 'rcbo'
  const top = rcdId === null ? L_BUS_Y : RCD_BUS_Y
  junction(sheet, x, top, INK.black, rcdId === null ? 0.5 : 0.45)
  sheet.line(x, top, x, DEVICE.top, MAIN)
  const symbol = isRcbo ? rcboSymbol : breakerSymbol
  symbol(sheet, x, DEVICE.top, DEVICE.bottom)
  sheet.line(x, DEVICE.bottom, x, LINE_END, MAIN)
  const arrow = [
    [x - 0.9, LINE_END - 2],
    [x, LINE_END + 0.5],
    [x + 0.9, LINE_END - 2],
  ] as const
  sheet.polyline(arrow, MAIN)

  const device = isRcbo ? `QF${number} ${rcboText(group)}` : `QF${number} ${breakerText(breaker)}`
  if (width >= ROOMY_WIDTH) upright(sheet, x - (isRcbo ? 4.6 : 3.2), DEVICE.bottom - 2, device)
  // Beside the bare line: over the device, or below it where the line comes from a shared device.
  else upright(sheet, x - 1.2, rcdId === null ? DEVICE.top - 2 : DEVICE.bottom - 0.8, device)
  upright(sheet, x - 1.2, LINE_END - 3, `ВВГнг-LS ${CABLE_SECTION_LABELS[cable]}, ${metres(group)}`)
}

/** «12 м» by the cable's route, «≈12 м» by a formula. */
function metres({ lengthM, lengthBy }: CircuitGroup): string {
  return `${lengthBy === 'formula' ? '≈' : ''}${Math.round(lengthM)} м`
}
