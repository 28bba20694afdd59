// The drywall box over a toilet's installation, with the water cabinet in it, as its front view shows it.
// Millimetres: x to the right from the left inner face of the niche, heights from the clean floor.

import {
  CABINET_CEILING_GAP_MM,
  CABINET_SIDE_GAP_MM,
  INSTALLATION_SHELF_MM,
} from '../../../design/cabinet/dimensions.ts'
import type { CabinetLayout } from '../../../design/cabinet/layout.ts'
import type { CabinetSpace } from '../../../design/cabinet/space.ts'
import type { OutsideItem } from '../../../design/plumbing/inlet.ts'
import { INSTALLATION_FRAME_HEIGHT } from '../../../room/plumbing.ts'
import { textWidth } from '../text.ts'
import { TEXT_H } from './letters.ts'

/** What is known of the place. */
export interface InstallView {
  /** Of the niche. */
  bottomMm: number
  /** The top of the toilet's frame. */
  frameMm: number
  /** Between the gaps at both sides; null when nobody measured it, as the ceiling. */
  availWidthMm: number | null
  ceilingMm: number | null
  /** What hangs elsewhere in the flat. */
  outside: readonly OutsideTag[]
}

export interface OutsideTag {
  key: OutsideItem['key']
  /** What is written into its sign. */
  tag: string
  /** The name of its room. */
  where: string | null
}

export interface InstallGeometry {
  /** Of the niche. */
  W: number
  H: number
  /** Its bottom, and the top of the toilet's frame. */
  B: number
  F: number
  /** From the left wall to the niche. */
  side: number
  /** The right wall as it is drawn: never left of the niche's end. */
  roomR: number
  /** The right wall as it was measured. */
  realR: number | null
  /** The niche is wider than the place. */
  shortW: boolean
  /** The ceiling as it is drawn: never lower than the niche needs. */
  ceil: number
  realCeil: number | null
  /** The niche is higher than the place. */
  shortH: boolean
  /** The middle of the toilet. */
  axis: number
}

export function installView(
  space: Pick<CabinetSpace, 'bottomMm' | 'widthMm' | 'heightMm'> | null,
  outside: readonly Pick<OutsideItem, 'key' | 'roomName'>[] | null,
): InstallView {
  const bottomMm = space?.bottomMm ?? INSTALLATION_FRAME_HEIGHT + INSTALLATION_SHELF_MM
  const heightMm = space?.heightMm ?? null
  return {
    bottomMm,
    frameMm: bottomMm - INSTALLATION_SHELF_MM,
    availWidthMm: space?.widthMm ?? null,
    ceilingMm: heightMm === null ? null : bottomMm + heightMm + CABINET_CEILING_GAP_MM,
    outside: (outside ?? []).map(({ key, roomName }) => ({ key, tag: 'ЭВН', where: roomName })),
  }
}

/** Less than this is no shortage. */
const TOLERANCE = 0.5

export function installGeometry(
  { niche }: Pick<CabinetLayout, 'niche'>,
  { bottomMm, frameMm, availWidthMm, ceilingMm }: InstallView,
): InstallGeometry {
  const { widthMm: W, heightMm: H } = niche
  const side = CABINET_SIDE_GAP_MM
  const neededCeiling = bottomMm + H + CABINET_CEILING_GAP_MM
  return {
    W,
    H,
    B: bottomMm,
    F: frameMm,
    side,
    roomR: Math.max(W, availWidthMm ?? W) + side,
    realR: availWidthMm === null ? null : availWidthMm + side,
    shortW: availWidthMm !== null && W > availWidthMm,
    ceil: Math.max(ceilingMm ?? neededCeiling, neededCeiling),
    realCeil: ceilingMm,
    shortH: ceilingMm !== null && neededCeiling > ceilingMm + TOLERANCE,
    axis: (availWidthMm ?? W) / 2,
  }
}

/** The room that labels of pipes through the left wall take on the sheet. */
export function installLeftLabels({ ports }: Pick<CabinetLayout, 'ports'>, h = TEXT_H): number {
  const left = ports.filter(({ dir }) => dir === 'left')
  return Math.max(0, ...left.map(({ label }) => textWidth(`В1 ${label}`, h) + 2))
}
