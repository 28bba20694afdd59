/*
 * Checks how the drawn walls and ceiling follow from a niche and the measured place around it.
 * Measures go through `installView` and its result through `installGeometry`, always with the same
 * niche, and only the listed fields are compared.
 */
import { describe, expect, it } from 'vitest'
import { installGeometry, installView } from './install-view.ts'

const niche = { widthMm: 1000, heightMm: 800, depthMm: 250, approx: true } as const

function geometryOf(widthMm: number | null, heightMm: number | null) {
  return installGeometry({ niche }, installView({ bottomMm: 1200, widthMm, heightMm }, null))
}

describe('the box over a toilet’s installation', () => {
  it('fits the niche while nobody measured it', () => {
    const view = installView(null, null)
    expect(view).toMatchObject({ bottomMm: 1200, frameMm: 1120, ceilingMm: null })
    expect(installGeometry({ niche }, view)).toMatchObject({
      ...{ roomR: 1020, ceil: 2050, axis: 500, realR: null, realCeil: null },
      ...{ shortW: false, shortH: false },
    })
  })

  // At 900 the wall is drawn at 1000 + 20 = 1020 but measured at 920, and the axis is half of 900.
  it.each([
    ['wider than the niche', 1500, { roomR: 1520, axis: 750, shortW: false }],
    ['narrower', 900, { roomR: 1020, realR: 920, axis: 450, shortW: true }],
  ])('is as wide as the place and the niche need: %s', (_, widthMm, geometry) => {
    expect(geometryOf(widthMm, null)).toMatchObject(geometry)
  })

  // At 799.6 the ceiling is 0.4 below the needed 2050, within the tolerance of 0.5.
  it.each([
    ['higher than the niche', 1000, { ceil: 2250, shortH: false }],
    ['a hair lower', 799.6, { ceil: 2050, shortH: false }],
    ['lower', 780, { ceil: 2050, realCeil: 2030, shortH: true }],
  ])('is as high as the place and the niche need: %s', (_, heightMm, geometry) => {
    expect(geometryOf(null, heightMm)).toMatchObject(geometry)
  })
})
