// Doors that both of their rooms have in their records. A work on doors is chosen for one of the two
// rooms: an estimate for both would bill each door twice.

import { flatLayout } from '../design/flat-layout.ts'
import type { DesignRoom } from '../design/project-rooms.ts'
import type { ElementType } from '../records/room.ts'
import type { DoorLink } from '../room/door-links.ts'
import { acceptedElement, DOORWAY_TYPES } from '../room/kinds.ts'

/** Ids of the project's rooms whose elements of this type are all counted in other rooms. */
export function roomsCountedElsewhere(
  rooms: readonly DesignRoom[],
  type: ElementType,
): ReadonlySet<string> {
  const covered = new Set<string>()
  if (!DOORWAY_TYPES.includes(type)) return covered

  const links = flatLayout(rooms)?.doors ?? []
  const counted = new Set<DoorLink>()
  const doorways = rooms.map((room) => ({ id: room.id, links: linksOf(room, type, links) }))
  // A hall comes before the rooms around it.
  for (const { id, links } of doorways.toSorted((a, b) => b.links.length - a.links.length)) {
    if (links.length > 0 && links.every((link) => link && counted.has(link))) covered.add(id)
    for (const link of links) if (link) counted.add(link)
  }
  return covered
}

/** For each such element the doorway that it makes; undefined for one out of the flat. */
function linksOf(
  { room }: DesignRoom,
  type: ElementType,
  links: readonly DoorLink[],
): (DoorLink | undefined)[] {
  return (room.elements ?? [])
    .filter((element) => element.type === type && acceptedElement(element))
    .map(({ id }) =>
      links.find(({ roomIds, elementIds }) => roomIds.includes(room.id) && elementIds.includes(id)),
    )
}
