// How far each corner of a room is from a right angle, and how much plaster makes it square.
// The plaster is a wedge along the shorter of the corner's two walls:
//
//   ┌──────────────╮ maxLayerMm      shortWallMm × tan(deviation) thick at its far end,
//   │ plaster ─────┘                 as high as the wall
//   corner

import type { Room } from '../records/room.ts'
import { rad } from './geometry.ts'
import { wallHeight } from './kinds.ts'
import { type SolvedRoom, type SolvedWall, solveRoom } from './solver.ts'

export const GYPSUM_PLASTER_KG_M3 = 850

/** Corners further than this from 90° are meant to be oblique. */
export const NEAR_RIGHT_ANGLE_DEG = 10

export interface CornerDeviation {
  /** Corner i is the start of wall i. */
  corner: number
  /** 90 when nobody measured it. */
  angleDeg: number
  /** 0 for a corner that is meant to be oblique. */
  deviationDeg: number
  measured: boolean
  near90: boolean
  /** Of the shorter wall. */
  heightMm: number | null
  shortWallMm: number | null
  maxLayerMm: number | null
  plasterKg: number | null
}

/** One entry a corner; none for a room without an outline. */
export function cornerDeviations(room: Room, solved = solveRoom(room)): CornerDeviation[] {
  return solved.walls.map((outgoing, corner) => {
    const before = (corner + solved.walls.length - 1) % solved.walls.length
    const incoming = solved.walls[before]!
    const measured = solved.shapeFromMeasurements || !incoming.angleAssumed
    const angle = solved.shapeFromMeasurements
      ? incoming.angleToNext
      : (room.walls[before]!.angleToNext ?? 90)
    const deviation = Math.abs(angle - 90)
    const near90 = deviation <= NEAR_RIGHT_ANGLE_DEG

    const incomingLength = usableLength(solved, incoming)
    const outgoingLength = usableLength(solved, outgoing)
    const shortWallMm =
      incomingLength && outgoingLength ? Math.min(incomingLength, outgoingLength) : null
    const shorter = shortWallMm !== null && incomingLength! < outgoingLength! ? before : corner
    const heightMm = wallHeight(room, room.walls[shorter]!) ?? null

    const slope = measured && near90 ? Math.tan(rad(deviation)) : null
    return {
      corner,
      angleDeg: Math.round(angle * 100) / 100,
      deviationDeg: near90 ? Math.round(deviation * 100) / 100 : 0,
      measured,
      near90,
      heightMm,
      shortWallMm,
      maxLayerMm: slope !== null && shortWallMm ? Math.round(shortWallMm * slope) : null,
      plasterKg:
        slope !== null && shortWallMm && heightMm ? wedgeKg(shortWallMm, slope, heightMm) : null,
    }
  })
}

/** A wall's length that plaster may be counted on: measured, or derived in a sound outline. */
function usableLength({ status }: SolvedRoom, wall: SolvedWall): number | null {
  if (wall.measuredLength !== undefined) return wall.measuredLength
  const sound = status === 'ok' || status === 'approximate'
  return sound && wall.lengthDerived && wall.length > 0 ? wall.length : null
}

function wedgeKg(lengthMm: number, slope: number, heightMm: number): number {
  const volumeM3 = 0.5 * (lengthMm / 1000) ** 2 * slope * (heightMm / 1000)
  return Math.round(volumeM3 * GYPSUM_PLASTER_KG_M3 * 10) / 10
}
