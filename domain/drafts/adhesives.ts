// Which tile adhesive of the catalog is strong enough. Its class stands in the name of the product,
// in Latin or Cyrillic letters: "C2TE S1", «С1Т».

import { DEFAULT_MATERIALS } from '../estimate/default-materials.ts'
import {
  byNameLength,
  type FoldedMaterial,
  fittingMaterials,
  type MaterialFit,
  type PackedItem,
} from '../estimate/packs.ts'
import { ADHESIVE_CLASS_LABELS } from '../estimate/tiles.ts'
import { spellOut } from '../language/short-words.ts'
import { hasStem, normText } from '../language/stems.ts'
import type { CatalogItem } from '../records/catalog.ts'
import { AdhesiveClass } from '../records/segments.ts'

const CLASS_MARK =
  /(?:^|[^a-zа-я0-9])[cс]\s?([012])(?:\s?([tт]))?(?:\s?([eе]))?(?:\s?([sс]\s?[12]))?(?![a-zа-я0-9])/

export interface AdhesiveChoice<Item extends PackedItem = CatalogItem> {
  fit: MaterialFit<Item>
  /** Asks to check the class, where the catalog has none that is surely strong enough. */
  hint: string | null
}

export function adhesiveClassOf(name: string): AdhesiveClass | null {
  const mark = CLASS_MARK.exec(normText(name))
  if (!mark) return null

  const [, digit, thixotropic, extended, flexible] = mark
  if (digit === '0') return 'C0'
  if (digit === '1') return thixotropic ? 'C1T' : 'C1'
  if (flexible) return 'C2TE_S1'
  return extended ? 'C2TE' : 'C2'
}

/** The weakest adhesive that is strong enough; else the likeliest one, with a hint. */
export function findAdhesive<Item extends PackedItem>(
  required: AdhesiveClass,
  catalog: readonly FoldedMaterial<Item>[],
): AdhesiveChoice<Item> | null {
  const fits = fittingMaterials(DEFAULT_MATERIALS.tileAdhesive, catalog)
  // Beside one for porcelain a plain adhesive is for ordinary tiles.
  const plainRank = fits.some(({ item }) => isForPorcelain(item.name)) ? strength('C1T') : UNKNOWN
  const candidates = fits
    .map((fit) => ({ fit, rank: rankOf(fit.item.name) ?? plainRank }))
    .sort((a, b) => a.rank - b.rank || byNameLength(a.fit.item, b.fit.item))
  const sufficient = candidates.find(({ rank }) => rank >= strength(required))
  if (sufficient) return { fit: sufficient.fit, hint: null }

  // One without a class may well be strong enough, above all one for porcelain; of others the strongest.
  const unmarked = candidates.filter(({ fit }) => !adhesiveClassOf(fit.item.name))
  const likeliest = unmarked.find(({ rank }) => rank === unmarked.at(-1)?.rank) ?? candidates.at(-1)
  if (!likeliest) return null
  const { name } = likeliest.fit.item
  return {
    fit: likeliest.fit,
    hint: `Проверьте класс клея «${name}»: нужен ${ADHESIVE_CLASS_LABELS[required]}`,
  }
}

const UNKNOWN = -1

function strength(adhesive: AdhesiveClass): number {
  return AdhesiveClass.options.indexOf(adhesive)
}

function rankOf(name: string): number | null {
  const adhesive = adhesiveClassOf(name) ?? (isForPorcelain(name) ? 'C2' : null)
  return adhesive && strength(adhesive)
}

function isForPorcelain(name: string): boolean {
  return hasStem(spellOut(normText(name)), ['керамогранит'])
}
