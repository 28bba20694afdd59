import { describe, expect, it } from 'vitest'
import type { WorkStage } from '../records/norms.ts'
import type { Segment } from '../records/segments.ts'
import type { Trade } from '../records/trades.ts'
import { SEGMENT_PRESETS } from './segment-presets.ts'
import type { TimelineItem, TimelineLine } from './timed-works.ts'
import { computeTimeline, itemTrade } from './timeline.ts'
import { formatDays, formatTimeline } from './timeline-texts.ts'
import { formatCrew } from './trades.ts'
import { computeTimelineFor, defaultCrew, type TimelineContext } from './trades-timeline.ts'

function work(
  name: string,
  stage: WorkStage | null,
  outputPerDay: number | null,
  pauseDays = 0,
): TimelineItem {
  return { id: name, kind: 'work', name, unit: 'м²', stage, outputPerDay, pauseDays, trade: null }
}

const catalog = [
  work('Штукатурка стен', 'walls', 15, 5),
  work('Шпаклёвка стен', 'finish', 15, 1),
  work('Покраска стен', 'finish', 30, 1),
  work('Укладка ламината', 'floor', 25),
  work('Укладка плитки', 'tile', 5),
  work('Натяжной потолок', 'finish', 20),
  work('Уборка', null, 100),
  work('Без нормы', 'other', null),
]

function line(name: string, quantity: number | null, roomId: string | null = null): TimelineLine {
  const catalogItemId = catalog.some(({ id }) => id === name) ? name : null
  return { kind: 'work', name, unit: 'м²', catalogItemId, roomId, quantity }
}

const flat = [
  line('Штукатурка стен', 60, 'hall'),
  line('Шпаклёвка стен', 40),
  line('Покраска стен', 60),
  line('Шпаклёвка стен', 20),
  line('Укладка ламината', 18),
]

describe('computeTimeline', () => {
  it('adds up the stages of one crew, with their pauses', () => {
    const timeline = computeTimeline(flat, catalog, 2)
    expect(timeline).toMatchObject({
      crewSize: 2,
      days: 12,
      daysHigh: 15,
      workDays: 5.5,
      pauseDays: 6,
      stages: [
        { stage: 'walls', manDays: 4, days: 2, pauseDays: 5 },
        { stage: 'finish', manDays: 6, days: 3, pauseDays: 1 },
        { stage: 'floor', manDays: 0.72, days: 0.5, pauseDays: 0 },
      ],
      skipped: [],
    })
    expect(timeline.stages[1]?.works).toEqual([
      { name: 'Шпаклёвка стен', quantity: 60, unit: 'м²', outputPerDay: 15 },
      { name: 'Покраска стен', quantity: 60, unit: 'м²', outputPerDay: 30 },
    ])
    expect(formatTimeline(timeline)).toBe('около 12–15 рабочих дней при 2 мастерах')
  })

  it('tells once why a line is not timed', () => {
    const lines = [
      line('Своя работа', 5),
      line('Своя работа', 7),
      line('Без нормы', 7),
      line('Уборка', null),
      line('Уборка', 0),
      { ...line('Краска', 10), kind: 'material' as const },
    ]
    const timeline = computeTimeline(lines, catalog, 1)
    expect(timeline.skipped).toEqual([
      { name: 'Своя работа', reason: 'no_output' },
      { name: 'Без нормы', reason: 'no_output' },
      { name: 'Уборка', reason: 'no_quantity' },
    ])
    expect(formatTimeline(timeline)).toBe('')
  })

  it.each([
    [0, 1],
    [2.5, 3],
    [25, 20],
    [Number.NaN, 1],
  ])('takes a crew of %d as %d', (asked, people) => {
    expect(computeTimeline(flat, catalog, asked).crewSize).toBe(people)
  })
})

