// The sheet from which a plumber builds the water cabinet: on the left its front view, as large as the
// sheet allows, on the right the connection scheme over the table of positions and the notes.

import { cabinetLayout } from '../../../design/cabinet/cabinet-layout.ts'
import type { CabinetLayout } from '../../../design/cabinet/layout.ts'
import type { LayoutScheme } from '../../../design/cabinet/layout-needs.ts'
import {
  fittedItem,
  listedCabinet,
  type WaterCabinet,
} from '../../../design/cabinet-contents/cabinet.ts'
import type { PlumbingScheme } from '../../../design/plumbing/scheme.ts'
import type { TechPlan } from '../../../techplan/tech-plan.ts'
import { shrink } from '../cell-text.ts'
import { A3, drawFrame, FRAME, type SheetFrame, STAMP } from '../frames.ts'
import { INK } from '../inks.ts'
import { drawNotes, drawTitle, type SheetNote } from '../notes.ts'
import { Sheet } from '../sheet.ts'
import { drawTable, type TableColumn } from '../tables.ts'
import { textWidth } from '../text.ts'
import { drawFront } from './cabinet-front.ts'
import { cabinetNotes } from './cabinet-notes.ts'
import { type CabinetPosition, cabinetPositions, overInstallation } from './cabinet-positions.ts'
import { drawCabinetScheme } from './cabinet-scheme.ts'
import { CABINET_SCALES, CONTENT, fitFront } from './front-fit.ts'
import type { FrontOptions, FrontPlacement } from './front-pen.ts'
import { drawInstallFront } from './install-front.ts'
import { installView } from './install-view.ts'
import { placePositions } from './position-leaders.ts'
import type { SchemeInput } from './scheme-scene.ts'

export const CABINET_SHEET_KEY = 'plumbing-cabinet'
export const CABINET_SHEET_TITLE = 'Сантехнический шкаф: раскладка и схема подключений'

export interface CabinetSheetInput {
  plan: Pick<TechPlan, 'groups' | 'plumbing'>
  /** Of the whole set. */
  rooms: SchemeInput['rooms']
}

interface DrawnCabinetSheet {
  sheet: Sheet
  /** "1:10" */
  scale: string
  layout: CabinetLayout
  positions: readonly CabinetPosition[]
  /** Numbers whose leaders found no place. */
  missing: readonly number[]
}

/** The cabinet of a flat; null for a flat without plumbing or without a list of what it holds. */
export function sheetCabinet({
  plumbing,
}: Pick<TechPlan, 'plumbing'>): { scheme: PlumbingScheme; cabinet: WaterCabinet } | null {
  const cabinet = plumbing && listedCabinet(plumbing.inlet)
  return cabinet && { scheme: plumbing, cabinet }
}

/** The layout that the sheet draws. */
export function sheetLayout(
  scheme: LayoutScheme & {
    inlet: Pick<PlumbingScheme['inlet'], 'mount' | 'space' | 'rowsVariant'>
  },
  cabinet: WaterCabinet,
): CabinetLayout {
  const { mount, space, rowsVariant } = scheme.inlet
  return cabinetLayout(cabinet, scheme, { mount, space, rowsVariant })
}

/** The sheet as an SVG document, and its scale "1:10". Throws for a flat without a cabinet. */
export function cabinetSheet(
  input: CabinetSheetInput,
  frame: SheetFrame,
): { svg: string; scale: string } {
  const { sheet, scale } = drawCabinetSheet(input, frame)
  return { svg: sheet.toString(), scale }
}

/**
 * The sheet with what it shows, its front view at 1:`leastScale` or smaller. A view over an
 * installation is drawn smaller when that gives more positions their numbers.
 */
export function drawCabinetSheet(
  input: CabinetSheetInput,
  frame: SheetFrame,
  leastScale = 0,
): DrawnCabinetSheet {
  const found = sheetCabinet(input.plan)
  if (!found) throw new Error('no cabinet')

  const { scheme, cabinet } = found
  const layout = sheetLayout(scheme, cabinet)
  const subject = { ...input, scheme, cabinet, layout }
  let best = drawAt(subject, frame, leastScale)
  if (!overInstallation(layout)) return best

  for (const scale of CABINET_SCALES.filter((scale) => scale > best.placement.scale)) {
    if (best.missing.length === 0) break
    const smaller = drawAt(subject, frame, scale)
    if (smaller.missing.length < best.missing.length) best = smaller
  }
  return best
}

interface Subject extends CabinetSheetInput {
  scheme: PlumbingScheme
  cabinet: WaterCabinet
  layout: CabinetLayout
}

