// A flat's power panel as a single-line diagram for web pages and chats: the input devices on the left,
// a column for each circuit group, and a table of the groups. Pixels.

import type { CircuitGroup } from '../../../design/groups/circuit-group.ts'
import { breakerText, type PowerPanel } from '../../../design/power-panel.ts'
import type { TechPlan } from '../../../techplan/tech-plan.ts'
import { modulesText } from '../counts.ts'
import { diagramTextWidth } from '../diagram-texts.ts'
import { SvgSheet, type TechDiagram } from '../svg-sheet.ts'
import { panelColumns } from './devices.ts'
import { breakerSymbol, INPUT_X, rcboSymbol, rcdSymbol } from './diagram-symbols.ts'
import { drawCells, drawGrid, nameLayout, tableRows } from './diagram-table.ts'

const COLUMNS_LEFT = 200
/** More groups than this stand closer. */
const WIDE_COLUMNS = 8
const COLUMN_WIDTH = { wide: 84, narrow: 64 }

const BUS_Y = 204
const RCD_BUS_Y = 266
const DEVICE_H = 54
/** From the bus to the devices: with residual-current devices between them, or without. */
const DEVICES_BELOW = { rcd: 76, bus: 26 }

interface Column {
  group: CircuitGroup
  x: number
  nameLines: readonly string[]
}

export function powerPanelSvg(
  {
    panel,
    groups,
    disclaimer,
    wiring,
  }: Pick<TechPlan, 'groups' | 'disclaimer'> & { panel: PowerPanel } & Partial<
      Pick<TechPlan, 'wiring'>
    >,
  { title = 'Однолинейная схема силового щита' }: { title?: string } = {},
): TechDiagram {
  const sorted = panelColumns(groups)
  const width = sorted.length <= WIDE_COLUMNS ? COLUMN_WIDTH.wide : COLUMN_WIDTH.narrow
  const grid = { left: COLUMNS_LEFT, width, count: Math.max(sorted.length, 1) }
  const right = grid.left + grid.count * width
  const names = nameLayout(
    sorted.map(({ label }) => label),
    width,
  )
  const columns = sorted.map((group, i): Column => {
    return { group, x: grid.left + (i + 0.5) * width, nameLines: names.lines[i]! }
  })
  const rows = tableRows(names.rowH)
  const hasRcds = sorted.some(({ rcdId }) => rcdId !== null)
  const devicesTop = BUS_Y + (hasRcds ? DEVICES_BELOW.rcd : DEVICES_BELOW.bus)
  const devicesBottom = devicesTop + DEVICE_H
  const tableTop = devicesBottom + 26

  const svg = new SvgSheet()
  drawInput(svg, panel)
  svg
    .line(INPUT_X, BUS_Y, columns.at(-1)?.x ?? 106, BUS_Y, 'ln bus')
    .text(40, BUS_Y - 9, 'L, N', { anchor: 'end', cls: 't-s t-m' })
  drawRcds(svg, panel.rcds, columns)
  for (const column of columns) {
    const { group, x, nameLines } = column
    svg.group({ 'data-group': group.key, 'data-number': String(group.number) }, (inner) => {
      drawDevice(inner, column, devicesTop, tableTop)
      drawCells(inner, x, tableTop, rows, group, nameLines)
    })
  }
  const tableBottom = drawGrid(svg, tableTop, rows, grid)
  svg.rect(16, 36, right - 12, devicesBottom - 24, 'frame')

  const { housing, modules, reservePct, breakers, rcd } = panel
  const size = `Щит: корпус на ${modulesText(housing)} — занято ${modules}, резерв ${reservePct}%`
  svg
    .text(right + 2, 28, size, { anchor: 'end', cls: 't-s' })
    .text(right + 2, 14, `Автоматов ${breakers}, УЗО и дифавтоматов ${rcd}`, {
      anchor: 'end',
      cls: 't-s t-m',
    })
  const bottom = drawFootnotes(svg, tableBottom + 18, groups, Boolean(wiring))
  svg.text(8, bottom + 2, disclaimer, { cls: 't-l t-w t-b' })
  if (columns.length === 0) {
    svg.text(204, BUS_Y + 30, 'Групп нет — на развёртках нет точек', { cls: 't-m' })
  }
  const fullWidth = Math.max(right + 24, diagramTextWidth(disclaimer, 13) + 24)
  return svg.toSvg(fullWidth, bottom + 16, title, 'panel-diagram')
}

