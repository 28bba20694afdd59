// How a room is finished: the crew's own choice, or what its kind and quality class suggest.
// "auto" in a finish leaves the decision to the preset of the class.

import * as v from 'valibot'
import {
  type CeilingKind,
  type ProjectSpec,
  RoomFinish,
  type TileZone,
  type WallFinish,
} from '../records/finishes.ts'
import type { ProjectRoom } from '../records/projects.ts'
import { type Room, RoomKind } from '../records/room.ts'
import {
  type Corners90Mode,
  type FloorBase,
  type FloorKind,
  Segment,
  type SegmentPreset,
  type WarmFloorMode,
} from '../records/segments.ts'
import { KITCHEN_APRON } from '../room/typical-heights.ts'
import { isDryRoom, roomKindOf } from './room-kind.ts'
import { DEFAULT_SEGMENT, type SegmentPresets } from './segments.ts'

/** The tiled band above a kitchen worktop. */
export const APRON_ZONE: TileZone = KITCHEN_APRON
/** Tiles from the floor up to the chest. */
export const LOW_TILE_ZONE: TileZone = { bottomMm: 0, topMm: 1500 }

const ALL_BUT_BALCONY = RoomKind.options.filter((kind) => kind !== 'balcony')

/** Rooms whose corners are trued to 90°. */
const TRUE_CORNERS: Record<Corners90Mode, readonly RoomKind[]> = {
  none: [],
  wet_kitchen: ['kitchen', 'bathroom', 'toilet'],
  all: ALL_BUT_BALCONY,
}

/** Rooms with underfloor heating. A separate toilet is too small for it. */
const WARM_FLOORS: Record<WarmFloorMode, readonly RoomKind[]> = {
  none: [],
  wet: ['bathroom'],
  wet_kitchen: ['bathroom', 'kitchen'],
  multi: ALL_BUT_BALCONY,
}

const WATERPROOFED: readonly RoomKind[] = ['bathroom', 'toilet']

const DEFAULT_CEILINGS: Record<Segment, CeilingKind> = {
  economy: 'paint',
  standard: 'stretch',
  comfort: 'drywall',
  elite: 'drywall',
}

export interface EffectiveFinish {
  finish: RoomFinish
  segment: Segment
  preset: SegmentPreset
  /** Nobody has chosen a finish for this room yet. */
  isDefault: boolean
}

/** The room's own class, else the project's. */
export function segmentOfRoom(spec: ProjectSpec | null, roomId: string | null): Segment {
  const chosen = [storedFinish(spec, roomId)?.segment, spec?.segment]
  return chosen.find((segment) => v.is(Segment, segment)) ?? DEFAULT_SEGMENT
}

/** The stored finish of the room; the default one when there is none or it is damaged. */
export function effectiveRoomFinish(
  spec: ProjectSpec | null,
  projectRoom: Pick<ProjectRoom, 'id' | 'room'>,
  presets: SegmentPresets,
): EffectiveFinish {
  const segment = segmentOfRoom(spec, projectRoom.id)
  const preset = presets[segment]
  const stored = v.safeParse(RoomFinish, storedFinish(spec, projectRoom.id))
  return {
    finish: stored.success ? stored.output : defaultRoomFinish(projectRoom.room, segment, preset),
    segment,
    preset,
    isDefault: !stored.success,
  }
}

function storedFinish(spec: ProjectSpec | null, roomId: string | null): RoomFinish | undefined {
  if (!spec || roomId === null || !Object.hasOwn(spec.rooms, roomId)) return undefined
  return spec.rooms[roomId]
}

export function defaultRoomFinish(room: Room, segment: Segment, preset: SegmentPreset): RoomFinish {
  const floorKind = isDryRoom(room) ? preset.defaultFloor.dry : preset.defaultFloor.wet
  return {
    walls: defaultWalls(roomKindOf(room), segment, preset),
    floor: { ...floorOf(floorKind, preset), base: 'auto', warm: 'auto' },
    ceiling: { kind: defaultCeiling(roomKindOf(room), segment) },
    corners90: 'auto',
    waterproofing: 'auto',
  }
}

function defaultWalls(kind: RoomKind, segment: Segment, preset: SegmentPreset): WallFinish {
  switch (kind) {
    case 'bathroom':
    case 'toilet':
      return { kind: 'tile', tile: preset.defaultTile.wall }
    case 'kitchen':
      return { kind: segment === 'economy' ? 'wallpaper' : 'paint' }
    case 'balcony':
      return { kind: 'paint' }
    default:
      return { kind: preset.defaultWallFinish.dry }
  }
}

function floorOf(
  kind: FloorKind,
  preset: SegmentPreset,
): Pick<RoomFinish['floor'], 'kind' | 'tile'> {
  return kind === 'tile' ? { kind, tile: preset.defaultTile.floor } : { kind }
}

function defaultCeiling(kind: RoomKind, segment: Segment): CeilingKind {
  if (kind === 'balcony') return 'paint'
  if (kind === 'bathroom' || kind === 'toilet') return segment === 'economy' ? 'paint' : 'stretch'
  return DEFAULT_CEILINGS[segment]
}

/** Whether the room's corners are trued to 90°. */
export function cornersNeeded(finish: RoomFinish, room: Room, preset: SegmentPreset): boolean {
  if (finish.corners90 !== 'auto') return finish.corners90 === 'on'
  return TRUE_CORNERS[preset.corners90].includes(roomKindOf(room))
}

/** Whether the corner where this wall starts is among those to true. */
export function cornerPicked(finish: RoomFinish, wallId: string): boolean {
  return finish.corners90At?.includes(wallId) ?? true
}

export function warmFloorNeeded(finish: RoomFinish, room: Room, preset: SegmentPreset): boolean {
  if (finish.floor.kind === 'none') return false
  if (finish.floor.warm !== 'auto') return finish.floor.warm === 'on'
  return WARM_FLOORS[preset.warmFloor].includes(roomKindOf(room))
}

/** How the floor is prepared, and whether a screed gets a self-levelling layer on top. */
export function floorBaseOf(
  finish: RoomFinish,
  preset: SegmentPreset,
): { base: FloorBase; finish: boolean } {
  const base = finish.floor.base === 'auto' ? preset.floorBase : finish.floor.base
  return { base, finish: base === 'screed' && preset.floorBaseFinish }
}

export function waterproofingNeeded(finish: RoomFinish, room: Room): boolean {
  if (finish.waterproofing !== 'auto') return finish.waterproofing === 'on'
  return WATERPROOFED.includes(roomKindOf(room))
}
