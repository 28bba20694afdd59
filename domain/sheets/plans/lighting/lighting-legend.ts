// Legend rows of switches, lights and what belongs to them.

import type { CeilingLightKind, SwitchKind } from '../../../records/room.ts'
import { INK, LW } from '../../base/inks.ts'
import { drawCeilingNorm, drawSwitch } from '../../base/plan-symbols.ts'
import type { Sheet } from '../../base/sheet.ts'
import { legendMap } from '../../base/wall-pen.ts'
import {
  CEILING_LEGEND_LABELS,
  ceilingInk,
  ceilingLegendKey,
  drawCeilingSymbol,
  drawJunctionBox,
  drawTrackSymbol,
  keyInk,
} from '../ceiling-symbols.ts'
import { kindLegend, type LegendEntry } from '../legend.ts'
import { switchLegendKey } from '../wall-items.ts'
import { drawAxis } from './light-bindings.ts'

const KEYS = ['одноклавишный', 'двухклавишный', 'трёхклавишный']
const SWITCH_NAMES: readonly (readonly [SwitchKind | null, string])[] = [
  [null, 'Выключатель'],
  ['two_way', 'Выключатель проходной'],
  ['cross', 'Переключатель перекрёстный'],
]

export function switchLegend(): LegendEntry[] {
  return SWITCH_NAMES.flatMap(([kind, name]) =>
    KEYS.map((keys, i) => ({
      key: switchLegendKey(i + 1, kind),
      label: `${name} ${keys}`,
      draw: (sheet: Sheet, x: number, y: number) => {
        drawSwitch(sheet, legendMap(x, y + 1.6), i + 1, kind)
      },
    })),
  )
}

export const WALL_LIGHT_ROW: LegendEntry = {
  ...kindLegend(['light'])[0]!,
  label: 'Вывод под настенный светильник (бра)',
}

export const LED_ROW: LegendEntry = {
  key: 'led',
  label: 'LED-лента (L — длина, H — высота)',
  draw: (sheet, x, y) => {
    for (const dy of [-0.3, 0.3]) {
      sheet.line(x - 4, y + dy, x + 4, y + dy, { w: LW.main, color: INK.lowVoltage })
    }
  },
}

export const JUNCTION_BOX_ROW: LegendEntry = {
  key: 'jbox',
  label: 'Коробка распаечная 100×100 мм — на стене под потолком (на плане — у выключателя)',
  draw: (sheet, x, y) => {
    drawJunctionBox(sheet, x, y)
  },
}

export const CEILING_NORM_ROW: LegendEntry = {
  key: 'ceiling',
  label:
    'Выводы под потолочный свет по норме: ×N — сколько в помещении; место не задано — по проекту освещения',
  draw: (sheet, x, y) => {
    drawCeilingNorm(sheet, x, y)
  },
}

function ceilingRow(kind: Exclude<CeilingLightKind, 'track'>, wet = false): LegendEntry {
  return {
    key: ceilingLegendKey(kind, wet),
    label: CEILING_LEGEND_LABELS[wet ? 'spot_wet' : kind],
    draw: (sheet, x, y) => {
      drawCeilingSymbol(sheet, kind, x, y, ceilingInk(wet))
    },
  }
}

const TRACK_ROW: LegendEntry = {
  key: ceilingLegendKey('track', false),
  label: CEILING_LEGEND_LABELS.track,
  draw: (sheet, x, y) => {
    const heads = [x - 2, x + 2].map((head) => [head, y] as const)
    drawTrackSymbol(sheet, [x - 4, y], [x + 4, y], heads, ceilingInk(false))
  },
}

function keyRow(key: number): LegendEntry {
  return {
    key: `key:${key}`,
    label: `Связь выключателя со светильниками — клавиша ${key}`,
    draw: (sheet, x, y) => {
      const arc = `M${x - 4.5},${y + 1} Q${x},${y - 2} ${x + 4.5},${y + 1}`
      sheet.path(arc, { color: keyInk(key), dash: '1.2 0.7' })
    },
  }
}

const AXIS_ROW: LegendEntry = {
  key: 'ceil-axis',
  label: 'Ось привязки светильников',
  draw: (sheet, x, y) => drawAxis(sheet, [x - 5, y], [x + 5, y], false),
}

export const LIGHTING_LEGEND: readonly LegendEntry[] = [
  ...switchLegend(),
  WALL_LIGHT_ROW,
  LED_ROW,
  ceilingRow('spot'),
  ceilingRow('spot', true),
  ceilingRow('chandelier'),
  ceilingRow('pendant'),
  ceilingRow('panel'),
  TRACK_ROW,
  keyRow(1),
  keyRow(2),
  keyRow(3),
  AXIS_ROW,
  JUNCTION_BOX_ROW,
  CEILING_NORM_ROW,
]
