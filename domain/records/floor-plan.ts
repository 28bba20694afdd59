// Readings of a flat's official floor plan ("БТИ"): its rooms with numbers and areas.

import * as v from 'valibot'
import { positiveUpTo, textUpTo, trimmedBetween, trimmedUpTo } from './fields.ts'
import { PhotoAnalysisStatus } from './photo-ai.ts'
import { RoomKind } from './room.ts'

/** The `kind` of a photo record that is a sheet of the plan. */
export const BTI_PHOTO_KIND = 'bti'
export const MAX_BTI_PHOTOS = 3
export const BTI_MAX_ROOMS = 40
/** Relative difference between measured and plan area above which a room is flagged. */
export const BTI_AREA_TOLERANCE = 0.05

const RoomArea = v.nullable(positiveUpTo(1000))

export const BtiRoom = v.object({
  number: v.nullable(trimmedUpTo(10)),
  name: trimmedBetween(1, 100),
  kind: RoomKind,
  areaM2: RoomArea,
})
export type BtiRoom = v.InferOutput<typeof BtiRoom>

export const BtiReading = v.object({
  rooms: v.pipe(v.array(BtiRoom), v.maxLength(BTI_MAX_ROOMS)),
  totalAreaM2: v.nullable(positiveUpTo(10_000)),
  summary: textUpTo(600),
})
export type BtiReading = v.InferOutput<typeof BtiReading>

export const BtiPhotoView = v.object({
  photoId: v.string(),
  takenAt: v.string(),
  uploaded: v.boolean(),
  status: PhotoAnalysisStatus,
  model: v.nullable(v.string()),
  error: v.nullable(v.string()),
  result: v.nullable(BtiReading),
  clientShown: v.boolean(),
  updatedAt: v.string(),
})
export type BtiPhotoView = v.InferOutput<typeof BtiPhotoView>

export const BtiResponse = v.object({ enabled: v.boolean(), photos: v.array(BtiPhotoView) })
export type BtiResponse = v.InferOutput<typeof BtiResponse>

export const BtiClientBody = v.object({ shown: v.boolean() })
export type BtiClientBody = v.InferOutput<typeof BtiClientBody>

/** Links a project's room to a room of the plan. */
export const RoomBtiLink = v.object({ name: trimmedBetween(1, 100), areaM2: RoomArea })
export type RoomBtiLink = v.InferOutput<typeof RoomBtiLink>
