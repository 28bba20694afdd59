// What is asked of each kind of wall element, a row a kind. The lists in room/, drawing/, the site
// edits and the app derive from this table, so a new kind does not compile until it has answered
// every question here.

import type { ElementType } from '../records/room.ts'
import type { SiteEditableType } from '../records/site-edits.ts'

/** What a thing on a wall is to those dragged past it. */
export type DragObstacle = 'door' | 'window' | 'opening' | 'radiator' | 'box'

interface KindFacts {
  /** Its offset is measured to its centre, not to its left edge. */
  measuredToCentre: boolean
  /** A small fitting whose height is measured to its centre too. */
  point: boolean
  /** Cuts through the wall. */
  opening: boolean
  /** One walks through it. */
  walkedThrough: boolean
  /** Stands out of the wall and takes floor area. */
  standsOut: boolean
  /** A finger brings it to a wall and moves it there. */
  draggable: boolean
  /** The web client adds, changes and deletes it. */
  editedOnSite: boolean
  /** What dragged things keep off as; null when it is in nobody's way. */
  obstacle: DragObstacle | null
  /** On a wall's elevation, higher kinds are painted over lower ones. */
  paintingOrder: number
  /** Names and sizes on the elevation may stand over it. */
  underTexts: boolean
  /** Its heights stand in a chain of their own beside it. */
  ownHeightChain: boolean
  /** The plan shows its depth to scale. */
  deepOnPlan: boolean
}

/** The list of kinds that the site may edit is a record of its own: both say the same. */
type KindTable = {
  [Type in ElementType]: KindFacts & {
    editedOnSite: Type extends SiteEditableType ? true : false
  }
}

export const ELEMENT_KINDS = {
  window: {
    measuredToCentre: false,
    point: false,
    opening: true,
    walkedThrough: false,
    standsOut: false,
    draggable: false,
    editedOnSite: false,
    obstacle: 'window',
    paintingOrder: 1,
    underTexts: false,
    ownHeightChain: true,
    deepOnPlan: false,
  },
  door: {
    measuredToCentre: false,
    point: false,
    opening: true,
    walkedThrough: true,
    standsOut: false,
    draggable: false,
    editedOnSite: false,
    obstacle: 'door',
    paintingOrder: 2,
    underTexts: false,
    ownHeightChain: true,
    deepOnPlan: false,
  },
  opening: {
    measuredToCentre: false,
    point: false,
    opening: true,
    walkedThrough: true,
    standsOut: false,
    draggable: false,
    editedOnSite: false,
    obstacle: 'opening',
    paintingOrder: 3,
    underTexts: false,
    ownHeightChain: true,
    deepOnPlan: false,
  },
  box: {
    measuredToCentre: false,
    point: false,
    opening: false,
    walkedThrough: false,
    standsOut: true,
    draggable: false,
    editedOnSite: false,
    obstacle: 'box',
    paintingOrder: 4,
    underTexts: false,
    ownHeightChain: false,
    deepOnPlan: true,
  },
  vent: {
    measuredToCentre: false,
    point: false,
    opening: false,
    walkedThrough: false,
    standsOut: true,
    draggable: false,
    editedOnSite: false,
    obstacle: 'box',
    paintingOrder: 5,
    underTexts: false,
    ownHeightChain: false,
    deepOnPlan: true,
  },
  riser: {
    measuredToCentre: false,
    point: false,
    opening: false,
    walkedThrough: false,
    standsOut: false,
    draggable: false,
    editedOnSite: false,
    obstacle: 'box',
    paintingOrder: 9,
    underTexts: false,
    ownHeightChain: false,
    deepOnPlan: true,
  },
  radiator: {
    measuredToCentre: false,
    point: false,
    opening: false,
    walkedThrough: false,
    standsOut: false,
    draggable: false,
    editedOnSite: false,
    obstacle: 'radiator',
    paintingOrder: 6,
    underTexts: false,
    ownHeightChain: true,
    deepOnPlan: true,
  },
  heating_pipe: {
    measuredToCentre: false,
    point: false,
    opening: false,
    walkedThrough: false,
    standsOut: false,
    draggable: false,
    editedOnSite: false,
    obstacle: null,
    paintingOrder: 7,
    underTexts: true,
    ownHeightChain: false,
    deepOnPlan: false,
  },
  socket: {
    measuredToCentre: true,
    point: true,
    opening: false,
    walkedThrough: false,
    standsOut: false,
    draggable: true,
    editedOnSite: true,
    obstacle: null,
    paintingOrder: 11,
    underTexts: false,
    ownHeightChain: false,
    deepOnPlan: false,
  },
  switch: {
    measuredToCentre: true,
    point: true,
    opening: false,
    walkedThrough: false,
    standsOut: false,
    draggable: true,
    editedOnSite: true,
    obstacle: null,
    paintingOrder: 12,
    underTexts: false,
    ownHeightChain: false,
    deepOnPlan: false,
  },
  light: {
    measuredToCentre: true,
    point: true,
    opening: false,
    walkedThrough: false,
    standsOut: false,
    draggable: true,
    editedOnSite: true,
    obstacle: null,
    paintingOrder: 13,
    underTexts: false,
    ownHeightChain: false,
    deepOnPlan: false,
  },
  lowvoltage: {
    measuredToCentre: true,
    point: true,
    opening: false,
    walkedThrough: false,
    standsOut: false,
    draggable: true,
    editedOnSite: true,
    obstacle: null,
    paintingOrder: 14,
    underTexts: false,
    ownHeightChain: false,
    deepOnPlan: false,
  },
  plumbing: {
    measuredToCentre: true,
    point: false,
    opening: false,
    walkedThrough: false,
    standsOut: false,
    draggable: true,
    editedOnSite: true,
    obstacle: null,
    paintingOrder: 10,
    underTexts: false,
    ownHeightChain: false,
    deepOnPlan: false,
  },
  led: {
    measuredToCentre: false,
    point: false,
    opening: false,
    walkedThrough: false,
    standsOut: false,
    draggable: true,
    editedOnSite: true,
    obstacle: null,
    paintingOrder: 8,
    underTexts: false,
    ownHeightChain: false,
    deepOnPlan: false,
  },
} as const satisfies KindTable

type Question = {
  [Name in keyof KindFacts]: KindFacts[Name] extends boolean ? Name : never
}[keyof KindFacts]

/** The kinds that answer yes, in the order of the table. */
export function kindsWhere(question: Question): readonly ElementType[] {
  const kinds = Object.keys(ELEMENT_KINDS) as ElementType[]
  return kinds.filter((kind) => ELEMENT_KINDS[kind][question])
}

/** The same as a type, for tables with a row for each of them. */
export type KindsWhere<Asked extends Question> = {
  [Type in ElementType]: (typeof ELEMENT_KINDS)[Type][Asked] extends true ? Type : never
}[ElementType]
