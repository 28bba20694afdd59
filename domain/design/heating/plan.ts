// The radiators of a flat, what the master does with each, and the pipes to those that are put in.
// Metres of rooms are without reserve, those of the flat with it. Sizes are whole millimetres.

import { segmentOfRoom } from '../../estimate/finishes.ts'
import { ceilTo } from '../../estimate/money.ts'
import { DEFAULT_SEGMENT, segmentRank } from '../../estimate/segments.ts'
import { formatNumberRu, pluralRu } from '../../language/words.ts'
import type { ProjectSpec } from '../../records/finishes.ts'
import type {
  RadiatorConnection,
  RadiatorKind,
  RadiatorWork,
  Room,
  WallElement,
} from '../../records/room.ts'
import type { Segment } from '../../records/segments.ts'
import { analysisOf } from '../../room/analysis.ts'
import type { ResolvedElement } from '../../room/elements.ts'
import {
  RADIATOR_DEFAULTS,
  radiatorConnectionOf,
  radiatorKindOf,
  radiatorSections,
  radiatorWidth,
  radiatorWorkOf,
} from '../../room/fittings.ts'
import { acceptedElement } from '../../room/kinds.ts'
import { sum } from '../../room/lists.ts'
import { metresFromRiser, type RiserOnWalls, riserOnWalls, toTenths } from '../along-walls.ts'
import { type PlumbingSystem, plumbingSystem, waterOutletsOf } from '../plumbing/fixtures.ts'
import type { DesignRoom } from '../project-rooms.ts'

/** Supply and return of one radiator together, where its riser is not on the walls. */
export const TYPICAL_RADIATOR_PIPE_M = 3
/** Per cent. */
export const HEATING_RESERVE = 10

/** Added to each of the two pipes of a radiator. */
const CONNECTION_M = 0.5
/** The middle of a side port from the radiator's top or bottom edge. */
const PORT_INSET = 50

export interface PlacedRadiator {
  elementId: string
  /** The number of its wall, from 1. */
  wall: number
  /** Null while the master has not chosen. */
  work: RadiatorWork | null
  kind: RadiatorKind
  connection: RadiatorConnection
  width: number
  /** Nobody measured the width. */
  widthAssumed: boolean
  /** Null for panels. */
  sections: number | null
  brackets: number
}

export interface RoomHeating {
  /** The project's id of the room. */
  roomId: string
  name: string
  segment: Segment
  radiators: readonly PlacedRadiator[]
  /** The number of the wall with the riser, from 1; null when lengths are typical ones. */
  riserWall: number | null
  pipeM: number
  /** Wall chase for hidden pipes. */
  strobeM: number
}

export interface HeatingPlan {
  segment: Segment
  pipe: 'pex16' | 'ppr20'
  /** Only those with radiators. */
  rooms: readonly RoomHeating[]
  totals: {
    radiators: number
    replace: number
    new: number
    reinstall: number
    /** The master has not chosen their work. */
    unset: number
    /** Replaced or new; the next three count among these. */
    installed: number
    sections: number
    panels: number
    bottom: number
  }
  /** Whole metres to buy, reserve included. */
  pipeM: number
  reservePct: number
  strobeM: number
  pressureTest: boolean
  warnings: readonly string[]
}

/** Without a system the flat gets the one of its water pipes. */
export function heatingPlan(
  rooms: readonly DesignRoom[],
  spec: ProjectSpec | null,
  system?: PlumbingSystem,
): HeatingPlan {
  const segment = spec?.segment ?? DEFAULT_SEGMENT
  const heated = rooms.flatMap((room) => roomHeating(room, spec) ?? [])
  const radiators = heated.flatMap((room) => room.radiators)
  const installed = radiators.filter(installsRadiator)
  const pipeM = sum(heated.map((room) => room.pipeM))
  const withWork = (work: RadiatorWork | null) =>
    radiators.filter((radiator) => radiator.work === work).length

  return {
    segment,
    pipe:
      (system ?? plumbingSystem(segment, waterOutletsOf(rooms))) === 'collector'
        ? 'pex16'
        : 'ppr20',
    rooms: heated,
    totals: {
      radiators: radiators.length,
      replace: withWork('replace'),
      new: withWork('new'),
      reinstall: withWork('reinstall'),
      unset: withWork(null),
      installed: installed.length,
      sections: sum(installed.map(({ sections }) => sections ?? 0)),
      panels: installed.filter(({ kind }) => kind === 'panel').length,
      bottom: installed.filter(({ connection }) => connection === 'bottom').length,
    },
    pipeM: ceilTo(pipeM * (1 + HEATING_RESERVE / 100), 1),
    reservePct: HEATING_RESERVE,
    strobeM: toTenths(sum(heated.map((room) => room.strobeM))),
    pressureTest: installed.length > 0,
    warnings: [...undecidedWarning(heated), ...noRiserWarning(heated)],
  }
}

