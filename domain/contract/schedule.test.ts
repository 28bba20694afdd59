import { describe, expect, it } from 'vitest'
import type { Timeline } from '../records/timeline.ts'
import {
  buildSchedule,
  endBeforeStart,
  endBeforeStartText,
  type PhaseDuration,
  phaseDurations,
  type ScheduleInput,
  stageDates,
} from './schedule.ts'

const DURATIONS: PhaseDuration[] = [
  { phase: 'demolition', days: 2, pauseDays: 0 },
  { phase: 'rough', days: 1.5, pauseDays: 1 },
  { phase: 'walls', days: 3, pauseDays: 0 },
]
/** Monday 4 March 2024. */
const INPUT: ScheduleInput = { durations: DURATIONS, startDate: '2024-03-04', workWeek: 6 }

function datesOf(input: ScheduleInput): string[] {
  return (buildSchedule(input)?.phases ?? []).map(
    ({ start, end }) => `${start.slice(8)}-${end.slice(8)}`,
  )
}

describe('buildSchedule', () => {
  it.each<[string, Partial<ScheduleInput>, string[]]>([
    ['in a week of six days', {}, ['04-05', '06-07', '08-12']],
    ['in a week of five days', { workWeek: 5 }, ['04-05', '06-07', '08-13']],
    [
      'after an end set to a Sunday',
      { ends: { rough: '2024-03-10' } },
      ['04-05', '06-10', '12-14'],
    ],
    [
      'when an end was set before the start',
      { ends: { rough: '2024-03-01' } },
      ['04-05', '06-06', '08-11'],
    ],
    [
      'sharing a day between halves',
      { durations: [0.5, 0.5, 1].map((days, i) => ({ ...DURATIONS[i]!, days, pauseDays: 0 })) },
      ['04-04', '04-04', '05-05'],
    ],
    [
      'without a day for what tenths leave over',
      { durations: [0.1, 2.7, 0.2].map((days, i) => ({ ...DURATIONS[i]!, days, pauseDays: 0 })) },
      ['04-04', '04-06', '06-06'],
    ],
  ])('lays the phases %s', (_, change, dates) => {
    expect(datesOf({ ...INPUT, ...change })).toEqual(dates)
  })

  it('starts on the next work day, and ends with the latest phase', () => {
    const schedule = buildSchedule({
      ...INPUT,
      startDate: '2024-03-03',
      ends: { demolition: '2024-05-01' },
    })
    expect(schedule).toMatchObject({ startDate: '2024-03-03', workWeek: 6 })
    expect(schedule?.phases[0]).toEqual({
      phase: 'demolition',
      title: 'Демонтаж',
      start: '2024-03-04',
      end: '2024-05-01',
      days: 2,
      pauseDays: 0,
      moved: true,
    })
    expect(schedule?.end).toBe(schedule?.phases[2]?.end)
    expect(stageDates('demolition', schedule)).toEqual({ start: '2024-03-04', end: '2024-05-01' })
    expect([stageDates(null, schedule), stageDates('floor', schedule)]).toEqual([null, null])
  })

  it('gives nothing without durations', () => {
    expect(buildSchedule({ ...INPUT, durations: [] })).toBeNull()
  })
})

it('names the phase whose end was set before its start', () => {
  const phase = endBeforeStart({ ...INPUT, ends: { rough: '2024-03-05', walls: '2024-03-01' } })
  expect(phase).toMatchObject({ phase: 'rough', start: '2024-03-06' })
  expect(phase && endBeforeStartText(phase, new Date(2024, 0, 1))).toBe(
    'Конец этапа «Черновые: электрика и сантехника» не может быть раньше его начала (6 марта).',
  )
  expect(endBeforeStart({ ...INPUT, ends: { rough: '2024-03-06' } })).toBeNull()
})

describe('phaseDurations', () => {
  const timeline: Timeline = {
    crewSize: 2,
    days: 0,
    daysHigh: 0,
    workDays: 0,
    pauseDays: 0,
    stages: [],
    skipped: [],
  }
  const stage = (name: 'walls' | 'screed' | 'floor', days: number, pauseDays: number) => ({
    stage: name,
    label: '',
    manDays: 0,
    days,
    pauseDays,
    works: [],
  })
  const phase = (stages: ('walls' | 'screed' | 'floor')[], days: number, pauseDays: number) => ({
    title: '',
    stages,
    days,
    pauseDays,
    trades: [],
  })

  it('adds up the days of all estimates and takes the longest pause', () => {
    const byStages = { ...timeline, stages: [stage('walls', 2, 1), stage('screed', 1, 2)] }
    const byTrades: Timeline = {
      ...timeline,
      mode: 'trades',
      phases: [phase(['walls'], 1, 2), phase(['screed'], 0.25, 1), phase(['floor'], 0, 5)],
    }
    expect(phaseDurations([byStages])).toEqual([{ phase: 'walls', days: 3, pauseDays: 3 }])
    expect(phaseDurations([byTrades])).toEqual([{ phase: 'walls', days: 1.3, pauseDays: 2 }])
    expect(phaseDurations([byStages, byTrades])).toEqual([
      { phase: 'walls', days: 4.3, pauseDays: 3 },
    ])
  })

  it('keeps a phase of a few minutes, though its days round to 0', () => {
    expect(phaseDurations([{ ...timeline, stages: [stage('walls', 0.04, 1)] }])).toEqual([
      { phase: 'walls', days: 0, pauseDays: 1 },
    ])
  })
})
