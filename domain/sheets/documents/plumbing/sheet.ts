// The scheme of a flat's water supply and sewer, without a scale: the inlet with its fittings, the buses
// of cold water, hot water and sewer, and a pipe from them to every outlet.

import { asSentence, formatNumberRu } from '../../../language/words.ts'
import { shrink } from '../../base/cell-text.ts'
import { A3, drawFrame, FRAME, type SheetFrame, STAMP } from '../../base/frames.ts'
import { INK } from '../../base/inks.ts'
import { drawNotes, drawTitle, notesHeight, type SheetNote } from '../../base/notes.ts'
import { Sheet } from '../../base/sheet.ts'
import { glyphSafe } from '../../base/text.ts'
import type { SheetRoom } from '../../plans/flat-blocks.ts'
import { headingCell } from '../cells.ts'
import { drawBusCaptions } from './bus-captions.ts'
import { drawBuses, drawFeeds } from './buses.ts'
import { drawInletRow, drawInletTitle, drawLeakBox } from './inlet-row.ts'
import { drawOutletColumns, drawOutletTable } from './outlets.ts'
import { type DrawnScheme, placeSections, schemeColumns } from './sections.ts'

export const PLUMBING_SHEET_TITLE = 'Принципиальная схема водоснабжения и канализации'

export interface PlumbingSheetInput {
  scheme: DrawnScheme
  rooms: readonly SheetRoom[]
}

/** What the scheme shows at these heights. */
const BANDS = [
  [20, 72, 'Ввод от стояка: узел ввода, арматура'],
  [72, 98, 'Распределение: гребёнки коллектора или магистрали; лежак канализации'],
  [98, 152, 'Трубопровод к выводу прибора: материал, длина'],
] as const

const NOTES = { x: FRAME.x0 + 6, width: FRAME.x1 - STAMP.width - 8 - FRAME.x0 - 6 }

export function plumbingSheet(input: PlumbingSheetInput, frame: SheetFrame): string {
  return drawPlumbingSheet(input, frame).toString()
}

export function drawPlumbingSheet({ scheme, rooms }: PlumbingSheetInput, frame: SheetFrame): Sheet {
  const sheet = new Sheet(A3.width, A3.height)
  drawFrame(sheet, { ...frame, title: PLUMBING_SHEET_TITLE, scale: '—' })
  drawTitle(sheet, FRAME.x0 + 6, FRAME.y0 + 10, PLUMBING_SHEET_TITLE)
  for (const [top, bottom, text] of BANDS) headingCell(sheet, 25, top, 42, bottom - top, text)

  const sections = placeSections(schemeColumns(scheme))
  const { ends, right } = drawInletRow(sheet, scheme)
  drawInletTitle(sheet, scheme.inlet, rooms)
  drawFeeds(sheet, scheme, sections, ends)
  drawBuses(sheet, scheme, sections)
  drawBusCaptions(sheet, scheme, sections, rooms)
  drawOutletColumns(sheet, scheme, sections)
  const tableBottom = drawOutletTable(sheet, sections)
  drawLeakBox(sheet, scheme.inlet, right)

  const notes = plumbingNotes(scheme)
  const top = tableBottom + 7
  const bottom = FRAME.y1 - 3
  const h = shrink(2.2, 0.1, 1.8, (h) => top + notesHeight(notes, NOTES.width, h) > bottom)
  drawNotes(sheet, NOTES.x, top, NOTES.width, notes, { h })
  return sheet
}

function plumbingNotes({ pipes, reservePct, fromInlet, warnings }: DrawnScheme): SheetNote[] {
  const metres = [
    ['PEX 16', pipes.pex16],
    ['ППР 20', pipes.ppr20],
    ['ППР 25', pipes.ppr25],
    ['канализация ПП d50', pipes.sewer50],
    ['d110', pipes.sewer110],
  ] as const
  const list = metres
    .filter(([, length]) => length > 0)
    .map(([name, length]) => `${name} — ${formatNumberRu(length)} м`)
  const ways = fromInlet
    ? 'вода по трассе от узла ввода, канализация от стояка вдоль стен (без запаса)'
    : 'по трассе от стояка вдоль стен (без запаса)'
  const texts = [
    `Схема принципиальная, без масштаба. Длины у выводов — ${ways}; стояка на стенах нет — типовые.`,
    ...(list.length > 0
      ? [
          `Трубы воды и канализации с запасом ${reservePct} %, без подводки к радиаторам: ${list.join(', ')}.`,
        ]
      : []),
    'Уклон канализации: d50 — 0,025–0,03, d110 — 0,02 к стояку; унитаз — поближе к стояку.',
    'Горячая — слева, холодная — справа; межосевое у смесителя на стене — 150 мм.',
    'Краны, гребёнки, узел ввода и разъёмные соединения не замуровывать — люк или шкаф.',
  ]
  const disclaimer = 'Черновик для сантехника — проверьте перед монтажом.'
  return [
    ...texts.map((text) => ({ text })),
    ...[...warnings.map((warning) => asSentence(glyphSafe(warning))), disclaimer].map((text) => ({
      text,
      color: INK.note,
    })),
  ]
}
