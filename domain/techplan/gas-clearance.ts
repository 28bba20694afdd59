// How far sockets and switches stand from the gas pipes of their room, and which are too near.
// Millimetres. The gap is measured in space, between the sides of the point's frame and of the pipe.

import type { DesignRoom } from '../design/project-rooms.ts'
import { formatNumberRu } from '../language/words.ts'
import type { ElementType } from '../records/room.ts'
import { analysisOf } from '../room/analysis.ts'
import { elementName } from '../room/element-names.ts'
import type { ResolvedElement } from '../room/elements.ts'
import { distance, type WallLine, wallPoint } from '../room/geometry.ts'
import { acceptedElement } from '../room/kinds.ts'
import { isGasRiser } from '../room/plumbing.ts'

/** ПУЭ 7.1.50 */
export const GAS_POINT_CLEARANCE_MM = 500
const KEPT_AWAY: readonly ElementType[] = ['socket', 'switch']

/** An upright gas pipe in its room's plan. */
export interface GasSpot {
  elementId: string
  wallId: string
  /** The middle of the pipe, which stands against its wall. */
  x: number
  y: number
  /** Its radius. */
  r: number
  /** Its bottom and top above the floor. */
  z0: number
  z1: number
}

export interface GasIssue {
  /** Project-room id. */
  roomId: string
  elementId: string
  wallId: string
  /** From 1, in the room's order. */
  wallNo: number
  distanceMm: number
  text: string
}

/** The gas pipes among a room's elements; one that is only read from a photo counts once confirmed. */
export function gasSpots(elements: readonly ResolvedElement[]): GasSpot[] {
  return elements
    .filter(({ element }) => isGasRiser(element) && acceptedElement(element))
    .map(({ element, wall, offset, width, elevation, height }) => {
      const r = width / 2
      const { x, y } = wallPoint(wall, offset + r, r)
      const { id: elementId, wallId } = element
      return { elementId, wallId, x, y, r, z0: elevation, z1: elevation + height }
    })
}

/**
 * From the nearest pipe to a point on a wall, of which `u` is the middle along the wall, and `z0` and
 * `z1` the bottom and top. Null without pipes.
 */
export function gasDistance(
  spots: readonly GasSpot[],
  wall: WallLine,
  u: number,
  halfWidth: number,
  z0: number,
  z1: number,
): number | null {
  if (spots.length === 0) return null

  const middle = wallPoint(wall, u)
  const gaps = spots.map((spot) => {
    const inPlan = Math.max(0, distance(middle, spot) - spot.r - halfWidth)
    const inHeight = Math.max(0, z0 - spot.z1, spot.z0 - z1)
    return Math.hypot(inPlan, inHeight)
  })
  // Without the noise of fitted walls, which would refuse a point at exactly the clearance.
  return Math.round(Math.min(...gaps) * 1000) / 1000
}

export function gasClearanceIssues(rooms: readonly DesignRoom[]): GasIssue[] {
  return rooms.flatMap((projectRoom) => {
    const { room } = projectRoom
    if (!room.elements?.some(isGasRiser)) return []

    const { elements } = analysisOf(room)
    const spots = gasSpots(elements)
    return elements
      .filter(({ element }) => KEPT_AWAY.includes(element.type))
      .flatMap((point) => issueOf(projectRoom, spots, point) ?? [])
  })
}

function issueOf(
  { id: roomId, room }: DesignRoom,
  spots: readonly GasSpot[],
  { element, wall, offset, width, elevation, height }: ResolvedElement,
): GasIssue | null {
  const half = width / 2
  const gap = gasDistance(spots, wall, offset + half, half, elevation, elevation + height)
  if (gap === null || gap >= GAS_POINT_CLEARANCE_MM) return null

  const wallNo = wall.index + 1
  const what = element.dedicatedLine ? 'вывод линии' : elementName(element)
  const shown = formatNumberRu(Math.round(gap / 10) * 10)
  return {
    roomId,
    elementId: element.id,
    wallId: element.wallId,
    wallNo,
    distanceMm: Math.round(gap),
    text:
      `${room.name}: ${what} на стене ${wallNo} — ${shown} мм от газовой трубы; ` +
      'нужно не меньше 0,5 м (ПУЭ 7.1.50) — перенесите',
  }
}
