// Every symbol that the sheets of a set may show, in sections by drawing standard, as far as the flat has
// what they explain.

import type { CeilingLightKind, RiserMedium } from '../../../records/room.ts'
import type { TechPlan } from '../../../techplan/tech-plan.ts'
import { INK, LW } from '../../base/inks.ts'
import { legendSymbol, type PlanSymbolKind, SYMBOL_LABELS } from '../../base/point-symbols.ts'
import {
  breakerSymbol,
  rcboSymbol,
  rcdSymbol,
  relaySymbol,
  spdSymbol,
} from '../../base/schematic-symbols.ts'
import type { Sheet } from '../../base/sheet.ts'
import { box, circle, dot, drawMarks, line, path, THIN } from '../../base/symbol-marks.ts'
import {
  CEILING_LEGEND_LABELS,
  ceilingInk,
  drawCeilingSymbol,
  drawJunctionBox,
  drawTrackSymbol,
  KEY_INK,
} from '../../plans/ceiling-symbols.ts'
import { groupInk } from '../../plans/wiring/net-groups.ts'
import { type LegendRow, type LegendSymbol, symbol } from './legend-rows.ts'
import { plumbingLegend } from './plumbing-legend.ts'

/** The rows' symbols are drawn on the sheet when the rows are. */
export function legendRows(
  sheet: Sheet,
  plan: Pick<TechPlan, 'wiring' | 'panel' | 'lowVoltage' | 'plumbing'>,
  ceilingKinds: readonly CeilingLightKind[] = [],
  riserMedia: readonly RiserMedium[] = [],
  installation = false,
): LegendRow[] {
  // Sections for points, wall elevations and the panel are there for every flat; the others depend
  // on what the plan holds. The order here is the order in the legend, and a heading must come
  // directly before its symbols, as the split into two tables relies on it.
  const { wiring, panel, lowVoltage, plumbing } = plan
  // Ceiling lights and wiring share one section, so its heading appears when either of them gives
  // rows.
  const lighting = [...ceilingRows(sheet, ceilingKinds), ...(wiring ? wiringRows(sheet) : [])]
  return [
    { section: 'Электрооборудование на планах (ГОСТ 21.210)' },
    ...pointRows(sheet),
    ...(lighting.length > 0
      ? [{ section: 'Освещение и групповая сеть (ГОСТ 21.614)' }, ...lighting]
      : []),
    { section: 'Развёртки стен — в натуральную величину' },
    ...elevationRows(sheet),
    { section: 'Однолинейная схема щита (ГОСТ 2.755)' },
    ...panelRows(sheet, panel),
    ...(lowVoltage
      ? [{ section: 'Слаботочные сети' }, ...lowVoltageRows(sheet, lowVoltage.cable.category)]
      : []),
    ...(plumbing
      ? [
          { section: 'Водоснабжение и канализация (ГОСТ 21.205)' },
          ...plumbingLegend(sheet, plumbing, riserMedia, installation),
        ]
      : []),
  ]
}

function pointRows(sheet: Sheet): LegendSymbol[] {
  // The rows follow the order of the label table, so a kind added there gets a row here too. The
  // symbol is placed 1.4 below the middle of the cell.
  return Object.entries(SYMBOL_LABELS).map(([kind, label]) => ({
    draw: (x, y) => legendSymbol(sheet, kind as PlanSymbolKind, x, y + 1.4),
    label,
  }))
}

/** Of each kind, how high its symbol is. */
const CEILING_HEIGHTS: Partial<Record<CeilingLightKind, number>> = { chandelier: 5.7 }

function ceilingRows(sheet: Sheet, kinds: readonly CeilingLightKind[]): LegendSymbol[] {
  // Without lights there is nothing to link to a switch, so the row for the link is left out as
  // well.
  if (kinds.length === 0) return []

  const color = ceilingInk(false)
  // Filtering the fixed list keeps the rows in one order whatever order the flat's lights come in,
  // and a kind given twice still gets one row.
  const single = (['spot', 'chandelier', 'pendant', 'panel'] as const).filter((kind) =>
    kinds.includes(kind),
  )
  // Kinds without an entry in the heights leave the height undefined, and measuring then falls
  // back on the least row height and the text.
  const rows: LegendSymbol[] = single.map((kind) => ({
    draw: (x, y) => drawCeilingSymbol(sheet, kind, x, y, color),
    label: CEILING_LEGEND_LABELS[kind],
    h: CEILING_HEIGHTS[kind],
  }))
  if (kinds.includes('track')) {
    // A track runs between two ends, unlike the other lights, so a sample 9 long with two heads is
    // laid around the middle of the cell, within the 18 of the sign column.
    const draw = (x: number, y: number) => {
      const heads = [
        [x - 2.2, y],
        [x + 2.2, y],
      ] as const
      drawTrackSymbol(sheet, [x - 4.5, y], [x + 4.5, y], heads, color)
    }
    rows.push({ draw, label: CEILING_LEGEND_LABELS.track })
  }
  // The control point at −2 pulls the curve up only halfway: it starts and ends at 1 below the
  // middle and peaks at −0.5.
  const link = path((at) => `M${at(-5, 1)} Q${at(0, -2)} ${at(5, 1)}`, {
    ...THIN,
    dash: '1.2 0.7',
  })
  const label = 'Связь выключателя со светильниками (цвет — клавиша)'
  return [...rows, symbol(sheet, [link], KEY_INK[0], label)]
}

