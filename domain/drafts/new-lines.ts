// Lines that a draft would add to an estimate.

import type { EstimateLine, EstimateLineInput } from '../records/estimates.ts'

/** Where a line goes and how it is measured. */
export type LineTarget = Pick<
  EstimateLine,
  'roomId' | 'wallId' | 'elementId' | 'elementType' | 'formula'
>

/** A line to add, with all that decides its quantity. */
export type NewLine = EstimateLineInput &
  LineTarget &
  Pick<EstimateLine, 'quantity' | 'note' | 'basis'> & { catalogItemId: string }

/**
 * What makes two lines the same line of an estimate: the catalog item, where it goes and how it is
 * measured. Null for a line outside the catalog.
 */
export function estimateLineKey(
  line: LineTarget & Pick<EstimateLineInput, 'catalogItemId'>,
): string | null {
  return line.catalogItemId ? `${line.catalogItemId}|${lineTargetKey(line)}` : null
}

/** Lines with one key have one quantity. */
export function lineTargetKey(target: LineTarget): string {
  const { roomId, wallId, elementId, elementType, formula } = target
  return [roomId, wallId, elementId, elementType, formula].map((part) => part ?? '').join('|')
}
