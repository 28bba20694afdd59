// The leak protection of the connection scheme: the controller under the cold line, cables to the drives
// of the valves and to the meters, and its supply.

import { fittedItem } from '../../../design/cabinet-contents/cabinet.ts'
import type { SheetBox, SheetPoint } from '../boxes.ts'
import { CABLE_INK, INK, LW, PAPER } from '../inks.ts'
import { textWidth } from '../text.ts'
import { SMALL_H, TEXT_H } from './letters.ts'
import { cableDash } from './mounting.ts'
import { type BoardFeed, drawPower, feedFromBoard, groupText } from './scheme-board.ts'
import { positionOf, rightLimit, type SchemeScene } from './scheme-scene.ts'
import { drawSensors } from './scheme-sensors.ts'
import type { DrawnFitting } from './scheme-waters.ts'

/**
 * The width is a minimum: controllerBox widens the box when the cable ends lie further apart. The
 * height is fixed.
 */
const CONTROLLER = { width: 30, height: 10 }
const CABLE = { color: CABLE_INK, dash: cableDash('valve') }

/**
 * Points run from the fitting towards the controller. The last drop isn't among them, since the
 * controller's place is worked out from these ends and drawLeakProtection adds it afterwards.
 */
interface Cable {
  kind: 'valve' | 'pulse'
  points: readonly SheetPoint[]
}

/** Where the leak protection ends, and how it is fed. */
interface DrawnProtection {
  bottom: number
  feeds: readonly BoardFeed[]
}

/** `heaterBox` is the heater to the right of it, if there is one. */
export function drawLeakProtection(
  scene: SchemeScene,
  fittings: readonly DrawnFitting[],
  heaterBox: SheetBox | null,
): DrawnProtection {
  const { sheet, input, x0, lineY } = scene
  const { cabinet } = input
  const bottom = lineY.cold + 10
  // Valves alone get a warning and 6 mm for it; with neither valves nor controller nothing is
  // drawn, and no supply is reported in either case.
  if (!fittedItem(cabinet, 'leak_controller')) {
    if (!fittedItem(cabinet, 'leak_valve')) return { bottom, feeds: [] }
    const warning = 'Краны с электроприводом без контроллера — подключить некуда'
    sheet.text(x0 + 20, bottom + 3, warning, { h: SMALL_H, color: INK.note })
    return { bottom: bottom + 6, feeds: [] }
  }

  // The order matters: the box is placed from the cable ends, and the sensors come last because
  // they need the supply's `low` and `textEnd` to keep clear of it.
  const cables = leakCables(scene, fittings)
  const box = controllerBox(scene, cables)
  drawController(scene, box)
  for (const { kind, points } of cables) {
    const [x] = points.at(-1)!
    sheet.polyline([...points, [x, box.y0]], { ...CABLE, dash: cableDash(kind) })
  }
  noteCables(scene, box, cables, heaterBox)
  const { feed, low } = feedController(scene, box)
  const lowest = drawSensors(scene, box, feed, low, heaterBox)
  return { bottom: Math.max(lowest, box.y1) + 2, feeds: [feed] }
}

/** Cold cables go straight down; hot ones pass the cold line between its fittings. */
function leakCables(scene: SchemeScene, fittings: readonly DrawnFitting[]): Cable[] {
  const { input, lineY, step } = scene
  const hasPulse = fittedItem(input.cabinet, 'water_meter')?.variant === 'pulse'
  return fittings.flatMap(({ water, key, x }): Cable[] => {
    const y = lineY[water]
    const isValve = key === 'leak_valve'
    if (!isValve && !(key === 'water_meter' && hasPulse)) return []

    // A valve's cable starts at the lower edge of its drive, which drawDrive ends at y + 5.2.
    const start: SheetPoint = isValve ? [x, y + 5.2] : [x + 1.8, y + 1.7]
    const kind = isValve ? 'valve' : 'pulse'
    if (water === 'cold') return [{ kind, points: [start] }]
    const turn = y + 8.5
    // Fittings of both waters stand in the middles of the same slots, so half a step to the right
    // is a slot's border, clear of the cold fittings' middles. With a step of 8.5 and x = 40 the
    // cable turns down at 44.25.
    const between = x + step / 2
    return [{ kind, points: [start, [start[0], turn], [between, turn]] }]
  })
}

