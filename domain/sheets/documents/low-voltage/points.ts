// The low-voltage points of a flat, as the scheme of its panel lists them.

import type { LowVoltageKind } from '../../../records/room.ts'
import { lowVoltageOf } from '../../../room/fittings.ts'
import type { PlanSymbolKind } from '../../base/point-symbols.ts'
import type { SheetRoom } from '../../plans/flat-blocks.ts'

export type CabledKind = Exclude<LowVoltageKind, 'leak_sensor'>

export interface LowVoltageEndpoint {
  kind: CabledKind
  /** Project-room id. */
  roomId: string
  /** The room's name. */
  room: string
  /** From 1; 0 when the room has no such wall. */
  wallNo: number
}

export interface LowVoltageRows {
  rj45: readonly LowVoltageEndpoint[]
  tv: readonly LowVoltageEndpoint[]
  intercom: readonly LowVoltageEndpoint[]
  /** How many leak sensors: their cables lead to another controller. */
  leak: number
}

export const ENDPOINT_LOOKS: Record<CabledKind, { label: string; symbol: PlanSymbolKind }> = {
  internet: { label: 'Розетка RJ45', symbol: 'internet' },
  wifi: { label: 'Точка доступа Wi-Fi (PoE)', symbol: 'internet' },
  camera: { label: 'Камера (PoE)', symbol: 'internet' },
  other: { label: 'Слаботочная розетка', symbol: 'lv_other' },
  tv: { label: 'Розетка ТВ', symbol: 'tv' },
  intercom: { label: 'Трубка домофона', symbol: 'intercom' },
}

/** Room by room, confirmed or not. */
export function lowVoltageRows(rooms: readonly SheetRoom[]): LowVoltageRows {
  const points = rooms.flatMap(({ id: roomId, room }) =>
    (room.elements ?? [])
      .filter(({ type }) => type === 'lowvoltage')
      .map((element) => ({
        kind: lowVoltageOf(element),
        roomId,
        room: room.name,
        wallNo: room.walls.findIndex(({ id }) => id === element.wallId) + 1,
      })),
  )
  const cabled = points.flatMap((point) => {
    const { kind } = point
    return kind === 'leak_sensor' ? [] : [{ ...point, kind }]
  })
  return {
    rj45: cabled.filter(({ kind }) => kind !== 'tv' && kind !== 'intercom'),
    tv: cabled.filter(({ kind }) => kind === 'tv'),
    intercom: cabled.filter(({ kind }) => kind === 'intercom'),
    leak: points.length - cabled.length,
  }
}
