// Everything on a sheet that labels of cables keep off, in indexes that make it quick to ask.
// Made when the plan is drawn, before its first label: what is drawn later is little, and is looked
// through as it is.

import { leastBy } from '../../../room/lists.ts'
import {
  boundsOf,
  boxesOverlap,
  inflate,
  type SheetBox,
  type SheetPoint,
} from '../../base/boxes.ts'
import { gridIndex, type NearbyQuery } from '../../base/grid-index.ts'
import { type Segment, segmentHitsBox, segmentsCross } from '../../base/segments.ts'
import type { Sheet } from '../../base/sheet.ts'
import { PLAN_WALL_MM } from '../block.ts'
import type { DrawContext } from '../theme.ts'
import { type FreeIndex, freeIndex } from './free-index.ts'
import {
  isInLabelArea,
  LEADER_AIR,
  nearestOn,
  PASSING_AIR,
  pointToSegment,
  SHELF_AIR,
  segDist,
} from './label-geometry.ts'
import type { LaneLayout } from './lanes.ts'
import type { DrawnLabel } from './leader-shelf.ts'
import { boxHitsPoly, edgesOf, inPoly, type SheetPolygon } from './polygons.ts'
import { segmentsOf } from './polylines.ts'
import { type CellMap, roomMap, takenMap } from './taken-map.ts'
import { thinLines } from './thin-lines.ts'
import { between, cross, distance, moved } from './vectors.ts'

export interface LaneSegment {
  /** The cable's id. */
  id: string
  a: SheetPoint
  b: SheetPoint
}

/** Where a line crosses a cable. */
export interface LaneCrossing {
  id: string
  at: SheetPoint
  /** To the nearer end of the cable's straight piece. */
  fromBend: number
}

/** Smaller texts belong to symbols. */
const READ_TEXT_H = 1.3
/** Of the numbers of rooms, and how far labels keep off them to their sides. */
const ROOM_NUMBER_H = 3.4
const BESIDE_NUMBER = 2
/** Between a leader and cables that it doesn't name, or leaders of callouts. */
const FOREIGN_AIR = 0.25
/** Between a leader and other thin lines. */
const THIN_AIR = 0.4
const IN_WALL = 0.1

/** The drawn cables. */
interface Labelled {
  layout: Pick<LaneLayout, 'lanes'>
  /** Where the symbols on walls stand. */
  symbols: readonly SheetBox[]
}

/** Where a label may stand. */
export interface Whereabouts {
  /** In this room only; null for none. */
  room: SheetPolygon | 'any' | null
  /** Outside of all rooms. */
  outside: boolean
}

/** How much was added at one moment. */
export interface FieldMark {
  leaders: number
  labels: number
  lines: number
}

export class LabelField {
  readonly sheet: Sheet
  readonly rooms: readonly SheetPolygon[]
  readonly lanes: ReadonlyMap<string, readonly SheetPoint[]>
  /** Of the labels that were drawn since. */
  readonly #leaders: Segment[] = []
  readonly #labelBoxes: SheetBox[] = []
  readonly #labelLines: Segment[] = []
  readonly #wallWidth: number
  readonly #taken: FreeIndex
  readonly #takenInRooms: FreeIndex
  readonly #takenCells: CellMap
  readonly #roomCells: CellMap
  readonly #roomNumbers: readonly SheetBox[]
  readonly #laneSegments: NearbyQuery<LaneSegment>
  readonly #callouts: NearbyQuery<Segment>
  readonly #blockers: NearbyQuery<SheetBox>
  readonly #thin: NearbyQuery<Segment>

  constructor(
    sheet: Sheet,
    { layout, symbols }: Labelled,
    { block, callouts, obstacles, scale, S, wallBoxes }: DrawContext,
  ) {
    this.sheet = sheet
    this.rooms = block.rooms.map(({ placed }) => placed.outline.map(S))
    this.lanes = layout.lanes
    this.#wallWidth = PLAN_WALL_MM / scale
    this.#taken = freeIndex(sheet)
    const walls = new Set(wallBoxes)
    const things = sheet.occupied.filter((box) => !walls.has(box))
    const around = things.map((box) => inflate(box, SHELF_AIR))
    this.#takenInRooms = freeIndex(sheet, walls)
    this.#takenCells = takenMap(sheet.width, sheet.height, around)
    this.#roomCells = roomMap(sheet.width, sheet.height, this.rooms)
    this.#roomNumbers = sheet.texts
      .filter(({ h }) => h >= ROOM_NUMBER_H)
      .map(({ box }) => ({ ...box, x0: box.x0 - BESIDE_NUMBER, x1: box.x1 + BESIDE_NUMBER }))
    this.#laneSegments = gridIndex(laneSegments({ layout }), ({ a, b }) => boundsOf([a, b]))
    this.#callouts = gridIndex(callouts.leaders, boundsOf)
    const texts = sheet.texts.filter(({ h }) => h >= READ_TEXT_H).map(({ box }) => box)
    const blockers = [...texts, ...callouts.boxes, ...obstacles, ...symbols]
    this.#blockers = gridIndex(blockers, (box) => inflate(box, PASSING_AIR))
    this.#thin = gridIndex(thinLines(sheet), boundsOf)
  }

