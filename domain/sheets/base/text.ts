// Texts of a sheet: how wide they run, where they break, what may stand in them.
// Widths come from a table, never from a font engine, so that every device lays a sheet out alike.
// Texts are sized by the height of a capital letter in sheet millimetres, as draughtsmen do.

import { XML_FORBIDDEN } from '../../drawing/svg.ts'
import { GLYPH_ADVANCES } from './glyph-advances.ts'

const FONT_SIZE_PER_HEIGHT = 11 / 7

/** The font size whose capital letters are `h` mm high. */
export function fontSizeOf(h: number): number {
  return h * FONT_SIZE_PER_HEIGHT
}

/** How far one character moves the pen, in thousandths of the font size. */
export function advanceOf(character: string): number {
  return GLYPH_ADVANCES[character.charCodeAt(0)]!
}

/** The width in mm of a text with letters `h` mm high. */
export function textWidth(text: string, h: number): number {
  return widthOf(advances(text), h)
}

/** In thousandths of the font size. */
function advances(text: string): number {
  let sum = 0
  for (let i = 0; i < text.length; i++) sum += GLYPH_ADVANCES[text.charCodeAt(i)]!
  return sum
}

function widthOf(advance: number, h: number): number {
  return (advance / 1000) * fontSizeOf(h)
}

/** The text in lines no wider than `maxWidth`. A word is never broken: a wider one stands alone. */
export function wrapText(text: string, h: number, maxWidth: number): string[] {
  return wrapWords(text, advances, (advance) => widthOf(advance, h) <= maxWidth)
}

/** The text in lines, each with as many words as fit, but at least one. */
export function wrapWords(
  text: string,
  lengthOf: (part: string) => number,
  fits: (length: number) => boolean,
): string[] {
  const space = lengthOf(' ')
  const lines: string[] = []
  let line = ''
  let length = 0
  for (const word of text.split(/\s+/)) {
    if (!word) continue

    const added = lengthOf(word)
    if (line && fits(length + space + added)) {
      line += ` ${word}`
      length += space + added
    } else {
      if (line) lines.push(line)
      line = word
      length = added
    }
  }
  return line ? [...lines, line] : lines
}

const MARKUP: Record<string, string> = { '&': '&amp;', '<': '&lt;', '>': '&gt;', '"': '&quot;' }

/** The text as it may stand in an element or an attribute of an SVG document. */
export function esc(text: string): string {
  return text.replace(XML_FORBIDDEN, '').replace(/[&<>"]/g, (character) => MARKUP[character]!)
}

/** A length in whole millimetres, its last three digits set apart: 3 450. */
export function mmText(mm: number): string {
  const whole = Math.round(mm)
  if (whole < 1000) return String(whole)
  return `${Math.floor(whole / 1000)} ${String(whole % 1000).padStart(3, '0')}`
}

/** Signs that the typeface lacks, with what is written instead. */
const REPLACEMENTS: readonly (readonly [RegExp, string])[] = [
  [/[φϕ]/g, 'ф'],
  [/[Ø⌀∅]\s?/g, 'd'],
  [/¾/g, '3/4'],
  [/½/g, '1/2'],
  [/[″“”]/g, '"'],
]

/** A text from material lists, in characters that the drawing typeface has. */
export function glyphSafe(text: string): string {
  return REPLACEMENTS.reduce((safe, [signs, plain]) => safe.replace(signs, plain), text)
}
