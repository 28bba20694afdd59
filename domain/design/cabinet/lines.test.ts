import { describe, expect, it } from 'vitest'
import { roomKindOf } from '../../estimate/room-kind.ts'
import type { TechLine } from '../../estimate/tech-lines.ts'
import type { RoomKind, WallElement } from '../../records/room.ts'
import type { Segment } from '../../records/segments.ts'
import type { ProjectTechPlan } from '../../records/tech-plan.ts'
import type { WaterCabinetDoc } from '../../records/water-cabinet.ts'
import { hall, roomOf } from '../../room/test-rooms.ts'
import { plumbingTechLines } from '../plumbing/lines.ts'
import { plumbingPlan } from '../plumbing/plan.ts'
import { plumbingScheme } from '../plumbing/scheme.ts'
import type { DesignRoom } from '../project-rooms.ts'
import { overInstallationBox } from './installation-box.ts'
import { cabinetPlumbingLines, cabinetTechLines } from './lines.ts'

type Thing = Partial<WallElement> & Pick<WallElement, 'type'>

const fixture = (kind: WallElement['fixture'], offset: number) =>
  ({ type: 'plumbing', fixture: kind, offset }) as Thing
const sensor: Thing = { type: 'lowvoltage', lowVoltage: 'leak_sensor', offset: 100 }
const riser: Thing = { type: 'riser', medium: 'water', offset: 3000, width: 100 }
const hungToilet: Thing = { ...fixture('toilet', 1000), installation: true }

function room(kind: RoomKind, things: readonly Thing[], name: string = kind): DesignRoom {
  return { id: `p-${name}`, room: hall(things, { id: name, name, kind }) }
}

const bathroom = room('bathroom', [riser, fixture('sink', 1000)], 'Ванная')
const kitchen = room('kitchen', [fixture('kitchen_sink', 1000)], 'Кухня')

function planOf(
  rooms: readonly DesignRoom[],
  segment: Segment = 'economy',
  waterCabinet: WaterCabinetDoc = {},
  doc: Partial<ProjectTechPlan> = {},
) {
  return {
    segment,
    rooms: rooms.map(({ id, room }) => ({ roomId: id, name: room.name, kind: roomKindOf(room) })),
    plumbing: plumbingScheme(rooms, { segment }, { version: 1, waterCabinet, ...doc }),
  }
}

const linesOf = (...plan: Parameters<typeof planOf>) => cabinetTechLines(planOf(...plan))
const lineOf = (lines: readonly TechLine[], key: string) => lines.find(({ op }) => op.key === key)
const materialsOf = (line: TechLine | undefined) =>
  line?.op.materials.map(({ material, perUnit }) => `${material.key} ${perUnit}`)