  /** Takes note of a label that was drawn. */
  add({ box, path, lines }: Pick<DrawnLabel, 'box' | 'path' | 'lines'>): void {
    const leader = segmentsOf(path)
    this.#leaders.push(...leader)
    this.#labelBoxes.push(box)
    this.#labelLines.push(...leader, ...lines)
  }

  mark(): FieldMark {
    return {
      leaders: this.#leaders.length,
      labels: this.#labelBoxes.length,
      lines: this.#labelLines.length,
    }
  }

  /** Forgets the labels that were added since the mark. */
  restore({ leaders, labels, lines }: FieldMark): void {
    this.#leaders.length = leaders
    this.#labelBoxes.length = labels
    this.#labelLines.length = lines
  }

  /** Null outside of all rooms. */
  roomAt([x, y]: SheetPoint): SheetPolygon | null {
    return this.rooms[this.#roomCells.valueAt(x, y) - 1] ?? null
  }

  /** A quick look whether a shelf may fit there: inside of one room, the given one, or outside of all. */
  mayFit(box: SheetBox, { room, outside }: Whereabouts): boolean {
    if (!isInLabelArea(box) || this.#takenCells.hasMarksIn(box)) return false
    if (!this.#roomCells.hasMarksIn(box)) return outside

    const { x0, y0, x1, y1 } = box
    const number = this.#roomCells.valueAt(x0, y0)
    if (number === 0 || (room !== 'any' && this.rooms[number - 1] !== room)) return false
    return (
      this.#roomCells.valueAt(x1, y0) === number &&
      this.#roomCells.valueAt(x0, y1) === number &&
      this.#roomCells.valueAt(x1, y1) === number
    )
  }

  /** Whether the box lies outside of all rooms and their walls. */
  isOutside(box: SheetBox): boolean {
    const withWalls = inflate(box, this.#wallWidth)
    return !this.rooms.some((room) => boxHitsPoly(withWalls, room))
  }

  /** A quick look whether a leader may bend there. */
  mayBend([x, y]: SheetPoint): boolean {
    return this.#takenCells.valueAt(x, y) === 0
  }

  /** Whether the place is free; in a room, the boxes of its walls don't count. */
  isFree(box: SheetBox, margin: number, inRoom = false): boolean {
    return (inRoom ? this.#takenInRooms : this.#taken).free(box, margin)
  }

  /** What takes the place. */
  takenBy(box: SheetBox, margin: number, inRoom = false): SheetBox[] {
    return (inRoom ? this.#takenInRooms : this.#taken).hits(box, margin)
  }

  isOnRoomNumber(box: SheetBox): boolean {
    return this.#roomNumbers.some((number) => boxesOverlap(number, box))
  }

  /** Whether a cable besides these, or a leader, runs through the box. */
  crosses(box: SheetBox, own: ReadonlySet<string> = NO_CABLES): boolean {
    const hits = ([a, b]: Segment): boolean => segmentHitsBox(a, b, box)
    return (
      this.#laneSegments(box, ({ id, a, b }) => !own.has(id) && segmentHitsBox(a, b, box)) ||
      this.#callouts(box, hits) ||
      this.#leaders.some(hits)
    )
  }

  /** Whether the line comes close to a cable besides these or to a callout's leader. */
  isForeign(a: SheetPoint, b: SheetPoint, own: ReadonlySet<string>, pad = 0): boolean {
    const reach = FOREIGN_AIR + pad
    const around = inflate(boundsOf([a, b]), reach)
    return (
      this.#laneSegments(around, (lane) => {
        return !own.has(lane.id) && segDist(a, b, lane.a, lane.b) < reach
      }) || this.#callouts(around, ([from, to]) => segDist(a, b, from, to) < FOREIGN_AIR)
    )
  }

  /** Where the line crosses these cables, or any. */
  crossingsWith(a: SheetPoint, b: SheetPoint, ids?: ReadonlySet<string>): LaneCrossing[] {
    const crossed = new Map<LaneSegment, LaneCrossing>()
    this.#laneSegments(boundsOf([a, b]), (lane) => {
      const at = (ids?.has(lane.id) ?? true) && crossingOf([a, b], [lane.a, lane.b])
      if (at) {
        const fromBend = Math.min(distance(at, lane.a), distance(at, lane.b))
        crossed.set(lane, { id: lane.id, at, fromBend })
      }
      return false
    })
    return [...crossed.values()]
  }

  /** The boxes through which a leader would pass. */
  blockersOn(a: SheetPoint, b: SheetPoint): SheetBox[] {
    const found = new Set<SheetBox>()
    this.#someBlocker(a, b, (box) => {
      found.add(box)
      return false
    })
    return [...found]
  }

