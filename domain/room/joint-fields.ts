// Fields of a wall element or ceiling light that say one thing together. Whoever joins two versions of
// it, or takes an edit back, takes all fields of a group or none: half of a place would be one where
// nobody has put the thing.

import type { CeilingLight, WallElement } from '../records/room.ts'

export const ELEMENT_PLACE = [
  'wallId',
  'offset',
  'elevation',
  'width',
] as const satisfies readonly (keyof WallElement)[]

export const LIGHT_PLACE = [
  'wallId',
  'offset',
  'distance',
  'length',
  'angleDeg',
] as const satisfies readonly (keyof CeilingLight)[]

/** Which key of which switch turns the light on. */
export const LIGHT_SWITCH = [
  'switchId',
  'switchKey',
] as const satisfies readonly (keyof CeilingLight)[]
