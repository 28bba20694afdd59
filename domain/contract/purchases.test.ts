/*
 * Follows purchases from estimate lines to the message sent to a buyer. Quantities are first
 * divided among phases, then equal materials are merged into rows with marks and prices, and those
 * views feed the summary and the text. Most cases go through the real list builder, so a change in
 * splitting or merging also shows up in the summary and text cases.
 */
import { describe, expect, it } from 'vitest'
import type { EstimateLine } from '../records/estimates.ts'
import type { PurchaseSource } from '../records/purchases.ts'
import type { StageSplit } from '../records/take-off.ts'
import { buildPurchases, type PurchasesInput, splitByPhases } from './purchase-list.ts'
import { purchaseRowState, purchasesSummary } from './purchases.ts'
import { purchasesText, shareLinks } from './purchases-text.ts'

const SOURCE: PurchaseSource = {
  estimateId: 'e',
  title: 'Смета',
  kind: 'base',
  number: 1,
  status: 'sent',
}

/**
 * A material line at 100 a bag. Its sum stays 0 whatever the quantity, because the list works sums
 * out from quantity and price and doesn't read this field.
 */
function material(
  name: string,
  quantity: number | null,
  fields: Partial<EstimateLine> = {},
): EstimateLine {
  return {
    id: name,
    sort: 0,
    kind: 'material',
    name,
    unit: 'мешок',
    price: 100,
    catalogItemId: null,
    roomId: null,
    wallId: null,
    elementId: null,
    formula: null,
    elementType: null,
    quantity,
    approximate: false,
    missing: [],
    sum: 0,
    note: null,
    origin: 'norm',
    basis: null,
    lineNorms: null,
    ...fields,
  }
}

function purchases(lines: EstimateLine[], fields: Partial<PurchasesInput> = {}) {
  return buildPurchases({
    estimates: [{ lines, source: SOURCE }],
    marks: [],
    prices: true,
    buyer: 'brigade',
    currency: 'KGS',
    ...fields,
  })
}

describe('splitByPhases', () => {
  // Gives each stage the same base, so uneven parts in the results come from rounding alone.
  const even = (...stages: StageSplit[number]['stage'][]): StageSplit =>
    stages.map((stage) => ({ stage, base: 1 }))

  // Parts come out in phase order even when the split starts with the floor. For 2.5 with bases 1
  // and 2, the first boundary is 0.83, raised to 0.9 in steps of 0.1, and the rest is 1.6. Walls
  // and screed share a phase, so 3.3333 is neither divided nor rounded.
  it.each<[number, StageSplit | null, [string, number][]]>([
    [
      10,
      even('walls', 'tile', 'floor'),
      [
        ['walls', 4],
        ['tile', 3],
        ['floor', 3],
      ],
    ],
    [
      2,
      even('floor', 'walls', 'tile'),
      [
        ['walls', 1],
        ['tile', 1],
      ],
    ],
    [1, even('walls', 'tile'), [['walls', 1]]],
    [
      2.5,
      [
        { stage: 'walls', base: 1 },
        { stage: 'finish', base: 2 },
      ],
      [
        ['walls', 0.9],
        ['tile', 1.6],
      ],
    ],
    [3.3333, even('walls', 'screed'), [['walls', 3.3333]]],
    [5, [{ stage: 'walls', base: 0 }], [['other', 5]]],
    [5, null, [['other', 5]]],
    [0, null, []],
  ])('divides %f', (quantity, split, parts) => {
    expect(splitByPhases(quantity, split).map((part) => [part.phase, part.quantity])).toEqual(parts)
  })
})

