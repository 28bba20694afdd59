// The legend of a drawing: its symbols, each in a box of its own, and their captions.

import { pointSymbol } from './elevation-symbols.ts'
import { circle, type Drawing, rect, type Shape } from './shapes.ts'

/** Captions beside the legend's symbols, in the order of the legend. */
export const LEGEND_LABELS = {
  socket: 'Розетка',
  socket2: 'Розетка двойная (по гнёздам)',
  switch: 'Выключатель (клавиш — по числу прямоугольников)',
  light: 'Выход под свет',
  lowvoltage: 'Слаботочная точка: интернет, ТВ, домофон, Wi-Fi, камера, датчик протечки',
  led: 'LED-лента',
  'water-cold': 'Вывод холодной воды',
  'water-hot': 'Вывод горячей воды',
  sewer: 'Канализация',
  unconfirmed: 'Пунктир — точка не проверена мастером',
} as const
export type LegendKey = keyof typeof LEGEND_LABELS

/** One symbol in a box 120 high. */
export function legendSymbol(key: LegendKey): Drawing {
  switch (key) {
    case 'socket':
    case 'switch':
    case 'light':
    case 'lowvoltage':
      return legendBox(120, pointSymbol(key, 12, 12, 96, 96, 1))
    case 'socket2':
      return legendBox(192, pointSymbol('socket', 12, 12, 168, 96, 2))
    case 'unconfirmed':
      return legendBox(120, pointSymbol('socket', 12, 12, 96, 96, 1, { approx: true }))
    case 'led':
      return legendBox(240, [rect(12, 46, 216, 28, { role: 'led' })])
    default: {
      const r = key === 'sewer' ? 48 : 48 / 1.3
      return legendBox(120, [circle({ x: 60, y: 60 }, r, { role: key })])
    }
  }
}

function legendBox(width: number, items: Shape[]): Drawing {
  return { viewBox: { x: 0, y: 0, width, height: 120 }, items }
}
