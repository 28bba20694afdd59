// What is placed on walls, where, and the record that it becomes. Millimetres: `u` along a wall from its
// start to the middle of a point, `z` above the floor.

import type {
  DedicatedLine,
  ElementType,
  LowVoltageKind,
  PlumbingFixture,
  SwitchKind,
  WallElement,
} from '../../records/room.ts'
import type { ProposalCategory } from '../../records/tech-plan-exchange.ts'

/** Sockets above the skirting, and those behind a television on the wall. */
export const LOW_Z = 300
export const TV_Z = 1150

/** What to place. */
export interface PointSpec {
  category: Exclude<ProposalCategory, 'ceiling'>
  type: ElementType
  gang?: number
  dedicatedLine?: DedicatedLine
  lowVoltage?: LowVoltageKind
  switchKind?: SwitchKind
  fixture?: PlumbingFixture
  /** Instead of one that follows from the place. */
  id?: string
}

export interface PointProposal {
  id: string
  category: PointSpec['category']
  element: WallElement
  /** Why it stands there and by which norm, in Russian. */
  reason: string
}

export interface Spot {
  wallId: string
  u: number
  z: number
}

/** A wanted spot, and how far along the wall another one may be looked for. */
export interface Place extends Spot {
  maxShift?: number
  /** To one side only. */
  dir?: 1 | -1
}

export const LIGHT: PointSpec = { category: 'light', type: 'light' }

/** Sockets side by side in one frame. */
export function plainSocket(gang: number): PointSpec {
  return { category: 'socket', type: 'socket', gang }
}

/** The outlet of an appliance that has a power line of its own. */
export function lineSocket(dedicatedLine: DedicatedLine): PointSpec {
  return { category: 'line', type: 'socket', dedicatedLine }
}

export function lowVoltagePoint(lowVoltage: LowVoltageKind): PointSpec {
  return { category: 'lowvoltage', type: 'lowvoltage', lowVoltage }
}

/** The unconfirmed element that a proposal adds to its room. Only an LED strip has a length. */
export function elementAt(spec: PointSpec, spot: Spot, id: string, length?: number): WallElement {
  const { type, gang = 1, dedicatedLine, lowVoltage, switchKind, fixture } = spec
  return {
    id,
    type,
    wallId: spot.wallId,
    offset: Math.round(spot.u),
    elevation: Math.round(spot.z),
    ...(length !== undefined && { width: Math.round(length) }),
    ...(gang > 1 && { gang }),
    ...(dedicatedLine && { dedicatedLine }),
    ...(lowVoltage && { lowVoltage }),
    ...(switchKind && { switchKind }),
    ...(fixture && { fixture }),
    confirmed: false,
    source: { kind: 'norm_auto' },
  }
}
