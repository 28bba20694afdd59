import { describe, expect, it } from 'vitest'
import type { TileLayout, TileMaterial, TileSpec } from '../../records/segments.ts'
import {
  doubleApplication,
  groutKgM2,
  levelingClipsPerM2,
  tileAdhesiveKgM2,
  tileJointMm,
  tileOutputPerDay,
  tileReservePct,
  tileThicknessMm,
} from './tile-rules.ts'

function tile(
  material: TileMaterial,
  widthMm: number,
  heightMm: number,
  layout: TileLayout = 'straight',
): TileSpec {
  return { material, widthMm, heightMm, layout }
}

describe('tile rules', () => {
  it.each([
    // tile, adhesive, thickness, clips for a square metre, double application
    [tile('ceramic', 200, 300), 3.8, 7, 66.7, false],
    [tile('ceramic', 300, 300), 4.5, 8, 45, false],
    [tile('ceramic', 300, 600), 6.5, 9, 18, true],
    [tile('porcelain', 600, 600), 7, 9, 11, true],
    [tile('porcelain', 400, 800), 8, 9, 12.5, true],
    [tile('porcelain', 1200, 600), 8, 9, 7, true],
    [tile('porcelain', 800, 1600), 9, 6, 3.9, true],
    [tile('porcelain', 1200, 2400), 9, 6, 4, true],
    [tile('mosaic', 300, 300), 2, 4, 45, false],
  ])('%j takes adhesive, is thick and needs clips by its size', (spec, kg, mm, clips, twice) => {
    expect(tileAdhesiveKgM2(spec)).toBe(kg)
    expect(tileThicknessMm(spec)).toBe(mm)
    expect(levelingClipsPerM2(spec)).toBe(clips)
    expect(doubleApplication(spec)).toBe(twice)
  })

  it.each([
    [tile('ceramic', 300, 600), 'wall', 2, 0.144],
    [tile('ceramic', 200, 300), 'wall', 2, 0.187],
    [tile('ceramic', 200, 300), 'floor', 3, 0.28],
    [tile('porcelain', 600, 1200), 'floor', 2, 0.072],
    [{ ...tile('ceramic', 200, 300), jointMm: 1.5 }, 'floor', 1.5, 0.14],
  ] as const)('%j on a %s has joints of %d mm', (spec, surface, joint, groutKg) => {
    expect(tileJointMm(spec, surface)).toBe(joint)
    expect(groutKgM2(spec, surface)).toBe(groutKg)
  })

  it.each([
    [tile('ceramic', 300, 600), 'wall', false, 7, 7],
    [tile('ceramic', 300, 600), 'wall', true, 10, 5.6],
    [tile('ceramic', 300, 300), 'floor', true, 7, 8],
    [tile('ceramic', 300, 600, 'diagonal'), 'wall', true, 15, 4.2],
    [tile('porcelain', 600, 1200), 'floor', false, 15, 7],
    [tile('porcelain', 600, 1200, 'herringbone'), 'floor', false, 20, 4.2],
    [tile('mosaic', 300, 300, 'herringbone'), 'wall', true, 20, 1.4],
  ] as const)('%j on a %s, in a small wet room: %s', (spec, surface, wet, reserve, output) => {
    expect(tileReservePct(spec, surface, wet)).toBe(reserve)
    expect(tileOutputPerDay(spec, surface, wet)).toBe(output)
  })
})
