// Places the short texts that say more about wall items than their symbols: rows on thin lines, with
// leaders to what they describe.
//
//   ──┬─●──●─┬──  wall
//       │   ╲
//       │    ╲ H=1100
//       │     ╲──────
//       │ ВП H=300
//       └─────────

import type { Polygon, WallLine } from '../../../room/geometry.ts'
import { boxesOverlap, inflate, type SheetBox, unionOf } from '../../base/boxes.ts'
import { INK, LW, PAPER } from '../../base/inks.ts'
import type { Sheet } from '../../base/sheet.ts'
import { textWidth } from '../../base/text.ts'
import type { LeaderLine } from '../theme.ts'
import {
  FARTHEST,
  findPlace,
  findPlaceInside,
  findReadablePlace,
  type Search,
} from './callout-places.ts'
import {
  type CalloutEntry,
  isLeftOfItems,
  leadersOf,
  orderedEntries,
  ROW_HEIGHT,
  underlineOf,
} from './callout-rows.ts'

export interface CalloutOptions {
  /** Puts the callout on white. */
  mask?: boolean
  /** What leaders keep off. */
  obstacles?: readonly SheetBox[]
  /** What the callout should not hide. */
  cables?: readonly SheetBox[]
  /** Leaders drawn so far, to which those of the callout are added. */
  leaders?: LeaderLine[]
  /** The outlines of all rooms; without them nothing is tried outside. */
  rooms?: readonly Polygon[]
  /** How far outside callouts stand from the items at least. */
  outside?: number
  /** What no callout stands on. */
  walls?: readonly SheetBox[]
  /** Callouts placed so far, to which this one is added. */
  boxes?: SheetBox[]
  /** Draws nothing when there is no place inside the room, or none where it hides nothing. */
  only?: 'inside' | 'readable'
}

const TEXT_H = 1.9
/** Smaller texts belong to symbols, which leaders may cross. */
const READ_TEXT_H = 1.3

const FINDERS = { any: findPlace, inside: findPlaceInside, readable: findReadablePlace }

/** Whether the callout was drawn: always, unless it is particular about its place. */
export function placeCallout(
  sheet: Sheet,
  entries: readonly CalloutEntry[],
  targets: readonly SheetBox[],
  wall: Pick<WallLine, 'dir' | 'normal'>,
  outline: Polygon,
  options: CalloutOptions = {},
): boolean {
  const { mask = false, only = 'any' } = options
  const search = searchOf(sheet, entries, targets, wall, outline, options)
  const box = FINDERS[only](search)
  if (!box) return false

  // Letters that must stand on lines are read on white only.
  if (mask || !sheet.isFree(box, 0)) {
    const { x0, y0 } = box
    sheet.rect(x0 - 0.3, y0, search.width + 0.6, search.height + 0.4, { w: 0, fill: PAPER })
  }
  sheet.occupy(box)
  options.boxes?.push(box)
  drawRows(sheet, search, box)
  for (const { line } of leadersOf(search, box)) {
    options.leaders?.push(line)
    drawLeader(sheet, line)
  }
  return true
}

function searchOf(
  sheet: Sheet,
  entries: readonly CalloutEntry[],
  targets: readonly SheetBox[],
  { dir, normal }: Pick<WallLine, 'dir' | 'normal'>,
  outline: Polygon,
  options: CalloutOptions,
): Search {
  const {
    obstacles = [],
    cables = [],
    leaders = [],
    rooms = [],
    walls = [],
    boxes = [],
    outside = 10,
  } = options
  const lines = entries.flatMap((entry) => entry.lines)
  const around = unionOf(targets)
  const reach = inflate(around, FARTHEST + outside)
  const isNear = (box: SheetBox) => boxesOverlap(box, reach)
  return {
    entries,
    around,
    targets,
    normal: [normal.x, normal.y],
    dir: [dir.x, dir.y],
    width: Math.max(...lines.map((line) => textWidth(line, TEXT_H))) + 0.6,
    height: lines.length * ROW_HEIGHT,
    outline,
    rooms,
    walls: walls.filter(isNear),
    outside,
    taken: sheet.occupied.filter(isNear),
    callouts: boxes,
    texts: sheet.texts
      .filter(({ h, box }) => h >= READ_TEXT_H && isNear(box))
      .map(({ box }) => inflate(box, 0.2)),
    obstacles: obstacles.filter(isNear),
    cables: cables.filter(isNear),
    leaders,
  }
}

function drawRows(sheet: Sheet, search: Search, box: SheetBox): void {
  const isLeft = isLeftOfItems(search, box)
  const anchor = isLeft ? 'end' : 'start'
  const x = isLeft ? box.x1 - 0.3 : box.x0 + 0.3
  const lines = orderedEntries(search, box).flatMap((entry) => entry.lines)
  lines.forEach((text, i) => {
    const y = underlineOf(box, i)
    sheet.text(x, y - 0.5, text, { h: TEXT_H, anchor, free: true })
    sheet.line(box.x0, y, box.x1, y, { w: LW.hair })
  })
}

function drawLeader(sheet: Sheet, [from, to]: LeaderLine): void {
  if (Math.hypot(to[0] - from[0], to[1] - from[1]) <= 0.8) return

  sheet.line(...from, ...to, { w: LW.hair, broken: true })
  sheet.circle(...to, 0.22, { w: 0, fill: INK.black })
}
