// The structural scheme of a flat's low-voltage panel: what comes in, what stands in the panel, and a
// line to every point; below them the metres of cable, the list of elements and the notes.

import { toTenths } from '../../../design/along-walls.ts'
import { outputsText } from '../../../design/plumbing/texts.ts'
import { formatNumberRu } from '../../../language/words.ts'
import { sum } from '../../../room/lists.ts'
import {
  LOW_VOLTAGE_CABLE_RESERVE_PCT,
  type LowVoltagePanelPlan,
} from '../../../techplan/low-voltage-panel.ts'
import { shrink } from '../../base/cell-text.ts'
import { A3, drawFrame, FRAME, type SheetFrame, STAMP } from '../../base/frames.ts'
import { INK } from '../../base/inks.ts'
import { drawNotes, drawTitle, notesHeight, type SheetNote } from '../../base/notes.ts'
import { Sheet } from '../../base/sheet.ts'
import { drawTable, type TableRow } from '../../base/tables.ts'
import type { SheetRoom } from '../../plans/flat-blocks.ts'
import { modulesText, portsText } from '../counts.ts'
import { drawEquipment, PANEL_X } from './equipment.ts'
import { type RowLayout, rowLayout } from './layout.ts'
import { lowVoltageRows } from './points.ts'

export const LOW_VOLTAGE_SHEET_TITLE = 'Структурная схема слаботочного щита ЩС'

/**
 * `rooms` should be the ones the plan was made from: the points are read from them, and the plan's
 * room ids are looked up in them.
 */
export interface LowVoltageSheetInput {
  lv: LowVoltagePanelPlan
  rooms: readonly SheetRoom[]
}

/**
 * Spread into both tables' options, and also used to work out their heights before they are drawn.
 * The two uses must agree, or the scheme gets the wrong amount of room.
 */
const TABLE = { rowH: 5.4, h: 2.1, pad: 2 }
const TABLE_TITLE_H = 7
const JOURNAL_X = FRAME.x0 + 6
/**
 * The journal's columns add up to 120, which leaves 8 mm between the tables. `NOTES.x` does the
 * same after the 128 mm of the list of elements, so a change of column widths has to be repeated
 * here.
 */
const ELEMENTS_X = JOURNAL_X + 128
const NOTES = { x: ELEMENTS_X + 136, bottom: FRAME.y1 - STAMP.height - 5 }

export function lowVoltageSheet(input: LowVoltageSheetInput, frame: SheetFrame): string {
  return drawLowVoltageSheet(input, frame).toString()
}

/**
 * The tables are measured first, since their height decides how much room the scheme has. Then the
 * rows are laid out, the panel and equipment drawn, and at last the tables and notes placed below
 * what was drawn. `lowVoltageSheet` turns the result into a string; tests use the sheet itself.
 */
export function drawLowVoltageSheet({ lv, rooms }: LowVoltageSheetInput, frame: SheetFrame): Sheet {
  const sheet = new Sheet(A3.width, A3.height)
  drawFrame(sheet, { ...frame, title: LOW_VOLTAGE_SHEET_TITLE, scale: '—' })
  drawTitle(sheet, FRAME.x0 + 6, FRAME.y0 + 10, LOW_VOLTAGE_SHEET_TITLE)

  const utp = `UTP Cat${lv.cable.category}`
  const rows = lowVoltageRows(rooms)
  const elements = elementRows(lv)
  // Three rows besides the rooms: the header, the sum and the metres with reserve. Five rooms give
  // 7 + 5.4 × 8 = 50.2 mm.
  const journalH = TABLE_TITLE_H + TABLE.rowH * (lv.byRoom.length + 3)
  // The list of elements stands above the title block.
  const elementsH = TABLE_TITLE_H + TABLE.rowH * (elements.length + 1) + 6
  const aboveStamp = STAMP.height + 4
  // The taller demand wins. The list of elements also counts the title block below it, so it can
  // decide the limit even when it has fewer rows than the journal.
  const tablesTop = FRAME.y1 - 4 - Math.max(journalH, elementsH + aboveStamp)
  const layout = rowLayout(rows, lv, tablesTop)

  // Drawn before the equipment, so that devices and lines lie over the outline. Without a panel
  // the 0 never wins in the maximum below.
  const panelBottom = hasPanel(lv) ? drawPanelOutline(sheet, lv, rooms, layout) : 0
  drawEquipment({ sheet, lv, rows, layout, utp })

  // The highest place a table may take: clear of the last row, and of the panel with the caption
  // written under its edge.
  const top = Math.max(layout.end + 8, panelBottom + 10)
  // Each table is set against the bottom of its space, and moves lower only when the scheme
  // reaches further down than that.
  drawJournal(sheet, Math.max(top, FRAME.y1 - 4 - journalH), lv, rooms, utp)
  const elementsTop = Math.max(top, FRAME.y1 - aboveStamp - elementsH)
  const columns = [
    { title: 'Поз.', width: 12, align: 'middle' },
    { title: 'Наименование', width: 104 },
    { title: 'Кол.', width: 12, align: 'middle' },
  ] as const
  drawTable(sheet, ELEMENTS_X, elementsTop, columns, elements, {
    ...TABLE,
    title: 'Перечень элементов',
  })
  drawSheetNotes(sheet, lowVoltageNotes(lv, rows.leak), layout.end + 4)
  return sheet
}

