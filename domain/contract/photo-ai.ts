// What the phone makes of the AI's readings of wall photos.
// A decision taken on this phone counts at once, before the service knows of it.

import type {
  PhotoAiDecision,
  PhotoAiElement,
  PhotoAiElementView,
  PhotoAnalysisView,
  PhotoSuggestion,
} from '../records/photo-ai.ts'
import type { WallElement } from '../records/room.ts'

export interface LocalPhotoDecision {
  photoId: string
  index: number
  decision: PhotoAiDecision
}

/** Names one proposed element across the app. */
export function photoSuggestionId(photoId: string, index: number): string {
  return `${photoId}:${index}`
}

/** The elements that finished analyses propose on known walls, with their state. */
export function photoSuggestions(
  analyses: readonly PhotoAnalysisView[],
  decisions: readonly LocalPhotoDecision[] = [],
): PhotoSuggestion[] {
  const decided = new Map(
    decisions.map(({ photoId, index, decision }) => [photoSuggestionId(photoId, index), decision]),
  )

  return analyses.flatMap(({ status, result, photoId, wallId }) => {
    if (status !== 'done' || result === null || wallId === null) return []

    return result.elements.map((element) => {
      const id = photoSuggestionId(photoId, element.index)
      const state = decided.get(id) ?? element.decision ?? 'open'
      return suggestionOf(element, { id, photoId, wallId, status: state })
    })
  })
}

function suggestionOf(
  { type, confidence, medium, fixture, installation }: PhotoAiElementView,
  place: Pick<PhotoSuggestion, 'id' | 'photoId' | 'wallId' | 'status'>,
): PhotoSuggestion {
  return {
    ...place,
    type,
    confidence,
    ...(type === 'riser' && medium && { medium }),
    ...(type === 'plumbing' && fixture && { fixture }),
    ...(type === 'plumbing' && installation && { installation }),
  }
}

/** What a wall element made from a proposed one starts with. */
export function photoAiElementFields({
  type,
  medium,
  fixture = 'toilet',
  installation,
}: PhotoAiElement): Pick<WallElement, 'type' | 'medium' | 'fixture' | 'installation'> {
  if (type === 'riser') return medium ? { type, medium } : { type }
  if (type !== 'plumbing') return { type }
  return installation ? { type, fixture, installation } : { type, fixture }
}

export function confidenceLabel(confidence: number): string {
  if (confidence >= 0.8) return 'уверенно'
  return confidence >= 0.5 ? 'похоже' : 'не уверен'
}
