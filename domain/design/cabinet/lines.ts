// What the cabinet at a flat's water inlet costs, as lines that an estimate prices.

import type { TechLine } from '../../estimate/tech-lines.ts'
import { listedCabinet } from '../cabinet-contents/cabinet.ts'
import { PLUMBING_OPS } from '../plumbing/operations.ts'
import { cabinetLayout } from './cabinet-layout.ts'
import { accessLines } from './price/access-lines.ts'
import { GAS_SERVICE_NOTE, heaterLines } from './price/heater-lines.ts'
import { leakLines } from './price/leak-lines.ts'
import { cabinetHeaterRoom, type PricedPlan } from './price/line-context.ts'
import { nodeLines } from './price/node-lines.ts'
import { plainInletLines } from './price/plain-inlet-lines.ts'

/** From the pipework on to the hatch; none in a flat without plumbing. */
export function cabinetTechLines(plan: PricedPlan): TechLine[] {
  const scheme = plan.plumbing
  if (!scheme || scheme.inlet.roomId === null) return []

  const { roomId, mount, space, rowsVariant } = scheme.inlet
  const cabinet = listedCabinet(scheme.inlet)
  if (!cabinet) return plainInletLines(plan, scheme)

  const layout =
    mount === 'over_installation'
      ? cabinetLayout(cabinet, scheme, { mount, space, rowsVariant })
      : null
  const priced = { plan, scheme, cabinet, roomId, layout }
  return [
    ...nodeLines(priced),
    ...leakLines(priced),
    ...heaterLines(priced),
    ...accessLines(priced),
  ]
}

/** The lines of a flat's plumbing without the water heater that the cabinet's own lines price. */
export function cabinetPlumbingLines(
  lines: readonly TechLine[],
  { plumbing: scheme }: Pick<PricedPlan, 'plumbing'>,
): TechLine[] {
  if (!scheme) return [...lines]

  const isHeater = ({ op }: TechLine) => op.key === PLUMBING_OPS.boiler.key
  const roomId = cabinetHeaterRoom(scheme)
  const pricedTwice =
    roomId === null ? undefined : lines.find((line) => isHeater(line) && line.roomId === roomId)
  const byGas = scheme.inlet.cabinet?.hotSource === 'gas_heater'
  return lines.flatMap((line) => {
    if (!isHeater(line)) return line

    const quantity = line === pricedTwice ? (line.quantity ?? 0) - 1 : line.quantity
    if (line === pricedTwice && (quantity ?? 0) <= 0) return []
    return { ...line, quantity, ...(byGas && { note: gasHeaterNote(line.note) }) }
  })
}

function gasHeaterNote(note: string | null): string {
  const own = `Газовая колонка — подключение по воде. ${GAS_SERVICE_NOTE}`
  return note ? `${note}; ${own}` : own
}
