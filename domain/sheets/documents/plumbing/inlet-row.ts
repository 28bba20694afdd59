// The top of the water scheme: from the building's risers through the fittings of the inlet.
//
//    Ст. Т3 ┃──⋈──▽──◎──▷──  to the hot bus
//    Ст. В1 ┃──⋈──▽──◎──▷──◇─  to the cold bus

import { listedCabinet } from '../../../design/cabinet-contents/cabinet.ts'
import { MANIFOLD_FEED_M } from '../../../design/plumbing/plan.ts'
import { formatNumberRu } from '../../../language/words.ts'
import { WATER_LABELS, type Water } from '../../../records/water-cabinet.ts'
import { inflate, type SheetBox } from '../../base/boxes.ts'
import { FRAME } from '../../base/frames.ts'
import { INK, LW, PAPER } from '../../base/inks.ts'
import { PIPE_SYSTEM_CODE, PIPE_SYSTEM_COLOR, pipeLine } from '../../base/pipe-systems.ts'
import { ARMATURE_W, type ArmatureKind, armatureSymbol } from '../../base/schematic-symbols.ts'
import type { Sheet } from '../../base/sheet.ts'
import { textWidth } from '../../base/text.ts'
import type { SheetRoom } from '../../plans/flat-blocks.ts'
import { ARMATURE_SHORT, slotsOf, slotTokens } from './inlet-fittings.ts'
import type { DrawnScheme } from './sections.ts'

const RISER_X = 95
const FIRST_SLOT = RISER_X + 8
const RIGHT = FRAME.x1 - 6
const SLOT_PITCH = { least: 10, most: 16 }
/** In narrower slots every other name stands lower. */
const NAMES_IN_A_ROW = 14

/** Where each water enters: both, or the only one. */
const LINE_Y = { both: { hot: 34, cold: 54 }, one: 42 }
/** The hot line ends farther to the right, so that the drops stand side by side. */
const HOT_END = 6

/** How far a fitting and its bowl reach below the pipe. */
const BELOW_PIPE: Partial<Record<ArmatureKind, number>> = {
  cartridge_filter: 4.8,
  fine_filter: 3.6,
}

/** Where the lines of the waters end that come from risers. */
export type InletEnds = Partial<Record<Water, { x: number; y: number }>>

/** Returns the right end of the row, too. */
export function drawInletRow(
  sheet: Sheet,
  { inlet, system }: DrawnScheme,
): { ends: InletEnds; right: number } {
  const tokens = slotTokens(inlet)
  const feed = system === 'collector' ? `ППР 25 — ${formatNumberRu(MANIFOLD_FEED_M)} м` : null
  const feedWidth = feed ? 22 : 4
  const leakWidth = inlet.leak ? 80 : 0
  const space = RIGHT - leakWidth - feedWidth - FIRST_SLOT
  const pitch = Math.max(
    SLOT_PITCH.least,
    Math.min(SLOT_PITCH.most, space / Math.max(1, tokens.length)),
  )
  const coldEnd = FIRST_SLOT + pitch * tokens.length + feedWidth

  const ends: InletEnds = {}
  for (const water of ['hot', 'cold'] as const) {
    if (!inlet.waters.includes(water)) continue

    const y = inlet.waters.length > 1 ? LINE_Y.both[water] : LINE_Y.one
    const x = water === 'cold' ? coldEnd : coldEnd + HOT_END
    ends[water] = { x, y }
    drawRiser(sheet, water, y)
    pipeLine(sheet, water, RISER_X, y, x, y)
    occupyLine(sheet, RISER_X, y, x, y)
    for (const { token, kind } of slotsOf(inlet, water)) {
      const slot = tokens.indexOf(token)
      const isLower = pitch < NAMES_IN_A_ROW && slot % 2 === 1
      drawFitting(sheet, water, kind, FIRST_SLOT + pitch * (slot + 0.5), y, isLower)
    }
    if (feed) sheet.text(x - 2, y - 1.2, feed, { h: 1.8, anchor: 'end', color: INK.gray })
  }
  return { ends, right: coldEnd }
}

