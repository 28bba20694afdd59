// Estimate drafts against a catalog of 2,000 works and materials.

import { similarItemFinder } from '../domain/drafts/names/similar-items.ts'
import { normalizePriceRows } from '../domain/drafts/price-photos/price-rows.ts'
import { buildSpecDraft } from '../domain/drafts/spec/spec-draft.ts'
import { SEGMENT_PRESETS } from '../domain/estimate/segment-presets.ts'
import type { CatalogItem } from '../domain/records/catalog.ts'
import type { ProjectSpec } from '../domain/records/finishes.ts'
import { bigCatalog } from './catalog.ts'
import { flat } from './flat.ts'
import type { Case } from './measure.ts'

/** Every fourth item of the catalog as a photo reads it: the first long word lacks its sixth letter. */
const photographed = bigCatalog
  .filter((_, i) => i % 4 === 0)
  .map(({ kind, name, unit }) => ({ kind, name: name.replace(/(\S{5})\S/, '$1'), unit }))

const spec: ProjectSpec = { segment: 'comfort', rooms: {} }

/** An estimate of 300 lines in the flat's rooms. */
const lines = bigCatalog.slice(0, 300).map(({ id, name }, i) => ({
  roomId: flat[i % flat.length]!.id,
  wallId: null,
  elementId: null,
  catalogItemId: id,
  name,
  formula: null,
}))

/** New records, as an edit leaves them: nothing is remembered of the last ones. */
function unplacedFlat() {
  return flat.map((projectRoom) => {
    const { placement: _, ...room } = projectRoom.room
    return { ...projectRoom, room }
  })
}

function draftFrom(catalog: readonly CatalogItem[]) {
  return buildSpecDraft({ rooms: unplacedFlat(), spec, presets: SEGMENT_PRESETS, catalog, lines })
}

export const cases: Case[] = [
  {
    name: 'draft the estimate of a flat of ten rooms without a plan for cable routes',
    run: () => draftFrom(bigCatalog),
    goal: { ms: 25 },
  },
  {
    name: 'the same from a price list that nobody has drafted from',
    run: () => draftFrom(bigCatalog.map((item) => ({ ...item }))),
    goal: { ms: 40 },
  },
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
