// A circuit group of the distribution panel: what one breaker feeds, and by which cable.
// `key` stays the same while rooms and edits do; `number` is only the group's place in the panel.

import type { DedicatedLine } from '../../records/room.ts'
import type {
  BreakerCurve,
  CableSection,
  GroupKind,
  GroupProtection,
  RcdMa,
} from '../../records/tech-plan.ts'

/** One thing that a group feeds. */
export interface GroupItem {
  /** Project-room id. */
  roomId: string
  /** The placed socket, wall light, ceiling light or switch; null for points known only by count. */
  elementId: string | null
  /** Socket gangs; 1 for a light, a dedicated line and an LED driver; 0 for a switch. */
  points: number
  /** Metres of cable that the norm formulas give this item. */
  routeM: number
  /** Of lights, LED drivers and lines with a known rating. */
  watts?: number
}

export interface Breaker {
  amps: number
  curve: BreakerCurve
  poles: 1 | 2
}

export interface CircuitGroup {
  /** "sockets:kitchen:1", "light:2", "line:ROOM:oven", "line:ROOM:oven:2", "led:1" or "custom:…". */
  key: string
  /** From 1, in the panel's order. */
  number: number
  kind: GroupKind
  label: string
  /** The appliance of a room's dedicated line; null for all other groups. */
  line: DedicatedLine | null
  /** Project-room ids of the items, each once. */
  roomIds: readonly string[]
  elementIds: readonly string[]
  items: readonly GroupItem[]
  points: number
  watts: number
  breaker: Breaker
  protection: GroupProtection
  /** Null without protection. */
  rcdMa: RcdMa | null
  /** The shared RCD in the panel; null until the panel is composed, and for all other groups. */
  rcdId: string | null
  cable: CableSection
  /** Rounded to 0.1. */
  lengthM: number
  /** Whether any routed metres went into `lengthM`. */
  lengthBy: 'route' | 'formula'
  /** Serves a wet room or an appliance with water. */
  wet: boolean
  /** The crew changed the group's settings or moved a point into or out of it. */
  edited: boolean
}
