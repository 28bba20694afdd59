// The colours, further things and notes of a room's design, each told once.
// Pages repeat each other in other words: of «тёплый пол» and «тёплые полы в ванной» the longer stays.

import { foldName, normText } from '../language/stems.ts'
import {
  DESIGN_MAX_COLORS,
  DESIGN_MAX_EXTRAS,
  DESIGN_MAX_NOTES,
  type DesignColor,
} from '../records/design-readings.ts'
import type { DesignSource } from './design-files.ts'

export interface DesignNotes {
  colors: DesignColor[]
  /** Things and features of the room: "подсветка ниши". */
  extras: string[]
  notes: string[]
}

/** A text with what it is compared by, so that each text is folded once. */
interface Point {
  text: string
  /** Its words and numbers, folded, with single spaces. */
  form: string
  joined: string
  /** The beginnings of its words, each with a space before and after it. */
  stems: string
}

const STEM_LENGTH = 5

/** Whether two texts name the same thing: «Тёплый пол» and «тёплые полы в ванной». */
export function sameDesignPoint(a: string, b: string): boolean {
  return samePoint(pointOf(a), pointOf(b))
}

export function designRoomNotes(sources: readonly DesignSource[]): DesignNotes {
  const readings = sources.map(({ room }) => room)
  const extras = distinctPoints(
    readings.map((room) => room.extras),
    DESIGN_MAX_EXTRAS,
  )
  const notes = distinctPoints(
    readings.map((room) => room.notes),
    DESIGN_MAX_NOTES,
  )
  const ownNotes = notes.filter((note) => !mergeInto(extras, note))

  return {
    colors: distinctColors(readings.flatMap(({ colors }) => colors)),
    extras: extras.map(({ text }) => text),
    notes: ownNotes.map(({ text }) => text),
  }
}

function distinctColors(colors: readonly DesignColor[]): DesignColor[] {
  const distinct: DesignColor[] = []
  const names = new Set<string>()
  const codes = new Set<string>()
  for (const color of colors) {
    if (distinct.length === DESIGN_MAX_COLORS) break
    const name = foldName(color.name)
    if (names.has(name) || (color.hex !== null && codes.has(color.hex))) continue

    distinct.push(color)
    names.add(name)
    if (color.hex !== null) codes.add(color.hex)
  }
  return distinct
}

function distinctPoints(texts: readonly (readonly string[])[], most: number): Point[] {
  const points: Point[] = []
  for (const text of texts.flat()) {
    const point = pointOf(text)
    if (!mergeInto(points, point) && points.length < most) points.push(point)
  }
  return points
}

/** Whether a point is there already; the longer of the two texts stays in its place. */
function mergeInto(points: Point[], point: Point): boolean {
  const index = points.findIndex((known) => samePoint(known, point))
  const known = points[index]
  if (!known) return false

  if (point.form.length > known.form.length) points[index] = point
  return true
}

function samePoint(a: Point, b: Point): boolean {
  if (a.form === '' || b.form === '') return false
  if (a.joined === b.joined) return true

  return a.form.length <= b.form.length ? b.stems.includes(a.stems) : a.stems.includes(b.stems)
}

function pointOf(text: string): Point {
  const form = normText(text)
    .replace(/[^\p{L}\p{N}]+/gu, ' ')
    .trim()
  return {
    text,
    form,
    joined: form.replaceAll(' ', ''),
    stems: ` ${form.split(' ').map(stemOf).join(' ')} `,
  }
}

function stemOf(word: string): string {
  const stem = word.replace(/[аеиоуыэюяйь]+$/, '')
  return (stem || word).slice(0, STEM_LENGTH)
}
