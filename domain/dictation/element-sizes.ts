// The sizes of an element in millimetres, from the lengths said about it. A number without a unit
// is centimetres as long as that makes sense: nobody hangs a socket 300 cm high.

import type { ElementType } from '../records/room.ts'
import { isCenteredType } from '../room/kinds.ts'
import type { DictationSizes } from './commands.ts'
import type { ElementDraft } from './element-draft.ts'
import type { LengthReading } from './length-reader.ts'
import { lengthProblem, type Reader } from './reader.ts'
import type { SizeField } from './words.ts'

/** From here a number without a unit is millimetres. */
export const MILLIMETRES_FROM: Record<SizeField, number> = {
  offset: 500,
  width: 500,
  height: 320,
  elevation: 300,
  depth: 100,
}
const RADIATOR_HEIGHT_MILLIMETRES_FROM = 200

/** The sizes in millimetres; one that can't be leaves a problem. */
export function readSizes(r: Reader, text: string, draft: ElementDraft): DictationSizes {
  const { type } = draft
  const countsMillimetres = [...draft.sizes].some(([field, reading]) =>
    tellsMillimetres(draft, field, reading),
  )
  const sizes: DictationSizes = {}
  for (const [field, reading] of draft.sizes) {
    const mm = resolveLength(draft, field, reading, countsMillimetres)
    const message = lengthProblem(mm, field !== 'offset' && field !== 'elevation')
    if (message) r.problems.push({ text, message })
    else sizes[field] = mm
  }

  if (isCenteredType(type) && sizes.height !== undefined) {
    sizes.elevation ??= sizes.height
    delete sizes.height
  }
  const { width, height } = sizes
  if (type === 'door' && width !== undefined && height !== undefined && width > height) {
    return { ...sizes, width: height, height: width }
  }
  return sizes
}

/** Whether a size shows that its speaker counts in millimetres: "окно 1200 на 140". */
function tellsMillimetres(draft: ElementDraft, field: SizeField, reading: LengthReading): boolean {
  const { type } = draft
  if ('mm' in reading) return reading.mmDigits
  // Pipes always have millimetres, and doors may mix: "дверь 900 на 200".
  const tellsNothing = isDiameter(draft, field) || type === 'door' || type === 'opening'
  return !tellsNothing && reading.bare >= millimetresFrom(type, field)
}

function resolveLength(
  draft: ElementDraft,
  field: SizeField,
  reading: LengthReading,
  countsMillimetres: boolean,
): number {
  if ('mm' in reading) return reading.mm

  const { bare } = reading
  const isMillimetres =
    isDiameter(draft, field) ||
    bare >= millimetresFrom(draft.type, field) ||
    (countsMillimetres && bare >= 100)
  return isMillimetres ? bare : bare * 10
}

/** A pipe has one size, in millimetres; two are those of its box: "стояк в коробе 30 на 40". */
function isDiameter({ type, sizes }: ElementDraft, field: SizeField): boolean {
  const isOnlySize = !(sizes.has('width') && sizes.has('depth'))
  return type === 'riser' && (field === 'width' || field === 'depth') && isOnlySize
}

function millimetresFrom(type: ElementType, field: SizeField): number {
  return type === 'radiator' && field === 'height'
    ? RADIATOR_HEIGHT_MILLIMETRES_FROM
    : MILLIMETRES_FROM[field]
}
