// The gestures that put an element on a wall: dragging it on the elevation or on the plan,
// dropping a new one, placing it at computed values. Each call answers one move of the finger
// and changes nothing; the screen writes the result when the finger lifts.
// Positions are millimetres on the wall of the element's handle point.

import type { ElementType, Room, WallElement } from '../../records/room.ts'
import { resolveElement } from '../../room/elements.ts'
import { planToWall, type Vec2 } from '../../room/geometry.ts'
import type { SolvedRoom } from '../../room/solver.ts'
import { LED_NEW_LENGTH, place, type WallPlacement, wallSite } from './placing.ts'
import type { PlaceOptions, Snap, WallSite } from './snap-guides.ts'
import { storedAnchor, type WallSpot } from './wall-coordinates.ts'

/** On the wall's elevation, also from another wall onto this one. */
export function dragElement(
  room: Room,
  wallId: string,
  elementId: string,
  u: number,
  z: number,
  options: PlaceOptions = {},
): WallPlacement | null {
  const element = room.elements?.find(({ id }) => id === elementId)
  const site = wallSite(room, wallId, options)
  if (!element || !site) return null

  return placeRecord(site, element, { u, z })
}

/** At exactly this point if it is free: no guides, whole millimetres. */
export function placeExact(
  room: Room,
  wallId: string,
  element: WallElement,
  point: WallSpot,
  options: PlaceOptions = {},
): WallPlacement | null {
  const site = wallSite(room, wallId, { ...options, tolerance: 0, step: 1 })
  return site && placeRecord(site, element, point)
}

function placeRecord(site: WallSite, element: WallElement, wanted: WallSpot): WallPlacement {
  const { room, solved, wallId } = site
  const previous =
    element.wallId === wallId ? storedAnchor(element, resolveElement(room, solved, element)) : null
  return place(site, { ...element, wallId }, { wanted, previous })
}

export interface DropOptions extends PlaceOptions {
  /** Id of the new element. */
  id: string
  /** Fields that the new element starts with. */
  init?: Partial<Omit<WallElement, 'id' | 'type' | 'wallId'>>
}

export interface DropResult {
  element: WallElement
  snaps: Snap[]
  pushed: boolean
  /** No free place: the element has no position yet. */
  blocked: boolean
}

/** A new element from the palette. An LED strip is dropped by its middle. */
export function dropNewElement(
  room: Room,
  wallId: string,
  type: ElementType,
  point: WallSpot,
  { id, init, ...options }: DropOptions,
): DropResult | null {
  const site = wallSite(room, wallId, options)
  if (!site) return null

  const element: WallElement = { ...init, id, type, wallId }
  if (type === 'lowvoltage') element.lowVoltage ??= 'internet'
  if (type === 'plumbing') element.fixture ??= 'sink'
  let wanted = point
  if (type === 'led') {
    element.width = Math.min(init?.width ?? LED_NEW_LENGTH, site.size.length)
    wanted = { u: point.u - element.width / 2, z: point.z }
  }

  const { offset, elevation, width, snaps, pushed, blocked } = place(site, element, { wanted })
  if (blocked) return { element, snaps, pushed, blocked }

  const placed = { ...element, offset, elevation, ...(width !== undefined && { width }) }
  return { element: placed, snaps, pushed, blocked }
}

export interface PlanDragOptions {
  tolerance?: number
  solved?: SolvedRoom
  /** How far along the wall from the handle the finger took hold. */
  grabDu?: number
}

/** On the plan: the element keeps its wall and its height. */
export function dragAlongWallOnPlan(
  room: Room,
  elementId: string,
  point: Vec2,
  { grabDu = 0, ...options }: PlanDragOptions = {},
): WallPlacement | null {
  const element = room.elements?.find(({ id }) => id === elementId)
  const site = element && wallSite(room, element.wallId, options)
  const wall = site?.solved.walls.find(({ wallId }) => wallId === element?.wallId)
  if (!element || !site || !wall) return null

  const previous = storedAnchor(element, resolveElement(room, site.solved, element))
  const wanted = { u: planToWall(wall, point).u - grabDu, z: previous.z }
  return place(site, element, { wanted, previous, heightLocked: true })
}
