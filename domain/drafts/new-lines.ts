// Lines that a draft would add to an estimate.

import type { EstimateLine, EstimateLineInput } from '../records/estimates.ts'

type LinePlace = Pick<
  EstimateLine,
  'roomId' | 'wallId' | 'elementId' | 'elementType' | 'formula' | 'quantity'
>

/** A line to add, with all that decides its quantity. */
export type NewLine = EstimateLineInput &
  LinePlace &
  Pick<EstimateLine, 'note' | 'basis'> & { catalogItemId: string }

type Targeted = Pick<
  EstimateLineInput,
  'roomId' | 'wallId' | 'elementId' | 'elementType' | 'formula'
>

/**
 * What makes two lines the same line of an estimate: the catalog item, where it goes and how it is
 * measured. Null for a line outside the catalog.
 */
export function estimateLineKey(
  line: Targeted & Pick<EstimateLineInput, 'catalogItemId'>,
): string | null {
  return line.catalogItemId ? `${line.catalogItemId}|${lineTargetKey(line)}` : null
}

/** Where a line goes and how it is measured: lines with one key have one quantity. */
export function lineTargetKey(line: Targeted): string {
  const { roomId, wallId, elementId, elementType, formula } = line
  return [roomId, wallId, elementId, elementType, formula].map((part) => part ?? '').join('|')
}
