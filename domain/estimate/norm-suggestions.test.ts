import * as v from 'valibot'
import { describe, expect, it } from 'vitest'
import { ApplyNormsBody } from '../records/catalog.ts'
import {
  applyNormsBody,
  type SuggestionItem,
  suggestedNewMaterials,
  suggestNorms,
} from './norm-suggestions.ts'

function uuid(last: number): string {
  return `00000000-0000-4000-8000-${String(last).padStart(12, '0')}`
}

function item(
  id: number,
  kind: 'work' | 'material',
  name: string,
  unit = 'м²',
  normsSource: SuggestionItem['normsSource'] = null,
): SuggestionItem {
  return {
    id: uuid(id),
    kind,
    name,
    unit,
    packSize: null,
    packUnit: null,
    trade: null,
    normsSource,
  }
}

const plastering = item(1, 'work', 'Штукатурка стен')
const priming = item(2, 'work', 'Грунтовка стен')
const plaster = item(3, 'material', 'Штукатурка гипсовая 30 кг', 'мешок')

function materialsByWork(catalog: readonly SuggestionItem[]): Record<string, string[]> {
  return Object.fromEntries(
    suggestNorms(catalog).map(({ name, norms }) => [name, norms.map(({ key }) => key)]),
  )
}

describe('suggestNorms', () => {
  it('proposes the default norm with the material of the catalog, else with a new one', () => {
    expect(suggestNorms([plastering, plaster])).toEqual([
      {
        itemId: plastering.id,
        name: 'Штукатурка стен',
        unit: 'м²',
        normKey: 'plaster_gypsum',
        normLabel: 'Штукатурка гипсовая',
        stage: 'walls',
        outputPerDay: 15,
        pauseDays: 5,
        trade: 'plasterer',
        norms: [
          {
            key: 'gypsum_plaster',
            label: 'Гипсовая штукатурка',
            materialItemId: plaster.id,
            materialName: 'Штукатурка гипсовая 30 кг',
            perUnit: 8.5,
            reservePct: 5,
            baseUnit: 'кг',
            materialPack: { packSize: 30, packUnit: 'кг' },
            newMaterial: null,
          },
          {
            key: 'primer',
            label: 'Грунтовка',
            materialItemId: null,
            materialName: 'Грунтовка глубокого проникновения, 10 л',
            perUnit: 0.15,
            reservePct: 5,
            baseUnit: 'л',
            materialPack: null,
            newMaterial: {
              name: 'Грунтовка глубокого проникновения, 10 л',
              unit: 'канистра',
              packSize: 10,
              packUnit: 'л',
              price: 0,
            },
          },
        ],
      },
    ])
  })

  it('leaves a material to the work that carries it alone, even when that one has norms', () => {
    expect(materialsByWork([plastering, priming])).toEqual({
      'Штукатурка стен': ['gypsum_plaster'],
      'Грунтовка стен': ['primer'],
    })
    expect(materialsByWork([plastering, { ...priming, normsSource: 'manual' }])).toEqual({
      'Штукатурка стен': ['gypsum_plaster'],
    })
  })

  it('proposes no underlay for a laminate that has its own', () => {
    const laying = item(10, 'work', 'Укладка ламината')
    const laminate = item(11, 'material', 'Ламинат с подложкой')
    expect(materialsByWork([laying, laminate])).toEqual({ 'Укладка ламината': ['laminate'] })
    expect(materialsByWork([laying])).toEqual({ 'Укладка ламината': ['laminate', 'underlay'] })
  })

  it('proposes a demolition without materials, and nothing for a work that it does not know', () => {
    const catalog = [item(5, 'work', 'Демонтаж плитки'), item(6, 'work', 'Консультация', 'услуга')]
    expect(materialsByWork(catalog)).toEqual({ 'Демонтаж плитки': [] })
  })
})

describe('applying suggestions', () => {
  const soldByKilogram = item(7, 'material', 'Штукатурка гипсовая', 'кг')
  const installing = item(8, 'work', 'Розетки и радиоточки', 'шт')

  it('makes a request that the service accepts', () => {
    const body = applyNormsBody(suggestNorms([plastering, plaster, installing]))
    expect(v.parse(ApplyNormsBody, body)).toEqual(body)
    expect(body.items[0]?.norms[0]).toEqual({
      materialItemId: plaster.id,
      materialPack: { packSize: 30, packUnit: 'кг' },
      perUnit: 8.5,
      reservePct: 5,
    })
  })

  it('leaves out an unknown trade and a pack that nobody read', () => {
    const suggestions = suggestNorms([plastering, soldByKilogram]).map((suggestion) => ({
      ...suggestion,
      trade: null,
    }))
    const [applied] = applyNormsBody(suggestions).items
    expect(applied).not.toHaveProperty('trade')
    expect(applied?.norms[0]).toEqual({
      materialItemId: soldByKilogram.id,
      perUnit: 8.5,
      reservePct: 5,
    })
  })

  it('names each new material once', () => {
    const works = [plastering, item(9, 'work', 'Штукатурка потолка')]
    expect(suggestedNewMaterials(suggestNorms(works)).map(({ key }) => key)).toEqual([
      'gypsum_plaster',
      'primer',
    ])
  })
})
