// Flats with water for tests, by the fixtures of each room.

import type { DesignRoom } from '../../../design/project-rooms.ts'
import { roomAt } from '../../../design/wiring/test-flats.ts'
import type { PlumbingFixture } from '../../../records/room.ts'

/** By the room's name. */
export type FixturesByRoom = Record<string, readonly PlumbingFixture[]>

/** Every room has a riser at the end of its first wall. */
export function plumbedFlat(rooms: FixturesByRoom): DesignRoom[] {
  return Object.entries(rooms).map(([name, fixtures], r) => {
    const riser = {
      id: `riser${r}`,
      type: 'riser',
      wallId: 'w0',
      offset: 2900,
      medium: 'shared',
    } as const
    const elements = fixtures.map((fixture, i) => ({
      ...{ id: `${r}-${i}`, type: 'plumbing' as const, fixture },
      ...{ wallId: `w${i % 4}`, offset: 600 + 300 * i },
    }))
    return roomAt(`r${r}`, [0, 0, 3000, 3000], {
      ...{ name, kind: name === 'Кухня' ? ('kitchen' as const) : ('bathroom' as const) },
      elements: [riser, ...elements],
    })
  })
}
