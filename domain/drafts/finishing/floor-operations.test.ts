import { describe, expect, it } from 'vitest'
import { SEGMENT_PRESETS } from '../../estimate/segment-presets.ts'
import type { TileSpec } from '../../records/segments.ts'
import { coveringOp, selfLevelOp, warmFloorOp } from './floor-operations.ts'
import { groutOp, type TileFlags, tileOp, waterproofOp } from './tile-operations.ts'

const DRY: TileFlags = { wet: false, warm: false, small: false, apron: false }

function porcelain(widthMm: number, heightMm: number): TileSpec {
  return { material: 'porcelain', widthMm, heightMm, layout: 'straight' }
}

function uses({ op }: ReturnType<typeof tileOp>): (string | number | undefined)[][] {
  return op.materials.map(({ material, perUnit, reservePct, adhesiveClass }) =>
    [material.key, perUnit, reservePct, adhesiveClass].filter((part) => part !== undefined),
  )
}

describe('tiles', () => {
  it('lays wall tiles of a bathroom with more reserve', () => {
    const tile = { material: 'ceramic', widthMm: 300, heightMm: 600, layout: 'straight' } as const
    const laid = tileOp('wall', tile, SEGMENT_PRESETS.standard, { ...DRY, wet: true })
    expect(laid.op).toMatchObject({ name: 'Укладка плитки на стены', outputPerDay: 7 })
    expect(uses(laid)).toEqual([
      ['tile', 1, 10],
      ['tile_adhesive', 6.5, 5, 'C1T'],
    ])
    expect(laid.note).toBe(
      'плитка 30×60, прямая, клей C1T 6,5 кг/м², двойное нанесение, шов 2 мм, запас плитки 10%',
    )
  })

  it('takes more and better adhesive over a warm floor', () => {
    const flags = { ...DRY, warm: true }
    const laid = tileOp('floor', porcelain(600, 600), SEGMENT_PRESETS.standard, flags)
    expect(uses(laid)).toEqual([
      ['porcelain_tile', 1, 7],
      ['tile_adhesive', 13, 5, 'C2TE'],
      ['tile_clips', 11, 15],
    ])
    expect(laid.note).toBe(
      'керамогранит 60×60, прямая, клей C2TE 13 кг/м², двойное нанесение, по тёплому полу, ' +
        'СВП 11 шт/м², шов 2 мм, запас плитки 7%',
    )
    expect(uses(tileOp('wall', porcelain(600, 600), SEGMENT_PRESETS.standard, flags))[1]).toEqual([
      'tile_adhesive',
      7,
      5,
      'C2TE',
    ])
  })

  it('names the strongest adhesive as it stands on the bag', () => {
    const laid = tileOp('floor', porcelain(1200, 1200), SEGMENT_PRESETS.elite, DRY)
    expect(laid.op.name).toBe('Укладка керамогранита на пол')
    expect(uses(laid)).toContainEqual(['tile_clips', 3.5, 15])
    expect(laid.note).toContain('клей C2TE S1 8 кг/м²')
  })

  it('keeps three decimals of grout and shows two', () => {
    const filled = groutOp('floor', porcelain(600, 1200))
    expect(uses(filled)).toEqual([['grout', 0.072, 10]])
    expect(filled.note).toBe('Шов 2 мм, глубина 9 мм: 0,07 кг/м²')
  })

  it('tapes the edges of floors only', () => {
    const keys = (result: ReturnType<typeof waterproofOp>) => uses(result).map(([key]) => key)
    expect(keys(waterproofOp('floor', 2.2))).toContain('waterproof_tape')
    expect(keys(waterproofOp('floor', 0))).toEqual(['waterproofing', 'primer'])
    expect(keys(waterproofOp('wall', 2.2))).toEqual(['waterproofing', 'primer'])
  })
})

describe('floors', () => {
  it('spreads the one thermostat of a room over its area', () => {
    expect(uses(warmFloorOp(4.5, true))).toEqual([
      ['warm_floor_mat', 1, 0],
      ['thermostat', 0.2222, 0],
    ])
    expect(uses(warmFloorOp(null, true))).toEqual([['warm_floor_mat', 1, 0]])
  })

  it('tells the layer over a screed from the base', () => {
    expect(selfLevelOp(10, false)).toMatchObject({
      op: { key: 'self_level', materials: [{ perUnit: 16 }, {}] },
      note: 'Слой 10 мм, 1,6 кг/м² на мм',
    })
    expect(selfLevelOp(3, true)).toMatchObject({
      op: { key: 'self_level_finish', materials: [{ perUnit: 4.8 }, {}] },
    })
  })

  it('covers floors with everything but tiles and nothing', () => {
    expect(coveringOp('engineered')?.op.name).toBe('Укладка инженерной доски')
    expect(coveringOp('tile')).toBeUndefined()
    expect(coveringOp('none')).toBeUndefined()
  })
})
