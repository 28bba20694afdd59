// A solved room from above: floor, walls, elements, ceiling lights, sizes, name and area.
// The outline's own coordinates are used unchanged; as a drawing's y axis points down,
// the plan is shown mirrored top to bottom, its corners clockwise on screen.
//
// Whatever is placed early pushes later labels aside: the order of the steps is the picture.

import type { Room } from '../records/room.ts'
import { ceilingLights } from '../room/ceiling.ts'
import { protrusions, type ResolvedElement, resolveElements } from '../room/elements.ts'
import { wallPoint } from '../room/geometry.ts'
import type { Box } from '../room/outlines.ts'
import type { SolvedRoom, SolveStatus } from '../room/solver.ts'
import { boxOfPoints, defaultTextSize, fitViewBox, textWidth, unionBox } from './boxes.ts'
import { ceilingLightSymbol } from './ceiling-symbols.ts'
import { type CornerMark, cornerMark } from './corner-marks.ts'
import { pointTags } from './dimensions.ts'
import { doorHingeAtStart } from './element-marks.ts'
import { LABEL_WEIGHT, LabelPlacer } from './label-placer.ts'
import { type JunctionBoxMark, junctionBoxSymbol, planElement } from './plan-symbols.ts'
import { type PlanSheet, wallBands, wallDimensionLines, wallLabels } from './plan-walls.ts'
import { nameLines, placeRoomLabel } from './room-label.ts'
import {
  type Drawing,
  formatArea,
  polygon,
  type Shape,
  type ShapeFields,
  type TextShape,
} from './shapes.ts'

/** What stands under a plan whose outline cannot be fully trusted. */
export const STATUS_NOTES: Record<Exclude<SolveStatus, 'ok'>, string> = {
  approximate: 'Контур приблизительный — нужна диагональ',
  inconsistent: 'Замеры не сходятся',
  underdetermined: 'Не хватает замеров',
  invalid: 'Контур не построить — проверьте углы и длины',
}

/**
 * Omitted sizes are derived in a chain: the text size from the room's larger extent, the wall
 * thickness from the text size.
 */
export interface PlanOptions {
  /** Size of ordinary texts, mm. */
  textSize?: number
  /**
   * Defaults to three quarters of the text size, rounded: 90 for a text size of 120.
   */
  wallThickness?: number
  hideCeiling?: boolean
  /** Short texts beside elements, ceiling lights and junction boxes, by their ids. */
  tags?: ReadonlyMap<string, string>
  /**
   * A box that names a wall absent from the solved room is skipped.
   */
  junctionBoxes?: readonly JunctionBoxMark[]
  corners?: readonly CornerMark[]
  /** Factor for the symbols of ceiling lights and junction boxes. */
  ceilingSymbolScale?: number
}

/**
 * All steps share one placer, which gathers the space already taken. Floor, walls and symbols come
 * first, as their places are fixed; the labels then have to find room around them. `solved` must
 * be the solution of this same `room`, since elements and lights are resolved against it.
 */
