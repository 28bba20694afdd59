import * as v from 'valibot'
import { describe, expect, it } from 'vitest'
import { DEFAULT_MATERIALS } from '../../estimate/default-materials.ts'
import { materialUse, type TechLine } from '../../estimate/tech-lines.ts'
import { ApplyTechcardsBody, CatalogImportBody } from '../../records/catalog.ts'
import { AddLinesBody } from '../../records/estimates.ts'
import type { SpecDraftOp } from './draft-op.ts'
import { materialChooser } from './material-choice.ts'
import { newWorks } from './new-works.ts'
import {
  applyTechcardsBody,
  newMaterialsImportBody,
  specDraftLines,
  specDraftNewMaterials,
} from './requests.ts'
import { drafted, item, line, operation, uuid } from './test-lines.ts'

const WORK = item(1, 'Грунтовка стен')
const CAN = item(2, 'Грунтовка 10 л', { kind: 'material', unit: 'шт' })
const M = DEFAULT_MATERIALS

function draftOf(ops: SpecDraftOp[]) {
  const room = { roomId: 'hall', title: 'Зал', segment: 'standard' } as const
  return { rooms: [{ ...room, finishSummary: '', isDefault: true, ops }] }
}

function worksFor(lines: TechLine[], catalog = [CAN]) {
  return newWorks(drafted(lines, catalog), materialChooser(catalog))
}

describe('what is sent of a draft', () => {
  it('are the chosen lines, measured by the estimate where they have a formula', () => {
    const measured = { formula: 'floor_area', quantity: null } as const
    const ops = drafted(
      [line(operation('a')), line(operation('b')), line(operation('c'), measured)],
      [WORK, CAN],
    )
    const lines = specDraftLines(draftOf(ops), new Set(['a|hall|', 'c|hall|']))
    expect(lines.map(({ quantity }) => quantity)).toEqual([12.6, null])
    expect(lines[0]).not.toHaveProperty('tradeHint')
    expect(v.is(AddLinesBody, { lines })).toBe(true)
  })

  it('are new works with all operations that they stand for, and norms of their materials', () => {
    const materials = [materialUse(M.primer, 0.3, 5), materialUse(M.paint, 0.25, 5)]
    const measured = { formula: 'floor_area', quantity: null, roomId: 'bath' } as const
    const works = worksFor([
      line(operation('a', { materials })),
      line(operation('b'), measured),
      line(operation('c', { name: 'Покраска' })),
    ])
    expect(works).toMatchObject([
      {
        key: 'грунтовка стен|м²',
        opKey: 'a',
        defaultFormula: 'floor_area',
        opKeys: ['a|hall|', 'b|bath|'],
        norms: [
          { materialItemId: uuid(2), perUnit: 0.3, materialPack: { packSize: 10, packUnit: 'л' } },
          { materialItemId: null, newMaterial: { name: 'Краска водоэмульсионная, 10 л' } },
        ],
      },
      { opKey: 'c' },
    ])
    expect(v.is(ApplyTechcardsBody, applyTechcardsBody(works, {}))).toBe(true)
  })

  it('adds up uses that one catalog material serves', () => {
    const materials = [materialUse(M.primer, 0.1, 5), materialUse(M.primer, 0.2, 0)]
    const [work] = worksFor([line(operation('a', { materials }))])
    expect(work?.norms).toMatchObject([{ perUnit: 0.3, reservePct: 5 }])
  })

  it.each([
    [{ 'грунтовка стен|м²': 500.4 }, ['грунтовка стен|м²'], { price: 500, priceSource: 'city' }],
    [{ 'грунтовка стен|м²': 500 }, [], { price: 500 }],
    [{ 'грунтовка стен|м²': 0 }, ['грунтовка стен|м²'], { price: 0 }],
    [{}, ['грунтовка стен|м²'], { price: 0 }],
  ])('prices works with %j, of which %j are the city’s', (prices, cityKeys, expected) => {
    const { works } = applyTechcardsBody(
      worksFor([line(operation('a'))]),
      prices,
      new Set(cityKeys),
    )
    const { price, priceSource } = works[0]!
    expect({ price, ...(priceSource && { priceSource }) }).toEqual(expected)
  })

  it('are the materials that known works lack, each once', () => {
    const ops = drafted(
      [line(operation('a')), line(operation('b')), line(operation('c', { match: [['шпакл']] }))],
      [WORK],
    )
    const missing = specDraftNewMaterials(draftOf(ops))
    const body = newMaterialsImportBody(missing, { primer: 80000 }, new Set(['primer']))
    expect(body.items).toEqual([
      {
        kind: 'material',
        name: 'Грунтовка глубокого проникновения, 10 л',
        unit: 'канистра',
        price: 80000,
        priceSource: 'city',
        packSize: 10,
        packUnit: 'л',
      },
    ])
    expect(v.is(CatalogImportBody, body)).toBe(true)
  })
})
