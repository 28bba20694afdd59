// What the signs of a wall's points mean. Points stand there at natural size, so these are not the
// symbols of plans.

import { INK, LW, PAPER } from '../inks.ts'
import { LV_LETTERS, SYMBOL_COLOR } from '../point-symbols.ts'
import type { Sheet } from '../sheet.ts'
import {
  box,
  circle,
  dot,
  drawMarks,
  letters,
  line,
  type Mark,
  path,
  THIN,
  WHITE,
} from '../symbol-marks.ts'
import { type ElevationKind, LED_COLOR } from './wall-data.ts'

interface LegendRow {
  kind: ElevationKind
  label: string
  /** Around the middle of the sign's cell. */
  marks: readonly Mark[]
}

/** Path data of a cable that comes out of the wall, from its beginning on. */
export const CABLE_WAVE = ' c0.8,-0.8 1.2,0.8 2,0 s1.2,0.8 2,0'

const FRAME = box(-1.6, -1.6, 3.2, 3.2)
const D = 1.4 * Math.SQRT1_2

/** In the order of the legend. */
export const ELEV_LEGEND: readonly LegendRow[] = [
  {
    kind: 'socket',
    label: 'Розетка с заземлением, рамка в натуральную величину',
    marks: [box(-3.2, -1.6, 6.4, 3.2), circle(-1.4, 0, 0.9, THIN), circle(1.4, 0, 0.9, THIN)],
  },
  {
    kind: 'socket_wet',
    label: 'Розетка влагозащищённая IP44 с заземлением',
    marks: [FRAME, dot(0, 0, 0.9)],
  },
  {
    kind: 'socket_power',
    label: 'Розетка отдельной линии от щита',
    marks: [FRAME, dot(0, 0, 0.9)],
  },
  {
    kind: 'cable_out',
    label: 'Вывод кабеля без розетки (варочная панель, тёплый пол)',
    marks: [dot(-1.5, 0, 0.9), path((at) => `M${at(-0.9, 0)}${CABLE_WAVE}`, THIN)],
  },
  {
    kind: 'switch',
    label: 'Выключатель — рамка, линии делят клавиши',
    marks: [FRAME, line(0, -1.2, 0, 1.2, { w: LW.hair })],
  },
  {
    kind: 'light',
    label: 'Вывод под настенный светильник',
    marks: [circle(0, 0, 1.4, WHITE), line(-D, -D, D, D, THIN), line(-D, D, D, -D, THIN)],
  },
  ...(
    [
      ['internet', 'Розетка интернет RJ45'],
      ['tv', 'Розетка телевизионная'],
      ['intercom', 'Домофон'],
      ['lv_other', 'Слаботочная точка (датчик, прочее)'],
    ] as const
  ).map(([kind, label]) => ({
    kind,
    label,
    marks: [FRAME, letters(0, 0.6, LV_LETTERS[kind], 1.2)],
  })),
  {
    kind: 'led',
    label: 'LED-лента (L — длина отрезка)',
    marks: [
      box(-4, -0.45, 8, 0.9, { ...THIN, ...WHITE }),
      line(-4, 0, 4, 0, { w: 0.45, dash: '1.4 0.7' }),
    ],
  },
  {
    kind: 'plumbing',
    label: 'Выводы: В1 — холодная вода, Т3 — горячая, К1 — канализация',
    marks: [
      circle(-2.6, 0, 0.8, { w: 0, fill: INK.cold }),
      circle(-0.4, 0, 0.8, { w: 0, fill: INK.hot }),
      circle(2.4, 0, 1.3, { color: INK.sewer, fill: PAPER }),
      circle(2.4, 0, 0.45, { w: 0, fill: INK.sewer }),
    ],
  },
]

/** Draws a legend's sign around (x, y). */
export function drawLegendSign(
  sheet: Sheet,
  { kind, marks }: LegendRow,
  x: number,
  y: number,
): void {
  const color = kind === 'led' ? LED_COLOR : kind === 'plumbing' ? INK.black : SYMBOL_COLOR[kind]
  drawMarks(sheet, x, y, marks, color)
}
