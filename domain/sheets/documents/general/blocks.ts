// The tables and notes of the general data, each of which knows its height before it is drawn.

import type { FrameInfo } from '../../base/frames.ts'
import { drawNotes, notesHeight, type SheetNote } from '../../base/notes.ts'
import type { Sheet } from '../../base/sheet.ts'
import {
  drawTable,
  type TableColumn,
  type TableOptions,
  type TableRow,
  tableHeight,
} from '../../base/tables.ts'

/** One sheet of the set as its register lists it. */
export interface RegisteredSheet extends Pick<FrameInfo, 'title' | 'scale'> {
  /** Unique in the set. */
  key: string
}

/** Something that stands in a column of the sheet. */
export interface Block {
  height: (width: number) => number
  draw: (sheet: Sheet, x: number, y: number, width: number) => void
}

export interface BlockDensity {
  /** Letter height of tables and the least height of their rows. */
  table: { h: number; rowH: number }
  /** Letter height of notes. */
  notesH: number
}

function tableOptions({ table }: BlockDensity, title?: string): TableOptions {
  return { ...table, pad: table.rowH < 5 ? 1.4 : 2.4, ...(title && { title }) }
}

/** The column without a width takes what the others leave. */
export function tableBlock(
  title: string | undefined,
  columns: readonly (Omit<TableColumn, 'width'> & { width?: number })[],
  rows: readonly TableRow[],
  density: BlockDensity,
): Block {
  const options = tableOptions(density, title)
  const columnsIn = (width: number) => {
    const fixed = columns.reduce((sum, column) => sum + (column.width ?? 0), 0)
    return columns.map((column) => ({ ...column, width: column.width ?? width - fixed }))
  }
  return {
    height: (width) => tableHeight(columnsIn(width), rows, options),
    draw: (sheet, x, y, width) => drawTable(sheet, x, y, columnsIn(width), rows, options),
  }
}

const REGISTER_TITLE = 'Ведомость листов комплекта'
const PARTS = { gap: 4, titleHeight: 7, titleDrop: 3.6 }

/** The register of the set; a long one in parts side by side. */
export function registerBlock(
  sheets: readonly RegisteredSheet[],
  density: BlockDensity,
  parts: number,
): Block {
  const rows = sheets.map(({ title, scale }, i) => {
    return [String(i + 1), title, scale && scale !== '—' ? `М ${scale}` : '']
  })
  const table = (title: string | undefined, part: readonly TableRow[], narrow: boolean) => {
    const columns = [
      { title: 'Лист', width: narrow ? 10 : 14, align: 'middle' },
      { title: 'Наименование' },
      { title: narrow ? 'Прим.' : 'Примечание', width: narrow ? 14 : 30, align: 'middle' },
    ] as const
    return tableBlock(title, columns, part, density)
  }
  if (parts === 1) return table(REGISTER_TITLE, rows, false)

  const length = Math.ceil(rows.length / parts)
  const tables = Array.from({ length: parts }, (_, i) =>
    table(undefined, rows.slice(i * length, (i + 1) * length), true),
  )
  const widthIn = (width: number) => (width - (parts - 1) * PARTS.gap) / parts
  return {
    height: (width) =>
      PARTS.titleHeight + Math.max(...tables.map(({ height }) => height(widthIn(width)))),
    draw: (sheet, x, y, width) => {
      const title = { h: 3, anchor: 'middle' } as const
      sheet.text(x + width / 2, y + PARTS.titleDrop, REGISTER_TITLE, title)
      tables.forEach(({ draw }, i) => {
        draw(sheet, x + i * (widthIn(width) + PARTS.gap), y + PARTS.titleHeight, widthIn(width))
      })
    },
  }
}

/** The title's baseline stands below the block's top. */
const TITLE_DROP = 3

export function notesBlock(
  title: string,
  notes: readonly SheetNote[],
  { notesH: h }: BlockDensity,
): Block {
  return {
    height: (width) => TITLE_DROP + notesHeight(notes, width, h),
    draw: (sheet, x, y, width) => drawNotes(sheet, x, y + TITLE_DROP, width, notes, { h, title }),
  }
}
