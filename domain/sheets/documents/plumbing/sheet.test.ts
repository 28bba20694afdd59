import { describe, expect, it } from 'vitest'
import { plumbingScheme } from '../../../design/plumbing/scheme.ts'
import type { Segment } from '../../../records/segments.ts'
import { LW } from '../../base/inks.ts'
import { legibilityFaults } from '../../base/test-legibility.ts'
import { TEST_FRAME, textsOf } from '../test-sheets.ts'
import { type DrawnScheme, schemeColumns } from './sections.ts'
import { drawPlumbingSheet } from './sheet.ts'
import { plumbedFlat, type FixturesByRoom as Rooms } from './test-flats.ts'

const KITCHEN: Rooms = { Кухня: ['kitchen_sink'] }
const BATHROOM: Rooms = { Санузел: ['sink', 'bath', 'toilet', 'washer'] }
const LARGE: Rooms = {
  Кухня: ['kitchen_sink', 'dishwasher'],
  'Большая ванная комната при спальне родителей': [
    'sink',
    'bath',
    'shower',
    'toilet',
    'towel_rail',
  ],
  Ванная: ['sink', 'shower', 'washer', 'towel_rail'],
  Туалет: ['toilet', 'hygienic_shower', 'sink'],
}

function drawn(
  rooms: Rooms,
  segment: Segment,
  change: (scheme: DrawnScheme) => DrawnScheme = (same) => same,
) {
  const flat = plumbedFlat(rooms)
  const scheme = plumbingScheme(flat, { segment }, null)!
  return drawPlumbingSheet({ scheme: change(scheme), rooms: flat }, TEST_FRAME)
}

function withoutCabinet(scheme: DrawnScheme): DrawnScheme {
  const { cabinet: _, ...inlet } = scheme.inlet
  return { ...scheme, inlet }
}

describe('schemeColumns', () => {
  it('has a column for each outlet and each free output of a manifold', () => {
    const scheme = plumbingScheme(plumbedFlat(BATHROOM), { segment: 'comfort' }, null)!
    const sections = schemeColumns(scheme).map(({ sys, cols }) => {
      const free = cols.filter(({ outlet }) => outlet === null).length
      return [sys, cols.length - free, free]
    })
    expect(sections).toEqual([
      ['cold', 4, 0],
      ['hot', 2, 0],
      ['sewer', 4, 0],
    ])
    const [cold] = schemeColumns({ ...scheme, manifolds: [{ water: 'cold', outputs: 4, size: 6 }] })
    expect(cold?.cols.map(({ outlet }) => outlet === null)).toEqual([
      ...Array(4).fill(false),
      true,
      true,
    ])
  })
})

describe('drawPlumbingSheet', () => {
  it('leads water from the riser over manifolds to each fixture', () => {
    const texts = textsOf(drawn(BATHROOM, 'comfort'))
    expect(texts).toEqual(
      expect.arrayContaining([
        'В1 — гребёнка ХВС на 4 выхода, с кранами на выходах',
        'ППР 25 — 1,5 м',
        'Контроллер защиты от протечек',
        'Санузел, стена 1',
        'Раковина',
      ]),
    )
  })

  it('ends the feeds of a flat with tees at their mains, of one with manifolds on top of them', () => {
    const endsAt = (segment: Segment) =>
      drawn(KITCHEN, segment)
        .parts.filter((part) => part.startsWith('<line') && /y2="(86.8|88)"/.test(part))
        .map((part) =>
          / x1="([\d.]+)" y1="([\d.]+)" x2="([\d.]+)" y2="([\d.]+)"/
            .exec(part)!
            .slice(1)
            .map(Number),
        )
        .filter(([x1, , x2]) => x1 === x2)
        .map(([, , , y2]) => y2)
    expect(endsAt('economy')).toEqual([88, 88])
    expect(endsAt('comfort')).toEqual([86.8, 86.8])
  })

  it('says so where a heater makes the hot water', () => {
    const texts = textsOf(drawn({ Ванная: ['sink', 'boiler'] }, 'economy'))
    expect(texts).toContain('от водонагревателя')
    expect(texts).not.toContain('Ст. Т3')
  })

  it('writes beside the sewer what it is, and no other caption on that line', () => {
    const { texts } = drawn({ ...KITCHEN, ...BATHROOM }, 'economy')
    const captionOf = (code: string) => texts.find(({ text }) => text.startsWith(`${code} — `))!.box
    const sewer = captionOf('К1')
    expect(88 - sewer.y1).toBeLessThan(4)
    expect(captionOf('Т3').y1).toBeLessThan(sewer.y0)
  })

  it('shows a plain inlet without a cabinet, too', () => {
    const withCabinet = textsOf(drawn(BATHROOM, 'comfort'))
    const plain = textsOf(drawn(BATHROOM, 'comfort', withoutCabinet))
    for (const name of ['кран', 'эл. кран', 'счётчик', 'гаситель']) {
      const count = (texts: string[]) => texts.filter((text) => text === name).length
      expect(count(plain), name).toBe(count(withCabinet))
    }
    expect(plain.join(' ')).not.toContain('Сантехнический шкаф')
  })

  const segments: Segment[] = ['economy', 'standard', 'comfort', 'elite']
  const flats: [string, Rooms][] = [
    ['a kitchen', KITCHEN],
    ['a bathroom', BATHROOM],
    ['both', { ...KITCHEN, ...BATHROOM }],
    ['four rooms with long names', LARGE],
  ]
  it.each(
    segments.flatMap((segment) => flats.map(([name, rooms]) => [segment, name, rooms] as const)),
  )(
    'keeps the texts of an %s flat with %s apart from pipes and from each other',
    (segment, _, rooms) => {
      const sheet = drawn(rooms, segment)
      expect(legibilityFaults(sheet, LW.thin)).toEqual([])
    },
  )
})
