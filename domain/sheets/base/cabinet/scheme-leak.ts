// The leak protection of the connection scheme: the controller under the cold line, cables to the drives
// of the valves and to the meters, its supply, and the sensors.

import { fittedItem } from '../../../design/water-cabinet/cabinet.ts'
import type { SheetBox, SheetPoint } from '../boxes.ts'
import { fitCell } from '../cell-text.ts'
import { CABLE_INK, INK, LW } from '../inks.ts'
import { glyphSafe, textWidth } from '../text.ts'
import { cableDash } from './mounting.ts'
import { type BoardFeed, drawPower, feedFromBoard, groupText } from './scheme-board.ts'
import { manifoldOf, positionOf, type SchemeScene, SMALL_H, TEXT_H } from './scheme-scene.ts'
import type { DrawnFitting } from './scheme-waters.ts'
import { wallSensorLabels } from './sensor-labels.ts'

const CONTROLLER = { width: 30, height: 10 }
const CABLE = { color: CABLE_INK, dash: cableDash('valve') }
const SENSOR_PITCH = 3.6

interface Cable {
  kind: 'valve' | 'pulse'
  points: readonly SheetPoint[]
}

/** Where the leak protection ends, and how it is fed. */
export interface DrawnProtection {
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
  if (!fittedItem(cabinet, 'leak_controller')) {
    if (!fittedItem(cabinet, 'leak_valve')) return { bottom, feeds: [] }
    const warning = 'Краны с электроприводом без контроллера — подключить некуда'
    sheet.text(x0 + 20, bottom + 3, warning, { h: SMALL_H, color: INK.note })
    return { bottom: bottom + 6, feeds: [] }
  }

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

    const start: SheetPoint = isValve ? [x, y + 5.2] : [x + 1.8, y + 1.7]
    const kind = isValve ? 'valve' : 'pulse'
    if (water === 'cold') return [{ kind, points: [start] }]
    const turn = y + 8.5
    const between = x + step / 2
    return [{ kind, points: [start, [start[0], turn], [between, turn]] }]
  })
}

/** Under the ends of its cables, clear of the board's lines to it. */
function controllerBox({ input, x0, lineY }: SchemeScene, cables: readonly Cable[]): SheetBox {
  const ends = cables.map(({ points }) => points.at(-1)![0])
  let left = ends.length > 0 ? Math.min(...ends) - 4 : x0 + 40
  let right = ends.length > 0 ? Math.max(...ends) + 4 : left + CONTROLLER.width
  const missing = Math.max(0, CONTROLLER.width - (right - left))
  left -= missing / 2
  right += missing / 2
  const leftmost = x0 + 9 + (fittedItem(input.cabinet, 'leak_ups') ? 4 : 10)
  const shift = Math.max(0, leftmost - left)
  const y0 = lineY.cold + 16
  return { x0: left + shift, x1: right + shift, y0, y1: y0 + CONTROLLER.height }
}

function drawController(scene: SchemeScene, box: SheetBox): void {
  const { sheet } = scene
  const { x0, x1, y0, y1 } = box
  const middle = (x0 + x1) / 2
  sheet.rect(x0, y0, x1 - x0, y1 - y0, { w: LW.main, fill: '#fff' })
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
  const volts = fittedItem(input.cabinet, 'leak_controller')?.variant === 'basic' ? 220 : 12
  const has = (kind: Cable['kind']) => cables.some((cable) => cable.kind === kind)
  const notes = [
    ...(has('valve') ? [`к приводам кранов, ${volts} В`] : []),
    ...(has('pulse') ? ['импульсы счётчиков'] : []),
  ]
  const x = box.x1 + 1.5
  const text = notes.join('; ')
  const isShort = x + textWidth(text, SMALL_H) <= rightLimit(scene, heaterBox)
  const lines = isShort ? [text] : notes
  lines.forEach((line, i) => {
    const y = box.y0 - 1.2 - (lines.length - 1 - i) * 1.6 * SMALL_H
    sheet.text(x, y, line, { h: SMALL_H, color: CABLE_INK })
  })
}