/** Intercoms alone need none. */
function hasPanel({ housing }: LowVoltagePanelPlan): boolean {
  return housing > 0
}

function elementRows(lv: LowVoltagePanelPlan): TableRow[] {
  const { housing, reservePct, router, switchPorts, poe, patchPanel, tvSplitter, points } = lv
  // Every possible element is listed with its count, and those with a count of 0 are dropped at
  // the end. Texts such as a switch with 0 ports are therefore built but never shown. Fittings in
  // the rooms have no position.
  const rows: [position: string, name: string, count: number][] = [
    [
      'ЩС',
      `Щит слаботочный (мультимедийный) на ${modulesText(housing)}, резерв ${reservePct} %`,
      hasPanel(lv) ? 1 : 0,
    ],
    ['A1', 'Роутер Wi-Fi — от провайдера или заказчика', router ? 1 : 0],
    [
      'A2',
      `Коммутатор на ${portsText(switchPorts)}${poe ? ' с PoE' : ''}`,
      switchPorts > 0 ? 1 : 0,
    ],
    ['X1', `Патч-панель на ${portsText(patchPanel)} RJ45`, patchPanel > 0 ? 1 : 0],
    ['A3', `Делитель ТВ на ${outputsText(tvSplitter)}`, tvSplitter > 0 ? 1 : 0],
    ['XS1', 'Розетка 230 В на DIN-рейку', lv.powerSockets],
    ['', `Розетка RJ45 Cat${lv.cable.category}`, points.internet],
    ['', 'Слаботочная розетка', points.other],
    ['', 'Розетка ТВ оконечная', points.tv],
    ['', 'Точка доступа Wi-Fi (PoE) — поставка заказчика', points.wifi],
    ['', 'Камера (PoE) — поставка заказчика', points.camera],
    ['', 'Трубка домофона — поставка заказчика', points.intercom],
  ]
  return rows
    .filter(([, , count]) => count > 0)
    .map(([position, name, count]) => [position, name, String(count)])
}

/** Returns the y of its bottom edge. */
function drawPanelOutline(
  sheet: Sheet,
  { housing, roomId, assumed, powerSockets }: LowVoltagePanelPlan,
  rooms: readonly SheetRoom[],
  { first, socketsTop, rj45, tv }: RowLayout,
): number {
  const { left, right } = PANEL_X
  // Follows the first row at 15 mm, but no higher than 18 below the frame. A first row at 30 below
  // it would give 15, so 18 is used; from 33 on the outline moves down with the row.
  const top = Math.max(FRAME.y0 + 18, first - 15)
  // TV rows stand below the network ones, so the last TV point is the lowest when there is one.
  const lastPoint = tv.at(-1) ?? rj45.at(-1) ?? first
  // The sockets' box is 10 high, so 14 leaves 4 mm under it. Without sockets the last point needs
  // its 8 mm at a tight pitch: at 1.5 `socketsTop` is only 7.5 below it.
  const bottom = Math.max(socketsTop + (powerSockets > 0 ? 14 : 0), lastPoint + 8)
  sheet.rect(left, top, right - left, bottom - top, { dash: '3 1.5' })

  const size = `ЩС — щит слаботочный (мультимедийный), корпус на ${modulesText(housing)}`
  sheet.text(left, top - 2, size)
  // Undefined both when the plan names no room and when the room is not in the list; either way
  // the caption asks for the place to be made clear. The doubt about an assumed place is added
  // only to a known room.
  const room = rooms.find(({ id }) => id === roomId)?.room.name
  const doubt = assumed ? ' — по правилу рядом с ЩР, уточните' : ''
  const place = room ? `место: ${room}${doubt}` : 'место не отмечено — уточните'
  sheet.text(left, bottom + 4.2, place, { h: 1.9, color: INK.gray })
  return bottom
}