function drawRiser(sheet: Sheet, water: Water, y: number): void {
  const color = PIPE_SYSTEM_COLOR[water]
  sheet.line(RISER_X, y - 6, RISER_X, y + 5, { w: LW.thick * 1.6, color })
  const code = `Ст. ${PIPE_SYSTEM_CODE[water]}`
  sheet.text(RISER_X, y - 7.6, code, { h: 2.2, anchor: 'middle', color })
  sheet.text(RISER_X - 2.5, y + 1, WATER_LABELS[water], { h: 2, anchor: 'end', color })
}

function drawFitting(
  sheet: Sheet,
  water: Water,
  kind: ArmatureKind,
  x: number,
  y: number,
  isLower: boolean,
): void {
  const top = armatureSymbol(sheet, kind, x, y, PIPE_SYSTEM_COLOR[water]) ?? y
  const half = ARMATURE_W / 2
  const bottom = y + (BELOW_PIPE[kind] ?? 2.6)
  sheet.occupy({ x0: x - half, y0: top, x1: x + half, y1: bottom })
  const nameY = bottom + 3 + (isLower ? 2.6 : 0)
  sheet.text(x, nameY, ARMATURE_SHORT[kind], { h: 1.8, anchor: 'middle', color: INK.gray })
}

/** A pipe keeps later texts off. */
export function occupyLine(sheet: Sheet, x1: number, y1: number, x2: number, y2: number): void {
  const box: SheetBox = {
    x0: Math.min(x1, x2),
    y0: Math.min(y1, y2),
    x1: Math.max(x1, x2),
    y1: Math.max(y1, y2),
  }
  sheet.occupy(inflate(box, 0.4))
}

export function drawInletTitle(
  sheet: Sheet,
  inlet: DrawnScheme['inlet'],
  rooms: readonly SheetRoom[],
): void {
  const { place, assumed } = inlet
  const room = place && rooms.find(({ id }) => id === place.roomId)?.room.name
  const where = room ? ` — ${room}, у стояка` : ''
  const doubt = assumed || !place ? ' (место по правилу — уточните)' : ''
  const { x1 } = sheet.text(87, 21, `Узел ввода${where}${doubt}`, { h: 2.5 })
  if (!listedCabinet(inlet)) return

  const more = '— раскладка и подключения: лист «Сантехнический шкаф»'
  sheet.text(x1 + 3, 21, more, { h: 2, color: INK.gray })
}

/** What the protection against leaks does, beside the inlet where there is room for it. */
export function drawLeakBox(sheet: Sheet, { leak }: DrawnScheme['inlet'], inletEnd: number): void {
  if (!leak) return

  const { valves, sensors, cabinetSensors } = leak
  const lines = [
    'Контроллер защиты от протечек',
    `закрывает краны с электроприводом (${valves} шт.)`,
    `по сигналу датчиков протечки (${sensors} шт., точки на развёртках)`,
    ...(cabinetSensors > 0 ? [`и датчиков в шкафу (${cabinetSensors} шт.)`] : []),
  ].map((text, i) => ({ text, h: i === 0 ? 2.2 : 1.8, color: i === 0 ? INK.black : INK.gray }))
  const [x, y] = [inletEnd + 16, 28]
  const width = Math.max(62, ...lines.map(({ text, h }) => textWidth(text, h) + 3))
  const height = 4 * lines.length + 3
  const box = { x0: x, y0: y, x1: x + width, y1: y + height }
  if (!sheet.isFree(box)) return

  sheet.rect(x, y, width, height, { w: LW.main, fill: PAPER })
  lines.forEach(({ text, h, color }, i) => {
    sheet.text(x + 1.5, y + 4 + 4 * i, text, { h, color })
  })
  sheet.occupy(box)
}