  isBlocked(a: SheetPoint, b: SheetPoint, pad = 0): boolean {
    return this.#someBlocker(a, b, () => true, pad)
  }

  #someBlocker(a: SheetPoint, b: SheetPoint, visit: (box: SheetBox) => boolean, pad = 0): boolean {
    const test = (box: SheetBox): boolean =>
      segmentHitsBox(a, b, inflate(box, PASSING_AIR + pad)) && visit(box)
    return this.#blockers(inflate(boundsOf([a, b]), pad), test) || this.#labelBoxes.some(test)
  }

  isNearLeader(a: SheetPoint, b: SheetPoint): boolean {
    return this.#leaders.some(([from, to]) => segDist(a, b, from, to) < LEADER_AIR)
  }

  /** Whether a label of cables or its leader is in the way. */
  isNearLabel(a: SheetPoint, b: SheetPoint): boolean {
    return (
      this.isNearLeader(a, b) ||
      this.#labelBoxes.some((box) => segmentHitsBox(a, b, inflate(box, PASSING_AIR)))
    )
  }

  /** Whether thin lines cross the line or come close to it, those inside of walls aside. */
  isNearThinLine(a: SheetPoint, b: SheetPoint, pad = 0): boolean {
    const reach = THIN_AIR + pad
    const blocks = (line: Segment): boolean => {
      const crossing = crossingOf([a, b], line)
      if (crossing) return !this.#isInWall(crossing)
      return segDist(a, b, ...line) < reach && !this.#isInWall(nearestTo([a, b], line))
    }
    return this.#someThinLine(inflate(boundsOf([a, b]), reach), blocks)
  }

  /** How many thin lines the line crosses, those inside of walls aside. */
  thinCrossings(a: SheetPoint, b: SheetPoint): number {
    const crossed = new Set<Segment>()
    this.#someThinLine(boundsOf([a, b]), (line) => {
      const crossing = crossingOf([a, b], line)
      if (crossing && !this.#isInWall(crossing)) crossed.add(line)
      return false
    })
    return crossed.size
  }

  hasThinLine(box: SheetBox): boolean {
    return this.#someThinLine(box, ([a, b]) => segmentHitsBox(a, b, box))
  }

  #someThinLine(box: SheetBox, test: (line: Segment) => boolean): boolean {
    return (
      this.#thin(box, test) ||
      this.#labelLines.some((line) => segmentHitsBox(...line, box) && test(line))
    )
  }

  /** Outside of all rooms and no further from one than its wall is thick. */
  #isInWall(point: SheetPoint): boolean {
    if (this.rooms.some((room) => inPoly(point, room))) return false
    return this.rooms.some((room) =>
      edgesOf(room).some(([a, b]) => pointToSegment(point, a, b) <= this.#wallWidth + IN_WALL),
    )
  }
}

const NO_CABLES: ReadonlySet<string> = new Set()

/** From bend to bend. */
export function laneSegments({ layout }: Pick<Labelled, 'layout'>): LaneSegment[] {
  return [...layout.lanes].flatMap(([id, lane]) => segmentsOf(lane).map(([a, b]) => ({ id, a, b })))
}

/** Null for lines that only touch. */
function crossingOf([a, b]: Segment, [c, d]: Segment): SheetPoint | null {
  if (!segmentsCross([a, b], [c, d])) return null
  const [way, other] = [between(a, b), between(c, d)]
  return moved(a, way, cross(between(a, c), other) / cross(way, other))
}

/** The point of the first segment that lies nearest to the other one. */
function nearestTo([a, b]: Segment, [c, d]: Segment): SheetPoint {
  const points = [a, b, nearestOn(c, a, b), nearestOn(d, a, b)]
  return leastBy(points, (point) => pointToSegment(point, c, d))!
}
