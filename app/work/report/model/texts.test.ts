import { analyzeRoom } from '@crew/domain/room/analysis'
import { sampleKitchen } from '@crew/domain/room/samples'
import { describe, expect, it } from 'vitest'
import { work } from '../../../testing/reports'
import {
  fieldUnit,
  overRemaining,
  parseQuantity,
  quantityError,
  quantityHint,
  workStatus,
} from './amounts'
import { dateFromParam, reportDays } from './dates'
import { autoText } from './row-notes'
import { reportState, reportStateText } from './state'

describe('a typed amount', () => {
  it.each([
    ['12,5', 12.5],
    [' 12.5 ', 12.5],
    ['1 200', 1200],
    ['1\u00a0200\u00a0000,5', 1_200_000.5],
    ['12 5', null],
    ['1 2,5', null],
    ['1 2000', null],
    [',5', 0.5],
    ['5.', 5],
    ['1,2,3', null],
    ['.', null],
    ['abc', null],
    ['-3', null],
  ])('"%s" is read as %s', (text, value) => expect(parseQuantity(text)).toBe(value))

  it.each([
    [' ', 'Впишите объём.'],
    ['0', 'Объём — число больше нуля, например 12,5.'],
    ['0,004', 'Объём — число больше нуля, например 12,5.'],
    ['0,005', null],
    ['1000000', null],
    ['1000000,01', 'Слишком большой объём.'],
  ])('"%s" is told what is wrong with it', (text, error) => expect(quantityError(text)).toBe(error))

  it('is compared with what the estimate leaves, a tenth to spare', () => {
    const open = work('w', { planned: 40, done: 12, pending: 5 })
    expect(quantityHint(open)).toBe('по смете 40 м² · сделано 12 · на проверке 5 · осталось 23')
    expect([overRemaining(open, '25,3'), overRemaining(open, '25,4')]).toEqual([false, true])
    expect(fieldUnit('3', 'мешок')).toBe('мешка')
  })

  it('is compared with nothing when the estimate plans none', () => {
    const unplanned = work('w', { planned: 0, done: 12 })
    expect(workStatus(unplanned)).toBe('объёма в смете пока нет')
    expect(quantityHint(unplanned)).toBe('объёма в смете пока нет · сделано 12')
    expect(overRemaining(unplanned, '30')).toBe(false)
  })
})

describe('the days of a report', () => {
  it('are named back from today', () => {
    expect(reportDays(new Date(2026, 10, 1, 0, 30), 3)).toEqual([
      { date: '2026-11-01', label: 'Сегодня, 1 ноя' },
      { date: '2026-10-31', label: 'Вчера, 31 окт' },
      { date: '2026-10-30', label: 'пт, 30 окт' },
    ])
  })

  it.each([
    ['2026-12-30', '2026-12-30'],
    [['2026-12-29', '2026-12-30'], '2026-12-29'],
    ['2027-01-02', '2027-01-01'],
    ['2026-02-30', '2027-01-01'],
    ['вчера', '2027-01-01'],
    [undefined, '2027-01-01'],
  ])('a link that asks for %s gets %s', (param, date) =>
    expect(dateFromParam(param, '2027-01-01')).toBe(date),
  )
})

describe('the note under an amount', () => {
  const analysis = analyzeRoom(sampleKitchen)
  const [first, , third] = sampleKitchen.walls.map(({ id }) => id)
  const entry = { auto: 'walls' as const, wallIds: [third ?? '', first ?? ''] }

  it('tells the walls by their numbers, ascending', () => {
    expect(autoText(entry, analysis, 'walls')).toBe('По стенам 1, 3 — доля от объёма по смете')
    expect(autoText({ ...entry, wallIds: ['gone'] }, analysis, 'walls')).toBe(
      'По отмеченным стенам',
    )
    const repeated = { auto: 'fill' as const, wallIds: [], prevWallIds: entry.wallIds }
    expect(autoText(repeated, analysis, 'room')).toBe(
      'Впишите объём за сегодня · в прошлый раз — стены 1, 3',
    )
    expect(autoText({ auto: null, wallIds: [] }, null, 'rest')).toBeNull()
  })
})

describe('the state of a report', () => {
  const returned = {
    onServer: true,
    review: {
      status: 'returned' as const,
      comment: 'Где фото?',
      reviewedAt: null,
      reviewedBy: 'Асан',
    },
  }

  it.each([
    [
      'refused whatever its review',
      returned,
      { state: 'error' },
      'Сервер не принял: проверьте отчёт',
    ],
    ['mended', returned, { state: 'pending' }, 'Исправлен, ждёт отправки'],
    ['returned', returned, undefined, 'Вернул бригадир: Где фото?'],
    ['new', {}, { state: 'pending' }, 'Ждёт отправки'],
    ['accepted', { onServer: true }, undefined, 'На проверке'],
  ] as const)('%s', (_, record, entry, text) =>
    expect(reportStateText(reportState(record, entry))).toBe(text),
  )
})
