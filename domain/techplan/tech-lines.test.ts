import { describe, expect, it } from 'vitest'
import { cabinetTechLines } from '../design/cabinet/lines.ts'
import { resolvePresets } from '../estimate/own-presets.ts'
import type { TechLine } from '../estimate/tech-lines.ts'
import { matchesStems, normText } from '../language/stems.ts'
import type { LowVoltageKind, WallElement } from '../records/room.ts'
import type { ProjectTechPlan } from '../records/tech-plan.ts'
import { hall } from '../room/test-rooms.ts'
import { TECHPLAN_MATERIALS } from './materials.ts'
import { TECHPLAN_OPS } from './operations.ts'
import { techPlanSummary, techPlanTechLines } from './tech-lines.ts'
import { buildTechPlan, type TechPlan } from './tech-plan.ts'

type Element = Partial<WallElement> & Pick<WallElement, 'type'>

function planOf(elements: readonly Element[], doc: Partial<ProjectTechPlan> = {}): TechPlan {
  const rooms = [{ id: 'p', room: hall(elements, { id: 'm', name: 'Зал', kind: 'living' }) }]
  return buildTechPlan(rooms, null, resolvePresets(null), { version: 1, ...doc })
}

function lowVoltage(kind: LowVoltageKind, count = 1): Element[] {
  return Array(count).fill({ type: 'lowvoltage', lowVoltage: kind })
}

const linesOf = (elements: readonly Element[], doc?: Partial<ProjectTechPlan>) =>
  techPlanTechLines(planOf(elements, doc))

/** «utp_cable 0.75 +10%» */
const materialsOf = ({ op }: TechLine) =>
  op.materials.map(
    ({ material, perUnit, reservePct }) => `${material.key} ${perUnit} +${reservePct}%`,
  )

describe('low voltage', () => {
  it('has a line for points and one for cable in each room, then one for the panel', () => {
    const [points, cable, panel, ...rest] = linesOf([
      ...lowVoltage('internet', 2),
      ...lowVoltage('tv'),
    ])
    expect(rest).toEqual([])
    expect(points).toMatchObject({
      op: { key: 'lv_points' },
      roomId: 'p',
      quantity: 3,
      basis: 'Слаботочных точек 3 (Зал): интернет, ТВ, домофон, Wi-Fi, камеры — по развёрткам',
      note: 'По техническому плану',
    })
    expect(cable).toMatchObject({
      op: { key: 'lv_cable' },
      roomId: 'p',
      quantity: 22.2,
      basis:
        'Звездой от слаботочного щита: UTP Cat5e — 14,8 м, коаксиальный — 7,4 м (запас 10% — в нормах)',
      note: 'В отдельной гофре от силовых кабелей',
    })
    expect(materialsOf(cable!)).toEqual([
      'utp_cable 0.6667 +10%',
      'coax_cable 0.3333 +10%',
      'conduit 1 +5%',
    ])
    expect(panel).toMatchObject({
      op: { key: 'lv_panel' },
      roomId: 'p',
      quantity: 1,
      basis:
        'роутер (от провайдера или клиента), розеток питания 1; корпус на 24 модуля (резерв 20%)',
      note: 'Место щита — по правилу, уточните',
    })
    expect(materialsOf(panel!)).toEqual(['lv_box 1 +0%'])
  })

  it('lists all that a large panel holds', () => {
    const marked = { lowVoltagePanel: { roomId: 'm', wallId: 'w0', offset: 500 } }
    const panel = linesOf([...lowVoltage('wifi', 17), ...lowVoltage('tv', 3)], marked).at(-1)!
    expect(panel).toMatchObject({
      roomId: 'p',
      basis:
        'роутер (от провайдера или клиента), коммутатор на 24 порта с PoE, патч-панель на 24, ТВ-делитель на 3, розеток питания 2; корпус на 72 модуля (резерв 20%)',
      note: 'По техническому плану',
    })
    expect(materialsOf(panel)).toEqual([
      'lv_box 1 +0%',
      'tv_splitter 1 +0%',
      'patch_panel 1 +0%',
      'lan_switch 1 +0%',
    ])
  })

  it('needs no panel for intercoms', () => {
    const [points, cable, ...rest] = linesOf(lowVoltage('intercom'))
    expect([points?.op.key, cable?.op.key, rest]).toEqual(['lv_points', 'lv_cable', []])
    expect(materialsOf(cable!)).toEqual(['utp_cable 1 +10%', 'conduit 1 +5%'])
    expect(cable?.basis).toContain('коаксиальный — 0 м')
  })
})