function roomHeating({ id, room }: DesignRoom, spec: ProjectSpec | null): RoomHeating | null {
  const radiators = placedRadiators(room)
  if (radiators.length === 0) return null

  const segment = segmentOfRoom(spec, id)
  const analysis = analysisOf(room)
  const riser = riserOnWalls(analysis)
  const boxOf = ({ elementId }: PlacedRadiator) =>
    analysis.elements.find(({ element }) => element.id === elementId)

  const installed = radiators.filter(installsRadiator)
  const chased = hiddenHeatingPipes(segment)
    ? installed.filter(({ connection }) => connection === 'side')
    : []
  return {
    roomId: id,
    name: room.name,
    segment,
    radiators,
    riserWall: riser?.wall ?? null,
    pipeM: toTenths(sum(installed.map((radiator) => pipeMetres(riser, boxOf(radiator))))),
    strobeM: toTenths(sum(chased.map((radiator) => chaseMetres(boxOf(radiator))))),
  }
}

/** Supply and return along the walls from the riser to the nearer end of the radiator. */
function pipeMetres(riser: RiserOnWalls | null, radiator: ResolvedElement | undefined): number {
  if (!riser || !radiator) return TYPICAL_RADIATOR_PIPE_M

  const { offset, width } = radiator
  const ends = [offset, offset + width].map((end) => metresFromRiser(riser, radiator, end))
  return 2 * (Math.min(...ends) + CONNECTION_M)
}

/** From the floor up to the lower and to the upper side port. */
function chaseMetres({
  elevation,
  height,
}: Pick<ResolvedElement, 'elevation' | 'height'> = RADIATOR_DEFAULTS): number {
  return (elevation + PORT_INSET + (elevation + height - PORT_INSET)) / 1000
}

/** The radiators on the room's walls, besides those that only a photo shows. */
export function placedRadiators({ elements = [], walls }: Room): PlacedRadiator[] {
  return elements.flatMap((element) => {
    const wallIndex = walls.findIndex(({ id }) => id === element.wallId)
    const counts = element.type === 'radiator' && acceptedElement(element) && wallIndex >= 0
    return counts ? [placedRadiator(element, wallIndex + 1)] : []
  })
}

function placedRadiator(element: WallElement, wall: number): PlacedRadiator {
  const kind = radiatorKindOf(element)
  const width = radiatorWidth(element)
  return {
    elementId: element.id,
    wall,
    work: radiatorWorkOf(element),
    kind,
    connection: radiatorConnectionOf(element),
    width,
    widthAssumed: element.width === undefined,
    sections: kind === 'sectional' ? radiatorSections(width) : null,
    brackets: radiatorBrackets(kind, width),
  }
}

export function radiatorBrackets(kind: RadiatorKind, widthMm: number): number {
  if (kind === 'panel') return widthMm > 1600 ? 3 : 2
  return widthMm > 1200 ? 4 : 3
}

/** Whether pipes run in the screed and in wall chases, not along the walls in sight. */
export function hiddenHeatingPipes(segment: Segment): boolean {
  return segmentRank(segment) >= segmentRank('comfort')
}

/** Whether the crew puts a radiator in, and not only back. */
export function installsRadiator({ work }: Pick<PlacedRadiator, 'work'>): boolean {
  return work === 'replace' || work === 'new'
}

function undecidedWarning(rooms: readonly RoomHeating[]): string[] {
  const places = rooms.flatMap(({ name, radiators }) =>
    radiators.filter(({ work }) => work === null).map(({ wall }) => `${name}, стена ${wall}`),
  )
  const count = places.length
  if (count === 0) return []

  const radiators =
    count === 1
      ? 'радиатором'
      : `${count} ${pluralRu(count, 'радиатором', 'радиаторами', 'радиаторами')}`
  return [
    `Отопление: не выбрано, что делаем с ${radiators} (${places.join('; ')}) — в смете ${count === 1 ? 'его' : 'их'} нет. Мастер выбирает в приложении: замена, новый или снять и поставить обратно`,
  ]
}

function noRiserWarning(rooms: readonly RoomHeating[]): string[] {
  const names = rooms
    .filter(({ riserWall, radiators }) => riserWall === null && radiators.some(installsRadiator))
    .map(({ name }) => name)
  if (names.length === 0) return []

  const typical = formatNumberRu(TYPICAL_RADIATOR_PIPE_M)
  return [
    `Отопление: нет стояка на стенах (${names.join(', ')}) — трубы к радиаторам посчитаны по типовой длине ${typical} м на радиатор`,
  ]
}
