// The line of one water in the connection scheme: its riser, its fittings in the order in which the water
// passes them, and its manifold or the arrow to the mains.

import { type ChainEntry, columnSequence } from '../../../design/cabinet/fitting-chain.ts'
import type { CabinetManifold } from '../../../design/cabinet/layout.ts'
import { fittedItem } from '../../../design/cabinet-contents/cabinet.ts'
import { WATER_LABELS, type Water } from '../../../records/water-cabinet.ts'
import { fitCell } from '../cell-text.ts'
import { INK, LW, PAPER } from '../inks.ts'
import { PIPE_SYSTEM_CODE, pipeLine } from '../pipe-systems.ts'
import { armatureSymbol, arrowHead, hammerSymbol } from '../schematic-symbols.ts'
import type { Sheet } from '../sheet.ts'
import { svgNumber } from '../svg-number.ts'
import { textWidth } from '../text.ts'
import { WATER_INK } from './front-pen.ts'
import { SMALL_H, TEXT_H } from './letters.ts'
import {
  hotBranchX,
  mainsText,
  manifoldOf,
  OUTPUT_PITCH,
  outputLabel,
  positionOf,
  type SchemeScene,
  writeNumber,
} from './scheme-scene.ts'

/** A fitting on its line. */
export interface DrawnFitting {
  water: Water
  key: ChainEntry['key']
  x: number
}

/** How far a symbol reaches below the pipe, and where its number stands. */
const BELOW_OTHERS = { symbol: 2, number: 4.8 }
/**
 * Symbols that hang lower than the others. Their numbers keep 3 mm below the symbol's edge, so the
 * two values change together.
 */
const BELOW: Partial<Record<ChainEntry['key'], typeof BELOW_OTHERS>> = {
  cartridge_filter: { symbol: 4.6, number: 7.6 },
  fine_filter: { symbol: 3.4, number: 6.4 },
}

/**
 * Returns the fittings from left to right. The list is empty both for a water that isn't drawn and
 * for hot water from the flat's own heater, whose line has no riser.
 */
export function drawWaterLine(scene: SchemeScene, water: Water): DrawnFitting[] {
  const { sheet, input, heater, riserX, slotsX, step, manifoldX, lineY } = scene
  const { cabinet, layout } = input
  const column = cabinet.waters.includes(water) ? columnSequence(cabinet, water) : []
  const isFedByHeater = water === 'hot' && heater === 'own'
  if (column.length === 0 && !isFedByHeater) return []

  const y = lineY[water]
  const color = WATER_INK[water]
  const hasManifold = manifoldOf(layout, water) !== undefined
  if (column.length > 0) drawRiserBar(sheet, riserX, y, color, `Ст. ${PIPE_SYSTEM_CODE[water]}`)
  // Hot water from the flat's own heater enters at the branch, 8 mm before the manifold, so the
  // line skips the riser and the slots.
  const start = column.length > 0 ? riserX : hotBranchX(scene)
  const end = hasManifold ? manifoldX : manifoldX + 3
  pipeLine(sheet, water, start, y, end, y)
  sheet.occupy({ x0: start, x1: end, y0: y - 0.5, y1: y + 0.5 })

  // Both waters share these middles, which lets the hot cables pass the cold line at slot borders.
  // With slotsX = 34 and a step of 8.5 the first two are 38.25 and 46.75.
  const slotMiddle = (i: number) => slotsX + (i + 0.5) * step
  const fittings = column.map(({ key }, i) => ({ water, key, x: slotMiddle(i) }))
  for (const fitting of fittings) drawFitting(scene, fitting)
  if (water === 'hot' && heater === 'backup') {
    // The bypass valve isn't in the column, so it takes the next slot: index 5 after five
    // fittings. slotCount adds 1 for it; without that it could stand past slotsEnd.
    const x = slotMiddle(column.length)
    armatureSymbol(sheet, 'ball_valve', x, y, color)
    sheet.occupy({ x0: x - 2.4, x1: x + 2.4, y0: y - 1.8, y1: y + 1.8 })
    writeNumber(scene, 'bypass_valve', x, y + BELOW_OTHERS.number)
  }
  if (column.length > 0 && !hasManifold) {
    arrowHead(sheet, end, y, 'right', color)
    sheet.text(end + 1.5, y + 0.7, mainsText(water), { h: TEXT_H, color })
  }
  return fittings
}

/** The bar of a riser with its name. */
function drawRiserBar(sheet: Sheet, x: number, y: number, color: string, name: string): void {
  sheet.line(x, y - 4, x, y + 4, { w: 1.6 * LW.thick, color })
  sheet.occupy({ x0: x - 0.8, x1: x + 0.8, y0: y - 4, y1: y + 4 })
  sheet.text(x - 1.6, y + 0.8, name, { h: TEXT_H, color, anchor: 'end' })
}

function drawFitting(scene: SchemeScene, { water, key, x }: DrawnFitting): void {
  const { sheet, lineY } = scene
  const y = lineY[water]
  const color = WATER_INK[water]
  // The drive takes the space under the pipe, so this number goes above it. The occupied box
  // reaches 0.2 mm below the drive.
  if (key === 'leak_valve') {
    armatureSymbol(sheet, 'ball_valve', x, y, color)
    drawDrive(sheet, x, y, color, 'М') // a Cyrillic letter
    sheet.occupy({ x0: x - 2.4, x1: x + 2.4, y0: y - 1.8, y1: y + 5.4 })
    writeNumber(scene, key, x, y - 2.6)
    return
  }

  // armatureSymbol has to give an upper edge for the key; without one the occupied box would start
  // at NaN.
  const top = armatureSymbol(sheet, key, x, y, color)
  const below = BELOW[key] ?? BELOW_OTHERS
  sheet.occupy({ x0: x - 2.4, x1: x + 2.4, y0: top! - 0.2, y1: y + below.symbol })
  writeNumber(scene, key, x, y + below.number)
}

