import { describe, expect, it } from 'vitest'
import type { CabinetItemKey, WaterCabinetDoc } from '../../records/water-cabinet.ts'
import { nodePipeByClass, type WaterCabinetInput, waterCabinet } from './cabinet.ts'
import { cabinetItemDef } from './items.ts'
import { normalizeCabinetDoc } from './stored-changes.ts'

/** A flat with hot water from the riser; nobody said so. */
const flat: WaterCabinetInput = {
  segment: 'standard',
  hasHeaterFixture: false,
  hasHotOutlets: true,
  wallSensors: 1,
}

function cabinetOf(fields: Partial<WaterCabinetInput>) {
  const cabinet = waterCabinet({ ...flat, ...fields })
  const item = (key: CabinetItemKey) => cabinet.items.find((fitted) => fitted.key === key)
  const entry = (key: CabinetItemKey) => cabinet.entries.find((entry) => entry.key === key)!
  return { ...cabinet, item, entry }
}

describe('the make-up by class', () => {
  it('keeps to what the code asks for in an economy flat on cold water', () => {
    const cabinet = cabinetOf({ segment: 'economy', hasHotOutlets: false, wallSensors: 0 })
    expect(cabinet.items.map(({ key, variant, waters }) => [key, variant, ...waters])).toEqual([
      ['ball_valve', 'standard', 'cold'],
      ['coarse_filter', null, 'cold'],
      ['water_meter', 'plain', 'cold'],
      ['check_valve', null, 'cold'],
      ['pressure_reducer', 'piston', 'cold'],
      ['node_frame', 'clamps'],
      ['access', 'hatch'],
    ])
    expect(cabinet.items[0]!.label).toBe('Кран шаровой на вводе — латунный ¾″')
    expect(cabinet).toMatchObject({ hotSource: 'none', hotSourceAssumed: true, pipe: 'ppr' })
    expect([...cabinet.warnings, ...cabinet.notes]).toEqual([])
  })

  it('protects any flat that has a leak sensor', () => {
    const { item, warnings, notes } = cabinetOf({ segment: 'economy' })
    expect(item('leak_valve')?.count).toBe(2)
    expect(item('leak_controller')?.variant).toBe('basic')
    expect(warnings).toEqual([])
    expect(notes).toEqual([expect.stringMatching(/^Контроллер защиты — вне мокрой ниши/)])
  })

  it('filters the cold water of a comfort flat, with a gauge on each side of the filter', () => {
    const { item, sensors } = cabinetOf({ segment: 'comfort' })
    expect(item('cartridge_filter')).toMatchObject({ waters: ['cold'], variant: 'bb10' })
    expect(item('hammer_arrestor')?.waters).toEqual(['cold'])
    expect(item('pressure_gauge')).toMatchObject({ perUnit: 2, count: 4 })
    expect(item('backup_heater')?.variant).toBe('storage')
    expect(sensors).toEqual({ wall: 1, cabinet: 1 })
  })

  it('gives an elite flat everything on both waters', () => {
    const { item, items, sensors } = cabinetOf({ segment: 'elite' })
    expect(items.filter(({ waters }) => waters.length === 2)).toHaveLength(10)
    expect(item('pressure_gauge')?.count).toBe(6)
    expect(item('access')?.variant).toBe('door')
    expect(sensors.cabinet).toBe(2)
    expect(nodePipeByClass('elite')).toBe('steel')
  })
})

describe('the source of hot water', () => {
  it.each([
    [
      'what the crew says',
      { doc: { hotSource: 'gas_heater' }, inletHot: true },
      'gas_heater',
      false,
    ],
    ['hot water at the inlet', { inletHot: true, hasHeaterFixture: true }, 'central', false],
    ['a heater on the wall', { inletHot: false, hasHeaterFixture: true }, 'electric_storage', true],
    ['a cold inlet alone', { inletHot: false }, 'none', false],
    ['nothing that needs it', { hasHotOutlets: false }, 'none', true],
    ['nothing known', {}, 'central', true],
  ] as const)('follows %s', (_, fields, hotSource, hotSourceAssumed) => {
    const cabinet = cabinetOf(fields)
    expect(cabinet).toMatchObject({ hotSource, hotSourceAssumed })
    expect(cabinet.waters).toEqual(hotSource === 'central' ? ['cold', 'hot'] : ['cold'])
  })
})

