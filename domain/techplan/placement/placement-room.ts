// All that the steps of placing a room's points read. Ranks of classes: economy 0 to elite 3.

import type { CabinetPower } from '../../design/cabinet/power.ts'
import type { Doorway } from '../../design/doorways.ts'
import type { RoomNormPoints } from '../../design/room-norms.ts'
import type { Room, RoomKind } from '../../records/room.ts'
import type { Segment } from '../../records/segments.ts'
import type { KitchenLayout } from './kitchen-layout.ts'
import type { RoomPlacer } from './placer.ts'
import type { RoomNeeds } from './room-needs.ts'

export const STANDARD = 1
export const COMFORT = 2
export const ELITE = 3

export interface PlacementRoom {
  /** Project-room id. */
  id: string
  room: Room
  kind: RoomKind
  segment: Segment
  rank: number
  /** «Комфорт» */
  classText: string
  norm: RoomNormPoints
  /** Points of light, by norm and on the walls. */
  lights: number
  placer: RoomPlacer
  needs: RoomNeeds
  /** Of a hall or corridor: the door by which one enters the flat. */
  entrance: Doorway | null
  /** By which one comes into the room. */
  mainDoor: Doorway | null
  /** Null before the first switch, and where none was proposed. */
  doorSwitch: DoorSwitch | null
  /** Of a kitchen; null also where no wall is free for it. */
  worktop: KitchenLayout | null
  washerPlace: WasherPlace
  /** Of the flat's water cabinet; null in a flat without plumbing. */
  power: CabinetPower | null
}

/** A switch that was proposed at a door; further controls go beside it. */
export interface DoorSwitch {
  door: Doorway
  u: number
}

/**
 * standing: the flat has a washer. here, elsewhere: a new one goes into this or another bathroom.
 * unknown: no bathroom has plumbing yet.
 */
export type WasherPlace = 'standing' | 'here' | 'elsewhere' | 'unknown'
