import { describe, expect, it } from 'vitest'
import { findMaterial } from '../../estimate/packs.ts'
import { matchesStems, normText } from '../../language/stems.ts'
import { breakerFor, ELECTRICAL_MATERIALS, panelBoxFor, residualDevice } from './materials.ts'
import { ELECTRICAL_OPS } from './operations.ts'

describe('materials in a catalog', () => {
  it.each([
    ['Кабель ВВГнг(А)-LS 3х1.5', ['cable15']],
    ['Кабель ВВГнг 3×2,5', ['cable25']],
    ['Провод NYM 3*4', ['cable4']],
    ['Кабель силовой 3х40', []],
    ['Кабель-канал 3×4', []],
    ['Гипс строительный 5 кг', ['alabaster']],
    ['Гипсокартон Knauf 12,5 мм', []],
    ['Штукатурка гипсовая', []],
    ['Щит на 24 модуля', ['panelBox']],
    ['Автомат ABB C16', ['breaker']],
    ['Дифавтомат 30 мА', ['rcd']],
    ['Автоматический выключатель АВДТ32', ['rcd']],
    ['Диффузор Ø100', []],
    ['Трафарет с узором', []],
    ['Автоматический воздухоотводчик', []],
    ['Автоматика для насоса', []],
    ['Гофра ПВХ 20 мм', ['conduit']],
    ['Гофра для унитаза', []],
    ['Клипсы для гофры', []],
    ['Душевой бокс', []],
    ['Щит мебельный', []],
    ['Коробка распаечная 100×100 мм', ['junctionBox']],
    ['Установочная коробка', ['socketBox']],
  ])('%s is %j', (name, keys) => {
    const found = Object.entries(ELECTRICAL_MATERIALS).filter(([, material]) =>
      matchesStems(normText(name), material),
    )
    expect(found.map(([key]) => key)).toEqual(keys)
  })

  it('are breakers of one pole before shorter names', () => {
    const catalog = ['Автомат 2P 40А', 'Автомат ABB 1P 16А C'].map((name) => {
      return { kind: 'material' as const, name, unit: 'шт', packSize: null, packUnit: null }
    })
    expect(findMaterial(ELECTRICAL_MATERIALS.breaker, catalog)?.item).toBe(catalog[1])
  })

  it.each([
    ['a box that holds the panel', panelBoxFor(36), 'Щит встраиваемый на 36 модулей'],
    ['a box of the very size', panelBoxFor(24), 'Щиток ЩРН-П-24 IP41'],
    ['the next larger box', panelBoxFor(48), 'Щит ABB 54'],
    ['the breaker of a group', breakerFor({ amps: 10, curve: 'C', poles: 1 }), 'Автомат 10А'],
    ['the usual breaker', breakerFor({ amps: 32, curve: 'C', poles: 1 }), 'Автомат 1P C16 10кА'],
    ['an input breaker', breakerFor({ amps: 50, curve: 'C', poles: 2 }), 'Автомат вводной 2п 40А'],
    ['RCDs', residualDevice('rcd'), 'УЗО 2P 40А 30 мА'],
    ['RCBOs', residualDevice('rcbo'), 'Дифференциальный автомат 16А 30 мА'],
  ])('are %s', (_, material, wanted) => {
    const catalog = [
      ...[
        'Бокс на 12 модулей',
        'Бокс 18М',
        'Щиток ЩРН-П-24 IP41',
        'Щит встраиваемый на 36 модулей',
        ...['Щит 72', 'Щит ABB 54', 'Щит'],
      ],
      ...['Автомат 3п 32А', 'Автомат 1P C16 10кА', 'Автомат 10А', 'Автомат вводной 2п 40А'],
      ...['УЗО 63А 100 мА', 'УЗО 2P 40А 30 мА', 'Дифференциальный автомат 16А 30 мА'],
    ].map(
      (name) => ({ kind: 'material', name, unit: 'шт', packSize: null, packUnit: null }) as const,
    )
    expect(findMaterial(material, catalog)?.item.name).toBe(wanted)
  })

  it('are neither an RCD for an RCBO, nor a box with claws for a brick wall', () => {
    const catalog = ['УЗО 25А 30 мА', 'Подрозетник для ГКЛ'].map((name) => {
      return { kind: 'material' as const, name, unit: 'шт', packSize: null, packUnit: null }
    })
    expect(findMaterial(residualDevice('rcbo'), catalog)).toBeNull()
    expect(findMaterial(ELECTRICAL_MATERIALS.socketBox, catalog)).toBeNull()
  })

  it('are no box at all where each is too small for the panel', () => {
    const boxes = ['Щит на 24 модуля', 'Бокс 8 мод.', 'ЩРВ-12'].map((name) => {
      return { kind: 'material' as const, name, unit: 'шт', packSize: null, packUnit: null }
    })
    expect(findMaterial(panelBoxFor(36), boxes)).toBeNull()
  })

  it('find what they would create themselves', () => {
    for (const material of Object.values(ELECTRICAL_MATERIALS)) {
      expect(matchesStems(normText(material.newMaterial.name), material), material.label).toBe(true)
    }
  })
})

describe('works in a catalog', () => {
  const operations = {
    ...ELECTRICAL_OPS,
    strobe: ELECTRICAL_OPS.strobe(0),
    cable: ELECTRICAL_OPS.cable([]),
    panel: ELECTRICAL_OPS.panel([]),
  }

  it.each([
    ['Монтаж точечных светильников', ['spots']],
    ['Установка люстры', ['lights', 'chandeliers']],
    ['Монтаж накладного светильника', ['surfaceLights']],
    ['Установка светильника на трек', ['track', 'trackHeads']],
    ['Установка подрозетника', ['boxes']],
    ['Линия под стиральную машину', ['lines']],
    ['Установка автомата', ['panel']],
    ['Установка распределительной коробки', ['junctionBoxes']],
    ['Розетка', ['points']],
    ['Установка вытяжки с подключением розетки', []],
    ['Штроба (бетон)', ['strobe']],
    ['Штробление под кабель и трубы', ['strobe']],
    ['Штробление под трубы и проводку', ['strobe']],
    ['Штробление под трубы 50 мм', []],
    ['Прокладка кабеля в штробе', []],
    ['Установка диффузора', []],
    ['Установка автоматического воздухоотводчика', []],
  ])('%s may be %j', (name, keys) => {
    const found = Object.entries(operations).filter(([, op]) => matchesStems(normText(name), op))
    expect(found.map(([key]) => key)).toEqual(keys)
  })
})