/** The front view at 1:`leastScale` or smaller. */
function drawAt(
  { plan, rooms, scheme, cabinet, layout }: Subject,
  frame: SheetFrame,
  leastScale: number,
): DrawnCabinetSheet & { placement: FrontPlacement } {
  const positions = cabinetPositions(cabinet, scheme, layout)
  const labels = fittedItem(cabinet, 'labels')?.variant
  const options: FrontOptions = { tags: labels === 'tags', stickers: labels === 'stickers' }
  const { space, outside } = scheme.inlet
  const view = overInstallation(layout) ? installView(space, outside) : null
  const { placement, schemeX } = fitFront(plan, cabinet, layout, view, options, leastScale)
  const scale = `1:${placement.scale}`

  const sheet = new Sheet(A3.width, A3.height)
  drawFrame(sheet, { ...frame, title: CABINET_SHEET_TITLE, scale })
  drawTitle(sheet, FRAME.x0 + 6, FRAME.y0 + 10, 'Сантехнический шкаф (узел ввода воды)')
  drawViewTitle(sheet, view ? 'ВИД СПЕРЕДИ (НАД ИНСТАЛЛЯЦИЕЙ)' : 'ВИД СПЕРЕДИ (РАСКЛАДКА)', scale)
  const front = view
    ? drawInstallFront(sheet, layout, view, placement, options)
    : drawFront(sheet, layout, placement, options)

  sheet.text(schemeX, TITLES_Y, 'СХЕМА ПОДКЛЮЧЕНИЙ', { h: 3 })
  const drawn = drawCabinetScheme(
    sheet,
    { plan, rooms, cabinet, layout, positions },
    { x0: schemeX, y0: CONTENT.top + 6, x1: CONTENT.right },
  )
  const tableY = drawn.y1 + 6
  drawPositionTable(sheet, schemeX, tableY, positions)
  const notes = cabinetNotes(cabinet, layout, scheme)
  drawCabinetNotes(sheet, schemeX + TABLE_WIDTH + 5, tableY + 2, notes)

  const missing = placePositions(sheet, layout, front, positions, {
    x0: CONTENT.left,
    y0: CONTENT.top + 4,
    x1: Math.min(schemeX - 4, front.dimsX - 1),
    y1: Math.min(CONTENT.bottom, front.dimsY - 1),
  })
  return { sheet, scale, layout, positions, missing, placement }
}

const TITLES_Y = CONTENT.top + 2

function drawViewTitle(sheet: Sheet, title: string, scale: string): void {
  const x = CONTENT.left + 1
  sheet.text(x, TITLES_Y, title, { h: 3 })
  sheet.text(x + textWidth(title, 3) + 3, TITLES_Y, `М ${scale}`, { color: INK.gray })
}

const COLUMNS: readonly TableColumn[] = [
  { title: 'Поз.', width: 10, align: 'middle' },
  { title: 'Наименование', width: 98 },
  { title: 'Кол.', width: 13, align: 'middle' },
]
const TABLE_WIDTH = COLUMNS.reduce((sum, { width }) => sum + width, 0)
const TITLE_BLOCK_TOP = FRAME.y1 - STAMP.height

const LEAST_TABLE_H = 1.45
/** By then rows are as low as letters allow. */
const TABLE_STEPS = 15

/** A long table gets smaller letters and lower rows, step by step. */
function drawPositionTable(
  sheet: Sheet,
  x: number,
  y: number,
  positions: readonly CabinetPosition[],
): void {
  const rows = positions.map(({ pos, name, qty }) => [String(pos), name, qty])
  const draw = (on: Sheet, shrunk: number) => {
    const h = Math.max(LEAST_TABLE_H, 1.8 - 0.05 * shrunk)
    const rowH = 4.6 - 0.1 * shrunk
    return drawTable(on, x, y, COLUMNS, rows, { h, rowH, pad: Math.min(1.4, rowH - 1.6 * h) })
  }
  const isTooLong = (shrunk: number) => draw(scratch(), shrunk) > TITLE_BLOCK_TOP - 2
  let shrunk = 0
  while (shrunk < TABLE_STEPS && isTooLong(shrunk)) shrunk += 1
  draw(sheet, shrunk)
}

function drawCabinetNotes(sheet: Sheet, x: number, y: number, notes: readonly SheetNote[]): void {
  const draw = (on: Sheet, h: number) => drawNotes(on, x, y, CONTENT.right - x, notes, { h })
  draw(
    sheet,
    shrink(2, 0.1, 1.3, (h) => draw(scratch(), h) > TITLE_BLOCK_TOP - 3),
  )
}

/** To measure what is drawn on it. */
function scratch(): Sheet {
  return new Sheet(A3.width, A3.height)
}
