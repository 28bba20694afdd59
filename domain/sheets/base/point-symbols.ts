// Symbols of electrical and low-voltage points seen from above, with their inks, their legend texts and
// the abbreviations of appliances that have a power line of their own.
// A symbol stands on its wall and grows into the room. It takes no place on the sheet: callers do that.

import { DedicatedLine, type LowVoltageKind, type WallElement } from '../../records/room.ts'
import type { SheetBox, SheetPoint } from './boxes.ts'
import { INK, LW, PAPER } from './inks.ts'
import type { Sheet } from './sheet.ts'
import { legendMap, type WallMap, WallPen } from './wall-pen.ts'

export type PlanSymbolKind =
  | 'socket'
  | 'socket_wet'
  | 'socket_power'
  | 'cable_out'
  | 'internet'
  | 'tv'
  | 'intercom'
  | 'lv_other'
  | 'switch'
  | 'light'

export const SYMBOL_COLOR: Record<PlanSymbolKind, string> = {
  socket: INK.socket,
  socket_wet: INK.wet,
  socket_power: INK.power,
  cable_out: INK.socket,
  internet: INK.lowVoltage,
  tv: INK.lowVoltage,
  intercom: INK.lowVoltage,
  lv_other: INK.lowVoltage,
  switch: INK.black,
  light: INK.black,
}

/** What legends say. */
export const SYMBOL_LABELS: Record<PlanSymbolKind, string> = {
  socket: 'Розетка с заземлением, скрытой установки',
  socket_wet: 'Розетка влагозащищённая IP44 с заземлением',
  socket_power: 'Розетка силовая — отдельная линия от щита',
  cable_out: 'Вывод кабеля (подключение без розетки)',
  internet: 'Розетка интернет RJ45',
  tv: 'Розетка телевизионная',
  intercom: 'Домофон',
  lv_other: 'Слаботочная розетка',
  switch: 'Выключатель',
  light: 'Вывод под светильник',
}

/** Distance of the posts of a socket symbol. */
export const SYMBOL_PITCH = 2.5
/** How far a wall symbol reaches into the room, unless its item says otherwise. */
export const SYMBOL_DEPTH = 3

/** Appliances whose cable comes out of the wall without a socket. */
export const CABLE_OUT_LINES: readonly DedicatedLine[] = ['stove', 'warm_floor', 'flow_heater']

/** What stands beside the socket of an appliance with its own power line. */
export const LINE_ABBR: Record<DedicatedLine, string> = {
  stove: 'ВП',
  oven: 'ДШ',
  dishwasher: 'ПММ',
  washer: 'СМ',
  boiler: 'ВН',
  aircon: 'КОНД',
  warm_floor: 'ТП',
  dryer: 'СУШ',
  hood: 'ВЫТ',
  flow_heater: 'ПВН',
  gas_boiler: 'ГК',
  leak_controller: 'КЗП',
}

/** The abbreviations in words. */
export const LINE_ABBR_LABELS: Record<DedicatedLine, string> = {
  stove: 'варочная панель (плита)',
  oven: 'духовой шкаф',
  dishwasher: 'посудомоечная машина',
  washer: 'стиральная машина',
  boiler: 'водонагреватель',
  aircon: 'кондиционер',
  warm_floor: 'тёплый пол',
  dryer: 'сушильная машина',
  hood: 'вытяжка',
  flow_heater: 'проточный водонагреватель',
  gas_boiler: 'газовый котёл',
  leak_controller: 'контроллер защиты от протечек',
}

/** Notes that say what the abbreviations of these lines mean; none for none. */
export function abbreviationNotes(lines: ReadonlySet<DedicatedLine | undefined>): string[] {
  const texts = DedicatedLine.options
    .filter((line) => lines.has(line))
    .map((line) => `${LINE_ABBR[line]} — ${LINE_ABBR_LABELS[line]}`)
  return texts.length > 0 ? [`${texts.join(', ')}.`] : []
}

const LOW_VOLTAGE_SYMBOLS: Record<LowVoltageKind, PlanSymbolKind> = {
  internet: 'internet',
  wifi: 'internet',
  camera: 'internet',
  tv: 'tv',
  intercom: 'intercom',
  leak_sensor: 'lv_other',
  other: 'lv_other',
}

/** The symbol of a wall element, or null when it is no electrical point. */
export function planSymbolOf(element: WallElement, wet: boolean): PlanSymbolKind | null {
  switch (element.type) {
    case 'socket':
      if (!element.dedicatedLine) return wet ? 'socket_wet' : 'socket'
      return CABLE_OUT_LINES.includes(element.dedicatedLine) ? 'cable_out' : 'socket_power'
    case 'lowvoltage':
      return LOW_VOLTAGE_SYMBOLS[element.lowVoltage ?? 'internet']
    case 'switch':
    case 'light':
      return element.type
    default:
      return null
  }
}

const LV_PITCH = 2.8

