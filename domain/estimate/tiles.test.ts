import { describe, expect, it } from 'vitest'
import type { TileMaterial, TileSpec } from '../records/segments.ts'
import { SEGMENT_PRESETS } from './segment-presets.ts'
import { adhesiveFor, levelingSystemFor, tileFormat, tileSummary } from './tiles.ts'

function tile(material: TileMaterial, widthMm: number, heightMm: number): TileSpec {
  return { material, widthMm, heightMm, layout: 'straight' }
}

describe('adhesiveFor', () => {
  it.each([
    ['economy', 'wall', tile('ceramic', 200, 300), 'C0'],
    ['economy', 'wall', tile('mosaic', 300, 300), 'C0'],
    ['economy', 'wall', tile('porcelain', 300, 300), 'C1T'],
    ['economy', 'wall', tile('stone', 300, 300), 'C2TE'],
    ['standard', 'wall', tile('ceramic', 100, 1200), 'C2TE'],
    ['standard', 'floor', tile('ceramic', 100, 1200), 'C2TE'],
    ['standard', 'floor', tile('porcelain', 600, 600), 'C2TE'],
    ['comfort', 'floor', tile('porcelain', 600, 1200), 'C2TE_S1'],
  ] as const)('in %s on the %s', (segment, surface, spec, adhesive) => {
    expect(adhesiveFor(spec, surface, SEGMENT_PRESETS[segment])).toBe(adhesive)
  })

  it('minds a warm floor under the floor tile only', () => {
    const small = tile('porcelain', 300, 300)
    const warm = { warmFloor: true }
    expect(adhesiveFor(small, 'floor', SEGMENT_PRESETS.economy, warm)).toBe('C2TE')
    expect(adhesiveFor(small, 'wall', SEGMENT_PRESETS.economy, warm)).toBe('C1T')
  })
})

describe('tiles', () => {
  it('are levelled when large, or always in the elite class', () => {
    expect(levelingSystemFor(tile('ceramic', 600, 600), SEGMENT_PRESETS.economy)).toBe(true)
    expect(levelingSystemFor(tile('ceramic', 300, 600), SEGMENT_PRESETS.comfort)).toBe(false)
    expect(levelingSystemFor(tile('ceramic', 300, 600), SEGMENT_PRESETS.elite)).toBe(true)
  })

  it('are named by material, size in centimetres and layout', () => {
    expect(tileFormat(tile('ceramic', 95, 95))).toBe('9,5×9,5')
    expect(tileSummary(tile('ceramic', 200, 300))).toBe('плитка 20×30')
    expect(tileSummary({ ...tile('porcelain', 600, 1200), layout: 'herringbone' })).toBe(
      'керамогранит 60×120, ёлочка',
    )
  })
})