describe('LED strips', () => {
  const strip: Element = { type: 'led', width: 3000, ledWattsPerM: 15 }

  it('have a line for the strips of a room and one for their supplies', () => {
    const [strips, supplies, ...rest] = linesOf([strip, { ...strip, width: 5005, wallId: 'w1' }])
    expect(rest).toEqual([])
    expect(strips).toMatchObject({
      op: { key: 'led_strip' },
      quantity: 6,
      basis: 'LED-лента 6 м, 90 Вт (24 В), в алюминиевом профиле',
    })
    expect(materialsOf(strips!)).toEqual(['led_strip 1 +5%', 'led_profile 1 +5%'])
    expect(supplies).toMatchObject({
      op: { key: 'led_driver' },
      quantity: 1,
      basis: 'Блоки питания с запасом 25%: 150 Вт',
      note: 'В доступном месте — не замуровывать',
    })
  })

  it('take no profile where the crew wants none', () => {
    const [strips] = linesOf([strip], { led: { profile: false, voltage: 12 } })
    expect(strips?.basis).toBe('LED-лента 3 м, 45 Вт (12 В)')
    expect(materialsOf(strips!)).toEqual(['led_strip 1 +5%'])
  })
})

it('ends with the lines of the water cabinet', () => {
  const plan = planOf([{ type: 'plumbing', fixture: 'sink', offset: 900 }])
  expect(techPlanTechLines(plan)).toEqual(cabinetTechLines(plan))
  expect(techPlanTechLines(plan).length).toBeGreaterThan(0)
})

describe('techPlanSummary', () => {
  it('names the groups, the panels and what waits for a check', () => {
    const plan = planOf([...lowVoltage('wifi'), { type: 'socket', source: { kind: 'norm_auto' } }])
    const { groups, panel } = plan
    expect(techPlanSummary({ ...plan, groups: groups.slice(0, 1) })).toBe(
      `Технический план: 1 группа, щит на ${panel.housing}, слаботочный щит на 36, непроверенных точек 1`,
    )
  })

  it('leaves out what there is not', () => {
    const plan = planOf(lowVoltage('intercom'))
    const groups = Array(7).fill(plan.groups[0])
    expect(techPlanSummary({ ...plan, groups })).toBe(
      `Технический план: 7 групп, щит на ${plan.panel.housing}`,
    )
  })
})

it('finds works and materials by the names under which it would create them', () => {
  const { lvCable, lvPoints, lvPanel, ledStrip, ledDriver } = TECHPLAN_OPS
  const works = [lvCable([]), lvPoints, lvPanel([]), ledStrip([]), ledDriver]
  for (const { name, key } of works) {
    const found = works.filter((work) => matchesStems(normText(name), work))
    expect(found.map((work) => work.key)).toEqual([key])
  }
  const { utp, coax, lvBox, tvSplitter, patchPanel, lanSwitch, ...others } = TECHPLAN_MATERIALS
  const materials = [utp, coax, lvBox, tvSplitter, patchPanel, lanSwitch]
  materials.push(others.ledStrip, others.ledProfile, others.ledDriver)
  for (const { newMaterial, key } of materials) {
    const found = materials.filter((material) => matchesStems(normText(newMaterial.name), material))
    expect(found.map((material) => material.key)).toEqual([key])
  }
})
