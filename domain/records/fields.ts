// The plain values that records are made of.
// Limits count UTF-16 code units and are inclusive; a trimmed text is stored trimmed.

import * as v from 'valibot'

/** The id of every synced record and of voice notes. */
export const EntityId = v.pipe(v.string(), v.uuid())

const TIMESTAMP =
  /^\d{4}-(0[1-9]|1[0-2])-(0[1-9]|[12]\d|3[01])T([01]\d|2[0-3]):[0-5]\d(:[0-5]\d(\.\d{1,9})?)?(Z|[+-]([01]\d|2[0-3]):[0-5]\d)$/

/** Date and time with a zone: "Z" or a signed offset of hours and minutes. */
export const Timestamp = v.pipe(v.string(), v.regex(TIMESTAMP))

/** A real calendar date, YYYY-MM-DD. */
export const IsoDate = v.pipe(v.string(), v.regex(/^\d{4}-\d{2}-\d{2}$/), v.check(isCalendarDate))

function isCalendarDate(text: string): boolean {
  const [year = 0, month = 0, day = 0] = text.split('-').map(Number)
  const date = new Date(Date.UTC(year, month - 1, day))
  return date.getUTCMonth() === month - 1 && date.getUTCDate() === day
}

export const Finite = v.pipe(v.number(), v.finite())
export const Int = v.pipe(v.number(), v.integer())
/** How many of something: a whole number from 0. */
export const Count = v.pipe(v.number(), v.integer(), v.minValue(0))
/** A whole number from 1. */
export const PositiveInt = v.pipe(v.number(), v.integer(), v.minValue(1))
export const Percent = v.pipe(Int, v.minValue(0), v.maxValue(100))

export function intBetween(min: number, max: number) {
  return v.pipe(v.number(), v.integer(), v.minValue(min), v.maxValue(max))
}

export function numberBetween(min: number, max: number) {
  return v.pipe(v.number(), v.minValue(min), v.maxValue(max))
}

/** Above 0, at most `max`. */
export function positiveUpTo(max: number) {
  return v.pipe(v.number(), v.gtValue(0), v.maxValue(max))
}

export function textUpTo(max: number) {
  return v.pipe(v.string(), v.maxLength(max))
}

export function textBetween(min: number, max: number) {
  return v.pipe(v.string(), v.minLength(min), v.maxLength(max))
}

export function trimmedUpTo(max: number) {
  return v.pipe(v.string(), v.trim(), v.maxLength(max))
}

export function trimmedBetween(min: number, max: number) {
  return v.pipe(v.string(), v.trim(), v.minLength(min), v.maxLength(max))
}
