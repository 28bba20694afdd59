// The water cabinet that a flat needs, from what stands on its walls.

import { roomKindOf } from '../../estimate/room-kind.ts'
import { DEFAULT_SEGMENT } from '../../estimate/segments.ts'
import type { ProjectSpec } from '../../records/finishes.ts'
import type { ProjectTechPlan } from '../../records/tech-plan.ts'
import { isLeakSensor } from '../../room/fittings.ts'
import { acceptedElement } from '../../room/kinds.ts'
import { fixtureOf } from '../../room/plumbing.ts'
import { type WaterCabinet, waterCabinet } from '../cabinet-contents/cabinet.ts'
import type { DesignRoom } from '../project-rooms.ts'
import type { PlumbingPlan } from './plan.ts'

/** `sensorIds` are the leak sensors on the flat's walls. */
export function waterCabinetFor(
  rooms: readonly DesignRoom[],
  spec: Pick<ProjectSpec, 'segment'> | null | undefined,
  doc: ProjectTechPlan | null | undefined,
  plan: PlumbingPlan,
  sensorIds: readonly string[],
): WaterCabinet {
  const heaterRooms = rooms.filter(({ room }) =>
    room.elements?.some(
      (element) =>
        element.type === 'plumbing' && fixtureOf(element) === 'boiler' && acceptedElement(element),
    ),
  )
  return waterCabinet({
    segment: spec?.segment ?? DEFAULT_SEGMENT,
    doc: doc?.waterCabinet,
    inletHot: doc?.waterInlet?.hot,
    hasHeaterFixture: heaterRooms.length > 0,
    hasHotOutlets: plan.totals.hot > 0,
    wallSensors: sensorIds.length,
    heaterInWetRoom: heaterRooms.some(({ room }) =>
      ['bathroom', 'toilet'].includes(roomKindOf(room)),
    ),
  })
}

/** The leak sensors on the walls, also those that only a photo shows. */
export function leakSensorIds(rooms: readonly DesignRoom[]): string[] {
  return rooms
    .flatMap(({ room }) => room.elements ?? [])
    .filter(isLeakSensor)
    .map(({ id }) => id)
}
