import { describe, expect, it } from 'vitest'
import { roomAt } from '../../../design/wiring/test-flats.ts'
import { resolvePresets } from '../../../estimate/own-presets.ts'
import type { Room, WallElement } from '../../../records/room.ts'
import type { ProjectTechPlan } from '../../../records/tech-plan.ts'
import { buildTechPlan } from '../../../techplan/tech-plan.ts'
import { groupNotes } from './group-notes.ts'
import { groupsLightPlanSheet, groupsPowerPlanSheet } from './group-sheet.ts'
import { breakerText } from './group-texts.ts'

const frame = { object: 'Квартира', brigade: 'Бригада', date: '12.05.2026', sheetNo: 2, sheets: 9 }
const point = (type: WallElement['type'], offset: number, fields: Partial<WallElement> = {}) => ({
  ...{ id: `${type}-${offset}`, type, wallId: 'w0', offset },
  ...fields,
})

const hall = roomAt('hall', [0, 0, 4000, 2000], {
  name: 'Прихожая',
  kind: 'hall',
  elements: [point('socket', 1000), point('switch', 3000), point('lowvoltage', 3500)],
})
const kitchen = (fields: Partial<Room> = {}) =>
  roomAt('kitchen', [0, 2100, 4000, 3000], {
    name: 'Кухня',
    kind: 'kitchen',
    elements: [
      { id: 'door', type: 'door', wallId: 'w0', offset: 1600, width: 800 },
      point('socket', 500, { wallId: 'w2' }),
      point('socket', 1500, { wallId: 'w2', dedicatedLine: 'oven' }),
      point('switch', 2600),
    ],
    ...fields,
  })

const panel = { roomId: 'hall', wallId: 'w3', offset: 1000 }
const draw = (rooms = [hall, kitchen()], doc: Partial<ProjectTechPlan> = { panel }) => {
  const plan = buildTechPlan(rooms, null, resolvePresets(null), { version: 1, ...doc })
  const textsOf = (sheet: typeof groupsLightPlanSheet) => {
    const drawn = sheet(rooms, plan, frame)
    return { ...drawn, text: drawn.sheet.texts.map(({ text }) => text).join('\n') }
  }
  return { plan, light: textsOf(groupsLightPlanSheet), power: textsOf(groupsPowerPlanSheet) }
}

describe('the sheets of circuit groups', () => {
  it('show the points of their own groups, and both panels', () => {
    const { light, power } = draw()
    for (const { svg } of [light, power]) {
      expect(svg).toContain('data-el="panel"')
      expect(svg).toContain('data-el="lv-panel"')
      expect(svg).not.toContain('data-el="lowvoltage-3500"')
    }
    expect(power.svg).toContain('data-el="socket-1000"')
    expect(power.svg).not.toContain('data-el="switch-3000"')
    expect(light.svg).toContain('data-el="switch-3000"')
    expect(light.svg).not.toContain('data-el="socket-1000"')
  })

  it('show no low-voltage panel to a flat that needs none', () => {
    const intercom = point('lowvoltage', 3500, { lowVoltage: 'intercom' })
    const { light } = draw([{ ...hall, room: { ...hall.room, elements: [intercom] } }, kitchen()])
    expect(light.svg).not.toContain('data-el="lv-panel"')
    expect(light.text).not.toContain('ЩС')
  })

  it('list the groups with their breakers and cables', () => {
    const { plan, power } = draw()
    const oven = plan.groups.find(({ line }) => line === 'oven')!
    expect(power.text).toContain(`гр.${oven.number}\n${oven.label}`)
    expect(breakerText({ ...oven, protection: 'rcbo', rcdMa: 30 })).toBe(
      `АВДТ ${breakerText({ ...oven, protection: 'none' })} 30 мА`,
    )
  })

  it('speak of the column at the panel only when it is drawn', () => {
    const column = /у щита —\s+столбец/
    const { power } = draw()
    expect(power.text).toMatch(column)

    const withoutPoints = draw(
      [hall, kitchen({ elements: [] })].map(({ id, room }) => {
        return { id, room: { ...room, elements: [] } }
      }),
    )
    expect(withoutPoints.power.text).not.toMatch(column)
  })

  it('answer with the cables, though a room without any is drawn last', () => {
    const loggia = roomAt('loggia', [0, 0, 3000, 1000], { name: 'Лоджия', placement: undefined })
    const { power } = draw([hall, kitchen(), loggia])
    expect(power.wiring?.cables.length).toBeGreaterThan(0)
  })

  it('show only marks for lights without a place, and say which groups feed them', () => {
    const { light } = draw()
    expect(light.text).toMatch(/×\d+ гр\.\d/)
    expect(light.text).not.toContain('По норме, без места на стенах')
  })

  it('name the lights of a room too narrow for a mark in the notes', () => {
    const closet = roomAt('closet', [4100, 0, 300, 2000], { name: 'Кладовая', kind: 'other' })
    const { light } = draw([hall, kitchen(), closet])
    expect(light.text).toMatch(
      /По норме, без места на\s+стенах:\s+гр\.\d\s+\(свет\):\s+Кладовая\s+2\./,
    )
  })

  it('name each line that has a breaker but no place yet', () => {
    const { plan } = draw()
    const known = { apartment: true, scale: 50, skipped: [], outside: [] }
    const info = { ...known, drawn: new Set(['hall']), used: new Set<string>() }
    const notes = groupNotes(plan, 'power', info).join(' ')
    for (const { number, label, elementIds } of plan.groups.filter(({ line }) => line)) {
      expect(notes.includes(`гр.${number} ${label}`), label).toBe(elementIds.length === 0)
    }
    expect(notes).toContain('Электроплита или варочная панель (Кухня)')
  })

  it('speak of one cable through all sockets, and in the highest class of one for each', () => {
    const { plan } = draw()
    const known = { apartment: true, scale: 50, skipped: [], outside: [] }
    const info = { ...known, drawn: new Set(['hall']), used: new Set<string>() }
    expect(groupNotes(plan, 'power', info).join(' ')).toContain('шлейфом от розетки к розетке')
    const elite = groupNotes({ ...plan, segment: 'elite' }, 'power', info).join(' ')
    expect(elite).not.toContain('шлейфом')
    expect(elite).toContain('своим кабелем от щита ЩР')
  })

  it('draw the planned ways where no cables are', () => {
    const { plan } = draw()
    const withoutWiring = { ...plan, wiring: null }
    const { svg, sheet } = groupsPowerPlanSheet([hall, kitchen()], withoutWiring, frame)
    expect(svg).toMatch(/<polyline [^>]*stroke="#d0201a" stroke-width="0.18"/)
    expect(sheet.texts.some(({ text }) => text.includes('Трассы — от щита'))).toBe(true)
  })

  it('say that the panel’s place is a guess', () => {
    const { power } = draw(undefined, {})
    expect(power.text).toContain('место по правилу — уточнить')
    expect(power.text).toContain('Место щита по правилу — уточните')
  })
})
