// One wall of a solved room seen face-on from inside, its start corner on the left:
// elements, their names, and chains of sizes around the wall.
// x is the distance along the wall, y the distance below its top edge.

import type { ElementType, Room } from '../records/room.ts'
import { ELEMENT_KINDS } from '../room/element-kinds.ts'
import { type ResolvedElement, resolveElements } from '../room/elements.ts'
import { FALLBACK_WALL_HEIGHT, wallHeight } from '../room/kinds.ts'
import type { Box } from '../room/outlines.ts'
import { onInstallation } from '../room/plumbing.ts'
import type { SolvedRoom } from '../room/solver.ts'
import { defaultTextSize, fitViewBox, shapeBox, unionBox } from './boxes.ts'
import { pointTags } from './dimensions.ts'
import { lengthApprox } from './element-marks.ts'
import { heightChains, lengthChains, wallHeightChain } from './elevation-chains.ts'
import { fixtureLabel, radiatorLabel, riserLabel, withoutFinsUnder } from './elevation-labels.ts'
import { elevationElement, installationFrame, type WallFace } from './elevation-symbols.ts'
import { LABEL_WEIGHT, LabelPlacer } from './label-placer.ts'
import { type Drawing, rect, type Shape, shapeMarks, type TextShape } from './shapes.ts'

export interface ElevationOptions {
  /** Size of ordinary texts, mm. */
  textSize?: number
  /** Short texts beside elements, by their ids. */
  tags?: ReadonlyMap<string, string>
}

interface DrawnElement {
  resolved: ResolvedElement
  /**
   * Not final after drawing: `drawLabels` replaces the shapes of a radiator when a word is written
   * on or near it.
   */
  shapes: Shape[]
}

/** Throws when the room or its outline lacks the wall. */
export function elevationDrawing(
  room: Room,
  solved: SolvedRoom,
  wallId: string,
  options: ElevationOptions = {},
): Drawing {
  // Both records are needed: the solved wall gives the length, the room's own wall the height.
  const solvedWall = solved.walls.find((wall) => wall.wallId === wallId)
  const wall = room.walls.find(({ id }) => id === wallId)
  if (!solvedWall || !wall) throw new Error(`Нет стены «${wallId}» в комнате «${room.id}»`)

  const { length } = solvedWall
  const ownHeight = wallHeight(room, wall)
  const height = ownHeight ?? FALLBACK_WALL_HEIGHT
  const noHeight = ownHeight === undefined
  const derived = lengthApprox(solvedWall)
  // Without a given size, the text follows the longer side of the wall. The placer's clearance,
  // the margins and the symbols' least sizes all scale with it.
  const textSize = options.textSize ?? defaultTextSize(Math.max(length, height))
  const face: WallFace = {
    length,
    height,
    textSize,
    placer: new LabelPlacer(0.15 * textSize, LABEL_WEIGHT),
  }

  // The sort sets what is painted over what, and also the order in which elements reserve their
  // boxes and, within one type, get their names. Filtering first makes a new array, so sorting
  // leaves the resolved list alone.
  const elements = resolveElements(room, solved)
    .filter(({ element }) => element.wallId === wallId)
    .sort((a, b) => paintingOrder(a) - paintingOrder(b))
  // These frames reserve nothing in the placer, so words may be written over them. They are
  // painted before all elements.
  const frames = elements
    .filter(({ element }) => onInstallation(element))
    .map((resolved) => installationFrame(resolved, face))

  // Each step takes its places from what the steps before it left free.
  const drawn = elements.map((resolved) => drawElement(resolved, face))
  const tags = options.tags ? elementTags(drawn, options.tags, face) : []
  const heights = heightChains(elements, face)
  // Must run before `items` is put together, because it swaps the shapes of labelled radiators
  // inside `drawn`. Collected earlier, the list would still hold the fins that run through the
  // word.
  const labels = drawLabels(drawn, face)
  const around = [
    ...lengthChains(elements, face, wallId, derived, heights),
    ...wallHeightChain(face, wallId, noHeight),
  ]

  // Later items are painted over earlier ones, so the wall face comes first and the texts follow
  // the symbols. The face counts as approximate when either its height or its length is.
  const items: Shape[] = [
    rect(0, 0, length, height, {
      role: 'wall-face',
      ...shapeMarks(wallId, noHeight || derived),
    }),
    ...frames,
    ...drawn.flatMap(({ shapes }) => shapes),
    ...tags,
    ...heights,
    ...labels,
    ...around,
  ]
  if (noHeight) items.push(heightNote(face))
  return { viewBox: fitViewBox(items, 0.5 * textSize), items }
}

function paintingOrder({ element }: ResolvedElement): number {
  return ELEMENT_KINDS[element.type].paintingOrder
}

function drawElement(resolved: ResolvedElement, face: WallFace): DrawnElement {
  const { id, type } = resolved.element
  const shapes = elevationElement(resolved, face)
  // Kinds marked `underTexts` reserve nothing, so texts may lie on them.
  if (!ELEMENT_KINDS[type].underTexts) {
    const solid = shapes.filter(({ role }) => role !== 'door-swing')
    // A radiator reserves under its own id so that `wordOnRadiator` can overlook these boxes and
    // write on it, while boxes of other elements still block the word. Other kinds have no owner
    // and block everything.
    face.placer.reserveShapes(solid, type === 'radiator' ? id : undefined)
  }
  return { resolved, shapes }
}

function elementTags(
  drawn: readonly DrawnElement[],
  tags: ReadonlyMap<string, string>,
  { textSize, placer }: WallFace,
): Shape[] {
  // An id with an empty text still passes, since only its presence is asked. The box spans all
  // shapes of the element, so an enlarged point counts at its drawn size.
  const entries = drawn
    .filter(({ resolved }) => tags.has(resolved.element.id))
    .map(({ resolved, shapes }): [string, Box] => [resolved.element.id, unionBox(shapes)])
  return pointTags(entries, tags, textSize, placer)
}

/** Names of fixtures, then of risers, then of radiators, whose fins make room for the word. */
function drawLabels(drawn: readonly DrawnElement[], face: WallFace): Shape[] {
  const ofType = (type: ElementType): DrawnElement[] =>
    drawn.filter(({ resolved }) => resolved.element.type === type)

  const fixtures = ofType('plumbing').map(({ resolved, shapes }) =>
    fixtureLabel(resolved, shapeBox(shapes[0]!), face),
  )
  // Names compete for the same free places, so the order of these three steps is a priority: a
  // radiator's word gets what fixtures and risers have left.
  const risers = ofType('riser').map(({ resolved }) => riserLabel(resolved, face))
  const radiators = ofType('radiator').map((radiator) => {
    const label = radiatorLabel(radiator.resolved, face)
    if (label) radiator.shapes = withoutFinsUnder(label, radiator.shapes, face.textSize)
    return label
  })
  // A null stands for a word that found no place; it is dropped here without a trace in the
  // drawing.
  return [...fixtures, ...risers, ...radiators].filter((label) => label !== null)
}

/**
 * Written above the wall's top edge, where y is negative: -90 at text size 100. It does not ask
 * the placer, and it widens the view box because it joins the items before that is fitted.
 */
function heightNote({ length, textSize }: WallFace): TextShape {
  return {
    kind: 'text',
    role: 'note',
    x: length / 2,
    y: -0.9 * textSize,
    text: 'Нет высоты потолка',
    size: 0.85 * textSize,
    anchor: 'middle',
  }
}
