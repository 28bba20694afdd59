// Texts of free-size diagrams: how wide they run, where they break, what they say of a circuit group.
// The typeface is the page's own, so widths are estimates: every character is as wide as the next.

import type { CircuitGroup } from '../../design/groups/circuit-group.ts'
import { formatNumberRu } from '../../language/words.ts'
import {
  CABLE_SECTION_LABELS,
  type CableSection,
  type GroupProtection,
} from '../../records/tech-plan.ts'
import { wrapWords as wrapByLength } from '../base/text.ts'

export interface DiagramOptions {
  /** Read out by assistive technology, shown as a tooltip. */
  title?: string
  /** Stands below the diagram in large letters. */
  disclaimer?: string
}

/** The size in pixels of a text without a class. */
export const DIAGRAM_TEXT_PX = 12.5

/** A character's width as a share of the size. */
const ADVANCE = 0.52

export const PROTECTION_LABELS: Readonly<Record<GroupProtection, string>> = {
  none: 'только автомат',
  rcd: 'под УЗО',
  rcbo: 'дифавтомат',
}

/** In pixels. */
export function diagramTextWidth(text: string, size = DIAGRAM_TEXT_PX): number {
  return text.length * size * ADVANCE
}

/** The text, or as much of its beginning as fits, with "…". */
export function fitText(text: string, maxWidth: number, size = DIAGRAM_TEXT_PX): string {
  if (diagramTextWidth(text, size) <= maxWidth) return text

  const kept = Math.max(1, charactersIn(maxWidth, size) - 1)
  return `${text.slice(0, kept).trimEnd()}…`
}

/** How many characters fit the width. */
export function charactersIn(width: number, size = DIAGRAM_TEXT_PX): number {
  return Math.floor(width / (size * ADVANCE))
}

/** The text in lines of at most `limit` characters; a longer word stands alone. */
export function wrapWords(text: string, limit: number): string[] {
  return wrapByLength(
    text,
    ({ length }) => length,
    (length) => length <= limit,
  )
}

/** «ВВГнг(А)-LS 3×2,5» */
export function cableText(section: CableSection): string {
  return `ВВГнг(А)-LS ${CABLE_SECTION_LABELS[section]}`
}

/** Whole metres of cable: «13», or «≈ 13» when no route tells them. */
export function groupLengthText({
  lengthM,
  lengthBy,
}: Pick<CircuitGroup, 'lengthM' | 'lengthBy'>): string {
  const metres = formatNumberRu(Math.round(lengthM))
  return lengthBy === 'route' ? metres : `≈ ${metres}`
}
