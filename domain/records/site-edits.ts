// Edits of a room's wall points and ceiling lights that the web client sends in batches.

import * as v from 'valibot'
import { Count, textBetween, textUpTo } from './fields.ts'
import { ProjectRoom } from './projects.ts'
import { CeilingLight, WallElement } from './room.ts'

/** The wall elements that the web client may add, change, confirm or delete. */
export const SiteEditableType = v.picklist([
  'socket',
  'switch',
  'light',
  'lowvoltage',
  'led',
  'plumbing',
])
export type SiteEditableType = v.InferOutput<typeof SiteEditableType>

export const ROOM_EDIT_MAX_OPS = 200

/** Also the length of a key in a room's edit history: a longer id would spoil the stored room. */
const ItemId = textBetween(1, 100)
const Note = textUpTo(500)

const NOTHING_TO_CHANGE = 'Нечего менять.'

function changesSomething(patch: object): boolean {
  return Object.values(patch).some((value) => value !== undefined)
}

const element = WallElement.entries
const light = CeilingLight.entries

/** Null removes a field. */
export const ElementPatch = v.pipe(
  v.object({
    wallId: v.optional(element.wallId),
    offset: element.offset,
    elevation: element.elevation,
    width: v.nullish(element.width),
    gang: v.nullish(element.gang),
    fixture: element.fixture,
    lowVoltage: element.lowVoltage,
    dedicatedLine: v.nullish(element.dedicatedLine),
    switchKind: v.nullish(element.switchKind),
    ledWattsPerM: v.nullish(element.ledWattsPerM),
    installation: v.nullish(element.installation),
    confirmed: element.confirmed,
    note: v.nullish(Note),
  }),
  v.check(changesSomething, NOTHING_TO_CHANGE),
)
export type ElementPatch = v.InferOutput<typeof ElementPatch>

/** Null removes a field. */
export const CeilingLightPatch = v.pipe(
  v.object({
    kind: v.optional(light.kind),
    wallId: v.optional(light.wallId),
    offset: v.optional(light.offset),
    distance: v.optional(light.distance),
    length: v.nullish(light.length),
    angleDeg: v.nullish(light.angleDeg),
    heads: v.nullish(light.heads),
    watts: v.nullish(light.watts),
    switchId: v.nullish(light.switchId),
    switchKey: v.nullish(light.switchKey),
    confirmed: light.confirmed,
    note: v.nullish(Note),
  }),
  v.check(changesSomething, NOTHING_TO_CHANGE),
)
export type CeilingLightPatch = v.InferOutput<typeof CeilingLightPatch>

export const RoomElementOp = v.variant('op', [
  v.object({ op: v.literal('add'), element: v.object({ ...element, id: ItemId }) }),
  v.object({ op: v.literal('update'), id: ItemId, set: ElementPatch }),
  v.object({ op: v.literal('delete'), id: ItemId }),
  v.object({ op: v.literal('confirm'), id: ItemId }),
  v.object({ op: v.literal('ceiling_add'), light: v.object({ ...light, id: ItemId }) }),
  v.object({ op: v.literal('ceiling_update'), id: ItemId, set: CeilingLightPatch }),
  v.object({ op: v.literal('ceiling_delete'), id: ItemId }),
  v.object({ op: v.literal('ceiling_confirm'), id: ItemId }),
])
export type RoomElementOp = v.InferOutput<typeof RoomElementOp>

export const RoomElementsPatch = v.object({
  /** The room's revision that the web client edited. */
  baseRevision: Count,
  ops: v.pipe(v.array(RoomElementOp), v.minLength(1), v.maxLength(ROOM_EDIT_MAX_OPS)),
})
export type RoomElementsPatch = v.InferOutput<typeof RoomElementsPatch>

export const RoomElementsResponse = v.object({
  room: ProjectRoom,
  revision: Count,
  changed: v.boolean(),
})
export type RoomElementsResponse = v.InferOutput<typeof RoomElementsResponse>

/** The answer when the room has moved on since `baseRevision`. */
export const RoomChangedBody = v.object({
  error: v.literal('room_changed'),
  message: v.string(),
  room: ProjectRoom,
  revision: Count,
})
export type RoomChangedBody = v.InferOutput<typeof RoomChangedBody>
