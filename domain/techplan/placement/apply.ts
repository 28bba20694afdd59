// Puts the proposals that a user chose into their room. Each waits there for the crew's check.

import type { CeilingLight, Room, WallElement } from '../../records/room.ts'
import type { CeilingProposal } from './ceiling-spots.ts'
import type { PointProposal } from './points.ts'

export interface AppliedProposals {
  /** The very same room when nothing was applied. */
  room: Room
  applied: readonly string[]
  /** Why not, in Russian. */
  skipped: readonly { id: string; reason: string }[]
}

const UNKNOWN = 'Комната изменилась — обновите показ и выберите точки заново'
const NO_WALL = 'Стены больше нет'

/** `proposals` and `ceiling` are those of the room as it is now, `ids` the chosen ones. */
export function applyProposals(
  room: Room,
  proposals: readonly PointProposal[],
  ids: readonly string[],
  ceiling: readonly CeilingProposal[] = [],
): AppliedProposals {
  const elements = new Additions<WallElement>(room, room.elements, 'Точка уже стоит')
  const lights = new Additions<CeilingLight>(room, room.ceiling, 'Светильник уже стоит')

  const outcomes = ids.map((id) => {
    const point = proposals.find((proposal) => proposal.id === id)
    const light = ceiling.find((proposal) => proposal.id === id)
    if (point) return { id, reason: elements.add(point.element) }
    return { id, reason: light ? lights.add(light.light) : UNKNOWN }
  })
  const skipped = outcomes.flatMap(({ id, reason }) => (reason === null ? [] : [{ id, reason }]))
  const applied = outcomes.filter(({ reason }) => reason === null).map(({ id }) => id)
  if (applied.length === 0) return { room, applied, skipped }

  return {
    room: {
      ...room,
      ...(elements.added.length > 0 && { elements: elements.all() }),
      ...(lights.added.length > 0 && { ceiling: lights.all() }),
    },
    applied,
    skipped,
  }
}

/** What joins one of the room's lists. */
class Additions<Item extends { id: string; wallId: string }> {
  readonly added: Item[] = []
  readonly #room: Room
  readonly #standing: readonly Item[]
  readonly #already: string

  constructor(room: Room, standing: readonly Item[] = [], already: string) {
    this.#room = room
    this.#standing = standing
    this.#already = already
  }

  /** Null when the item was added, else why not. */
  add(item: Item): string | null {
    if (this.all().some(({ id }) => id === item.id)) return this.#already
    if (!this.#room.walls.some(({ id }) => id === item.wallId)) return NO_WALL
    this.added.push(item)
    return null
  }

  all(): Item[] {
    return [...this.#standing, ...this.added]
  }
}
