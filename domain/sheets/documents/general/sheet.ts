// The general data, sheet 1 of a set: the legend of all symbols, the register of the sheets, reference
// documents, general notes, what to settle before anything is installed, and the flat in figures.
// Letters and rows get smaller until everything fits; all heights are known before anything is drawn.

import type { RoomAreas } from '../../../design/loads.ts'
import type { CeilingLightKind, RiserMedium } from '../../../records/room.ts'
import type { TechPlan } from '../../../techplan/tech-plan.ts'
import { A3, drawFrame3, FRAME, type FullFrameInfo } from '../../base/frames.ts'
import { drawTitle } from '../../base/notes.ts'
import { Sheet } from '../../base/sheet.ts'
import {
  type Block,
  type BlockDensity,
  notesBlock,
  type RegisteredSheet,
  registerBlock,
  tableBlock,
} from './blocks.ts'
import { legendRows } from './legend.ts'
import type { LegendRow } from './legend-rows.ts'
import {
  drawLegendTable,
  LEGEND_WIDTH,
  type LegendDensity,
  legendHeight,
  type MeasuredLegendRow,
  measureLegend,
  splitLegend,
} from './legend-table.ts'
import { clarifications, generalNotes, keyFacts, REFERENCE_DOCS } from './texts.ts'

export const GENERAL_SHEET_TITLE = 'Общие данные'

export interface GeneralSheetInput {
  /** The whole set in its order. */
  sheets: readonly RegisteredSheet[]
  plan: TechPlan
  areas: RoomAreas
  /** Of the flat's ceiling lights and risers, each once. */
  ceilingKinds: readonly CeilingLightKind[]
  riserMedia: readonly RiserMedium[]
  /** A toilet hangs on an installation frame. */
  installation: boolean
}

export type GeneralFrame = Omit<FullFrameInfo, 'title' | 'scale'>

interface Density extends BlockDensity {
  legend: LegendDensity
}

/** From loose to tight. */
const DENSITIES: readonly Density[] = [
  density([6.5, 2.1, 2.4], [2.1, 5.4], 2.1),
  density([5.6, 2, 2.4], [2.1, 5.4], 2.1),
  density([5, 1.9, 2.4], [2.1, 5.4], 2.1),
  density([4.6, 1.8, 2.4], [1.8, 5.4], 2.1),
  density([4.2, 1.7, 1.4], [1.7, 4.4], 2.1),
  density([4, 1.6, 1.2], [1.6, 4.1], 1.85),
]

function density(
  [row, h, pad]: readonly [number, number, number],
  [tableH, rowH]: readonly [number, number],
  notesH: number,
): Density {
  return { legend: { row, h, pad }, table: { h: tableH, rowH }, notesH }
}

const LEGEND_GAP = 4
const LEGEND = {
  x: FRAME.x1 - 5 - 2 * LEGEND_WIDTH - LEGEND_GAP,
  top: FRAME.y0 + 13,
  titleY: FRAME.y0 + 10,
}
const LEFT = FRAME.x0 + 6
/** Between one block and the next. */
const BLOCK_GAP = 6

export function generalSheet(input: GeneralSheetInput, frame: GeneralFrame): string {
  return drawGeneralSheet(input, frame).toString()
}

export function drawGeneralSheet(input: GeneralSheetInput, frame: GeneralFrame): Sheet {
  return generalSheetLayout(input, frame).sheet
}

/** Where nothing makes the content fit, it runs over the sheet and `fits` is false. */
export function generalSheetLayout(
  input: GeneralSheetInput,
  frame: GeneralFrame,
): { sheet: Sheet; fits: boolean } {
  const sheet = new Sheet(A3.width, A3.height)
  const { stampY } = drawFrame3(sheet, { ...frame, title: GENERAL_SHEET_TITLE, scale: '—' })
  drawTitle(sheet, LEFT, FRAME.y0 + 10, GENERAL_SHEET_TITLE)

  const { plan, ceilingKinds, riserMedia, installation } = input
  const rows = legendRows(sheet, plan, ceilingKinds, riserMedia, installation)
  const layout = chooseLayout(input, rows, stampY - 4)
  drawLegend(sheet, layout.legend, layout.density.legend.h)
  for (const { block, x, y, width } of layout.placed) block.draw(sheet, x, y, width)
  return { sheet, fits: layout.fits }
}

