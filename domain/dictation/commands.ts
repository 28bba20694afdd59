// The commands that a dictated text about one room turns into, whoever reads it:
// the rules on the phone or the service's AI. Lengths are whole millimetres.
// Walls and corners are counted from 1 here, corners of a stored room from 0.

import * as v from 'valibot'
import { intBetween, trimmedBetween } from '../records/fields.ts'
import {
  ElementType,
  PlumbingFixture,
  RadiatorConnection,
  RadiatorKind,
  RadiatorWork,
  RiserMedium,
} from '../records/room.ts'

/** The highest wall or corner number that dictation accepts. */
export const MAX_DICTATED_WALL = 20

/** The longest text of a command, an unread fragment or a rejected piece. */
export const DICTATION_FRAGMENT_MAX = 300

/** The longest length that can be dictated. */
export const MAX_DICTATED_MM = 100_000

export const TECHPOINT_NOT_DICTATED = 'слаботочку и LED-ленту добавьте через «Новый элемент»'

const Place = intBetween(0, MAX_DICTATED_MM)
const Size = intBetween(1, MAX_DICTATED_MM)
const Ordinal = intBetween(1, MAX_DICTATED_WALL)

/** The piece of the user's text that the command was read from, an exact slice of it. */
const Fragment = trimmedBetween(1, DICTATION_FRAGMENT_MAX)

export const DictationSizesSchema = v.object({
  /** From the wall's start corner to the left edge, or to the centre of points and plumbing. */
  offset: v.optional(Place),
  width: v.optional(Size),
  height: v.optional(Size),
  /** From the floor to the bottom, or to the centre of points and plumbing. */
  elevation: v.optional(Place),
  /** Also a riser's diameter. */
  depth: v.optional(Size),
})
export type DictationSizes = v.InferOutput<typeof DictationSizesSchema>

export const DictationCommandSchema = v.variant('kind', [
  v.object({ kind: v.literal('ceiling'), mm: Size, text: Fragment }),
  v.object({ kind: v.literal('wallLength'), wall: Ordinal, mm: Size, text: Fragment }),
  v.object({ kind: v.literal('wallHeight'), wall: Ordinal, mm: Size, text: Fragment }),
  v.object({
    kind: v.literal('wallAngle'),
    wall: Ordinal,
    /** Interior angle at the wall's end corner; 270 is an inner corner. */
    degrees: v.pipe(v.number(), v.gtValue(0), v.ltValue(360)),
    /** Said as the corner between wall 1 and this wall: holds only if this is the last wall. */
    wrap: v.optional(v.boolean()),
    text: Fragment,
  }),
  v.object({ kind: v.literal('diagonal'), from: Ordinal, to: Ordinal, mm: Size, text: Fragment }),
  v.object({
    kind: v.literal('element'),
    type: ElementType,
    wall: Ordinal,
    sizes: DictationSizesSchema,
    gang: v.optional(intBetween(1, 6)),
    fixture: v.optional(PlumbingFixture),
    radiatorKind: v.optional(RadiatorKind),
    radiatorConnection: v.optional(RadiatorConnection),
    radiatorWork: v.optional(RadiatorWork),
    medium: v.optional(RiserMedium),
    /** A wall-hung toilet on an installation frame. */
    installation: v.optional(v.boolean()),
    /** The n-th element of its type on the wall ("второе окно"). */
    nth: v.optional(Ordinal),
    /** Always a new element ("ещё окно"). */
    add: v.optional(v.boolean()),
    text: Fragment,
  }),
])
export type DictationCommand = v.InferOutput<typeof DictationCommandSchema>
export type ElementCommand = Extract<DictationCommand, { kind: 'element' }>

/** A piece of the text that could not become a command, and why, in Russian. */
export interface DictationProblem {
  text: string
  message: string
}

export interface DictationReading {
  /** In the order of the text. */
  commands: DictationCommand[]
  /** Fragments that no rule read, fillers left out. */
  unknown: string[]
  problems: DictationProblem[]
}
