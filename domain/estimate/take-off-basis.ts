// The arithmetic behind one material line, as the crew would write it down:
// "Штукатурка стен: 40 м² × 8,5 кг = 340 кг; запас 5% → 357 кг ÷ 30 кг = 12 мешков"

import { clip } from '../language/words.ts'
import { ITEM_NOTE_MAX } from '../records/item-fields.ts'
import type { MaterialSource } from '../records/take-off.ts'
import { formatQuantity, roundQuantity } from './money.ts'
import { formatCount } from './unit-words.ts'

export interface BoughtMaterial {
  /** With reserve, in the base unit. */
  need: number
  quantity: number
  unit: string
  /** The unit of the norms. */
  baseUnit: string
  /** How much of the base unit a pack holds. */
  packSize: number | null
}

export function basisText(sources: readonly MaterialSource[], bought: BoughtMaterial): string {
  const { need, baseUnit } = bought
  const sameReserve = sources.every(({ reservePct }) => reservePct === sources[0]?.reservePct)
  const parts = sources.map((source) => sourceText(source, baseUnit, !sameReserve))

  const total = sources.reduce((sum, { quantity, perUnit }) => sum + quantity * perUnit, 0)
  const summary = sameReserve
    ? totalWithReserve(sources, total, need, baseUnit)
    : `всего с запасом ${formatQuantity(need)} ${baseUnit}`

  const steps = summary === '' ? parts : [...parts, summary]
  return clip(steps.join('; ') + roundingText(bought), ITEM_NOTE_MAX)
}

function sourceText(source: MaterialSource, baseUnit: string, withReserve: boolean): string {
  const { name, lineNorms, quantity, unit, perUnit, reservePct } = source
  const origin = lineNorms ? ' (по технологии отделки)' : ''
  const product =
    `${formatQuantity(quantity)} ${unit} × ${formatQuantity(perUnit)} ${baseUnit}` +
    ` = ${formatQuantity(quantity * perUnit)} ${baseUnit}`
  const reserve = withReserve && reservePct > 0 ? ` + запас ${formatQuantity(reservePct)}%` : ''
  return `${name}${origin}: ${product}${reserve}`
}

/** Empty for one source without a reserve: its own text says it all. */
function totalWithReserve(
  sources: readonly MaterialSource[],
  total: number,
  need: number,
  baseUnit: string,
): string {
  const reservePct = sources[0]?.reservePct ?? 0
  const parts = []
  if (sources.length > 1) parts.push(`всего ${formatQuantity(total)} ${baseUnit}`)
  if (reservePct > 0) {
    parts.push(`запас ${formatQuantity(reservePct)}% → ${formatQuantity(need)} ${baseUnit}`)
  }
  return parts.join(', ')
}

/** From the need to whole packs or pieces. */
function roundingText(bought: BoughtMaterial): string {
  const { need, quantity, unit, baseUnit, packSize } = bought
  const count = formatCount(quantity, unit)
  if (packSize !== null) return ` ÷ ${formatQuantity(packSize)} ${baseUnit} = ${count}`
  return roundQuantity(need) === quantity ? '' : ` ≈ ${count}`
}
