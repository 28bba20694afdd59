/*
 * Checks which sides `cabinetFit` reports as short and the Russian text for each mount, using one
 * niche against three spaces.
 */
import { describe, expect, it } from 'vitest'
import { cabinetFit, nicheSizeText } from './fit.ts'
import type { CabinetSpace } from './space.ts'

describe('cabinetFit', () => {
  const niche = { widthMm: 1200, heightMm: 900, depthMm: 200, approx: true } as const
  const floor: CabinetSpace = {
    mount: 'floor',
    bottomMm: 0,
    widthMm: null,
    heightMm: 850,
    depthMm: null,
  }
  const over: CabinetSpace = { ...floor, mount: 'over_installation', heightMm: 1280, depthMm: 150 }
  // Over an installation the unknown width prints as "?" and is not short, 1280 covers the 900
  // needed, and 150 is less than 200, so only the depth remains.
  it.each([
    [floor, ['height'], 'От пола нужна ниша ~1 200 × 900 × 200 мм, по высоте есть ~850 мм'],
    [{ ...floor, heightMm: null }, [], 'От пола нужна ниша ~1 200 × 900 × 200 мм'],
    [
      over,
      ['depth'],
      'Над инсталляцией нужна ниша ~1 200 × 900 × 200 мм, есть ~? × 1 280 × 150 мм',
    ],
  ])('tells what is short and what there is: %o', (have, short, text) => {
    const fit = cabinetFit(niche, have)
    expect(fit).toMatchObject({ ok: short.length === 0, short, text, have })
    expect(nicheSizeText(niche)).toBe('1 200 × 900 × 200 мм (Ш × В × Г), ориентировочно')
  })
})
