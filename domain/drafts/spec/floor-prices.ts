// «Штукатурка стен (за м² пола)» has a price for each square metre of floor, whatever it covers. Such a line
// is measured by the floor, once for all walls of a room, and takes the materials of what it covers. So is a
// plinth in the price of «Ламинат с плинтусом».

import type { LineQuantity } from '../../estimate/estimate.ts'
import { roundTo } from '../../estimate/money.ts'
import type { TechLine } from '../../estimate/tech-lines.ts'
import { normalizeUnit } from '../../estimate/units.ts'
import { isByFloor } from '../../language/price-words.ts'
import { normText } from '../../language/stems.ts'
import type { CatalogItem } from '../../records/catalog.ts'
import type { MeasuredTarget } from '../line-quantities.ts'

/** The line measured by the floor, where the catalog work for it is priced so. */
export function measuredByFloor(
  line: TechLine,
  item: Pick<CatalogItem, 'name' | 'unit'> | null,
  measure: (target: MeasuredTarget) => LineQuantity,
): TechLine {
  const { op, roomId, wallId, formula } = line
  if (!item || formula === 'floor_area' || roomId === null) return line
  const isEdge = op.unit === 'м' && normalizeUnit(item.unit) === 'м²'
  if (!isEdge && !isByFloor(normText(`${item.name} ${item.unit}`))) return line

  const place = { roomId, elementId: null, elementType: null }
  const covered = formula ? measure({ ...place, wallId, formula }).quantity : line.quantity
  const floor = measure({ ...place, wallId: null, formula: 'floor_area' }).quantity
  const share = covered && floor ? covered / floor : 1
  const materials = op.materials.map((use) => ({
    ...use,
    perUnit: roundTo(use.perUnit * share, 4),
  }))
  return {
    ...line,
    op: { ...op, materials },
    wallId: null,
    formula: 'floor_area',
    quantity: null,
    basis: 'Цена за м² пола, его площадь — по плану',
  }
}
