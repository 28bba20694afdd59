// The column on the right of a plan sheet: the schedule of rooms, the sheet's own tables, its legend and
// its notes, set as loosely as the height allows. What even the tightest setting has no room for goes on
// beside the title block, or in a second column, wherever it leaves the plan larger. There the legend may go
// on, too, where that saves height.
//
//   ┌────────────────┬──────┐     ┌──────────┬──────┬──────┐
//   │      plan      │column│     │   plan   │second│column│
//   ├──────┬──────┬──┤      │     │          │column│      │
//   │ goes │  on  ├──┴──────┤     │       ┌──┴──────┴──────┤
//   └──────┴──────┴─────────┘     └───────┴────────────────┘

import { squareMetres } from '../../drawing/shapes.ts'
import { sum } from '../../room/lists.ts'
import type { SheetBox } from '../base/boxes.ts'
import { drawNotes, notesHeight, type SheetNote } from '../base/notes.ts'
import type { Sheet } from '../base/sheet.ts'
import {
  drawTable,
  TABLE_PITCH,
  type TableColumn,
  type TableOptions,
  type TableRow,
  tableHeight,
} from '../base/tables.ts'
import { type ColumnPart, flow, type PlacedPart } from './column-flow.ts'
import type { ScheduleRow } from './flat-blocks.ts'
import type { LegendEntry } from './legend.ts'
import { PLAN_AREA, RIGHT_COLUMN, STAMP_ZONE } from './zones.ts'

export interface PlanTable {
  title: string
  columns: readonly TableColumn[]
  rows: readonly (readonly string[])[]
  total?: readonly string[]
}

export interface ColumnNote extends SheetNote {
  /** Left out where the column is too long. */
  spare?: boolean
}

export interface ColumnContent {
  rooms: readonly ScheduleRow[]
  tables: readonly PlanTable[]
  legend: readonly LegendEntry[]
  notes: readonly ColumnNote[]
}

export interface ColumnLayout {
  parts: readonly PlacedPart[]
  /** What the column takes of the plan's area; null for nothing. */
  zone: SheetBox | null
  /** No sheet has room for it: it leaves this one. */
  runsOut?: true
}

/** How loosely the column is set. */
interface Preset {
  rowH: number
  /** Letter height in tables. */
  h: number
  legendRowH: number
  notesH: number
  gap: number
}

const PRESETS: readonly Preset[] = [
  { rowH: 5.2, h: 2.2, legendRowH: 6.4, notesH: 2.2, gap: 5 },
  { rowH: 4.6, h: 2, legendRowH: 5.4, notesH: 2, gap: 4 },
  { rowH: 4.2, h: 1.9, legendRowH: 4.8, notesH: 1.9, gap: 3 },
  { rowH: 3.8, h: 1.8, legendRowH: 4.3, notesH: 1.8, gap: 2.5 },
]

const ROOM_COLUMNS: readonly TableColumn[] = [
  { title: '№', width: 8, align: 'middle' },
  { title: 'Помещение', width: 58 },
  { title: 'Площадь, м²', width: 23, align: 'end' },
]
const LEGEND: Omit<PlanTable, 'rows'> = {
  title: 'Условные обозначения',
  columns: [
    { title: 'Знак', width: 14, align: 'middle' },
    { title: 'Наименование', width: 75 },
  ],
}

const { x: COLUMN_X, y: COLUMN_Y, width: COLUMN_WIDTH } = RIGHT_COLUMN
const COLUMN: SheetBox = {
  x0: COLUMN_X,
  y0: COLUMN_Y,
  x1: COLUMN_X + COLUMN_WIDTH,
  y1: STAMP_ZONE.y0,
}
const COLUMN_GAP = 6

/** The ways to set the column: one where it has room, else those in which it goes on elsewhere. */
export function columnLayouts(content: ColumnContent): readonly ColumnLayout[] {
  const short = { ...content, notes: content.notes.filter(({ spare }) => !spare) }
  for (const wanted of [content, short]) {
    for (const preset of PRESETS) {
      const parts = flow(partsOf(wanted, preset), [COLUMN])
      if (parts) return [{ parts, zone: null }]
    }
  }
  for (const splitsTables of [false, true]) {
    const parts = partsOf(short, PRESETS.at(-1)!, splitsTables)
    const beside = besideStamp(parts, splitsTables ? 3 : 2)
    const longer = [beside, secondColumn(parts)].flatMap((layout) => layout ?? [])
    if (longer.length > 0) return longer
  }
  const parts = partsOf(short, PRESETS.at(-1)!)
  return [{ parts: flow(parts, [ENDLESS]) ?? [], zone: null, runsOut: true }]
}

/** For more groups than any flat has. */
const ENDLESS: SheetBox = { ...COLUMN, y1: Number.POSITIVE_INFINITY }

/** The strips beside the title block in which a column may go on, the lowest first. */
export const STRIPS: readonly SheetBox[] = Array.from({ length: 60 }, (_, i) => {
  const { x0, y1 } = PLAN_AREA
  return { x0, y0: y1 - 19 - 4 * i, x1: STAMP_ZONE.x0, y1 }
})

