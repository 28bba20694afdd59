// Where a group's cable parts in a corridor or hall, on the way to the boxes of several rooms: a
// branch box on its wall, in the spot that takes the least cable. Millimetres.
//
//      room A │   │ room B       The panel feeds the branch box, and that one the boxes of A and B.
//      ───▫───┴─▫─┴──▫────
//   panel ▫    branch   corridor

import { isTransitRoom } from '../../estimate/room-kind.ts'
import { distance } from '../../room/geometry.ts'
import { OPENING_TYPES } from '../../room/kinds.ts'
import { sum } from '../../room/lists.ts'
import { orthoNetwork } from '../../routes/lane-network.ts'
import { PathsFrom, TRUNK_PROFILE } from '../../routes/lane-paths.ts'
import type { RoutePoint } from '../../routes/plan-route.ts'
import { frameOf } from '../../routes/room-legs.ts'
import type { CircuitGroup } from '../groups/circuit-group.ts'
import type { WiringContext } from './context.ts'
import { type BoxPlan, boxElevation, boxId, boxOf } from './light-boxes.ts'
import { ceilingAt, planPoint, SAME_MM, type WiringPoint, type WiringRoom } from './points.ts'
import { chainUp } from './toward-panel.ts'

const STEP = 100
const FROM_CORNER = 200
const FROM_BOX = 300
/** Free wall on each side of what hangs or opens there. */
const CLEARANCE = { opening: 200, element: 150, panel: 750 }
/** In a slanted room, one spot of so many is tried first. */
const FEW_OF = 5
/** Cable that is worth less than a spot with more free wall. */
const SAME_COST = 1

/** The branch boxes of all light groups, group after group. */
export function planBranchBoxes(
  context: WiringContext,
  groups: readonly CircuitGroup[],
  roomBoxes: readonly BoxPlan[],
): BoxPlan[] {
  const { towardPanel } = context
  const steps = (room: WiringRoom): number => chainUp(towardPanel, room.roomId).length
  // The inner corridors first: for an outer one, what branches off there is one way.
  const transitRooms = context.layout.placed
    .flatMap(({ roomId }) => context.placedRooms.get(roomId) ?? [])
    .filter(isTransitRoom)
    .sort((a, b) => steps(b) - steps(a))

  const plans = [...roomBoxes]
  for (const group of groups) {
    if (group.kind !== 'light') continue
    for (const room of transitRooms) {
      const own = plans.filter(({ box }) => box.groupKey === group.key)
      const served = servedThrough(context, room, own)
      const spot = served && branchSpot(context, room, served, plans)
      if (!spot) continue

      const ceilingMm = ceilingAt(room.room, spot.wallId)
      const anchor: WiringPoint = {
        id: boxId(room.pr, group),
        pr: room.pr,
        roomId: room.roomId,
        ...spot,
        elevation: boxElevation(ceilingMm),
        kind: 'switch',
        ceilingMm,
      }
      plans.push({ anchor, entry: null, box: { ...boxOf(room, group, anchor, []), branch: true } })
    }
  }
  return plans.slice(roomBoxes.length)
}

/**
 * The group's boxes to which this room's doors lead, when they lie behind different ones; null when
 * there is nothing to part here, or a box of the group hangs here already.
 */
function servedThrough(
  { towardPanel }: WiringContext,
  { roomId }: WiringRoom,
  plans: readonly BoxPlan[],
): BoxPlan[] | null {
  const withBox = new Set(plans.map(({ anchor }) => anchor.roomId))
  if (withBox.has(roomId)) return null

  const ways = new Set<string>()
  const served = plans.filter(({ anchor }) => {
    const chain = chainUp(towardPanel, anchor.roomId)
    const between = chain.slice(0, chain.indexOf(roomId))
    if (!chain.includes(roomId) || between.some((id) => withBox.has(id))) return false
    ways.add(between.at(-1) ?? anchor.roomId)
    return true
  })
  return ways.size >= 2 ? served : null
}

interface Spot {
  wallId: string
  offset: number
}

interface Candidate extends Spot {
  id: string
  /** To the nearest thing on the wall, or to its end. */
  freeWall: number
}

