// Divides the points of a zone or of all lights evenly among several groups.

import type { GroupItem } from './circuit-group.ts'

/**
 * The items in `count` lists of about as many points. A placed element goes whole to where its middle
 * falls; a mere count is cut where the next list begins: 25 sockets in three make 8, 9 and 8.
 */
export function splitEven(items: readonly GroupItem[], count: number): GroupItem[][] {
  if (count <= 0) return []

  const lists: GroupItem[][] = Array.from({ length: count }, () => [])
  const total = items.reduce((sum, { points }) => sum + points, 0)
  if (total <= 0) return [[...items], ...lists.slice(1)]

  /** Where each list but the last ends, in points from the first item on. */
  const ends = Array.from({ length: count - 1 }, (_, i) => Math.round(((i + 1) * total) / count))
  const listAt = (position: number) => {
    const index = ends.findIndex((end) => position < end)
    return index === -1 ? count - 1 : index
  }

  let position = 0
  for (const item of items) {
    const end = position + item.points
    if (item.elementId !== null || item.points <= 0) {
      lists[listAt(position + item.points / 2)]!.push(item)
    } else {
      for (let from = position; from < end; ) {
        const index = listAt(from)
        // The last list has no end of its own, so that a sum that rounds differently can't pass it.
        const to = Math.min(end, ends[index] ?? end)
        lists[index]!.push(partOf(item, to - from))
        from = to
      }
    }
    position = end
  }
  return lists
}

function partOf(item: GroupItem, points: number): GroupItem {
  const share = points / item.points
  return {
    ...item,
    points,
    routeM: item.routeM * share,
    ...(item.watts !== undefined && { watts: item.watts * share }),
  }
}