describe("the crew's changes", () => {
  it.each<[string, WaterCabinetDoc, CabinetItemKey, object]>([
    [
      'holds pieces to what fits',
      { items: { cabinet_sensor: { count: 9 } } },
      'cabinet_sensor',
      { count1: 4, changed: true },
    ],
    [
      'keeps at least one gauge',
      { items: { pressure_gauge: { count: 0 } } },
      'pressure_gauge',
      { count1: 1, changed: true },
    ],
    [
      'ignores an unknown variant',
      { items: { node_frame: { variant: 'glue' } } },
      'node_frame',
      { variant: 'profile', changed: false },
    ],
    [
      'sees that a change repeats the class',
      { items: { node_frame: { variant: 'profile' } } },
      'node_frame',
      { changed: false },
    ],
    [
      'fits no backup where it makes no sense',
      { hotSource: 'gas_boiler', items: { backup_heater: { on: true } } },
      'backup_heater',
      { applicable: false, on: false },
    ],
  ])('%s', (_, doc, key, expected) => {
    expect(cabinetOf({ segment: 'comfort', doc }).entry(key)).toMatchObject(expected)
  })

  it('expects two gauges beside a cartridge filter that the crew has added', () => {
    const items = { cartridge_filter: { cold: true }, pressure_gauge: { count: 2 } }
    const gauges = cabinetOf({ doc: { items } }).entry('pressure_gauge')
    expect(gauges).toMatchObject({ countDefault: 2, changed: false, byClass: { count1: 1 } })
  })
})

describe('warnings', () => {
  it.each<[string, Partial<WaterCabinetInput>]>([
    [
      'Шкаф: кран шаровой на вводе убран (ХВС и ГВС) — по нормам нужен запорный кран на вводе в квартиру',
      { doc: { items: { ball_valve: { cold: false, hot: false } } } },
    ],
    [
      'Шкаф: счётчик воды убран (ГВС) — по нормам нужен счётчик на вводе',
      { doc: { items: { water_meter: { hot: false } } } },
    ],
    [
      'Шкаф: пластиковая колба 10″ на горячей воде — нужны корпус и картридж для горячей воды',
      { segment: 'comfort', doc: { items: { cartridge_filter: { hot: true } } } },
    ],
    [
      'Защита от протечек: краны с электроприводом без контроллера — сами не закроются',
      { doc: { items: { leak_controller: { on: false } } } },
    ],
    [
      'Защита от протечек: датчиков на развёртках нет — расставьте точки по нормам (датчик под каждым мокрым прибором)',
      { segment: 'comfort', wallSensors: 0 },
    ],
    [
      'Проточный электронагреватель 8 кВт: проверьте выделенную мощность квартиры — в КР обычно 5 кВт, зимой в пик 3 кВт; надёжнее накопительный бойлер',
      { segment: 'comfort', doc: { items: { backup_heater: { variant: 'instant8' } } } },
    ],
    [
      'Горячая вода — электрический проточный нагреватель, а на развёртках его нет: отметьте водонагреватель (котёл, колонку) на стене — тогда он попадёт в смету и на планы',
      { doc: { hotSource: 'electric_instant' } },
    ],
    [
      'Горячая вода — газовая колонка, а на развёртках её нет: отметьте водонагреватель (котёл, колонку) на стене — тогда она попадёт в смету и на планы',
      { doc: { hotSource: 'gas_heater' } },
    ],
    [
      'Газовый котёл или колонка в ванной или санузле — по нормам нельзя (кухня, коридор, лоджия)',
      { doc: { hotSource: 'gas_boiler' }, hasHeaterFixture: true, heaterInWetRoom: true },
    ],
    [
      'Газ в квартире, а сигнализатора загазованности с клапаном нет — по нормам КР и РК он обязателен',
      { doc: { gas: true, items: { gas_alarm: { on: false } } } },
    ],
  ])('%s', (warning, fields) => {
    expect(cabinetOf(fields).warnings).toContain(warning)
  })

  it('leaves gas to the gas service, unless the crew says that there is none', () => {
    const boiler = { hotSource: 'gas_boiler' } as const
    expect(cabinetOf({ doc: boiler }).notes).toHaveLength(3)
    const { entry, notes } = cabinetOf({ doc: { ...boiler, gas: false } })
    expect(notes).toHaveLength(2)
    expect(entry('gas_alarm').applicable).toBe(false)
  })
})

describe('normalizeCabinetDoc', () => {
  it.each<[string, WaterCabinetDoc, WaterCabinetDoc | undefined]>([
    [
      'nothing of what the class gives anyway',
      {
        pipe: 'ppr',
        space: {},
        items: {
          ball_valve: { cold: true, on: false },
          node_frame: { on: true, cold: true },
          sink: { on: true },
        },
      },
      undefined,
    ],
    [
      'what differs',
      {
        pipe: 'steel',
        gas: false,
        items: { ball_valve: { cold: true, hot: false }, labels: { on: true, count: 1 } },
      },
      { pipe: 'steel', gas: false, items: { ball_valve: { hot: false }, labels: { on: true } } },
    ],
    [
      'the measured niche',
      { mount: 'floor', space: { boxDepthMm: 200 } },
      { mount: 'floor', space: { boxDepthMm: 200 } },
    ],
  ])('keeps %s', (_, doc, kept) => {
    expect(normalizeCabinetDoc(doc, waterCabinet({ ...flat, doc }))).toStrictEqual(kept)
  })
})

it('knows no other items', () => {
  expect(() => cabinetItemDef('sink')).toThrow('unknown cabinet item sink')
})
