// Questions about ceiling lights: those outside the room and those too close to a wall to be fitted.

import type { CeilingLight, Room } from '../records/room.ts'
import {
  CEILING_LIGHT_NAMES,
  ceilingLightPoint,
  ceilingLights,
  TRACK_DEFAULT_LENGTH,
  trackEndPoint,
} from './ceiling.ts'
import { distanceToBoundary, pointInPolygon } from './geometry.ts'
import type { RoomIssue } from './issues.ts'
import type { SolvedRoom } from './solver.ts'

/** The least distance of a light from the outline. */
export const CEILING_LIGHT_MIN_WALL_MM = 100

/** At most one warning a light. */
export function ceilingIssues(room: Room, solved: SolvedRoom): RoomIssue[] {
  if (solved.walls.length === 0) return []
  return ceilingLights(room).flatMap((light) => lightIssue(room, solved, light) ?? [])
}

function lightIssue(room: Room, solved: SolvedRoom, light: CeilingLight): RoomIssue | null {
  const name = `${room.name}: ${CEILING_LIGHT_NAMES[light.kind]} на потолке`
  const about = { severity: 'warning', roomId: room.id, ceilingLightId: light.id } as const

  const point = ceilingLightPoint(solved, light)
  if (!point) {
    return {
      ...about,
      code: 'ceiling_light_out_of_room',
      message: `${name} привязан к стене, которой нет. Поставьте заново.`,
    }
  }
  if (!pointInPolygon(point, solved.corners)) {
    return {
      ...about,
      code: 'ceiling_light_out_of_room',
      message: `${name} — за стеной комнаты. Проверьте место.`,
    }
  }
  const trackEnd = trackEndPoint(solved, light)
  if (trackEnd && !pointInPolygon(trackEnd, solved.corners)) {
    const lengthMm = light.length ?? TRACK_DEFAULT_LENGTH
    return {
      ...about,
      code: 'ceiling_light_out_of_room',
      data: { lengthMm },
      message: `${room.name}: шина трека длиной ${lengthMm} мм уходит за стену. Укоротите шину или поверните.`,
    }
  }
  const distanceMm = Math.round(distanceToBoundary(point, solved.corners))
  if (distanceMm >= CEILING_LIGHT_MIN_WALL_MM) return null
  return {
    ...about,
    code: 'ceiling_light_near_wall',
    data: { distanceMm },
    message:
      `${name} в ${distanceMm} мм от стены — ближе ${CEILING_LIGHT_MIN_WALL_MM} мм не поставить. ` +
      'Сдвиньте от стены.',
  }
}
