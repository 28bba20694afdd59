// Where on a room's ceiling a light may still hang, and the lights proposed so far.
// Each proposal takes its place from the next one. Millimetres of the room's outline.

import { stableUuid } from '../../design/stable-ids.ts'
import type { CeilingLight, CeilingLightKind, Room } from '../../records/room.ts'
import { ceilingAnchorAt, ceilingLightPoint, ceilingLights } from '../../room/ceiling.ts'
import {
  distance,
  distanceToBoundary,
  type Polygon,
  pointInPolygon,
  type Vec2,
} from '../../room/geometry.ts'
import type { SolvedRoom } from '../../room/solver.ts'

export interface CeilingProposal {
  id: string
  light: CeilingLight
  /** Why it hangs there, in Russian. */
  reason: string
}

/** From the walls, and from one light to the next. */
export const LIGHT_CLEARANCE = 300

export class CeilingSpots {
  readonly proposals: CeilingProposal[] = []
  readonly #roomId: string
  readonly #solved: SolvedRoom
  readonly #wetZones: readonly Polygon[]
  readonly #occupied: Vec2[]
  readonly #ids: Set<string>

  constructor(roomId: string, room: Room, solved: SolvedRoom, wetZones: readonly Polygon[]) {
    const lights = ceilingLights(room)
    this.#roomId = roomId
    this.#solved = solved
    this.#wetZones = wetZones
    this.#occupied = lights.flatMap((light) => ceilingLightPoint(solved, light) ?? [])
    this.#ids = new Set(lights.map(({ id }) => id))
  }

  isFree(point: Vec2): boolean {
    const { corners } = this.#solved
    return (
      pointInPolygon(point, corners) &&
      distanceToBoundary(point, corners) >= LIGHT_CLEARANCE &&
      this.#occupied.every((other) => distance(other, point) >= LIGHT_CLEARANCE) &&
      !this.#wetZones.some((zone) => pointInPolygon(point, zone))
    )
  }

  /** Proposes a light whether or not the place is free. */
  add(kind: CeilingLightKind, point: Vec2, reason: string, note?: string): void {
    const anchor = ceilingAnchorAt(this.#solved, point)
    if (!anchor) return

    const place = `${Math.round(point.x)}|${Math.round(point.y)}`
    const id = this.#freeId(`${this.#roomId}|ceiling|${kind}|${place}`)
    this.#ids.add(id)
    this.#occupied.push(point)
    this.proposals.push({
      id,
      light: {
        id,
        kind,
        ...anchor,
        ...(note !== undefined && { note }),
        confirmed: false,
        source: { kind: 'norm_auto' },
      },
      reason,
    })
  }

  /** Taken when the crew has moved an applied light and its old place is free again. */
  #freeId(text: string): string {
    let id = stableUuid(text)
    for (let attempt = 2; this.#ids.has(id); attempt++) id = stableUuid(`${text}|${attempt}`)
    return id
  }
}
