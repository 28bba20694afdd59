import { describe, expect, it } from 'vitest'
import type { MaterialDef } from '../../estimate/default-materials.ts'
import { findMaterial } from '../../estimate/packs.ts'
import { ELECTRICAL_MATERIALS } from './materials.ts'
import { breakerFor, panelBoxFor, panelModules, rcboFor } from './panel-materials.ts'

const C32 = { amps: 32, curve: 'C', poles: 1 } as const
const C16 = { ...C32, amps: 16 }

const CATALOG = [
  ...['Бокс на 12 модулей', 'Бокс 18М', 'Щиток ЩРН-П-24 IP41', 'Щит встраиваемый на 36 модулей'],
  ...['Щит 72', 'Щит ABB 54', 'Щит'],
  ...['Автомат 3п 32А', 'Автомат 1P C16 10кА', 'Автомат 10А', 'Автомат вводной 2п 40А'],
  ...['УЗО 63А 100 мА', 'УЗО 2P 40А 30 мА', 'Дифференциальный автомат 16А 30 мА'],
  'АВДТ C32 30мА',
]

function found(material: MaterialDef, names: readonly string[] = CATALOG): string | undefined {
  const catalog = names.map(
    (name) => ({ kind: 'material', name, unit: 'шт', packSize: null, packUnit: null }) as const,
  )
  return findMaterial(material, catalog)?.item.name
}

describe('the devices of a panel in a catalog', () => {
  it.each([
    ['a box that holds the panel', panelBoxFor(36), 'Щит встраиваемый на 36 модулей'],
    ['a box of the very size', panelBoxFor(24), 'Щиток ЩРН-П-24 IP41'],
    ['the next larger box', panelBoxFor(48), 'Щит ABB 54'],
    ['the breaker of a group', breakerFor({ ...C32, amps: 10 }), 'Автомат 10А'],
    ['the usual breaker', breakerFor(C32), 'Автомат 1P C16 10кА'],
    ['an input breaker', breakerFor({ ...C32, amps: 50, poles: 2 }), 'Автомат вводной 2п 40А'],
    ['an RCD', ELECTRICAL_MATERIALS.rcd, 'УЗО 2P 40А 30 мА'],
    ['an RCBO', rcboFor({ breaker: C16, rcdMa: 30 }), 'Дифференциальный автомат 16А 30 мА'],
    ['a strong RCBO', rcboFor({ breaker: C32, rcdMa: 30 }), 'АВДТ C32 30мА'],
  ])('are %s', (_, material, wanted) => {
    expect(found(material)).toBe(wanted)
  })

  it('are none where a box is too small, and no RCD for an RCBO', () => {
    expect(found(panelBoxFor(36), ['Щит на 24 модуля', 'Бокс 8 мод.', 'ЩРВ-12'])).toBeUndefined()
    expect(found(rcboFor({ breaker: C16, rcdMa: 30 }), ['УЗО 25А 30 мА'])).toBeUndefined()
  })
})

it.each([
  ['Щит распределительный (бокс) на 36 модулей', 36],
  ['Бокс КМПн 12М', 12],
  ['Щит навесной IP41 24 мод.', 24],
  ['Щит 48', 48],
  ['Щит учёта 63А', null],
  ['Щит 40×60 см', null],
  ['Щиток', null],
])('«%s» holds %j modules', (name, modules) => {
  expect(panelModules(name)).toBe(modules)
})
