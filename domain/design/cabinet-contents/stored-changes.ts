// Which of the crew's changes to a water cabinet are worth storing: those that differ from what the
// quality class gives. Without them the cabinet follows the class when that changes.

import {
  type CabinetItemOverride,
  WATERS,
  type WaterCabinetDoc,
} from '../../records/water-cabinet.ts'
import type { WaterCabinet } from './cabinet.ts'
import type { CabinetEntry } from './entries.ts'

/** `cabinet` is the one made with the same changes. Undefined when nothing is left to store. */
export function normalizeCabinetDoc(
  doc: WaterCabinetDoc | undefined,
  cabinet: WaterCabinet,
): WaterCabinetDoc | undefined {
  if (!doc) return undefined

  const items = cabinet.entries.flatMap((entry) => {
    const override = doc.items?.[entry.key]
    const kept = override && keptOverride(entry, override)
    return kept ? [[entry.key, kept]] : []
  })
  return filled<WaterCabinetDoc>({
    hotSource: doc.hotSource,
    gas: doc.gas,
    pipe: doc.pipe === cabinet.pipeByClass ? undefined : doc.pipe,
    mount: doc.mount,
    space: doc.space && filled(doc.space),
    items: items.length > 0 ? Object.fromEntries(items) : undefined,
  })
}

function keptOverride(
  { perWater, byClass, countDefault }: CabinetEntry,
  { on, variant, count, ...override }: CabinetItemOverride,
): CabinetItemOverride | undefined {
  const [cold, hot] = WATERS.map((water) =>
    perWater && override[water] !== byClass.waters.includes(water) ? override[water] : undefined,
  )
  return filled<CabinetItemOverride>({
    cold,
    hot,
    on: perWater || on === byClass.on ? undefined : on,
    variant: variant === byClass.variant ? undefined : variant,
    count: count === countDefault ? undefined : count,
  })
}

/** The record without its undefined fields; undefined when nothing stays. */
function filled<Fields extends object>(record: Fields): Fields | undefined {
  const kept = { ...record }
  for (const field in kept) if (kept[field] === undefined) delete kept[field]
  return Object.keys(kept).length > 0 ? kept : undefined
}
