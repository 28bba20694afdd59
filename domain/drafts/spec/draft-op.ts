// One technology operation of a flat in the brigade's own terms: the catalog work that stands for it,
// the line that it would add to the estimate, and what the catalog lacks for it.
// An operation is in one of four states: proposed (it has a line), in the estimate already, carried
// by another operation's line, or a new work (no catalog work fits).

import type { NewMaterial } from '../../estimate/default-materials.ts'
import type { TechOperation } from '../../estimate/tech-lines.ts'
import type { CatalogItem } from '../../records/catalog.ts'
import type { QuantityFormula } from '../../records/estimates.ts'
import type { MaterialNorm } from '../../records/norms.ts'
import type { Trade } from '../../records/trades.ts'
import type { NewLine } from '../new-lines.ts'

/** A line to add, and who does the work. */
export type DraftLine = NewLine & { lineNorms: MaterialNorm[] | null; tradeHint: Trade }

/** A material that the catalog lacks. */
export interface MissingMaterial extends NewMaterial {
  /** Key of the material's definition. */
  key: string
  price: number
}

export interface SpecDraftOp {
  key: string
  op: TechOperation
  /** Null for the whole project. */
  roomId: string | null
  wallId: string | null
  item: CatalogItem | null
  line: DraftLine | null
  formula: QuantityFormula | null
  quantity: number | null
  approximate: boolean
  /** Why the quantity is unknown. */
  missing: string[]
  sum: number
  checked: boolean
  materialsMissing: MissingMaterial[]
  alreadyInEstimate: boolean
  /** Key of the operation whose line carries this one. */
  sameLineAs: string | null
  /** Key of the work to create, where no catalog work fits. */
  newWorkKey: string | null
  note: string | null
  basis: string
  /** What to check before buying. */
  hints: string[]
}

/** The operation at its place: the room and the wall stay empty where there is none. */
export function specOpKey(opKey: string, roomId: string | null, wallId: string | null): string {
  return `${opKey}|${roomId ?? ''}|${wallId ?? ''}`
}
