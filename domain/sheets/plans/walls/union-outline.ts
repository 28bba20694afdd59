// The outline that several overlapping shapes have together: the parts of their edges that lie inside no
// other shape. Plan millimetres.
//
//   ┌──────┐              ┌──────┐
//   │   ┌──┼───┐    ──►   │      └───┐
//   └───┼──┘   │          └───┐      │
//       └──────┘              └──────┘

import {
  cross,
  distance,
  dot,
  type Polygon,
  pointInPolygon,
  signedArea,
  sub,
  type Vec2,
} from '../../../room/geometry.ts'
import { type Box, bbox } from '../../../room/outlines.ts'

export type PlanSegment = readonly [from: Vec2, to: Vec2]

/** Edges and pieces shorter than this don't show. */
const SHORTEST_MM = 0.5
/** How far outside an edge the other shapes are looked for. */
const PROBE_MM = 2
/** Shares of an edge closer than this are one. */
const SAME_SHARE = 1e-6

interface Ring {
  corners: Polygon
  box: Box
}

export function unionOutline(polygons: readonly Polygon[]): PlanSegment[] {
  const rings = polygons.map((corners): Ring => ({ corners, box: bbox(corners) }))
  return rings.flatMap(({ corners, box }) => {
    const others = rings.filter((ring) => ring.corners !== corners && boxesMeet(ring.box, box))
    const outward = signedArea(corners) >= 0 ? 1 : -1
    return corners.flatMap((from, i) =>
      visibleParts(from, corners[(i + 1) % corners.length]!, outward, others),
    )
  })
}

function boxesMeet(a: Box, b: Box): boolean {
  return (
    a.minX <= b.maxX + PROBE_MM &&
    b.minX <= a.maxX + PROBE_MM &&
    a.minY <= b.maxY + PROBE_MM &&
    b.minY <= a.maxY + PROBE_MM
  )
}

/** `outward` is 1 when the shape lies to the left of the edge, else −1. */
function visibleParts(
  from: Vec2,
  to: Vec2,
  outward: number,
  others: readonly Ring[],
): PlanSegment[] {
  const edge = sub(to, from)
  const length = distance(from, to)
  if (length < SHORTEST_MM) return []

  const at = (share: number): Vec2 => ({ x: from.x + edge.x * share, y: from.y + edge.y * share })
  const probe = (PROBE_MM * outward) / length
  const isHidden = (share: number): boolean => {
    const { x, y } = at(share)
    const beside = { x: x + edge.y * probe, y: y - edge.x * probe }
    return others.some(({ corners }) => pointInPolygon(beside, corners))
  }

  const shares = [0, ...others.flatMap(({ corners }) => meetings(from, edge, length, corners)), 1]
  shares.sort((a, b) => a - b)
  const parts: PlanSegment[] = []
  let start: number | null = null
  let end = 0
  const finish = (): void => {
    if (start !== null && end - start > SAME_SHARE) parts.push([at(start), at(end)])
    start = null
  }
  for (const [i, share] of shares.slice(1).entries()) {
    const before = shares[i]!
    if ((share - before) * length < SHORTEST_MM) continue
    if (isHidden((before + share) / 2)) {
      finish()
      continue
    }
    start ??= before
    end = share
  }
  finish()
  return parts
}

/** Where the other shape's edges cross this edge, or begin on it, as shares of its length. */
function meetings(from: Vec2, edge: Vec2, length: number, other: Polygon): number[] {
  const shares: number[] = []
  for (const [i, c] of other.entries()) {
    const otherEdge = sub(other[(i + 1) % other.length]!, c)
    const toCorner = sub(c, from)
    const turn = cross(edge, otherEdge)
    if (Math.abs(turn) > 1e-9) {
      const onOther = cross(toCorner, edge) / turn
      if (onOther >= -SAME_SHARE && onOther <= 1 + SAME_SHARE) {
        shares.push(cross(toCorner, otherEdge) / turn)
      }
    }
    if (Math.abs(cross(edge, toCorner)) <= SHORTEST_MM * length) {
      shares.push(dot(toCorner, edge) / length ** 2)
    }
  }
  return shares.filter((share) => share > SAME_SHARE && share < 1 - SAME_SHARE)
}
