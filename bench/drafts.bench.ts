// Estimate drafts against a catalog of 2,000 works and materials.

import { similarItemFinder } from '../domain/drafts/names/similar-items.ts'
import { normalizePriceRows } from '../domain/drafts/price-photos/price-rows.ts'
import { bigCatalog } from './catalog.ts'
import type { Case } from './measure.ts'

/** Every fourth item of the catalog as a photo reads it: a letter dropped from its longest word. */
const photographed = bigCatalog
  .filter((_, i) => i % 4 < 1)
  .map(({ kind, name, unit }) => ({ kind, name: name.replace(/(\S{5})\S/, '$1'), unit }))

export const cases: Case[] = [
  {
    name: 'clean 500 rows of a photographed price list and find what they are typos of',
    run: () => {
      const rows = normalizePriceRows(
        photographed.map((row, i) => ({
          ...row,
          price: 500,
          category: `Раздел ${i % 40}`,
          photo: 1,
        })),
        { existing: bigCatalog, sections: ['Отделка стен', 'Полы'], photos: 1 },
      )
      const find = similarItemFinder(bigCatalog)
      return rows.map((row) => find(row))
    },
    goal: { ms: 300 },
  },
]