describe('cabinetTechLines', () => {
  it('prices the node, and what else the class puts into the cabinet', () => {
    const lines = linesOf([bathroom])
    expect(lines.map(({ op, quantity }) => `${op.key} ${quantity}`)).toEqual([
      'water_inlet 2',
      'cab_access 1',
    ])
    expect(lines[0]).toMatchObject({
      roomId: 'p-Ванная',
      basis:
        'ХВС и ГВС: кран шаровой, грязевик, счётчик, обратный клапан, редуктор поршневой; обвязка — ППР — класс «Эконом»',
      note: 'Место узла — по стояку, уточните',
    })
    expect(lines[1]?.basis).toBe('Доступ к узлу: люк 30×30')
    expect(linesOf([room('bathroom', [riser])])).toEqual([])
  })

  it('tells which fittings stand on one water only, and that the crew changed them', () => {
    const node = lineOf(
      linesOf([bathroom], 'comfort', { items: { check_valve: { hot: false } } }),
      'water_inlet',
    )
    expect(node?.basis).toBe(
      'ХВС и ГВС: кран шаровой, грязевик, счётчик с импульсным выходом, редуктор мембранный; обратный клапан — только ХВС; обвязка — PEX и латунные фитинги — класс «Комфорт», с правками бригадира',
    )
    expect(materialsOf(node)).toEqual([
      'ball_valve 1',
      'coarse_filter 1',
      'water_meter_pulse 1',
      'check_valve 0.5',
      'pressure_reducer_membrane 1',
      'node_pipes_pex 1',
    ])
  })

  it('prices all that an elite cabinet holds', () => {
    const wet = room('bathroom', [riser, fixture('sink', 1000), sensor, sensor, sensor, sensor])
    const lines = linesOf([wet], 'elite')
    expect(lines.map(({ op, quantity, basis }) => `${op.key} ${quantity}: ${basis}`)).toEqual([
      'water_inlet 2: ХВС и ГВС: кран шаровой полнопроходной, грязевик, счётчик с импульсным выходом, обратный клапан, редуктор мембранный; обвязка — нержавейка под пресс — класс «Элит»',
      'cab_fine_filter 2: Фильтр тонкой очистки с промывкой — ХВС и ГВС',
      'cab_cartridge 2: Колба 20″, нержавейка — ХВС и ГВС',
      'cab_gauge 6: По 3 на воду (ХВС и ГВС): после редуктора, до и после колбы',
      'cab_hammer 2: Гаситель гидроудара — ХВС и ГВС',
      'cab_pipe_metal 2: Обвязка узла — нержавейка под пресс: ХВС и ГВС',
      'cab_frame 1: Панель из рифлёного листа на профиле 41×41 (≈2 м), демпферы под арматуру',
      'leak_protection 1: Контроллер Wi-Fi, кранов с электроприводом 2 (ХВС и ГВС), датчиков 4 (точки «датчик протечки» на развёртках) и 2 в шкафу',
      'cab_leak_sensor 3: Датчиков 6 (на развёртках 4, в шкафу 2); в монтаж комплекта входят 3',
      'cab_leak_ups 1: ИБП 12 В на DIN-рейке: краны закроются и без света',
      'cab_backup_heater 1: Бойлер 50–80 л с группой безопасности; 3 крана переключения и обратный клапан, выход — в ГВС до коллектора',
      'cab_labels 1: Бирка на каждом выходе коллектора и на узле',
      'cab_access 1: Доступ к узлу: дверь на всю высоту шкафа',
    ])
    expect(materialsOf(lineOf(lines, 'leak_protection'))).toEqual([
      'leak_controller_wifi 1',
      'leak_valve 2',
      'leak_sensor 6',
    ])
  })

  it('says that valves without a controller won’t close', () => {
    const items = { leak_valve: { cold: true }, leak_controller: { on: false } }
    const lines = linesOf([bathroom], 'economy', { items })
    expect(lineOf(lines, 'leak_protection')).toMatchObject({
      basis: 'Кранов с электроприводом 1 (ХВС), датчиков 0 (точки «датчик протечки» на развёртках)',
      note: 'Без контроллера краны сами не закроются',
    })
  })

  it('takes the heater on the walls for the backup one', () => {
    const heater = room('hall', [fixture('boiler', 1000)], 'Прихожая')
    const lines = linesOf([bathroom, heater], 'comfort', { hotSource: 'central' })
    expect(lineOf(lines, 'cab_backup_heater')).toMatchObject({
      roomId: 'p-Прихожая',
      note: 'Водонагреватель на развёртках — он и есть резервный; линия питания — в электрике',
    })
  })

  it('prices an inlet without a cabinet by its fittings', () => {
    const plan = planOf([room('bathroom', [riser, fixture('sink', 1000), sensor])])
    const { cabinet, ...inlet } = plan.plumbing!.inlet
    const lines = cabinetTechLines({ ...plan, plumbing: { ...plan.plumbing!, inlet } })
    expect(lines.map(({ quantity, basis }) => `${quantity} ${basis}`)).toEqual([
      '2 ХВС и ГВС: кран шаровой на вводе — латунный ¾″, фильтр грубой очистки (грязевик), счётчик воды — обычный, обратный клапан, редуктор давления — поршневой — класс «Эконом»',
      '1 Кранов с электроприводом 2, датчиков 1',
    ])
  })

  it('takes a plain inlet that lists no fittings and no sensors of a cabinet', () => {
    const { plumbing, ...plan } = planOf([bathroom])
    const { cabinet, items, space, outside, ...inlet } = plumbing!.inlet
    const leak = { controller: 1, valves: 1, valveWaters: ['cold'], sensors: 2 } as const
    const lines = cabinetTechLines({
      ...plan,
      plumbing: { ...plumbing!, inlet: { ...inlet, leak } },
    })
    expect(lines.map(({ basis }) => basis)).toEqual([
      'ХВС и ГВС:  — класс «Эконом»',
      'Кранов с электроприводом 1, датчиков 2',
    ])
  })

  it('puts a gas boiler where it hangs, else into the kitchen', () => {
    const gas: WaterCabinetDoc = { hotSource: 'gas_boiler' }
    const keys = ['cab_gas_boiler', 'cab_boiler_ups', 'cab_flue', 'cab_gas_alarm']
    const roomsOf = (rooms: readonly DesignRoom[]) => {
      const lines = linesOf(rooms, 'economy', gas)
      return new Set(keys.map((key) => lineOf(lines, key)?.roomId))
    }
    const balcony = room('balcony', [fixture('boiler', 1000)], 'Лоджия')
    expect(roomsOf([bathroom, kitchen])).toEqual(new Set(['p-Кухня']))
    expect(roomsOf([bathroom, kitchen, balcony])).toEqual(new Set(['p-Лоджия']))
    expect(roomsOf([bathroom])).toEqual(new Set(['p-Ванная']))
  })
})