export function planDrawing(room: Room, solved: SolvedRoom, options: PlanOptions = {}): Drawing {
  // Later steps take the corner after wall i as i + 1, modulo the number of walls, which holds
  // only for a closed outline with as many walls as corners.
  if (solved.corners.length < 3 || solved.walls.length !== solved.corners.length) {
    return tooFewWalls(room, options.textSize ?? 120)
  }

  const extent = boxOfPoints(solved.corners)
  const textSize =
    options.textSize ??
    defaultTextSize(Math.max(extent.maxX - extent.minX, extent.maxY - extent.minY))
  const sheet: PlanSheet = {
    solved,
    textSize,
    wallThickness: options.wallThickness ?? Math.round(0.75 * textSize),
    placer: new LabelPlacer(0.06 * textSize, LABEL_WEIGHT),
  }
  const elements = resolveElements(room, solved)

  const items: Shape[] = [
    polygon([...solved.corners], { role: 'floor', refId: room.id }),
    ...wallBands(sheet, elements),
  ]
  // Shapes stay grouped by id until the tags are placed, because each tag needs the box of its own
  // symbol. By then the space of all symbols is reserved, not just that of the tagged one.
  const symbols = [
    ...elementSymbols(sheet, elements),
    ...ceilingSymbols(sheet, room, options),
    ...junctionBoxSymbols(sheet, options),
  ]
  for (const { shapes } of symbols) items.push(...shapes)
  if (options.tags) items.push(...symbolTags(sheet, symbols, options.tags))

  // Dimension lines go before the wall labels, so that lengths and ring numbers find them already
  // reserved.
  items.push(...wallDimensionLines(sheet))
  const { values, numbers } = wallLabels(sheet)
  items.push(...values, ...numbers)

  // Corner marks come from the solved corners and do not look for a free place. Reserving them
  // here still affects the room label, the only one placed afterwards.
  const corners = (options.corners ?? []).flatMap((mark) => cornerMark(solved, mark, textSize))
  sheet.placer.reserveShapes(corners)
  items.push(...corners, ...roomLabel(sheet, room, floorArea(solved, elements)))

  // The note needs the extent of everything above it, so it is added last, yet before the view box
  // is fitted, or it would fall outside the picture.
  if (solved.status !== 'ok') items.push(statusNote(items, STATUS_NOTES[solved.status], textSize))
  return { viewBox: fitViewBox(items, 0.5 * textSize), items }
}

/**
 * Stands in for the plan when there is no closed outline to draw. Without a room to measure, the
 * text size is the caller's or 120.
 */
function tooFewWalls(room: Room, textSize: number): Drawing {
  const items = [
    centered(room.name, 0, 0, 1.1 * textSize, { role: 'room-name' }, true),
    centered('Нужно минимум три стены', 0, 1.6 * textSize, 0.85 * textSize, { role: 'note' }),
  ]
  return { viewBox: fitViewBox(items, textSize), items }
}

function centered(
  text: string,
  x: number,
  y: number,
  size: number,
  fields: ShapeFields,
  bold = false,
): TextShape {
  // The `bold` key is present only when true, so plain texts carry no `bold: false`.
  return { kind: 'text', x, y, text, size, anchor: 'middle', ...(bold && { bold }), ...fields }
}

/** Everything drawn for one element, light or box. */
interface PlanSymbol {
  id: string
  shapes: Shape[]
}

function elementSymbols(sheet: PlanSheet, elements: readonly ResolvedElement[]): PlanSymbol[] {
  const { placer, wallThickness, textSize } = sheet
  return elements.map((resolved) => {
    const shapes = planElement(resolved, wallThickness, textSize)
    // The box around a door's swing would block the whole quarter circle, so the swing is left out
    // here and reserved point by point instead.
    placer.reserveShapes(shapes.filter(({ role }) => role !== 'door-swing'))
    if (resolved.element.type === 'door') reserveSwing(placer, resolved)
    return { id: resolved.element.id, shapes }
  })
}

/** Small boxes along a door's arc, so that labels may stand inside the quarter circle. */
function reserveSwing(placer: LabelPlacer, door: ResolvedElement): void {
  const { wall, offset, width } = door
  const atStart = doorHingeAtStart(door)
  const hinge = atStart ? offset : offset + width
  const side = atStart ? 1 : -1
  // Seventeen points from the open leaf's end (k = 0) to the closed position (k = 16). For a hinge
  // at 500 and a width of 800, k = 8 lies at about 1066 along the wall and 566 into the room;
  // neighbours are some 79 apart.
  for (let k = 0; k <= 16; k++) {
    const angle = (Math.PI / 2) * (k / 16)
    const along = hinge + side * width * Math.sin(angle)
    const { x, y } = wallPoint(wall, along, width * Math.cos(angle))
    placer.reserve({ minX: x - 1, minY: y - 1, maxX: x + 1, maxY: y + 1 })
  }
}

