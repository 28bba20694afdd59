import { describe, expect, it } from 'vitest'
import { DEFAULT_MATERIALS, type MaterialDef } from '../../estimate/default-materials.ts'
import { findMaterial, type PackedItem } from '../../estimate/packs.ts'
import { SEGMENT_PRESETS } from '../../estimate/segment-presets.ts'
import { matchesStems, normText } from '../../language/stems.ts'
import type { TileSpec } from '../../records/segments.ts'
import { plinthOp } from './floor-operations.ts'
import { TECH_MATERIALS } from './materials.ts'
import { tileOp } from './tile-operations.ts'

const M = { ...DEFAULT_MATERIALS, ...TECH_MATERIALS }
const FLOOR_PLINTH = plinthOp().op.materials[0]!.material

const TILE: TileSpec = { material: 'porcelain', widthMm: 600, heightMm: 600, layout: 'straight' }
const DRY = { wet: false, warm: false, small: false, apron: false }
const [, , CLIPS] = tileOp('floor', TILE, SEGMENT_PRESETS.standard, DRY).op.materials

describe('finishing materials', () => {
  it.each<[keyof typeof M, string, boolean]>([
    ['puttyStart', 'Шпаклёвка стартовая Knauf', true],
    ['puttyStart', 'Шпаклёвка финишная', false],
    ['puttyFinish', 'Шпаклёвка финишная', true],
    ['puttyFinish', 'Шпаклёвка стартовая', false],
    ['thermostat', 'Терморегулятор тёплого пола', true],
    ['thermostat', 'Термостат комнатный', true],
    ['thermostat', 'Клапан термостатический радиаторный', false],
    ['thermostat', 'Термостатическая головка', false],
    ['thermostat', 'Смеситель термостатический', false],
    ['laminate', 'Ламинат 33 класс', true],
    ['laminate', 'SPC-ламинат (кварцвинил)', false],
    ['spc', 'SPC-ламинат (кварцвинил)', true],
    ['stoneTile', 'Плитка из гранита', true],
    ['stoneTile', 'Керамогранит под камень', false],
  ])('%s is «%s»: %s', (key, name, fits) => {
    expect(matchesStems(normText(name), M[key])).toBe(fits)
  })

  it.each([
    ['clips, not the wedges', CLIPS!.material, ['СВП клинья', 'СВП основа, 100 шт']],
    ['plinth for floors', FLOOR_PLINTH, ['Плинтус потолочный', 'Плинтус напольный, 2,5 м']],
  ])('finds the %s', (_, material, [other, wanted]) => {
    const catalog = [other!, wanted!].map((name) => {
      return { kind: 'material', name, unit: material.baseUnit, packSize: null, packUnit: null }
    })
    expect(findMaterial(material, catalog as PackedItem[])?.item.name).toBe(wanted)
  })

  it('sells every material by its base unit, or in packs of it', () => {
    for (const { newMaterial, baseUnit } of Object.values<MaterialDef>(M)) {
      expect(newMaterial.packSize === null ? newMaterial.unit : newMaterial.packUnit).toBe(baseUnit)
    }
  })
})
