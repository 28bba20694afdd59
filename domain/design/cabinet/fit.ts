// Whether the niche that a layout needs fits the space at its place. Millimetres.

import type { CabinetSpace } from './space.ts'

/** What a layout needs of its place. */
interface Niche {
  widthMm: number
  heightMm: number
  depthMm: number
}

export interface CabinetFit {
  ok: boolean
  need: Niche
  have: CabinetSpace
  /** The sides on which the space is too small. */
  short: readonly ('width' | 'height' | 'depth')[]
  /** What is needed and what there is, in Russian. */
  text: string
}

const SIDES = [
  ['width', 'widthMm'],
  ['height', 'heightMm'],
  ['depth', 'depthMm'],
] as const

/** A size that the space does not tell is never short. */
export function cabinetFit(niche: Niche, have: CabinetSpace): CabinetFit {
  const { widthMm, heightMm, depthMm } = niche
  const need = { widthMm, heightMm, depthMm }
  const short = SIDES.filter(([, size]) => need[size] > (have[size] ?? Number.POSITIVE_INFINITY))
  return {
    ok: short.length === 0,
    need,
    have,
    short: short.map(([side]) => side),
    text: fitText(need, have),
  }
}

function fitText(need: Niche, have: CabinetSpace): string {
  if (have.mount === 'over_installation') {
    return `Над инсталляцией нужна ниша ~${sizesText(need)} мм, есть ~${sizesText(have)} мм`
  }
  const text = `От пола нужна ниша ~${sizesText(need)} мм`
  return have.heightMm === null ? text : `${text}, по высоте есть ~${sizeMm(have.heightMm)} мм`
}

/** For the cabinet's sheet. */
export function nicheSizeText(niche: Niche): string {
  return `${sizesText(niche)} мм (Ш × В × Г), ориентировочно`
}

function sizesText(sizes: Pick<CabinetSpace, 'widthMm' | 'heightMm' | 'depthMm'>): string {
  return SIDES.map(([, size]) => sizeMm(sizes[size])).join(' × ')
}

/** 1 050; "?" for a size that nobody knows. */
export function sizeMm(value: number | null): string {
  if (value === null) return '?'
  return String(Math.round(value)).replace(/\B(?=(\d{3})$)/, ' ')
}
