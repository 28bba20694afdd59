// A sheet's heading and its numbered notes. Each returns the y below what it wrote.

import { INK } from './inks.ts'
import type { Sheet } from './sheet.ts'
import { textWidth, wrapText } from './text.ts'

export interface TitleOptions {
  /** Letter height. */
  h?: number
  /** Where the heading breaks into lines; without it there is one. */
  maxWidth?: number
  /** "1:50", written under the heading. */
  scale?: string
}

/** Writes the heading in capitals, its first baseline at y. */
export function drawTitle(
  sheet: Sheet,
  x: number,
  y: number,
  title: string,
  { h = 4.2, maxWidth, scale }: TitleOptions = {},
): number {
  const capitals = title.toUpperCase()
  const lines = maxWidth === undefined ? [capitals] : wrapText(capitals, h, maxWidth)
  lines.forEach((line, i) => {
    sheet.text(x, y + i * 1.6 * h, line, { h })
  })
  const below = y + lines.length * 1.6 * h
  if (!scale) return below

  sheet.text(x, below - 0.2 * h, `М ${scale}`, { color: INK.gray })
  return below + 4
}

export interface SheetNote {
  text: string
  /** Black by default. */
  color?: string
}

export interface NotesOptions {
  /** Letter height. */
  h?: number
  title?: string
  /** The number of the first note; those that go on elsewhere have no title. */
  first?: number
}

const NOTES_TITLE_HEIGHT = 4.6
/** Distance of baselines, in letter heights. */
const PITCH = 1.65
const NOTE_GAP = 0.6

export function drawNotes(
  sheet: Sheet,
  x: number,
  y: number,
  width: number,
  notes: readonly SheetNote[],
  { h = 2.2, title = 'ПРИМЕЧАНИЯ:', first = 1 }: NotesOptions = {},
): number {
  if (first === 1) sheet.text(x, y, title)
  let baseline = y + (first === 1 ? NOTES_TITLE_HEIGHT : 0)
  notes.forEach(({ text, color = INK.black }, i) => {
    const number = `${first + i}. `
    noteLines(first + i, text, width, h).forEach((line, k) => {
      if (k === 0) sheet.text(x, baseline, number, { h, color })
      sheet.text(x + textWidth(number, h), baseline, line, { h, color })
      baseline += PITCH * h
    })
    baseline += NOTE_GAP
  })
  return baseline
}

/** The height that `drawNotes` will take. */
export function notesHeight(
  notes: readonly SheetNote[],
  width: number,
  h = 2.2,
  first = 1,
): number {
  return notes.reduce(
    (height, { text }, i) =>
      height + noteLines(first + i, text, width, h).length * PITCH * h + NOTE_GAP,
    first === 1 ? NOTES_TITLE_HEIGHT : 0,
  )
}

/** The lines of a note beside its number. */
function noteLines(number: number, text: string, width: number, h: number): string[] {
  return wrapText(text, h, width - textWidth(`${number}. `, h))
}
