import { describe, expect, it } from 'vitest'
import { electricalPlan } from '../design/electrical/plan.ts'
import { plumbingPlan } from '../design/plumbing/plan.ts'
import type { DesignRoom } from '../design/project-rooms.ts'
import { roomAt } from '../design/wiring/test-flats.ts'
import { resolvePresets } from '../estimate/own-presets.ts'
import type { WallElement } from '../records/room.ts'
import type { ProjectTechPlan } from '../records/tech-plan.ts'
import { techPlanPlanRoutes } from './plan-routes.ts'
import { buildTechPlan, routesWithGroups, type TechPlanParts } from './tech-plan.ts'

const presets = resolvePresets(null)
const PANEL_WARNING = 'Щит не отмечен — по правилу в прихожей у входной двери, уточните место'

const socket: WallElement = { id: 's', type: 'socket', wallId: 'w1', offset: 500, elevation: 300 }
const bell: WallElement = { id: 'b', type: 'lowvoltage', wallId: 'w0', lowVoltage: 'internet' }
const hallway = roomAt('hall', [0, 0, 3000, 2000], { kind: 'hall', elements: [socket, bell] })
const panel = { roomId: 'hall', wallId: 'w2', offset: 700 }

function planOf(
  doc: Partial<ProjectTechPlan> | null = null,
  rooms: DesignRoom[] = [hallway],
  parts?: TechPlanParts,
) {
  return buildTechPlan(rooms, null, presets, doc && { version: 1, ...doc }, parts)
}

/** The hall with so many sockets that norms placed. */
function unchecked(count: number): DesignRoom[] {
  const elements = Array.from({ length: count }, (_, i) => ({
    ...socket,
    id: `s${i}`,
    source: { kind: 'norm_auto' } as const,
  }))
  return [{ ...hallway, room: { ...hallway.room, elements } }]
}

describe('buildTechPlan', () => {
  it('hangs both panels where the rule says, and asks for the place, while nobody marked them', () => {
    const plan = planOf()
    expect(plan.panel).toMatchObject({ place: { roomId: 'hall', wallId: 'w0' }, assumed: true })
    expect(plan.lowVoltage).toMatchObject({ place: plan.panel.place, assumed: true })
    expect(plan.warnings).toContain(PANEL_WARNING)
    expect(plan.routes).toBeNull()
  })

  it('hangs the low-voltage panel beside the marked power panel', () => {
    const plan = planOf({ panel: { ...panel, roomId: 'HALL' } })
    expect(plan.panel).toMatchObject({ place: panel, assumed: false })
    expect(plan.lowVoltage).toMatchObject({ place: panel, roomId: 'hall', assumed: true })
    expect(plan.warnings).not.toContain(PANEL_WARNING)
    expect(plan.routes?.lines.map(({ kind }) => kind)).toEqual(['power', 'lowvoltage'])
    expect(plan.routes?.lines[0]?.groupKey).toBe(plan.groups[0]?.key)
  })

  it.each(['panel', 'lowVoltagePanel'] as const)(
    'takes a %s in a room that was deleted for one that nobody marked',
    (key) => {
      expect(planOf({ [key]: { ...panel, roomId: 'gone' } })).toEqual(planOf())
    },
  )

  it.each([
    [1, '1 точка ждёт проверки мастером — в смете она уже есть'],
    [3, '3 точки ждут проверки мастером — в смете они уже есть'],
    [12, '12 точек ждут проверки мастером — в смете они уже есть'],
    [21, '21 точка ждёт проверки мастером — в смете они уже есть'],
  ])('says that %i points wait for a check', (count, warning) => {
    expect(planOf(null, unchecked(count))).toMatchObject({ unconfirmed: count })
    expect(planOf(null, unchecked(count)).warnings.at(-1)).toBe(warning)
  })

  it('warns of electricity, the panel, water, gas and unchecked points, in this order', () => {
    const elements: WallElement[] = [
      { ...socket, source: { kind: 'norm_auto' } },
      { id: 'gas', type: 'riser', medium: 'gas', wallId: 'w1', offset: 700 },
      { id: 'sink', type: 'plumbing', wallId: 'w3', offset: 700 },
    ]
    const plan = planOf(null, [{ ...hallway, room: { ...hallway.room, elements } }])
    const own = plan.warnings.slice(plan.electrical.warnings.length)
    expect(plan.plumbing!.warnings.length).toBeGreaterThan(0)
    expect(own).toEqual([
      PANEL_WARNING,
      ...plan.plumbing!.warnings,
      expect.stringContaining('от газовой трубы'),
      expect.stringContaining('точка ждёт'),
    ])
  })

  it('takes over what was worked out already', () => {
    const doc = { version: 1, panel } as const
    const rooms = [hallway]
    const parts = {
      electrical: electricalPlan(rooms, null, presets, null),
      plumbing: plumbingPlan(rooms, null),
      planRoutes: techPlanPlanRoutes(rooms, doc),
    }
    const plan = planOf(null, rooms, parts)
    expect(plan.electrical).toBe(parts.electrical)
    expect(plan.groups).toBe(parts.electrical.groups)
    expect(plan.routes?.sources).toEqual(parts.planRoutes.view?.sources)
  })

  it('is empty for a project without rooms', () => {
    expect(planOf(null, [])).toMatchObject({
      rooms: [],
      unconfirmed: 0,
      panel: { place: null, assumed: true },
      lowVoltage: null,
      plumbing: null,
    })
    expect(planOf(null, []).warnings).not.toContain(PANEL_WARNING)
  })
})

it('gives a group only to power lines whose element has one', () => {
  const line = { elementId: 's', roomId: 'r', groupKey: null, lengthM: 1, path: [] }
  const sources = { power: null, lowvoltage: null, water: null }
  const lines = [
    { ...line, kind: 'power' },
    { ...line, kind: 'power', elementId: 'other' },
    { ...line, kind: 'water' },
  ] as const
  const view = routesWithGroups({ sources, lines }, [{ key: 'sockets:rest:1', elementIds: ['s'] }])
  expect(view?.lines.map(({ groupKey }) => groupKey)).toEqual(['sockets:rest:1', null, null])
  expect(routesWithGroups(null, [])).toBeNull()
})
