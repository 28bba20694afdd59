// The sizes of an element in millimetres, from the lengths said about it.

import { isCenteredType } from '../room/kinds.ts'
import type { DictationSizes } from './commands.ts'
import type { ElementDraft } from './element-draft.ts'
import type { LengthReading } from './length-reader.ts'
import { lengthProblem, type Reader } from './reader.ts'

/** The sizes in millimetres; one that can't be leaves a problem. */
export function readSizes(r: Reader, text: string, draft: ElementDraft): DictationSizes {
  const mmGiven = [...draft.sizes.values()].some((reading) => 'mm' in reading && reading.mmDigits)
  const sizes: DictationSizes = {}
  for (const [field, reading] of draft.sizes) {
    const isPipe = draft.type === 'riser' && (field === 'width' || field === 'depth')
    const mm = resolveLength(reading, isPipe, mmGiven)
    const message = lengthProblem(mm, field !== 'offset' && field !== 'elevation')
    if (message) r.problems.push({ text, message })
    else sizes[field] = mm
  }

  if (isCenteredType(draft.type) && sizes.height !== undefined) {
    sizes.elevation ??= sizes.height
    delete sizes.height
  }
  const { width, height } = sizes
  if (draft.type === 'door' && width !== undefined && height !== undefined && width > height) {
    return { ...sizes, width: height, height: width }
  }
  return sizes
}

/** Bare numbers are millimetres for pipes, else centimetres unless that would be absurd. */
function resolveLength(reading: LengthReading, isPipe: boolean, mmGiven: boolean): number {
  if ('mm' in reading) return reading.mm

  const { bare } = reading
  return isPipe || bare >= 500 || (mmGiven && bare >= 100) ? bare : bare * 10
}