/** What turns the valve at (x, y) hangs below it. */
export function drawDrive(sheet: Sheet, x: number, y: number, color: string, letter: string): void {
  // The stem of 2.4 and the box of 2.8 end at y + 5.2, where leakCables starts the valve's cable.
  // A change here has to be made there and in drawFitting's occupied box too.
  sheet.line(x, y, x, y + 2.4, { color })
  sheet.rect(x - 1.5, y + 2.4, 3, 2.8, { w: LW.main, fill: PAPER, color })
  sheet.text(x, y + 4.45, letter, { h: 1.5, anchor: 'middle', color, free: true })
}

/** The manifold's bar goes up from the hot line and down from the cold one; returns where it ends. */
export function drawSchemeManifold(scene: SchemeScene, manifold: CabinetManifold): number {
  const { sheet, input, manifoldX: x, x1, lineY } = scene
  const { water, size, outputs } = manifold
  const dir = water === 'hot' ? -1 : 1
  const color = WATER_INK[water]
  const y = lineY[water]
  // For a size of 4 the bar is 4 × 3.6 + 1.5 = 15.9 mm long, and the fourth output at 3.4 + 10.8 =
  // 14.2 is still on it. schemeScene leaves size × 3.6 + 12 above the hot line, so 10.5 mm remain
  // for the arrestor and the caption.
  const end = y + dir * (size * OUTPUT_PITCH + 1.5)
  // The hot bar ends above its line, so the two are swapped to keep the rectangle's height
  // positive.
  const [top, bottom] = dir < 0 ? [end, y] : [y, end]
  sheet.rect(x - 0.8, top, 1.6, bottom - top, { fill: color, w: 0 })
  sheet.occupy({ x0: x - 1, x1: x + 1, y0: top, y1: bottom })
  outputs.forEach((output, i) => {
    drawSchemeOutput(scene, y + dir * (3.4 + OUTPUT_PITCH * i), water, output)
  })

  let last = end
  if (fittedItem(input.cabinet, 'hammer_arrestor')?.waters.includes(water)) {
    // The arrestor sits on the bar's end, so the caption moves out beyond it.
    last = hammerSymbol(sheet, x, end, dir, color)
    writeNumber(scene, 'hammer_arrestor', x - 2.2, (end + last) / 2 + 0.9, 'end')
  }
  const captionY = dir < 0 ? last - 1.6 : last + 3.4
  const caption = manifoldCaption(scene, water)
  // A caption too wide for the space right of the manifold moves left until it ends at x1.
  const captionX = Math.min(x - 1, x1 - textWidth(caption, SMALL_H))
  sheet.text(captionX, captionY, caption, { h: SMALL_H, color })
  return captionY + 2
}

/** A long label gets smaller letters, or two lines. */
function drawSchemeOutput(
  { sheet, manifoldX, x1 }: SchemeScene,
  y: number,
  water: Water,
  output: CabinetManifold['outputs'][number],
): void {
  const color = WATER_INK[water]
  const start = manifoldX + 0.8
  if (output.used) {
    const valveX = manifoldX + 4.2
    const end = manifoldX + 9
    sheet.line(start, y, end, y, { color })
    const [atX, atY] = [svgNumber(valveX), svgNumber(y)]
    // Read from the right: the valve's middle goes to the origin, the symbol shrinks, and it goes
    // back, so it stays on its pipe. A point 2 mm from the middle ends up 1.24 mm from it.
    sheet.group(`translate(${atX} ${atY}) scale(0.62) translate(-${atX} -${atY})`, () => {
      armatureSymbol(sheet, 'ball_valve', valveX, y, color)
    })
    arrowHead(sheet, end, y, 'right', color)
  } else {
    const plug = manifoldX + 3
    sheet.line(start, y, plug, y, { color })
    sheet.line(plug, y - 1, plug, y + 1, { color, w: 1.4 * LW.thick })
  }
  const ink = output.used ? INK.black : INK.gray
  // Used and spare outputs have their labels in one column. tailWidth counts 11 mm before each
  // label, so a larger offset here needs a larger one there.
  const textX = manifoldX + 10.2
  const style = { h: SMALL_H, color: ink }
  fitCell(sheet, textX, y, x1 - textX, OUTPUT_PITCH, outputLabel(water, output), style)
  sheet.occupy({ x0: start, x1, y0: y - 1.2, y1: y + 1.2 })
}

function manifoldCaption(scene: SchemeScene, water: Water): string {
  const number = positionOf(scene, `manifold:${water}`)
  const position = number === undefined ? '' : `, поз. ${number}`
  const hasTags = fittedItem(scene.input.cabinet, 'labels')?.variant === 'tags'
  const tags = hasTags ? '; бирки на выходах' : ''
  return `${PIPE_SYSTEM_CODE[water]} — гребёнка ${WATER_LABELS[water]}${position}${tags}`
}
