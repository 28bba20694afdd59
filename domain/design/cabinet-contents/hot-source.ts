// Where a flat's hot water comes from: as the crew says, or as its fixtures suggest.

import type { HotSource, WaterCabinetDoc } from '../../records/water-cabinet.ts'

export interface ResolvedHotSource {
  source: HotSource | 'none'
  /** Nobody said so. */
  assumed: boolean
}

/** `inletHot` is whether the building brings hot water too, where the crew has said it. */
export function resolveHotSource(
  doc: WaterCabinetDoc | undefined,
  inletHot: boolean | undefined,
  hasHeaterFixture: boolean,
  hasHotOutlets: boolean,
): ResolvedHotSource {
  if (doc?.hotSource) return { source: doc.hotSource, assumed: false }
  if (inletHot) return { source: 'central', assumed: false }
  if (hasHeaterFixture) return { source: 'electric_storage', assumed: true }
  if (inletHot === false) return { source: 'none', assumed: false }
  return { source: hasHotOutlets ? 'central' : 'none', assumed: true }
}
