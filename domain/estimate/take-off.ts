// The materials to buy for an estimate: what its works consume, with reserve, in whole packs.
// A line's own norms take the place of its work's. "Base" quantities are in the unit of the
// norms (kilograms), bought quantities in the unit of the material (bags).

import type { CatalogItem } from '../records/catalog.ts'
import type { EstimateLine, EstimateLineInput } from '../records/estimates.ts'
import type { MaterialNorm } from '../records/norms.ts'
import type {
  MaterialPlanLine,
  MaterialSkip,
  MaterialSource,
  MaterialsPlan,
  StageSplit,
} from '../records/take-off.ts'
import { ceilTo, lineSum, roundQuantity, roundTo } from './money.ts'
import { WORK_STAGES } from './norms.ts'
import { basisText } from './take-off-basis.ts'
import { materialQuantity } from './unit-words.ts'

export type TakeOffLine = Pick<
  EstimateLine,
  'id' | 'kind' | 'name' | 'unit' | 'catalogItemId' | 'quantity'
> &
  Partial<Pick<EstimateLine, 'lineNorms'>>

export type TakeOffItem = Pick<
  CatalogItem,
  | 'id'
  | 'kind'
  | 'name'
  | 'unit'
  | 'price'
  | 'stage'
  | 'packSize'
  | 'packUnit'
  | 'norms'
  | 'normsSource'
>

/** A material line of an estimate that also knows which stages need the material. */
export interface PlannedMaterialLine extends EstimateLineInput {
  stageSplit: StageSplit
}

export function computeMaterials(
  lines: readonly TakeOffLine[],
  catalog: readonly TakeOffItem[],
): MaterialsPlan {
  const items = new Map<string | null, TakeOffItem>(catalog.map((item) => [item.id, item]))
  const skipped: MaterialSkip[] = []
  const needs = new Map<TakeOffItem, Map<string, MaterialSource>>()
  for (const line of lines) {
    if (line.kind !== 'work') continue
    const item = items.get(line.catalogItemId)
    const work = item?.kind === 'work' ? item : undefined
    const norms = line.lineNorms ?? work?.norms ?? []
    if (norms.length === 0) {
      // Norms that somebody has set to nothing need no reminder.
      if (!line.lineNorms && !work?.normsSource) skipped.push(skip(line, 'no_norms'))
      continue
    }
    if (!line.quantity || line.quantity < 0) {
      skipped.push(skip(line, 'no_quantity'))
      continue
    }

    for (const norm of norms) {
      const material = items.get(norm.materialItemId)
      if (material?.kind !== 'material') continue
      const sources = needs.get(material) ?? new Map<string, MaterialSource>()
      needs.set(material, sources)
      const key = sourceKey(line, norm)
      sources.set(key, withLine(sources.get(key) ?? newSource(line, work, norm), line))
    }
  }
  const planLines = [...needs].map(([material, sources]) =>
    planLine(material, [...sources.values()]),
  )
  return { lines: planLines, skipped }
}

function skip(line: TakeOffLine, reason: MaterialSkip['reason']): MaterialSkip {
  return { lineId: line.id, name: line.name, reason }
}

/**
 * Lines of one work come together while they take the material at the same norm. Works outside
 * the catalog are told apart by name.
 */
function sourceKey(line: TakeOffLine, norm: MaterialNorm): string {
  const work = line.catalogItemId ?? `name:${line.name}`
  return [work, line.lineNorms ? 'line' : 'work', norm.perUnit, norm.reservePct].join('|')
}

function newSource(
  line: TakeOffLine,
  work: TakeOffItem | undefined,
  norm: MaterialNorm,
): MaterialSource {
  return {
    workItemId: line.catalogItemId ?? '',
    name: work?.name ?? line.name,
    unit: work?.unit ?? line.unit,
    quantity: 0,
    perUnit: norm.perUnit,
    reservePct: norm.reservePct,
    lineIds: [],
    ...(line.lineNorms ? { lineNorms: true } : {}),
    stage: work?.stage ?? 'other',
  }
}

function withLine(source: MaterialSource, line: TakeOffLine): MaterialSource {
  return {
    ...source,
    quantity: source.quantity + (line.quantity ?? 0),
    lineIds: [...source.lineIds, line.id],
  }
}

function planLine(material: TakeOffItem, counted: readonly MaterialSource[]): MaterialPlanLine {
  const sources = counted.map((source) => ({ ...source, quantity: roundQuantity(source.quantity) }))
  const need = sources.reduce((sum, source) => sum + needWithReserve(source), 0)
  const packSize = material.packSize && material.packSize > 0 ? material.packSize : null
  const baseUnit = packSize ? (material.packUnit ?? material.unit) : material.unit
  const quantity = packSize ? ceilTo(need / packSize, 1) : materialQuantity(need, material.unit)
  const { id, name, unit, price } = material
  return {
    materialItemId: id,
    name,
    unit,
    price,
    quantity,
    sum: lineSum(quantity, price),
    basis: basisText(sources, { need, quantity, unit, baseUnit, packSize }),
    noPrice: price === 0,
    baseUnit,
    baseQuantity: roundQuantity(need),
    sources,
    stageSplit: stageSplitOf(sources),
  }
}

/** How much of a material each stage of the work needs, with reserve. */
export function stageSplitOf(sources: readonly MaterialSource[]): StageSplit {
  return WORK_STAGES.flatMap((stage) => {
    const base = sources
      .filter((source) => (source.stage ?? 'other') === stage)
      .reduce((sum, source) => sum + needWithReserve(source), 0)
    return base > 0 ? [{ stage, base: roundTo(base, 3) }] : []
  })
}

function needWithReserve({ quantity, perUnit, reservePct }: MaterialSource): number {
  return quantity * perUnit * (1 + reservePct / 100)
}

export function materialLinesFromPlan(plan: MaterialsPlan): PlannedMaterialLine[] {
  return plan.lines.map((line) => ({
    kind: 'material',
    name: line.name,
    unit: line.unit,
    price: line.price,
    catalogItemId: line.materialItemId,
    roomId: null,
    wallId: null,
    elementId: null,
    formula: null,
    elementType: null,
    quantity: line.quantity,
    note: null,
    origin: 'norm',
    basis: line.basis,
    stageSplit: line.stageSplit ?? [],
  }))
}

/** Whether the estimate's materials that came from norms no longer agree with the plan. */
export function normLinesOutdated(
  lines: readonly Pick<EstimateLine, 'kind' | 'origin' | 'catalogItemId' | 'quantity'>[],
  plan: MaterialsPlan,
): boolean {
  const quantities = new Map<string, number>()
  for (const { kind, origin, catalogItemId, quantity } of lines) {
    if (kind !== 'material' || origin !== 'norm') continue
    const id = catalogItemId ?? ''
    quantities.set(id, (quantities.get(id) ?? 0) + (quantity ?? 0))
  }
  if (quantities.size === 0) return false
  if (quantities.size !== plan.lines.length) return true
  return plan.lines.some((line) => quantities.get(line.materialItemId) !== line.quantity)
}
