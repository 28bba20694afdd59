// The drywall box that holds a cabinet over a toilet's installation, from the installation's own box up
// to the ceiling. Millimetres.

import { CABINET_CEILING_GAP_MM, CABINET_SIDE_GAP_MM } from './dimensions.ts'
import type { CabinetLayout } from './layout.ts'
import type { CabinetSpace } from './space.ts'

export interface InstallationBox {
  /** It closes the whole recess and needs no sides. */
  wallToWall: boolean
  widthMm: number
  heightMm: number
  depthMm: number
}

/** A wider recess keeps its width, and the box gets sides. */
export const WALL_TO_WALL_MAX_MM = 1500

export function overInstallationBox(
  { niche }: Pick<CabinetLayout, 'niche'>,
  space: CabinetSpace | null,
): InstallationBox {
  const gaps = 2 * CABINET_SIDE_GAP_MM
  const free = (space?.widthMm ?? Number.POSITIVE_INFINITY) + gaps
  const wallToWall = free <= WALL_TO_WALL_MAX_MM
  const usableHeight = space?.heightMm ?? null
  return {
    wallToWall,
    widthMm: wallToWall ? free : niche.widthMm + gaps,
    heightMm: usableHeight === null ? niche.heightMm : usableHeight + CABINET_CEILING_GAP_MM,
    depthMm: space?.depthMm ?? niche.depthMm,
  }
}