/** Columns beside the title block, and a third one over it, no higher than needed. */
function besideStamp(parts: readonly ColumnPart[], count: 2 | 3): ColumnLayout | null {
  for (const strip of STRIPS) {
    const zone = count === 2 ? strip : { ...strip, x1: PLAN_AREA.x1 }
    const columns = Array.from({ length: count }, (_, i): SheetBox => {
      const x0 = zone.x0 + 2 + i * (COLUMN_WIDTH + COLUMN_GAP)
      return { x0, y0: zone.y0 + 3, x1: x0 + COLUMN_WIDTH, y1: i < 2 ? zone.y1 : STAMP_ZONE.y0 }
    })
    const all = [COLUMN, ...columns]
    const placed = flow(parts, all) ?? flow(parts, all, true)
    if (placed) return { parts: placed, zone }
  }
  return null
}

function secondColumn(parts: readonly ColumnPart[]): ColumnLayout | null {
  const x0 = COLUMN_X - COLUMN_GAP - COLUMN_WIDTH
  const second = { ...COLUMN, x0, x1: x0 + COLUMN_WIDTH }
  // Read from left to right.
  const placed = flow(parts, [second, COLUMN])
  return placed && { parts: placed, zone: { ...PLAN_AREA, x0: x0 - 3 } }
}

/** Whether the zone runs down the whole plan instead of along its lower edge. */
export function isSecondColumn({ y0 }: SheetBox): boolean {
  return y0 === PLAN_AREA.y0
}

export function drawColumn(sheet: Sheet, { parts }: ColumnLayout): void {
  for (const { part, x, y } of parts) part.draw(sheet, x, y)
}

/** The legend may always be split; tables only where nothing else helps. */
function partsOf(
  { rooms, tables, legend, notes }: ColumnContent,
  preset: Preset,
  splitsTables = false,
): ColumnPart[] {
  const { h, rowH, legendRowH, notesH, gap } = preset
  /** Where it is split, its title says so. */
  const tablePart = (
    table: Omit<PlanTable, 'rows'>,
    rowsOn: (sheet: Sheet | null) => readonly TableRow[],
    maySplit: boolean,
    look: TableOptions = { rowH, pad: rowH - TABLE_PITCH * h },
  ): ColumnPart => {
    const { title, columns, total } = table
    const options = { title, h, ...look, ...(total && { total }) }
    const rows = rowsOn(null)
    const part = {
      gap,
      height: tableHeight(columns, rows, options),
      draw: (sheet: Sheet, x: number, y: number) =>
        drawTable(sheet, x, y, columns, rowsOn(sheet), options),
    }
    if (!maySplit) return part

    const split: ColumnPart['split'] = (height) => {
      for (let count = rows.length - 1; count > 0; count--) {
        const start = (sheet: Sheet | null) => rowsOn(sheet).slice(0, count)
        const first = tablePart({ title, columns }, start, false, look)
        if (first.height > height) continue

        const rest = (sheet: Sheet | null) => rowsOn(sheet).slice(count)
        return [first, tablePart({ ...table, title: continued(title) }, rest, true, look)]
      }
      return null
    }
    return { ...part, split }
  }
  const signsOn = (sheet: Sheet | null) =>
    legend.map(({ draw, label }): TableRow => [sheet && ((x, y) => draw(sheet, x, y)), label])
  const schedule = scheduleOf(rooms)
  return [
    tablePart(schedule, () => schedule.rows, splitsTables),
    ...tables.map((table) => tablePart(table, () => table.rows, splitsTables)),
    // Signs need more room than texts.
    ...(legend.length > 0 ? [tablePart(LEGEND, signsOn, true, { rowH: legendRowH })] : []),
    ...notes.map((note, i) => notePart(note, i + 1, notesH, gap)),
  ]
}

function continued(title: string): string {
  const mark = ' (продолжение)'
  return title.endsWith(mark) ? title : `${title}${mark}`
}

/** The letters of the notes' title. */
const NOTES_TITLE_H = 2.5

/** The first note has the title over it. */
function notePart(note: ColumnNote, number: number, h: number, gap: number): ColumnPart {
  const baseline = number === 1 ? NOTES_TITLE_H : h
  return {
    gap: number === 1 ? gap : 0,
    height: baseline - h + notesHeight([note], COLUMN_WIDTH, h, number),
    draw: (sheet, x, y) => {
      drawNotes(sheet, x, y + baseline, COLUMN_WIDTH, [note], { h, first: number })
    },
  }
}

function scheduleOf(rooms: readonly ScheduleRow[]): PlanTable {
  const areas = rooms.flatMap(({ area }) => area ?? [])
  const isWhole = areas.length === rooms.length && rooms.length > 1
  return {
    title: 'Экспликация помещений',
    columns: ROOM_COLUMNS,
    rows: rooms.map(({ number, room, area }) => [
      String(number),
      room.name,
      area === null ? 'нет замеров' : squareMetres(area),
    ]),
    ...(isWhole && { total: ['', 'Общая площадь', squareMetres(sum(areas))] }),
  }
}
