// The estimate draft of a sample flat, priced as in a city, as text: works room by room, what to buy, and
// what to check.
// The catalog holds just what the draft asks for.

import { suggestCityPrices } from '../domain/drafts/city-prices/suggestions.ts'
import { buildSpecDraft, type SpecDraft } from '../domain/drafts/spec/spec-draft.ts'
import { formatMoney } from '../domain/estimate/money.ts'
import { SEGMENT_PRESETS } from '../domain/estimate/segment-presets.ts'
import { computeMaterials } from '../domain/estimate/take-off.ts'
import { formatCount } from '../domain/estimate/unit-words.ts'
import type { CatalogItem } from '../domain/records/catalog.ts'
import type { ProjectSpec } from '../domain/records/finishes.ts'
import type { ProjectTechPlan } from '../domain/records/tech-plan.ts'
import { sum } from '../domain/room/lists.ts'
import type { SheetRoom } from '../domain/sheets/plans/flat-blocks.ts'

const CITY = 'almaty'

export function sampleEstimate(
  rooms: readonly SheetRoom[],
  spec: ProjectSpec,
  techPlan: ProjectTechPlan,
): string {
  const input = { rooms, spec, techPlan, presets: SEGMENT_PRESETS, lines: [] }
  const catalog = pricedCatalog(buildSpecDraft({ ...input, catalog: [] }))
  const draft = buildSpecDraft({ ...input, catalog })

  const works = draft.rooms.flatMap(({ title, ops }) => {
    const rows = ops.flatMap(({ line, quantity, sum }) =>
      line && quantity ? [{ ...line, quantity, sum }] : [],
    )
    return rows.length > 0 ? [section(title, rows)] : []
  })
  const lines = draft.rooms.flatMap(({ ops }) =>
    ops.flatMap(({ key: id, line, quantity }) => (line ? [{ ...line, id, quantity }] : [])),
  )
  const materials = section('Материалы', computeMaterials(lines, catalog).lines)
  const sections = [...works, materials]
  const total = money(sum(sections.map((part) => part.sum)))
  const checks = ['Проверить:', ...draft.warnings.map((warning) => `  ${warning}`), ''].join('\n')
  return [...sections.map(({ text }) => text), `Всего: ${total}\n`, checks].join('\n')
}

interface Row {
  name: string
  unit: string
  quantity: number
  sum: number
}

function section(title: string, rows: readonly Row[]): { text: string; sum: number } {
  const total = sum(rows.map((row) => row.sum))
  const lines = rows.map(
    ({ name, quantity, unit, sum }) => `  ${name}: ${formatCount(quantity, unit)}, ${money(sum)}`,
  )
  return { text: [`${title}: ${money(total)}`, ...lines, ''].join('\n'), sum: total }
}

function money(amount: number): string {
  return formatMoney(amount, 'KZT')
}

function pricedCatalog({ newWorks, rooms }: SpecDraft): CatalogItem[] {
  const missing = rooms.flatMap(({ ops }) => ops.flatMap((op) => op.materialsMissing))
  const materials = new Map(missing.map((material) => [material.key, material]))
  const items = [
    ...newWorks.map((work) => itemOf({ ...work, id: work.key, kind: 'work' })),
    ...[...materials.values()].map((material) =>
      itemOf({ ...material, id: material.key, kind: 'material' }),
    ),
  ]
  const prices = new Map(suggestCityPrices(items, CITY).map(({ itemId, price }) => [itemId, price]))
  return items.map((item) => ({ ...item, price: prices.get(item.id) ?? 0 }))
}

function itemOf(
  fields: Pick<CatalogItem, 'id' | 'kind' | 'name' | 'unit'> & Partial<Omit<CatalogItem, 'norms'>>,
): CatalogItem {
  return {
    ...{ price: 0, category: null, defaultFormula: null, stage: null, trade: null },
    ...{ outputPerDay: null, outputSource: null, outputSamples: null, pauseDays: null },
    ...{ packSize: null, packUnit: null, normsSource: null, updatedAt: '' },
    ...fields,
    norms: [],
  }
}
