// Whether the estimate covers a work already. One catalog work may stand for several operations:
// «Укладка плитки» on the walls says nothing of the floor.

import type { TechOperation } from '../../estimate/tech-lines.ts'
import { foldName } from '../../language/stems.ts'
import type { EstimateLine, QuantityFormula } from '../../records/estimates.ts'
import { groupBy } from '../../room/lists.ts'
import type { DraftLine } from './draft-op.ts'

export type EstimatedLine = Pick<
  EstimateLine,
  'roomId' | 'wallId' | 'elementId' | 'catalogItemId' | 'name' | 'formula' | 'layers'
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

/** Tells for many draft lines whether the estimate has them; its names are folded once. */
export function estimateTest(
  lines: readonly EstimatedLine[],
): (line: DraftLine, op: TechOperation) => boolean {
  const byRoom = groupBy(
    lines
      .filter(({ elementId }) => elementId === null)
      .map((line) => ({ ...line, name: foldName(line.name) })),
    ({ roomId }) => roomId,
  )
  return (line, op) => {
    const [surface = isOnWalls(op) ? 'walls' : null] = surfacesOf(line)
    const name = foldName(line.name)
    return (byRoom.get(line.roomId) ?? []).some((known) => {
      if (known.catalogItemId !== line.catalogItemId && known.name !== name) return false
      if (line.wallId && known.wallId && known.wallId !== line.wallId) return false

      const knownSurfaces = surfacesOf(known)
      return !surface || knownSurfaces.length === 0 || knownSurfaces.includes(surface)
    })
  }
}

/** None where neither a formula nor a wall tells them. */
function surfacesOf({
  formula,
  layers,
  wallId,
}: Pick<EstimatedLine, 'formula' | 'layers' | 'wallId'>): Surface[] {
  if (formula) return [MEASURED_SURFACE[formula]]
  if (layers) return layers.surfaces.map((surface) => MEASURED_SURFACE[surface.formula])
  return wallId ? ['walls'] : []
}

/** Wall works whose square metres are known beforehand carry no formula. */
function isOnWalls({ key, unit, category }: TechOperation): boolean {
  return unit === 'м²' && (category === 'Стены' || key.endsWith('_wall'))
}
