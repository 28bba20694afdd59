/*
 * Checks the wording of the general data on a flat of two rooms, a hall and a bathroom. One plan
 * is built when the module loads and all cases share it; a case that needs another state spreads
 * it into a copy and changes only the warnings, a system or the panel. Cabinet warnings are
 * written by hand, so the merged sentence can be compared letter by letter.
 */
import { describe, expect, it } from 'vitest'
import { roomAt } from '../../../design/wiring/test-flats.ts'
import { resolvePresets } from '../../../estimate/own-presets.ts'
import type { WallElement } from '../../../records/room.ts'
import { buildTechPlan, type TechPlan } from '../../../techplan/tech-plan.ts'
import { clarifications, generalNotes, generalWarnings, keyFacts } from './texts.ts'

/**
 * The id is made from the fields, so elements that differ get different ids and two equal ones
 * would share theirs.
 */
const element = (fields: Omit<WallElement, 'id' | 'wallId'>): WallElement => ({
  id: JSON.stringify(fields),
  wallId: 'w0',
  offset: 500,
  ...fields,
})
/**
 * The counts expected of keyFacts come from here: two fixtures and one low-voltage point.
 */
const wet = [
  element({ type: 'plumbing', fixture: 'sink' }),
  element({ type: 'plumbing', fixture: 'toilet' }),
  element({ type: 'lowvoltage', lowVoltage: 'internet' }),
]
const rooms = [
  roomAt('a', [0, 0, 4000, 3000], { name: 'Прихожая', kind: 'hall' }),
  roomAt('b', [0, 0, 3000, 3000], { name: 'Ванная', kind: 'bathroom', elements: wet }),
]
const plan = buildTechPlan(rooms, null, resolvePresets(null), null)

describe('generalNotes', () => {
  it('speaks only of the systems that the flat has', () => {
    const bare = { ...plan, lowVoltage: null, plumbing: null }
    // Six notes and the closing disclaimer are fixed, which gives 7; low voltage and plumbing add
    // one each, which gives 9.
    expect([generalNotes(bare), generalNotes(plan)].map(({ length }) => length)).toEqual([7, 9])
    expect(generalNotes(plan).map(({ color }) => color !== undefined)).toEqual([
      ...Array(8).fill(false),
      true,
    ])
  })
})

describe('generalWarnings', () => {
  const { inlet } = plan.plumbing!
  // Note and reason together must read exactly like the third warning below, or it is not
  // recognised as the cabinet's.
  const outside = { note: 'Бойлер — вне шкафа', reason: 'мелкий короб', roomName: 'Ванная' }
  const need = { widthMm: 1000, heightMm: 900, depthMm: 250 }
  // Both mounts get the same inlet, so the mount alone decides whether warnings merge. The casts
  // allow objects with only the fields these texts read.
  const withCabinet = (
    mount: 'floor' | 'over_installation',
    warnings: readonly string[],
  ): Pick<TechPlan, 'warnings' | 'plumbing'> => ({
    warnings,
    plumbing: {
      ...plan.plumbing!,
      inlet: {
        ...inlet,
        mount,
        fit: { ok: false, need } as typeof inlet.fit,
        outside: [outside as (typeof inlet.outside)[number]],
      },
    },
  })
  // The two in the middle belong to the cabinet, one by its prefix and one by its note and reason;
  // the outer two must stay untouched.
  const warnings = ['Кабель', 'Сантехшкаф: ниша', 'Бойлер — вне шкафа (мелкий короб)', 'Газ']

  it('passes them on as they are while the cabinet stands on the floor', () => {
    expect(generalWarnings(withCabinet('floor', warnings))).toEqual(warnings)
  })

  it('says what a cabinet over an installation lacks in one line', () => {
    const summary =
      'Сантехшкаф над инсталляцией: нужна ниша ~1000 × 900 × 250 мм — места меньше; резервный бойлер — вне шкафа («Ванная»)'
    const more = ' — подробно на листе «Сантехнический шкаф»'
    // The summary takes the place of the first cabinet warning, and the second one disappears.
    expect(generalWarnings(withCabinet('over_installation', warnings))).toEqual([
      'Кабель',
      `${summary}${more}`,
      'Газ',
    ])
    // Three cabinet warnings against two parts, the niche and the heater, add the general remark;
    // with two against two it is absent.
    const third = withCabinet('over_installation', [...warnings, 'Сантехшкаф: колба'])
    expect(generalWarnings(third)[1]).toBe(`${summary}; замечания по составу${more}`)
  })
})

describe('clarifications', () => {
  const areas = new Map<string, number>()

  it('are whole sentences, and none where there is nothing to settle', () => {
    const warnings = ['Проверьте трассы.', 'Уточните место']
    // A full stop is added only where it is missing. The exact list also shows that this plan gets
    // no overload note.
    expect(clarifications({ plan: { ...plan, warnings }, areas })).toEqual([
      'Проверьте трассы.',
      'Уточните место.',
    ])
    expect(clarifications({ plan: { ...plan, warnings: [] }, areas })).toEqual([])
  })
})

describe('keyFacts', () => {
  // A Map, so that a case can look up a fact by its indicator.
  const factsWith = (areas: ReadonlyMap<string, number>, some: TechPlan = plan) =>
    new Map(keyFacts({ plan: some, areas }))

  it('tells the flat in figures', () => {
    const areas = new Map([
      ['a', 12],
      ['b', 9.25],
    ])
    const facts = factsWith(areas)
    // 12 + 9.25 = 21.25, printed with one decimal and a comma.
    expect(facts.get('Помещений')).toBe('2, площадь 21,3 м²')
    expect(facts.get('Щит ЩР')).toMatch(
      /^корпус на \d+ модул.*; Прихожая \(по правилу — уточнить\)$/,
    )
    expect(facts.get('Слаботочные сети')).toBe('точек 1, щит ЩС на 24 модуля')
    expect(facts.get('Водопровод и канализация')).toBe(
      'тройниковая разводка; приборов 2, выводов ХВС 2, ГВС 1, канализации 2',
    )
    // The total stands before the opening bracket and so is matched first; the later matches come
    // from the list of sections.
    const [total = '', ...sections] = facts
      .get('Кабель силовой, м')!
      .match(/\d+(?= \(|[,)](?! с))/g)!
    expect(Number(total)).toBeGreaterThan(0)
    expect(sections.length).toBeGreaterThan(0)
  })

  it('says how many rooms are measured, and names no place for a panel without one', () => {
    // Only one of the two rooms has an area, so the text must say how many were measured.
    expect(factsWith(new Map([['a', 40]])).get('Помещений')).toBe('2; с замерами 1 — 40,0 м²')
    const panel = { ...plan.panel, place: null }
    // Without a place the text ends at the number of groups.
    expect(factsWith(new Map(), { ...plan, panel }).get('Щит ЩР')).toMatch(/групп \d+$/)
  })

  it('names no sections of cable in a flat without rooms', () => {
    const empty = buildTechPlan([], null, resolvePresets(null), null)
    // No section has any length here, so neither the brackets nor the reserve are printed.
    expect(factsWith(new Map(), empty).get('Кабель силовой, м')).toBe('0')
  })
})