describe('computeTimelineFor', () => {
  function brigade(...trades: [Trade, Segment][]): TimelineContext['members'] {
    return trades.map(([trade, level]) => ({ name: null, phone: '', trades: [{ trade, level }] }))
  }

  const context: TimelineContext = {
    catalog,
    crewSize: 3,
    crew: { plasterer: 1, painter: 2 },
    members: brigade(
      ['plasterer', 'comfort'],
      ['painter', 'standard'],
      ['painter', 'elite'],
      ['floorer', 'standard'],
    ),
    segmentOfRoom: () => 'standard',
    presets: SEGMENT_PRESETS,
  }

  it('lets the trades of a phase work side by side', () => {
    const timeline = computeTimelineFor(flat, context)
    expect(timeline).toMatchObject({
      mode: 'trades',
      crewSize: 2,
      crew: { plasterer: 1, painter: 2, floorer: 1 },
      days: 14,
      daysHigh: 17,
      workDays: 8,
      pauseDays: 6,
      phases: [
        { title: 'Стены и стяжка', stages: ['walls'], days: 4, pauseDays: 5 },
        { title: 'Плитка и отделка', stages: ['finish'], days: 3, pauseDays: 1 },
        { title: 'Полы', days: 1, trades: [{ trade: 'floorer', manDays: 0.72, people: 1 }] },
      ],
      warnings: [],
    })
    expect(formatTimeline(timeline)).toBe('около 14–17 рабочих дней')
    expect(defaultCrew(flat, context)).toEqual({ plasterer: 1, painter: 1, floorer: 1 })
  })

  it('gives finer rooms more time', () => {
    const segmentOfRoom = (roomId: string | null) => (roomId === 'hall' ? 'comfort' : 'standard')
    const lines = [...flat, line('Штукатурка стен', 15, 'kitchen')]
    const [walls] = computeTimelineFor(lines, { ...context, segmentOfRoom }).stages
    expect(walls).toMatchObject({ manDays: 6, days: 6 })
    expect(walls?.works.map(({ quantity, outputPerDay }) => [quantity, outputPerDay])).toEqual([
      [60, 12],
      [15, 15],
    ])
  })

  it('stays finite for a work of a tiny output', () => {
    const slow = { ...context, catalog: [work('Покраска стен', 'finish', 0.004)] }
    expect(computeTimelineFor([line('Покраска стен', 1)], slow).days).toBe(125)
  })

  it('lists the works of contractors without timing them', () => {
    const lines = [
      line('Натяжной потолок', null),
      line('Натяжной потолок', 12.345),
      line('Натяжной потолок на кухне', 9),
      line('Уборка', 50),
    ]
    const timeline = computeTimelineFor(lines, context)
    expect(timeline.external).toEqual([
      { name: 'Натяжной потолок', quantity: 12.35, unit: 'м²' },
      { name: 'Натяжной потолок на кухне', quantity: 9, unit: 'м²' },
    ])
    expect(timeline).toMatchObject({ crew: { helper: 1 }, skipped: [], warnings: [] })
  })

  it('times one crew when nobody names a trade', () => {
    const members = [{ name: 'Иван', phone: '', trades: [] }]
    expect(computeTimelineFor(flat, { ...context, members })).toEqual({
      ...computeTimeline(flat, catalog, 3),
      mode: 'crew_size',
    })
  })

  it.each<[Trade, Segment, TimelineContext['members'], number, string[]]>([
    [
      'tiler',
      'standard',
      brigade(['painter', 'elite']),
      1,
      ['В бригаде нет плиточника — срок посчитан как для одного мастера'],
    ],
    [
      'tiler',
      'standard',
      brigade(['painter', 'elite']),
      2,
      ['В бригаде нет плиточника — срок посчитан как для 2 мастеров'],
    ],
    [
      'painter',
      'comfort',
      brigade(['painter', 'standard']),
      1,
      [
        'В бригаде нет маляра уровня «Комфорт» (есть: Мастер без имени — «Стандарт»). Может повлиять на скорость и качество',
      ],
    ],
    [
      'painter',
      'comfort',
      brigade(['painter', 'comfort'], ['painter', 'economy']),
      2,
      ['Маляров уровня «Комфорт» в бригаде 1, а в сроке указано 2'],
    ],
    ['painter', 'comfort', brigade(['painter', 'elite']), 1, []],
  ])('warns about a %s of class %s', (trade, segment, members, people, warnings) => {
    const name = trade === 'tiler' ? 'Укладка плитки' : 'Покраска стен'
    const asked = { ...context, members, crew: { [trade]: people }, segmentOfRoom: () => segment }
    expect(computeTimelineFor([line(name, 10)], asked).warnings).toEqual(warnings)
  })
})

describe('timeline texts', () => {
  const timeline = computeTimeline(flat, catalog, 1)

  it.each([
    [1, 2, 1, 'около 1–2 рабочих дней при 1 мастере'],
    [17, 21, 11, 'около 17–21 рабочего дня при 11 мастерах'],
    [20, 24, 21, 'около 20–24 рабочих дней при 21 мастере'],
  ])('tell %d to %d days of %d people', (days, daysHigh, crewSize, text) => {
    expect(formatTimeline({ ...timeline, days, daysHigh, crewSize })).toBe(text)
  })

  it('write days and crews', () => {
    expect([1, 2.5, 5].map(formatDays)).toEqual(['1 день', '2,5 дня', '5 дней'])
    expect(formatCrew({ painter: 1, plasterer: 2 })).toBe('по специальностям: штукатур 2, маляр 1')
    expect(formatCrew({})).toBe('')
    expect(formatCrew(null)).toBe('')
  })
})

describe('itemTrade', () => {
  it('is the own trade of a work, else a guess, else the helper', () => {
    expect(itemTrade({ name: 'Покраска', stage: null, trade: 'welder' })).toBe('welder')
    expect(itemTrade({ name: 'Покраска', stage: null, trade: null })).toBe('painter')
    expect(itemTrade({ name: 'Разное', stage: null, trade: null })).toBe('helper')
  })
})
