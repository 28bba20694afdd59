import * as v from 'valibot'
import { describe, expect, it } from 'vitest'
import {
  BreakerAmps,
  EMPTY_TECH_PLAN,
  ExtraGroup,
  ProjectTechPlan,
  techPlanDocOf,
} from './tech-plan.ts'
import { TechPlanDocPut, TechPlanDocResponse, techPlanPrintPath } from './tech-plan-exchange.ts'
import { WaterCabinetDoc } from './water-cabinet.ts'

const panel = { roomId: 'hall', wallId: 'w1', offset: 300 }

function entries<Value>(count: number, value: Value): Record<string, Value> {
  return Object.fromEntries(Array.from({ length: count }, (_, i) => [`key${i}`, value]))
}

describe('techPlanDocOf', () => {
  it.each([
    ['nothing', undefined],
    ['null', null],
    ['no record', 'plan'],
    ['a later version', { version: 2 }],
    ['a place between millimetres', { panel: { ...panel, offset: 2.5 } }],
    ['too many moves', { panel, moves: entries(501, 'light:1') }],
    ['too many group changes', { panel, groups: entries(101, {}) }],
    ['a name of spaces', { panel, groups: { 'light:1': { label: '  ' } } }],
  ])('reads %s as an empty document', (_, raw) => {
    expect(techPlanDocOf(raw)).toEqual(EMPTY_TECH_PLAN)
  })

  it('keeps what the crew chose, cleaned', () => {
    const moves = entries(500, 'light:1')
    const raw = { panel, moves, groups: { 'light:1': { label: ' Свет ', old: 1 } }, old: 1 }
    expect(techPlanDocOf(raw)).toEqual({
      version: 1,
      panel,
      moves,
      groups: { 'light:1': { label: 'Свет' } },
    })
  })

  it('drops settings of the cabinet that break their rules, with their key', () => {
    const plan = techPlanDocOf({ panel, waterCabinet: { hotSource: 'none' } })
    expect(plan).toStrictEqual({ version: 1, panel })
    expect(techPlanDocOf({ waterCabinet: { gas: true } }).waterCabinet).toEqual({ gas: true })
  })
})

it.each([15, 16.5, '16'])('refuses a breaker of %s with the ratings that exist', (amps) => {
  expect(v.safeParse(BreakerAmps, amps).issues?.[0].message).toBe(
    'Номинал автомата — один из 6, 10, 13, 16, 20, 25, 32, 40, 50, 63 А.',
  )
})

it.each([
  [`custom:${'a'.repeat(40)}`, true],
  [`custom:${'a'.repeat(41)}`, false],
  ['custom:', false],
  ['custom:a b', false],
  ['custom:свет', false],
])('takes "%s" as the key of an added group: %s', (key, good) => {
  expect(v.is(ExtraGroup, { key, kind: 'light', label: 'Свет' })).toBe(good)
})

it('limits how many items of the water cabinet may be changed', () => {
  expect(v.is(WaterCabinetDoc, { items: entries(20, { count: 10 }) })).toBe(true)
  const tooMany = v.safeParse(WaterCabinetDoc, { items: entries(21, {}) })
  expect(tooMany.issues?.[0].message).toBe('Слишком много правок шкафа.')
})

describe('exchange of the document', () => {
  const doc = { panel, waterCabinet: { space: { boxDepthMm: 79 } } }

  it('refuses to save a cabinet that breaks its rules, but shows the rest of a stored one', () => {
    expect(v.is(TechPlanDocPut, { doc: { panel }, baseUpdatedAt: null })).toBe(true)
    expect(v.is(TechPlanDocPut, { doc, baseUpdatedAt: null })).toBe(false)

    const answer = v.parse(TechPlanDocResponse, { doc, updatedAt: null, canEdit: true })
    expect(answer.doc).toStrictEqual(v.parse(ProjectTechPlan, { panel }))
  })

  it('keeps a token within its part of the print path', () => {
    expect(techPlanPrintPath('a b/c')).toBe('/print/tech-plan/a%20b%2Fc')
  })
})
