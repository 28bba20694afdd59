// How the water cabinet is laid out at its place: in columns on the floor, in rows over a toilet's
// installation.

import type { CabinetMount } from '../../records/water-cabinet.ts'
import type { WaterCabinet } from '../cabinet-contents/cabinet.ts'
import { cabinetFit } from './fit.ts'
import type { CabinetLayout, RowsVariant } from './layout.ts'
import type { LayoutScheme } from './layout-needs.ts'
import { floorLayout } from './layouts/floor-layout.ts'
import { rowsLayoutAs } from './layouts/rows-layout.ts'
import type { CabinetSpace } from './space.ts'

export interface CabinetLayoutOptions {
  /** On the floor unless it says otherwise. */
  mount?: CabinetMount | undefined
  /** With it the layout tells whether it fits. */
  space?: CabinetSpace | null | undefined
  /** Over an installation: the variant that was chosen before. */
  rowsVariant?: RowsVariant | null | undefined
}

/** The front view of the cabinet with everything in it, and whether its niche fits the space. */
export function cabinetLayout(
  cabinet: WaterCabinet,
  scheme: LayoutScheme,
  { mount, space = null, rowsVariant }: CabinetLayoutOptions = {},
): CabinetLayout {
  if (mount !== 'over_installation') {
    const layout = floorLayout(cabinet, scheme)
    return space ? { ...layout, fit: cabinetFit(layout.niche, space) } : layout
  }
  if (rowsVariant) return rowsLayoutAs(cabinet, scheme, space, rowsVariant)

  const straight = rowsLayoutAs(cabinet, scheme, space, 'straight')
  if (!straight.fit?.short.includes('width')) return straight

  // Fittings that hang on the pipes from the risers usually make the niche narrower.
  const dropped = rowsLayoutAs(cabinet, scheme, space, 'riser_drop')
  const better = dropped.fit?.ok || dropped.niche.widthMm < straight.niche.widthMm
  return better ? dropped : straight
}
