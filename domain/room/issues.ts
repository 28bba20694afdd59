// The record of one open question about a room, and the Russian names of wall elements
// that questions, drawings and estimates use.

import type { ElementType, Room, WallElement } from '../records/room.ts'
import { LOW_VOLTAGE_SPECS, lowVoltageOf } from './fittings.ts'
import { fixtureOf, onInstallation, PLUMBING_FIXTURES, RISER_MEDIA } from './plumbing.ts'

export type IssueCode =
  | 'room_too_few_walls'
  | 'diagonal_invalid'
  | 'wall_length_missing'
  | 'room_not_closed'
  | 'angles_inconsistent'
  | 'measurements_inconsistent'
  | 'contour_self_intersecting'
  | 'wall_length_derived'
  | 'ceiling_height_missing'
  | 'element_wall_missing'
  | 'element_unconfirmed'
  | 'element_field_missing'
  | 'radiator_work_missing'
  | 'element_out_of_bounds'
  | 'elements_overlap'
  | 'ceiling_light_out_of_room'
  | 'ceiling_light_near_wall'
  | 'photo_suggestion'
  | 'points_unchecked'

export type IssueSeverity = 'error' | 'warning' | 'info'

/** What to fill in or measure again to settle an issue. */
export type IssueField =
  'length' | 'diagonal' | 'ceilingHeight' | 'offset' | 'width' | 'height' | 'elevation' | 'depth'

export interface RoomIssue {
  code: IssueCode
  severity: IssueSeverity
  roomId: string
  wallId?: string
  elementId?: string
  ceilingLightId?: string
  suggestionId?: string
  field?: IssueField
  data?: Readonly<Record<string, number>>
  /** To the crew; begins with the room's name. */
  message: string
}

/** Boxes may pass a wall's ends, its top or one another by this much without a question. */
export const ELEMENT_TOLERANCE_MM = 10

const SEVERITY_RANK: Record<IssueSeverity, number> = { error: 0, warning: 1, info: 2 }

export const ELEMENT_NAMES: Record<ElementType, string> = {
  window: 'окно',
  door: 'дверь',
  opening: 'проём',
  radiator: 'радиатор',
  riser: 'стояк',
  vent: 'вентканал',
  box: 'короб',
  heating_pipe: 'труба отопления',
  socket: 'розетка',
  switch: 'выключатель',
  light: 'выход под свет',
  plumbing: 'сантехника',
  lowvoltage: 'слаботочная точка',
  led: 'LED-лента',
}

export const ELEMENT_GENITIVES: Record<ElementType, string> = {
  window: 'окна',
  door: 'двери',
  opening: 'проёма',
  radiator: 'радиатора',
  riser: 'стояка',
  vent: 'вентканала',
  box: 'короба',
  heating_pipe: 'трубы отопления',
  socket: 'розетки',
  switch: 'выключателя',
  light: 'выхода под свет',
  plumbing: 'сантехники',
  lowvoltage: 'слаботочной точки',
  led: 'LED-ленты',
}

/** The element's name as the crew would say it: «раковина», «стояк воды», «окно». */
export function elementName(element: WallElement): string {
  return nameIn('name', ELEMENT_NAMES, element)
}

export function elementGenitive(element: WallElement): string {
  return nameIn('genitive', ELEMENT_GENITIVES, element)
}

function nameIn(
  form: 'name' | 'genitive',
  byType: Record<ElementType, string>,
  element: WallElement,
): string {
  switch (element.type) {
    case 'plumbing': {
      const fixture = PLUMBING_FIXTURES[fixtureOf(element)][form]
      return onInstallation(element) ? `${fixture} на инсталляции` : fixture
    }
    case 'lowvoltage':
      return LOW_VOLTAGE_SPECS[lowVoltageOf(element)][form]
    case 'riser':
      return element.medium ? RISER_MEDIA[element.medium][form] : byType.riser
    default:
      return byType[element.type]
  }
}

/** How the crew counts a wall: the first one is 1. */
export function wallNumber(room: Room, wallId: string): number {
  return room.walls.findIndex(({ id }) => id === wallId) + 1
}

/** Begins a message about one wall: «Кухня, стена 2: ». */
export function wallPrefix(room: Room, wallId: string): string {
  return `${room.name}, стена ${wallNumber(room, wallId)}: `
}

/** Errors first; issues of one severity keep the order in which they were found. */
export function bySeverity(issues: readonly RoomIssue[]): RoomIssue[] {
  return [...issues].sort((a, b) => SEVERITY_RANK[a.severity] - SEVERITY_RANK[b.severity])
}
