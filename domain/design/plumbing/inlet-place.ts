// Where water enters a flat and its cabinet stands: as the crew marked it, else beside the risers.

import type { ProjectTechPlan, TechPlanPlace } from '../../records/tech-plan.ts'
import type { CabinetMount, CabinetSpaceDoc } from '../../records/water-cabinet.ts'
import { DEFAULT_INLET_ELEVATION } from '../../routes/routes.ts'
import {
  type CabinetPlaceChoice,
  cabinetMountByRule,
  cabinetPlaceChoices,
} from '../cabinet/places.ts'
import { overInstallationElevation } from '../cabinet/space.ts'
import { type DesignRoom, markedPlace } from '../project-rooms.ts'

export interface InletChoice {
  /** Its room goes by the project's id. */
  place: TechPlanPlace | null
  /** Nobody marked the place. */
  assumed: boolean
  mount: CabinetMount
  /** Nobody chose the mount. */
  mountAssumed: boolean
  /** Places that suit, the best ones first. */
  choices: readonly CabinetPlaceChoice[]
}

/** `roomIds` are the rooms that may have the inlet. */
export function inletChoice(
  rooms: readonly DesignRoom[],
  roomIds: ReadonlySet<string>,
  doc: ProjectTechPlan | null,
): InletChoice {
  const { mount: wanted, space } = doc?.waterCabinet ?? {}
  const choices = cabinetPlaceChoices(rooms, roomIds, space)
  const mountAssumed = wanted === undefined

  const marked = markedInlet(rooms, doc)
  if (marked) return { ...marked, assumed: false, mountAssumed, choices }

  const choice = choices.find(({ mount }) => mount === wanted) ?? choices[0]
  if (!choice) {
    return { place: null, assumed: false, mount: wanted ?? 'floor', mountAssumed, choices }
  }
  const mount = wanted ?? choice.mount
  const place =
    mount === choice.mount
      ? choice.place
      : { ...choice.place, elevation: mountElevation(mount, space) }
  return { place, assumed: true, mount, mountAssumed, choices }
}

/** Null while nobody marked it. Over an installation it has a height, on the floor none. */
export function markedInlet(
  rooms: readonly DesignRoom[],
  doc: ProjectTechPlan | null,
): { place: TechPlanPlace; mount: CabinetMount } | null {
  const marked = markedPlace(rooms, doc?.waterInlet)
  if (!marked) return null

  const { mount: wanted, space } = doc?.waterCabinet ?? {}
  const { roomId, wallId, offset, elevation = overInstallationElevation(space) } = marked
  const mount = wanted ?? cabinetMountByRule(rooms, marked)
  const place = { roomId, wallId, offset, ...(mount === 'over_installation' && { elevation }) }
  return { place, mount }
}

function mountElevation(mount: CabinetMount, space: CabinetSpaceDoc | undefined): number {
  return mount === 'floor' ? DEFAULT_INLET_ELEVATION : overInstallationElevation(space)
}
