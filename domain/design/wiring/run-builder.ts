// Turns routed paths into cable runs. What belongs together (one socket chain, one box with its room)
// is built in one `Part` and then laid whole or not at all: a room with half its cables would pass
// for wired. Paths keep their exact points here; the finished wiring rounds them. Rises are
// millimetres between a cable's end and the ceiling, along which all cables run.

import type { CableSection } from '../../records/tech-plan.ts'
import { add, clamp, distance, scale, sub, type Vec2 } from '../../room/geometry.ts'
import { sum } from '../../room/lists.ts'
import type { OrthoPath } from '../../routes/lane-paths.ts'
import { routeMetres } from '../../routes/routes.ts'
import type { CircuitGroup } from '../groups/circuit-group.ts'
import { type JunctionBox, WIRE_END_M, type WiringRun } from './wiring.ts'

export const SECTION_MM2: Record<CableSection, number> = {
  '3x1.5': 1.5,
  '3x2.5': 2.5,
  '3x4': 4,
  '3x6': 6,
}

/** A path that ends this close to the door of its target's room has not left that room. */
const MIN_TRUNK_MM = 1
const SAME_POINT_MM = 1e-6
/** How far a path's corner may miss the cut and still be it. */
const CUT_SLACK_MM = 1

export class Part {
  readonly groupKey: string | null
  readonly kind: WiringRun['kind']
  readonly sectionMm2: number | null
  readonly runs: WiringRun[] = []
  /** Cables with two ends each. */
  pieces = 0
  /** Turns false when a path or a point is missing. */
  ok = true

  constructor(groupKey: string | null, kind: WiringRun['kind'], sectionMm2: number | null) {
    this.groupKey = groupKey
    this.kind = kind
    this.sectionMm2 = sectionMm2
  }

  /** Lays one cable, in two runs when it comes from another room. */
  connect(
    from: string,
    to: string,
    roomId: string,
    path: OrthoPath | null | undefined,
    riseFrom: number,
    riseTo: number,
  ): void {
    if (!path) {
      this.ok = false
      return
    }
    this.pieces++
    const ends = { roomId, from, to }
    const { planLength, entryLength } = path
    if (entryLength > MIN_TRUNK_MM && path.path.length >= 2) {
      const [trunk, inRoom] = cutPath(path.path, entryLength)
      this.#add({ ...ends, role: 'trunk', path: trunk }, entryLength + riseFrom)
      this.#add({ ...ends, role: 'room', path: inRoom }, planLength - entryLength + riseTo)
    } else {
      this.#add({ ...ends, role: 'room', path: [...path.path] }, planLength + riseFrom + riseTo)
    }
  }

  /** Lays the cable down the wall at a point. */
  drop(
    from: string,
    to: string,
    roomId: string,
    point: Vec2 | null | undefined,
    lengthMm: number,
  ): void {
    if (point) this.#add({ roomId, from, to, role: 'drop', path: [point] }, Math.max(0, lengthMm))
    else this.ok = false
  }

  #add(
    { role, roomId, from, to, path }: Pick<WiringRun, 'role' | 'roomId' | 'from' | 'to' | 'path'>,
    lengthMm: number,
  ): void {
    const { groupKey, kind, sectionMm2 } = this
    const lengthM = routeMetres(lengthMm)
    this.runs.push({ groupKey, kind, sectionMm2, role, roomId, from, to, path, lengthM })
  }
}

/** The path up to `cutAt` millimetres and from there on; the point between them belongs to both. */
function cutPath(path: readonly Vec2[], cutAt: number): [Vec2[], Vec2[]] {
  let end = 1
  let before = 0
  let segment = distance(path[0]!, path[1]!)
  while (before + segment < cutAt - CUT_SLACK_MM && end < path.length - 1) {
    before += segment
    end++
    segment = distance(path[end - 1]!, path[end]!)
  }
  const t = segment === 0 ? 1 : clamp((cutAt - before) / segment, 0, 1)
  const cut = add(path[end - 1]!, scale(sub(path[end]!, path[end - 1]!), t))
  const rest = path.slice(distance(cut, path[end]!) <= SAME_POINT_MM ? end + 1 : end)
  return [
    [...path.slice(0, end), cut],
    [cut, ...rest],
  ]
}

/** All that was laid so far. */
export class LaidCables {
  readonly runs: WiringRun[] = []
  readonly boxes: JunctionBox[] = []
  /** By group key, the project ids of the rooms in which all of the group's points are reached. */
  readonly wired = new Map<string, Set<string>>()
  /** By group key; whole centimetres, so that sums stay exact. */
  readonly #cableCm = new Map<string, number>()

  /** Takes the part if it is whole. Without a group its cables count for none. */
  commit(part: Part, group: CircuitGroup | null, roomId: string, markWired = true): boolean {
    if (!part.ok) return false

    this.runs.push(...part.runs)
    if (group) {
      const ends = part.pieces * 2 * WIRE_END_M
      const laid = sum(part.runs.map(({ lengthM }) => Math.round(lengthM * 100))) + ends * 100
      this.#cableCm.set(group.key, (this.#cableCm.get(group.key) ?? 0) + laid)
      if (markWired) {
        const rooms = this.wired.get(group.key)
        if (rooms) rooms.add(roomId)
        else this.wired.set(group.key, new Set([roomId]))
      }
    }
    return true
  }

  /** To tenths of a metre, halves up. */
  cableByGroupM(): Record<string, number> {
    return Object.fromEntries(
      [...this.#cableCm].map(([key, cm]) => [key, Math.round(cm / 10) / 10]),
    )
  }
}
