// What must hold for the proposals of any flat, tried on many random ones.

import { describe, expect, it } from 'vitest'
import type { DesignRoom } from '../../design/project-rooms.ts'
import { SEGMENT_PRESETS } from '../../estimate/segment-presets.ts'
import type { ElementType, Room } from '../../records/room.ts'
import { type ResolvedElement, resolveElements } from '../../room/elements.ts'
import { distance, wallPoint } from '../../room/geometry.ts'
import { solveRoom } from '../../room/solver.ts'
import { gasClearanceIssues } from '../gas-clearance.ts'
import { applyProposals } from './apply.ts'
import { autoPlaceProject } from './project.ts'
import type { RoomProposals } from './room-points.ts'
import { randomHome, type TestHome } from './test-homes.ts'

/**
 * Seeds run from 1 to 60, while failure messages show the index from 0: a message that starts with
 * 7 is about `randomHome(8)`.
 */
const HOMES = Array.from({ length: 60 }, (_, i) => randomHome(i + 1))
const HINTS = ['LED-подсветка потолка', 'подсветка столешницы', 'подсветка зеркала']

/**
 * LED strips and plumbing outlets are left out, so the distances below are not checked for them.
 */
const POINTS: readonly ElementType[] = ['socket', 'switch', 'light', 'lowvoltage']
/** What no point may cover, and how far a socket keeps to its sides. */
const KEPT_OFF: Partial<Record<ElementType, number>> = {
  door: 300,
  opening: 300,
  window: 100,
  radiator: 150,
  riser: 150,
  box: 50,
}

/**
 * Each room gets all the hints, whatever its kind, so that strips compete with points for the
 * walls wherever they can.
 */
function propose({ rooms, segment }: TestHome): RoomProposals[] {
  return autoPlaceProject(rooms, {
    spec: { segment, rooms: {} },
    presets: SEGMENT_PRESETS,
    techPlan: null,
    hints: Object.fromEntries(rooms.map(({ id }) => [id, HINTS])),
  })
}

/**
 * Accepts everything proposed for the room. A repeated id would be skipped the second time and be
 * missing from `applied`, so the comparison fails on it.
 */
function apply({ id, room }: DesignRoom, { proposals, ceiling }: RoomProposals): DesignRoom {
  const ids = [...proposals, ...ceiling].map((proposal) => proposal.id)
  const result = applyProposals(room, proposals, ids, ceiling)
  expect(result.applied, `${id}: an id was given twice`).toEqual(ids)
  return { id, room: result.room }
}

const elementsOf = (room: Room): ResolvedElement[] => resolveElements(room, solveRoom(room))

/** Along the wall when the heights meet, else infinite. */
function gap(a: ResolvedElement, b: ResolvedElement): number {
  // Heights that only touch count as apart.
  const apart = a.elevation >= b.elevation + b.height || b.elevation >= a.elevation + a.height
  if (a.wall.wallId !== b.wall.wallId || apart) return Number.POSITIVE_INFINITY
  // One of the two differences is the free space, the other is negative. For 1000 to 1100 beside
  // 1400 to 2300 they are -1300 and 300, so the gap is 300. When the two overlap, both are
  // negative and so is the result.
  return Math.max(a.offset - (b.offset + b.width), b.offset - (a.offset + a.width))
}

describe('the proposals for random flats', () => {
  it('stand on their walls, clear of doors, windows, gas and each other', () => {
    HOMES.forEach((home, seed) => {
      const results = propose(home)
      const applied = home.rooms.map((room, i) => apply(room, results[i]!))
      // Only ids with the prefix of proposed points count; a random home may have gas issues of
      // its own.
      expect(
        gasClearanceIssues(applied).filter(({ elementId }) => elementId.startsWith('np-')),
      ).toEqual([])

      applied.forEach(({ id, room }, i) => {
        // Elements that the home had before serve as neighbours below, but are not judged
        // themselves.
        const proposed = new Set(results[i]!.proposals.map((proposal) => proposal.id))
        const all = elementsOf(room)
        const points = all.filter(({ element }) => POINTS.includes(element.type))
        for (const point of points.filter(({ element }) => proposed.has(element.id))) {
          const name = `${seed} ${id} ${point.element.type} ${point.wall.wallId} ${point.element.offset}`
          // Looser than the 150 that the placer keeps from a corner, since this measures the
          // resolved outline and not the placer's frame.
          expect(point.offset, name).toBeGreaterThanOrEqual(100)
          expect(point.offset + point.width, name).toBeLessThanOrEqual(point.wall.length - 100)
          expect(point.elevation + point.height, name).toBeLessThanOrEqual(2700)
          const isSocket = point.element.type === 'socket'
          for (const other of all) {
            const least = KEPT_OFF[other.element.type]
            if (least !== undefined) {
              // A socket 250 from a door fails, as it needs 300. A switch there passes: other
              // points must merely not overlap.
              expect(
                gap(point, other),
                `${name} beside a ${other.element.type}`,
              ).toBeGreaterThanOrEqual(isSocket ? least : 0)
            }
          }
          for (const other of points) {
            // `points` is filtered from `all`, so the point itself is the same object and can be
            // told by identity.
            if (other !== point)
              expect(gap(point, other), `${name} beside a point`).toBeGreaterThanOrEqual(0)
          }
        }
      })
    })
  })

  it('come out the same again', () => {
    HOMES.forEach((home, seed) => {
      // The home is built anew from its seed. Ids are compared too, as a choice is passed on by id
      // and must still match after a second run.
      expect(propose(randomHome(seed + 1))).toEqual(propose(home))
    })
  })

  it('hang ceiling lights in the room, apart from each other', () => {
    for (const home of HOMES) {
      for (const [i, { ceiling }] of propose(home).entries()) {
        const { walls } = solveRoom(home.rooms[i]!.room)
        // Lights are recorded by wall, offset and distance from that wall. Two of them may refer
        // to different walls, so they are compared as points of the room.
        const points = ceiling.map(({ light }) =>
          wallPoint(
            walls.find(({ wallId }) => wallId === light.wallId)!,
            light.offset,
            light.distance,
          ),
        )
        // Each pair is measured once; a light is never compared with itself.
        points.forEach((point, a) => {
          for (const other of points.slice(a + 1))
            expect(distance(point, other)).toBeGreaterThan(299)
        })
      }
    }
  })
})
