// Works to create in the catalog, where none stands for an operation, with norms of their materials.

import { setWith } from '../../estimate/material-sets.ts'
import { roundTo } from '../../estimate/money.ts'
import { type SuggestedNorm, suggestedNorm } from '../../estimate/norm-suggestions.ts'
import type { MaterialUse, TechOperation } from '../../estimate/tech-lines.ts'
import type { QuantityFormula } from '../../records/estimates.ts'
import { groupBy } from '../../room/lists.ts'
import type { SpecDraftOp } from './draft-op.ts'
import type { ChooseMaterial } from './material-choice.ts'

export interface NewWork
  extends Pick<
    TechOperation,
    'name' | 'unit' | 'category' | 'trade' | 'stage' | 'outputPerDay' | 'pauseDays'
  > {
  key: string
  /** Key of its first operation. */
  opKey: string
  price: number
  defaultFormula: QuantityFormula | null
  norms: SuggestedNorm[]
  /** Keys of the draft operations that it stands for. */
  opKeys: string[]
}

/** Operations of one name and unit share a new work; the first one describes it. */
export function newWorks(ops: readonly SpecDraftOp[], choose: ChooseMaterial): NewWork[] {
  const unmatched = ops.filter(({ newWorkKey }) => newWorkKey !== null)
  return [...groupBy(unmatched, ({ newWorkKey }) => newWorkKey!)].map(([key, group]) => {
    const { name, unit, category, trade, stage, outputPerDay, pauseDays, ...op } = group[0].op
    return {
      key,
      opKey: op.key,
      name,
      unit,
      category,
      trade,
      stage,
      outputPerDay,
      pauseDays,
      price: 0,
      defaultFormula: group.find(({ formula }) => formula !== null)?.formula ?? null,
      norms: workNorms(op.materials, choose),
      opKeys: group.map((draftOp) => draftOp.key),
    }
  })
}

function workNorms(uses: readonly MaterialUse[], choose: ChooseMaterial): SuggestedNorm[] {
  const norms: SuggestedNorm[] = []
  for (const use of uses) {
    if (setWith(use, uses, (other) => choose(other)?.fit.item)) continue
    const norm = suggestedNorm(use, choose(use)?.fit ?? null)
    const same = norms.findIndex(({ materialItemId, materialName }) =>
      materialItemId === null
        ? norm.materialItemId === null && materialName === norm.materialName
        : materialItemId === norm.materialItemId,
    )
    if (same < 0) norms.push(norm)
    else norms[same] = { ...norms[same]!, perUnit: roundTo(norms[same]!.perUnit + norm.perUnit, 4) }
  }
  return norms
}
