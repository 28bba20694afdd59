import { expect, it } from 'vitest'
import { roomAt } from '../../design/wiring/test-flats.ts'
import type { WallElement } from '../../records/room.ts'
import { socketPlanSheet } from './sockets.ts'

const frame = { object: 'Квартира', brigade: 'Бригада', date: '12.05.2026', sheetNo: 2, sheets: 9 }

/** All that the sheet of one kitchen says. */
const textOf = (...points: Pick<WallElement, 'type' | 'dedicatedLine' | 'lowVoltage'>[]) => {
  const elements = points.map((point, i): WallElement => {
    return { id: `e${i}`, wallId: 'w0', offset: 500 + 600 * i, ...point }
  })
  const { sheet } = socketPlanSheet([roomAt('k', [0, 0, 4000, 3000], { elements })], frame)
  return sheet.texts.map(({ text }) => text).join(' ')
}

it('explains the abbreviations that stand on it, and no others', () => {
  const text = textOf(
    { type: 'socket', dedicatedLine: 'hood' },
    { type: 'socket', dedicatedLine: 'oven' },
  )
  expect(text).toContain('ДШ — духовой шкаф, ВЫТ — вытяжка.')
  expect(textOf({ type: 'socket' })).not.toMatch(/ — (духовой|варочная)/)
})

it('shows no leak sensor as a socket', () => {
  const text = textOf({ type: 'socket' }, { type: 'lowvoltage', lowVoltage: 'leak_sensor' })
  expect(text).not.toContain('Слаботочная розетка')
  expect(text).not.toContain('H=40')
})
