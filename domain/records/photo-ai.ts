// What the service's AI sees on a wall photo, and what the crew decided about it.

import * as v from 'valibot'
import { Count, numberBetween, textBetween, textUpTo, trimmedBetween } from './fields.ts'
import { ElementType, PlumbingFixture, RiserMedium } from './room.ts'

/** The most elements, and the most works, in one result. */
export const PHOTO_AI_MAX_ITEMS = 12

const Fraction = numberBetween(0, 1)

export const PhotoAiElement = v.object({
  type: ElementType,
  confidence: Fraction,
  /** The left edge across the wall as the photo shows it, from the wall's start. */
  left: Fraction,
  width: Fraction,
  note: textUpTo(300),
  medium: v.optional(RiserMedium),
  fixture: v.optional(PlumbingFixture),
  installation: v.optional(v.boolean()),
})
export type PhotoAiElement = v.InferOutput<typeof PhotoAiElement>

export const PhotoAiWork = v.object({ name: trimmedBetween(1, 200), reason: textUpTo(300) })
export type PhotoAiWork = v.InferOutput<typeof PhotoAiWork>

export const PhotoAnalysisResult = v.object({
  elements: v.pipe(v.array(PhotoAiElement), v.maxLength(PHOTO_AI_MAX_ITEMS)),
  works: v.pipe(v.array(PhotoAiWork), v.maxLength(PHOTO_AI_MAX_ITEMS)),
  summary: textUpTo(600),
})
export type PhotoAnalysisResult = v.InferOutput<typeof PhotoAnalysisResult>

export const PhotoAnalysisStatus = v.picklist(['pending', 'done', 'failed', 'disabled'])
export type PhotoAnalysisStatus = v.InferOutput<typeof PhotoAnalysisStatus>

export const PhotoAiDecision = v.picklist(['accepted', 'dismissed'])
export type PhotoAiDecision = v.InferOutput<typeof PhotoAiDecision>

export const PhotoAiElementView = v.object({
  ...PhotoAiElement.entries,
  /** Its place in the analysis, stable for the life of the analysis. */
  index: Count,
  decision: v.nullable(PhotoAiDecision),
  elementId: v.nullable(v.string()),
})
export type PhotoAiElementView = v.InferOutput<typeof PhotoAiElementView>

export const PhotoAnalysisView = v.object({
  photoId: v.string(),
  roomId: v.nullable(v.string()),
  wallId: v.nullable(v.string()),
  status: PhotoAnalysisStatus,
  model: v.nullable(v.string()),
  createdAt: v.string(),
  updatedAt: v.string(),
  error: v.nullable(v.string()),
  result: v.nullable(
    v.object({
      elements: v.array(PhotoAiElementView),
      works: v.optional(v.array(PhotoAiWork)),
      summary: v.string(),
    }),
  ),
})
export type PhotoAnalysisView = v.InferOutput<typeof PhotoAnalysisView>

export const PhotoAnalysesResponse = v.object({
  enabled: v.boolean(),
  analyses: v.array(PhotoAnalysisView),
})
export type PhotoAnalysesResponse = v.InferOutput<typeof PhotoAnalysesResponse>

export const PhotoAnalysisResponse = v.object({
  enabled: v.boolean(),
  analysis: v.nullable(PhotoAnalysisView),
})
export type PhotoAnalysisResponse = v.InferOutput<typeof PhotoAnalysisResponse>

export const PhotoAiDecisionBody = v.object({
  decision: PhotoAiDecision,
  elementId: v.optional(textBetween(1, 100)),
})
export type PhotoAiDecisionBody = v.InferOutput<typeof PhotoAiDecisionBody>

/** One proposed element with its state, made on the phone from analyses and decisions. */
export interface PhotoSuggestion {
  id: string
  photoId: string
  wallId: string
  type: ElementType
  confidence: number
  status: PhotoAiDecision | 'open'
  medium?: RiserMedium
  fixture?: PlumbingFixture
  installation?: true
}
