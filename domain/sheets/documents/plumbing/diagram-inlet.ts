// The inlet node of the free-size water diagram: a line from each riser through its fittings. Pixels.

import type { CabinetItemKey } from '../../../records/water-cabinet.ts'
import { WATER_LABELS, type Water } from '../../../records/water-cabinet.ts'
import type { SvgSheet } from '../svg-sheet.ts'
import type { DrawnScheme } from './sections.ts'

/** Below each fitting that an inlet lists. */
export const INLET_SHORT: Partial<Record<CabinetItemKey, string>> = {
  ball_valve: 'кран',
  coarse_filter: 'фильтр груб.',
  water_meter: 'счётчик',
  check_valve: 'обр. клапан',
  pressure_reducer: 'редуктор',
  pressure_gauge: 'манометр',
  fine_filter: 'фильтр тонк.',
  cartridge_filter: 'колба',
  hammer_arrestor: 'гаситель',
}

const LINE_LEFT = 72
const FIRST_ITEM = 80
const ITEM_PITCH = 84
const ROW_HEIGHT = 56

/** One riser's line. */
export interface InletLine {
  water: Water
  y: number
}

/** `bottom` is the y below the lines, `right` where they end. */
export function drawInlet(
  svg: SvgSheet,
  { items, leak, assumed, place, waters }: DrawnScheme['inlet'],
  top: number,
): { lines: InletLine[]; right: number; bottom: number } {
  const doubt = assumed || !place ? ' (место по стояку — уточните)' : ''
  svg.text(16, top, `Узел ввода${doubt}`, { cls: 't-b' })

  const keys: CabinetItemKey[] = [
    ...items.map(({ key }) => key),
    ...(leak ? (['leak_valve'] as const) : []),
  ]
  const right = FIRST_ITEM + ITEM_PITCH * keys.length
  let y = top + 18
  const lines = waters.map((water): InletLine => {
    const lineY = y + 14
    svg
      .text(16, lineY, `Стояк ${WATER_LABELS[water]}`, { cls: `t-s t-b ${water}-t` })
      .line(LINE_LEFT, lineY, right, lineY, `ln ${water}`)
    keys.forEach((key, i) => {
      const x = FIRST_ITEM + ITEM_PITCH * (i + 0.5)
      drawItem(svg, key, x, lineY)
      svg.text(x, lineY + 24, key === 'leak_valve' ? 'эл. кран' : (INLET_SHORT[key] ?? ''), {
        anchor: 'middle',
        cls: 't-s t-m',
      })
    })
    y += ROW_HEIGHT
    return { water, y: lineY }
  })
  if (leak) {
    const { valves, sensors } = leak
    const parts = [
      'Защита от протечек: контроллер',
      `кранов с электроприводом ${valves}`,
      `датчиков ${sensors}`,
    ]
    svg.text(16, y, parts.join(', '), { cls: 't-s' })
    y += 18
  }
  return { lines, right, bottom: y }
}

const LETTERS: Partial<Record<CabinetItemKey, string>> = {
  water_meter: 'СЧ',
  pressure_reducer: 'РД',
}

function drawItem(svg: SvgSheet, key: CabinetItemKey, x: number, y: number): void {
  const solid = 'ln box'
  const centred = { anchor: 'middle', cls: 't-s' } as const
  switch (key) {
    case 'leak_valve':
      drawValve(svg, x, y)
      svg
        .line(x, y, x, y - 12)
        .rect(x - 6, y - 22, 12, 10)
        .text(x, y - 17, 'М', centred)
      break
    case 'ball_valve':
      drawValve(svg, x, y)
      break
    case 'check_valve': {
      const arrow = [
        [x - 7, y - 6],
        [x + 5, y],
        [x - 7, y + 6],
        [x - 7, y - 6],
      ] as const
      svg.polyline(arrow, solid).line(x + 6, y - 7, x + 6, y + 7)
      break
    }
    case 'pressure_gauge':
      svg
        .line(x, y, x, y - 10)
        .circle(x, y - 16, 6, solid)
        .line(x, y - 16, x + 3, y - 20)
      break
    case 'coarse_filter':
      svg.line(x - 6, y, x + 4, y + 12).rect(x - 1, y + 9, 8, 6)
      break
    default:
      svg.rect(x - 10, y - 7, 20, 14).text(x, y, LETTERS[key] ?? 'Ф', centred)
  }
}

/** Two triangles that meet on the pipe. */
function drawValve(svg: SvgSheet, x: number, y: number): void {
  const outline = [
    [x - 8, y - 6],
    [x + 8, y + 6],
    [x + 8, y - 6],
    [x - 8, y + 6],
    [x - 8, y - 6],
  ] as const
  svg.polyline(outline, 'ln box')
}