/** What a low-voltage socket has in its square: Latin letters, besides the last. */
export const LV_LETTERS = { internet: '@', tv: 'TV', intercom: 'D', lv_other: 'СЛ' } as const

/** The width in sheet mm that a symbol takes along its wall. */
export function symbolWidth(kind: PlanSymbolKind, gangs = 1): number {
  const posts = Math.max(1, gangs)
  switch (kind) {
    case 'socket':
    case 'socket_wet':
    case 'socket_power':
      return SYMBOL_PITCH * posts + 0.9
    case 'internet':
    case 'tv':
    case 'intercom':
    case 'lv_other':
      return LV_PITCH * posts + 0.4
    default:
      return 3
  }
}

/** Draws a symbol with one post for each gang; returns how far it reaches. */
export function drawPlanSymbol(
  sheet: Sheet,
  kind: PlanSymbolKind,
  map: WallMap,
  gangs = 1,
): SheetBox {
  const pen = new WallPen(sheet, map, SYMBOL_COLOR[kind])
  switch (kind) {
    case 'socket':
    case 'socket_wet':
    case 'socket_power':
      drawSockets(pen, gangs, kind === 'socket' ? 'none' : SYMBOL_COLOR[kind])
      break
    case 'internet':
    case 'tv':
    case 'intercom':
    case 'lv_other':
      drawLetteredSquares(pen, gangs, LV_LETTERS[kind], { h: 1.15, drop: 0.55 })
      break
    case 'cable_out':
      drawCableOut(pen)
      break
    case 'switch':
      drawSimpleSwitch(pen)
      break
    case 'light':
      drawLight(pen)
      break
  }
  return pen.bounds
}

/** One gang of the symbol in a legend, standing on the line y. */
export function legendSymbol(sheet: Sheet, kind: PlanSymbolKind, x: number, y: number): void {
  drawPlanSymbol(sheet, kind, legendMap(x, y))
}

/** The middles of the gangs along the wall, around the symbol's own point. */
function gangMiddles(gangs: number, pitch: number): number[] {
  const posts = Math.max(1, gangs)
  return Array.from({ length: posts }, (_, i) => (i - (posts - 1) / 2) * pitch)
}

const HALF_CIRCLE: readonly SheetPoint[] = Array.from({ length: 15 }, (_, i) => {
  const angle = Math.PI * (1 - i / 14)
  return [1.1 * Math.cos(angle), 1.1 * Math.sin(angle)]
})

/** Half circles on the wall face, open or filled, each with its earth. */
function drawSockets(pen: WallPen, gangs: number, fill: string): void {
  const half = (SYMBOL_PITCH * Math.max(1, gangs)) / 2 + 0.2
  pen.line(-half, 0, half, 0)
  for (const middle of gangMiddles(gangs, SYMBOL_PITCH)) {
    const rim = HALF_CIRCLE.map(([u, v]): SheetPoint => [middle + u, v])
    pen.polyline(rim, { fill, close: fill !== 'none' })
    pen.line(middle, 0, middle, 2.3)
    pen.line(middle - 0.8, 2.3, middle + 0.8, 2.3)
  }
}

/** `drop` moves the letters down the sheet from the middle of their square. */
export function drawLetteredSquares(
  pen: WallPen,
  gangs: number,
  letters: string,
  { h, drop }: { h: number; drop: number },
): void {
  for (const middle of gangMiddles(gangs, LV_PITCH)) {
    const square: SheetPoint[] = [
      [middle - 1.3, 0.2],
      [middle + 1.3, 0.2],
      [middle + 1.3, 2.8],
      [middle - 1.3, 2.8],
    ]
    pen.polyline(square, { close: true, fill: PAPER })
    pen.letters(middle, 1.5, drop, letters, h)
  }
}

/** A dot, with the cable's tail behind the wall face. */
function drawCableOut(pen: WallPen): void {
  pen.circle(0, 1.4, 1.15, { fill: SYMBOL_COLOR.cable_out, w: 0 })
  pen.reach(-1.2, 0)
  pen.reach(1.2, 2.6)
  const tail: SheetPoint[] = [
    [0, 0.2],
    [0.6, -0.2],
    [-0.4, -0.6],
  ]
  pen.innerPolyline(tail, { w: LW.thin })
}

function drawSimpleSwitch(pen: WallPen): void {
  pen.circle(0, 1.1, 0.9, { fill: PAPER })
  pen.line(0.64, 1.74, 1.9, 3)
  pen.line(1.9, 3, 2.5, 2.4)
  pen.reach(-1, 0)
  pen.reach(2.6, 3.1)
}

function drawLight(pen: WallPen): void {
  const r = 1.4
  const middle = 1.6
  const d = r * Math.SQRT1_2
  pen.circle(0, middle, r, { fill: PAPER })
  pen.line(-d, middle - d, d, middle + d, { w: LW.thin })
  pen.line(-d, middle + d, d, middle - d, { w: LW.thin })
}
