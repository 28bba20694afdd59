// Several operations can fall on one line of the estimate, where a catalog work stands for all of
// them. Countable ones (two washbasins, two runs of chases) add up; of others the first sets the
// quantity, and the line takes the materials of all: two layers on one wall are still one wall.

import { lineSum, roundQuantity } from '../../estimate/money.ts'
import { clip } from '../../language/words.ts'
import { ITEM_NOTE_MAX } from '../../records/item-fields.ts'
import type { MaterialNorm } from '../../records/norms.ts'
import { estimateLineKey } from '../new-lines.ts'
import { isPricedIn } from '../work-units.ts'
import type { DraftLine, SpecDraftOp } from './draft-op.ts'

type OpWithLine = SpecDraftOp & { line: DraftLine }

/** The operations in their order; those that share a line point to the first, which carries it. */
export function mergeSameLines(ops: readonly SpecDraftOp[]): SpecDraftOp[] {
  const merged = [...ops]
  const owners = ownersOf(ops)
  ops.forEach((op, i) => {
    const place = hasLine(op) ? owners.get(estimateLineKey(op.line)!) : undefined
    if (!hasLine(op) || place === undefined || place === i) return
    const owner = merged[place] as OpWithLine
    merged[place] = addUp(owner, op) ?? fold(owner, op)
    merged[i] = { ...op, line: null, sameLineAs: owner.key, checked: false, sum: 0 }
  })
  return withLastCarriers(merged)
}

/** An operation that carried another's line may itself be carried now. */
function withLastCarriers(ops: readonly SpecDraftOp[]): SpecDraftOp[] {
  const carriers = new Map(ops.map(({ key, sameLineAs }) => [key, sameLineAs]))
  return ops.map((op) => {
    const last = op.sameLineAs && carriers.get(op.sameLineAs)
    return last ? { ...op, sameLineAs: last } : op
  })
}

/**
 * The place of the operation that carries each line: of the first in the unit of its work. The chases
 * that a work by the point includes are measured in metres.
 */
function ownersOf(ops: readonly SpecDraftOp[]): ReadonlyMap<string, number> {
  const owners = new Map<string, number>()
  ops.forEach((op, i) => {
    if (!hasLine(op) || !isPricedIn(op.op.unit, op.line.unit)) return
    const key = estimateLineKey(op.line)!
    if (!owners.has(key)) owners.set(key, i)
  })
  return owners
}

function hasLine(op: SpecDraftOp): op is OpWithLine {
  return op.line !== null
}

/** Both quantities on the owner's line, or null where they don't add up. */
function addUp(owner: OpWithLine, other: OpWithLine): OpWithLine | null {
  if (!owner.op.additive || !other.op.additive || owner.formula || other.formula) return null
  if (owner.quantity === null || other.quantity === null) return null

  const quantity = roundQuantity(owner.quantity + other.quantity)
  const shareOf = ({ quantity: own }: SpecDraftOp) => (quantity === 0 ? 0 : (own ?? 0) / quantity)
  const lineNorms = addNorms(
    addNorms([], owner.line.lineNorms, shareOf(owner)),
    other.line.lineNorms,
    shareOf(other),
  )
  const basis = clip(`${owner.basis}; ${other.basis}`, ITEM_NOTE_MAX)
  const [own, others] = [owner.line.layers, other.line.layers]
  const surfaces = own && others ? [...own.surfaces, ...others.surfaces] : null
  const layers = surfaces && { counted: quantity, surfaces }
  return {
    ...owner,
    quantity,
    basis,
    line: { ...owner.line, quantity, layers, basis, lineNorms: orNull(lineNorms) },
    sum: lineSum(quantity, owner.line.price),
    checked: owner.checked || other.checked,
  }
}

/** The other's materials, measured in the owner's units, and its name among the notes. */
function fold(owner: OpWithLine, other: OpWithLine): OpWithLine {
  const scale =
    other.formula || !other.quantity || !owner.quantity ? 1 : other.quantity / owner.quantity
  const lineNorms = addNorms(owner.line.lineNorms ?? [], other.line.lineNorms, scale)
  const addition = other.note ? `${other.op.name}: ${other.note}` : other.op.name
  const note = owner.line.note ? `${owner.line.note}; ${addition}` : addition
  return {
    ...owner,
    line: { ...owner.line, note: clip(note, ITEM_NOTE_MAX), lineNorms: orNull(lineNorms) },
  }
}

/** Norms by material; those of a material that stands there already are added to it. */
export function addNorms(
  norms: readonly MaterialNorm[],
  added: readonly MaterialNorm[] | null,
  scale = 1,
): MaterialNorm[] {
  const byMaterial = new Map(norms.map((norm) => [norm.materialItemId, norm]))
  for (const norm of scale > 0 ? (added ?? []) : []) {
    const known = byMaterial.get(norm.materialItemId)
    const perUnit = (known?.perUnit ?? 0) + norm.perUnit * scale
    byMaterial.set(norm.materialItemId, { ...(known ?? norm), perUnit })
  }
  return [...byMaterial.values()]
}

function orNull(norms: MaterialNorm[]): MaterialNorm[] | null {
  return norms.length > 0 ? norms : null
}
