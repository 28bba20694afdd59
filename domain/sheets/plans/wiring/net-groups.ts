// Which circuit groups share a sheet, the colour of each group's cables, and how labels name cables.

import type { CircuitGroup } from '../../../design/groups/circuit-group.ts'
import {
  CABLE_SECTION_LABELS,
  type CableSection,
  type GroupKind,
} from '../../../records/tech-plan.ts'
import { groupBy, sum } from '../../../room/lists.ts'
import { INK, LW } from '../../base/inks.ts'
import { textWidth } from '../../base/text.ts'

/** The sheet of the light groups, and that of all others. */
export type Net = 'light' | 'power'

const NET_GROUP_KINDS: Record<Net, readonly GroupKind[]> = {
  light: ['light', 'led'],
  power: ['sockets', 'line'],
}

/** The groups that one sheet shows, in the panel's order. */
export function netGroups(
  { groups }: { groups: readonly CircuitGroup[] },
  net: Net,
): CircuitGroup[] {
  return groups.filter(({ kind }) => NET_GROUP_KINDS[net].includes(kind))
}

export const GROUP_INK = [
  '#d0201a',
  '#1f4fd1',
  '#0f8a5f',
  '#a020b0',
  '#c76a00',
  '#00838f',
  '#8a6d00',
  '#c2185b',
  '#3949ab',
  '#558b2f',
  '#6d4c41',
  '#5e35b1',
] as const

/** Groups further on begin the colours again; gray without a number. */
export function groupInk(number: number | null | undefined): string {
  return number ? GROUP_INK[(number - 1) % GROUP_INK.length]! : INK.gray
}

/** Line weight of a cable. */
export const WIRE = LW.thin * 1.4
/** Of many cables in one line; heavier than the outlines of walls. */
export const HARNESS_WIRE = 0.9

/**
 * More cables side by side than there are colours are drawn as one line: nobody could follow one of them.
 * Those of light groups run through the lights that they feed, each by itself.
 */
export const MOST_LANES: Record<Net, number> = { light: Infinity, power: GROUP_INK.length }

/** Letter height of all cable labels. */
export const CABLE_LABEL_H = 1.8

type NumberedCable = Pick<CircuitGroup, 'number' | 'cable'>

/** "гр.3 ВВГнг-LS 3×2,5", on a cable that runs alone. */
export function trunkLabel({ number, cable }: NumberedCable): string {
  return `гр.${number} ${brand(cable)}`
}

/** "ВВГнг-LS 3×2,5, гр.3", in the column at the panel. */
export function panelRowLabel({ number, cable }: NumberedCable): string {
  return `${brand(cable)}, гр.${number}`
}

export function brand(section: CableSection): string {
  return `ВВГнг-LS ${CABLE_SECTION_LABELS[section]}`
}

export interface BundledCable {
  number: number | null
  cable: CableSection
  /** How many cables its line stands for; 1 by default. */
  count?: number
}

const THICKEST_FIRST: readonly CableSection[] = ['3x6', '3x4', '3x2.5', '3x1.5']

/** One row for each section: "3каб. ВВГнг-LS 3×2,5 (гр.3, 4, 12)"; for a harness "9каб. … (гр.3–7, 12)". */
export function bundleLabel(cables: readonly BundledCable[], isHarness = false): string[] {
  const bySection = groupBy(cables, ({ cable }) => cable)
  return THICKEST_FIRST.flatMap((section) => {
    const same = bySection.get(section)
    if (!same) return []

    const count = sum(same.map(({ count = 1 }) => count))
    const numbers = [...new Set(same.flatMap(({ number }) => number ?? []))].sort((a, b) => a - b)
    const groups =
      numbers.length > 0 ? ` (гр.${(isHarness ? inRanges(numbers) : numbers).join(', ')})` : ''
    return `${count > 1 ? `${count}каб. ` : ''}${brand(section)}${groups}`
  })
}

/** Three and more numbers that follow each other as one range. */
function inRanges(numbers: readonly number[]): string[] {
  const ranges = groupBy(numbers, (number) => number - numbers.indexOf(number))
  return [...ranges.values()].flatMap((range) =>
    range.length > 2 ? [`${range[0]}–${range.at(-1)}`] : range.map(String),
  )
}

const LONG_ROW = 20

/** The rows, with the list of groups on a line of its own where a row runs long. */
export function wrapRows(rows: readonly string[]): string[] {
  return rows.flatMap((row) => {
    const [, text, groups] = /^(.*) (\(гр\.[^)]*\))$/.exec(row) ?? []
    const isLong = textWidth(row, CABLE_LABEL_H) > LONG_ROW
    return text && groups && isLong ? [text, groups] : [row]
  })
}
