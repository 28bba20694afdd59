// Where the junction boxes of the light groups hang: one for each group and room, over the switch by
// which one enters the room. Millimetres.
//
//   ───────────── ceiling
//     ▫  ▫          200 below it; the next group's box is 150 further along the wall
//     ●    │door│   entry switch

import type { CircuitGroup } from '../groups/circuit-group.ts'
import { type RoomPart, roomParts, type WiringContext } from './context.ts'
import { entrySwitchAnchor } from './entry-switch.ts'
import { hungOn, planPoint, type WiringPoint, type WiringRoom, wallOf, wholeMm } from './points.ts'
import { BOX_BELOW_CEILING_MM, type JunctionBox } from './wiring.ts'

export interface BoxPlan {
  box: JunctionBox
  /** The box as a point that cables reach. */
  anchor: WiringPoint
  /** The switch under it; null for a branch box. */
  entry: WiringPoint | null
}

const BOX_STEP = 150

/** The boxes of all light groups, group after group. */
export function planRoomBoxes(context: WiringContext, groups: readonly CircuitGroup[]): BoxPlan[] {
  const plans: BoxPlan[] = []
  for (const group of groups) {
    if (group.kind !== 'light') continue
    for (const part of roomParts(context, group)) {
      const known = plans.filter(({ box }) => box.roomId === part.pr).length
      const plan = planRoomBox(context, group, part, known)
      if (plan) plans.push(plan)
    }
  }
  return plans
}

/** Null for a room in which the group has only switches. */
function planRoomBox(
  { rooms, points, waysIn }: WiringContext,
  group: CircuitGroup,
  { pr, ids }: RoomPart,
  boxesBefore: number,
): BoxPlan | null {
  const room = rooms.get(pr)!
  const own = ids.map((id) => points.get(id)!)
  if (!own.some(({ kind }) => kind === 'light' || kind === 'ceiling')) return null
  const entry = entrySwitchAnchor(room, own, waysIn.get(room.roomId) ?? null)
  const wall = entry && wallOf(room, entry.wallId)
  if (!wall) return null

  const anchor: WiringPoint = {
    ...entry,
    id: boxId(pr, group),
    offset: hungOn(wall, entry.offset + boxesBefore * BOX_STEP),
    elevation: boxElevation(entry.ceilingMm, entry.elevation),
  }
  return { anchor, entry, box: boxOf(room, group, anchor, ids) }
}

/** The box at its anchor, which must lie on a wall of the room. */
export function boxOf(
  room: WiringRoom,
  { key }: CircuitGroup,
  anchor: WiringPoint,
  pointIds: string[],
): JunctionBox {
  const { id, pr, wallId, offset, elevation } = anchor
  return {
    id,
    roomId: pr,
    wallId,
    offset: Math.round(offset),
    elevation,
    at: wholeMm(planPoint(room, anchor)!),
    groupKey: key,
    kind: 'light',
    pointIds,
  }
}

/** 200 below the ceiling, or as high as a switch that stands above that; never above the ceiling. */
export function boxElevation(ceilingMm: number, switchElevation = 0): number {
  return Math.min(ceilingMm, Math.max(switchElevation, ceilingMm - BOX_BELOW_CEILING_MM))
}

export function boxId(pr: string, { key }: CircuitGroup): string {
  return `jb:${pr}:${key}`
}
