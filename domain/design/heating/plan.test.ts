/*
 * Runs the heating plan on a small hall whose walls measure 14 m around, and checks pipe and chase
 * metres, totals and warnings against figures worked out by hand. A shared riser and radiator are
 * the base, and planOf overlays the changes of each case on them. The last tables cover the
 * bracket limits and the short texts.
 */
import { describe, expect, it } from 'vitest'
import type { ProjectSpec } from '../../records/finishes.ts'
import type { WallElement } from '../../records/room.ts'
import type { Segment } from '../../records/segments.ts'
import { hall } from '../../room/test-rooms.ts'
import { heatingPlan, radiatorBrackets } from './plan.ts'
import { heatingSummary, radiatorsText } from './texts.ts'

/** Its middle stands 120 mm along wall 1. */
const riser = { type: 'riser', wallId: 'w0', offset: 70, width: 100 } as const
/** On wall 3, from 8.6 to 9.4 m along the walls of a room of 14 m. */
const radiator = {
  type: 'radiator',
  wallId: 'w2',
  offset: 1600,
  width: 800,
  radiatorWork: 'new',
} as const

function planOf(
  elements: readonly Partial<WallElement>[],
  segment: Segment = 'standard',
  rooms = 1,
) {
  // Every element starts as the new radiator above. The riser replaces all its placing fields, and
  // {} leaves the radiator as it is.
  const room = hall(
    elements.map((element) => ({ ...radiator, ...element })),
    { name: 'Зал' },
  )
  const spec: ProjectSpec = { segment, rooms: {} }
  return heatingPlan(
    Array.from({ length: rooms }, (_, i) => ({ id: `r${i}`, room })),
    spec,
  )
}

describe('heatingPlan', () => {
  it('leads two pipes from the riser to the nearer end of a radiator', () => {
    const plan = planOf([riser, {}], 'standard', 2)
    // From the riser at 0.12 m back round the corner to the end at 9.4 m is 4.72 m; with 0.5 m
    // added and two pipes that is 10.44, rounded to 10.4.
    expect(plan.rooms[0]).toMatchObject({ roomId: 'r0', riserWall: 1, pipeM: 10.4, strobeM: 0 })
    // Two rooms need about 20.8 m, and 10 % more gives 22.9, rounded up to 23.
    expect(plan).toMatchObject({ pipe: 'ppr20', pipeM: 23, pressureTest: true, warnings: [] })
    expect(plan.totals).toMatchObject({ radiators: 2, new: 2, installed: 2, sections: 20 })
  })

  it('takes a radiator measured past its wall for one at the end of it', () => {
    // The end of wall 3 lies 3 m short of the full round: 2 × (3 + 0.12 + 0.5) = 7.24.
    expect(planOf([riser, { offset: 16000 }]).rooms[0]?.pipeM).toBe(7.2)
  })

  it('buys no metre for the noise of a sum: 90 m and 10 % are 99 m', () => {
    // In floating point 90 × 1.1 comes out slightly above 99, so a plain ceiling would give 100.
    expect(planOf([{}], 'standard', 30).pipeM).toBe(99)
  })

  it('hides pipes of the finer classes in chases up to side ports', () => {
    const sizes = { elevation: 120, height: 580 }
    // The ports are at 120 + 50 = 170 mm and 700 − 50 = 650 mm; the two chases make 820 mm, or 0.8
    // m.
    expect(planOf([riser, sizes], 'comfort')).toMatchObject({ pipe: 'pex16', strobeM: 0.8 })
    expect(planOf([riser, { ...sizes, radiatorConnection: 'bottom' }], 'comfort').strobeM).toBe(0)
  })

  it('lists what the master has not decided, without a price', () => {
    // The explicit undefined overrides «new» in the spread. No riser warning follows, as nothing
    // is installed.
    const { rooms, totals, warnings, ...plan } = planOf([{ radiatorWork: undefined }])
    expect(plan).toMatchObject({ pipeM: 0, pressureTest: false })
    expect([rooms.length, totals.unset, totals.installed]).toEqual([1, 1, 0])
    expect(warnings).toEqual([
      'Отопление: не выбрано, что делаем с радиатором (Зал, стена 3) — в смете его нет. Мастер выбирает в приложении: замена, новый или снять и поставить обратно',
    ])
    // 21 takes the singular noun in Russian but still needs «их», so the pronoun depends on the
    // count itself.
    expect(planOf([{ radiatorWork: undefined }], 'standard', 21).warnings[0]).toMatch(
      /что делаем с 21 радиатором .* в смете их нет/,
    )
  })

  it('says where it took typical lengths', () => {
    // A gas riser does not count as a heating one, so the typical length applies.
    const gas = { ...riser, medium: 'gas' } as const
    expect(planOf([gas, {}]).warnings).toEqual([
      'Отопление: нет стояка на стенах (Зал) — трубы к радиаторам посчитаны по типовой длине 3 м на радиатор',
    ])
  })

  it('leaves out rooms without radiators, and radiators that only a photo shows', () => {
    const photo = { source: { kind: 'photo_ai' } } as const
    expect(planOf([riser, photo])).toMatchObject({
      rooms: [],
      pipeM: 0,
      pressureTest: false,
      warnings: [],
    })
    expect(planOf([{ ...photo, confirmed: true }]).totals.radiators).toBe(1)
  })
})

it.each([
  ['sectional', 1200, 3],
  ['sectional', 1201, 4],
  ['panel', 1600, 2],
  ['panel', 1601, 3],
] as const)('hangs a %s radiator of %d mm on %d brackets', (kind, width, brackets) => {
  expect(radiatorBrackets(kind, width)).toBe(brackets)
})

it.each([
  ['радиатор, замена', ['replace']],
  ['2 радиатора, работа не выбрана', [null, null]],
  ['3 радиатора: замена — 2, новый — 1', ['replace', 'new', 'replace']],
] as const)('says «%s»', (text, works) => {
  expect(radiatorsText(works.map((work) => ({ work })))).toBe(text)
})

it('sums up a flat without radiators', () => {
  expect(heatingSummary({ rooms: [] })).toBe('Отопление: 0 радиаторов')
})
