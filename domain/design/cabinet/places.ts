// Where the water cabinet may stand: above a toilet's installation when the water risers run behind
// it, otherwise on the floor beside them. Millimetres along the wall from its start.

import { roomKindOf } from '../../estimate/room-kind.ts'
import type { Room, RoomKind, WallElement } from '../../records/room.ts'
import type { TechPlanPlace } from '../../records/tech-plan.ts'
import type { CabinetMount, CabinetSpaceDoc } from '../../records/water-cabinet.ts'
import { analysisOf } from '../../room/analysis.ts'
import type { ResolvedElement } from '../../room/elements.ts'
import { clamp } from '../../room/geometry.ts'
import { acceptedElement } from '../../room/kinds.ts'
import { onInstallation, riserDiameter } from '../../room/plumbing.ts'
import { DEFAULT_INLET_ELEVATION } from '../../routes/routes.ts'
import { type DesignRoom, findProjectRoom } from '../project-rooms.ts'
import {
  overInstallationElevation,
  RISER_NEAR_TOILET_MM,
  standsBehind,
  waterRisers,
} from './space.ts'

export interface CabinetPlaceChoice {
  place: Required<TechPlanPlace>
  /** The project's id of the room. */
  roomId: string
  roomName: string
  mount: CabinetMount
  /** Why here, in Russian. */
  reason: string
  /** The water riser that the place belongs to. */
  riserId: string
  /** The toilet below the cabinet; null on the floor. */
  toiletId: string | null
}

/** What to tell the crew where there is no choice. */
export const CABINET_PLACE_HINT = 'Отметьте стояки воды — по фото или голосом'
export const OVER_INSTALLATION_REASON =
  'Стояки воды за унитазом на инсталляции — шкаф над инсталляцией, как обычно делают'
export const MAX_PLACE_CANDIDATES = 3

/** Rooms of other kinds come last. */
const PREFERRED_KINDS: readonly RoomKind[] = ['bathroom', 'toilet', 'kitchen']
const TOILET_KINDS: readonly RoomKind[] = ['bathroom', 'toilet']

/** The best places first, at most three and one a room; `roomIds` are the rooms that may have it. */
export function cabinetPlaceChoices(
  rooms: readonly DesignRoom[],
  roomIds: ReadonlySet<string>,
  space?: CabinetSpaceDoc,
): CabinetPlaceChoice[] {
  const choices = byPreference(rooms.filter(({ id }) => roomIds.has(id))).flatMap((entry) => {
    const risers = waterRisers(entry.room)
    return overInstallationChoice(entry, risers, space) ?? floorChoice(entry, risers) ?? []
  })
  return [
    ...choices.filter(({ mount }) => mount === 'over_installation'),
    ...choices.filter(({ mount }) => mount === 'floor'),
  ].slice(0, MAX_PLACE_CANDIDATES)
}

/** How a cabinet stands at a place that the crew chose without saying so. */
export function cabinetMountByRule(
  rooms: readonly DesignRoom[],
  place: TechPlanPlace,
): CabinetMount {
  const entry = findProjectRoom(rooms, place.roomId)
  const overToilet =
    entry &&
    installedToilets(entry).some(
      (toilet) =>
        toilet.element.wallId === place.wallId &&
        Math.abs(middleOf(toilet) - place.offset) <= RISER_NEAR_TOILET_MM,
    )
  return overToilet ? 'over_installation' : 'floor'
}

/** Bathrooms, toilets, kitchens, then the rest; the order within a kind stays. */
export function byPreference<Entry extends DesignRoom>(rooms: readonly Entry[]): Entry[] {
  const rank = ({ room }: Entry) => {
    const index = PREFERRED_KINDS.indexOf(roomKindOf(room))
    return index < 0 ? PREFERRED_KINDS.length : index
  }
  return [...rooms].sort((a, b) => rank(a) - rank(b))
}

function overInstallationChoice(
  entry: DesignRoom,
  risers: readonly WallElement[],
  space: CabinetSpaceDoc | undefined,
): CabinetPlaceChoice | null {
  const { id, room } = entry
  if (!TOILET_KINDS.includes(roomKindOf(room))) return null

  for (const toilet of installedToilets(entry)) {
    const { wallId } = toilet.element
    const middle = middleOf(toilet)
    const riser = risers.find((riser) => standsBehind(room, riser, wallId, middle))
    if (!riser) continue

    const elevation = overInstallationElevation(space)
    return {
      place: { roomId: id, wallId, offset: onWall(room, wallId, middle), elevation },
      roomId: id,
      roomName: room.name,
      mount: 'over_installation',
      reason: OVER_INSTALLATION_REASON,
      riserId: riser.id,
      toiletId: toilet.element.id,
    }
  }
  return null
}

function floorChoice(
  { id, room }: DesignRoom,
  [riser]: readonly WallElement[],
): CabinetPlaceChoice | null {
  if (!riser) return null

  const offset = onWall(room, riser.wallId, (riser.offset ?? 0) + riserDiameter(riser) / 2)
  return {
    place: { roomId: id, wallId: riser.wallId, offset, elevation: DEFAULT_INLET_ELEVATION },
    roomId: id,
    roomName: room.name,
    mount: 'floor',
    reason: `Ближайшее место у стояков воды (${room.name})`,
    riserId: riser.id,
    toiletId: null,
  }
}

/** In whole millimetres; a place measured past an end of its wall counts as that end. */
function onWall(room: Room, wallId: string, offset: number): number {
  const wall = analysisOf(room).solved.walls.find((solved) => solved.wallId === wallId)
  return clamp(Math.round(offset), 0, wall?.length ?? Number.POSITIVE_INFINITY)
}

function installedToilets({ room }: DesignRoom): ResolvedElement[] {
  return analysisOf(room).elements.filter(
    ({ element }) => onInstallation(element) && acceptedElement(element),
  )
}

function middleOf({ center, offset, width }: ResolvedElement): number {
  return center ?? offset + width / 2
}
