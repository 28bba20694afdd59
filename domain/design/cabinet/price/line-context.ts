// What the estimate lines of a water cabinet read of a flat's technical plan.

import type { RoomKind } from '../../../records/room.ts'
import type { Segment } from '../../../records/segments.ts'
import { fittedItem, type WaterCabinet } from '../../cabinet-contents/cabinet.ts'
import type { LeakProtection, WaterInletNode } from '../../plumbing/inlet.ts'
import type { PlumbingScheme } from '../../plumbing/scheme.ts'
import type { CabinetLayout } from '../layout.ts'

/** Plain nodes have no sensors in a cabinet. */
export type PricedLeak = Omit<LeakProtection, 'cabinetSensors' | 'sensorIds'> &
  Partial<Pick<LeakProtection, 'cabinetSensors'>>

type PricedInlet = Pick<WaterInletNode, 'roomId' | 'place' | 'assumed' | 'waters' | 'mount'> &
  Partial<Pick<WaterInletNode, 'items' | 'space' | 'rowsVariant' | 'outside'>> & {
    leak: PricedLeak | null
    /** Absent for a plain node without a cabinet. */
    cabinet?: WaterCabinet
  }

/** A flat's water supply, as far as the cabinet's price depends on it. */
export interface PricedScheme extends Pick<PlumbingScheme, 'system' | 'manifolds' | 'branches'> {
  inlet: PricedInlet
}

/** What is read of a technical plan. */
export interface PricedPlan {
  segment: Segment
  rooms: readonly { roomId: string; name: string; kind: RoomKind }[]
  plumbing: PricedScheme | null
}

/** What all lines of one cabinet share. */
export interface PricedCabinet {
  plan: PricedPlan
  scheme: PricedScheme
  cabinet: WaterCabinet
  /** Of the inlet; where a line goes unless it belongs to a heater. */
  roomId: string
  /** Over an installation only. */
  layout: CabinetLayout | null
}

/** The room of the water heater on the walls that the cabinet's own lines price; null without one. */
export function cabinetHeaterRoom({ inlet: { cabinet }, branches }: PricedScheme): string | null {
  const isPriced =
    cabinet && (cabinet.hotSource === 'gas_boiler' || fittedItem(cabinet, 'backup_heater'))
  const heater = isPriced ? branches.find(({ fixture }) => fixture === 'boiler') : undefined
  return heater?.roomId ?? null
}
