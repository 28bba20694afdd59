import { describe, expect, it } from 'vitest'
import { DEFAULT_WORK_NORMS } from '../../estimate/default-work-norms.ts'
import { normText } from '../../language/stems.ts'
import { allTechOperations } from '../operation-catalogue.ts'
import { workRowOf } from './lookup.ts'
import { CITY_MATERIAL_PRICES } from './materials.ts'
import { CITY_PRICE_REFS } from './sources.ts'
import { CITY_MATERIAL_DEFS } from './suggestions.ts'
import { CITY_WORK_PRICES } from './works.ts'

function repeated(values: readonly string[]): string[] {
  return values.filter((value, i) => values.indexOf(value) !== i)
}

describe('city prices', () => {
  it('are whole amounts in both cities, with a note, and estimates while no source is named', () => {
    for (const { prices } of [...CITY_WORK_PRICES, ...CITY_MATERIAL_PRICES]) {
      for (const { price, method, refs, note } of [prices.bishkek, prices.almaty]) {
        expect(Number.isInteger(price) && price > 0).toBe(true)
        expect(note).not.toBe('')
        expect(refs.filter((key) => !CITY_PRICE_REFS[key])).toEqual([])
        expect(method).toBe('estimate')
      }
    }
  })

  it('name no source that nobody has looked up', () => {
    for (const { name, url } of Object.values(CITY_PRICE_REFS)) {
      expect(name).toContain('Источник не указан')
      expect(new URL(url).hostname).toMatch(/\.example$/)
    }
  })

  it('price each operation and each default work once', () => {
    const operations = CITY_WORK_PRICES.flatMap(({ ops }) => ops)
    expect(repeated(operations.map(({ key, name = '' }) => `${key}|${normText(name)}`))).toEqual([])
    const norms = CITY_WORK_PRICES.flatMap((row) => row.norms ?? [])
    expect(norms.sort()).toEqual(DEFAULT_WORK_NORMS.map(({ key }) => key).sort())
    expect(repeated(CITY_WORK_PRICES.flatMap(({ id, label }) => [id, label]))).toEqual([])
  })

  it('price the operations that works are planned with, each in its own unit', () => {
    const unpriced = allTechOperations().filter(({ key, name, unit }) => {
      const row = workRowOf(key, name)
      return row?.unit !== unit
    })
    expect(unpriced.map(({ key, name }) => `${key} ${name}`)).toEqual([])
    const known = new Set(allTechOperations().map(({ key }) => key))
    const unknown = CITY_WORK_PRICES.flatMap(({ ops }) => ops).filter(({ key }) => !known.has(key))
    expect(unknown).toEqual([])
  })

  it('price each material by the unit in which it would be added to a catalog', () => {
    expect(repeated(CITY_MATERIAL_PRICES.map(({ key }) => key))).toEqual([])
    for (const { key, baseUnit, newMaterial } of CITY_MATERIAL_DEFS) {
      const { unit, packSize, packUnit } = newMaterial
      const row = CITY_MATERIAL_PRICES.find((candidate) => candidate.key === key)
      expect(row).toMatchObject({ unit, packSize, packUnit })
      expect(packUnit ?? unit).toBe(baseUnit)
    }
  })
})
