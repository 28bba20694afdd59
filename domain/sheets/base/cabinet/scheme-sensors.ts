// The leak sensors of the connection scheme: a list beside their controller, or under it.

import type { SheetBox, SheetPoint } from '../boxes.ts'
import { fitCell } from '../cell-text.ts'
import { CABLE_INK, LW, PAPER } from '../inks.ts'
import { svgNumber } from '../svg-number.ts'
import { glyphSafe, textWidth } from '../text.ts'
import { SMALL_H } from './letters.ts'
import { cableDash } from './mounting.ts'
import type { BoardFeed } from './scheme-board.ts'
import { positionOf, rightLimit, type SchemeScene } from './scheme-scene.ts'
import { wallSensorLabels } from './sensor-labels.ts'

const CABLE = { color: CABLE_INK, dash: cableDash('valve') }
const SENSOR_PITCH = 3.6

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

/** `box` is the controller, `feed` its supply, `low` where that ends; returns where the sensors end. */
export function drawSensors(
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
  sheet.rect(x + 2.4, y - 1, 3.4, 2, { w: LW.main, fill: PAPER, color: CABLE_INK })
  const wave = `M${svgNumber(x + 2.8)},${svgNumber(y + 0.3)} q0.4,-0.6 0.8,0 t0.8,0 t0.8,0`
  sheet.path(wave, { w: LW.hair, color: CABLE_INK })
  fitCell(sheet, x + 7.2, y, room, SENSOR_PITCH, text, { h: SMALL_H })
  const end = x + 7.2 + Math.min(room, textWidth(text, SMALL_H))
  sheet.occupy({ x0: x, x1: end, y0: y - 1, y1: y + 1 })
}
