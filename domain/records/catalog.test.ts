/*
 * Checks the catalog's request bodies and the photo review that may come with an import. Valid
 * constants are spread into each case and overridden with the fields under test. Where it matters
 * which rule failed, the cases compare paths and messages instead of a plain yes or no.
 */
import * as v from 'valibot'
import { describe, expect, it } from 'vitest'
import {
  ApplyCityPricesBody,
  ApplyNormInput,
  CatalogImportBody,
  CatalogItem,
  CatalogItemInput,
} from './catalog.ts'
import { PricePhotoReview } from './price-review.ts'

const ID = '0194f1a2-7c3b-7def-8a11-223344556677'
const ITEM = { kind: 'work', name: ' Стяжка ', unit: 'м²', price: 0 }
const REVIEW = {
  model: 'reader',
  photos: 1,
  rowsRead: 10,
  rowsUnreadable: 0,
  rowsNoPrice: 2,
  addedFilled: 1,
  addedUnchanged: 1,
  addedEdited: 1,
  nameEdited: 0,
  unitEdited: 0,
  priceEdited: 1,
  duplicates: 3,
  removed: 3,
  edits: [],
}

/**
 * An empty list means the value was accepted, since safeParse leaves issues undefined then. The
 * path is null when the issue belongs to the whole value and not to one of its fields.
 */
function issuesOf(schema: v.GenericSchema, value: unknown): [string | null, string][] {
  return (v.safeParse(schema, value).issues ?? []).map((issue) => [
    v.getDotPath(issue),
    issue.message,
  ])
}

describe('CatalogItemInput', () => {
  it('stores names trimmed', () => {
    expect(v.parse(CatalogItemInput, ITEM).name).toBe('Стяжка')
  })

  it.each([
    ['a price in fractions', { price: 12.5 }],
    ['a price without end', { price: 1_000_000_000_001 }],
    ['a long unit', { unit: 'x'.repeat(21) }],
    [
      '51 norms',
      {
        norms: Array.from({ length: 51 }, () => ({
          materialItemId: ID,
          perUnit: 1,
          reservePct: 0,
        })),
      },
    ],
    ['a norm for no material', { norms: [{ materialItemId: 'x', perUnit: 1, reservePct: 0 }] }],
  ])('refuses %s', (_, fields) => {
    // The fields of the case come last in the spread, so they override the valid ones of ITEM.
    expect(v.is(CatalogItemInput, { ...ITEM, ...fields })).toBe(false)
  })
})

it('needs a price for a city price, and either material for a norm', () => {
  const norm = { perUnit: 1, reservePct: 0 }
  const newMaterial = { name: 'Клей', unit: 'мешок', price: 0 }
  const message = 'Укажите материал из справочника или новый материал.'

  // A price of 0 is fine in ITEM but not here, where at least 1 is required.
  expect(v.is(ApplyCityPricesBody, { items: [{ itemId: ID, price: 0 }] })).toBe(false)
  expect(issuesOf(ApplyNormInput, norm)).toEqual([[null, message]])
  // Giving both materials fails just as giving neither does, with the same message and no path,
  // because the rule concerns the object as a whole.
  expect(issuesOf(ApplyNormInput, { ...norm, newMaterial, materialItemId: ID })).toEqual([
    [null, message],
  ])
  expect(issuesOf(ApplyNormInput, { ...norm, newMaterial })).toEqual([])
})

it('imports as many items as the photo review counts', () => {
  const items = [ITEM, ITEM, ITEM]
  expect(issuesOf(CatalogImportBody, { items, photoReview: REVIEW })).toEqual([])
  expect(issuesOf(CatalogImportBody, { items: [ITEM] })).toEqual([])
  // REVIEW counts 1 + 1 + 1 = 3 added rows against a single item.
  expect(issuesOf(CatalogImportBody, { items: [ITEM], photoReview: REVIEW })).toEqual([
    [
      'photoReview.addedUnchanged',
      'Добавленных строк с фото — не столько, сколько позиций в загрузке.',
    ],
  ])
})

it('reports every counter of a photo review that can not be right', () => {
  // Four counters are changed and four paths come back, but removed isn't among them, while the
  // unchanged rowsRead is. The comparison is ordered, so reordering the rules of PricePhotoReview
  // can break it.
  const wrong = { ...REVIEW, removed: 4, addedFilled: 3, nameEdited: 2, priceEdited: 2 }
  expect(issuesOf(PricePhotoReview, wrong).map(([path]) => path)).toEqual([
    'rowsRead',
    'addedFilled',
    'nameEdited',
    'priceEdited',
  ])
})

it('fills what an older service does not say of an item', () => {
  // Only outputSource and outputSamples come back as null. The missing priceSource and payPercent
  // have no default and stay out. The blanks around the name stay too, as trimming is done on
  // input and not here.
  const item = {
    ...ITEM,
    id: ID,
    category: null,
    defaultFormula: null,
    stage: null,
    outputPerDay: null,
    pauseDays: null,
    trade: null,
    packSize: null,
    packUnit: null,
    norms: [],
    normsSource: null,
    updatedAt: '',
  }
  expect(v.parse(CatalogItem, item)).toEqual({ ...item, outputSource: null, outputSamples: null })
})
