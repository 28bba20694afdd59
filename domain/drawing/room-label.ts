// Where a room's name and area stand on its plan: in the roomiest free spot, wholly inside
// the outline. In a corridor they run along it.

import {
  distanceToBoundary,
  type Polygon,
  pointInPolygon,
  polygonCentroid,
  type Vec2,
} from '../room/geometry.ts'
import type { Box } from '../room/outlines.ts'
import { boxOfPoints } from './boxes.ts'
import type { LabelPlacer } from './label-placer.ts'

/** Parts into which each side of the outline's box is divided for the search. */
const GRID = 24

export interface RoomLabelPlace {
  /** Of the block. */
  center: Vec2
  /** The texts run upwards, because the room is narrower than they are long. */
  turned: boolean
}

/** A name that is longer than the room is written in two lines; what still doesn't fit is cut off. */
export function nameLines(name: string, outline: Polygon, letterWidth: number): string[] {
  const { minX, minY, maxX, maxY } = boxOfPoints(outline)
  const fitting = Math.floor((0.9 * Math.max(maxX - minX, maxY - minY)) / letterWidth)
  if (name.length <= fitting) return [name]

  const space = name.lastIndexOf(' ', fitting)
  const lines = space > 0 ? [name.slice(0, space), name.slice(space + 1)] : [name]
  return lines.map((line) =>
    line.length <= fitting ? line : `${line.slice(0, Math.max(1, fitting - 1)).trimEnd()}…`,
  )
}

/** A free place for a block of this size, which it reserves. */
export function placeRoomLabel(
  outline: Polygon,
  width: number,
  height: number,
  placer: LabelPlacer,
): RoomLabelPlace {
  for (const turned of [false, true]) {
    const blockAt = turned ? block(height, width) : block(width, height)
    const center = findSpot(outline, blockAt, placer)
    if (!center) continue
    placer.reserve(blockAt(center))
    return { center, turned }
  }
  const center = roomiest(outline, () => true) ?? polygonCentroid(outline)
  placer.reserve(block(width, height)(center))
  return { center, turned: false }
}

function block(width: number, height: number): (center: Vec2) => Box {
  return ({ x, y }) => ({
    minX: x - width / 2,
    minY: y - height / 2,
    maxX: x + width / 2,
    maxY: y + height / 2,
  })
}

/** Null when the block is too large for the room. */
function findSpot(
  outline: Polygon,
  blockAt: (center: Vec2) => Box,
  placer: LabelPlacer,
): Vec2 | null {
  const centroid = polygonCentroid(outline)
  const inside = (center: Vec2): boolean =>
    pointInPolygon(center, outline) &&
    boxCorners(blockAt(center)).every((corner) => pointInPolygon(corner, outline))

  const isFree = (center: Vec2): boolean => placer.fits(blockAt(center))

  const centroidInside = inside(centroid)
  if (centroidInside && isFree(centroid)) return centroid
  return (
    roomiest(outline, (spot) => isFree(spot) && inside(spot)) ??
    (centroidInside ? centroid : roomiest(outline, inside))
  )
}

/** Of a grid's points inside the outline the one that lies farthest from its walls and is wanted. */
function roomiest(outline: Polygon, isWanted: (spot: Vec2) => boolean): Vec2 | null {
  const box = boxOfPoints(outline)
  let best: Vec2 | null = null
  let clearance = -1
  // A look at few points tells how far the best one lies at least: most others then drop out at once.
  for (const step of [4, 1]) {
    clearance -= 1e-6 // the second look finds that point again, or an equal one before it
    for (let i = step; i < GRID; i += step) {
      for (let j = step; j < GRID; j += step) {
        const spot = {
          x: box.minX + ((box.maxX - box.minX) * i) / GRID,
          y: box.minY + ((box.maxY - box.minY) * j) / GRID,
        }
        const toWall = distanceToBoundary(spot, outline, clearance)
        if (toWall <= clearance || !pointInPolygon(spot, outline) || !isWanted(spot)) continue
        best = spot
        clearance = toWall
      }
    }
  }
  return best
}

function boxCorners({ minX, minY, maxX, maxY }: Box): Vec2[] {
  return [
    { x: minX, y: minY },
    { x: maxX, y: minY },
    { x: maxX, y: maxY },
    { x: minX, y: maxY },
  ]
}
