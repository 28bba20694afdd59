// Quantities, sums and totals of an estimate.
// A line with a formula takes its quantity from its room each time; its stored quantity is ignored. One whose
// price is for a layer takes it for each layer, until somebody types another.

import type { EstimateLine, LineLayers, QuantityFormula } from '../records/estimates.ts'
import type { ProjectRoom } from '../records/projects.ts'
import { analyzeRoom, type RoomAnalysis } from '../room/analysis.ts'
import { sum } from '../room/lists.ts'
import { computeQuantity } from '../room/quantities.ts'
import { lineSum, roundQuantity } from './money.ts'

export const FORMULA_LABELS: Record<QuantityFormula, string> = {
  floor_area: 'Площадь пола',
  ceiling_area: 'Площадь потолка',
  wall_area_gross: 'Площадь стен целиком',
  wall_area_net: 'Площадь стен без проёмов',
  perimeter: 'Периметр',
  plinth_length: 'Плинтус (периметр без дверей)',
  opening_slopes_length: 'Откосы окна или двери',
  element_count: 'Количество элементов',
}

export const FORMULA_UNIT_LABELS: Record<QuantityFormula, string> = {
  floor_area: 'м²',
  ceiling_area: 'м²',
  wall_area_gross: 'м²',
  wall_area_net: 'м²',
  perimeter: 'м',
  plinth_length: 'м',
  opening_slopes_length: 'м',
  element_count: 'шт',
}

/** The formulas that may be limited to one wall. */
export const WALL_FORMULAS: readonly QuantityFormula[] = [
  'wall_area_gross',
  'wall_area_net',
  'perimeter',
  'plinth_length',
]

type PricedLine = Pick<
  EstimateLine,
  | 'sort'
  | 'kind'
  | 'price'
  | 'quantity'
  | 'formula'
  | 'roomId'
  | 'wallId'
  | 'elementId'
  | 'elementType'
> &
  Partial<Pick<EstimateLine, 'lineNorms' | 'layers'>>

export type LineQuantity = Pick<EstimateLine, 'quantity' | 'approximate' | 'missing'>

export type ComputedLine<Line> = Line & LineQuantity & Pick<EstimateLine, 'sum' | 'lineNorms'>

type AnalysisOf = (roomId: string) => RoomAnalysis | null

export interface EstimateResult<Line> {
  lines: ComputedLine<Line>[]
  totalWorks: number
  totalMaterials: number
  total: number
}

export function computeEstimate<Line extends PricedLine>(
  lines: readonly Line[],
  rooms: readonly Pick<ProjectRoom, 'id' | 'room'>[],
): EstimateResult<Line> {
  const analysisOf = roomAnalyses(rooms)
  const computed = [...lines]
    .sort((a, b) => a.sort - b.sort)
    .map((line) => {
      const measured = lineQuantity(line, analysisOf)
      const sum = lineSum(measured.quantity, line.price)
      return { ...line, ...measured, sum, lineNorms: line.lineNorms ?? null }
    })

  const totalWorks = totalOf(computed.filter(({ kind }) => kind === 'work'))
  const totalMaterials = totalOf(computed.filter(({ kind }) => kind !== 'work'))
  return { lines: computed, totalWorks, totalMaterials, total: totalWorks + totalMaterials }
}

function lineQuantity(line: PricedLine, analysisOf: AnalysisOf): LineQuantity {
  const { formula, layers, quantity, roomId } = line
  if (formula) return formulaQuantity(line, formula, analysisOf)
  if (layers && layers.counted === quantity && roomId) return inLayers(line, layers, analysisOf)
  return { quantity, approximate: false, missing: [] }
}

function inLayers(
  line: PricedLine,
  { surfaces }: LineLayers,
  analysisOf: AnalysisOf,
): LineQuantity & { layers: LineLayers } {
  const measured = surfaces.map(({ formula }) => formulaQuantity(line, formula, analysisOf))
  const missing = [...new Set(measured.flatMap((surface) => surface.missing))]
  const inAll = measured.map(({ quantity }, i) => (quantity ?? 0) * surfaces[i]!.layers)
  const quantity = missing.length > 0 ? null : roundQuantity(sum(inAll))
  const approximate = measured.some((surface) => surface.approximate)
  return { quantity, approximate, missing, layers: { counted: quantity, surfaces } }
}

/** What a formula gives where the line goes, or why it gives nothing. */
export function formulaQuantity(
  line: Pick<PricedLine, 'roomId' | 'wallId' | 'elementId' | 'elementType'>,
  formula: QuantityFormula,
  analysisOf: AnalysisOf,
): LineQuantity {
  if (!line.roomId) return unknownQuantity('Выберите комнату для расчёта объёма.')
  const analysis = analysisOf(line.roomId)
  if (!analysis) return unknownQuantity('Комната удалена.')

  const { value, approximate, missing } = computeQuantity(analysis, {
    formula,
    roomId: analysis.room.id,
    wallId: line.wallId ?? undefined,
    elementId: line.elementId ?? undefined,
    elementType: line.elementType ?? undefined,
  })
  return {
    quantity: value === null ? null : roundQuantity(value),
    approximate,
    missing: [...missing],
  }
}

function unknownQuantity(reason: string): LineQuantity {
  return { quantity: null, approximate: false, missing: [reason] }
}

/** Analyses of the project's rooms by id, each made when first asked for and once only. */
function roomAnalyses(rooms: readonly Pick<ProjectRoom, 'id' | 'room'>[]): AnalysisOf {
  const roomsById = new Map(rooms.map(({ id, room }) => [id, room]))
  const analyses = new Map<string, RoomAnalysis>()
  return (roomId) => {
    const room = roomsById.get(roomId)
    if (!room) return null
    const analysis = analyses.get(roomId) ?? analyzeRoom(room)
    analyses.set(roomId, analysis)
    return analysis
  }
}

function totalOf(lines: readonly { sum: number }[]): number {
  return lines.reduce((total, { sum }) => total + sum, 0)
}
