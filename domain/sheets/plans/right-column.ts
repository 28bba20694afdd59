// The column on the right of a plan sheet: the schedule of rooms, the sheet's own tables, its legend and
// its notes, drawn as loosely as the height allows.

import { sum } from '../../room/lists.ts'
import { A3 } from '../base/frames.ts'
import { drawNotes, type SheetNote } from '../base/notes.ts'
import { Sheet } from '../base/sheet.ts'
import { drawTable, type TableColumn, type TableRow } from '../base/tables.ts'
import type { ScheduleRow } from './flat-blocks.ts'
import type { LegendEntry } from './legend.ts'
import { RIGHT_COLUMN, STAMP_ZONE } from './zones.ts'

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

/** How loosely the column is set. */
interface Preset {
  rowH: number
  /** Letter height in tables. */
  h: number
  legendRowH: number
  notesH: number
  gap: number
}

const PRESETS: readonly [Preset, ...Preset[]] = [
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
const LEGEND_COLUMNS: readonly TableColumn[] = [
  { title: 'Знак', width: 14, align: 'middle' },
  { title: 'Наименование', width: 75 },
]

export function drawRightColumn(sheet: Sheet, content: ColumnContent): void {
  const withoutSpare = { ...content, notes: content.notes.filter(({ spare }) => !spare) }
  const fits = (column: ColumnContent) =>
    PRESETS.find((preset) => drawColumn(scratch(), column, preset) <= STAMP_ZONE.y0)
  const preset = fits(content)
  if (preset) drawColumn(sheet, content, preset)
  else drawColumn(sheet, withoutSpare, fits(withoutSpare) ?? PRESETS.at(-1)!)
}

function scratch(): Sheet {
  return new Sheet(A3.width, A3.height)
}

/** Returns the y of its lower end. */
function drawColumn(sheet: Sheet, content: ColumnContent, preset: Preset): number {
  const { rooms, tables, legend, notes } = content
  const { rowH, h, legendRowH, notesH, gap } = preset
  const { x, width } = RIGHT_COLUMN
  let y = drawSchedule(sheet, rooms, preset)
  for (const { title, columns, rows, total } of tables) {
    y = drawTable(sheet, x, y + gap, columns, rows, { title, rowH, h, ...(total && { total }) })
  }
  if (legend.length > 0) {
    const rows = legend.map(({ draw, label }): TableRow => [(x, y) => draw(sheet, x, y), label])
    const title = 'Условные обозначения'
    y = drawTable(sheet, x, y + gap, LEGEND_COLUMNS, rows, { title, rowH: legendRowH, h })
  }
  return drawNotes(sheet, x, y + gap + 1, width, notes, { h: notesH })
}

function drawSchedule(sheet: Sheet, rooms: readonly ScheduleRow[], { rowH, h }: Preset): number {
  const areas = rooms.flatMap(({ area }) => area ?? [])
  const rows = rooms.map(({ number, room, area }) => [
    String(number),
    room.name,
    area === null ? 'нет замеров' : areaText(area),
  ])
  const isWhole = areas.length === rooms.length && rooms.length > 1
  const total = ['', 'Общая площадь', areaText(sum(areas))]
  const options = { title: 'Экспликация помещений', rowH, h, ...(isWhole && { total }) }
  return drawTable(sheet, RIGHT_COLUMN.x, RIGHT_COLUMN.y, ROOM_COLUMNS, rows, options)
}

/** Square metres of an area in mm². */
function areaText(area: number): string {
  return (Math.round(area / 1e4) / 100).toFixed(2).replace('.', ',')
}
