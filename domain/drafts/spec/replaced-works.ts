// A finish that was changed after the estimate was made: the works of the old one are still in it, and
// those of the new one would bill the same walls, floors and ceilings again.

import type { CatalogItem } from '../../records/catalog.ts'
import { operationItemIds } from '../operation-catalogue.ts'
import type { SpecDraftOp } from './draft-op.ts'
import { type EstimatedLine, surfaceOf } from './in-estimate.ts'

interface DraftedRoom {
  roomId: string | null
  title: string
  ops: readonly SpecDraftOp[]
}

/** Names each room's works that the draft no longer plans where it proposes others. */
export function replacedWorkWarnings(
  rooms: readonly DraftedRoom[],
  lines: readonly EstimatedLine[],
  catalog: readonly CatalogItem[],
): string[] {
  const unplanned = rooms.map((room) => ({ ...room, lines: unplannedLines(room, lines) }))
  const ids = new Set(unplanned.flatMap((room) => room.lines.map((line) => line.catalogItemId)))
  const finishing = operationItemIds(catalog.filter(({ id }) => ids.has(id)))
  return unplanned.flatMap(({ title, lines }) => {
    const replaced = lines.filter(({ catalogItemId }) => finishing.has(catalogItemId ?? ''))
    if (replaced.length === 0) return []
    const names = [...new Set(replaced.map(({ name }) => `«${name}»`))].join(', ')
    return [
      `${title}: в смете уже есть другая отделка (${names}) — уберите лишнее, чтобы не посчитать дважды`,
    ]
  })
}

/** On the surfaces for which the draft proposes works. */
function unplannedLines(
  { roomId, ops }: DraftedRoom,
  lines: readonly EstimatedLine[],
): EstimatedLine[] {
  const proposed = new Set(ops.filter(({ checked }) => checked).map(surfaceOf))
  const planned = new Set(ops.map(({ item }) => item?.id))
  return lines.filter((line) => {
    const surface = surfaceOf(line)
    const isHere = line.roomId === roomId && line.elementId === null
    return isHere && surface && proposed.has(surface) && !planned.has(line.catalogItemId ?? '')
  })
}
