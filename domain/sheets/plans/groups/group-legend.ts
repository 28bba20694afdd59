// Legend rows of the two sheets of circuit groups.

import type { SheetPoint } from '../../base/boxes.ts'
import { INK, LW } from '../../base/inks.ts'
import { drawPanel } from '../../base/plan-symbols.ts'
import type { Sheet } from '../../base/sheet.ts'
import { legendMap } from '../../base/wall-pen.ts'
import { ceilingInk, drawCeilingSymbol } from '../ceiling-symbols.ts'
import { kindLegend, type LegendEntry } from '../legend.ts'
import {
  CEILING_NORM_ROW,
  JUNCTION_BOX_ROW,
  LED_ROW,
  switchLegend,
  WALL_LIGHT_ROW,
} from '../lighting/lighting-legend.ts'
import { groupInk, HARNESS_WIRE, MOST_LANES, type Net, WIRE } from '../wiring/net-groups.ts'

const CEILING_ROW: LegendEntry = {
  key: 'ceil:any',
  label: 'Светильник на потолке (виды и привязки — на плане освещения)',
  draw: (sheet, x, y) => {
    drawCeilingSymbol(sheet, 'spot', x, y, ceilingInk(false))
  },
}

const POINT_ROWS: Record<Net, readonly LegendEntry[]> = {
  light: [...switchLegend(), WALL_LIGHT_ROW, LED_ROW, CEILING_ROW, CEILING_NORM_ROW],
  power: kindLegend(['socket', 'socket_wet', 'socket_power', 'cable_out']),
}

/** What a label on a leader may say. */
const LABEL_EXAMPLES: Record<Net, string> = {
  light: '3каб. ВВГнг-LS 3×1,5 (гр.6, 7)',
  power: '3каб. ВВГнг-LS 3×2,5 (гр.3, 4, 12)',
}

const ROUTE_ROWS: Record<Net, LegendEntry> = {
  light: {
    key: 'route-light',
    label: 'Трасса кабеля освещения от щита ЩР (по потолку)',
    draw: (sheet, x, y) => sheet.line(x - 4.5, y, x + 4.5, y, { color: INK.gray }),
  },
  power: {
    key: 'route-power',
    label: 'Трасса кабеля от щита ЩР (по потолку)',
    draw: (sheet, x, y) => sheet.line(x - 4.5, y, x + 4.5, y, { color: INK.socket }),
  },
}

export function groupLegend(net: Net): LegendEntry[] {
  return [
    ...POINT_ROWS[net],
    panelRow('panel', 'Щит распределительный ЩР (H — до центра)'),
    panelRow('lv-panel', 'Щит слаботочный ЩС (H — до центра)'),
    {
      key: 'wire',
      label:
        'Кабель группы — своей линией цвета группы; на общей трассе кабели идут параллельно, число и марка — на выноске',
      draw: (sheet, x, y) => drawBundle(sheet, x - 5, x + 5, y),
    },
    {
      key: 'wire-harness',
      label: `Общая трасса больше ${MOST_LANES[net]} кабелей — одной толстой линией; скос у отвода — в сторону, откуда идёт кабель`,
      draw: drawHarnessSign,
    },
    {
      key: 'wire-leader',
      label: `Выноска общей трассы: засечки — на кабелях; «${LABEL_EXAMPLES[net]}» — число кабелей, марка, сечение, группы`,
      draw: drawLeaderSign,
    },
    {
      key: 'wire-panel',
      label: 'У щита ЩР — столбец кабелей листа: марка, сечение, группа',
      draw: (sheet, x, y) => {
        sheet.line(x - 4.5, y + 1.4, x - 1, y - 1.2)
        sheet.line(x - 1, y - 1.6, x - 1, y + 1.6)
        for (const dy of [-0.2, 1.6]) sheet.line(x - 1, y + dy, x + 5, y + dy)
      },
    },
    {
      key: 'wire-drop',
      label: 'Спуск кабеля по стене к точке',
      draw: (sheet, x, y) => {
        sheet.line(x - 5, y, x, y, { w: WIRE, color: groupInk(1) })
        sheet.circle(x, y, 0.4, { w: 0, fill: groupInk(1) })
      },
    },
    JUNCTION_BOX_ROW,
    ROUTE_ROWS[net],
  ]
}

function panelRow(key: 'panel' | 'lv-panel', label: string): LegendEntry {
  return {
    key,
    label,
    draw: (sheet, x, y) => {
      drawPanel(sheet, legendMap(x, y + 1.1), key === 'lv-panel')
    },
  }
}

const LANES = [-0.9, 0, 0.9]

function drawBundle(sheet: Sheet, from: number, to: number, y: number): void {
  LANES.forEach((dy, i) => {
    sheet.line(from, y + dy, to, y + dy, { w: WIRE, color: groupInk(i + 1) })
  })
}

/** Two cables leave it; they come from the left. */
function drawHarnessSign(sheet: Sheet, x: number, y: number): void {
  sheet.line(x - 5, y + 1.2, x + 5, y + 1.2, { w: HARNESS_WIRE })
  for (const [i, at] of [x, x + 0.9].entries()) {
    const way: SheetPoint[] = [
      [at - 1.2, y + 1.2],
      [at, y],
      [at, y - 1.8],
    ]
    sheet.polyline(way, { w: WIRE, color: groupInk(i + 1) })
  }
}

function drawLeaderSign(sheet: Sheet, x: number, y: number): void {
  drawBundle(sheet, x - 5, x + 1, y)
  sheet.line(x - 3.6, y + 1.6, x - 0.4, y - 1.6)
  sheet.line(x - 0.4, y - 1.6, x + 5, y - 1.6)
  for (const dy of LANES) {
    const middle = x - 2 - dy
    sheet.line(middle - 0.4, y + dy - 0.4, middle + 0.4, y + dy + 0.4, { w: LW.thin })
  }
}