function wiringRows(sheet: Sheet): LegendSymbol[] {
  const cable = { w: LW.thin * 1.4 }
  // Groups 1, 2 and 3 lie at −0.9, 0 and 0.9, each in its own ink, which shows both what the row
  // explains: a line for each group, and lines side by side on a shared route.
  const lanes = [1, 2, 3].map((group) => {
    const dy = 0.9 * (group - 2)
    return line(-5, dy, 5, dy, { ...cable, color: groupInk(group) })
  })
  return [
    {
      draw: (x, y) => drawJunctionBox(sheet, x, y),
      label: 'Коробка распаечная 100×100 мм',
    },
    symbol(sheet, lanes, INK.black, 'Кабель группы — своей линией, общая трасса — параллельно'),
    symbol(
      sheet,
      [line(-5, 0, 0, 0, cable), dot(0, 0, 0.4)],
      groupInk(1),
      'Спуск кабеля по стене к точке',
    ),
  ]
}

/**
 * Relative commands, so the wave continues from whatever point the path starts at. It runs 4 to
 * the right and ends at the height where it began.
 */
const WAVE = 'c0.8,-0.8 1.2,0.8 2,0 s1.2,0.8 2,0'

function elevationRows(sheet: Sheet): LegendSymbol[] {
  const frame = [box(-3.2, -1.6, 6.4, 3.2), circle(-1.4, 0, 0.9, THIN), circle(1.4, 0, 0.9, THIN)]
  const cable = [dot(-1.5, 0, 0.9), path((at) => `M${at(-0.9, 0)} ${WAVE}`, THIN)]
  // The three outlets differ in colour and a set of marks is drawn with one, so each takes a call
  // of its own instead of the shared helper for symbols.
  const outlets = (x: number, y: number) => {
    drawMarks(sheet, x, y, [dot(-2.2, 0, 0.8)], INK.cold)
    drawMarks(sheet, x, y, [dot(0, 0, 0.8)], INK.hot)
    drawMarks(sheet, x, y, [circle(2.4, 0, 1.1)], INK.sewer)
  }
  return [
    symbol(
      sheet,
      frame,
      INK.socket,
      'Рамка розеток (здесь — двойная), выключателя — по размеру рамки',
    ),
    symbol(
      sheet,
      [box(-1.6, -1.6, 3.2, 3.2), dot(0, 0, 0.9)],
      INK.power,
      'Розетка отдельной линии от щита',
    ),
    symbol(sheet, cable, INK.socket, 'Вывод кабеля (варочная панель, тёплый пол)'),
    { draw: outlets, label: 'Выводы: холодная вода, горячая вода, канализация' },
  ]
}

/** Half the length of the line on which a device stands. */
const HALF_LINE = 6.5

/**
 * The three protective devices are explained for every panel, the relay and the surge protection
 * only where the panel has them. Each row asks for a height of its own, since these symbols are
 * taller than a line of text.
 */
function panelRows(
  sheet: Sheet,
  { voltageRelay, spd }: Pick<TechPlan['panel'], 'voltageRelay' | 'spd'>,
): LegendSymbol[] {
  const onLine =
    (device: typeof rcdSymbol, dx: number) =>
    (x: number, y: number): void =>
      device(sheet, x + dx, y - HALF_LINE, y + HALF_LINE)
  const rows: LegendSymbol[] = [
    { draw: onLine(breakerSymbol, 1), label: 'QF — выключатель автоматический', h: 16 },
    {
      draw: onLine(rcdSymbol, 1.5),
      label: 'QD — устройство защитного отключения (УЗО)',
      h: 16,
    },
    {
      draw: onLine(rcboSymbol, 1.5),
      label: 'АВДТ — автоматический выключатель дифференциального тока (дифавтомат)',
      h: 16,
    },
  ]
  if (voltageRelay) {
    // The relay takes a single starting height instead of two ends, so it is raised by 5.5 to sit
    // around the middle of its row of 13.
    const draw = (x: number, y: number) => relaySymbol(sheet, x, y - 5.5)
    rows.push({ draw, label: 'KV — реле напряжения', h: 13 })
  }
  if (spd) {
    const label = 'FV — устройство защиты от импульсных перенапряжений (УЗИП)'
    rows.push({ draw: (x, y) => spdSymbol(sheet, x, y - 2.4), label, h: 12 })
  }
  return rows
}

/**
 * Both cables share one ink and differ by the dash alone: solid for twisted pair, broken for
 * coaxial. The category in the label comes from the plan, so the legend names the cable that the
 * plan gives.
 */
function lowVoltageRows(sheet: Sheet, category: string): LegendSymbol[] {
  return [
    symbol(sheet, [line(-5, 0, 5, 0)], INK.lowVoltage, `Кабель витая пара UTP Cat${category}`),
    symbol(
      sheet,
      [line(-5, 0, 5, 0, { dash: '1.6 0.8' })],
      INK.lowVoltage,
      'Кабель телевизионный коаксиальный RG-6',
    ),
  ]
}
