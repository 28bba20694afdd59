// The supply at the top left of the panel's diagram: from the floor's panel through the input devices
// down to the L bus.
//
//    │  QF0 C40, 2P
//    ┴  KV1 реле напряжения 50 А
//    │  QD0 УЗО 40 А, 100 мА, S
//    ├──FV1 УЗИП тип 2
//   ═╧═ L

import { type PowerPanel, ratingText } from '../../../design/power-panel.ts'
import { INK, LW } from '../../base/inks.ts'
import {
  breakerSymbol,
  junction,
  rcdSymbol,
  relaySymbol,
  spdSymbol,
} from '../../base/schematic-symbols.ts'
import type { Sheet } from '../../base/sheet.ts'
import { voltageRelayAmps } from './devices.ts'

const MAIN = { w: LW.main }

export const INPUT_X = 89
export const L_BUS_Y = 88

const FEED_TEXT = { x: 86, y: 23 }
const FEED_TOP = 25
const BREAKER = { top: 29, bottom: 49 }
const FIRE_RCD_H = 20
/** The surge protector's branch never comes nearer to the bus. */
const LOWEST_SPD = 76
/** From the input line to the texts beside a device, and from these to the second line. */
const TEXT_GAP = { breaker: 4, others: 6 }
const SECOND_LINE = 4

export type InputPanel = Pick<PowerPanel, 'input' | 'voltageRelay' | 'fireRcd' | 'spd'>

/** Returns the right ends of the feed's text and of the devices' labels. */
export function drawInputDevices(
  sheet: Sheet,
  panel: InputPanel,
): { feedRight: number; labelsRight: number } {
  const { input, voltageRelay, fireRcd, spd } = panel
  let labelsRight = INPUT_X
  const label = (x: number, y: number, text: string, purpose?: string) => {
    const boxes = [sheet.text(x, y, text, { h: 2.2 })]
    if (purpose) {
      boxes.push(sheet.text(x, y + SECOND_LINE, purpose, { h: 1.9, color: INK.gray }))
    }
    labelsRight = Math.max(labelsRight, ...boxes.map(({ x1 }) => x1))
  }

  const feed = sheet.text(FEED_TEXT.x, FEED_TEXT.y, '~230 В, 50 Гц, от этажного щита', { h: 2.2 })
  sheet.line(INPUT_X, FEED_TOP, INPUT_X, BREAKER.top, MAIN)
  breakerSymbol(sheet, INPUT_X, BREAKER.top, BREAKER.bottom)
  const inputText = `QF0 ${ratingText(input)}`
  label(INPUT_X + TEXT_GAP.breaker, BREAKER.top + 9, inputText, 'вводной автомат')

  const textX = INPUT_X + TEXT_GAP.others
  let y = BREAKER.bottom
  if (voltageRelay) {
    const relay = `KV1 реле напряжения ${voltageRelayAmps(input.amps)} А`
    label(textX, y + 7.4, relay, 'отключает при скачках напряжения')
    y = relaySymbol(sheet, INPUT_X, y)
  }
  if (fireRcd) {
    const selective = fireRcd.selective ? ', S' : ''
    sheet.line(INPUT_X, y, INPUT_X, y + 2, MAIN)
    rcdSymbol(sheet, INPUT_X, y + 2, y + FIRE_RCD_H)
    label(textX, y + 9, `QD0 УЗО ${input.amps} А, ${fireRcd.ma} мА${selective}`, 'противопожарное')
    y += FIRE_RCD_H
  }
  if (spd) {
    const branch = Math.min(y + 4, LOWEST_SPD)
    const spdX = INPUT_X + 8
    sheet.line(INPUT_X, branch, spdX, branch, MAIN)
    junction(sheet, INPUT_X, branch)
    spdSymbol(sheet, spdX, branch + 3)
    label(spdX + 4, branch + 3.4, 'FV1 УЗИП тип 2')
  }
  sheet.line(INPUT_X, y, INPUT_X, L_BUS_Y, MAIN)
  return { feedRight: feed.x1, labelsRight }
}
