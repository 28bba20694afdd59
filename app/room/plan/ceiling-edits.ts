// The changes that the crew makes to the lights on a room's ceiling. Each returns a new room.
// Any change to a light that waits for the crew's check confirms it.

import type { CeilingLight, CeilingLightKind, Room } from '@crew/domain/records/room'
import {
  type CeilingAnchor,
  ceilingLights,
  ceilingLightUnchecked,
  TRACK_DEFAULT_LENGTH,
} from '@crew/domain/room/ceiling'

const NEW_TRACK = { length: TRACK_DEFAULT_LENGTH, angleDeg: 0 }

export function newCeilingLight(
  id: string,
  kind: CeilingLightKind,
  { wallId, offset, distance }: CeilingAnchor,
): CeilingLight {
  return { id, kind, wallId, offset, distance, ...(kind === 'track' && NEW_TRACK) }
}

export function addCeilingLight(room: Room, light: CeilingLight): Room {
  return { ...room, ceiling: [...ceilingLights(room), light] }
}

export function removeCeilingLight(room: Room, lightId: string): Room {
  return { ...room, ceiling: ceilingLights(room).filter(({ id }) => id !== lightId) }
}

/** A change that returns the light as it is only confirms it. */
export function patchCeilingLight(
  room: Room,
  lightId: string,
  change: (light: CeilingLight) => CeilingLight,
): Room {
  const patched = (light: CeilingLight): CeilingLight =>
    ceilingLightUnchecked(light) ? { ...change(light), confirmed: true } : change(light)
  return {
    ...room,
    ceiling: ceilingLights(room).map((light) => (light.id === lightId ? patched(light) : light)),
  }
}

/** Only a track has a length, a direction and heads; no kind keeps the watts of another. */
export function withKind(light: CeilingLight, kind: CeilingLightKind): CeilingLight {
  const { length, angleDeg, heads, watts: _, ...rest } = light
  if (kind !== 'track') return { ...rest, kind }
  return {
    ...rest,
    ...(heads !== undefined && { heads }),
    kind,
    length: length ?? NEW_TRACK.length,
    angleDeg: angleDeg ?? NEW_TRACK.angleDeg,
  }
}
