import { describe, expect, it } from 'vitest'
import type { ProjectSpec } from '../../records/finishes.ts'
import type { WallElement } from '../../records/room.ts'
import type { Segment } from '../../records/segments.ts'
import { hall } from '../../room/test-rooms.ts'
import { heatingTechLines } from './lines.ts'
import { heatingPlan } from './plan.ts'
import { valvesText } from './valves.ts'

/** Without a riser on the walls: 3 m of pipe for each installed radiator. */
function linesOf(radiators: readonly Partial<WallElement>[], segment: Segment = 'standard') {
  const room = hall(
    radiators.map((radiator) => ({ type: 'radiator', width: 800, ...radiator })),
    { name: 'Зал' },
  )
  const spec: ProjectSpec = { segment, rooms: {} }
  const lines = heatingTechLines(heatingPlan([{ id: 'r', room }], spec))
  const line = (key: string) => lines.find(({ op }) => op.key === key)!
  const uses = (key: string) =>
    line(key).op.materials.map(({ material, perUnit }) => [material.key, perUnit])
  return { lines, line, uses }
}

const replaced = { radiatorWork: 'replace' } as const
const added = { radiatorWork: 'new' } as const

describe('heatingTechLines', () => {
  it('takes out, supplies, hangs and tests', () => {
    const { lines, line } = linesOf([{ ...replaced, wallId: 'w2' }, replaced, added])
    expect(lines.map(({ op, quantity }) => [op.key, quantity])).toEqual([
      ['ht_demolition', 2],
      ['ht_supply', 3],
      ['ht_install', 3],
      ['ht_pressure', 1],
    ])
    expect(line('ht_demolition').basis).toBe('Радиаторы на замену — 2 (стены 1, 3)')
    expect(line('ht_supply')).toMatchObject({
      basis:
        'Радиаторов 3, подача и обратка; трубы по типовой длине 3 м на радиатор (стояка на стенах нет): ППР 20 — 9 м; запас 10%; ' +
        'арматура — класс «Стандарт»: кран шаровой радиаторный ½″, клапан термостатический ½″',
      note: 'По радиаторам на развёртках · ППР 20',
    })
    expect(line('ht_pressure').basis).toMatch(/^Новых и заменённых радиаторов — 3:/)
  })

  it('only hangs back what comes off for the finishing', () => {
    const { lines } = linesOf([{ radiatorWork: 'reinstall' }, { radiatorWork: undefined }])
    expect(lines).toMatchObject([
      {
        op: { key: 'ht_reinstall' },
        quantity: 1,
        basis:
          'Снять на время отделки и поставить обратно — 1 (стена 1); без подводки, уплотнения — в цене работы',
      },
    ])
  })

  it('gives each radiator the valves of its connection', () => {
    const { line, uses } = linesOf(
      [replaced, { ...added, radiatorConnection: 'bottom' }],
      'comfort',
    )
    expect(uses('ht_supply')).toEqual([
      ['pex_pipe_16', 3],
      ['pex_fitting', 4],
      ['thermostatic_valve', 0.5],
      ['thermostatic_head', 1],
      ['return_valve', 0.5],
      ['bottom_connection_unit', 0.5],
    ])
    expect(line('ht_supply').basis).toMatch(
      /; нижнее подключение — узел нижнего подключения, термоголовка$/,
    )
    expect(line('ht_strobe')).toMatchObject({ roomId: null, quantity: 0.8 })
  })

  it('never asks for one piece more than the radiators need', () => {
    const panel = { ...added, radiatorKind: 'panel', width: 1000 } as const
    const { line, uses } = linesOf([added, added, panel])
    expect(uses('ht_install')).toEqual([
      ['radiator_section', 6.6666],
      ['panel_radiator', 0.3333],
      ['radiator_bracket', 2.6666],
      ['radiator_kit', 0.6666],
    ])
    expect(line('ht_install').basis).toBe(
      'секционный 800 мм (10 секций) — новый, стена 1; секционный 800 мм (10 секций) — новый, стена 1; ' +
        'панельный 1000 мм — новый, стена 1; кронштейнов 8, монтажных комплектов 2',
    )
  })

  it('marks an installation whose width nobody measured', () => {
    expect(linesOf([{ ...added, width: undefined }]).line('ht_install').approximate).toBe(true)
    expect(linesOf([added]).line('ht_install')).not.toHaveProperty('approximate')
  })
})

it('counts equal valves', () => {
  expect(valvesText('economy')).toBe('2 × кран шаровой радиаторный ½″')
})