describe('a cabinet over an installation', () => {
  const things: readonly Thing[] = [
    { ...riser, offset: 100 },
    { ...hungToilet, offset: 700 },
  ]
  const lengths = [1400, 1500, 1400, 1500]
  const wc: DesignRoom = {
    id: 'p-Туалет',
    room: roomOf(lengths, {
      name: 'Туалет',
      ceilingHeight: 2530,
      elements: things.map((thing, i) => ({ id: `e${i}`, wallId: 'w0', ...thing })),
    }),
  }

  it('gets a hidden hatch, and a drywall box up to the ceiling', () => {
    const lines = linesOf([wc])
    const hatch = lineOf(lines, 'cab_access')
    expect(hatch?.op.name).toBe('Установка невидимого люка над инсталляцией')
    expect(hatch?.basis).toBe(
      'Невидимый люк над инсталляцией 700×300 под плитку — ниша ~700×300 мм; у класса — люк 30×30',
    )
    expect(materialsOf(hatch)).toEqual(['hatch_hidden_50x70 1'])
    expect(lineOf(lines, 'cab_niche_box')).toMatchObject({
      quantity: 1.9,
      basis:
        'Фасад 1,4 × 1,33 м от короба инсталляции (1200 мм от пола) до потолка, от стены до стены: каркас из профиля, ГКЛВ в 2 слоя, проём под люк',
    })
  })

  it('has no room for a storage heater, which gets pipes of its own', () => {
    const lines = linesOf([wc, kitchen, room('corridor', [], 'Коридор')], 'comfort')
    expect(lineOf(lines, 'cab_backup_heater')).toMatchObject({
      roomId: 'p-Коридор',
      note: 'Резервный бойлер — вне шкафа: «Коридор», трубы до него — по месту (на пределе: короб 350 мм, самый плоский бойлер 50 л ≈ 250 мм — выносим (в нишу — короб от 400 мм)); линия питания — в электрике',
    })
    expect(lineOf(lines, 'cab_heater_pipes')).toMatchObject({
      roomId: 'p-Коридор',
      quantity: 3,
      basis:
        'Резервный бойлер вне шкафа («Коридор»): ХВС к бойлеру и ГВС от него — 2 трубы ППР 20 по 3 м',
      note: 'Длина по умолчанию — уточнить на объекте; штроба — отдельно',
    })
  })

  it.each([
    [1460, { wallToWall: true, widthMm: 1500 }],
    [1461, { wallToWall: false, widthMm: 640 }],
    [null, { wallToWall: false, widthMm: 640 }],
  ])('fills a recess with %s mm of usable width: %o', (widthMm, box) => {
    const niche = { widthMm: 600, heightMm: 500, depthMm: 200, approx: true } as const
    const space = {
      mount: 'over_installation',
      bottomMm: 1200,
      heightMm: 1280,
      depthMm: null,
    } as const
    expect(overInstallationBox({ niche }, { ...space, widthMm })).toEqual({
      ...box,
      heightMm: 1330,
      depthMm: 200,
    })
  })
})

describe('cabinetPlumbingLines', () => {
  const heaters = (count: number) =>
    Array.from({ length: count }, (_, i) => fixture('boiler', 500 + i * 1000))
  const correctedLines = (count: number, cabinet: WaterCabinetDoc) => {
    const rooms = [room('bathroom', [riser, fixture('sink', 1000), ...heaters(count)])]
    const lines = plumbingTechLines(plumbingPlan(rooms, { segment: 'economy' }))
    const plan = planOf(rooms, 'economy', cabinet)
    return cabinetPlumbingLines(lines, plan).filter(({ op }) => op.key === 'pl_boiler')
  }

  it('leaves out the heater that the cabinet prices', () => {
    expect(correctedLines(1, { hotSource: 'gas_boiler' })).toEqual([])
    expect(correctedLines(2, { hotSource: 'gas_boiler' })).toMatchObject([{ quantity: 1 }])
    expect(correctedLines(1, { hotSource: 'electric_storage' })).toMatchObject([{ quantity: 1 }])
  })

  it('tells who connects a gas heater', () => {
    expect(correctedLines(1, { hotSource: 'gas_heater' })).toMatchObject([
      {
        quantity: 1,
        note: 'По точкам на развёртках; Газовая колонка — подключение по воде. Газовую часть делает газовая служба — оплата напрямую',
      },
    ])
  })
})