/** From the floor's panel down to the bus. */
function drawInput(svg: SvgSheet, { input, voltageRelay, fireRcd, spd }: PowerPanel): void {
  const x = INPUT_X
  const device = (textX: number, top: number, name: string, purpose: string) => {
    svg
      .text(textX, top + 16, name, { cls: 't-b' })
      .text(textX, top + 29, purpose, { cls: 't-s t-m' })
  }
  svg
    .text(x, 12, 'Ввод ~230 В', { anchor: 'middle', cls: 't-b' })
    .text(x, 27, 'от этажного щита', { anchor: 'middle', cls: 't-s t-m' })

  let y = 38
  breakerSymbol(svg, x, y, y + 42)
  device(58, y, `${breakerText(input)} ${input.poles}P`, 'вводной')
  y += 42
  if (voltageRelay) {
    svg
      .line(x, y, x, y + 8)
      .rect(x - 11, y + 8, 22, 16)
      .text(x, y + 16, 'U', { anchor: 'middle', cls: 't-s' })
      .line(x, y + 24, x, y + 34)
      .text(62, y + 16, 'реле напряжения', { cls: 't-s' })
    y += 34
  }
  if (fireRcd) {
    rcdSymbol(svg, y, y + 42)
    device(60, y, `УЗО ${fireRcd.ma} мА${fireRcd.selective ? ' S' : ''}`, 'противопожарное')
    y += 42
  }
  if (spd) {
    drawSpd(svg, y)
    y += 30
  }
  svg.line(x, y, x, BUS_Y)
}

function drawSpd(svg: SvgSheet, top: number): void {
  const y = top + 12
  svg
    .line(INPUT_X, top, INPUT_X, top + 30)
    .circle(INPUT_X, y, 2.4, 'dot')
    .line(INPUT_X, y, 68, y)
    .rect(68, y - 7, 14, 14)
    .line(82, y, 90, y)
    .line(90, y - 6, 90, y + 6)
    .line(93, y - 4, 93, y + 4)
    .line(96, y - 2, 96, y + 2)
    .text(102, y, 'УЗИП тип 2', { cls: 't-s' })
}

/** Each over the first of its groups, with a bus to the last one. */
function drawRcds(svg: SvgSheet, rcds: PowerPanel['rcds'], columns: readonly Column[]): void {
  for (const { id, amps, ma } of rcds) {
    const fed = columns.filter(({ group }) => group.rcdId === id)
    const [first, last] = [fed[0], fed.at(-1)]
    if (!first || !last) continue

    const { x } = first
    svg.group({ 'data-rcd': id }, (inner) => {
      inner.circle(x, BUS_Y, 2.4, 'dot')
      rcdSymbol(inner, BUS_Y, RCD_BUS_Y, x)
      inner
        .text(x + 13, BUS_Y + 20, `УЗО ${amps} А`, { cls: 't-s t-b' })
        .text(x + 13, BUS_Y + 33, `${ma} мА`, { cls: 't-s' })
        .line(x, RCD_BUS_Y, last.x, RCD_BUS_Y, 'ln bus')
    })
  }
}

/** From the bus to the table. */
function drawDevice(svg: SvgSheet, { group, x }: Column, top: number, tableTop: number): void {
  const { rcdId, protection, breaker, rcdMa } = group
  const start = rcdId === null ? BUS_Y : RCD_BUS_Y
  const bottom = top + DEVICE_H
  svg.circle(x, start, 2.4, 'dot').line(x, start, x, top)
  const symbol = protection === 'rcbo' ? rcboSymbol : breakerSymbol
  symbol(svg, x, top, bottom)
  svg.line(x, bottom, x, tableTop).text(x + 8, top + 8, breakerText(breaker), { cls: 't-s t-b' })
  if (protection === 'rcbo' && rcdMa) svg.text(x + 8, bottom - 4, `${rcdMa} мА`, { cls: 't-s' })
}

/** Returns the y below them. */
function drawFootnotes(
  svg: SvgSheet,
  top: number,
  groups: readonly Pick<CircuitGroup, 'edited' | 'lengthBy'>[],
  isRouted: boolean,
): number {
  const unrouted = isRouted ? ': у этих линий нет места на плане' : '; точнее — с планом квартиры'
  const notes = [
    ...(groups.some(({ edited }) => edited) ? ['* — группу поправил бригадир'] : []),
    ...(groups.some(({ lengthBy }) => lengthBy === 'formula')
      ? [`≈ — длина по формуле от числа комнат${unrouted}`]
      : []),
  ]
  notes.forEach((note, i) => {
    svg.text(8, top + 15 * i, note, { cls: 't-s t-m' })
  })
  return top + 15 * notes.length
}