/** Under the ends of its cables, clear of the board's lines to it. */
function controllerBox({ input, x0, lineY }: SchemeScene, cables: readonly Cable[]): SheetBox {
  const ends = cables.map(({ points }) => points.at(-1)![0])
  // Without cables the box starts 40 mm from the scheme's left edge. With ends at 60 and 72 the
  // edges are first 56 and 76; the missing 10 mm go half to each side, giving 51 and 81.
  let left = ends.length > 0 ? Math.min(...ends) - 4 : x0 + 40
  let right = ends.length > 0 ? Math.max(...ends) + 4 : left + CONTROLLER.width
  const missing = Math.max(0, CONTROLLER.width - (right - left))
  left -= missing / 2
  right += missing / 2
  // The supply comes up 9 mm inside the box with a battery and 6 mm without, so this keeps it at
  // least 22 or 25 mm from the scheme's left edge. The shift moves both edges, so the width holds.
  const leftmost = x0 + 9 + (fittedItem(input.cabinet, 'leak_ups') ? 4 : 10)
  const shift = Math.max(0, leftmost - left)
  const y0 = lineY.cold + 16
  return { x0: left + shift, x1: right + shift, y0, y1: y0 + CONTROLLER.height }
}

function drawController(scene: SchemeScene, box: SheetBox): void {
  const { sheet } = scene
  const { x0, x1, y0, y1 } = box
  const middle = (x0 + x1) / 2
  sheet.rect(x0, y0, x1 - x0, y1 - y0, { w: LW.main, fill: PAPER })
  sheet.occupy(box)
  sheet.text(middle, y0 + 4, 'Контроллер защиты', { h: TEXT_H, anchor: 'middle' })
  const number = positionOf(scene, 'leak_controller') ?? '—'
  const style = { h: SMALL_H, anchor: 'middle', color: INK.gray } as const
  sheet.text(middle, y0 + 7.6, `от протечек, поз. ${number}`, style)
}

/** What the cables are for; in two lines where one is too long. */
function noteCables(
  scene: SchemeScene,
  box: SheetBox,
  cables: readonly Cable[],
  heaterBox: SheetBox | null,
): void {
  const { sheet, input } = scene
  // Any variant but `basic`, an unset one included, counts as 12 V.
  const volts = fittedItem(input.cabinet, 'leak_controller')?.variant === 'basic' ? 220 : 12
  const has = (kind: Cable['kind']) => cables.some((cable) => cable.kind === kind)
  const notes = [
    ...(has('valve') ? [`к приводам кранов, ${volts} В`] : []),
    ...(has('pulse') ? ['импульсы счётчиков'] : []),
  ]
  if (notes.length === 0) return

  const x = box.x1 + 1.5
  const text = notes.join('; ')
  const isShort = x + textWidth(text, SMALL_H) <= rightLimit(scene, heaterBox)
  const lines = isShort ? [text] : notes
  lines.forEach((line, i) => {
    // The last line stays 1.2 mm above the box and an earlier one goes higher, so a second line
    // doesn't run into the controller.
    const y = box.y0 - 1.2 - (lines.length - 1 - i) * 1.6 * SMALL_H
    sheet.text(x, y, line, { h: SMALL_H, color: CABLE_INK })
  })
}

/** From the board, by way of the controller's battery where there is one. */
function feedController(scene: SchemeScene, box: SheetBox): { feed: BoardFeed; low: number } {
  const { sheet, input } = scene
  const { cabinet, plan } = input
  const hasBattery = fittedItem(cabinet, 'leak_ups') !== undefined
  const usual = hasBattery ? 'отдельная линия, УЗО 30 мА' : 'розетка у шкафа, УЗО 30 мА'
  const text = `~230 В: ${groupText(plan.groups, 'leak_controller') ?? usual}`
  if (!hasBattery) {
    const x = box.x0 + 6
    const y = box.y1 + 4
    const feed = feedFromBoard(scene, y, x, text)
    drawPower(scene, x, y, x, box.y1)
    return { feed, low: y + 2 }
  }

  // The battery hangs 4 mm under the controller with its middle at box.x0 + 9, the supply's x, so
  // both pieces of the power line lie on one vertical.
  const battery = { x0: box.x0 + 4, x1: box.x0 + 14, y0: box.y1 + 4, y1: box.y1 + 10 }
  const x = box.x0 + 9
  const y = box.y1 + 14
  sheet.rect(battery.x0, battery.y0, 10, 6, { w: LW.main, fill: PAPER })
  sheet.occupy(battery)
  sheet.text(x, battery.y0 + 3.8, 'ИБП', { h: SMALL_H, anchor: 'middle', free: true })
  drawPower(scene, x, battery.y0, x, box.y1)
  const number = positionOf(scene, 'leak_ups')
  const style = { h: SMALL_H, color: INK.gray }
  const named =
    number === undefined
      ? battery
      : sheet.text(battery.x1 + 1.5, battery.y0 + 4.4, `поз. ${number}`, style)
  const feed = feedFromBoard(scene, y, x, text)
  drawPower(scene, x, y, x, battery.y1)
  // Sensors listed under the controller have their trunk to the right of `textEnd`, so it must
  // cover the battery's number as well as the supply's text.
  return { feed: { ...feed, textEnd: Math.max(feed.textEnd, named.x1) }, low: y + 2 }
}
