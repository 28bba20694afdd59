// The estimate draft of a sample flat, priced by an ordinary price list, as text: works room by room, what
// to buy, what else would be chosen, and what to check. Each work that is called otherwise than the
// operation behind it names that, too: whoever reads the text sees whether the choice was right.
// What the list lacks is added at the city's price, as a brigade would do it.

import { suggestCityPrices } from '../domain/drafts/city-prices/suggestions.ts'
import { proposeDraft } from '../domain/drafts/proposal.ts'
import type { SpecDraftOp } from '../domain/drafts/spec/draft-op.ts'
import { otherDraftItems } from '../domain/drafts/spec/other-items.ts'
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
import { catalogItem, ORDINARY_PRICES } from './price-lists.ts'

const CITY = 'almaty'

export function sampleEstimate(
  rooms: readonly SheetRoom[],
  spec: ProjectSpec,
  techPlan: ProjectTechPlan,
): string {
  const input = { rooms, spec, techPlan, presets: SEGMENT_PRESETS, lines: [] }
  const missing = missingItems(buildSpecDraft({ ...input, catalog: ORDINARY_PRICES }))
  const catalog = [...ORDINARY_PRICES, ...missing]
  const draft = buildSpecDraft({ ...input, catalog })

  const works = draft.rooms.map(({ title, ops }) => section(title, ops.flatMap(workRow)))
  const lines = draft.rooms.flatMap(({ ops }) =>
    ops.flatMap(({ key: id, line, quantity }) => (line ? [{ ...line, id, quantity }] : [])),
  )
  const materials = section('Материалы', computeMaterials(lines, catalog).lines)
  const others = section('Ещё отмечено из прайса', otherRows(rooms, catalog, draft))
  const sections = [...works, materials, others].filter(({ text }) => text !== '')
  const total = money(sum(sections.map((part) => part.sum)))
  const added = [
    'Нет в прайсе, взято по ценам города:',
    ...missing.map(({ name }) => `  ${name}`),
    '',
  ]
  const checks = ['Проверить:', ...draft.warnings.map((warning) => `  ${warning}`), '']
  return [
    ...sections.map(({ text }) => text),
    `Всего: ${total}\n`,
    ...[added, checks].map((rows) => rows.join('\n')),
  ].join('\n')
}

interface Row {
  name: string
  unit: string
  quantity: number
  sum: number
}

function workRow({ op, line, quantity, sum }: SpecDraftOp): Row[] {
  if (!line || !quantity) return []
  const name = line.name === op.name ? op.name : `${line.name} (${op.name})`
  return [{ name, unit: line.unit, quantity, sum }]
}

/** Works of the price list that are chosen in advance beside the draft. */
function otherRows(
  rooms: readonly SheetRoom[],
  catalog: readonly CatalogItem[],
  draft: SpecDraft,
): Row[] {
  const proposals = proposeDraft({ rooms, catalog, lines: [] })
  return otherDraftItems(proposals, draft).flatMap(({ item, places }) => {
    const chosen = places.filter(({ checked }) => checked)
    const quantity = sum(chosen.map((place) => place.quantity ?? 0))
    return quantity > 0
      ? [{ name: item.name, unit: item.unit, quantity, sum: sum(chosen.map((place) => place.sum)) }]
      : []
  })
}

function section(title: string, rows: readonly Row[]): { text: string; sum: number } {
  if (rows.length === 0) return { text: '', sum: 0 }
  const total = sum(rows.map((row) => row.sum))
  const lines = rows.map(
    ({ name, quantity, unit, sum }) => `  ${name}: ${formatCount(quantity, unit)}, ${money(sum)}`,
  )
  return { text: [`${title}: ${money(total)}`, ...lines, ''].join('\n'), sum: total }
}

function money(amount: number): string {
  return formatMoney(amount, 'KZT')
}

/** The works and materials that the draft lacks, at the city's prices. */
function missingItems({ newWorks, rooms }: SpecDraft): CatalogItem[] {
  const missing = rooms.flatMap(({ ops }) => ops.flatMap((op) => op.materialsMissing))
  const materials = new Map(missing.map((material) => [material.key, material]))
  const items = [
    ...newWorks.map(({ norms: _, ...work }) =>
      catalogItem({ ...work, id: work.key, kind: 'work' }),
    ),
    ...[...materials.values()].map((material) =>
      catalogItem({ ...material, id: material.key, kind: 'material' }),
    ),
  ]
  const prices = new Map(suggestCityPrices(items, CITY).map(({ itemId, price }) => [itemId, price]))
  return items.map((item) => ({ ...item, price: prices.get(item.id) ?? 0 }))
}
