/*
 * Draws the connection scheme of sample flats and checks the texts that land on the sheet, with
 * the height or place of some of them. A helper takes a flat through layout, positions and
 * drawing, so a change in any of these steps can fail a test here. The labels of wall sensors are
 * tested apart, on a bare room with no sheet.
 */
import { describe, expect, it } from 'vitest'
import { hall } from '../../../room/test-rooms.ts'
import { A3 } from '../frames.ts'
import { Sheet } from '../sheet.ts'
import { cabinetPositions } from './cabinet-positions.ts'
import { drawCabinetScheme } from './cabinet-scheme.ts'
import { sheetLayout } from './cabinet-sheet.ts'
import { wallSensorLabels } from './sensor-labels.ts'
import { type CabinetFlat, cabinetFlat } from './test-cabinet-flats.ts'

const AREA = { x0: 170, y0: 28, x1: 410 }

/**
 * Takes the same steps as the full sheet, but onto an empty one without frame or table, so `texts`
 * holds the scheme's own words alone. `flat` is spread last and overrides the economy cabinet on
 * the floor.
 */
function scheme(flat: Partial<CabinetFlat>) {
  const { plan, rooms } = cabinetFlat({ segment: 'economy', mount: 'floor', ...flat })
  const plumbing = plan.plumbing!
  const { cabinet } = plumbing.inlet
  const layout = sheetLayout(plumbing, cabinet)
  const positions = cabinetPositions(cabinet, plumbing, layout)
  const sheet = new Sheet(A3.width, A3.height)
  const input = { plan, rooms, cabinet, layout, positions }
  const { y1 } = drawCabinetScheme(sheet, input, AREA)
  const textAt = (start: string) => sheet.texts.find(({ text }) => text.startsWith(start))
  return { texts: sheet.texts.map(({ text }) => text), y1, textAt }
}

describe('the connection scheme', () => {
  it('is one line for cold water that goes on to the mains', () => {
    const { texts, y1 } = scheme({ hotSource: 'electric_storage', sensors: false })
    // `toEqual` on the whole list fixes the drawing order too, and fails on an extra text.
    expect(texts).toEqual(['Ст. В1', '1', '2', '3', '4', '5', 'В1 — к магистрали (тройники)'])
    expect(y1).toBe(AREA.y0 + 18)
  })

  it('joins a backup heater behind valves, and feeds it from its own circuit', () => {
    const { texts } = scheme({ segment: 'comfort' })
    expect(texts).toEqual(
      expect.arrayContaining(['ЭВН', 'резервный, поз. 16', '~230 В нагревателю: гр.8, 3×2,5, C16']),
    )
    const instant = { backup_heater: { variant: 'instant8' } }
    expect(scheme({ segment: 'comfort', items: instant }).texts).toContain('ЭВН пр.')
  })

  it.each([
    ['gas_boiler', 'котёл', 'газовый котёл, вне шкафа', '~230 В котлу: розетка'],
    [
      'gas_heater',
      'колонка',
      'газовая колонка, вне шкафа',
      '~230 В котлу: розетка (без стабилизатора и ИБП)',
    ],
  ] as const)('leads gas and water to a %s', (hotSource, sign, caption, feed) => {
    const { texts } = scheme({ segment: 'comfort', hotSource, gas: true })
    expect(texts).toEqual(expect.arrayContaining([sign, caption, feed, 'Ст. Г1']))
    // On an array `toContain` compares whole strings, so a longer text that merely begins with
    // this word would pass.
    expect(texts).not.toContain('плита')
  })

  it('keeps the stove’s gas below the outputs of a long cold manifold', () => {
    // Five more fixtures lengthen the cold manifold, while the heater and leak parts are switched
    // off and take less height. The gas must then keep clear of the manifold itself. Sheet y grows
    // downward, so "below" is a larger y.
    const second = ['shower', 'sink', 'toilet', 'washer', 'kitchen_sink'] as const
    const items = { leak_controller: { on: false }, leak_valve: { cold: false, hot: false } }
    const off = { backup_heater: { on: false }, fine_filter: { cold: false, hot: false } }
    const { textAt } = scheme({
      ...{ segment: 'comfort', gas: true, sensors: false, second },
      items: { ...items, ...off },
    })
    expect(textAt('плита')!.box.y0).toBeGreaterThan(textAt('В1 — гребёнка')!.box.y1)
  })

  it.each([
    [
      { leak_controller: { on: false } },
      'Краны с электроприводом без контроллера — подключить некуда',
    ],
    [{ gas_alarm: { on: false } }, 'Сигнализатора загазованности нет — по нормам КР и РК нужен'],
  ])('warns of what is missing: %o', (items, warning) => {
    expect(scheme({ segment: 'comfort', gas: true, items }).texts).toContain(warning)
  })

  it('lists the leak sensors with the positions of each kind', () => {
    const { texts } = scheme({ segment: 'elite' })
    expect(texts).toEqual(
      expect.arrayContaining([
        'Ванная — у раковины, поз. 15',
        'Кухня — у мойки',
        'в шкафу, 2 шт.: под узлом и гребёнкой, поз. 14',
      ]),
    )
  })
})

describe('wallSensorLabels', () => {
  // Offsets decide the label: from 1000 the bath at 900 is 100 away and beats the sink at 1800,
  // which is 800 away. At 1900 the sink is 900 away and the wall is named instead. The towel rail
  // and the unconfirmed sink stay at 1800, so their kind or source rules them out, not the
  // distance.
  const sensor = { id: 's', type: 'lowvoltage', lowVoltage: 'leak_sensor', offset: 1000 } as const
  const sink = { type: 'plumbing', fixture: 'sink', offset: 1800 } as const
  const bath = { ...sink, fixture: 'bath', offset: 900 } as const
  it.each([
    ['the nearest fixture', 'Зал — у ванны', [sink, bath]],
    ['the wall when fixtures are far', 'Зал, стена 1', [{ ...sink, offset: 1900 }]],
    ['the wall beside a towel rail', 'Зал, стена 1', [{ ...sink, fixture: 'towel_rail' as const }]],
    [
      'the wall beside a fixture that nobody confirmed',
      'Зал, стена 1',
      [{ ...sink, source: { kind: 'photo_ai' as const } }],
    ],
  ])('name %s', (_, label, things) => {
    const room = hall([sensor, ...things])
    // The id `gone` belongs to nothing in the room and must add no label, not even a blank one.
    expect(wallSensorLabels([{ room }], ['s', 'gone'])).toEqual([label])
  })
})
