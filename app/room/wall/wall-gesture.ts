// What a finger does on a wall's elevation: holds a point, stretches an LED strip, brings a new kind
// from the palette, or rests on bare wall. Each function answers one event of a touch.
// Touches are pixels from the canvas's corner; `u` and `z` are millimetres along and up the wall.

import {
  type DropResult,
  dragElement,
  dropNewElement,
} from '@crew/domain/drawing/dragging/dragging'
import { resizeLed } from '@crew/domain/drawing/dragging/led-resize'
import type { WallPlacement } from '@crew/domain/drawing/dragging/placing'
import {
  elevationToWall,
  hitElevation,
  storedAnchor,
  type WallSize,
  type WallSpot,
} from '@crew/domain/drawing/dragging/wall-coordinates'
import type { ViewBox } from '@crew/domain/drawing/shapes'
import type { ElementType, Room } from '@crew/domain/records/room'
import { resolveElement } from '@crew/domain/room/elements'
import type { Vec2 } from '@crew/domain/room/geometry'
import type { SolvedRoom } from '@crew/domain/room/solver'
import { HIT_PX, isDrag, SNAP_PX } from '../../drawing/drag'
import { pxToMm, toDrawing } from '../../drawing/hit-test'

/** The wall as it is when an event comes. */
export interface WallScene {
  room: Room
  solved: SolvedRoom
  wallId: string
  size: WallSize
  /** Of the elevation's drawing. */
  viewBox: ViewBox
  /** Pixels per millimetre; 0 before the first layout. */
  scale: number
  readOnly: boolean
}

/** On bare wall: the screen may take this touch for scrolling. */
export interface IdleTouch {
  kind: 'empty'
  startPx: Vec2
  px: Vec2
  moved: boolean
}

/** On a point, or on one end of an LED strip: the screen may take it until the point is held. */
export interface PointTouch {
  kind: 'move' | 'start' | 'end'
  id: string
  /** Where the point's handle stood. */
  from: WallSpot
  /** From the handle to the finger. */
  grab: WallSpot
  startPx: Vec2
  px: Vec2
  moved: boolean
  /** The finger has rested, and drags the point. */
  held: boolean
  /** It has rested longer, and selected the point. */
  longPressed: boolean
  result?: WallPlacement
}

/** On a chip of the palette: the screen may take it until the finger carries its kind. */
export interface ChipTouch {
  kind: 'new'
  type: ElementType
  /** Where the finger went down, from the window's corner. */
  startPage: Vec2
  /** The canvas's corner in the window, once measured. */
  origin?: Vec2
  /** Absent while the finger is off the canvas. */
  px?: Vec2 | undefined
  moved: boolean
  /** The finger has rested, and carries the kind. */
  held: boolean
  preview?: DropResult | undefined
}

export type WallTouch = IdleTouch | PointTouch | ChipTouch

export function isPointTouch(touch: WallTouch | null): touch is PointTouch {
  return touch !== null && touch.kind !== 'empty' && touch.kind !== 'new'
}

export function wallPointAt({ viewBox, scale, size }: WallScene, px: Vec2): WallSpot {
  return elevationToWall(size, toDrawing(viewBox, scale, px))
}

export function touchWall(scene: WallScene, px: Vec2): WallTouch | null {
  const { room, solved, wallId, scale } = scene
  if (scale === 0) return null

  const at = wallPointAt(scene, px)
  const hit = hitElevation(room, solved, wallId, at, pxToMm(HIT_PX, scale))
  if (!hit) return { kind: 'empty', startPx: px, px, moved: false }
  const element = room.elements?.find(({ id }) => id === hit.elementId)
  if (!element) return null

  const from = storedAnchor(element, resolveElement(room, solved, element))
  return {
    kind: hit.part === 'body' ? 'move' : hit.part,
    id: element.id,
    from,
    grab: { u: at.u - from.u, z: at.z - from.z },
    startPx: px,
    px,
    moved: false,
    held: false,
    longPressed: false,
  }
}

/** The finger is `by` pixels from where it went down; a held point stays until that is a drag. */
export function dragOnWall<Touch extends IdleTouch | PointTouch>(
  scene: WallScene,
  touch: Touch,
  by: Vec2,
): Touch {
  const px = { x: touch.startPx.x + by.x, y: touch.startPx.y + by.y }
  const moved = touch.moved || isDrag(by)
  if (touch.kind === 'empty' || !touch.held) return { ...touch, px, moved }
  if (!moved) return touch

  const result = placeHeld(scene, touch, wallPointAt(scene, px))
  // A place that can't be computed leaves the last one.
  return { ...touch, px, moved, ...(result && { result }) }
}

function placeHeld(scene: WallScene, touch: PointTouch, { u, z }: WallSpot): WallPlacement | null {
  const { room, solved, wallId, scale } = scene
  const options = { solved, tolerance: pxToMm(SNAP_PX, scale) }
  const { kind, id, grab } = touch
  return kind === 'move'
    ? dragElement(room, wallId, id, u - grab.u, z - grab.z, options)
    : resizeLed(room, wallId, id, kind, u, options)
}

export function touchChip(type: ElementType, startPage: Vec2): ChipTouch {
  return { kind: 'new', type, startPage, moved: false, held: false }
}

/** A carried kind shows where it would stand while the finger is over the canvas. */
export function dragChip(scene: WallScene, touch: ChipTouch, by: Vec2): ChipTouch {
  const { startPage, origin, type, held } = touch
  const moved = touch.moved || isDrag(by)
  if (!moved || !held || !origin) return { ...touch, moved }

  const { viewBox, scale } = scene
  const px = { x: startPage.x + by.x - origin.x, y: startPage.y + by.y - origin.y }
  const onCanvas =
    px.x >= 0 && px.y >= 0 && px.x <= viewBox.width * scale && px.y <= viewBox.height * scale
  if (!onCanvas) return { ...touch, moved, px: undefined, preview: undefined }

  const preview = dropOnWall(scene, type, wallPointAt(scene, px), 'drop-preview')
  return { ...touch, moved, px, preview }
}

/** A new element at the nearest free place; undefined where nothing fits. */
export function dropOnWall(
  { room, solved, wallId, scale }: WallScene,
  type: ElementType,
  at: WallSpot,
  id: string,
): DropResult | undefined {
  const options = { id, solved, tolerance: pxToMm(SNAP_PX, scale) }
  const dropped = dropNewElement(room, wallId, type, at, options)
  return dropped && !dropped.blocked ? dropped : undefined
}