function ceilingSymbols(sheet: PlanSheet, room: Room, options: PlanOptions): PlanSymbol[] {
  if (options.hideCeiling) return []

  const { solved, textSize, placer } = sheet
  return ceilingLights(room).flatMap((light) => {
    const shapes = ceilingLightSymbol(light, solved, textSize, options.ceilingSymbolScale)
    placer.reserveShapes(shapes)
    // A light that yields no shapes gets no entry, and therefore no tag either.
    return shapes.length > 0 ? [{ id: light.id, shapes }] : []
  })
}

function junctionBoxSymbols(sheet: PlanSheet, options: PlanOptions): PlanSymbol[] {
  const { solved, textSize, placer } = sheet
  return (options.junctionBoxes ?? []).flatMap((box) => {
    const wall = solved.walls.find(({ wallId }) => wallId === box.wallId)
    if (!wall) return []

    const shapes = junctionBoxSymbol(box, wall, textSize, options.ceilingSymbolScale)
    placer.reserveShapes(shapes)
    return [{ id: box.id, shapes }]
  })
}

function symbolTags(
  { textSize, placer }: PlanSheet,
  symbols: readonly PlanSymbol[],
  tags: ReadonlyMap<string, string>,
): Shape[] {
  // Starting from the drawn symbols, not from the tags, drops tags that have nothing to stand
  // beside, such as those of hidden ceiling lights.
  const entries = symbols
    .filter(({ id }) => tags.has(id))
    .map(({ id, shapes }): [string, Box] => [id, unionBox(shapes)])
  return pointTags(entries, tags, textSize, placer)
}

/** Boxes and ducts stand on the floor, so their footprint does not count. */
function floorArea(solved: SolvedRoom, elements: readonly ResolvedElement[]): number {
  // Areas are in mm²: a hall of 12,000,000 with a box of 1000 × 1000 leaves 11,000,000, written as
  // 11,00 м². Huge boxes can add up to more than the room, hence the lower bound of zero.
  const taken = protrusions(elements).reduce((sum, { width, depth }) => sum + width * depth, 0)
  return Math.max(0, solved.area - taken)
}

function roomLabel(sheet: PlanSheet, room: Room, area: number): Shape[] {
  const { solved, textSize, placer } = sheet
  const nameSize = 1.1 * textSize
  const areaSize = 0.9 * textSize
  const areaText = formatArea(area)
  const names = nameLines(room.name, solved.corners, textWidth('н', nameSize))
  // Name and area are placed as one block, so its width is that of the widest line, whichever it
  // is.
  const width = Math.max(
    ...names.map((line) => textWidth(line, nameSize)),
    textWidth(areaText, areaSize),
  )
  const nextLine = 1.2 * nameSize
  // At text size 100 a single name line gives a block 230 high, and each further line adds 132.
  const height = 2.3 * textSize + (names.length - 1) * nextLine

  const { center, turned } = placeRoomLabel(solved.corners, width, height, placer)
  const { x, y } = center
  // The last name line and the area stay 1.3 text sizes apart however many lines there are. With
  // one line at text size 100 they stand 60 above and 70 below the centre.
  const first = y - height / 2 + 0.55 * textSize
  const below = y + height / 2 - 0.45 * textSize
  const texts = [
    ...names.map((line, i) =>
      centered(
        line,
        x,
        first + i * nextLine,
        nameSize,
        { role: 'room-name', refId: room.id },
        true,
      ),
    ),
    centered(areaText, x, below, areaSize, { role: 'room-area', refId: room.id }),
  ]
  if (!turned) return texts
  return texts.map((text) => ({ ...text, x: x + text.y - y, y, rotate: -90 }))
}

/** Under everything drawn so far. */
function statusNote(items: readonly Shape[], text: string, textSize: number): Shape {
  // A margin of zero gives the bare extent of the shapes, so the note's distance of 0.9 text sizes
  // counts from the lowest of them.
  const { x, y, width, height } = fitViewBox(items, 0)
  return centered(text, x + width / 2, y + height + 0.9 * textSize, 0.85 * textSize, {
    role: 'note',
  })
}
