import { describe, expect, it } from 'vitest'
import { cabinetLayout } from '../../../design/cabinet/cabinet-layout.ts'
import type { LayoutScheme } from '../../../design/cabinet/layout-needs.ts'
import { cabinetWith, PLAIN_ITEMS, TEES } from '../../../design/cabinet/test-cabinets.ts'
import type { CabinetMount, Water } from '../../../records/water-cabinet.ts'
import { cabinetPositions, type PositionScheme } from './cabinet-positions.ts'
import { cabinetFlat } from './test-cabinet-flats.ts'

const { inlet } = cabinetFlat({ segment: 'economy', mount: 'floor', sensors: false }).plan.plumbing!

const COLLECTOR: LayoutScheme = {
  system: 'collector',
  manifolds: [
    { water: 'cold', outputs: 3, size: 4 },
    { water: 'hot', outputs: 2, size: 2 },
  ],
  branches: [],
}

function positionsOf(
  items: readonly string[],
  {
    pipes = TEES,
    mount = 'floor',
    waters,
    scheme = {},
  }: {
    pipes?: LayoutScheme
    mount?: CabinetMount
    waters?: readonly Water[]
    scheme?: Partial<PositionScheme['inlet']>
  } = {},
) {
  const cabinet = cabinetWith(items, waters && { waters })
  const layout = cabinetLayout(cabinet, pipes, { mount })
  return cabinetPositions(cabinet, { inlet: { ...inlet, ...scheme } }, layout)
}

describe('cabinetPositions', () => {
  it('numbers the items in their usual order, the pipes last', () => {
    const positions = positionsOf(['node_frame:clamps', 'water_meter:pulse', 'ball_valve:standard'])
    expect(positions).toMatchObject([
      { pos: 1, key: 'ball_valve', qty: '2', shown: 'front' },
      { pos: 2, name: 'Счётчик воды — с импульсным выходом (ХВС, ГВС)' },
      { pos: 3, key: 'node_frame' },
      {
        pos: 4,
        name: 'Трубы и фитинги обвязки узла — Полипропилен (ППР)',
        qty: 'компл.',
        shown: 'none',
      },
    ])
  })

  it.each([
    ['after the hammer arrestors', ['hammer_arrestor', 'leak_controller:basic'], 2],
    ['before the leak protection', ['ball_valve:standard', 'leak_controller:basic'], 2],
    ['before the pipes', ['access:hatch'], 2],
  ])('lists manifolds %s', (_, items, pos) => {
    const positions = positionsOf(items, { pipes: COLLECTOR })
    expect(positions.map((position) => position.pos)).toEqual(positions.map((_, i) => i + 1))
    expect(positions.slice(pos - 1, pos + 1)).toMatchObject([
      { key: 'manifold:cold', name: 'Коллектор (гребёнка) ХВС на 4 выхода с кранами, занято 3' },
      { key: 'manifold:hot', name: 'Коллектор (гребёнка) ГВС на 2 выхода с кранами' },
    ])
  })

  it('tells what hangs at a heater elsewhere from what stays in the cabinet', () => {
    const outside = [{ key: 'backup_heater', roomName: 'Кладовая', pipeM: 4 }] as const
    const positions = positionsOf([...PLAIN_ITEMS, 'backup_heater:storage'], {
      mount: 'over_installation',
      scheme: { outside },
    })
    const bypass = positions.slice(6, 10).map(({ name, qty, shown }) => [name, qty, shown])
    expect(bypass).toEqual([
      [
        'Резервный нагреватель с переключением — накопительный бойлер 50–80 л — вне шкафа («Кладовая»)',
        '1',
        'front',
      ],
      [
        'Кран шаровой 3/4" — переключение на резервный нагреватель (в шкафу 1, у бойлера 2)',
        '3',
        'front',
      ],
      ['Клапан обратный 3/4" — подача холодной к нагревателю — у бойлера', '1', 'none'],
      ['Клапан предохранительный 6 бар (группа безопасности бойлера) — у бойлера', '1', 'none'],
    ])
  })

  it('says where to look for what is not on the front view', () => {
    const items = ['leak_controller:basic', 'cabinet_sensor', 'gas_alarm', 'labels:tags']
    const leak = { ...inlet.leak!, sensors: 3 }
    const shown = positionsOf(items, { scheme: { leak } }).map((one) => [one.key, one.shown])
    expect(shown).toEqual([
      ['leak_controller', 'front'],
      ['cabinet_sensor', 'none'],
      ['wall_sensor', 'scheme'],
      ['gas_alarm', 'scheme'],
      ['labels', 'none'],
      ['node_pipe', 'none'],
    ])
  })
})