/** How far texts beside the controller may reach. */
function rightLimit({ input, manifoldX, x1 }: SchemeScene, heaterBox: SheetBox | null): number {
  return heaterBox?.x0 ?? (manifoldOf(input.layout, 'cold') ? manifoldX - 3 : x1)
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

  const battery = { x0: box.x0 + 4, x1: box.x0 + 14, y0: box.y1 + 4, y1: box.y1 + 10 }
  const x = box.x0 + 9
  const y = box.y1 + 14
  sheet.rect(battery.x0, battery.y0, 10, 6, { w: LW.main, fill: '#fff' })
  sheet.occupy(battery)
  sheet.text(x, battery.y0 + 3.8, 'ИБП', { h: SMALL_H, anchor: 'middle', free: true })
  drawPower(scene, x, battery.y0, x, box.y1)
  const number = positionOf(scene, 'leak_ups')
  if (number !== undefined) {
    const style = { h: SMALL_H, color: INK.gray }
    sheet.text(battery.x1 + 1.5, battery.y0 + 4.4, `поз. ${number}`, style)
  }
  const feed = feedFromBoard(scene, y, x, text)
  drawPower(scene, x, y, x, battery.y1)
  return { feed, low: y + 2 }
}

/** The sensors with their places; the first of each kind bears its position. */
function sensorTexts(scene: SchemeScene): string[] {
  const { rooms, plan, cabinet } = scene.input
  const inside = cabinet.sensors.cabinet
  const wall = wallSensorLabels(rooms, plan.plumbing?.inlet.leak?.sensorIds ?? [])
  const cabinetText =
    inside > 1 ? `в шкафу, ${inside} шт.: под узлом и гребёнкой` : 'в шкафу, на полу под узлом'
  const numbered = (text: string, key: 'wall_sensor' | 'cabinet_sensor') => {
    const number = positionOf(scene, key)
    return number === undefined ? text : `${text}, поз. ${number}`
  }
  return [
    ...wall.map((text, i) => (i === 0 ? numbered(text, 'wall_sensor') : text)),
    ...(inside > 0 ? [numbered(cabinetText, 'cabinet_sensor')] : []),
  ].map(glyphSafe)
}

/** Beside the controller where they have room, otherwise under it; returns where they end. */
function drawSensors(
  scene: SchemeScene,
  box: SheetBox,
  feed: BoardFeed,
  low: number,
  heaterBox: SheetBox | null,
): number {
  const { sheet } = scene
  const texts = sensorTexts(scene)
  if (texts.length === 0) return low

  const width = 9 + Math.max(...texts.map((text) => textWidth(text, SMALL_H)))
  const isBeside = box.x1 + 4 + width <= rightLimit(scene, heaterBox)
  // Under the controller the trunk passes the text of its supply.
  const x = isBeside ? box.x1 + 4 : Math.min(box.x1 - 2, Math.max(box.x0 + 12, feed.textEnd + 2))
  const first = isBeside ? box.y0 + 6.4 : low + 6
  const last = first + (texts.length - 1) * SENSOR_PITCH
  const start: SheetPoint[] = isBeside
    ? [
        [box.x1, box.y0 + 5],
        [x, box.y0 + 5],
      ]
    : [[x, box.y1]]
  sheet.polyline([...start, [x, first]], CABLE)
  if (texts.length > 1) sheet.line(x, first, x, last, CABLE)

  const room = rightLimit(scene, heaterBox) - x - 7.2
  texts.forEach((text, i) => {
    drawSensor(scene, x, first + i * SENSOR_PITCH, text, room)
  })
  const [headingX, headingY] = isBeside ? [x + 7.2, first - 2.6] : [x + 1.5, first - 1.6]
  sheet.text(headingX, headingY, 'датчики протечки', { h: SMALL_H, color: CABLE_INK })
  return Math.max(low, last + 2)
}

/** A box with a wave in it, and its text no wider than `room`. */
function drawSensor(
  { sheet }: SchemeScene,
  x: number,
  y: number,
  text: string,
  room: number,
): void {
  sheet.line(x, y, x + 2.4, y, { color: CABLE_INK })
  sheet.rect(x + 2.4, y - 1, 3.4, 2, { w: LW.main, fill: '#fff', color: CABLE_INK })
  const wave = `M${x + 2.8},${y + 0.3} q0.4,-0.6 0.8,0 t0.8,0 t0.8,0`
  sheet.path(wave, { w: LW.hair, color: CABLE_INK })
  fitCell(sheet, x + 7.2, y, room, SENSOR_PITCH, text, { h: SMALL_H })
  const end = x + 7.2 + Math.min(room, textWidth(text, SMALL_H))
  sheet.occupy({ x0: x, x1: end, y0: y - 1, y1: y + 1 })
}
