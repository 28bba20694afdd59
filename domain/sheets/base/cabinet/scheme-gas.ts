// Gas in the connection scheme: its riser, the pipe to the heater or to the stove, and the alarm that
// shuts its valve.

import { fittedItem } from '../../../design/cabinet-contents/cabinet.ts'
import type { SheetBox } from '../boxes.ts'
import { CABLE_INK, GAS_INK, INK, LW, PAPER } from '../inks.ts'
import { armatureSymbol } from '../schematic-symbols.ts'
import { SMALL_H, TEXT_H } from './letters.ts'
import { cableDash } from './mounting.ts'
import { type BoardFeed, feedFromBoard } from './scheme-board.ts'
import { burnsGas, heaterSign } from './scheme-heater.ts'
import { positionOf, type SchemeScene } from './scheme-scene.ts'
import { drawDrive } from './scheme-waters.ts'

/**
 * Draws the gas branch under the rest of the scheme, from the riser to the heater or to a box for
 * an appliance. `drawGas` first settles the height of the pipe, then draws the pipe and what it
 * ends at, and last either the alarm with its valve or a note that there is none. What it draws is
 * also marked as occupied on the sheet, apart from some texts and the alarm's cable. The result
 * tells the caller how far down the scheme now reaches and which lines the board has to feed.
 */
const GAS_LINE = { w: LW.main, color: GAS_INK, dash: '2.4 0.8' }

const APPLIANCE = { width: 16, height: 7 }

/**
 * `bottom` lies below what was drawn, and `feeds` is empty without an alarm, as nothing else here
 * takes a line from the board.
 */
interface DrawnGas {
  bottom: number
  feeds: readonly BoardFeed[]
}

/** `bottom` is where the scheme ends so far, `manifoldsBottom` where the labels of cold outputs do. */
export function drawGas(
  scene: SchemeScene,
  heaterBox: SheetBox | null,
  bottom: number,
  manifoldsBottom: number,
): DrawnGas {
  const { sheet, input, x0, manifoldX } = scene
  const { cabinet } = input
  // Null when the source burns no gas, and also when it does but no heater box was drawn; both
  // cases end at an appliance box instead.
  const burner = burnsGas(cabinet) ? heaterBox : null
  const x = x0 + 25
  // At the burner the pipe rises 3 inside the right edge, while `feedHeater` brings the supply in
  // 3 inside the left one, so the two stay apart.
  const end = burner ? burner.x1 - 3 : x + 78
  // The appliance box can reach under the labels of the cold outputs. With x0 = 0 it spans 103 to
  // 119, so a manifold at less than 125 counts as above it.
  const isUnderManifold = !burner && end + APPLIANCE.width > manifoldX - 6
  // With bottom = 60 and manifoldsBottom = 75 the pipe runs at 83 under the manifold, and at 68
  // elsewhere.
  const y = (isUnderManifold ? Math.max(bottom, manifoldsBottom) : bottom) + 8

  sheet.line(x, y - 3.5, x, y + 3.5, { w: 1.6 * LW.thick, color: GAS_INK })
  sheet.occupy({ x0: x - 0.8, x1: x + 0.8, y0: y - 3.5, y1: y + 3.5 })
  sheet.text(x - 1.4, y + 0.7, 'Ст. Г1', { h: SMALL_H, color: GAS_INK, anchor: 'end' })
  sheet.line(x, y, end, y, GAS_LINE)
  sheet.occupy({ x0: x, x1: end + 0.4, y0: y - 0.4, y1: y + 0.4 })
  if (burner) {
    sheet.line(end, y, end, burner.y1, GAS_LINE)
    sheet.occupy({ x0: end - 0.4, x1: end + 0.4, y0: burner.y1, y1: y })
  } else {
    // A gas heater without a box keeps its own sign here; any other source leaves the stove as
    // what burns the gas.
    drawAppliance(scene, end, y, burnsGas(cabinet) ? heaterSign(cabinet) : 'плита')
  }

  const service = 'Г1 — газ: врезка, кран и пуск — газовая служба'
  sheet.text(x + 2, y - 1.1, service, { h: SMALL_H, color: GAS_INK })
  if (fittedItem(cabinet, 'gas_alarm')) return drawAlarm(scene, x + 54, y)

  const warning = 'Сигнализатора загазованности нет — по нормам КР и РК нужен'
  sheet.text(x + 2, y + 4, warning, { h: SMALL_H, color: INK.note })
  return { bottom: y + 6, feeds: [] }
}

/** What burns the gas where the scheme has no heater between its waters. */
function drawAppliance({ sheet }: SchemeScene, x: number, y: number, name: string): void {
  const { width, height } = APPLIANCE
  const box = { x0: x, x1: x + width, y0: y - height / 2, y1: y + height / 2 }
  sheet.rect(x, box.y0, width, height, { w: LW.main, fill: PAPER })
  sheet.occupy(box)
  sheet.text(x + width / 2, y + 0.7, name, { h: SMALL_H, anchor: 'middle', free: true })
}

/** The valve on the pipe, and under it the alarm that shuts it. */
function drawAlarm(scene: SchemeScene, x: number, y: number): DrawnGas {
  const { sheet } = scene
  armatureSymbol(sheet, 'ball_valve', x, y, GAS_INK)
  drawDrive(sheet, x, y, GAS_INK, 'Э')
  // Covers the valve and its drive together, down to y + 5.2, where the cable from the alarm ends.
  sheet.occupy({ x0: x - 2.4, x1: x + 2.4, y0: y - 1.8, y1: y + 5.2 })

  const alarm = { x0: x - 10, x1: x + 10, y0: y + 9, y1: y + 16 }
  sheet.rect(alarm.x0, alarm.y0, 20, 7, { w: LW.main, fill: PAPER })
  sheet.occupy(alarm)
  sheet.text(x, y + 13.4, 'CH4 + CO', { h: TEXT_H, anchor: 'middle', free: true })
  sheet.line(x, alarm.y0, x, y + 5.2, { color: CABLE_INK, dash: cableDash('valve') })
  // The supply enters at y + 12.5, the middle of the alarm's height between y + 9 and y + 16, and
  // stops at its left edge.
  const feed = feedFromBoard(scene, y + 12.5, alarm.x0, '~230 В сигнализатору')

  const gray = { h: SMALL_H, color: INK.gray }
  const number = positionOf(scene, 'gas_alarm') ?? '—'
  sheet.text(x + 11.5, y + 11.6, `сигнализатор газа, поз. ${number}`, gray)
  sheet.text(x + 11.5, y + 14.8, 'закрывает клапан на газе сам', gray)
  return { bottom: y + 18, feeds: [feed] }
}
