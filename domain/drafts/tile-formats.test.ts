import { describe, expect, it } from 'vitest'
import { foldMaterials, type PackedItem } from '../estimate/packs.ts'
import { TECH_MATERIALS } from './finishing/materials.ts'
import { findTile } from './tile-formats.ts'

function tile(name: string): PackedItem {
  return {
    kind: 'material',
    name: `Керамогранит ${name}`,
    unit: 'м²',
    packSize: null,
    packUnit: null,
  }
}

describe('findTile', () => {
  it.each([
    ['centimetres', '60х120'],
    ['millimetres', '1200x600 мм'],
    ['the size of a calibrated tile', '59,5*119,5 см'],
    ['units in between', '60 см х 120 см'],
  ])('finds the format in %s', (_, name) => {
    const catalog = foldMaterials(['60х60', 'матовый', '160х60', '6х12', name].map(tile))
    const size = { widthMm: 600, heightMm: 1200 }
    const choice = findTile(TECH_MATERIALS.porcelainTile, size, catalog)
    expect(choice).toMatchObject({ fit: { item: tile(name) }, hint: null })
  })

  it('asks to check a tile of another format, where no other is there', () => {
    const size = { widthMm: 600, heightMm: 600 }
    const find = (...names: string[]) =>
      findTile(TECH_MATERIALS.porcelainTile, size, foldMaterials(names.map(tile)))
    expect(find('60х120', 'матовый')).toMatchObject({ fit: { item: tile('матовый') }, hint: null })
    expect(find('60х120')?.hint).toBe('Проверьте формат плитки «Керамогранит 60х120»: нужен 60×60')
    expect(find()).toBeNull()
  })
})