/** The place on the room's walls with the least cable from the panel and from the served boxes. */
export function branchSpot(
  context: WiringContext,
  room: WiringRoom,
  served: readonly BoxPlan[],
  plans: readonly BoxPlan[],
): Spot | null {
  const sources = [context.panel, ...served.map(({ anchor }) => anchor)]
  const spots = freeSpots(context, room, plans)
  let best: Candidate | null
  if (frameOf(room.placed.walls).orthogonal) {
    best = cheapestSpot(context, room, sources, spots)
  } else {
    // Each spot on a slanted wall has lanes of its own, so that all at once would be thousands.
    const few = spots.filter((_, i) => i % FEW_OF === 0)
    const rough = cheapestSpot(context, room, sources, few)
    const isNear = ({ wallId, offset }: Spot): boolean =>
      wallId === rough?.wallId && Math.abs(offset - rough.offset) < FEW_OF * STEP
    best = cheapestSpot(context, room, sources, spots.filter(isNear))
  }
  return best && { wallId: best.wallId, offset: best.offset }
}

function cheapestSpot(
  { layout }: WiringContext,
  { roomId }: WiringRoom,
  sources: readonly RoutePoint[],
  spots: readonly Candidate[],
): Candidate | null {
  if (spots.length === 0) return null

  const points = spots.map((spot) => ({ ...spot, roomId }))
  const network = orthoNetwork(layout, [...sources, ...points], { transit: isTransitRoom })
  const paths = sources.map(({ id }) => new PathsFrom(network, id, TRUNK_PROFILE))

  let best: Candidate | null = null
  let least = Number.POSITIVE_INFINITY
  for (const spot of spots) {
    const cost = sum(paths.map((from) => from.lengthTo(spot.id)))
    const isFreer = best !== null && spot.freeWall > best.freeWall + SAME_MM
    if (cost < least - SAME_COST || (cost <= least + SAME_COST && isFreer)) {
      best = spot
      least = Math.min(least, cost)
    }
  }
  return best
}

function freeSpots(
  context: WiringContext,
  room: WiringRoom,
  plans: readonly BoxPlan[],
): Candidate[] {
  const taken = takenStretches(context, room)
  const boxes = plans.flatMap(({ anchor }) =>
    anchor.roomId === room.roomId ? (planPoint(room, anchor) ?? []) : [],
  )
  const spots: Candidate[] = []
  for (const { wallId, length } of room.placed.walls) {
    const onWall = taken.filter((stretch) => stretch.wallId === wallId)
    for (let offset = FROM_CORNER; offset <= length - FROM_CORNER + SAME_MM; offset += STEP) {
      const freeWall = Math.min(
        offset,
        length - offset,
        ...onWall.map(({ from, to }) => Math.max(from - offset, offset - to)),
      )
      const at = planPoint(room, { wallId, offset })!
      const isFree =
        freeWall > -SAME_MM && boxes.every((box) => distance(box, at) > FROM_BOX - SAME_MM)
      if (isFree) spots.push({ id: `\0branch:${spots.length}`, wallId, offset, freeWall })
    }
  }
  return spots
}

interface Stretch {
  wallId: string
  from: number
  to: number
}

/** Where on the room's walls no box may hang. */
function takenStretches(
  { layout, panel, lowVoltagePanel }: WiringContext,
  { roomId, elements }: WiringRoom,
): Stretch[] {
  const around = (wallId: string, from: number, to: number, clearance: number): Stretch => ({
    wallId,
    from: from - clearance,
    to: to + clearance,
  })
  return [
    ...elements.map(({ element, offset, width }) => {
      const isOpening = OPENING_TYPES.includes(element.type)
      const clearance = isOpening ? CLEARANCE.opening : CLEARANCE.element
      return around(element.wallId, offset, offset + width, clearance)
    }),
    ...layout.doors.flatMap(({ roomIds, wallIds, offsets, width }) =>
      ([0, 1] as const)
        .filter((side) => roomIds[side] === roomId)
        .map((side) => {
          const middle = offsets[side]
          return around(wallIds[side], middle - width / 2, middle + width / 2, CLEARANCE.opening)
        }),
    ),
    ...[panel, lowVoltagePanel].flatMap((node) =>
      node?.roomId === roomId
        ? [around(node.wallId, node.offset, node.offset, CLEARANCE.panel)]
        : [],
    ),
  ]
}
