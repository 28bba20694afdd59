// The flat's distribution board in the connection scheme, with a line to everything that it feeds.

import type { CircuitGroup } from '../../../design/groups/circuit-group.ts'
import type { DedicatedLine } from '../../../records/room.ts'
import { CABLE_SECTION_LABELS } from '../../../records/tech-plan.ts'
import { INK, LW, PAPER, POWER_INK } from '../inks.ts'
import { glyphSafe, textWidth } from '../text.ts'
import { SMALL_H } from './letters.ts'
import type { SchemeScene } from './scheme-scene.ts'

/** From the scheme's left edge: the board, the lines out of it, their texts. */
const BOARD_X = 1
const BOARD_WIDTH = 8
const LINES_X = 9
const TEXTS_X = 10.5

const BOARD_LINE = { color: POWER_INK, w: LW.main }

/** A line from the board, and how much of the board's height it takes. */
export interface BoardFeed {
  top: number
  bottom: number
  /** Where the texts beside it end on the right. */
  textEnd: number
}

/** Draws a line from the board to (endX, y), with its text over it or else under it. */
export function feedFromBoard(
  { sheet, x0 }: SchemeScene,
  y: number,
  endX: number,
  text: string,
): BoardFeed {
  const safe = glyphSafe(text)
  const start = x0 + TEXTS_X
  const end = start + textWidth(safe, SMALL_H)
  const isAbove =
    end <= endX - 1 && sheet.isFree({ x0: start, x1: end, y0: y - 2.6, y1: y - 0.52 }, 0.3)
  sheet.line(x0 + LINES_X, y, endX, y, BOARD_LINE)
  sheet.occupy({ x0: x0 + LINES_X, x1: endX, y0: y - 0.4, y1: y + 0.4 })
  sheet.text(start, isAbove ? y - 1 : y + 2.7, safe, { h: SMALL_H, color: INK.gray })
  return { top: y - 3.5, bottom: y + (isAbove ? 3 : 4.5), textEnd: end }
}

/** A supply line beside the board: from a box to what it feeds. */
export function drawPower(
  { sheet }: SchemeScene,
  x1: number,
  y1: number,
  x2: number,
  y2: number,
): void {
  sheet.line(x1, y1, x2, y2, BOARD_LINE)
}

export function drawBoard({ sheet, x0 }: SchemeScene, feeds: readonly BoardFeed[]): void {
  if (feeds.length === 0) return

  const top = Math.min(...feeds.map((feed) => feed.top))
  const bottom = Math.max(...feeds.map((feed) => feed.bottom))
  const x = x0 + BOARD_X
  sheet.rect(x, top, BOARD_WIDTH, bottom - top, { w: LW.main, fill: PAPER })
  sheet.occupy({ x0: x, x1: x + BOARD_WIDTH, y0: top, y1: bottom })
  const label = { h: 2.2, anchor: 'middle', free: true } as const
  sheet.text(x + BOARD_WIDTH / 2, (top + bottom) / 2 + 1, 'ЩР', label)
}

/** The circuit group of this appliance, "гр.7, 3×2,5, C16"; null while the flat has none. */
export function groupText(groups: readonly CircuitGroup[], line: DedicatedLine): string | null {
  const group = groups.find((one) => one.line === line)
  if (!group) return null
  const { number, cable, breaker } = group
  return `гр.${number}, ${CABLE_SECTION_LABELS[cable]}, ${breaker.curve}${breaker.amps}`
}
