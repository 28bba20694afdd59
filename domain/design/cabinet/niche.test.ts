import { describe, expect, it } from 'vitest'
import { cabinetFit, nicheSizeText } from './fit.ts'
import { hatchSize } from './niche.ts'
import type { CabinetSpace } from './space.ts'

describe('hatchSize', () => {
  it.each([
    [[440, 640], [400, 600], 'opens almost all of the niche'],
    [[700, 700], [500, 700], 'is the largest that fits, upright in a square niche'],
    [[900, 650], [800, 600], 'is turned as the niche is'],
    [[399, 1000], [350, 1000], 'is made to measure where none fits'],
    [[20, 20], [50, 50], 'is never smaller than 50'],
  ])('of a niche of %s is %s: it %s', ([width, height], size) => {
    expect(hatchSize(width!, height!)).toEqual(size)
  })
})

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