/** Metres of cable by room; in a row of sums a missing cable is 0. */
function drawJournal(
  sheet: Sheet,
  top: number,
  { byRoom, cable }: LowVoltagePanelPlan,
  rooms: readonly SheetRoom[],
  utp: string,
): void {
  const columns = [
    { title: 'Помещение', width: 52 },
    { title: 'Точек', width: 16, align: 'middle' },
    { title: `${utp}, м`, width: 28, align: 'end' },
    { title: 'RG-6, м', width: 24, align: 'end' },
  ] as const
  // Sums are made from the plan's own metres and shortened only for print, so they are not a sum
  // of the printed figures.
  const metres = (value: number) => formatNumberRu(toTenths(value))
  const orDash = (value: number) => (value > 0 ? metres(value) : '—')
  // One row for each room of the plan, then the sum along the route, then the metres with reserve.
  // The last row takes its metres from `cable` as they are; the percentage here is only part of
  // its label.
  const rows = [
    ...byRoom.map(({ roomId, points, utpM, coaxM }) => {
      const name = rooms.find(({ id }) => id === roomId)?.room.name ?? '—'
      return [name, String(points), orDash(utpM), orDash(coaxM)]
    }),
    [
      'Всего по трассе',
      String(sum(byRoom.map(({ points }) => points))),
      metres(sum(byRoom.map(({ utpM }) => utpM))),
      metres(sum(byRoom.map(({ coaxM }) => coaxM))),
    ],
    [
      `С запасом ${LOW_VOLTAGE_CABLE_RESERVE_PCT} % — в смету`,
      '',
      orDash(cable.utpM),
      orDash(cable.coaxM),
    ],
  ]
  drawTable(sheet, JOURNAL_X, top, columns, rows, { ...TABLE, title: 'Кабельный журнал' })
}

function lowVoltageNotes(lv: LowVoltagePanelPlan, leakSensors: number): SheetNote[] {
  // Remarks on the router and PoE are gathered into one note, which is left out when neither
  // applies.
  const equipment = [
    ...(lv.router ? ['Роутер — от провайдера или заказчика.'] : []),
    ...(lv.poe ? ['PoE — питание точек Wi-Fi и камер по кабелю от коммутатора.'] : []),
  ]
  // The first note applies only where there is a panel, the one on separate conduits always, and
  // the one on leak sensors only when the rooms have them. The count comes from the rooms, not
  // from the plan.
  const texts = [
    ...(hasPanel(lv)
      ? [
          'Кабель — звездой от щита ЩС к каждой точке, без скруток и разветвлений; длины в журнале — по трассе до комнаты, спуск и 0,5 м на разделку с каждой стороны.',
        ]
      : []),
    'Слаботочные кабели — в отдельной гофре от силовых, пересечения с силовыми — под прямым углом, параллельно — не ближе 100 мм.',
    ...(equipment.length > 0 ? [equipment.join(' ')] : []),
    ...(leakSensors > 0
      ? [
          `Датчики протечки (${leakSensors} шт.) — к контроллеру защиты от протечек у узла ввода воды, не в щит ЩС (см. схему водоснабжения).`,
        ]
      : []),
  ]
  const disclaimer = 'Черновик для электрика — проверьте перед монтажом.'
  // The disclaimer is always the last note, and the only one with a colour of its own.
  return [...texts.map((text) => ({ text })), { text: disclaimer, color: INK.note }]
}

/** They end above the title block; `top` is where the scheme leaves them room. */
function drawSheetNotes(sheet: Sheet, notes: readonly SheetNote[], top: number): void {
  const width = FRAME.x1 - 6 - NOTES.x
  // The notes hang from a fixed bottom edge, so more text or larger letters move their top up
  // towards the scheme.
  const topAt = (h: number) => NOTES.bottom - notesHeight(notes, width, h)
  // Letters get smaller, from 2.2 down to 1.8, while the notes would start above `top`. At 1.8
  // they are drawn anyway, because staying clear of the title block comes first.
  const h = shrink(2.2, 0.1, 1.8, (height) => topAt(height) < top)
  drawNotes(sheet, NOTES.x, topAt(h), width, notes, { h })
}
