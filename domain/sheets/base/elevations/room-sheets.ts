// Draws one page of a room's wall elevations: the walls in their rows, and beside them a column with
// title, key plan, legend and notes.

import { DedicatedLine } from '../../../records/room.ts'
import { clamp } from '../../../room/geometry.ts'
import { sum } from '../../../room/lists.ts'
import { A3, drawFrame, FRAME, type SheetFrame } from '../frames.ts'
import { INK } from '../inks.ts'
import { drawNotes, drawTitle, notesHeight, type SheetNote } from '../notes.ts'
import { LINE_ABBR } from '../point-symbols.ts'
import { Sheet } from '../sheet.ts'
import { drawTable, type TableRow } from '../tables.ts'
import { wrapText } from '../text.ts'
import { drawWallElevation } from './elevation.ts'
import { wallElevationExtent } from './extent.ts'
import { drawElevationKey } from './key-plan.ts'
import { drawLegendSign, ELEV_LEGEND } from './legend.ts'
import { elevationNotes } from './room-notes.ts'
import { type ElevationPage, elevationSheetTitle, type RoomElevationPlan } from './room-pages.ts'
import { ELEV_AREA, footprintOf, ROW_GAP, ROW_SPACING } from './room-rows.ts'

export interface RoomElevationSheet {
  /** The sheet as an SVG document. */
  svg: string
  /** N of the scale 1:N. */
  scale: number
  sheet: Sheet
  /** Ids of all elements on the page. */
  drawn: ReadonlySet<string>
}

export function roomElevationSheet(
  plan: RoomElevationPlan,
  pageIndex: number,
  info: SheetFrame,
): RoomElevationSheet {
  const page = plan.pages[pageIndex]!
  const title = elevationSheetTitle(plan.room, pageIndex, plan.pages.length)
  const scaleText = `1:${page.scale}`
  const drawn = new Set<string>()
  const marks = new Set<string>()

  const sheet = new Sheet(A3.width, A3.height)
  drawFrame(sheet, { ...info, title, scale: scaleText })
  for (const { index, x, y } of placesOf(plan, page)) {
    drawWallElevation(sheet, plan.walls[index]!, { scale: page.scale, x, y, drawn, marks })
  }
  const labels = new Set(sheet.texts.map(({ text }) => text))
  const drawnOnPage = {
    hasLinks: marks.has('same-height'),
    abbreviated: new Set(DedicatedLine.options.filter((line) => labels.has(LINE_ABBR[line]))),
  }
  const notes = elevationNotes(plan, pageIndex, drawnOnPage)
  drawColumn(sheet, plan, page, { title, scale: scaleText, notes })
  return { svg: sheet.toString(), scale: page.scale, sheet, drawn }
}

interface WallPlace {
  index: number
  /** The wall's start at the ceiling. */
  x: number
  y: number
}

const WIDEST_GAP = 24

/** Spreads the rows over the drawing area; all begin at one left edge. */
function placesOf({ walls }: RoomElevationPlan, { rows, scale }: ElevationPage): WallPlace[] {
  const widthOf = (index: number) => footprintOf(walls[index]!, scale).width
  const heights = rows.map((row) =>
    Math.max(...row.map((index) => footprintOf(walls[index]!, scale).height)),
  )
  const areaWidth = ELEV_AREA.x1 - ELEV_AREA.x0
  const areaHeight = ELEV_AREA.y1 - ELEV_AREA.y0
  const spare = areaHeight - sum(heights) - ROW_SPACING * (rows.length - 1)
  const space = Math.max(0, spare) / (rows.length + 1)

  const widths = rows.map((row) => sum(row.map(widthOf)))
  const gaps = rows.map((row, i) =>
    row.length > 1 ? (areaWidth - 8 - widths[i]!) / (row.length - 1) : WIDEST_GAP,
  )
  const gap = Math.max(ROW_GAP, Math.min(WIDEST_GAP, ...gaps))
  const widest = Math.max(...rows.map((row, i) => widths[i]! + gap * (row.length - 1)))
  const left = ELEV_AREA.x0 + Math.max(0, areaWidth - widest) / 2

  let top = ELEV_AREA.y0 + space
  return rows.flatMap((row, i) => {
    let x = left
    const places = row.map((index) => {
      const extent = wallElevationExtent(walls[index]!, scale)
      const place = { index, x: x + extent.left, y: top + extent.top }
      x += widthOf(index) + gap
      return place
    })
    top += heights[i]! + ROW_SPACING + space
    return places
  })
}

const COLUMN = { x: 323, width: 88 }
const LEGEND_COLUMNS = [
  { title: 'Знак', width: 14, align: 'middle' },
  { title: 'Наименование', width: 74 },
] as const

interface ColumnTexts {
  title: string
  scale: string
  notes: readonly SheetNote[]
}

function drawColumn(
  sheet: Sheet,
  plan: RoomElevationPlan,
  { rows }: ElevationPage,
  { title, scale, notes }: ColumnTexts,
): void {
  const { x, width } = COLUMN
  const onSheet = new Set(rows.flat())
  const kinds = new Set([...onSheet].flatMap((index) => [...plan.walls[index]!.kinds]))
  const legend = ELEV_LEGEND.filter(({ kind }) => kinds.has(kind))

  const top = drawTitle(sheet, x, FRAME.y0 + 10, title, { h: 4, maxWidth: width, scale })
  const below = legendHeight(legend.map(({ label }) => label)) + 7 + notesHeight(notes, width)
  const maxHeight = clamp(FRAME.y1 - 17 - top - 8 - below, 40, 110)

  const caption = { h: 2.2, color: INK.gray }
  const captionEnd = sheet.text(x, top + 3, 'Схема развёрток', caption).x1
  const box = { x, y: top + 5, width, maxHeight, onSheet }
  const key = drawElevationKey(sheet, plan.solved, plan.resolved, box)
  sheet.text(captionEnd + 1.5, top + 3, `М 1:${key.scale}`, caption)

  let bottom = key.bottom + 4
  if (legend.length > 0) {
    const signs = legend.map(
      (row): TableRow => [(cx, cy) => drawLegendSign(sheet, row, cx, cy), row.label],
    )
    const options = { title: 'Условные обозначения', rowH: 7 }
    bottom = drawTable(sheet, x, bottom, LEGEND_COLUMNS, signs, options)
  }
  drawNotes(sheet, x, bottom + 7, width, notes)
}

/** What the legend is going to take. */
function legendHeight(labels: readonly string[]): number {
  if (labels.length === 0) return 0
  return (
    14 +
    sum(labels.map((label) => Math.max(7, wrapText(label, 2.2, 71.6).length * 2.2 * 1.6 + 2.4)))
  )
}
