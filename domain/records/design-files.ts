// Files of a designer's project: how they are uploaded, and how the service shows them with what its
// AI read on their pages.

import * as v from 'valibot'
import { DesignReading } from './design-readings.ts'
import { Count, PositiveInt } from './fields.ts'
import { PHOTO_MAX_BYTES } from './sync.ts'

export const DESIGN_MAX_FILES = 12
/** The most files in one upload for a single room. */
export const DESIGN_ROOM_MAX_FILES = 6
/** The most design files of one project. */
export const DESIGN_MAX_REFS = 40
export const DESIGN_IMAGE_MAX_BYTES = PHOTO_MAX_BYTES
export const DESIGN_PDF_MAX_BYTES = 31_457_280
export const DESIGN_PDF_MAX_PAGES = 30
/** Of the whole upload: the largest image and the largest PDF together. */
export const DESIGN_BODY_LIMIT = DESIGN_IMAGE_MAX_BYTES + DESIGN_PDF_MAX_BYTES
/** How many pages are read at once. */
export const DESIGN_READ_CONCURRENCY = 3

/** The field of the upload form that carries the files. */
export const DESIGN_FIELD = 'files'
/** The field of the upload form that names the room; without it the files are about the whole flat. */
export const DESIGN_ROOM_FIELD = 'roomId'

export const DESIGN_PDF = 'application/pdf'

export const DesignContentType = v.picklist([
  'image/jpeg',
  'image/png',
  'image/webp',
  'image/heic',
  DESIGN_PDF,
])
export type DesignContentType = v.InferOutput<typeof DesignContentType>

export const DesignRefStatus = v.picklist(['pending', 'processing', 'done', 'error'])
export type DesignRefStatus = v.InferOutput<typeof DesignRefStatus>

export const DesignPageView = v.object({
  page: PositiveInt,
  reading: v.nullable(DesignReading),
  error: v.nullable(v.string()),
})
export type DesignPageView = v.InferOutput<typeof DesignPageView>

export const DesignRefView = v.object({
  id: v.string(),
  /** The project room that the file is about; null for the whole flat. */
  roomId: v.nullable(v.string()),
  fileName: v.string(),
  contentType: DesignContentType,
  bytes: Count,
  pageCount: v.nullable(Count),
  pdfPages: v.nullable(Count),
  status: DesignRefStatus,
  error: v.nullable(v.string()),
  notice: v.nullable(v.string()),
  /** Name of the AI model that read the pages. */
  model: v.nullable(v.string()),
  pages: v.array(DesignPageView),
  createdAt: v.string(),
  updatedAt: v.string(),
  appliedAt: v.nullable(v.string()),
  /** The project rooms whose finish was changed after this file. */
  appliedRooms: v.optional(v.array(v.string()), []),
})
export type DesignRefView = v.InferOutput<typeof DesignRefView>

export const DesignResponse = v.object({
  /** The service reads designs. */
  enabled: v.boolean(),
  refs: v.array(DesignRefView),
})
export type DesignResponse = v.InferOutput<typeof DesignResponse>

export const DesignUploadResponse = v.object({
  ...DesignResponse.entries,
  /** Ids of the new files. */
  created: v.array(v.string()),
})
export type DesignUploadResponse = v.InferOutput<typeof DesignUploadResponse>
