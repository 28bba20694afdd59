import { describe, expect, it } from 'vitest'
import type { DesignRoom } from '../../design/project-rooms.ts'
import { roomAt } from '../../design/wiring/test-flats.ts'
import { resolvePresets } from '../../estimate/own-presets.ts'
import type { Room, WallElement } from '../../records/room.ts'
import { buildTechPlan } from '../../techplan/tech-plan.ts'
import {
  riserMediaOf,
  roomAreas,
  setDesignation,
  sheetBuilders,
  type TechPlanSheetsInput,
  techPlanSheets,
} from './sheet-set.ts'

const on = (wall: number, fields: Omit<WallElement, 'id' | 'wallId'>): WallElement => ({
  id: `${fields.type}${wall}${fields.medium ?? fields.lowVoltage ?? ''}`,
  wallId: `w${wall}`,
  offset: 500,
  ...fields,
})

function inputOf(
  elements: WallElement[],
  fields: Partial<Room> = {},
  address?: string,
): TechPlanSheetsInput {
  const kind = 'bathroom'
  const rooms = [roomAt('r', [0, 0, 4000, 3000], { name: 'Ванная', kind, elements, ...fields })]
  return {
    project: { name: 'Квартира 5', ...(address && { address }) },
    brigade: { name: 'Бригада' },
    date: '12.05.2026',
    plan: buildTechPlan(rooms, null, resolvePresets(null), null),
    rooms,
  }
}

const keysOf = (input: TechPlanSheetsInput) => sheetBuilders(input).map(({ key }) => key)

describe('the set of sheets', () => {
  const everything = [
    on(0, { type: 'plumbing', fixture: 'sink' }),
    on(1, { type: 'lowvoltage', lowVoltage: 'internet' }),
    on(2, { type: 'riser', medium: 'water' }),
  ]

  it('has a sheet for each part of the plan, in one order', () => {
    expect(keysOf(inputOf(everything))).toEqual([
      'general',
      'sockets',
      'lighting',
      'groups-light',
      'groups-power',
      'panel',
      'lowvoltage-plan',
      'lowvoltage-scheme',
      'plumbing-plan',
      'plumbing-scheme',
      'plumbing-cabinet',
      'spec',
      'spec-2',
      'elev:r',
    ])
  })

  it('leaves out what the flat lacks, and rooms that nobody measured', () => {
    const walls = [0, 1, 2, 3].map((i) => ({ id: `w${i}`, angleToNext: 90 }))
    const keys = keysOf(
      inputOf([on(1, { type: 'lowvoltage', lowVoltage: 'leak_sensor' })], { walls }),
    )
    expect(keys).toEqual([
      ...['general', 'sockets', 'lighting', 'groups-light', 'groups-power'],
      ...['panel', 'lowvoltage-plan', 'spec'],
    ])
  })

  it('has no sheet for a cabinet of which nothing is listed', () => {
    for (const cabinet of [undefined, {}]) {
      const input = inputOf(everything)
      const plan = structuredClone(input.plan)
      Object.assign(plan.plumbing!.inlet, { cabinet })
      const keys = techPlanSheets({ ...input, plan }).map(({ key }) => key)
      expect(keys.filter((key) => key.startsWith('plumbing'))).toEqual([
        'plumbing-plan',
        'plumbing-scheme',
      ])
    }
  })

  it('numbers the sheets, and lists them all with their scales on the first one', () => {
    const sheets = techPlanSheets(inputOf(everything, {}, 'ул. Садовая, 12'))
    const numbers = sheets.map(({ svg }) => textsIn(svg).includes(String(sheets.length)))
    expect(numbers).toEqual(sheets.map(() => true))
    const [general, sockets, , , , panel] = sheets.map(({ svg, scale }) => ({
      scale,
      texts: textsIn(svg),
    }))
    expect([general?.scale, panel?.scale]).toEqual(['—', '—'])
    expect(sockets?.scale).toMatch(/^1:\d+$/)
    expect(general?.texts).toEqual(
      expect.arrayContaining([`М ${sockets?.scale}`, 'Квартира 5', 'ул. Садовая, 12']),
    )
    expect(sockets?.texts).toContain('ул. Садовая, 12')
    expect(textsIn(techPlanSheets(inputOf([]))[1]!.svg)).toContain('Квартира 5')
  })

  it('draws a doorway on the walls of both its rooms', () => {
    const door = on(2, { type: 'door', width: 810, height: 2050 })
    const rooms = [
      roomAt('kitchen', [0, 0, 4000, 3000], { elements: [door] }),
      roomAt('hall', [0, 3120, 4000, 1500]),
    ]
    const plan = buildTechPlan(rooms, null, resolvePresets(null), null)
    const sheets = techPlanSheets({ ...inputOf([]), plan, rooms })
    const elevations = sheets.filter(({ key }) => key.startsWith('elev:'))
    expect(elevations.map(({ svg }) => textsIn(svg).includes('810'))).toEqual([true, true])
  })

  it('sends readers only to sheets that it has', () => {
    const sheets = techPlanSheets(inputOf(everything))
    const titles = sheets.map(({ title }) => title)
    const named = sheets.flatMap(({ svg }) => [
      ...textsIn(svg)
        .join(' ')
        .matchAll(/ лист[ае]? «([^»]+)»/g),
    ])
    expect(named.length).toBeGreaterThan(1)
    for (const [, name] of named) {
      expect(
        titles.some((title) => title.startsWith(name!)),
        name,
      ).toBe(true)
    }
  })

  function textsIn(svg: string): string[] {
    return [...svg.matchAll(/<text[^>]*>([^<]*)</g)].map(([, text]) => text!)
  }
})

describe('setDesignation', () => {
  it('names the systems of the plan', () => {
    const { plan } = inputOf([on(0, { type: 'plumbing', fixture: 'sink' })])
    expect(setDesignation(plan)).toBe('Технический план — ЭОМ, ВК')
    expect(setDesignation({ ...plan, plumbing: null })).toBe('Технический план — ЭОМ')
  })
})

describe('what the general data reads of the rooms', () => {
  const room = (elements: WallElement[], walls?: Room['walls']): DesignRoom =>
    roomAt('r', [0, 0, 4000, 3000], { elements, ...(walls && { walls }) })

  it('takes each medium of the accepted risers once', () => {
    const photo = { kind: 'photo_ai', photoId: 'p' } as unknown as NonNullable<
      WallElement['source']
    >
    const risers = [
      on(0, { type: 'riser', medium: 'water' }),
      on(1, { type: 'riser' }),
      on(1, { type: 'riser', medium: 'sewer' }),
      on(2, { type: 'riser', medium: 'water' }),
      on(3, { type: 'riser', medium: 'gas', source: photo }),
    ]
    expect(riserMediaOf([room(risers)])).toEqual(['water', 'sewer'])
  })

  it('has no area for a room without an outline', () => {
    expect([...roomAreas([room([])])]).toEqual([['r', 12]])
    const walls = [0, 1, 2, 3].map((i) => ({ id: `w${i}`, angleToNext: 90 }))
    expect(roomAreas([room([], walls)]).size).toBe(0)
  })
})