interface Layout {
  density: Density
  legend: readonly MeasuredLegendRow[][]
  placed: readonly PlacedBlock[]
  fits: boolean
}

/** The loosest layout that fits; the register is split only where none fits otherwise. */
function chooseLayout(
  input: GeneralSheetInput,
  rows: readonly LegendRow[],
  bottom: number,
): Layout {
  const content = contentOf(input)
  let tightest: Layout | null = null
  for (const registerParts of [1, 2, 3]) {
    for (const density of DENSITIES) {
      const legend = splitLegend(measureLegend(rows, density.legend))
      const legendBottom = LEGEND.top + Math.max(...legend.map(legendHeight))
      const areas: Area[] = [
        { x: LEFT, top: FRAME.y0 + 17, width: LEGEND.x - 8 - LEFT, bottom: FRAME.y1 - 4 },
        {
          x: LEGEND.x,
          top: legendBottom + BLOCK_GAP,
          width: 2 * LEGEND_WIDTH + LEGEND_GAP,
          bottom,
        },
      ]
      tightest = {
        density,
        legend,
        ...placeBlocks(blocksOf(content, density, registerParts), areas),
      }
      if (tightest.fits) return tightest
    }
  }
  return tightest!
}

/** The texts of a flat, which every layout sets anew. */
function contentOf({ sheets, plan, areas }: GeneralSheetInput) {
  return {
    sheets,
    notes: generalNotes(plan),
    toSettle: clarifications({ plan, areas }).map((text) => ({ text })),
    facts: keyFacts({ plan, areas }),
  }
}

function blocksOf(
  { sheets, notes, toSettle, facts }: ReturnType<typeof contentOf>,
  density: Density,
  registerParts: number,
): Block[] {
  return [
    registerBlock(sheets, density, registerParts),
    tableBlock(
      'Ведомость ссылочных документов',
      [{ title: 'Обозначение', width: 42 }, { title: 'Наименование' }],
      REFERENCE_DOCS,
      density,
    ),
    notesBlock('ОБЩИЕ УКАЗАНИЯ:', notes, density),
    ...(toSettle.length > 0
      ? [notesBlock('ДО МОНТАЖА УТОЧНИТЬ (по данным техплана):', toSettle, density)]
      : []),
    tableBlock(
      'Основные показатели',
      [{ title: 'Показатель', width: 58 }, { title: 'Значение' }],
      facts,
      density,
    ),
  ]
}

/** A column of the sheet that takes blocks from its top down. */
interface Area {
  x: number
  top: number
  width: number
  bottom: number
}

interface PlacedBlock {
  block: Block
  x: number
  y: number
  width: number
}

/** Each block goes where the one before it went, or to a later area; the last one takes what fits none. */
function placeBlocks(
  blocks: readonly Block[],
  areas: readonly Area[],
): { placed: PlacedBlock[]; fits: boolean } {
  const tops = areas.map(({ top }) => top)
  let from = 0
  let fits = true
  const placed = blocks.map((block) => {
    let index = from
    let height = block.height(areas[index]!.width)
    while (tops[index]! + height > areas[index]!.bottom && index < areas.length - 1) {
      index++
      height = block.height(areas[index]!.width)
    }
    const { x, width, bottom } = areas[index]!
    const y = tops[index]!
    if (y + height <= bottom) from = index
    else fits = false
    tops[index] = y + height + BLOCK_GAP
    return { block, x, y, width }
  })
  return { placed, fits }
}

function drawLegend(sheet: Sheet, tables: readonly MeasuredLegendRow[][], h: number): void {
  const middle = LEGEND.x + LEGEND_WIDTH + LEGEND_GAP / 2
  sheet.text(middle, LEGEND.titleY, 'Условные обозначения', { h: 3, anchor: 'middle' })
  tables.forEach((rows, i) => {
    drawLegendTable(sheet, LEGEND.x + i * (LEGEND_WIDTH + LEGEND_GAP), LEGEND.top, rows, h)
  })
}
