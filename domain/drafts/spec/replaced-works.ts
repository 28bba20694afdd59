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
  const used = new Set(lines.map(({ catalogItemId }) => catalogItemId))
  const finishing = operationItemIds(catalog.filter(({ id }) => used.has(id)))
  return rooms.flatMap(({ roomId, title, ops }) => {
    const proposed = new Set(ops.filter(({ checked }) => checked).map(surfaceOf))
    const planned = new Set(ops.map(({ item }) => item?.id))
    const replaced = lines.filter(({ catalogItemId, ...line }) => {
      if (line.roomId !== roomId || line.elementId !== null || catalogItemId === null) return false
      const surface = surfaceOf(line)
      const isFinish = surface !== null && finishing.has(catalogItemId)
      return isFinish && proposed.has(surface) && !planned.has(catalogItemId)
    })
    if (replaced.length === 0) return []
    const names = [...new Set(replaced.map(({ name }) => `«${name}»`))].join(', ')
    return [
      `${title}: в смете уже есть другая отделка (${names}) — уберите лишнее, чтобы не посчитать дважды`,
    ]
  })
}
