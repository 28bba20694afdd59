// The plumbing fixtures on a room's walls, and what they make of the flat's water supply: a branch
// from a common main to each outlet, or a pipe of its own for each from a manifold.

import { segmentRank } from '../../estimate/segments.ts'
import type { PlumbingFixture, Room } from '../../records/room.ts'
import type { Segment } from '../../records/segments.ts'
import type { Water } from '../../records/water-cabinet.ts'
import { acceptedElement } from '../../room/kinds.ts'
import { groupBy, sum } from '../../room/lists.ts'
import { fixtureOf, fixtureOutletCounts, type OutletCounts } from '../../room/plumbing.ts'
import type { DesignRoom } from '../project-rooms.ts'

export type PlumbingSystem = 'tee' | 'collector'

export interface FixtureCount {
  fixture: PlumbingFixture
  count: number
}

export interface Manifold {
  water: Water
  /** The outlets that it feeds. */
  outputs: number
  /** The outputs that it has. */
  size: ManifoldSize
}

/** Outputs of the manifolds that are sold. */
export const MANIFOLD_SIZES = [2, 3, 4, 5, 6, 8, 10, 12] as const
export type ManifoldSize = (typeof MANIFOLD_SIZES)[number]
const LARGEST_MANIFOLD: ManifoldSize = 12

/** From so many water outlets on, a flat of the standard class gets manifolds. */
export const COLLECTOR_MIN_OUTLETS = 12

/** The kind of each fixture that counts, in the order of the room's elements. */
export function placedFixtures(room: Room): PlumbingFixture[] {
  const walls = new Set(room.walls.map(({ id }) => id))
  return (room.elements ?? [])
    .filter(
      (element) =>
        element.type === 'plumbing' && acceptedElement(element) && walls.has(element.wallId),
    )
    .map(fixtureOf)
}

export function roomFixtures(room: Room): FixtureCount[] {
  return countFixtures(placedFixtures(room))
}

/** How many there are of each kind, kinds in the order in which they first appear. */
export function countFixtures(fixtures: readonly PlumbingFixture[]): FixtureCount[] {
  return [...groupBy(fixtures, (fixture) => fixture)].map(([fixture, { length: count }]) => ({
    fixture,
    count,
  }))
}

/** The cold and hot outlets of all fixtures in the rooms. */
export function waterOutletsOf(rooms: readonly Pick<DesignRoom, 'room'>[]): number {
  const counts = rooms.flatMap(({ room }) => placedFixtures(room)).map(fixtureOutletCounts)
  return sum(counts.map(({ cold, hot }) => cold + hot))
}

export function plumbingSystem(segment: Segment, waterOutlets: number): PlumbingSystem {
  const rank = segmentRank(segment)
  const many = waterOutlets >= COLLECTOR_MIN_OUTLETS
  return rank >= 2 || (rank === 1 && many) ? 'collector' : 'tee'
}

/** The smallest manifold for each water; the largest one where none has enough outputs. */
export function plumbingManifolds(
  { cold, hot }: Pick<OutletCounts, 'cold' | 'hot'>,
  system: PlumbingSystem,
): Manifold[] {
  if (system === 'tee') return []

  const manifolds: Omit<Manifold, 'size'>[] = [
    { water: 'cold', outputs: cold },
    { water: 'hot', outputs: hot },
  ]
  return manifolds
    .filter(({ outputs }) => outputs > 0)
    .map(({ water, outputs }) => {
      const size = MANIFOLD_SIZES.find((size) => size >= outputs) ?? LARGEST_MANIFOLD
      return { water, outputs, size }
    })
}
