// How many low-voltage points a room gets by its quality class.

import { segmentRank } from '../../estimate/segments.ts'
import type { LowVoltageKind, RoomKind, WallElement } from '../../records/room.ts'
import type { Segment } from '../../records/segments.ts'
import { lowVoltageOf } from '../../room/fittings.ts'
import type { PlacementRoom } from './placement-room.ts'
import { lowVoltagePoint, type Spot } from './points.ts'

/** A kind that is left out is wanted nowhere. */
type LowVoltageNorm = Partial<Record<LowVoltageKind, number>>

/** From the simplest class to the finest. */
type ByClass = readonly [LowVoltageNorm, LowVoltageNorm, LowVoltageNorm, LowVoltageNorm]

const NONE: ByClass = [{}, {}, {}, {}]
const BEDROOM: ByClass = [{}, {}, { tv: 1, internet: 1 }, { tv: 1, internet: 2 }]
const HALL: ByClass = [{}, { intercom: 1 }, { intercom: 1 }, { intercom: 1, camera: 1, wifi: 1 }]

const NORMS: Record<RoomKind, ByClass> = {
  living: [
    { tv: 1 },
    { tv: 1, internet: 1 },
    { tv: 1, internet: 2 },
    { tv: 1, internet: 3, wifi: 1 },
  ],
  bedroom: BEDROOM,
  other: BEDROOM,
  kitchen: [{}, {}, { tv: 1 }, { tv: 1 }],
  hall: HALL,
  corridor: HALL,
  bathroom: NONE,
  toilet: NONE,
  balcony: NONE,
}

const REASONS: Record<LowVoltageKind, string> = {
  internet: 'Интернет-розетка RJ45 — кабель UTP от слаботочного щита',
  tv: 'ТВ-розетка в ТВ-зоне — коаксиальный кабель от слаботочного щита',
  intercom: 'Домофон у входной двери, 1500 мм',
  wifi: 'Точка Wi-Fi под потолком — кабель UTP с питанием PoE',
  camera: 'Камера над входной дверью',
  leak_sensor: 'Датчик протечки',
  other: 'Слаботочная точка',
}

/** How many points of each kind the room should have: { tv: 1, internet: 2 }. */
export function lowVoltageNorm(kind: RoomKind, segment: Segment): LowVoltageNorm {
  return NORMS[kind][segmentRank(segment)] ?? {}
}

/** Whether the room has fewer such points than its norm. */
export function lacksLowVoltage(
  { placer, room, kind, segment }: PlacementRoom,
  lowVoltage: LowVoltageKind,
): boolean {
  const wanted = lowVoltageNorm(kind, segment)[lowVoltage] ?? 0
  const isSame = (element: WallElement): boolean =>
    element.type === 'lowvoltage' && lowVoltageOf(element) === lowVoltage
  const elements = [...(room.elements ?? []), ...placer.proposals.map(({ element }) => element)]
  return elements.filter(isSame).length < wanted
}

/** Proposes the point near the spot while the room lacks one. */
export function lowVoltageAt(context: PlacementRoom, lowVoltage: LowVoltageKind, spot: Spot): void {
  if (!lacksLowVoltage(context, lowVoltage)) return

  const reason = `${REASONS[lowVoltage]} — класс ${context.classText}`
  context.placer.place(lowVoltagePoint(lowVoltage), spot, reason)
}
