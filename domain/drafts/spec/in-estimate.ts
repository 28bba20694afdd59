// Whether the estimate covers a work already. One catalog work may stand for several operations:
// «Укладка плитки» on the walls says nothing of the floor.

import type { TechOperation } from '../../estimate/tech-lines.ts'
import { normText } from '../../language/stems.ts'
import type { EstimateLine, QuantityFormula } from '../../records/estimates.ts'
import type { DraftLine } from './draft-op.ts'

export type EstimatedLine = Pick<
  EstimateLine,
  'roomId' | 'wallId' | 'elementId' | 'catalogItemId' | 'name' | 'formula'
>

type Surface = 'floor' | 'ceiling' | 'walls' | 'edge' | 'openings' | 'pieces'

const MEASURED_SURFACE: Record<QuantityFormula, Surface> = {
  floor_area: 'floor',
  ceiling_area: 'ceiling',
  wall_area_gross: 'walls',
  wall_area_net: 'walls',
  perimeter: 'edge',
  plinth_length: 'edge',
  opening_slopes_length: 'openings',
  element_count: 'pieces',
}

export function inEstimate(
  line: DraftLine,
  op: TechOperation,
  lines: readonly EstimatedLine[],
): boolean {
  const surface = surfaceOf(line) ?? (isOnWalls(op) ? 'walls' : null)
  const name = normText(line.name).trim()
  return lines.some((known) => {
    if (known.roomId !== line.roomId || known.elementId !== null) return false
    const sameWork =
      known.catalogItemId === line.catalogItemId || normText(known.name).trim() === name
    if (!sameWork) return false
    if (line.wallId && known.wallId && known.wallId !== line.wallId) return false

    const knownSurface = surfaceOf(known)
    return !surface || !knownSurface || surface === knownSurface
  })
}

/** Null where neither a formula nor a wall tells it. */
function surfaceOf({ formula, wallId }: Pick<EstimatedLine, 'formula' | 'wallId'>): Surface | null {
  if (formula) return MEASURED_SURFACE[formula]
  return wallId ? 'walls' : null
}

/** Wall works whose square metres are known beforehand carry no formula. */
function isOnWalls({ key, unit, category }: TechOperation): boolean {
  return unit === 'м²' && (category === 'Стены' || key.endsWith('_wall'))
}
