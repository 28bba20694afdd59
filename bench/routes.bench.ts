// Cable and pipe routes through a flat of six slightly slanted rooms with 60 points each.

import type { Room } from '../domain/records/room.ts'
import { apartmentLayout } from '../domain/room/layout.ts'
import { orthoNetwork } from '../domain/routes/lane-network.ts'
import { orthoPaths, TRUNK_PROFILE } from '../domain/routes/lane-paths.ts'
import type { RoutePoint } from '../domain/routes/plan-route.ts'
import type { Case } from './measure.ts'

/**
 * Sets up six rooms in a grid of three by two, spreads 360 points over their walls and times two
 * stages of routing. The layout comes from the rooms, the network from the layout and the points,
 * and the paths from the network, so the constants have to stay in this order.
 */
const rooms: Room[] = Array.from({ length: 6 }, (_, i) => ({
  id: `r${i}`,
  name: 'Комната',
  kind: i === 0 ? 'hall' : 'bedroom',
  ceilingHeight: 2700,
  walls: [5000, 4000, 5100 + 10 * i, 4005].map((length, w) => ({
    id: `w${w}`,
    length,
    angleToNext: [91, 90, 88.5, 90.5][w]!,
  })),
  elements: [
    { id: 'right', type: 'door', wallId: 'w1', offset: 1500, width: 900 },
    { id: 'up', type: 'door', wallId: 'w2', offset: 2000, width: 900 },
  ],
  placement: { x: 5120 * (i % 3), y: 4100 * Math.floor(i / 3), rotationDeg: 0 },
}))
/**
 * The last offset is 250 + 57 × 59 = 3613, which still fits the shortest wall of 4000. Each wall
 * gets 15 points, 228 mm apart.
 */
const points = rooms.flatMap(({ id }) =>
  Array.from(
    { length: 60 },
    (_, i): RoutePoint => ({
      id: `${id}-${i}`,
      roomId: id,
      wallId: `w${i % 4}`,
      offset: 250 + 57 * i,
    }),
  ),
)
const layout = apartmentLayout(rooms)
/**
 * Built once for the search for paths, while the first case builds its own on each run.
 */
const network = orthoNetwork(layout, points)

export const cases: Case[] = [
  {
    name: 'lay the lanes in which cables may run, once for a flat',
    run: () => orthoNetwork(layout, points),
    goal: { ms: 100 },
  },
  {
    name: 'find the paths from one point to all 360',
    run: () => orthoPaths(network, 'r0-0', { ...TRUNK_PROFILE, offAxis: 1 }),
    goal: { ms: 100 },
  },
]