describe('buildPurchases', () => {
  const walls: StageSplit = [{ stage: 'walls', base: 1 }]

  it('merges equal materials within a phase, with their marks', () => {
    const mark = { quantity: 2, author: 'client', by: 'Аида', at: 'вчера' } as const
    // The first two lines differ in case, in ё and е, and in a trailing space, yet share a key.
    // The third has no split and lands in "other"; the one without a quantity and the work line
    // give no row. The mark for 'x' matches nothing.
    const view = purchases(
      [
        material('Шпаклёвка', 2.1, { stageSplit: walls }),
        material('шпаклевка ', 1.2, { stageSplit: walls, unit: 'Мешок', price: 120 }),
        material('Шпаклёвка', 1),
        material('Клей', null),
        material('Плитка', 5, { kind: 'work' }),
      ],
      {
        marks: [
          { ...mark, phase: 'walls', key: 'шпаклевка|мешок' },
          { ...mark, phase: 'tile', key: 'x' },
        ],
      },
    )

    expect(view.groups.map(({ title }) => title)).toEqual(['Стены и стяжка', 'Прочее'])
    // The sum is 2.1 × 100 + 1.2 × 120 = 354, and the price is the mean 354 / 3.3, rounded to 107.
    expect(view.groups[0]?.rows).toEqual([
      {
        key: 'шпаклевка|мешок',
        name: 'Шпаклёвка',
        unit: 'мешок',
        quantity: 3.3,
        price: 107,
        sum: 354,
        mark,
      },
    ])
    expect(view.sources).toEqual([SOURCE])
    // The total is 354 + 100. Two marked bags at the mean price of 107 make 214 spent; with 1.3
    // bags left, the row isn't done.
    expect(purchasesSummary(view)).toEqual({ rows: 2, done: 0, total: 454, spent: 214 })
  })

  it('hides prices', () => {
    const view = purchases([material('Клей', 2)], { prices: false })
    expect(view.groups[0]?.rows[0]).toMatchObject({ price: null, sum: null })
    // Hidden prices give null, not zero, while rows are still counted.
    expect(purchasesSummary(view)).toEqual({ rows: 1, done: 0, total: null, spent: null })
  })
})

// Buying more than needed leaves 0, not a negative number, though the bought figure stays 6.
it.each([
  [null, 'todo', 5],
  [2, 'partial', 3],
  [5, 'done', 0],
  [6, 'done', 0],
])('with %s of 5 bought a row is %s', (quantity, status, left) => {
  const mark = quantity === null ? null : { quantity, author: 'client' as const, by: '', at: '' }
  expect(purchaseRowState({ quantity: 5, mark })).toEqual({ status, left, bought: quantity ?? 0 })
})

describe('purchasesText', () => {
  const mark = { quantity: 9, author: 'client' as const, by: '', at: '', phase: 'other' as const }
  // The tape is marked 9 of 1, so nothing of it is left and its whole group, title included, drops
  // out of the text.
  const view = purchases(
    [
      material('Грунт', 2, { stageSplit: [{ stage: 'walls', base: 1 }], unit: 'ведро' }),
      material('Клей', 3, { stageSplit: [{ stage: 'tile', base: 1 }] }),
      material('Скотч', 1),
    ],
    { marks: [{ ...mark, key: 'скотч|мешок' }] },
  )

  it('lists what is left, by phase', () => {
    expect(purchasesText(view, { projectName: 'Лесная', link: 'https://crew.example/l' })).toBe(
      [
        'Купить: Лесная',
        '',
        'Стены и стяжка',
        '• Грунт — 2 ведра',
        '',
        'Плитка и отделка',
        '• Клей — 3 мешка',
        '',
        'Список с отметками: https://crew.example/l',
      ].join('\n'),
    )
  })

  it('keeps to one phase, and says when all is bought', () => {
    expect(purchasesText(view, { projectName: 'Лесная', phase: 'tile' })).toBe(
      'Купить: Лесная — Плитка и отделка\n\n• Клей — 3 мешка',
    )
    // The only row of this phase is bought, so the message says so in place of a list. A text for
    // one phase names it in the heading and not above the rows.
    expect(purchasesText(view, { projectName: 'Лесная', phase: 'other' })).toBe(
      'Купить: Лесная — Прочее\n\nВсё куплено ✓',
    )
  })
})

it('makes share links of any text', () => {
  expect(shareLinks('Клей & 50%')).toEqual({
    telegram: 'https://t.me/share/url?url=%D0%9A%D0%BB%D0%B5%D0%B9%20%26%2050%25',
    whatsapp: 'https://wa.me/?text=%D0%9A%D0%BB%D0%B5%D0%B9%20%26%2050%25',
  })
  // A lone surrogate would make encodeURIComponent throw, so it becomes U+FFFD, encoded as
  // %EF%BF%BD. The whole emoji before it is kept.
  expect(shareLinks('🙂 \ud83d').whatsapp).toBe('https://wa.me/?text=%F0%9F%99%82%20%EF%BF%BD')
})
