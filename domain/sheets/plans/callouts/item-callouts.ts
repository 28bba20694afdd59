// Which callouts the items of a wall get: neighbours share one, and equal texts in it are said once.

import type { Polygon } from '../../../room/geometry.ts'
import { sum } from '../../../room/lists.ts'
import type { SheetBox } from '../../base/boxes.ts'
import type { Sheet } from '../../base/sheet.ts'
import { PLAN_WALL_MM } from '../block.ts'
import type { PlacedItem, WallRun } from '../layers.ts'
import type { DrawContext, PlanTheme } from '../theme.ts'
import type { CalloutEntry } from './callout-rows.ts'
import { type CalloutOptions, placeCallout } from './callouts.ts'

/** Items on a wall that touch or nearly so. */
interface Cluster {
  items: readonly PlacedItem[]
  entries: readonly CalloutEntry[]
}

/** Items closer than this along their wall share a callout. */
const NEIGHBOUR_GAP = 0.5
/** Beyond the outer face of the walls, where dimension chains end. */
const OUTSIDE = 9

/** Rooms are the outlines on the sheet, in the block's order. */
export function drawCallouts(
  sheet: Sheet,
  { room, wall, items }: WallRun,
  theme: PlanTheme,
  context: DrawContext,
  rooms: readonly Polygon[],
  itemBoxes: readonly SheetBox[],
): void {
  const { calloutsInside = false, mask = false } = theme
  const { obstacles, cables, callouts, wallBoxes, scale, block } = context
  const options = {
    mask,
    rooms,
    obstacles: [...itemBoxes, ...obstacles],
    cables,
    leaders: callouts.leaders,
    boxes: callouts.boxes,
    walls: wallBoxes,
    outside: PLAN_WALL_MM / scale + OUTSIDE,
  }
  const outline = rooms[block.rooms.indexOf(room)]!
  const place = (
    entries: readonly CalloutEntry[],
    targets: readonly SheetBox[],
    only?: CalloutOptions['only'],
  ) => placeCallout(sheet, entries, targets, wall, outline, { ...options, ...(only && { only }) })

  // Neighbours share a callout unless it would stand badly.
  const wanted = calloutsInside ? 'inside' : 'readable'
  for (const { items: neighbours, entries } of clustersOf(items, theme)) {
    const targets = neighbours.map(({ box }) => box)
    if (entries.length < 2) place(entries, targets)
    else if (!place(entries, targets, wanted)) {
      for (const entry of entries) {
        const isPlaced = place([entry], entry.targets, wanted)
        if (!isPlaced) place([entry], entry.targets)
      }
    }
  }
}

/** Those with something to say, the shortest first. */
function clustersOf(items: readonly PlacedItem[], theme: PlanTheme): Cluster[] {
  // A strip has many neighbours that have nothing to do with each other.
  const groups: PlacedItem[][] = items.filter(({ item }) => item.under).map((item) => [item])
  const others = items.filter(({ item }) => !item.under)
  let end = -Infinity
  for (const item of others.sort((a, b) => a.span.from - b.span.from)) {
    if (item.span.from < end + NEIGHBOUR_GAP) groups.at(-1)?.push(item)
    else groups.push([item])
    end = Math.max(end, item.span.to)
  }
  const lineCount = ({ entries }: Cluster) => sum(entries.map(({ lines }) => lines.length))
  return groups
    .map((items): Cluster => ({ items, entries: entriesOf(items, theme) }))
    .filter(({ entries }) => entries.length > 0)
    .sort((a, b) => lineCount(a) - lineCount(b))
}

function entriesOf(items: readonly PlacedItem[], { mergeAdjacentOnly }: PlanTheme): CalloutEntry[] {
  const isStacked = items.length > 1 && items.some(({ item }) => item.lines.length > 0)
  const entries: CalloutEntry[] = []
  for (const { item, box } of items.toSorted((a, b) => a.item.u - b.item.u || a.base - b.base)) {
    const stacked = isStacked && item.stackLine !== undefined ? [item.stackLine] : []
    const lines = item.lines.length > 0 ? item.lines : stacked
    if (lines.length === 0) continue

    const compared = mergeAdjacentOnly ? entries.slice(-1) : entries
    const same = compared.find((entry) => isSameText(entry.lines, lines))
    if (same) entries[entries.indexOf(same)] = { lines, targets: [...same.targets, box] }
    else entries.push({ lines, targets: [box] })
  }
  return entries
}

function isSameText(a: readonly string[], b: readonly string[]): boolean {
  return a.length === b.length && a.every((line, i) => line === b[i])
}
