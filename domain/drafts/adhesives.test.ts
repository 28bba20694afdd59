import { describe, expect, it } from 'vitest'
import { foldMaterials, type PackedItem } from '../estimate/packs.ts'
import type { AdhesiveClass } from '../records/segments.ts'
import { adhesiveClassOf, findAdhesive } from './adhesives.ts'

function adhesive(name: string): PackedItem {
  return { kind: 'material', name, unit: 'мешок', packSize: 25, packUnit: 'кг' }
}

describe('adhesiveClassOf', () => {
  it.each([
    ['Клей С1Т (кириллица)', 'C1T'],
    ['Клей C2 TE S1', 'C2TE_S1'],
    ['Клей C2E', 'C2TE'],
    ['Клей C2T', 'C2'],
    ['Клей С0, 25 кг', 'C0'],
    ['Клей С2 тёплый пол', 'C2'],
    ['Клей для керамогранита', null],
    ['Клей ac1', null],
    ['Клей c12', null],
  ])('«%s»: %s', (name, found) => {
    expect(adhesiveClassOf(name)).toBe(found)
  })
})

describe('findAdhesive', () => {
  const C0 = 'Плиточный клей C0'
  const C1 = 'Плиточный клей C1'
  const C2 = 'Плиточный клей C2'
  const C2TE = 'Плиточный клей C2TE'
  const PORCELAIN = 'Клей для керамогранита'
  const UNKNOWN = 'Клей для плитки'

  it.each<[AdhesiveClass, string[], string | undefined, string | null]>([
    ['C1T', [C0, C2TE, C2], C2, null],
    ['C2', [C2TE, PORCELAIN], PORCELAIN, null],
    ['C1T', [PORCELAIN, UNKNOWN], UNKNOWN, null],
    ['C2TE_S1', [C1, C2TE], C2TE, `Проверьте класс клея «${C2TE}»: нужен C2TE S1`],
    ['C2TE_S1', [C2TE, UNKNOWN], UNKNOWN, `Проверьте класс клея «${UNKNOWN}»: нужен C2TE S1`],
    ['C2TE', [UNKNOWN, PORCELAIN], PORCELAIN, `Проверьте класс клея «${PORCELAIN}»: нужен C2TE`],
    ['C0', ['Клей для обоев'], undefined, null],
  ])('for %s among %j takes %s', (required, names, found, hint) => {
    const choice = findAdhesive(required, foldMaterials(names.map(adhesive)))
    expect(choice?.fit.item.name).toBe(found)
    expect(choice?.hint ?? null).toBe(hint)
  })
})
