// Which tile of the catalog has the format that a room's finish asks for. Formats stand in names in
// centimetres or millimetres, either way round: "60х120", «1200×600 мм», «30*60».

import type { MaterialDef } from '../estimate/default-materials.ts'
import {
  bestMaterial,
  type FoldedMaterial,
  fittingMaterials,
  foldMaterials,
  type PackedItem,
} from '../estimate/packs.ts'
import { type TileSize, tileFormat } from '../estimate/tiles.ts'
import { type Stem, stemPattern } from '../language/stems.ts'
import type { CatalogItem } from '../records/catalog.ts'
import type { MaterialChoice } from './adhesives.ts'

const BY = '\\s*(?:см|мм)?\\s*[xх×*]\\s*'
const ANY_FORMAT: Stem = `\\d+(?:[.,]\\d+)?${BY}\\d`

/** Finds names of tiles in this format. */
export function tileFormatStem({ widthMm, heightMm }: TileSize): Stem {
  const [width, height] = [sideStem(widthMm), sideStem(heightMm)]
  return `(?:${width}${BY}${height}|${height}${BY}${width})(?![\\d.,]*\\d)`
}

/** Calibrated tiles are some millimetres smaller than their format: 59,5×119,5 for 60×120. */
function sideStem(mm: number): string {
  const inCm = String(mm / 10).replace('.', '[.,]')
  if (mm % 10 !== 0) return `(?:${inCm}|${mm})`
  return `(?:${inCm}|${mm / 10 - 1}[.,]\\d+|${mm}|${mm / 10 - 1}\\d)`
}

/** One of this format; else one whose name tells none; else another one, with a hint. */
export function findTile<Item extends PackedItem = CatalogItem>(
  material: MaterialDef,
  size: TileSize,
  catalog: readonly FoldedMaterial<Item>[],
): MaterialChoice<Item> | null {
  const tiles = foldMaterials(fittingMaterials(material, catalog).map(({ item }) => item))
  const [wanted, any] = [stemPattern([tileFormatStem(size)]), stemPattern([ANY_FORMAT])]
  const fit =
    bestMaterial(
      material,
      tiles.filter(({ name }) => wanted.test(name)),
    ) ??
    bestMaterial(
      material,
      tiles.filter(({ name }) => !any.test(name)),
    )
  if (fit) return { fit, hint: null }

  const other = bestMaterial(material, tiles)
  if (!other) return null
  const hint = `Проверьте формат плитки «${other.item.name}»: нужен ${tileFormat(size)}`
  return { fit: other, hint }
}
