import { describe, expect, it } from 'vitest'
import { findMaterial } from '../../estimate/packs.ts'
import { matchesStems, normText } from '../../language/stems.ts'
import { ELECTRICAL_MATERIALS } from './materials.ts'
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

  it('are no box with claws for a brick wall', () => {
    const box = { kind: 'material', name: 'Подрозетник для ГКЛ', unit: 'шт' } as const
    const catalog = [{ ...box, packSize: null, packUnit: null }]
    expect(findMaterial(ELECTRICAL_MATERIALS.socketBox, catalog)).toBeNull()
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
