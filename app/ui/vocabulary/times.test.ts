import { expect, it } from 'vitest'
import { fetchedText, recordedLabel, shortReportDate } from './times'

it('times are told with their day unless it is the phone’s own today', () => {
  const now = new Date(2027, 0, 9, 23, 59)
  const today = new Date(2027, 0, 9, 7, 5).toISOString()
  const yesterday = new Date(2027, 0, 8, 23, 5).toISOString()
  expect([recordedLabel(today, now), recordedLabel(yesterday, now)]).toEqual([
    'сегодня 07:05',
    '08.01 23:05',
  ])
  expect([today, yesterday, ''].map((time) => fetchedText(time, now))).toEqual([
    '07:05',
    '8 января, 23:05',
    '',
  ])
})

it('days are short beside other facts', () => {
  expect(['2025-05-03', '2025-03-05', '2025-13-01'].map(shortReportDate)).toEqual([
    '3 мая',
    '5 мар.',
    '2025-13-01',
  ])
})
